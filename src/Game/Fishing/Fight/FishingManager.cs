using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Features.Buffs;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Gear;
using Tarnhook.Net;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public FishingManager FishingManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Fishing.Fight
{
    /// <summary>Leads each fight from the cast to the closed outcome, one at a time, and back to the main screen whatever happens.</summary>
    public sealed partial class FishingManager : AbstractRequestGameManager
    {
        const string TAG = "Minigame";

        /// <summary>A fight has begun: time to open its window.</summary>
        public OrderedDelegate<MinigameModel> MinigameStarted { get; } = new();

        /// <summary>The server has judged it: time to show the outcome. Whoever does closes it with <see cref="OutcomeWindowClosed"/>.</summary>
        public OrderedDelegate<MinigameModel> MinigameFinished { get; } = new();

        /// <summary>The fight is over without an outcome. The text key says why; none when the player wanted it so.</summary>
        public OrderedDelegate<string?> MinigameCancelled { get; } = new();

        /// <summary>Nothing is left of the fight.</summary>
        public OrderedDelegate MinigameDisposed { get; } = new();
        public OrderedDelegate<IReadOnlyList<MinigameFishModel>> FishCaught { get; } = new();
        public OrderedDelegate OnNextFishingClicked { get; } = new();

        /// <summary>The player has seen the outcome. Who waits for this one waits once.</summary>
        public OrderedDelegate outcomeWindowClosed { get; } = new OrderedDelegate().WithMode(OrderedDelegateMode.Clear);

        /// <summary>He fights the same fish again. Who waits for this one waits once.</summary>
        public OrderedDelegate MinigameRestarted { get; } = new OrderedDelegate().WithMode(OrderedDelegateMode.Clear);

        /// <summary>The hand at the reel, -1 to 1 on both axes.</summary>
        public OrderedDelegate<Vector2> ReelTensionChanged { get; } = new();

        /// <summary>Seconds for the answer to an earlier cast. What is left of the player's patience is for his own.</summary>
        const float LongestWait = 8;

        bool waitingForStartMinigame;
        bool changingFish;
        bool outcomeTold;
        bool giantTold;
        string? failure;
        FightTerms? hooked;

        /// <summary>Which fish has bitten, for the last cast: a fight that was given up may still wait for it.</summary>
        Task<FightTerms>? answer;
        FightWindows? windows;

        /// <summary>Ends when the server has said how the last fight has ended. Who gives up is back before that.</summary>
        public Task Judged { get; private set; } = Task.CompletedTask;

        public MinigameModel? CurrentMinigame { get; private set; }
        public IMinigameManager? CurrentManager { get; private set; }
        public IMinigameProtocol? CurrentProtocol { get; private set; }

        /// <summary>Counts the fish that were put on the line since the program started.</summary>
        public int FishingSessionId { get; private set; }
        public IFightScene Scene { get; set; } = new NoFightScene();
        public MinigameSoundController SoundController { get; } = new();

        /// <summary>The player has to say whether he gives the fish up. Until then no key is meant for the line.</summary>
        public bool IsAsking { get; private set; }
        public bool IsMinigameActive => CurrentMinigame is { IsMinigameActive: true };
        public bool IsMinigameRunning => CurrentMinigame is { IsMinigameRunning: true };

        /// <summary>With the control that the player has chosen.</summary>
        public MinigameContentModel DefaultMinigame =>
            LiveContent.GetMinigame(Game.PlayerPreferencesManager.Preferences.MinigameMode)
            ?? LiveContent.GetMinigame(MinigameMode.BUTTON)
            ?? throw new ContentLookupException("The content has no minigame");

        /// <summary>Starts a fight, unless one is under way.</summary>
        public void StartMinigame(
            MinigameInitModel initModel,
            IMinigameProtocol? protocol = null,
            bool releaseActive = true,
            bool effectsPanelActive = true
        )
        {
            if (waitingForStartMinigame || IsMinigameRunning)
                return;
            // Another try begins while the outcome of the last one is still shown.
            DisposeMinigame();
            waitingForStartMinigame = true;
            Logger.Info("Start minigame", TAG);
            protocol ??= new DefaultMinigameProtocol(Game);
            // Who has no gear yet has no use for what it does.
            effectsPanelActive &= !LockFeature.GetLockModel(LockFeatureType.GEAR).Locked;
            if (initModel.Type == MinigameType.RESTART)
                MinigameRestarted.Invoke();
            MainThread.Forget(Start(initModel, protocol, releaseActive, effectsPanelActive));
        }

        async Task Start(
            MinigameInitModel initModel,
            IMinigameProtocol protocol,
            bool releaseActive,
            bool effectsPanelActive
        )
        {
            try
            {
                // It may lead to another water, which has to be there, too.
                await WhenReady();
                var minigame = await protocol.CreateMinigame(initModel, releaseActive, effectsPanelActive);
                await WhenReady();
                if (IsReleased)
                    return;
                minigame.SonarMinigamePanelModel = CreateSonarPanel(minigame);
                minigame.Combo.ComboBonusSkill = Game
                    .SkillTreeManager.GetSkillTreeForFishery(minigame.Fishery.Id)
                    ?.GetUnlockedSkill(SkillType.Combo);
                minigame.EffectPanelModel = new(MinigameUseEffectPanelModel.EffectsOf(Game, minigame));
                minigame.OnFishingSuccess.Add(() => FishCaught.Invoke(minigame.AllFish));
                var manager = protocol.CreateMinigameManager(minigame, Scene.Staging);
                manager.Happened += OnHappened;
                (CurrentMinigame, CurrentManager, CurrentProtocol) = (minigame, manager, protocol);
                (changingFish, outcomeTold, giantTold, failure) = (false, false, false, null);
                MainThread.Forget(Hook(minigame, manager, Ask(minigame, protocol)));
                SoundController.PlayThrowingSound();
                MinigameStarted.Invoke(minigame);
            }
            catch (Exception e)
            {
                if (WhyRefused(e) is null)
                    Log.Exception("No fight can start", e, TAG);
                protocol.OnDisposed();
                MinigameCancelled.Invoke(WhyRefused(e) ?? "fishing.noStart");
            }
            finally
            {
                waitingForStartMinigame = false;
            }
        }

        /// <summary>Who has cast opens nothing else before the line flies: the fight would begin over it.</summary>
        async Task WhenReady()
        {
            var ready = Ready();
            if (ready.IsCompleted)
                return;
            Game.LegacyWindowManager.ShowThrobber();
            try
            {
                await ready;
            }
            finally
            {
                Game.LegacyWindowManager.HideThrobber();
            }

            async Task Ready()
            {
                await Game.FisheryManager.Showing;
                await Scene.WhenReady();
            }
        }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            windows ??= new(Game);
            Game.FisheryManager.FisherySceneChangedEvent.Add(JoinScene);
        }

        public override void UpdateManager()
        {
            base.UpdateManager();
            if (CurrentMinigame is not { } minigame || CurrentManager is not { } manager)
                return;
            // The server asks how smoothly it was fought, not waited for.
            if (minigame.Status == MinigameStatus.FIGHTING)
                minigame.Fishing.AddFPSMeasure(Game.QualityManager.FPSCounter.GetAverage);
            // The fight takes as long as it takes; only the lift may be seen slowly.
            manager.Update(
                IsAsking ? 0
                : minigame.Status == MinigameStatus.PULL_OUT ? Clock.Delta
                : Clock.RealDelta * Clock.Speed
            );
            var frame = manager.Frame;
            SoundController.OnFrame(frame);
            Scene.OnFrame(frame);
            if (frame is { Status: MinigameStatus.FINISHED, Caught: not null } && !outcomeTold)
            {
                outcomeTold = true;
                MinigameFinished.Invoke(minigame);
            }
            if (!frame.IsOver)
                return;
            DisposeMinigame();
            if (frame.Status == MinigameStatus.CANCELED)
                MinigameCancelled.Invoke(failure);
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            DisposeMinigame();
            answer = null;
        }

        /// <summary>The player wants another fish than this one.</summary>
        public void OnNextFishing() =>
            ChangeFish(
                protocol => protocol.OnNextFishing(),
                // What was used up by the last one does not help again.
                fight => fight.EffectPanelModel?.Update(MinigameUseEffectPanelModel.EffectsOf(Game, fight))
            );

        public void OnPreviousFishing() => ChangeFish(GoBack, fight => fight.EffectPanelModel?.GoBack());

        /// <summary>Where the server knows no way back, the fish that is there stays.</summary>
        async Task<FightTerms> GoBack(IMinigameProtocol protocol)
        {
            var (fight, here) = (CurrentMinigame, hooked);
            try
            {
                return await protocol.OnPreviousFishing();
            }
            catch (UnansweredException refused) when (here is not null)
            {
                refused.Tell(isPressed: true);
                fight?.EffectPanelModel?.GoBack();
                return here;
            }
        }

        /// <summary>The player lets the fish go, if there is one and it is not decided yet.</summary>
        public bool CancelMinigame()
        {
            if (CurrentManager is not { CanCancel: true } manager)
                return false;
            // A fight that waits for a beginner would never hear of it.
            ResumeMinigame();
            manager.Give(new FightOrder.Cancel());
            return true;
        }

        /// <summary>
        /// The player wants to go. A fish that he would miss is not lost by one press: the fight waits until he has
        /// answered.
        /// </summary>
        public void AskToCancel()
        {
            if (IsAsking || CurrentMinigame is not { } minigame || CurrentManager is not { CanCancel: true })
                return;
            if (!minigame.WouldBeMissed)
            {
                CancelMinigame();
                return;
            }
            IsAsking = true;
            // The reel stands still, too.
            var reels = minigame.Status == MinigameStatus.FIGHTING;
            if (reels)
                Sound.StopReelSoundMinigame();
            Game.PopupsManager.OpenLossPopup(
                    "fight.giveUp",
                    "fight.giveUp.text",
                    yesId: "fight.giveUp.yes",
                    noId: "fight.giveUp.no"
                )
                .WaitForResultAsync(answer =>
                {
                    IsAsking = false;
                    if (CurrentMinigame != minigame)
                        return;
                    if (answer == PopupButtonType.Ok)
                        CancelMinigame();
                    else if (reels)
                        Sound.PlayReelSoundMinigame();
                });
        }

        /// <param name="value">0 to 1 on both axes</param>
        public void TensionChanged(Vector2 value)
        {
            var target = 2 * value - Vector2.One;
            CurrentManager?.Give(new FightOrder.Reel(target.X));
            ReelTensionChanged.Invoke(target);
        }

        /// <summary>
        /// It bites, and the next window hears the hand. Who has held the line since the cast has to pull anew; who pulls
        /// before that window is there strikes as it comes.
        /// </summary>
        public void HandOverLine()
        {
            if (CurrentMinigame is { } minigame)
                minigame.IsHeldSinceCast = Keyboard.Held(KeyCode.Space) || Keyboard.Held(KeyCode.Up);
            TensionChanged(Vector2.Zero);
        }

        public void UseInstantCatch()
        {
            if (CurrentMinigame is not { InstantCatch.IsAvailable: true } minigame)
                return;
            ResumeMinigame();
            minigame.InstantCatch.MarkInstantCatchUsed();
            CurrentManager?.Give(new FightOrder.UseInstantCatch());
        }

        /// <summary>The player has seen enough of the fish being lifted.</summary>
        public void SkipOutcome()
        {
            CurrentManager?.Give(new FightOrder.Hurry());
            Scene.SpeedUp();
        }

        public void OutcomeWindowClosed()
        {
            CurrentManager?.Give(new FightOrder.CloseOutcome());
            outcomeWindowClosed.Invoke();
        }

        public void PauseMinigame() => CurrentMinigame?.Pause();

        public void ResumeMinigame() => CurrentMinigame?.Resume();

        public void DisposeMinigame()
        {
            if (CurrentMinigame is not { } minigame)
                return;
            Logger.Info("Dispose minigame", nameof(FishingManager));
            SoundController.StopMinigameSounds();
            if (CurrentManager is not null)
                CurrentManager.Happened -= OnHappened;
            var protocol = CurrentProtocol;
            (CurrentMinigame, CurrentManager, CurrentProtocol) = (null, null, null);
            minigame.Destroy();
            if (protocol is not null)
                Faults.Run(protocol, static p => p.OnDisposed());
            Scene.OnOver();
            MinigameDisposed.Invoke();
        }

        /// <summary>Fights take place in the fishery that is shown.</summary>
        void JoinScene()
        {
            // No fight goes on in a water that is gone.
            DisposeMinigame();
            if (Game.FisheryManager.Tackle is { } tackle && tackle.Node.Get<FightScene>() is null)
                Scene = tackle.Node.Add(new FightScene(tackle, Game.EquipmentManager));
        }

        internal Task<StartFishingReply> StartFishing(MinigameModel minigame) =>
            SendRequest<StartFishingReply>(
                new StartFishingRequest
                {
                    minigameId = minigame.Content.Id,
                    multiFishingMultiplier = Game.MultiFishingManager.GetMultiplierForMinigame(),
                },
                // Who has asked for another fish waits for it; the first one comes while the line flies.
                blockInput: changingFish && minigame.SonarMinigamePanelModel is { AutoSonarActive: false }
            );

        internal Task<StartFishingReply> RestartFishing(MinigameModel minigame) =>
            SendRequest<StartFishingReply>(
                new RestartFishingRequest { minigameId = minigame.Content.Id, priceId = minigame.StartPrice?.Id },
                blockInput: false
            );

        internal Task<StartFishingReply> PreviousFishing() =>
            SendRequest<StartFishingReply>(new PreviousFishingRequest(), blockInput: true);

        internal Task<FinishFishingReply> FinishFishing(FinishFishingRequest request) =>
            SendRequest<FinishFishingReply>(request, blockInput: false);

        internal void SendNextFishing(NextFishingRequest request) => SendNotification(request);

        /// <summary>The player has sent one away, and the next has not been told yet.</summary>
        public bool IsChangingFish => changingFish;

        /// <summary>Not before the fish is there, nor once it is being fought.</summary>
        public bool CanChangeFish =>
            !changingFish
            && !IsAsking
            && CurrentManager
                is { CanCancel: true, Frame.Status: MinigameStatus.WAIT_FOR_CATCH or MinigameStatus.WAIT_FOR_ACTION };

        void ChangeFish(Func<IMinigameProtocol, Task<FightTerms>> change, Action<MinigameModel> takeAlong)
        {
            if (
                !CanChangeFish
                || CurrentMinigame is not { } minigame
                || CurrentManager is not { } manager
                || CurrentProtocol is not { } protocol
            )
                return;
            changingFish = true;
            giantTold = false;
            OnNextFishingClicked.Invoke();
            takeAlong(minigame);
            manager.Give(new FightOrder.ChangeFish());
            MainThread.Forget(Hook(minigame, manager, answer = change(protocol)));
        }

        /// <summary>
        /// One question at a time: the answer to an earlier cast would be taken for this one, and another fish be landed
        /// than the one that was fought. One that never comes holds nobody up for long.
        /// </summary>
        async Task<FightTerms> Ask(MinigameModel minigame, IMinigameProtocol protocol)
        {
            if (answer is { IsCompleted: false } earlier)
                await Task.WhenAny(earlier, Frames.Seconds(LongestWait, real: true));
            return minigame == CurrentMinigame
                ? await (answer = protocol.OnStartFishing())
                : throw new UnansweredException(typeof(StartFishingReply));
        }

        /// <summary>Puts on the hook what the server sends. If it sends nothing, the fight is over.</summary>
        async Task Hook(MinigameModel minigame, IMinigameManager manager, Task<FightTerms> answer)
        {
            try
            {
                var terms = await answer;
                if (minigame != CurrentMinigame)
                    return;
                changingFish = false;
                hooked = terms;
                var session = ++FishingSessionId;
                manager.Give(new FightOrder.Hook(terms));
                SoundController.FishSize = minigame.FishSizeOnScreen;
                await Scene.LoadFish(minigame.MainFish);
                // The player has asked for another one meanwhile.
                if (changingFish || session != FishingSessionId)
                    return;
                minigame.MainFish.NotifyFishModelLoaded();
                manager.Give(new FightOrder.FishLoaded());
            }
            catch (Exception e)
            {
                GiveUp(minigame, manager, e);
            }
        }

        async Task Finish(MinigameModel minigame, IMinigameManager manager, IMinigameProtocol protocol)
        {
            try
            {
                manager.Give(new FightOrder.Answer(await protocol.OnFinishFishing()));
            }
            catch (Exception e)
            {
                GiveUp(minigame, manager, e);
            }
        }

        static string? WhyRefused(Exception e) =>
            e is FishingRefusedException ? e.Message
            : e is UnansweredException ? "refused"
            : null;

        void GiveUp(MinigameModel minigame, IMinigameManager manager, Exception cause)
        {
            if (WhyRefused(cause) is null)
                Log.Exception("The fight ends without an answer", cause, TAG);
            if (minigame != CurrentMinigame)
                return;
            failure = WhyRefused(cause) ?? "fishing.noAnswer";
            manager.Give(new FightOrder.GiveUp());
        }

        void OnHappened(FightEvent happened)
        {
            SoundController.OnEvent(happened);
            Scene.OnEvent(happened);
            if (CurrentMinigame is not { } minigame || CurrentManager is not { } manager)
                return;
            switch (happened.Kind)
            {
                case FightEventKind.StatusChanged when (MinigameStatus)happened.Value == MinigameStatus.PULL_OUT:
                    // The server has mostly spoken by then.
                    SoundController.PlayCatch(minigame.IsGreatCatch, minigame.IsGiantCatch);
                    break;
                case FightEventKind.Nibble when minigame.IsGiant && !giantTold:
                    giantTold = true;
                    SoundController.PlayGiant();
                    break;
                case FightEventKind.Ended when CurrentProtocol is { } protocol:
                    MainThread.Forget(Judged = Finish(minigame, manager, protocol));
                    break;
                case FightEventKind.GaveUp:
                    failure ??= "fishing.noAnswer";
                    break;
            }
        }

        static SonarMinigamePanelModel CreateSonarPanel(MinigameModel minigame)
        {
            var player = minigame.Fishery.Player;
            // A water's own lure brings any fish, so there is no record to beat.
            var record = minigame.EquippedLure is { Fish: { } fish } ? player.Profile.GetFishRecord(fish.Id) : null;
            var sonar = player.Backpack.Buffs.Find(buff => buff.Type == BuffType.SONAR);
            return new(minigame, record?.Points ?? 0, minigame.ReleaseActive, sonar);
        }
    }
}
