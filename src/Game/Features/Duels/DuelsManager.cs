using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Net;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using VanityItemType = Tarnhook.Features.Vanity.VanityItemType;

namespace Tarnhook
{
    public partial class Game
    {
        public DuelsManager DuelsManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Duels
{
    /// <summary>For duels.</summary>
    public sealed class DuelsContext : Ui.Shared.TarnhookContext
    {
        /// <summary>
        /// Closes whatever lies above a window that is about to give its place to the next one: a match waits for nobody who
        /// reads.
        /// </summary>
        public void Uncover<TWindow>() => PopManyStates(static state => state is TWindow);
    }

    /// <summary>Leads from the search for an opponent to the result; what happens in between is the server's word.</summary>
    public sealed partial class DuelsManager : AbstractRequestGameManager
    {
        public enum InnerState
        {
            Idle = 0,
            MatchingStarted = 1,

            /// <summary>From the choice of fish on.</summary>
            DuelStarted = 2,
        }

        /// <summary>What a player comes back to who has left in the middle of a duel.</summary>
        public enum ReconnectState
        {
            None = 0,
            ChoosingFish = 1,
            WaitingForOpponentChooseFish = 2,
            InDuel = 3,
            AfterDuel = 4,
        }

        const string TAG = "Duels";
        const float IntervalBetweenMatchingPings = 5;

        InnerState innerState;

        /// <summary>
        /// Ends the answer to whoever was found: when the player has cancelled in that moment nobody hears it, and once there
        /// are fish to choose from it has been heard.
        /// </summary>
        CancellationTokenSource search = new();
        TimerTask? pings;
        bool waitingForPingResponse;
        bool ticking;

        /// <summary>The server has ended the search, or the choice of fish after it.</summary>
        public OrderedDelegate KickOut { get; } = new();

        /// <summary>For the <see cref="TapAnswers"/>: the rod of a <see cref="DuelPlayerModel"/> was pressed.</summary>
        public const string RodTapped = "Event_DuelRodTapped";

        /// <summary>Somebody has been found.</summary>
        public OrderedDelegate FishChooseStarted { get; } =
            new OrderedDelegate().WithMode(OrderedDelegateMode.SavedStateAndClear);

        /// <summary>The player's fish is settled, whether he has chosen it or not.</summary>
        public OrderedDelegate<FishContentModel> FishSelected { get; } =
            new OrderedDelegate<FishContentModel>().WithMode(OrderedDelegateMode.SavedStateAndClear);
        public OrderedDelegate DuelStarted { get; } = new OrderedDelegate().WithMode(OrderedDelegateMode.SavedState);
        public OrderedDelegate DuelStartedLifetime { get; } = new();
        public OrderedDelegate DuelFisheryChanged { get; } = new();
        public OrderedDelegate DuelFinished { get; } = new();
        public OrderedDelegate ForceRefreshDuelLures { get; } = new();

        public DuelInitModel? InitModel { get; private set; }

        /// <summary>The duel that is on, or the last one.</summary>
        public DuelModel? Model { get; private set; }
        public ReconnectState Reconnect { get; private set; }

        /// <summary>The server looks for somebody, or has found him.</summary>
        public bool IsInMatch => innerState != InnerState.Idle;

        public bool IsDuringDuel =>
            Model is { State: DuelState.IN_PROGRESS }
            || Reconnect != ReconnectState.None
            || Game.GameStateMachine.States.Any(static state => state is DuelMainscreenState or DuelSummaryWindowState);

        InnerState State
        {
            get => innerState;
            set
            {
                innerState = value;
                pings?.Cancel();
                if (value != InnerState.MatchingStarted)
                {
                    search.Cancel();
                    search = new();
                }
                if (value == InnerState.MatchingStarted)
                    PlanPing();
            }
        }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<RemovedFromQueueMessage>(OnRemovedFromQueue);
            // A buffered status after the login comes before everything that happened since.
            Net.ResponseListener<AfterLoginDuelStatusMessage>.ResponseAfterPlayerInit(
                OnAfterLogin,
                Game.PlayerManager,
                Game.ConnectionManager,
                99
            );
            Register<OpponentFoundMessage>(OnOpponentFound);
            Register<SelectDuelFishMessage>(OnSelectFish);
            Register<ChosenDuelFishMessage>(OnFishChosen);
            Register<DuelStartMessage>(OnStart);
            Register<DuelStatusMessage>(message => Model?.Update(message));
            Register<DuelFinishedMessage>(OnFinished);
            Register<DuelInterruptMessage>(OnInterrupt);
            Register<CheckDuelResultMessage>(_ => Ping());
            Register<EndOfDuelSeasonMessage>(message =>
                Game.MessagesManager.AddMessage(new DuelSeasonMessage(new(message)))
            );
            Game.VanityItemManager.Refreshed.Add(OnLooksRefreshed);
            Game.TapAnswers.Add<DuelPlayerModel>(
                RodTapped,
                side => Game.GearManager.OpenRodInfo(side.Rod!, side.Perks)
            );
            Game.MainScreenWindowManager.AddCheck(MainScreenCheck.DuelReconnect, ReturnToDuel);
            Game.ShortcutManager.AddOpener(ShortcutType.DUEL, OpenFromShortcut);
            Game.MainScreenWindowManager.AddPlank(() =>
                new(Door.Contests, "duel.button", "duel", Begin)
                {
                    Line = Phrasel.GetPhrasel("duel.about"),
                    Lock = LockFeatureType.PVP,
                    BeginsMatch = true,
                }
            );
            Game.MainScreenWindowManager.AddTip(NextTip);
        }

        /// <summary>The first one, and later the next league when it is near.</summary>
        Tip? NextTip()
        {
            const int Near = 60;
            if (Game.LockFeatureManager.IsLocked(LockFeatureType.PVP))
                return null;
            var me = Game.PlayerManager.Player.Profile;
            if (me.DuelsPlayed == 0)
                return Of(Pull.New, Phrasel.GetPhrasel("duel.tip.first"), Phrasel.GetPhrasel("duel.tip.firstWhy"));
            var next = LiveContent.Leagues.FirstOrDefault(league => league.Number == me.League?.Number + 1);
            int missing = (int)(next?.PointsRange.Min ?? int.MaxValue) - me.Trophies;
            return missing is > 0 and <= Near
                ? Of(
                    Pull.Near,
                    Phrasel.GetPhrasel("duel.tip.league", Phrasel.GetPhrasel(next!.TranslationId)),
                    Phrasel.GetPhrasel("duel.tip.leagueWhy", missing)
                )
                : null;

            Tip Of(Pull pull, string what, string why) => new(pull, "duel", what, why, Begin);
        }

        void Begin()
        {
            if (Game.PlayerManager.Player.Profile.DuelsPlayed == 0)
                Game.ExplainFirst(MatchHelp.Duels, "duel.find", () => StartMatching(ExplainLock));
            else
                StartMatching(ExplainLock);
        }

        void ExplainLock(DuelLockReason reason) =>
            Game.ToastManager.ShowTextToast(
                reason == DuelLockReason.TROPHIES_RESET ? "lockedDuels_popup" : "battleLockedDescription"
            );

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            Clear();
            StopTicking();
        }

