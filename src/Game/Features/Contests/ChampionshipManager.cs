using Tarnhook.Content;
using Tarnhook.Features.Contests;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public ChampionshipManager ChampionshipManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Contests
{
    /// <summary>Some days in which the best catches of a few species add up.</summary>
    public sealed class ChampionshipModel : ContestModel
    {
        readonly string titleKey;

        public ChampionshipModel(ChampionshipRanking record, PlayerProfileModel me)
        {
            titleKey = record.name ?? "";
            Id = record.id!;
            Icon = Assets.AssetBundleEntryModel.Create(record.icon);
            Update(record, me);
        }

        public override LockFeatureType LockedBy => LockFeatureType.CHAMPIONSHIP;
        public override string Title => Phrasel.GetPhrasel(titleKey);
        public override string Description => Phrasel.GetPhrasel("championship.about");
        public override string? InfoPopupId => "championship";

        /// <summary>The species whose best one is the poorest for its lure.</summary>
        public override ContestFishModel? Target =>
            MyPlace > 0 ? Fish.MinBy(fish => fish.Score / Math.Max(1, UsualPoints(fish))) : base.Target;

        public override string? Advice =>
            MyPlace > 1 && Target is { } weakest ? Phrasel.GetPhrasel("contests.weakest", weakest.Fish.NameText) : null;
        public override Assets.AssetBundleEntryModel? Icon { get; }

        public void Update(ChampionshipRanking record, PlayerProfileModel me)
        {
            Status.Update(
                !record.timeToStartSpecified || record.timeToEnd <= 0 ? EventState.Finished
                    : record.timeToStart > 0 ? EventState.Approaching
                    : EventState.Active,
                record.timeToStart,
                record.timeToEnd
            );
            (Score, MyPlace) = (record.score, record.myPlace);
            // A species that this content does not know must not cost the others.
            Fish =
            [
                .. from id in record.fish
                let fish = LiveContent.GetFish(id, canBeNull: true)
                where fish is not null
                let best = record.myFish.Find(each => each.id == id)
                select new ContestFishModel(fish, best?.score ?? 0, StarsOf(best?.fishSizeId)),
            ];
            Ranking =
            [
                .. record
                    .ranking.OrderBy(each => each.place)
                    .Select(each => Entry(each.place, each.points, each.playerInfo!, each.extendedGearInfo, me)),
            ];
            Rewards = LiveContent.GetChampionshipRewards(record.rewardsId)?.Rewards ?? [];
            NotifyChanged();
        }

        public void Update(ChampionshipScoreUpdatedMessage message)
        {
            Rise(message.score, message.place);
            NotifyChanged();
        }
    }

    /// <summary>The player's championships, as the server ranks them.</summary>
    public sealed class ChampionshipManager : AbstractRequestGameManager
    {
        TimerTask? refresh;

        public OrderedDelegate Changed { get; } = new();

        /// <summary>What is on, and the result of the last one.</summary>
        public IReadOnlyList<ChampionshipModel> AllChampionships { get; private set; } = [];

        /// <summary>Of several the one in which he stands best.</summary>
        public ChampionshipModel? CurrentChampionship =>
            AllChampionships
                .Where(each => each.Status.State == EventState.Active)
                .MinBy(each => each.MyPlace > 0 ? each.MyPlace : int.MaxValue);

        /// <summary>Its result can be read for some days.</summary>
        public ChampionshipModel? LastChampionship =>
            AllChampionships.LastOrDefault(each => each.Status.State == EventState.Finished);

        /// <summary>They count for a championship that is on.</summary>
        public IEnumerable<string> CurrentFishes =>
            AllChampionships
                .Where(each => each.Status.State == EventState.Active)
                .SelectMany(each => each.Fish)
                .Select(each => each.Fish.Id);

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            AllChampionships = [];
            refresh = new(
                () => MainThread.Forget(GetRanking()),
                this,
                "ChampionshipRefreshTimer",
                TimerTaskType.OnlyFuture
            );
            Register<ChampionshipRewardMessage>(OnRewardMessage);
            Register<ChampionshipScoreUpdatedMessage>(OnScoreUpdated);
            Register<ChampionshipPromotionMessage>(OnChampionshipPromotion);
            Game.MainScreenWindowManager.AddTip(() =>
                CurrentChampionship is { Next: { } ahead, Status.State: EventState.Active } contest
                    ? new(
                        Pull.Near,
                        "trophy",
                        Phrasel.GetPhrasel("contests.tip", contest.MyPlace),
                        Phrasel.GetPhrasel(
                            "contests.tipWhy",
                            ahead.Score - contest.Score + 1,
                            Label.Escape(ahead.Player.Name)
                        ),
                        () => Game.EventManager.OpenEventWindow(contest)
                    )
                    : null
            );
            Game.EventManager.AddSource(new(() => AllChampionships, Changed, GetRanking, Open));
            Game.ShortcutManager.AddOpener(
                ShortcutType.CHAMPIONSHIPS,
                _ => CurrentChampionship is { } current && Open(current)
            );
        }

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            // What is on was told, and not asked about, while the player could not take part.
            Game.LockFeatureManager.GetLockModel(LockFeatureType.CHAMPIONSHIP)
                .Register(() => MainThread.Forget(GetRanking()));
        }

        protected override void OnPlayerInfo(PlayerInfo info)
        {
            base.OnPlayerInfo(info);
            if (info.currentChampionshipInfo is { } current)
                OnChampionshipInfo(current);
        }

        /// <summary>Another one has begun, or the one that was on is over.</summary>
        void OnChampionshipInfo(CurrentChampionshipInfo info)
        {
            bool isOn = info.visibleChampionshipCount > 0;
            if (isOn != CurrentChampionship is not null || !info.fishes.ToHashSet().SetEquals(CurrentFishes))
                MainThread.Forget(GetRanking());
        }

        bool isAsking;

        /// <summary>A catch has counted since the ranking under way was asked for.</summary>
        bool isOutdated;

        /// <summary>Asks for all rankings. Whoever asks meanwhile gets the same.</summary>
        public async Task GetRanking()
        {
            if (isAsking || Game.LockFeatureManager.IsLocked(LockFeatureType.CHAMPIONSHIP))
                return;
            isAsking = true;
            try
            {
                ChampionshipRankingReply reply;
                do
                {
                    isOutdated = false;
                    reply = await AskUntilAnswered<ChampionshipRankingReply>(new ChampionshipRankingRequest());
                } while (isOutdated);
                var me = Game.PlayerManager.Player.Profile;
                AllChampionships =
                [
                    .. reply.rankings.Select(record =>
                    {
                        if (AllChampionships.FirstOrDefault(each => each.Id == record.id) is not { } known)
                            return new ChampionshipModel(record, me);
                        known.Update(record, me);
                        return known;
                    }),
                ];
                refresh?.Cancel();
                if (SecondsToNext(reply) is { } seconds)
                    refresh?.Schedule(seconds);
            }
            finally
            {
                isAsking = false;
            }
            Changed.Invoke();
        }

        /// <summary>
        /// When to ask again. None with nothing on and nothing announced: then the server tells of the next one by itself.
        /// </summary>
        internal static float? SecondsToNext(ChampionshipRankingReply reply) =>
            reply
                .rankings.Select(each => each.timeToEnd)
                .Append(reply.info?.timeToNext ?? 0)
                .Where(each => each > 0)
                .Select(each => (float?)each + 1)
                .Min();

        bool Open(EventModel model)
        {
            if (model is not ChampionshipModel championship)
                return false;
            Game.GameStateMachine.ChangeState<ContestWindowState, ContestModel>(championship);
            return true;
        }

        void OnScoreUpdated(ChampionshipScoreUpdatedMessage message)
        {
            if (AllChampionships.FirstOrDefault(each => each.Id == message.championshipId) is { } model)
                model.Update(message);
            isOutdated = true;
            // The best catches are others now, and maybe the next one to overtake.
            MainThread.Forget(GetRanking());
        }

        void OnChampionshipPromotion(ChampionshipPromotionMessage message)
        {
            // He sees it in the ranking.
            if (Game.GameStateMachine.CurrentState is not ContestWindowState)
                Game.ToastManager.ShowNews(
                    "contests.risen",
                    Phrasel.GetPhrasel("contests.championship"),
                    message.currentPlace
                );
        }

        void OnRewardMessage(ChampionshipRewardMessage message)
        {
            var name = Phrasel.GetPhrasel(message.phraselId is { Length: > 0 } key ? key : "contests.championship");
            Game.MessagesManager.AddMessage(
                ContestRewardMessage.Of(
                    Game,
                    AsynchronousMessageType.CHAMPIONSHIP,
                    message.reward,
                    name,
                    "medal",
                    message.place,
                    // At a start the rankings come a moment later.
                    () => LastChampionship?.Rewards.LastOrDefault()?.MaxPlace
                )
            );
        }
    }
}
