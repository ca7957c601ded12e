using System.Numerics;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Tests.Ui;

public sealed class TkButtonTests : IDisposable
{
    readonly Headless screen = new();
    readonly Node ui = SceneTree.Top.Child("Ui");
    readonly TkButton button;
    readonly List<string> heard = [];

    public TkButtonTests()
    {
        ui.Add(new Canvas());
        button = ui.Button(Centre(300, 80), Skin.Green, "Buy");
        button.Pressed.Add(() => heard.Add("pressed"));
        button.Released.Add(() => heard.Add("released"));
        button.OnClick += () => heard.Add("click");
        button.OnLongpressOn.Add(() => heard.Add("long"));
        button.OnLongpressOff.Add(() => heard.Add("short"));
        screen.Run();
    }

    public void Dispose() => screen.Dispose();

    Vector2 Middle => button.Node.ToScreen(Vector3.Zero);
    string? Look => button.stateSwitch!.CurrentState;

    [Fact]
    public void The_main_button_of_a_window_stays_so_with_another_price()
    {
        var spin = ui.Put(Buttons.Price, Centre(300, 80));
        var other = ui.Put(Buttons.Price, Centre(300, 80));
        spin.button.AsMain();
        foreach (var each in (PriceButtonElement[])[spin, other, spin])
            each.Setup(PriceButtonModel.GetPriceButton(0, null, false, null));
        Assert.Equal((true, false), (spin.button.IsMain, other.button.IsMain));
    }

    [Fact]
    public void A_press_shows_at_once_and_clicks_after_the_release()
    {
        screen.Press(Middle);
        Assert.Equal("pressed", Look);
        screen.Release();
        Assert.Equal("normal", Look);
        Assert.Equal(["pressed", "released", "click"], heard);
    }