        void OnLooksRefreshed((VanityItemType Type, IReadOnlyCollection<VanityItemModel> Items) looks)
        {
            if (looks.Type == VanityItemType.Emote)
                Model?.UpdateEmotes(looks.Items);
        }

        bool OpenFromShortcut(ShortcutContentModel shortcut)
        {
            var fish = LiveContent.GetFish(shortcut.GetParameter(ShortcutParameterType.FISH_ID), canBeNull: true);
            var water = Game.FisheryManager.GetFishery(
                shortcut.GetParameter(ShortcutParameterType.FISHERY_ID) ?? fish?.Fishery?.Id
            );
            if (LockFeature.GetLockModel(LockFeatureType.PVP).Locked || water is { IsUnlocked: false })
                return false;
            StartMatching(
                new StartDuelModel()
                    .WithPreferredFisheryId(fish?.Fishery?.Id ?? water?.Id)
                    .WithPreferredRarityId(shortcut.GetParameter(ShortcutParameterType.RARITY))
                    .WithPreferredFishIds(fish is null ? null : [fish.Id])
                    .WithOnFailure(ExplainLock)
            );
            return true;
        }

        public void StartMatching(Action<DuelLockReason>? onFailure = null) =>
            StartMatching(new StartDuelModel().WithOnFailure(onFailure));

