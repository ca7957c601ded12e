namespace Tarnhook.Framework.Tests.Mvc;

public class OrderedDelegateTests
{
    readonly List<string> calls = [];

    Action<int> Note(string name) => v => calls.Add(name + v);

    [Fact]
    public void Listeners_run_by_priority_and_in_order_of_adding()
    {
        var happened = new OrderedDelegate<int>();
        happened.Add(OrderedDelegatePriority.After, Note("after"));
        happened.Add(Note("first"));
        happened.Add(Note("second"));
        happened.Add(OrderedDelegatePriority.Before, Note("before"));
        happened.Invoke(1);
        Assert.Equal(["before1", "first1", "second1", "after1"], calls);
    }

    [Fact]
    public void A_failing_listener_stops_no_other()
    {
        var happened = new OrderedDelegate<int>();
        happened.Add(_ => throw new InvalidOperationException("planned"));
        happened.Add(Note("still"));
        happened.Invoke(1);
        Assert.Equal(["still1"], calls);
    }

    [Theory]
    [InlineData(OrderedDelegateMode.Normal, "old5 | old6 late6", 2)]
    [InlineData(OrderedDelegateMode.Clear, "old5 | late6", 0)]
    [InlineData(OrderedDelegateMode.SavedState, "old5 late5 | old6 late6", 2)]
    [InlineData(OrderedDelegateMode.SavedStateAndClear, "old5 late5 |", 0)]
    public void Modes_decide_who_stays_and_who_hears_the_last_value(OrderedDelegateMode mode, string expected, int left)
    {
        var happened = new OrderedDelegate<int>().WithMode(mode);
        happened.Add(Note("old"));
        happened.Invoke(5);
        happened.Add(Note("late"));
        calls.Add("|");
        happened.Invoke(6);
        Assert.Equal(expected, string.Join(" ", calls));
        Assert.Equal(left, happened.Count);
        Assert.True(happened.HasValue);
    }

    [Fact]
    public void Changes_from_inside_a_listener_count_from_the_next_invocation()
    {
        var happened = new OrderedDelegate<int>();
        var last = Note("last");
        happened.Add(v =>
        {
            if (v == 1)
            {
                happened.Remove(last);
                happened.Add(1, Note("early"));
                happened.Add(Note("new"));
            }
        });
        happened.Add(Note("middle"));
        happened.Add(last);
        happened.Invoke(1);
        happened.Invoke(2);
        Assert.Equal(["middle1", "last1", "early2", "middle2", "new2"], calls);
    }

    [Fact]
    public void Clearing_inside_a_listener_leaves_the_others_their_value()
    {
        var happened = new OrderedDelegate<string>();
        happened.Add(_ => happened.Clear());
        happened.Add(v => calls.Add(v));
        happened.Invoke("kept");
        happened.Invoke("gone");
        Assert.Equal(["kept"], calls);
    }

    [Fact]
    public void An_invocation_inside_another_takes_over_the_rest_of_it()
    {
        var happened = new OrderedDelegate<int>();
        happened.Add(Note("a"));
        happened.Add(v =>
        {
            calls.Add("b" + v);
            if (v == 1)
                happened.Invoke(2);
        });
        happened.Add(Note("c"));
        happened.Invoke(1);
        Assert.Equal(["a1", "b1", "a2", "b2", "c2"], calls);
    }

    [Fact]
    public void Removing_compares_method_and_object_not_the_delegate()
    {
        var happened = new OrderedDelegate<int>();
        happened.Add(Listen);
        happened.Add((Action<object>)Listen2);
        happened.Add(Listen);
        happened.Remove(Listen);
        Assert.Equal(1, happened.Count);
        happened.Invoke(3);
        Assert.Equal(["object3"], calls);
        happened.DoRemove((Delegate)Listen2);
        Assert.True(happened.IsEmpty);
    }

    void Listen(int v) => calls.Add("listen" + v);

    void Listen2(object v) => calls.Add("object" + v);

    [Fact]
    public void A_delegate_relays_into_another_until_it_is_taken_off()
    {
        OrderedDelegate<int> a = new(),
            b = new();
        b.Add(Note("b"));
        a += b;
        a += Listen;
        a.Invoke(1);
        a -= b;
        a -= Listen;
        a.Invoke(2);
        Assert.Equal(["b1", "listen1"], calls);
    }

    [Fact]
    public void Conditions_and_guards_skip_a_listener_for_the_moment()
    {
        var happened = new OrderedDelegate<int>();
        var open = false;
        happened.DoAdd(100, Note("open"), condition: () => open);
        happened.DoAdd(100, Note("even"), parametrizedCondition: (Func<int, bool>)(v => v % 2 == 0));
        happened.Add(Note("never"), guard: null);
        happened.Add(Note("always"));
        happened.Invoke(1);
        open = true;
        happened.Invoke(2);
        Assert.Equal(["always1", "open2", "even2", "always2"], calls);
        Assert.Equal(4, happened.Count);
    }

    [Fact]
    public void A_destroyed_delegate_is_deaf()
    {
        var happened = new OrderedDelegate<int>();
        happened.Destroy();
        happened.Add(Note("a"));
        happened.Invoke(1);
        Assert.Empty(calls);
        Assert.Equal(0, happened.Count);
    }

    [Fact]
    public void A_promise_calls_each_listener_once()
    {
        var loaded = new PromiseDelegate<int>();
        loaded.Add(Note("before"));
        loaded.Resolve(7);
        loaded.Add(Note("after"));
        loaded.Resolve(8);
        Assert.Equal(["before7", "after7"], calls);
        Assert.Equal(0, loaded.Count);
    }

    [Fact]
    public void A_listener_of_a_promise_may_bring_another_one()
    {
        var loaded = new PromiseDelegate<int>();
        loaded.Add(Note("first"));
        loaded.Add(_ => loaded.Add(Note("inner")));
        loaded.Add(Note("last"));
        loaded.Resolve(7);
        Assert.Equal(["first7", "inner7", "last7"], calls);
    }

    [Fact]
    public void Delayed_actions_run_once_each_and_may_start_the_next_wait()
    {
        var delayed = new DelayedActions();
        delayed.onStartWaiting.Add(() => calls.Add("start"));
        delayed.onStopWaiting.Add(() => calls.Add("stop"));
        Action again = () => calls.Add("b");
        Action first = () =>
        {
            calls.Add("a");
            delayed.Add(again);
        };
        delayed.Add(first);
        delayed.Add(again);
        delayed.Add(first);
        delayed.Run();
        delayed.Run();
        Assert.Equal(["start", "a", "start", "b", "stop", "b", "stop"], calls);
    }
}
