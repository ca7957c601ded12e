using System.Runtime.CompilerServices;

namespace Tarnhook.Framework.Tests.Common;

/// <summary>Collections, caches, pools and sequencers that features call.</summary>
public sealed class SmallThingsTests : IDisposable
{
    readonly Headless engine = new();
    readonly List<string> told = [];

    public void Dispose() => engine.Dispose();

    [Fact]
    public void A_value_remembers_the_one_before_its_last_change()
    {
        var score = new HistoricVariable<int>();
        score.Update(0);
        Assert.False(score.HasPrevious);
        score.Update(4);
        score.Update(7);
        score.Update(7);
        Assert.Equal((7, 4), (score.Value, score.GetPreviousAndForget()));
        Assert.False(score.HasPrevious);
    }

    [Fact]
    public void Words_in_place_of_a_countdown_are_still_there_when_its_window_is_back()
    {
        var place = new Node();
        place.SetParent(SceneTree.Top);
        var countdown = place.Add(new TimerTextCanvas { TextComponent = place.Add(new Label()) });
        countdown.Text = "50 / 50";
        place.Active = false;
        place.Active = true;
        Assert.Equal("50 / 50", countdown.Text);
        countdown.Timestamp = Timer.TimeFromStart + 90;
        place.Active = false;
        place.Active = true;
        Assert.NotEqual("50 / 50", countdown.Text);
    }

    [Fact]
    public void What_is_scaled_by_its_distance_keeps_its_size_on_the_screen()
    {
        var eye = new Node().Add(new Eye { FieldOfView = 90 });
        eye.Node.WorldPosition = new(1, 0, 0);
        Assert.Equal(10, CameraUtils.GetScaleForFixedSizeWorldCanvas(eye, new(4, 0, 4)), 3);
    }

    [Fact]
    public void Dictionaries_with_an_answer_for_every_key_and_for_both_sides()
    {
        var points = new DictionaryWithDefaultValue<string, int>("a", -1) { ["b"] = 3 };
        Assert.Equal((-1, 3, -1, 2), (points["a"], points["b"], points["c"], points.Count));
        Assert.Equal(-1, ((IReadOnlyDictionary<string, int>)points)["d"]);

        var codes = new BiDirectionalDictionary<string, int>();
        codes.Add("a", 1);
        Assert.Throws<ArgumentException>(() => codes.Add("b", 1));
        Assert.Throws<ArgumentException>(() => codes.Add("a", 2));
        codes.Add("b", 2);
        Assert.Equal((2, "a"), (codes.GetValue("b"), codes.GetKey(1)));

        var table = new SerializableSortedDictionary<string, int>(["c", "a", "c", "b"], [1, 2, 3]);
        Assert.Equal("a2 b0 c1", string.Join(' ', table.Select(e => e.Key + e.Value)));
    }

    [Fact]
    public void A_weak_map_has_an_entry_as_long_as_somebody_has_its_key()
    {
        var map = new WeakDictionary<string, int>(keyEqualityComparer: StringComparer.OrdinalIgnoreCase);
        List<string> kept = [];
        Fill();
        GC.Collect();
        GC.WaitForPendingFinalizers();
        Assert.Equal(kept, map.ToList().Select(each => each.Key).Order());
        Assert.False(map.TryAdd("KEY 010", -1));
        Assert.True(map.TryGetValue("KEY 010", out int value));
        Assert.Equal(10, value);
        Assert.True(map.TryRemove("KEY 010"));
        Assert.False(map.TryGetValue("key 010", out _));
        Assert.Equal(9, map.ToList().Count);

        [MethodImpl(MethodImplOptions.NoInlining)]
        void Fill()
        {
            for (int i = 0; i < 100; i++)
            {
                var key = $"key {i:000}";
                Assert.True(map.TryAdd(key, i));
                if (i % 10 == 0)
                    kept.Add(key);
            }
        }
    }

    [Fact]
    public void Answers_serve_for_their_time()
    {
        var cache = new RequestCache<string>(60);
        cache.Cache("page", 100, "first");
        Assert.True(cache.TryGetCachedData("page", 160, out var page));
        Assert.Equal("first", page);
        Assert.False(cache.IsCached("page", 160.5f));
        Assert.False(cache.IsCached("page", 150));

        var made = 0;
        var value = new CachedValue<int>(() => made++);
        Assert.Equal((0, 0), (value.Value, value.Value));
        value.Invalidate();
        Assert.Equal(1, value.Value);
    }

