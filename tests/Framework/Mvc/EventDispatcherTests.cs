namespace Tarnhook.Framework.Tests.Mvc;

public class EventDispatcherTests
{
    readonly List<string> heard = [];
    readonly OrderedDelegate<int> source = new();
    readonly EventDispatcher dispatcher = new();

    [Fact]
    public void While_its_work_goes_on_a_press_is_not_heard()
    {
        var work = new TaskCompletionSource();
        dispatcher.RegisterEvent(source, Do);
        dispatcher.AttachToSource();
        source.Invoke(1);
        source.Invoke(2);
        work.SetResult();
        source.Invoke(3);
        Assert.Equal(["1", "3"], heard);

        Task Do(int value)
        {
            heard.Add($"{value}");
            return work.Task;
        }
    }

    [Fact]
    public void Registrations_listen_while_attached()
    {
        var relay = new OrderedDelegate<int>();
        relay.Add(v => heard.Add("relay" + v));
        dispatcher.RegisterEvent(source, v => heard.Add("a" + v), OrderedDelegatePriority.After);
        dispatcher.RegisterEvent(source, relay);
        dispatcher.RegisterEventWithCondition(source, v => v > 1, v => heard.Add("big" + v), 1);
        source.Invoke(0);
        dispatcher.AttachToSource();
        dispatcher.AttachToSource();
        source.Invoke(1);
        source.Invoke(2);
        dispatcher.RegisterEvent(source, v => heard.Add("late" + v));
        source.Invoke(1);
        dispatcher.Clear();
        source.Invoke(4);
        Assert.Equal(["relay1", "a1", "big2", "relay2", "a2", "relay1", "a1"], heard);
        Assert.True(source.IsEmpty);
    }

    [Fact]
    public void An_owner_takes_only_his_own_registrations_with_him()
    {
        dispatcher.onAttach.Add(() => heard.Add("on"));
        dispatcher.onDetach.Add(() => heard.Add("off"));
        dispatcher.SetCurrentOwner(this);
        dispatcher.RegisterEvent(source, v => heard.Add("child" + v));
        dispatcher.SetCurrentOwner(null);
        dispatcher.RegisterEvent(source, v => heard.Add("own" + v));
        dispatcher.AttachToSource();
        dispatcher.ClearEventsFromOwner(this);
        source.Invoke(1);
        Assert.Equal(["on", "off", "on", "own1"], heard);
    }
}