        public void StartMatching(StartDuelModel wishes) => MainThread.Forget(Match(wishes));

        /// <summary>From the result of one straight to the next. False when there is none to be had now.</summary>
        public Task<bool> FightAgain() =>
            Match(new StartDuelModel().WithOnFailure(ExplainLock), ChangeStateFlag.Replace);

        async Task<bool> Match(StartDuelModel wishes, ChangeStateFlag flag = ChangeStateFlag.Add)
        {
            FishChooseStarted.Clear();
            var request = new EnterToDuelRequest { preferredRarity = wishes.PreferredRarityId };
            if (LiveContent.DuelSettings.AllowPrefferedFishery)
            {
                request.preferredFisheryId = wishes.PreferredFisheryId;
                request.preferredFish.AddRange(wishes.PreferredFishIds ?? []);
            }
            var reply = await SendRequest<EnterToDuelReply>(request);
            if (State != InnerState.Idle)
                return false;
            if (!reply.result)
            {
                var reason = reply.lockReasonSpecified ? reply.lockReason : DuelLockReason.TROPHIES_RESET;
                Log.Error($"Duel matching failed: {reason}", TAG);
                wishes.OnFailure?.Invoke(reason);
                return false;
            }
            Forget();
            State = InnerState.MatchingStarted;
            OpenSearch(flag);
            return true;
        }

        void OpenSearch(ChangeStateFlag flag) =>
            Game.GameStateMachine.ChangeState<DuelMatchingWindowState, PlayerCardModel>(
                Game.VanityItemManager.PlayerCard,
                flag
            );

        /// <summary>False when somebody has just been found: then the duel is on.</summary>
        public async Task<bool> CancelMatching()
        {
            // Until the fish are there to choose from.
            const float MostUntilChoice = 5;
            var reply = await SendRequest<ExitDuelReply>(new ExitDuelRequest());
            if (!reply.result)
                // When they never come, the server has forgotten the search, and nobody will ever be found.
                await Happens(() => State != InnerState.MatchingStarted, MostUntilChoice);
            if (State != InnerState.MatchingStarted)
                return false;
            State = InnerState.Idle;
            return true;
        }

        /// <summary>Asks how it stands.</summary>
        public void RefreshDuels()
        {
            if (!waitingForPingResponse)
                Ping();
        }

        void PlanPing()
        {
            pings ??= TimerTask.Create(
                () =>
                {
                    RefreshDuels();
                    if (State == InnerState.MatchingStarted)
                        PlanPing();
                },
                "DuelsManager-pings",
                this
            );
            pings.Schedule(IntervalBetweenMatchingPings);
        }

        void Ping() => MainThread.Forget(AskForStatus());

        async Task AskForStatus()
        {
            waitingForPingResponse = true;
            try
            {
                await AskUntilAnswered<DuelRefreshReply>(
                    new DuelRefreshRequest { isMatched = State == InnerState.DuelStarted }
                );
            }
            finally
            {
                waitingForPingResponse = false;
            }
        }

        /// <param name="slot">Of the card that was pressed, from 1 on.</param>
        public async Task ChooseFish(string fishId, uint slot)
        {
            const float MostUntilChosen = 2;
            try
            {
                await SendRequest<SelectDuelFishReply>(
                    new SelectDuelFishRequest { fishId = fishId, fishSlotClicked = slot }
                );
            }
            catch (UnansweredException)
            {
                // Some servers answer with the chosen fish alone, and it may have been settled in this very moment.
                if (!await Happens(() => InitModel?.ChosenFish is not null, MostUntilChosen))
                    throw;
            }
        }

        public void GiveUp() => MainThread.Forget(End<InstantLooseReply>(new InstantLooseRequest()));

        /// <summary>For trials: ends it as it stands.</summary>
        public void EndDuel() => MainThread.Forget(End<EndDuelReply>(new EndDuelRequest()));

        async Task End<TReply>(ProtoMessage request)
            where TReply : ProtoMessage
        {
            await SendRequest<TReply>(request);
            RefreshDuels();
        }