    [Fact]
    public void A_pool_keeps_what_it_has_room_for()
    {
        var made = 0;
        var pool = new ObjectPool<string>(() => $"{made++}", actionOnDestroy: told.Add, maxSize: 2);
        var list = new List<string>();
        pool.AdjustList(list, 4);
        pool.AdjustList(list, 1);
        Assert.Equal(["1"], told);
        Assert.Equal((4, 2), (pool.CountAll, pool.CountInactive));
        Assert.Throws<InvalidOperationException>(() => pool.Release("2"));
        using (pool.Get(out var borrowed))
            Assert.Equal("2", borrowed);
        Assert.Equal(2, pool.CountInactive);
    }

    [Fact]
    public void Steps_wait_for_each_other_until_they_are_called_off()
    {
        Action? go = null;
        var waiting = new WaitingForPreviousActionEndSequencer([
            done =>
            {
                told.Add("1");
                done();
            },
            done => go = done,
            _ => told.Add("never"),
        ]);
        waiting.Run(() => told.Add("end"));
        waiting.Cancel();
        go!();
        Assert.Equal(["1"], told);
    }

    sealed class Bounce(List<string> told) : ActionSequence
    {
        public event Action moveToNext = () => { };
        public event Action finished = () => { };

        public void Run()
        {
            told.Add("up");
            moveToNext();
            finished();
        }
    }

    [Fact]
    public void A_chain_may_hold_the_same_part_twice()
    {
        var bounce = new Bounce(told);
        var chain = new ActionSequencer();
        chain.Add([bounce, new Bounce(told), bounce]);
        chain.Run(() => told.Add("end"));
        Assert.Equal(["up", "up", "up", "end"], told);
    }

    [Fact]
    public void Jobs_run_one_after_another_also_after_one_that_failed()
    {
        var queue = new AsyncExecutionQueue();
        queue.Enqueue(async () =>
        {
            await Frames.Seconds(.1f);
            told.Add("slow");
        });
        queue.Enqueue(() => throw new InvalidOperationException("planned"));
        queue.Enqueue(() =>
        {
            told.Add("quick");
            return Task.CompletedTask;
        });
        queue.Start(new());
        Assert.Empty(told);
        engine.Run(20);
        Assert.Equal(["slow", "quick"], told);
        Assert.Single(engine.Faults);
        engine.Faults.Clear();
        queue.Stop();
    }

    [Theory]
    [InlineData(null, "shown", null, .5f)]
    [InlineData(null, null, "come", .5f)]
    [InlineData(.2f, "shown", null, .2f)]
    [InlineData(.8f, "nowhere", null, .8f)]
    public void A_run_of_an_animator_ends_once(float? timeOut, string? enter, string? exit, float expected)
    {
        var node = SceneTree.Top.Child();
        var animator = node.Add(
            new Animator()
                .State("idle", [])
                .State("come", [Step.Wait(.5f)])
                .State("shown", [])
                .Go("idle", "come", "show")
                .Go("come", "shown")
        );
        engine.Run();
        var began = Clock.Now;
        var ends = new List<float>();
        animator.RunAndWaitForFinish(new("show"), new(timeOut, enter, exit), () => ends.Add(Clock.Now - began));
        engine.Run(90);
        Assert.Equal(expected, Assert.Single(ends), .06f);
    }

    [Theory]
    [InlineData("#FF8000", "FF8000FF")]
    [InlineData("ff800080", "FF800080")]
    [InlineData("FF8000F", "FF8000FF")]
    [InlineData("F80", "FF00FFFF")]
    [InlineData("orange", "FF00FFFF")]
    [InlineData("  ", "01020304")]
    public void Colours_as_text(string text, string expected) =>
        Assert.Equal(
            expected,
            ColorHelper.ToHex(ColorHelper.FromHex(text, new(1 / 255f, 2 / 255f, 3 / 255f, 4 / 255f)))
        );
}
