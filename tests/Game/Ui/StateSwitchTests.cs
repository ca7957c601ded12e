/*
 * Checks switches that give an element one look per value of an enumeration, or per name in the
 * last test. Most tests share Build, whose switch shows a light only for ON, blends for .5 and
 * writes the start and end of each change into told. The tests ask for a look, run the engine for
 * part or all of the blend, and compare that list or the parts themselves. Current changes as soon
 * as a look is asked for, while the end is told only when the blend is over.
 */
using Tarnhook.Ui.Switches;

namespace Tarnhook.Tests.Ui;

/// <summary>Looks named by an enumeration.</summary>
public sealed class StateSwitchTests : IDisposable
{
    readonly Headless engine = new();
    readonly Node element = SceneTree.Top.Child("Element");
    readonly List<string> told = [];

    public void Dispose() => engine.Dispose();

    StateSwitch<Toggle> Build()
    {
        var light = element.Child("Light");
        var look = new StateSwitch<Toggle>();
        // Both handlers are in place before the switch is added to the element, because adding it
        // already tells of the first look.
        look.stateChangeStarted += () => told.Add($"to {look.Current}");
        look.stateChangeEnded += () => told.Add($"{look.Current} {light.Active}");
        look.Show(light, Toggle.ON);
        look.Blend(.5f);
        return element.Add(look);
    }

    [Fact]
    public void It_begins_with_the_first_look_and_shows_it_for_all_that_have_none()
    {
        var look = Build();
        Assert.Equal(["to BASIC", "BASIC False"], told);
        told.Clear();
        look.Switch(true);
        Assert.True(look.IsOn);
        engine.Run(40);
        // ON is already there, so asking again adds nothing to the list.
        look.Switch(true);
        look.Switch(false);
        Assert.Equal(Toggle.BASIC, look.Current);
        engine.Run(40);
        Assert.Equal(["to ON", "ON True", "to BASIC", "BASIC False"], told);
    }

    [Fact]
    public void What_is_asked_for_at_once_is_there_also_when_it_was_on_its_way()
    {
        var look = Build();
        look.Scale(element, 1, ("ON", 2));
        look.Switch(true);
        engine.Run(10);
        told.Clear();
        // The blend to ON has run for only 10 steps. Asking for the same look at once must not be
        // ignored as a repetition, but finish it.
        look.SwitchImmediately(Toggle.ON);
        Assert.Equal(2, element.Scale.X);
        // These steps would let the interrupted blend end a second time if it were still running.
        engine.Run(40);
        Assert.Equal(["to ON", "ON True"], told);
    }

    [Fact]
    public void What_is_asked_for_before_it_is_seen_counts()
    {
        // While the element is inactive the switch does not begin, so BASIC is never told and ON
        // is the first look.
        element.Active = false;
        var look = Build();
        look.Switch(true, immediate: true);
        element.Active = true;
        engine.Run();
        Assert.Equal((true, "ON"), (look.IsOn, look.CurrentState));
        Assert.Equal(["to ON", "ON True"], told);
    }

    [Theory]
    [InlineData(1, RankingPlace.FIRST)]
    [InlineData(3, RankingPlace.THIRD)]
    [InlineData(0, RankingPlace.BASIC)]
    [InlineData(4, RankingPlace.BASIC)] // not the look of a clan
    public void The_first_three_places_have_looks_of_their_own(int place, RankingPlace state)
    {
        var look = element.Add(new StateSwitch<RankingPlace>());
        // The part is shown for every value, so only Current tells the places apart. 0 and 4 lie
        // outside the three places and fall back to BASIC.
        look.Show(element.Child(), Enum.GetValues<RankingPlace>());
        look.Switch(place);
        Assert.Equal(state, look.Current);
    }

    [Fact]
    public void A_sonar_that_is_there_does_not_come_again()
    {
        var look = element.Add(new StateSwitch<SonarAvailability>());
        look.Show(element.Child(), SonarAvailability.ON);
        look.Switch(enabled: true, immediate: true);
        // Listening starts after the first change, so the list holds only what the repeated call
        // and the one after it cause.
        look.stateChangeStarted += () => told.Add($"{look.Current}");
        look.Switch(enabled: true, immediate: true);
        Assert.Empty(told);
        look.Switch(enabled: false, immediate: true);
        Assert.Equal(["BASIC"], told);
    }

    [Fact]
    public void An_element_is_hidden_until_it_is_made_visible()
    {
        var part = element.Child();
        var look = new StateSwitch<ElementVisibility>();
        look.Show(part, ElementVisibility.VISIBLE);
        element.Add(look);
        // Adding the switch is enough to hide the part, with no engine step and no call in
        // between.
        Assert.Equal((false, false), (look.Visible, part.Active));
        look.Visible = true;
        Assert.Equal((true, true), (look.Visible, part.Active));
        look.Visible = false;
        Assert.Equal((false, false), (look.Visible, part.Active));
    }

    [Fact]
    public void Values_may_go_too_far_on_the_way_and_what_cannot_blend_changes_at_once()
    {
        var part = element.Child();
        var look = element.Add(new StateSwitch<RodStatus>());
        Assert.Equal(RodStatus.ASSIGNED_AND_FAVORITE, look.DefaultState);
        look.Scale(part, 1, ("FAVORITE", 2)).Show(part, RodStatus.FAVORITE);
        // The curve reaches 1.5 halfway. From 1 to 2 that is 1 + 1.5 * 1 = 2.5, which is seen
        // after 30 steps, before the scale settles at 2.
        look.Blend(1, new Curve(new(0, 0), new(.5f, 1.5f), new(1, 1)));
        engine.Run();
        look.Switch(RodStatus.FAVORITE);
        // Being shown or not has no values in between, so it changes at the start of the blend.
        Assert.True(part.Active);
        engine.Run(30);
        Assert.Equal(2.5f, part.Scale.X, .05f);
        engine.Run(40);
        Assert.Equal(2, part.Scale.X);
        // A forced switch to the look already there blends from 2 to 2, so even at the top of the
        // curve nothing moves.
        look.ForceSwitch(RodStatus.FAVORITE);
        engine.Run(30);
        Assert.Equal(2, part.Scale.X);
    }

    [Fact]
    public void A_part_with_a_named_look_is_there_on_the_way_to_it_and_from_it()
    {
        var part = element.Child();
        var look = element.Switch("on", "off").Show(part, "on").Blend(.5f);
        look.ChangeState("off");
        look.ChangeState("on");
        // "on" was asked for again right away, and the part is active without any engine step.
        Assert.True(part.Active);
        engine.Run(40);
        look.ChangeState("off");
        // On the way out the part stays until the blend of .5 is over: still there after 28 steps,
        // gone after 32.
        engine.Run(28);
        Assert.True(part.Active);
        engine.Run(4);
        Assert.False(part.Active);
    }
}
