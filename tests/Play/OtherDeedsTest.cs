/*
 * Checks three deeds under OtherDesign: a quest that pays unasked, a frame with moving art, and a
 * badge for which a lower number is better. Each test starts from the main screen that the
 * constructor reaches, gives the player something through a developer command, and waits for the
 * window that must follow.
 */
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Badges;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Vanity;
using Tarnhook.Localization;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>A design in which quests pay by themselves, and a badge grows with a better place.</summary>
[Trait("Speed", "Slow")]
public sealed class OtherDeedsTest : IDisposable
{
    readonly PlayedGame played;

    public OtherDeedsTest()
    {
        ContentManager.PrepareAhead(Task.FromResult(OtherDesign.Content));
        played = new(new Trial(Level: 30), design: OtherDesign.Content);
        played.ReachMainScreen();
    }

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_quest_brings_its_reward_under_its_own_name()
    {
        // Nothing is claimed by hand afterwards: this command alone has to bring up the reward
        // window.
        played.Game.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", OtherDeeds.Fortune));
        played.UntilOpen<SingleRewardWindowState>();
        List<Label> words = [];
        SceneTree.Top.All(words);
        // The label must be active in the tree, so the name lying in a hidden window would not be
        // enough.
        Assert.Contains(words, word => word.Node.ActiveInTree && word.Text == Phrasel.GetPhrasel("achievement.waters"));
        played.ReachMainScreen();
    }

    [Fact]
    public void A_frame_that_moves_does_so_where_it_is_won()
    {
        played.Game.Command("RewardBook.Grant", ("pack", "achievement.level.5"), ("source", "Achievement"));
        played.UntilOpen<SingleRewardWindowState>();
        // The preview and its art may not exist yet; either null makes the condition false and the
        // wait goes on.
        played.Until(() => SceneTree.Top.Below<FramePreviewElement>()?.Node.Below<LiveArt>() is not null);
        played.ReachMainScreen();
    }

    [Fact]
    public void A_badge_for_places_begins_without_one()
    {
        var badge = played.Game.PlayerManager.Player.Profile.OtherProgressiveBadgeElementModels.First(each =>
            each.Id == "BEST_EVENT_RANKING_PLACE"
        );
        played.Game.ProgressiveBadgesManager.OpenProgressiveBadgeLevelsWindow(badge);
        played.UntilOpen<ProgressiveBadgeLevelsWindowState>();
        played.Engine.Run(60);
        var window = played.Find<ProgressiveBadgeLevelsWindow>();
        Assert.Equal("now –, next 50,000", window.wayToNextText.Text);
        Assert.Equal(0, window.wayToNext.Value);
        // The window stays open and is not looked up again, so it has to follow the new value by
        // itself.
        played.Game.Command("BadgeBook.Set", ("type", "BEST_EVENT_RANKING_PLACE"), ("value", 37_500));
        played.Until(() => window.wayToNextText.Text == "now 37,500, next 25,000");
        // The way runs downwards from 50,000 to 25,000: (50,000 - 37,500) / (50,000 - 25,000) =
        // 0.5.
        Assert.Equal(.5f, window.wayToNext.Value);
    }
}
