using Tarnhook.Features.Village;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Ui;

/// <summary>Whatever interrupts an animation, the element is right afterwards and the caller is told once.</summary>
public sealed class AnimatedElementTests : IDisposable
{
    readonly Headless engine = new();
    readonly Node screen;

    public AnimatedElementTests()
    {
        screen = SceneTree.Top.Child("Screen");
        screen.Add(new Canvas());
    }

    public void Dispose() => engine.Dispose();

    public enum Interruption
    {
        None,
        Hidden,
        AnotherValue,
        SmallerValue,
    }

    [Theory]
    [InlineData(Interruption.None, .8f)]
    [InlineData(Interruption.Hidden, .8f)]
    [InlineData(Interruption.AnotherValue, .9f)]
    [InlineData(Interruption.SmallerValue, .1f)]
    public void A_bar_reaches_its_last_value(Interruption interruption, float expected)
    {
        var bar = screen.Bar(At.Centre(400, 30), Skin.Blue);
        var progress = bar.Node.Add(new SkinProgressBar(bar) { animated = true, fillDuration = 1 });
        progress.Setup(.2f);
        int told = 0;
        progress.SetupWithEndAction(.8f, () => told++);
        engine.Run(20);
        Assert.InRange(bar.Value, .3f, .5f);
        Assert.Equal(0, told);
        if (interruption == Interruption.Hidden)
            bar.Node.Active = false;
        else if (interruption != Interruption.None)
            progress.Setup(expected);
        engine.Run(100);
        Assert.Equal(expected, bar.Value, 3);
        Assert.Equal(1, told);
    }

    [Fact]
    public void A_star_that_is_hidden_while_it_appears_is_there_afterwards()
    {
        var stars = screen.Put(StarElements.Row, At.Centre(400, 44));
        stars.Setup(new StarsModel(5, 3) { StarsToAnimateCount = 2 });
        engine.Run(2);
        var done = stars.AnimateStars();
        engine.Run(5);
        stars.Node.Active = false;
        engine.Run(2);
        stars.Node.Active = true;
        engine.Await(done);
        Assert.Equal(StarState.UPGRADE.ToString(), Star(stars, 2).starStateSwitch.CurrentState);
    }

    static LevelStarElement Star(StarsView stars, int at)
    {
        Assert.True(stars.starsContainer.TryGetCreateElement(at, out var star));
        return star.Element.Get<LevelStarElement>()!;
    }

    [Fact]
    public void An_amount_that_counts_up_shows_the_newest_one_in_the_end()
    {
        var element = screen.Put(Currencies.Element, At.Centre(250, 56));
        var shown = new WalletElementViewModel();
        element.Setup(shown);
        void Show(int amount)
        {
            shown.AmountText.Value = $"{amount}";
            shown.Amount.Value = amount;
        }

        Show(100);
        engine.Run(1);
        Show(500);
        engine.Run(10);
        Assert.NotEqual("500", element.amount.Text);
        Show(600);
        engine.Run(10);
        element.Node.Active = false;
        element.Node.Active = true;
        Assert.Equal("600", element.amount.Text);
        Show(50);
        engine.Run(5);
        Assert.Equal("50", element.amount.Text);
    }

    [Fact]
    public void A_button_does_one_thing_at_a_time()
    {
        var button = screen.Button(At.Centre(200, 80), Skin.Green);
        var work = new TaskCompletionSource();
        int begun = 0;
        button.OnClickDo(() =>
        {
            begun++;
            return work.Task;
        });
        engine.Run(1);
        engine.Tap(button);
        engine.Tap(button);
        Assert.Equal(1, begun);
        work.SetException(new InvalidOperationException("refused"));
        engine.Run(1);
        engine.Tap(button);
        Assert.Equal(2, begun);
        Assert.NotEmpty(engine.Faults);
        engine.Faults.Clear();
    }
}