        public void SendChat(string emoteId)
        {
            if (Model is not { Chat: { CanChatBeSend: true } chat })
                return;
            MainThread.Forget(
                SendRequest<SendDuelChatReply>(new SendDuelChatRequest { id = emoteId }, blockInput: false),
                isPressed: true
            );
            chat.NotifyPlayerChat(emoteId);
        }

        public void RefreshDuelLures() => ForceRefreshDuelLures.Invoke();

        public void RemoveBoughtFishFromList(string lureId) => Model?.InstantBuyLuresIdList.Remove(lureId);

        void OnRemovedFromQueue(RemovedFromQueueMessage message)
        {
            State = InnerState.Idle;
            KickOut.Invoke();
            FishSelected.Clear();
        }

        /// <summary>Who no longer waits, as after a restart, gives no answer, and the search ends.</summary>
        void OnOpponentFound(OpponentFoundMessage message)
        {
            if (State == InnerState.MatchingStarted)
                MainThread.Forget(AskUntilAnswered<ConfirmDuelReply>(new ConfirmDuelRequest(), search.Token));
        }

        void OnSelectFish(SelectDuelFishMessage message)
        {
            State = InnerState.DuelStarted;
            InitModel = new(message);
            FishChooseStarted.Invoke();
        }

        void OnFishChosen(ChosenDuelFishMessage message)
        {
            if (LiveContent.GetFish(message.fishId, canBeNull: true) is not { } fish)
                return;
            InitModel?.Update(fish);
            FishSelected.Invoke(fish);
        }

        void OnStart(DuelStartMessage message)
        {
            if (InitModel is null)
                return;
            Model = new(Game, message, InitModel);
            DuelStarted.Invoke();
            DuelStartedLifetime.Invoke();
        }

        void OnInterrupt(DuelInterruptMessage message) =>
            Game.PopupsManager.OpenOkPopup(
                "duel_interrupted",
                "duel_interrupted_info",
                () => Game.Restart("Duel Interrupt")
            );

        void OnFinished(DuelFinishedMessage message)
        {
            var duel = Model ?? new(Game);
            duel.Update(
                Game,
                message,
                ClaimableRewardModel.Create(message.reward),
                ClaimableRewardModel.Create(message.duelRewardByOrder)
            );
            State = InnerState.Idle;
            if (Model is null)
                (Model, Reconnect) = (duel, ReconnectState.AfterDuel);
            DuelFinished.Invoke();
            FishSelected.Clear();
            DuelStarted.Clear();
            if (Reconnect == ReconnectState.AfterDuel && Game.GameStateMachine.CurrentState is MainScreenWindowState)
                ReturnToDuel();
        }

        void OnAfterLogin(AfterLoginDuelStatusMessage message)
        {
            Clear();
            State = InnerState.DuelStarted;
            switch (message.status)
            {
                case AfterLoginDuelStatusMessage.Status.SELECT_FISH:
                    InitModel = new(message);
                    Reconnect = ReconnectState.ChoosingFish;
                    break;
                case AfterLoginDuelStatusMessage.Status.WAITING_FOR_OPPONENT_SELECT:
                    InitModel = new(message);
                    Reconnect = ReconnectState.WaitingForOpponentChooseFish;
                    break;
                case AfterLoginDuelStatusMessage.Status.IN_DUEL:
                    Model = new(Game, message);
                    Reconnect = ReconnectState.InDuel;
                    break;
                default:
                    State = InnerState.Idle;
                    break;
            }
        }

