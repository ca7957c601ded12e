using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Vanity;
using Tarnhook.Localization;
using Tarnhook.Net;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public BattleRoyaleManager BattleRoyaleManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Duels
{
    /// <summary>Joins battle royales, and keeps the one that is on as the server has it.</summary>
    public sealed class BattleRoyaleManager : AbstractRequestGameManager
    {
        readonly EventDispatcher currentBattleRoyaleDispatcher = new();
        TimerTask matchingPingTimerTask = null!;
        TimerTask updateAvailabilityTimerTask = null!;

        /// <summary>The player was led elsewhere in the middle of the one that is on.</summary>
        bool isAway;

        public OrderedDelegate matchingFinished { get; } = new();

        /// <summary>Somebody has said something: his id, and that of the emote.</summary>
        public OrderedDelegate<string, string> chatArrived { get; } = new();

        /// <summary>None outside a match.</summary>
        public BattleRoyaleModel? CurrentBattleRoyale { get; private set; }
        public BattleRoyaleAvailabilityModel Availability { get; } = new();

        /// <summary>Of a match that ended without the player.</summary>
        public ClaimableRewardModel? RewardToClaimAfterLogin { get; private set; }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            matchingPingTimerTask = TimerTask.Create(
                () => MainThread.Forget(PingMatching()),
                "BattleRoyaleManagerMatchingPingTimerTask",
                this
            );
            updateAvailabilityTimerTask = TimerTask.Create(
                UpdateCurrentBattleRoyale,
                "BattleRoyaleManagerUpdateAvailabilityTimerTask",
                this
            );
            Register<BattleRoyaleGameInfo>(info =>
                CurrentBattleRoyale?.Update(info, GetLureToEquipFromGameInfo(info), GetCurrentLureFromGameInfo(info))
            );
            Register<BattleRoyaleGameEndedMessage>(OnBattleRoyaleFinished);
            Register<CurrentBattleRoyale>(OnCurrentBattleRoyale);
            // What is on together with the events.
            Register<GetEventReply>(_ => UpdateCurrentBattleRoyale());
            Register<BattleRoyaleRewardReply>(OnBattleRoyaleReward);
            Register<BattleRoyaleServiceStatusChanged>(OnServiceStatusChanged);
            Register<BattleRoyaleOpponentChatSentMessage>(message =>
            {
                CurrentBattleRoyale?.Talk.Hear(message.playerId ?? "", message.chatId);
                chatArrived.Invoke(message.playerId ?? "", message.chatId ?? "");
            });
            Game.MainScreenWindowManager.AddCheck(
                MainScreenCheck.BattleRoyale,
                () =>
                {
                    if (RewardToClaimAfterLogin is null)
                        return false;
                    ClaimRewardAfterLogin();
                    return true;
                }
            );
            Game.MainScreenWindowManager.AddCheck(MainScreenCheck.BattleRoyaleReconnect, ComeBack);
            Game.MainScreenWindowManager.AddPlank(
                () =>
                    Availability.IsAvailable
                        ? new(Door.Contests, "royale.title", "crown", Begin)
                        {
                            Line = Phrasel.GetPhrasel("royale.find"),
                            BeginsMatch = true,
                            Picture = Availability.AvailableBattleRoyale.MainscreenButtonIcon.ToDefaultEntry(),
                            Until = Availability.EndTime,
                        }
                        : null,
                isPassing: true
            );
            Game.ShortcutManager.AddOpener(
                ShortcutType.BATTLE_ROYALE,
                async _ => Availability.IsAvailable && await Open()
            );
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            ChangeCurrentBattleRoyale(null);
        }

        /// <summary>Who presses the sign for the first time reads what it is before he has a seat.</summary>
        void Begin() =>
            Game.ExplainFirst(MatchHelp.Royale, "royale.find", () => MainThread.Forget(Open(), isPressed: true));

        /// <summary>Takes a seat, and shows the room.</summary>
        public async Task<bool> Open()
        {
            if (await JoinRoom() is not { } match)
                return false;
            Game.GameStateMachine.ChangeState<BattleRoyaleMatchingWindowState, BattleRoyaleModel>(match);
            return true;
        }

        /// <summary>None when there is no seat for this player.</summary>
        public async Task<BattleRoyaleModel?> JoinRoom()
        {
            // Its time may have run out while he read what it is.
            if (!Availability.IsAvailable)
            {
                Game.ToastManager.ShowTextToast("battleLockedDescription");
                return null;
            }
            var match = new BattleRoyaleModel(Game, Availability);
            ChangeCurrentBattleRoyale(match);
            BattleRoyaleJoinRoomReply reply;
            try
            {
                reply = await SendRequest<BattleRoyaleJoinRoomReply>(new BattleRoyaleJoinRoomRequest());
            }
            catch (UnansweredException)
            {
                ChangeCurrentBattleRoyale(null);
                throw;
            }
            if (CurrentBattleRoyale != match)
                return null;
            if (reply.result != BattleRoyaleJoinRoomReply.Result.OK)
            {
                ChangeCurrentBattleRoyale(null);
                Game.ToastManager.ShowTextToast("battleLockedDescription");
                return null;
            }
            match.Update(reply);
            MainThread.Forget(PingMatching());
            return match;
        }

        void ChangeCurrentBattleRoyale(BattleRoyaleModel? match)
        {
            currentBattleRoyaleDispatcher.DetachFromSource();
            currentBattleRoyaleDispatcher.Clear();
            matchingPingTimerTask.Cancel();
            isAway = false;
            CurrentBattleRoyale?.Dispose();
            CurrentBattleRoyale = match;
            if (match is null)
                return;
            currentBattleRoyaleDispatcher.RegisterEvent(match.matchingFinished, matchingFinished.Invoke);
            currentBattleRoyaleDispatcher.RegisterEvent(
                match.roundTimeFinished,
                () => SendNotification(new BattleRoyaleGameInfoRequest())
            );
            currentBattleRoyaleDispatcher.AttachToSource();
        }

        /// <summary>The water's own, where it is not said which fish it is about.</summary>
        public LureModel? GetCurrentLureFromGameInfo(BattleRoyaleGameInfo? info) =>
            info is null ? null : MatchContent.Lures([info.fishId ?? ""]).FirstOrDefault() ?? WaterLureOf(info);

        /// <summary>The water's own stands in for one that he lacks.</summary>
        public LureModel? GetLureToEquipFromGameInfo(BattleRoyaleGameInfo? info) =>
            GetCurrentLureFromGameInfo(info) is { IsAvailable: false } missing
                ? WaterLureOf(info!) ?? missing
                : GetCurrentLureFromGameInfo(info);

        LureModel? WaterLureOf(BattleRoyaleGameInfo info) =>
            Game.PlayerManager.Player.Backpack.TryGetLure(MatchContent.Water(info.fisheryId).DefaultLure?.Id);

        async Task PingMatching()
        {
            var match = CurrentBattleRoyale;
            BattleRoyaleRoomStateReply reply;
            try
            {
                reply = await SendRequest<BattleRoyaleRoomStateReply>(
                    new BattleRoyaleRoomStateRequest(),
                    blockInput: false
                );
            }
            catch (UnansweredException)
            {
                // The next one may be answered.
                PlanPing();
                return;
            }
            if (
                match is null
                || match != CurrentBattleRoyale
                || match.CurrentState == BattleRoyaleModel.State.Interrupted
            )
                return;
            if (!reply.stateSpecified)
            {
                // The room is gone, as after a long sleep of the computer: nobody will ever come.
                match.NotifyBattleRoyaleInterrupted();
                return;
            }
            match.Update(
                reply,
                Game.VanityItemManager.PlayerCard,
                GetLureToEquipFromGameInfo(reply.gameInfo),
                GetCurrentLureFromGameInfo(reply.gameInfo)
            );
            PlanPing();
        }

        void PlanPing()
        {
            if (CurrentBattleRoyale is { CurrentState: BattleRoyaleModel.State.Lobby })
                matchingPingTimerTask.Schedule(Math.Max(.1f, LiveContent.BattleRoyaleSettings.TimeBetweenMatchingPing));
        }

        /// <summary>True when the seat is free again; else the match has begun.</summary>
        public async Task<bool> LeaveRoom()
        {
            if (CurrentBattleRoyale is { CurrentState: BattleRoyaleModel.State.Game })
                return false;
            await SendRequest<BattleRoyaleLeaveRoomReply>(new BattleRoyaleLeaveRoomRequest());
            ChangeCurrentBattleRoyale(null);
            return true;
        }

        /// <summary>From the main screen he returns to it, or hears his place.</summary>
        public void ComeBackLater() => isAway = CurrentBattleRoyale is not null;

        bool ComeBack()
        {
            // Whoever was led elsewhere before the first cast is in it all the same.
            if (CurrentBattleRoyale is not { } match || !isAway && match.CurrentState != BattleRoyaleModel.State.Game)
                return false;
            isAway = false;
            Travel(
                match,
                () => Game.GameStateMachine.ChangeState<BattleRoyaleMainscreenWindowState, BattleRoyaleModel>(match)
            );
            return true;
        }

        /// <summary>To the water of a match. When the journey fails it begins all the same.</summary>
        public void Travel(BattleRoyaleModel match, Action onThere)
        {
            Game.OwnLureManager.Keep();
            if (match.CurrentRound?.EquippedLure is { } lure)
                Game.LureManager.EquipLureAndChangeFishery(lure, onThere, onThere);
            else
                onThere();
        }

        /// <summary>Out of the match that is on: the server says then which place that is.</summary>
        public void GiveUp() => MainThread.Forget(LeaveMatch());

        async Task LeaveMatch()
        {
            const float MostUntilPlace = 5;
            var match = CurrentBattleRoyale;
            bool IsOn() => match is { CurrentState: BattleRoyaleModel.State.Game } && match == CurrentBattleRoyale;
            await SendRequest<BattleRoyaleLeaveRoomReply>(new BattleRoyaleLeaveRoomRequest());
            if (await Happens(() => !IsOn(), MostUntilPlace))
                return;
            // Some servers let him go without a word.
            ChangeCurrentBattleRoyale(null);
            Game.GameStateMachine.BackToMainscreen(allowContestMainscreen: false);
        }

        /// <summary>Shows place and reward; then the match is over for the client, too.</summary>
        /// <param name="onFinish">True when the clan has been told.</param>
        public void ClaimReward(Action<bool> onFinish) =>
            Game.ClaimableRewardManager.ClaimReward(
                CurrentBattleRoyale?.Reward,
                autoClaim: false,
                () =>
                {
                    var isShared = CurrentBattleRoyale is { WasResultSendToClanWall: true };
                    ChangeCurrentBattleRoyale(null);
                    onFinish(isShared);
                }
            );

        public void ClaimRewardAfterLogin()
        {
            var reward = RewardToClaimAfterLogin;
            RewardToClaimAfterLogin = null;
            Game.ClaimableRewardManager.ClaimReward(reward);
        }

        public void SendChat(VanityItemModel emote)
        {
            // It may have ended while he was looking for the right word.
            if (
                CurrentBattleRoyale
                is not { CurrentState: BattleRoyaleModel.State.Game, Talk: { CanSend: true } talk, Me: { } me }
            )
                return;
            talk.Say(me.Card.Profile!.Id, emote.Id);
            MainThread.Forget(
                SendRequest<SendDuelChatReply>(new SendDuelChatRequest { id = emote.Id }, blockInput: false),
                isPressed: true
            );
        }

        public void UpdateCurrentBattleRoyale() =>
            MainThread.Forget(AskUntilAnswered<CurrentBattleRoyale>(new CurrentBattleRoyaleRequest()));

        public void ShowInterruptedWindow()
        {
            ChangeCurrentBattleRoyale(null);
            Game.GameStateMachine.BackToMainscreen(allowContestMainscreen: false);
            Game.PopupsManager.OpenOkPopup("battle_royale_interrupted_title", "battle_royale_interrupted_description");
        }

        void OnBattleRoyaleFinished(BattleRoyaleGameEndedMessage message)
        {
            CurrentBattleRoyale?.Update(message);
            MainThread.Forget(AskUntilAnswered<BattleRoyaleRewardReply>(new BattleRoyaleRewardRequest()));
        }

        void OnBattleRoyaleReward(BattleRoyaleRewardReply reply)
        {
            if (CurrentBattleRoyale is { } match)
            {
                matchingPingTimerTask.Cancel();
                match.Update(
                    reply,
                    Game.VanityItemManager.PlayerCard,
                    new(reply.place)
                    {
                        PassedBy = match.PassedBy?.Card.Profile!.Name,
                        ShowResults = () => ShowResults(match),
                        Share = Game.PlayerManager.Player.Profile.IsInClan ? () => Share(match) : null,
                    }
                );
                return;
            }
            RewardToClaimAfterLogin = ClaimableRewardModel.Create(
                reply.reward,
                new BattleRoyaleAdditionalInfo(reply.place)
            );
            if (RewardToClaimAfterLogin is { } waiting)
                Game.RewardManager.DeleteRewardToClaimAfterLogin(waiting);
        }

        /// <summary>Tells the clan of the win.</summary>
        async Task Share(BattleRoyaleModel match)
        {
            await SendRequest<SendBattleRoyaleResultToClanWallReply>(new SendBattleRoyaleResultToClanWallRequest());
            match.NotifyResultSendOnClanWall();
        }

        void ShowResults(BattleRoyaleModel match) =>
            Game.GameStateMachine.ChangeState<BattleRoyalPlayersResultsWindowState, BattleRoyaleModel>(match);

        void OnServiceStatusChanged(BattleRoyaleServiceStatusChanged message)
        {
            if (message.isAvailable)
                return;
            matchingPingTimerTask.Cancel();
            CurrentBattleRoyale?.NotifyBattleRoyaleInterrupted();
        }

        /// <summary>One that this client does not know is none.</summary>
        void OnCurrentBattleRoyale(CurrentBattleRoyale record)
        {
            if (record.id is { Length: > 0 } id && LiveContent.GetBattleRoyale(id, canBeNull: true) is null)
                return;
            Availability.Update(record);
            // 0 ends what was planned.
            updateAvailabilityTimerTask.Schedule(record.timeToNextRequest);
        }
    }
}
