using Tarnhook.Engine;
using Tarnhook.Features.Achievements;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Ranks;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Vanity;
using Tarnhook.Framework.Common;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>From an empty profile to a face of one's own that everybody sees.</summary>
[Trait("Speed", "Slow")]
public sealed class FirstLookTest : IDisposable
{
    const float HalfAnHour = 1800;

    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    Game Game => played.Game;
    PlayerProfileModel Me => Game.PlayerManager.Player.Profile;

    [Fact]
    public void A_newcomer_wins_a_face_and_wears_it_where_others_see_him()
    {
        played.ReachMainScreen();
        var player = new Newcomer(played);
        while (Won() is null || LockFeature.GetLockModel(LockFeatureType.ACHIEVEMENTS).Locked)
        {
            player.Fish();
            player.Upgrade();
            player.TakeAll();
            player.TakeWhatIsReady();
        }
        Assert.InRange(Tarnhook.Framework.Common.Timer.TimeFromStart, 0, HalfAnHour);
        Assert.Contains(
            Me.CardProgressiveBadgeElementModels.Concat(Me.OtherProgressiveBadgeElementModels),
            badge => badge.ProgressiveBadgeElementModel.Level > 1
        );

        var face = Claim(Won()!);
        player.TakeAll();
        Wear(face);

        played.Shoot("first-look-card");
        Assert.Equal(PathOf(face), FaceIn(played.Find<PlayerCardView>().playerView.avatar!));
        Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        played.Until(() => SceneTree.Top.Below<PlayerProfileMsView>() is not null);
        Assert.Equal(PathOf(face), FaceIn(played.Find<PlayerProfileMsView>().playerAvatarView));
        Game.RanksManager.Open(RankWindowTabType.Ranking);
        played.UntilOpen<RankWindowState>();
        played.Until(() => OwnRow() is not null);
        Assert.Equal(PathOf(face), FaceIn(OwnRow()!.player.avatar!));
    }

    AchievementModel? Won() =>
        Game.AchievementManager.AchievementsMainModel.SortedAchievementModels.Find(each =>
            each.State == ClaimableModelState.READY_TO_CLAIM && FaceOf(each) is not null
        );

    VanityItemModel? FaceOf(AchievementModel achievement) =>
        Game
            .VanityItemManager.AllVanityItemsOfType(VanityItemType.Avatar)
            .FirstOrDefault(face =>
                achievement.CurrentPack?.UnsortedPackElementModels.Any(element => element.PackId == face.Id) == true
            );

    VanityItemModel Claim(AchievementModel achievement)
    {
        var face = FaceOf(achievement)!;
        played.Choose("achievements.title");
        played.UntilOpen<AchievementsWindowState>();
        var rows = new List<AchievementsBaseElement>();
        SceneTree.Top.All(rows);
        played.Engine.Tap(rows.Single(row => row.Model == achievement).claimButton);
        played.Until(() =>
        {
            if (played.Window is RewardsWindowState { IsActive: true } && !Game.WindowManager.IsBlocking)
                played.Engine.Tap(played.Find<RewardsInfoView>().claimButton);
            if (played.Window is SingleRewardWindowState { IsActive: true } && !Game.WindowManager.IsBlocking)
                played.Engine.Tap(played.Find<MainSingleRewardsView>().claimButton);
            return face.IsOwned && played.Window is AchievementsWindowState { IsActive: true };
        });
        Game.GameStateMachine.BackToMainscreen();
        return face;
    }

    void Wear(VanityItemModel face)
    {
        Game.PlayerManager.OpenMyProfile(ProfileTabs.VanityItems);
        played.UntilOpen<ProfileWindowState>();
        VanityItemView? Tile()
        {
            var tiles = new List<VanityItemView>();
            SceneTree.Top.All(tiles);
            return tiles.Find(tile => tile.Model == face);
        }
        played.Until(() => Tile() is not null);
        played.Engine.Run(30);
        played.Engine.Tap(Tile()!.button);
        played.Until(() => Me.AvatarId == face.Id);
        played.Engine.Run(30);
    }

    RankingRowView? OwnRow()
    {
        var rows = new List<RankingRowView>();
        SceneTree.Top.All(rows);
        return rows.Find(row => row.Model.Player.IsCurrentPlayer);
    }

    static string PathOf(VanityItemModel face) => face.Icon!.ToDefaultEntry().Path;

    static string? FaceIn(PlayerAvatarView avatar) => avatar.Model.Avatar.Value?.IconEntry?.Path;
}
