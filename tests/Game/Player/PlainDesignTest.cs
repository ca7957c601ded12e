using Tarnhook.Features.Profile;
using Tarnhook.Features.Vanity;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Player;

public sealed class PlainDesignTest
{
    /// <summary>One statistic without a name must not cost everybody his profile.</summary>
    [Fact]
    public void A_design_needs_neither_looks_for_everybody_nor_names_of_statistics_nor_grounds_of_cards()
    {
        using var played = new PlayedGame(change: design =>
        {
            design.vanityFreeItems.Clear();
            design.vanityStatTypePhraselTable.Clear();
            design.vanityCardBackgroundTable.Clear();
        });
        played.Until(() => played.Player.Profile.CardProgressiveBadgeElementModels.Count > 0);
        Assert.NotEmpty(played.Game.VanityItemManager.AllVanityItemsOfType(VanityItemType.Avatar));
        played.Game.PlayerManager.OpenMyProfile(ProfileTabs.VanityItems);
        played.Until(() => played.Game.GameStateMachine.CurrentState is ProfileWindowState { IsActive: true });
        played.UntilCalm();
        Assert.True(played.View<ProfileMainView>().Below<PlayerCardView>()!.Node.ActiveInTree);
    }
}
