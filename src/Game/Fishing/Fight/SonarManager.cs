using Tarnhook.Content;
using Tarnhook.Features.Buffs;
using Tarnhook.Features.HappyHours;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public SonarManager SonarManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Fishing.Fight
{
    /// <summary>
    /// Lets the player send away what the sonar has shown him, and come back to it; or sends it away for him, until a fish
    /// comes that is worth the fight.
    /// </summary>
    public sealed class SonarManager : AbstractGameManager
    {
        const float Soon = .1f;

        /// <summary>A fish that a charged rod has let grow can be seen for so long before the search goes on.</summary>
        const float DREAM_FISHING_DELAY = 2;

        MinigameModel? fight;
        TimerTask? showButtonsTimerTask;
        TimerTask? nextButtonEnableTimerTask;
        TimerTask? updateAutoSonarTimerTask;
        TimerTask? waitForDreamfishingAutoSonarTimerTask;

        public SonarMinigamePanelModel? CurrentSonarMinigamePanelModel => fight?.SonarMinigamePanelModel;

        static bool IsBeforeTheFight(MinigameStatus status) =>
            status
                is MinigameStatus.ROD_THROWING
                    or MinigameStatus.WAIT_FOR_CATCH
                    or MinigameStatus.WAIT_FOR_ACTION
                    or MinigameStatus.SHOWING_ANIMATION;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.FishingManager.MinigameStarted.Add(StartMinigame);
            Game.FishingManager.MinigameDisposed.Add(Stop);
            Game.HappyHoursManager.Model.ClearHappyHours.Add(ClearInfiniteSonar);
        }

        /// <summary>Who has taken a sonar along because it was endless does not go on with his own without knowing.</summary>
        void ClearInfiniteSonar(HappyHoursModel over)
        {
            UpdatePrice();
            if (
                over.Content.UnlimitedBuffId == HappyHoursManager.SONAR_BUFF_SHOP_ID
                && !Game.HappyHoursManager.HasInfiniteSonar
            )
                Game.BuffManager.UnequipSonar();
        }

        void StartMinigame(MinigameModel started)
        {
            Stop();
            fight = started;
            showButtonsTimerTask = TimerTask.Create(ShowButtons, "SonarButtons", this);
            nextButtonEnableTimerTask = TimerTask.Create(EnableButtons, "NextButtonEnableAutoSonarTimer", this);
            updateAutoSonarTimerTask = TimerTask.Create(OnNextAutoSonar, "AutoSonarUpdateTimer", this);
            waitForDreamfishingAutoSonarTimerTask = TimerTask.Create(
                SearchOn,
                "WaitForDreamFishingAutoSonarTimer",
                this
            );
            started.OnFishingStarted.Add(OnStartFishing);
            started.StatusChanged.Add(OnMinigameStatusChanged);
        }

        void Stop()
        {
            showButtonsTimerTask?.Dispose();
            nextButtonEnableTimerTask?.Dispose();
            updateAutoSonarTimerTask?.Dispose();
            waitForDreamfishingAutoSonarTimerTask?.Dispose();
            fight = null;
        }

        public override void UpdateManager()
        {
            base.UpdateManager();
            if (
                fight is { SonarMinigamePanelModel: { } panel } now
                && (now.Contest is { IsTimeOver: true } || now.Fishery != Game.FisheryManager.CurrentFisheryModel)
            )
                KeepLastFish(panel);
        }

        /// <summary>
        /// No other one would count any more, nor this one if it were called back; or the season of the water has ended,
        /// and the next one would come from another.
        /// </summary>
        void KeepLastFish(SonarMinigamePanelModel panel)
        {
            panel.HideNextButton();
            panel.UpdateBacktrackButtonEnabledState(false);
            panel.UpdateAutoSonarAvailability(false);
            if (panel.AutoSonarActive)
                OnAutoSonarDeactivated();
            // The button has gone from under his finger.
            if (panel.AutoSonarButtonPressed)
                OnAutoSonarButtonReleased();
        }

        /// <summary>There is a fish, the first one or another.</summary>
        void OnStartFishing()
        {
            if (CurrentSonarMinigamePanelModel is not { } panel)
                return;
            UpdatePrice();
            if (!panel.SonarButtonsVisible && LiveContent.SonarSettings.CancelDelay is > 0 and var delay)
                showButtonsTimerTask?.Schedule(delay);
            else
                ShowButtons();
            panel.OnFishingStarted();
            // The fish comes near once the player can send it away.
            if (panel.AllFish.Any(fish => fish.SonarModel.IsActive))
                HoldBite(true);
            nextButtonEnableTimerTask?.Schedule(
                panel.SearchesAnew ? LiveContent.SonarSettings.NewSonarDelay : LiveContent.SonarSettings.NextButtonDelay
            );
            if (panel.AutoSonarActive && !CheckAutoSonarAvailability())
                OnAutoSonarDeactivated();
        }

        void ShowButtons() => CurrentSonarMinigamePanelModel?.UpdateSonarButtonsVisibility(true);

        void EnableButtons()
        {
            if (CurrentSonarMinigamePanelModel is not { } panel)
                return;
            if (!Game.FishingManager.CanChangeFish)
            {
                // The line is still in the air.
                nextButtonEnableTimerTask?.Schedule(Soon);
                return;
            }
            HoldBite(panel.AutoSonarActive);
            panel.UpdateNextButtonEnabledState(true);
            panel.UpdateBacktrackButtonEnabledState(panel.HasSeenAnother);
            panel.UpdateAutoSonarAvailability(CheckAutoSonarAvailability());
        }

        void OnMinigameStatusChanged(MinigameStatus status)
        {
            if (IsBeforeTheFight(status) || CurrentSonarMinigamePanelModel is not { } panel)
                return;
            showButtonsTimerTask?.Cancel();
            nextButtonEnableTimerTask?.Cancel();
            updateAutoSonarTimerTask?.Cancel();
            waitForDreamfishingAutoSonarTimerTask?.Cancel();
            panel.HideAndDeactivate();
        }

        /// <summary>While it searches by itself, the button stops that.</summary>
        public void OnNextButtonClicked()
        {
            if (CurrentSonarMinigamePanelModel is not { } panel)
                return;
            if (panel.AutoSonarActive)
                OnAutoSonarDeactivated();
            else
                GoOn(panel);
        }

        void GoOn(SonarMinigamePanelModel panel)
        {
            // Pressed again while the fish before it still comes, it would forget what there is to go back to.
            if (!panel.ShowNextButton || !Game.FishingManager.CanChangeFish)
                return;
            // Where it can't look by itself it is gone until it has looked again.
            if (!LiveContent.AutoSonarSettings.Enabled)
                panel.HideAndDeactivate();
            panel.UpdateNextButtonEnabledState(false);
            panel.UpdateBacktrackButtonEnabledState(false);
            panel.NotifyNextButtonClicked();
            Game.FishingManager.OnNextFishing();
        }

        /// <summary>Once, to the fish before this one.</summary>
        public void OnBacktrackButtonClicked()
        {
            if (
                CurrentSonarMinigamePanelModel is not { BacktrackButtonEnabled: true } panel
                || !Game.FishingManager.CanChangeFish
            )
                return;
            panel.UpdateBacktrackButtonEnabledState(false);
            panel.NotifyBacktrackClicked();
            Game.FishingManager.OnPreviousFishing();
        }

        /// <summary>No fish bites while somebody holds the button: he is about to look for others.</summary>
        public void OnAutoSonarButtonPressed() => Hold(true);

        public void OnAutoSonarButtonReleased() => Hold(false);

        void Hold(bool isPressed)
        {
            if (CurrentSonarMinigamePanelModel is not { } panel)
                return;
            panel.UpdateAutoSonarButtonPressedState(isPressed);
            HoldBite(isPressed || panel.AutoSonarActive);
        }

        public void OnAutoSonarActivated()
        {
            if (CurrentSonarMinigamePanelModel is not { } panel || !CheckAutoSonarAvailability())
                return;
            panel.UpdateAutoSonarActiveState(true);
            // What nobody wants must not bite meanwhile.
            HoldBite(true);
            updateAutoSonarTimerTask?.Schedule(LiveContent.AutoSonarSettings.AutoSonarFrequency);
        }

        public void OnAutoSonarDeactivated()
        {
            updateAutoSonarTimerTask?.Cancel();
            waitForDreamfishingAutoSonarTimerTask?.Cancel();
            HoldBite(false);
            CurrentSonarMinigamePanelModel?.UpdateAutoSonarActiveState(false);
        }

        void OnNextAutoSonar()
        {
            if (CurrentSonarMinigamePanelModel is not { AutoSonarActive: true } panel)
                return;
            if (!CheckAutoSonarAvailability())
            {
                OnAutoSonarDeactivated();
                return;
            }
            if (panel.IsDreamFishingTriggered)
                waitForDreamfishingAutoSonarTimerTask?.Schedule(DREAM_FISHING_DELAY);
            else
                SearchOn();
        }

        void SearchOn()
        {
            if (CurrentSonarMinigamePanelModel is not { AutoSonarActive: true } panel)
                return;
            updateAutoSonarTimerTask?.Schedule(LiveContent.AutoSonarSettings.AutoSonarFrequency);
            GoOn(panel);
        }

        void HoldBite(bool isHeld) => Game.FishingManager.CurrentManager?.Give(new FightOrder.HoldBite(isHeld));

        /// <summary>There is a fish that no record can come from, and a sonar left to look for others.</summary>
        bool CheckAutoSonarAvailability()
        {
            var settings = LiveContent.AutoSonarSettings;
            return settings.Enabled
                && fight
                    is {
                        IsBossFish: false,
                        SonarMinigamePanelModel: { IsSonarActive: true, ShowNextButton: true } panel
                    } now
                && IsBeforeTheFight(now.Status)
                && now.Contest is not { IsTimeOver: true }
                && !now.AllFish.Any(fish =>
                    fish.SonarModel.Result is SonarResultType.BETTER or SonarResultType.PARTIALLY_BETTER
                )
                && (
                    panel.IsSonarInfinite
                    || (settings.EnabledInNonCompetitiveFishing || IsForMore(now))
                        && now.Fishery.Player.Backpack.Buffs.Exists(buff =>
                            buff.Type == BuffType.SONAR && buff.Amount >= settings.MinSonarCount
                        )
                );
        }

        /// <summary>A match, or a fish that counts for a contest.</summary>
        bool IsForMore(MinigameModel fight) =>
            fight.IsPvP
            || fight.IsCompetition
            || fight.EquippedLure?.Fish?.Id is { } fish
                && (
                    Game.ChampionshipManager.CurrentFishes.Contains(fish)
                    || Game.ChallengesManager.GetActiveChallengeFishes().Contains(fish)
                );

        /// <summary>What another fish takes: nothing of what is endless just now.</summary>
        void UpdatePrice()
        {
            if (fight is not { SonarMinigamePanelModel: { } panel } now)
                return;
            var isEndless = Game.HappyHoursManager.IsSonarInfinite(now.EquippedLure);
            panel.SetInfiniteSonar(isEndless);
            panel.Price = [.. Game.MultiFishingManager.PriceOf(now).OrderByDescending(each => each.Uses)];
            foreach (var fish in now.AllFish)
                fish.SonarModel.SetupInfiniteSonar(isEndless);
        }
    }
}
