using Tarnhook.Features.Profile;
using Tarnhook.Features.Vanity;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Player;

/// <summary>The pages of a profile, as they open.</summary>
public sealed class ProfilePageTests : IDisposable
{
    readonly PlayedGame played = new(change: design =>
        design.lockFeatureTable.Find(each => each.id == "FISH_COLLECTION")!.lockStrategy!.unlockValue = 9
    );

    public void Dispose() => played.Dispose();

    T Page<T>(ProfileTabs tab)
        where T : Engine.Component
    {
        played.Game.PlayerManager.OpenMyProfile(tab);
        played.Until(() => played.Game.GameStateMachine.CurrentState is ProfileWindowState { IsActive: true });
        return played.View<ProfileMainView>().Below<T>()!;
    }

    [Fact]
    public void Of_badges_nothing_is_said_before_they_have_come()
    {
        var page = Page<VanityTabView>(ProfileTabs.VanityItems);
        played.UntilCalm();
        List<VanityCategoryElement> kinds = [];
        page.Node.All(kinds);
        kinds.Find(kind => kind.Model.Value == Features.Vanity.VanityItemType.Badge)!.button.Press();
        Assert.Equal((false, false), (page.vanityItemsView.Node.Active, page.badgesView.Node.Active));
        played.Until(() => page.badgesView.Node.Active);
        Assert.Equal("on", page.badgesView.noBadgesStateSwitch.CurrentState);
    }

    [Fact]
    public void The_way_to_the_stars_is_closed_as_long_as_they_are()
    {
        var stars = Page<ProgressTabView>(ProfileTabs.Progress).starMeterButton;
        Assert.Equal((true, false), (stars.Node.ActiveInTree, stars.Interactable));
    }
}
