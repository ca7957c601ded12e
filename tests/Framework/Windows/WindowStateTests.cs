/*
 * Opens real window states on a test game and checks which callbacks they call, in what order, and
 * what becomes of a part that two windows share. The callbacks append words to one list, and each
 * test compares the joined list with a literal. Reading the list empties it, so an assertion
 * covers only what was heard since the one before. Opening and removing windows takes engine time,
 * so a change has to be settled before its effects are checked.
 */
namespace Tarnhook.Framework.Tests.Windows;

/// <summary>What a window tells others, and what it shares with them.</summary>
public sealed class WindowStateTests : IDisposable
{
    readonly Headless engine = new();
    readonly TestGame game = TestGame.Start(TestWindows.Container());
    readonly List<string> heard = [];

    public void Dispose() => engine.Dispose();

    PlanState Open(string name)
    {
        var state = game.States.ChangeState<PlanState, Plan>(new() { Name = name });
        Settle();
        return state;
    }

    /// <summary>
    /// Fails the test when the change has not ended within the limit, so that later assertions do
    /// not look at a half-open window.
    /// </summary>
    void Settle()
    {
        engine.Run();
        Assert.True(engine.Until(() => !game.States.IsChanging, 30));
        engine.Run(2);
    }

    string Heard()
    {
        var all = string.Join(", ", heard);
        heard.Clear();
        return all;
    }

    [Fact]
    public void A_result_is_told_once_to_those_whom_it_fits()
    {
        var window = Open("a")
            .RegisterForResult<IComparable>(() => heard.Add("something"))
            .RegisterForResult<string>(text => heard.Add(text))
            .RegisterForResult("other", () => heard.Add("never"))
            .RegisterForResult<int>(() => heard.Add("never"))
            .RegisterForResult<string>(text => text.Length == 4, text => heard.Add("of four"));
        window.Answer("pike");
        // The order is not that of registration: both string listeners come first, in their own
        // order, and the one for the wider IComparable last. "pike" has four letters, so the
        // condition holds.
        Assert.Equal("pike, of four, something", Heard());
        window.Answer("perch");
        // "perch" would still fit the plain string listener and the IComparable one, so silence
        // shows that the first answer used them up.
        Assert.Equal("", Heard());
    }

    [Fact]
    public void Who_has_opened_a_window_hears_its_result_when_he_is_back()
    {
        var first = Open("a");
        var second = Open("b")
            .RegisterForEvent(state => state.stateClosed, () => heard.Add("closes"))
            .RegisterForResult<int>(result => heard.Add($"{result} while {(first.IsActive ? "back" : "away")}"))
            .RegisterForClose(() => heard.Add("closed"));
        var awaited = second.WaitForResult<int>();
        second.LeaveWith(7);
        Settle();
        Assert.Equal("closes, 7 while back, closed", Heard());
        Assert.Equal(7, awaited.Result);
    }

    sealed class Bell(OrderedDelegate rung, List<string> heard) : WindowStatePart
    {
        /// <summary>
        /// The name is read from windowState at each ring, so the word heard tells which window
        /// holds the part at that moment.
        /// </summary>
        public override void CreateDispatcher() =>
            Dispatcher.RegisterEvent(rung, () => heard.Add(((IState)windowState!).Name));

        public override void OnPauseState() => heard.Add("pause");
    }

    [Fact]
    public void A_part_is_lent_to_the_next_window_and_comes_back()
    {
        var rung = new OrderedDelegate();
        var first = Open("a");
        var bell = first.Has(new Bell(rung, heard));
        rung.Invoke();
        Assert.Equal("a", Heard());

        Open("b").WithPart(bell);
        rung.Invoke();
        // Opening the second window paused the part. A single "b" then shows that the subscription
        // made for the first window is gone while the part is lent.
        Assert.Equal("pause, b", Heard());

        game.States.RemoveLastState();
        Settle();
        // Drops whatever the way back has added, so that the last check is about the ring alone.
        Heard();
        rung.Invoke();
        Assert.Equal("a", Heard());
    }
}
