using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Vanity;
using Tarnhook.Net;
using Tarnhook.Protocol;
using VanityItemType = Tarnhook.Features.Vanity.VanityItemType;

namespace Tarnhook
{
    public partial class Game
    {
        public SkirmishManager SkirmishManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Duels
{
    /// <summary>Asks the server whatever the skirmish that is on needs to know.</summary>
    public sealed class SkirmishManager : AbstractRequestGameManager
    {
        readonly EventDispatcher currentSkirmishDispatcher = new();
        TimerTask matchingPingTimerTask = null!;
        bool waitingForCancelMatching;
        bool isJoining;

        /// <summary>The player was led elsewhere in the middle of the one that is on.</summary>
        bool isAway;

        /// <summary>Ends what is still asked about the match before.</summary>
        CancellationTokenSource questions = new();

        /// <summary>The other one has said this.</summary>
        public OrderedDelegate<string> chatArrived { get; } = new();

        /// <summary>The one that is on, or the last one.</summary>
        public SkirmishModel? CurrentSkirmish { get; private set; }

        /// <summary>Went on while the game was closed.</summary>
        public SkirmishModel? AfterLoginSkirmish { get; private set; }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            matchingPingTimerTask = TimerTask.Create(
                Ask<SkirmishMatchingStatusRequest, SkirmishMatchingStatusReply>,
                "SkirmishManagerMatchingPingTimer",
                this
            );
            Register<SkirmishMatchingStatusReply>(reply => CurrentSkirmish?.Update(reply));
            Register<SkirmishStatusReply>(reply => CurrentSkirmish?.Update(reply));
            Register<FinishFishingReply>(reply =>
            {
                if (CurrentSkirmish is { CurrentState: SkirmishModel.State.Game })
                    CurrentSkirmish.Update(reply);
            });
            Register<SkirmishOpponentFishCaughtMessage>(message => CurrentSkirmish?.Update(message));
            Register<SkirmishOpponentFishingStartedMessage>(message => CurrentSkirmish?.Update(message));
            Register<SkirmishOpponentFishingFailedMessage>(message => CurrentSkirmish?.Update(message));
            Register<SkirmishFinishReply>(reply => CurrentSkirmish?.Update(reply));
            Register<SkirmishInstantFinishMessage>(_ => CurrentSkirmish?.finishNeeded.Invoke());
            Register<SkirmishOpponentChatSentMessage>(OnChat);
            Register<AfterLoginSkirmish>(OnAfterLogin);
            Game.VanityItemManager.Refreshed.Add(OnLooksRefreshed);
            Game.MainScreenWindowManager.AddCheck(MainScreenCheck.SkirmishReconnect, UseAfterLoginModel);
        }

        /// <summary>A match that went on while the game was closed is there before the player's emotes are.</summary>
        void OnLooksRefreshed((VanityItemType Type, IReadOnlyCollection<VanityItemModel> Items) looks)
        {
            if (looks.Type != VanityItemType.Emote)
                return;
            AfterLoginSkirmish?.Talk.UpdateEmotes(looks.Items);
            CurrentSkirmish?.Talk.UpdateEmotes(looks.Items);
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            SetCurrentSkirmish(null);
        }

        void OnChat(SkirmishOpponentChatSentMessage message)
        {
            if (CurrentSkirmish is { Opponent.Card.Profile: { } other } match)
                match.Talk.Hear(other.Id, message.chatId);
            chatArrived.Invoke(message.chatId ?? "");
        }

        public void SetCurrentSkirmish(SkirmishModel? model)
        {
            currentSkirmishDispatcher.DetachFromSource();
            currentSkirmishDispatcher.Clear();
            matchingPingTimerTask.Cancel();
            questions.Cancel();
            questions = new();
            isAway = false;
            if (CurrentSkirmish != model)
                CurrentSkirmish?.Dispose();
            CurrentSkirmish = model;
            if (model is null)
                return;
            currentSkirmishDispatcher.RegisterEvent(model.matchingError, () => SetCurrentSkirmish(null));
            currentSkirmishDispatcher.RegisterEvent(model.matchingStatusNeeded, Ping);
            currentSkirmishDispatcher.RegisterEvent(
                model.statusNeeded,
                Ask<SkirmishStatusRequest, SkirmishStatusReply>
            );
            currentSkirmishDispatcher.RegisterEvent(
                model.finishNeeded,
                Ask<SkirmishFinishRequest, SkirmishFinishReply>
            );
            currentSkirmishDispatcher.AttachToSource();
        }

        /// <summary>A pause of nothing would never end.</summary>
        void Ping() =>
            matchingPingTimerTask.Schedule(Math.Max(.1f, LiveContent.SurvivalSkirmishSettings.TimeBetweenMatchingPing));

        /// <summary>Without these answers a match neither begins nor ends: what is refused is asked again.</summary>
        void Ask<TRequest, TReply>()
            where TRequest : ProtoMessage, new()
            where TReply : ProtoMessage =>
            // The reply itself is heard above, like those that nobody has asked for.
            MainThread.Forget(AskUntilAnswered<TReply>(new TRequest(), questions.Token));

        /// <summary>Looks for somebody for the next match of a run.</summary>
        public async Task Join(SurvivalModel survival, Action<SkirmishModel> onFinish, Action onDuelsLocked)
        {
            await Join(survival, new(), onFinish, onDuelsLocked);
            // As when the run has ended in that moment.
            if (CurrentSkirmish is null)
                new UnansweredException(typeof(SkirmishJoinMatchingReply)).Tell(isPressed: true);
        }

        /// <summary>The same with a character of the design.</summary>
        public Task Join(
            string encounterId,
            Action<SkirmishModel> onFinish,
            Action onDuelsLocked,
            Protocol.ShortcutContext? context
        ) =>
            Join(null, new() { skirmishEncounterId = encounterId, shortcutContext = context }, onFinish, onDuelsLocked);

        async Task Join(
            SurvivalModel? survival,
            SkirmishJoinMatchingRequest request,
            Action<SkirmishModel> onFinish,
            Action onDuelsLocked
        )
        {
            // A second press would look for a second rival, and the first window would wait for ever.
            if (isJoining || CurrentSkirmish is { CurrentState: SkirmishModel.State.Matching })
                return;
            var model = new SkirmishModel(
                Game,
                survival,
                Game.VanityItemManager.PlayerCard,
                request.skirmishEncounterId
            );
            SetCurrentSkirmish(model);
            model.matchingStarted.Add(() => onFinish(model));
            model.matchingDuelsLocked.Add(onDuelsLocked);
            isJoining = true;
            try
            {
                model.Update(await SendRequest<SkirmishJoinMatchingReply>(request));
            }
            finally
            {
                isJoining = false;
            }
        }

        /// <summary>False when the character is not there for this player.</summary>
        public async Task<bool> Meet(string encounterId, Protocol.ShortcutContext? context)
        {
            if (LiveContent.GetSkirmishEncounterContentModel(encounterId, canBeNull: true) is null)
                return false;
            var found = false;
            await Join(
                encounterId,
                model =>
                {
                    found = true;
                    OpenMatching(model);
                },
                () => { },
                context
            );
            return found;
        }

        /// <summary>Shows the search.</summary>
        public void OpenMatching(SkirmishModel model)
        {
            if (model.IsEncounter)
                Game.GameStateMachine.ChangeState<SkirmishEncounterMatchingWindowState, SkirmishModel>(model);
            else
                Game.GameStateMachine.ChangeState<SkirmishMatchingWindowState, SkirmishModel>(model);
        }

        /// <summary>Shows how it ended.</summary>
        public void OpenSummary(SkirmishModel model, ChangeStateFlag flag)
        {
            if (model.IsEncounter)
                Game.GameStateMachine.ChangeState<SkirmishEncounterSummaryWindowState, SkirmishModel>(model, flag);
            else
                Game.GameStateMachine.ChangeState<SkirmishSummaryWindowState, SkirmishModel>(model, flag);
        }

        /// <summary>The search ends, unless somebody has just been found: then the match goes on.</summary>
        public async Task CancelMatching()
        {
            if (waitingForCancelMatching)
                return;
            waitingForCancelMatching = true;
            matchingPingTimerTask.Cancel();
            try
            {
                var reply = await SendRequest<SkirmishLeaveMatchingReply>(new SkirmishLeaveMatchingRequest());
                CurrentSkirmish?.Update(reply);
            }
            catch (UnansweredException e)
            {
                // The search goes on.
                e.Tell(isPressed: true);
                Ping();
            }
            finally
            {
                waitingForCancelMatching = false;
            }
        }

        /// <summary>The player has seen how it ended.</summary>
        public void Leave() => SendNotification(new SkirmishLeaveMatchingRequest());

        public void SurrenderSkirmish() => SendNotification(new SkirmishSurrenderRequest());

        /// <summary>For trials: ends it as it stands.</summary>
        public void EndSkirmishInstantly() => SendNotification(new SkirmishInstantFinishRequest());

        public void EndSkirmish() => CurrentSkirmish?.finishNeeded.Invoke();

        public void SendChat(VanityItemModel emote, Action? onFinish = null) =>
            MainThread.Forget(
                Rewards.RewardManager.Then(
                    SendRequest<SendDuelChatReply>(new SendDuelChatRequest { id = emote.Id }, blockInput: false),
                    onFinish
                ),
                isPressed: true
            );

        void OnAfterLogin(AfterLoginSkirmish record)
        {
            Game.SurvivalManager.OnSurvivalInfo(record.survivalInfo);
            AfterLoginSkirmish?.Dispose();
            AfterLoginSkirmish = new(Game, record, Game.SurvivalManager.Model, Game.VanityItemManager.PlayerCard);
        }

        /// <summary>From the main screen he returns to it, or sees how it ended.</summary>
        public void ComeBackLater() => isAway = CurrentSkirmish is not null;

        /// <summary>The main screen is back: whoever has left a skirmish goes on with it.</summary>
        public bool UseAfterLoginModel()
        {
            // Whoever was led elsewhere before the first cast is in it all the same.
            isAway |= CurrentSkirmish is { CurrentState: SkirmishModel.State.Matching or SkirmishModel.State.Game };
            if ((AfterLoginSkirmish ?? (isAway ? CurrentSkirmish : null)) is not { } model)
                return false;
            (AfterLoginSkirmish, isAway) = (null, false);
            if (model != CurrentSkirmish)
                SetCurrentSkirmish(model);
            Game.OwnLureManager.Keep();
            if (model.Fishery is not { } water || model.CurrentState == SkirmishModel.State.Finished)
                OpenSkirmishStateAfterLogin(model);
            else
                Game.FisheryManager.ChangeFisheryAndDownloadAssets(
                    water.Id,
                    () => OpenSkirmishStateAfterLogin(model),
                    () => OpenSkirmishStateAfterLogin(model)
                );
            return true;
        }

        void OpenSkirmishStateAfterLogin(SkirmishModel model)
        {
            switch (model.CurrentState)
            {
                case SkirmishModel.State.Finished:
                    OpenSummary(model, ChangeStateFlag.Add);
                    break;
                case SkirmishModel.State.Game:
                    model.RequestStatus();
                    Game.GameStateMachine.ChangeState<SkirmishMainscreenWindowState, MatchOfTwo>(model);
                    break;
                case SkirmishModel.State.Matching:
                    OpenMatching(model);
                    Ping();
                    break;
            }
        }
    }
}