    /// <param name="y">From its middle; it is 80 high, and stands on a lip.</param>
    [Theory]
    [InlineData(39, true)]
    [InlineData(-48, true)]
    [InlineData(-52, false)]
    public void All_of_it_can_be_pressed_however_slowly(float y, bool clicks)
    {
        screen.Press(button.Node.ToScreen(new(0, y, 0)));
        screen.Run(30);
        screen.Release();
        Assert.Equal(clicks, heard.Contains("click"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void One_that_does_not_react_hears_the_pointer_but_never_clicks(bool byGroup)
    {
        if (byGroup)
            ui.Add(new CanvasGroup { Interactable = false });
        else
            button.Interactable = false;
        Assert.Equal("disabled", Look);
        screen.Tap(button);
        button.Press();
        Assert.Equal("disabled", Look);
        Assert.Equal(["pressed", "released"], heard);
    }

    /// <param name="frames">Between the two presses.</param>
    [Theory]
    [InlineData(36, false)]
    [InlineData(60, true)]
    public void Who_presses_again_has_not_read_a_price_that_has_only_come_up_there(int frames, bool pays)
    {
        button.Node.Add(new PriceMark());
        button.Node.Active = false;
        var card = ui.Button(Centre(300, 80), Skin.Blue, "What is it?");
        card.OnClick += () => (card.Node.Active, button.Node.Active) = (false, true);
        screen.Run();
        screen.Tap(Middle);
        screen.Run(frames);
        screen.Tap(Middle);
        Assert.Equal(pays, heard.Contains("click"));
    }

    /// <summary>Each second press is the half of a double one, and the others are not.</summary>
    [Fact]
    public void Nor_has_somebody_who_presses_on_and_on()
    {
        const int Between = 12;
        button.Node.Add(new PriceMark());
        var card = ui.Button(Centre(300, 80), Skin.Blue, "What is it?");
        for (int i = 0; i < 6; i++)
        {
            (card.Node.Active, button.Node.Active) = (i < 3, i >= 3);
            screen.Tap(Middle);
            screen.Run(Between);
        }
        Assert.DoesNotContain("click", heard);
    }

    [Fact]
    public void Who_buys_the_same_again_and_again_is_heard_each_time()
    {
        const int Times = 4,
            Between = 36;
        button.Node.Add(new PriceMark());
        screen.Run(Between);
        for (int i = 0; i < Times; i++)
        {
            screen.Tap(Middle);
            screen.Run(Between);
        }
        Assert.Equal(Times, heard.Count(each => each == "click"));
    }

    /// <summary>A press that it could not hear has bought nothing, so the next one is no second half of a double one.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_has_pressed_a_moment_too_soon_is_heard_with_his_next_press(bool reactsMeanwhile)
    {
        const int Between = 18;
        button.Node.Add(new PriceMark());
        screen.Run(60);
        button.Interactable = false;
        screen.Press(Middle);
        button.Interactable = reactsMeanwhile;
        screen.Release();
        button.Interactable = true;
        screen.Run(Between);
        screen.Tap(Middle);
        Assert.Contains("click", heard);
    }

    [Fact]
    public void Who_presses_twice_to_close_what_covers_a_price_pays_nothing()
    {
        button.Node.Add(new PriceMark());
        var cover = ui.Button(Centre(300, 80), Skin.Blue, "Close");
        cover.OnClick += () => cover.Node.Active = false;
        screen.Run(60);
        screen.Tap(Middle);
        screen.Run(12);
        screen.Tap(Middle);
        Assert.DoesNotContain("click", heard);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_press_that_only_brings_the_game_back_to_the_front_buys_nothing(bool hasPrice)
    {
        if (hasPrice)
            button.Node.Add(new PriceMark());
        screen.Run(60);
        screen.Focus(false);
        screen.Focus(true);
        screen.Tap(Middle);
        Assert.Equal(!hasPrice, heard.Contains("click"));
        screen.Run(60);
        screen.Tap(Middle);
        Assert.Contains("click", heard);
    }

    /// <summary>Held until it would react again.</summary>
    [Theory]
    [InlineData("price that has just come up")]
    [InlineData("work under way")]
    [InlineData("not to be had yet")]
    [InlineData("becomes something else")]
    public void What_does_not_react_as_the_hand_goes_down_is_not_meant_as_it_goes_up(string what)
    {
        if (what == "price that has just come up")
            button.BeginAnew();
        button.IsBusy = what == "work under way";
        button.Interactable = what != "not to be had yet";
        screen.Press(Middle);
        if (what == "becomes something else")
            button.BeginAnew();
        screen.Run(60);
        (button.IsBusy, button.Interactable) = (false, true);
        screen.Release();
        Assert.DoesNotContain("click", heard);
        screen.Tap(Middle);
        Assert.Contains("click", heard);
    }

    [Fact]
    public void Who_holds_it_while_it_rests_for_a_moment_is_heard()
    {
        screen.Press(Middle);
        button.Interactable = false;
        screen.Run();
        button.Interactable = true;
        screen.Release();
        Assert.Contains("click", heard);
    }

    [Fact]
    public void A_long_press_stays_until_the_next_press()
    {
        (button.enableLongPress, button.timeToLongPress) = (true, 0.5f);
        screen.Press(Middle);
        screen.Run(40);
        screen.Release();
        Assert.Equal("longpressed", Look);
        screen.Press(Middle);
        Assert.Equal(["pressed", "long", "released", "click", "pressed", "short"], heard);
        screen.Release();
    }

    [Fact]
    public void Sinking_leaves_the_button_where_it_was_or_where_others_have_put_it()
    {
        var home = button.Node.AnchoredPosition;
        screen.Press(Middle);
        screen.Run(10);
        Assert.Equal(home - new Vector2(0, 6), button.Node.AnchoredPosition);
        screen.Release();
        screen.Run(20);
        Assert.Equal(home, button.Node.AnchoredPosition);

        screen.Press(Middle);
        screen.Run(10);
        button.Node.AnchoredPosition = new Vector2(200, 100);
        screen.Release();
        screen.Run(20);
        Assert.Equal(new Vector2(200, 100), button.Node.AnchoredPosition);
    }

    [Fact]
    public void A_toggle_flips_with_each_press_unless_it_is_locked()
    {
        var toggle = ui.Toggle(Spot(0, 0, 108, 56));
        screen.Run();
        screen.Tap(toggle);
        Assert.True(toggle.IsToggled);
        Assert.Equal("toggled", toggle.stateSwitch!.CurrentState);
        toggle.IsLocked = true;
        screen.Tap(toggle);
        Assert.True(toggle.IsToggled);
    }
}