        /// <summary>The main screen is back: whoever has left a duel goes on with it.</summary>
        bool ReturnToDuel()
        {
            var reconnect = Reconnect;
            NotifyReconnectProcessed();
            // Whoever was led elsewhere before the first cast is in it all the same.
            if (reconnect == ReconnectState.None && State == InnerState.DuelStarted)
                reconnect = Model is null ? ReconnectState.ChoosingFish : ReconnectState.InDuel;
            switch (reconnect)
            {
                case ReconnectState.None when State == InnerState.MatchingStarted:
                    OpenSearch(ChangeStateFlag.Add);
                    return true;
                case ReconnectState.None:
                    return false;
                // It may have ended while something else was shown, whatever was on at the login.
                case ReconnectState.AfterDuel:
                case var _ when Model is { State: DuelState.FINISHED }:
                    Game.GameStateMachine.ChangeState<DuelSummaryWindowState, DuelModel>(Model!);
                    return true;
                case ReconnectState.InDuel:
                    var duel = Model!;
                    ChangeFisheryAndEquipInitialLure(() =>
                        Game.GameStateMachine.ChangeState<DuelMainscreenState, MatchOfTwo>(duel)
                    );
                    return true;
                default:
                    Game.GameStateMachine.ChangeState<DuelChooseFishState, DuelInitModel>(InitModel!);
                    return true;
            }
        }

        /// <summary>He has been led elsewhere: from the main screen he returns to it, or sees how it ended.</summary>
        public void ComeBackLater()
        {
            if (IsInMatch || Model is { State: DuelState.FINISHED })
                Reconnect = ReconnectState.InDuel;
        }

        /// <summary>The player has seen how it ended: the server keeps it until then.</summary>
        public void LeaveSummary() => SendNotification(new ExitDuelRequest());

        public void NotifyReconnectProcessed() => Reconnect = ReconnectState.None;

        /// <summary>
        /// Goes where the duel takes place and puts the first of its lures on the line. When either fails the duel begins
        /// all the same, with what is there.
        /// </summary>
        public void ChangeFisheryAndEquipInitialLure(Action? onDone)
        {
            if (Model is not { FishLures: { Count: > 0 } lures } duel)
            {
                onDone?.Invoke();
                return;
            }
            Game.OwnLureManager.Keep();
            var lure = InitialLure(lures);
            var id = lure.IsAvailable ? lure.Id : duel.FisheryModel.DefaultLure!.Id;
            Game.FisheryManager.ChangeFisheryAndDownloadAssets(
                duel.FisheryModel.Id,
                () =>
                {
                    Game.LureManager.RequestEquipLure(id, true, onDone, onDone);
                    DuelFisheryChanged.Invoke();
                },
                onDone
            );
        }

        static LureModel InitialLure(IReadOnlyList<LureModel> lures) =>
            lures is [{ IsAvailable: false, IsEquipped: false }, { } second]
            && (second.IsAvailable || second.IsEquipped)
                ? second
                : lures[0];

        /// <summary>Of whatever match is on.</summary>
        float SecondsLeft =>
            Model is { State: DuelState.IN_PROGRESS, Paused: false } duel ? duel.SecondsLeft
            : Game.SkirmishManager.CurrentSkirmish is { CurrentState: SkirmishModel.State.Game } match
                ? match.SecondsLeft
            : Game.BattleRoyaleManager.CurrentBattleRoyale is { IsTimeOver: false, CurrentRound: { } round }
                ? round.SecondsLeft
            : 0;

        public override void UpdateManager()
        {
            base.UpdateManager();
            if (!LiveContent.IsInitialized)
                return;
            var isNear = SecondsLeft > 0 && SecondsLeft < LiveContent.Settings.TimeToTickBeforeDuelEnd;
            if (isNear && !ticking)
                Sound.PlaySoundEffect(SoundName.PVP_END_TICKING, loopable: ticking = true);
            else if (!isNear)
                StopTicking();
        }

        void StopTicking()
        {
            if (!ticking)
                return;
            ticking = false;
            Sound.StopSoundEffect(SoundName.PVP_END_TICKING);
        }

        void Clear()
        {
            Forget();
            State = InnerState.Idle;
            waitingForPingResponse = false;
            FishSelected.Clear();
        }

        void Forget()
        {
            InitModel = null;
            Model?.Dispose();
            Model = null;
            NotifyReconnectProcessed();
        }
    }

    /// <summary>A season has ended, mostly while the player was away: the main screen tells him.</summary>
    public sealed class DuelSeasonMessage(EndOfDuelSeasonModel season) : AsynchronousMessage
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.END_DUEL_SEASON;
        public override bool RemoveAllPreviousMessages => true;
        public int Place => season.Place;

        public override void ShowMessage(Game game) => game.PopupsManager.OpenEndOfDuelSeasonPopup(season);
    }
}
