using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Village;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public ClaimableRewardManager ClaimableRewardManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Rewards
{
    /// <summary>Changes how a reward is claimed.</summary>
    [Flags]
    public enum ClamRewardAdditionalFlags
    {
        None = 0,

        /// <summary>Without the rewards window; packs are still opened.</summary>
        ForceMainPartAutoClaim = 1,
    }

    /// <summary>
    /// Hands rewards to the player with everything there is to see: what he has won, then pack after pack. The action
    /// that a caller gives runs once, when all is claimed and every window has closed. Most need no more than
    /// <see cref="ClaimReward(ClaimableRewardModel?)"/>; whoever waits for the end takes <see cref="ClaimRewardAsync"/>,
    /// and whoever has several <see cref="ShowRewards"/>.
    /// </summary>
    public class ClaimableRewardManager : AbstractRequestGameManager
    {
        RewardManager Rewards => Game.RewardManager;

        /// <summary>What the player has won while he was away, all in one window.</summary>
        /// <returns>Whether there is any.</returns>
        public bool ClaimRewardsAfterLogin(Action? onFinish)
        {
            var isBack = Game.HomecomingManager.IsBack;
            var waiting = TakeWhatWaits();
            WelcomeBack(waiting, onFinish);
            return isBack || waiting.Count > 0;
        }

        /// <summary>What became of all that he had left behind, and how he stands now.</summary>
        internal void WelcomeBack(List<ClaimableRewardModel> waiting, Action? onFinish = null)
        {
            if (LiveContent.SingleRewardWindowSettings.Enabled)
                ClaimRewardsWithSingleWindow(waiting, group: true, onFinish, Game.HomecomingManager.Take());
            else
                ClaimRewards(waiting, autoClaim: false, onFinish);
        }

        /// <summary>
        /// Rewards that were granted before the player came, and the prizes of what is over. A single prize is left to its
        /// own window, which says more, unless he has been away for long and hears everything in one.
        /// </summary>
        internal List<ClaimableRewardModel> TakeWhatWaits()
        {
            var waiting = Rewards.RewardsToClaimAfterLogin.FindAll(reward => !reward.FullClaimed);
            Rewards.RewardsToClaimAfterLogin.Clear();
            if (waiting.Count > 0 || Game.MessagesManager.HasSeveralPrizes || Game.HomecomingManager.IsBack)
                waiting.InsertRange(0, Game.MessagesManager.TakePrizes().OfType<ClaimableRewardModel>());
            if (Game.HomecomingManager.TakeSeason() is { } won)
                waiting.Insert(0, won);
            return waiting;
        }

        /// <summary>All in one list, or one after another if the design wants that.</summary>
        /// <param name="autoClaim">Without windows, where there is no list.</param>
        /// <param name="groupUp">Rewards for the same thing stand together where several are listed.</param>
        public void ShowRewards(
            IEnumerable<ClaimableRewardModel?> rewards,
            bool autoClaim,
            bool groupUp,
            Action? onFinish = null
        )
        {
            if (LiveContent.SingleRewardWindowSettings.Enabled)
                ClaimRewardsWithSingleWindow(rewards, groupUp, onFinish);
            else
                ClaimRewards(rewards, autoClaim, onFinish);
        }

        /// <inheritdoc cref="ShowRewards"/>
        public Task ShowRewardsAsync(IEnumerable<ClaimableRewardModel?> rewards, bool autoClaim, bool groupUp)
        {
            var end = new TaskCompletionSource();
            ShowRewards(rewards, autoClaim, groupUp, end.SetResult);
            return end.Task;
        }

        /// <summary>Lists rewards by what has brought them.</summary>
        public void ClaimRewardsWithSingleWindow(
            IEnumerable<ClaimableRewardModel?> rewards,
            bool group,
            Action? onFinish,
            Homecoming.Homecoming? welcome = null
        )
        {
            var settings = LiveContent.SingleRewardWindowSettings;
            var groups = rewards
                .OfType<ClaimableRewardModel>()
                .Where(reward => !reward.FullClaimed)
                .DistinctBy(reward => reward.Id)
                .OrderByDescending(reward => reward.GetAdditionalInfo<EventAdditionalInfo>() is { Place: > 0 })
                .GroupBy(reward => reward.Source)
                .Select(same => new SingleRewardWindowRewardGroupModel(same.Select(List), same.Key))
                .ToList();
            foreach (var each in groups.Where(g => group || settings.SourcesWithAutomaticGrouping.Contains(g.Source)))
                each.Group();
            if (groups.Count == 0 && welcome is not { WasAway: true })
            {
                Log.Info("No rewards to show.", "SRW");
                onFinish?.Invoke();
                return;
            }
            Log.Info($"Opening Window for '{groups.Sum(each => each.Rewards.Count)}' unclaimed rewards...", "SRW");
            Game.GameStateMachine.ChangeState<SingleRewardWindowState, SingleRewardWindowModel>(
                new(groups, onFinish) { Welcome = welcome }
            );
        }

        public void ClaimReward(ClaimableRewardModel? reward) => ClaimReward(reward, autoClaim: false);

        public void ClaimReward(ClaimableRewardModel? reward, bool autoClaim) =>
            ClaimReward(reward, autoClaim, null, ClamRewardAdditionalFlags.None);

        public virtual void ClaimReward(
            ClaimableRewardModel? reward,
            bool autoClaim,
            Action? onFinish,
            ClamRewardAdditionalFlags additionalFlags = ClamRewardAdditionalFlags.None
        ) => ClaimRewards([reward], autoClaim, onFinish, additionalFlags);

        /// <summary>
        /// For a gift that the player has taken where it lay open: money flies from there into the purse, and a pack opens.
        /// A window of its own is only for what he has not seen like this.
        /// </summary>
        /// <param name="from">Where it lay.</param>
        public async Task ClaimSeen(ClaimableRewardModel? won, Vector3 from)
        {
            // The window that it was taken in may be about to close.
            do await Frames.Next();
            while (Game.GameStateMachine is { IsReleased: false, IsChanging: true });
            if (
                won is { Summary.Items: [var only], Boosters.Count: 0 }
                && Game.ModelHandlers.PackElementModelHandler.Convert(only) is { ResourceId: { } resource } money
                && BaseWindow.ActiveWindow is Component { Live.Node: { } window }
                && FindPurse(window, resource) is { } purse
            )
            {
                await EventGoalRewardMoveAnimator.CopyAndMoveRewardToTargetPosition(money, from, purse, window);
                await Rewards.ShowAndClaimAsync(won);
            }
            else
                await ClaimRewardAsync(
                    won,
                    autoClaim: false,
                    additionalFlags: won is { Summary.Items.Count: 1, Boosters.Count: 1 }
                        ? ClamRewardAdditionalFlags.ForceMainPartAutoClaim
                        : ClamRewardAdditionalFlags.None
                );
        }

        static INode? FindPurse(Node window, string resource)
        {
            List<ResourceAnimationTarget> places = [];
            window.All(places);
            List<SingleResourceView> onMainScreen = [];
            window.All(onMainScreen);
            return places.Find(place => place.IsActive && place.Ids.Contains(resource)) as INode
                ?? onMainScreen.Find(view => view.Model?.ResourceId == resource);
        }

        public void ClaimRewards(
            IEnumerable<ClaimableRewardModel?> rewards,
            bool autoClaim,
            Action? onFinish = null,
            ClamRewardAdditionalFlags additionalFlags = ClamRewardAdditionalFlags.None
        ) =>
            MainThread.Forget(
                RewardManager.Then(Rewards.Claims.Claim(rewards, Shows(autoClaim, additionalFlags)), onFinish)
            );

        /// <summary>The token ends the wait, not the claim.</summary>
        public Task ClaimRewardAsync(
            ClaimableRewardModel? reward,
            bool autoClaim,
            CancellationToken token = default,
            ClamRewardAdditionalFlags additionalFlags = ClamRewardAdditionalFlags.None
        ) => ClaimRewardsAsync([reward], autoClaim, token, additionalFlags);

        /// <inheritdoc cref="ClaimRewardAsync"/>
        public Task ClaimRewardsAsync(
            IEnumerable<ClaimableRewardModel?> rewards,
            bool autoClaim,
            CancellationToken token = default,
            ClamRewardAdditionalFlags additionalFlags = ClamRewardAdditionalFlags.None
        ) => Rewards.Claims.Claim(rewards, Shows(autoClaim, additionalFlags)).WaitAsync(token);

        /// <summary>Everything with one request and without a window.</summary>
        public void SilentClaim(IEnumerable<ClaimableRewardModel?> rewards, Action? onFinish) =>
            MainThread.Forget(RewardManager.Then(SilentClaim([.. rewards.OfType<ClaimableRewardModel>()]), onFinish));

        /// <summary>
        /// Everything with one request, and then one window with all that it has brought: for players who have
        /// already said that they want it all. The action runs when that window has closed.
        /// </summary>
        public void ClaimAtOnce(IEnumerable<ClaimableRewardModel?> rewards, Action? onFinish) =>
            MainThread.Forget(RewardManager.Then(ClaimAtOnce([.. rewards.OfType<ClaimableRewardModel>()]), onFinish));

        /// <summary>Lists what packs have brought that nobody has seen open.</summary>
        public void ShowBoosterSummaryIfEnabled(IEnumerable<ClaimableRewardPartModel> parts, Action? onFinish) =>
            MainThread.Forget(RewardManager.Then(ShowBoosterSummary(parts), onFinish));

        internal async Task ShowBoosterSummary(IEnumerable<ClaimableRewardPartModel> parts)
        {
            var packs = parts
                .Where(part => part is { IsMainPart: false, IsMagicItemsPart: false, IsClaimed: true })
                .ToList();
            if (
                packs.Count > 0
                && LiveContent.BoosterSummaryWindowSettings.Enabled
                && !Game.GameStateMachine.IsReleased
            )
                await Game
                    .GameStateMachine.ChangeState<BoosterSummaryState, BoosterSummaryModel>(new(packs))
                    .WaitForClose();
        }

        static SingleRewardWindowRewardModel List(ClaimableRewardModel reward) =>
            reward.GetAdditionalInfo<EventAdditionalInfo>() is { } won
                ? new(
                    [reward],
                    won.EventName ?? GetRewardTitle(reward),
                    // A match of the clan has one entry, for its end and for all on the way there.
                    won.IsClan
                        ? null
                        : won.ThresholdName,
                    won.Place > 0 ? null : won.ThresholdIcon ?? won.Icon,
                    won.Place,
                    won.IsClan
                )
                {
                    Ending = won.Ending,
                }
                : new([reward], GetRewardTitle(reward), null, null, 0, false);

        /// <summary>How windows name it: by what has brought it, where there is a text for that.</summary>
        public static string GetRewardTitle(ClaimableRewardModel reward) =>
            reward.MainPart.Description is { IsSet: true } title
                ? title.Text
                : Phrasel.GetPhraselWithDefault($"rewardOf.{reward.Source}", null)
                    ?? Phrasel.GetPhrasel(LiveContent.SingleRewardWindowSettings.FallbackUnclaimedRewardTitleId);

        internal async Task SilentClaim(IReadOnlyList<ClaimableRewardModel> rewards)
        {
            await Rewards.Claims.AskWhatToKeep(rewards);
            await Rewards.Parts.ClaimAll(rewards);
            await Rewards.Claims.Claim(rewards, ClaimShows.Choices);
        }

        async Task ClaimAtOnce(List<ClaimableRewardModel> rewards)
        {
            var parts = rewards
                .SelectMany(reward => reward.Parts)
                .Where(part => part is { IsClaimed: false, IsMagicItemsPart: false })
                .ToList();
            await Rewards.Claims.AskWhatToKeep(rewards);
            Game.LegacyWindowManager.ShowThrobber();
            try
            {
                await Rewards.Parts.ClaimAll(rewards);
            }
            finally
            {
                Game.LegacyWindowManager.HideThrobber();
            }
            // Some ask what they are for.
            await Rewards.Claims.Claim(rewards, ClaimShows.Choices);
            var brought = parts.FindAll(part => part is { IsClaimed: true, IsEmpty: false });
            if (brought.Count > 0 && !Game.GameStateMachine.IsReleased)
                await Game
                    .GameStateMachine.ChangeState<BoosterSummaryState, BoosterSummaryModel>(new(brought))
                    .WaitForClose();
            await TellWhatWaits(parts);
        }

        /// <summary>What the server has not handed out by now.</summary>
        internal async Task TellWhatWaits(IEnumerable<ClaimableRewardPartModel> parts)
        {
            if (
                parts.Any(part => part is { IsClaimed: false, IsMagicItemsPart: false })
                && !Game.GameStateMachine.IsReleased
            )
                await Game.PopupsManager.OpenOkPopup("reward.kept.title", "reward.kept.text").WaitForClose();
        }

        static ClaimShows Shows(bool autoClaim, ClamRewardAdditionalFlags flags) =>
            autoClaim ? ClaimShows.Choices
            : flags.HasFlag(ClamRewardAdditionalFlags.ForceMainPartAutoClaim) ? ClaimShows.Packs | ClaimShows.Choices
            : ClaimShows.MainPart | ClaimShows.Packs | ClaimShows.Choices;
    }
}
