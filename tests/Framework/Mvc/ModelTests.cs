using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tarnhook.Framework.Tests.Mvc;

public class ModelTests
{
    sealed class Fish : UpdatableModel
    {
        int weight;
        float length;
        string name = "";
        Vector2 place;
        DayOfWeek day;
        List<int> spots = [1, 2];
        object owner = "a";

        public List<int> Spots => spots;

        public bool SetWeight(int v) => UpdateValue(ref weight, v);

        public bool SetLength(float v) => UpdateValue(ref length, v);

        public bool SetName(string v) => UpdateValue(ref name, v);

        public bool SetPlace(Vector2 v) => UpdateValue(ref place, v);

        public bool SetDay(DayOfWeek v) => UpdateValue(ref day, v);

        public bool SetSpots(List<int> v) => UpdateValue(ref spots, v);

        public bool SetOwner(object v) => UpdateValue(ref owner, v);
    }

    [Fact]
    public void Only_a_difference_counts_as_change()
    {
        var fish = new Fish();
        var spots = fish.Spots;
        (bool expected, bool actual)[] cases =
        [
            (false, fish.SetWeight(0)),
            (true, fish.SetWeight(2)),
            (false, fish.SetLength(-0f)),
            (true, fish.SetLength(float.NaN)),
            (true, fish.SetLength(float.NaN)),
            (false, fish.SetName(new string([]))),
            (true, fish.SetName("pike")),
            (false, fish.SetPlace(new(0.000005f, 0))),
            (true, fish.SetPlace(new(0.001f, 0))),
            (true, fish.SetDay(DayOfWeek.Monday)),
            (false, fish.SetDay(DayOfWeek.Monday)),
            (false, fish.SetSpots([1, 2])),
            (true, fish.SetSpots([3])),
            (false, fish.SetOwner("a")),
            (true, fish.SetOwner(new string('a', 1))),
        ];
        Assert.All(cases, c => Assert.Equal(c.expected, c.actual));
        Assert.Equal(cases.Count(c => c.expected), fish.UpdateCount);
        Assert.Same(spots, fish.Spots);
        Assert.Equal([3], fish.Spots);
    }

    [Fact]
    public void A_lock_folds_changes_into_one_notification()
    {
        var fish = new Fish();
        var told = 0;
        fish.Register(() => told++);
        fish.Lock();
        fish.Lock();
        fish.SetWeight(1);
        fish.SetWeight(2);
        fish.Unlock();
        Assert.Equal(0, told);
        fish.Unlock();
        Assert.Equal(1, told);
        fish.Unlock();
        fish.Lock();
        Assert.False(fish.IsLocked);
    }

    [Fact]
    public void Listeners_get_the_newest_value_and_a_failing_one_stops_nobody()
    {
        var value = new UpdatableModel<int>();
        var heard = new List<string>();
        value.Register(this, _ => throw new InvalidOperationException("planned"));
        value.Register(
            this,
            v =>
            {
                heard.Add("a" + v);
                if (v == 1)
                    value.Value = 2;
            }
        );
        value.Register(value, v => heard.Add("b" + v));
        value.Value = 1;
        value.Value = 2;
        Assert.Equal(["a1", "a2", "b2", "b2"], heard);
    }

    [Fact]
    public void A_value_keeps_no_owner_alive_and_forgets_the_lost_ones()
    {
        var value = new UpdatableModel<int>();
        var heard = new List<int>();
        var lost = RegisterAndLose(value, heard);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.False(lost.IsAlive);
        value.Value = 1;
        Assert.Empty(heard);
    }

    sealed class Listener(List<int> heard)
    {
        public void Hear(int v) => heard.Add(v);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    static WeakReference RegisterAndLose(UpdatableModel<int> value, List<int> heard)
    {
        var owner = new Listener(heard);
        value.Register(owner, owner.Hear);
        return new(owner);
    }

    [Fact]
    public void An_observer_tells_a_missed_change_once()
    {
        var fish = new Fish();
        var value = new UpdatableModel<int>();
        var heard = new List<string>();
        var observer = new Observer(this);
        observer.Observe(fish, () => heard.Add("fish"));
        observer.Observe(value, v => heard.Add("value" + v));
        observer.Observe((IUpdatableModel?)null, () => heard.Add("never"));
        fish.SetWeight(1);
        fish.SetWeight(2);
        value.Value = 1;
        value.Value = 2;
        Assert.Empty(heard);
        observer.Attach();
        Assert.Equal(["fish", "value2"], heard);
        observer.Detach();
        observer.Detach();
        observer.Attach();
        fish.SetWeight(3);
        value.Value = 3;
        Assert.Equal(["fish", "value2", "fish", "value3"], heard);
        observer.DetachFrom(fish);
        fish.SetWeight(4);
        observer.Clear();
        value.Value = 4;
        Assert.Equal(4, heard.Count);
        Assert.True(fish.ModelUpdated.IsEmpty);
    }

    [Fact]
    public void An_observer_may_be_set_up_anew_by_its_own_listener()
    {
        var fish = new Fish();
        var heard = new List<string>();
        var observer = new Observer(this);
        observer.Observe(
            fish,
            () =>
            {
                heard.Add("old");
                observer.Clear();
                observer.Observe(fish, () => heard.Add("new"));
            }
        );
        observer.Observe(fish, () => heard.Add("dropped"));
        observer.Refresh();
        observer.Attach();
        fish.SetWeight(1);
        Assert.Equal(["old", "new"], heard);
    }

    [Fact]
    public void Who_begins_to_watch_because_of_a_change_hears_of_it_once()
    {
        var fish = new Fish();
        var value = new UpdatableModel<int>();
        var heard = new List<string>();
        var observer = new Observer(this);
        // As a part that a view shows only now.
        fish.Register(observer.Attach);
        value.Register(this, _ => observer.Attach());
        observer.Observe(fish, () => heard.Add("fish"));
        observer.Observe(value, v => heard.Add("value" + v));
        fish.SetWeight(1);
        observer.Detach();
        value.Value = 2;
        Assert.Equal(["fish", "value2"], heard);
    }

    [Fact]
    public void Notifying_makes_no_garbage()
    {
        var fish = new Fish();
        var value = new UpdatableModel<int>();
        var clicked = new OrderedDelegate<int, string>();
        var sum = 0;
        fish.Register(() => sum++);
        fish.ModelUpdated.Add(() => sum++, this);
        for (var i = 0; i < 3; i++)
            value.Register(new object(), v => sum += v);
        value.Register(this, v => sum += v);
        clicked.Add((v, text) => sum += v + text.Length);
        clicked.DoAdd(5, (Action<int, string>)((v, text) => sum += v), condition: () => sum > 0);

        void Work(int from)
        {
            for (var i = from; i < from + 1000; i++)
            {
                fish.SetWeight(i);
                value.Value = i;
                clicked.Invoke(i, "x");
            }
        }
        Work(1);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Work(2000);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
