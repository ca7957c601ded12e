/*
 * Checks how bars turn a share or an amount into filled steps, marks, text and looks, and how a
 * countdown follows its clock. Each test builds its bar under the shared node ui, sets a value and
 * reads back what the parts show. Most of them need no engine step, because the bars answer at
 * once; only the countdown is run between changes.
 */
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Ui;

public sealed class ProgressBarTests : IDisposable
{
    /// <summary>
    /// Field initialisers run in the order of the text, so the engine is made before the scene tree
    /// is asked for its top.
    /// </summary>
    readonly Headless engine = new();
    readonly Node ui = SceneTree.Top.Child("Ui");

    public void Dispose() => engine.Dispose();

    /// <summary>
    /// Only active steps are read, as a bar may keep steps it does not need at the moment. Rounding
    /// to three digits lets floats be compared exactly.
    /// </summary>
    float[] Filled(StepProgressBar steps) =>
        [.. steps.CreatedElements.Where(e => e.Node.Active).Select(e => MathF.Round(e.Value, 3))];

    [Theory]
    [InlineData(0, false, new float[] { 0, 0, 0, 0, 0 })]
    [InlineData(.5f, false, new[] { 1, 1, .5f, 0, 0 })]
    [InlineData(1, false, new float[] { 1, 1, 1, 1, 1 })]
    [InlineData(.5f, true, new float[] { 0, 0, 1, 0, 0 })]
    [InlineData(.9f, true, new float[] { 0, 0, 0, 0, 1 })]
    public void Steps_fill_one_after_another_or_one_is_lit(float progress, bool isSingle, float[] expected)
    {
        // Of five steps, .5 fills 2.5: two whole ones and half of the third. In single mode 2.5
        // lights index 2, and .9 gives 4.5 and lights index 4.
        var steps = ui.StepBar(At.Centre(400, 30), 5);
        steps.singleElementMode = isSingle;
        steps.Setup(progress);
        Assert.Equal(expected, Filled(steps));
    }

    [Fact]
    public void Steps_come_and_go_with_their_number()
    {
        var steps = ui.StepBar(At.Centre(400, 30), 2);
        int grown = 0;
        steps.ElementListChanged.Add(() => grown++);
        steps.Setup(.5f);
        steps.ElementsCount = 4;
        // The progress of .5 is kept while the number changes: it fills two of four steps, half of
        // a single one, and two of four again.
        Assert.Equal([1, 1, 0, 0], Filled(steps));
        steps.ElementsCount = 1;
        Assert.Equal([.5f], Filled(steps));
        steps.ElementsCount = 4;
        Assert.Equal([1, 1, 0, 0], Filled(steps));
        // The number was set three times after Setup, yet the list is reported as changed only
        // twice in all; going down and up again must not be told each time.
        Assert.Equal(2, grown);
    }

    [Theory]
    [InlineData(-5, 0)]
    [InlineData(5, .25f)]
    [InlineData(10, .5f)]
    [InlineData(55, .75f)]
    [InlineData(300, 1)]
    public void Marks_at_uneven_values_stand_evenly(float value, float expected)
    {
        var split = ui.SplitBar(At.Centre(400, 30), Skin.Blue);
        // Each mark is a position and its value, here given in falling order. Up to 10 the bar
        // runs from 0 to .5, so 5 gives .25. Between 10 and 100 it covers the other half, so 55,
        // midway, gives .75. Values outside are held at 0 and 1.
        split.SetPositions([new(1, 100), new(.5f, 10)]);
        split.CurrentValue = value;
        Assert.Equal(expected, split.bar.Value, 3);
    }

    [Fact]
    public void Without_marks_nothing_is_reached()
    {
        var split = ui.SplitBar(At.Centre(400, 30), Skin.Blue);
        split.SetPositions([]);
        split.CurrentValue = 70;
        Assert.Equal(0, split.bar.Value);
    }

    [Theory]
    [InlineData(ValueDisplayType.NORMAL, "12.56")]
    [InlineData(ValueDisplayType.PERCENT, "12.56%")]
    [InlineData(ValueDisplayType.MIN_AND_MAX, "12.6/50")]
    [InlineData(ValueDisplayType.MIN_AND_MAX_INTEGER, "12/50")]
    [InlineData(ValueDisplayType.INTEGER, "12")]
    [InlineData(ValueDisplayType.MIN_AND_MAX_COLORED, "<color=#FF0000FF>12.6</color>/50")]
    public void An_amount_is_written_as_it_is_asked_for(ValueDisplayType type, string expected)
    {
        var bar = ui.Bar(At.Centre(400, 30), Skin.Blue);
        var amount = bar.Node.Add(
            new AmountProgressBar
            {
                bar = bar.Node.Add(new SkinProgressBar(bar)),
                valueText = bar.Text(At.Fill, Skin.Text.Small),
                digitsAfterDot = 1,
                currentValueColor = new(1, 0, 0),
                TextValueDisplayType = type,
            }
        );
        amount.Setup(12.56f, 50);
        Assert.Equal(expected, amount.valueText!.Text);
        // 12.56 / 50 = .2512, the same for all forms of the text.
        Assert.Equal(.2512f, bar.Value, 4);
        // The scale begins at a tenth of its greatest value: what is below looks empty.
        amount.MinValuePercent = 10;
        // A tenth of 50 is 5, and 3 lies below it.
        amount.CurrentValue = 3;
        Assert.Equal(0, bar.Value);
    }

    [Theory]
    [InlineData(0, "none", 0)]
    [InlineData(.5f, "some", 2)]
    [InlineData(.51f, "much", 2)]
    [InlineData(.875f, "much", 4)]
    public void Looks_and_parts_follow_the_share(float progress, string look, int parts)
    {
        var looks = ui.Switch("none", "some", "much");
        // A threshold has to be passed, not just reached: 0 is still "none" and .5 still "some",
        // while .51 is "much".
        ui.Add(new StateSwitchProgressBar(looks, "none", (0, "some"), (.5f, "much"))).Setup(progress);
        Assert.Equal(look, looks.CurrentState);
        Node[] elements = [ui.Child(), ui.Child(), ui.Child(), ui.Child()];
        // The share of four parts is rounded to the nearest: .51 gives 2.04 and so 2, .875 gives
        // 3.5 and so 4.
        ui.Add(new ActivateProgressBar(elements)).Setup(progress);
        Assert.Equal(parts, elements.Count(e => e.Active));
    }

    [Fact]
    public void A_countdown_stands_still_until_it_is_started()
    {
        var clock = new TimerManager { CurrentTime = 100 };
        Timer.RegisterTimer(clock);
        var time = new TimeCounterModel(5, autoStart: false);
        var view = ui.Put(TimeCounterView.Text, At.Centre(200, 40));
        view.Setup(time);
        engine.Run(2);
        // Ten seconds pass, twice the length of the countdown, and all five must still be left as
        // it has not been started.
        clock.CurrentTime = 110;
        time.NotifyChanged();
        engine.Run(2);
        Assert.Equal((5, false, '5'), (time.SecondsLeft, time.IsAchieved, view.timer.Text[0]));
        // The five seconds count from here, at 110, so they are over at 115.
        time.Start();
        clock.CurrentTime = 115;
        time.NotifyChanged();
        engine.Run(2);
        Assert.Equal((0, true, '0'), (time.SecondsLeft, time.IsAchieved, view.timer.Text[0]));
        // The timer was registered statically, so it is taken out again and does not serve later
        // tests.
        Timer.UnregisterTimer();
    }
}
