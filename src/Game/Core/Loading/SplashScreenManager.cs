using Tarnhook.Content;
using Tarnhook.Loading;
using Tarnhook.Player;

namespace Tarnhook
{
    public partial class Game
    {
        public SplashScreenManager SplashScreenManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Loading
{
    /// <summary>Covers the start: counts what has to be there before the main screen can show, and tells when it is.</summary>
    public sealed class SplashScreenManager : BaseTarnhookManager
    {
        /// <summary>The beginning, rod, line, lure, fishery, the start's last states, texts, player and design data.</summary>
        const int ELEMENTS_TO_LOAD = 9;
        const int LOCALIZED_ELEMENTS_COUNT = 8;
        const float TOO_LONG_LOADING_TIME = 15;
        const string Tag = LogTags.SPLASH_SCREEN_TAG;

        Action? loadingComplete;
        Counter? counter;
        TimerTask? tooLongLoadingTask;
        LoadingScreenView? view;
        bool playerNumberIsValid;
        bool loaded;

        /// <summary>The picture that this run has put by for the next one.</summary>
        string? putBy;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            view = SceneTree.Top.Below<LoadingScreenView>(inactive: true);
            SetHint("loadingScreen_progressInfo1");
        }

        public override void OnConfigConfirmed()
        {
            base.OnConfigConfirmed();
            SetTooLongLoadingCheck(true);
            if (PlayerManager.HasCachedPlayerNumber())
                SetupPlayerNumberText();
            counter = new(ELEMENTS_TO_LOAD);
            counter.counterCompletedEvent += OnAllElementsLoaded;
            Game.EquipmentManager.RegisterForExtendedGearLoaded(() => Count("Extended gear loaded"));
            Game.EquipmentManager.RegisterForLineLoaded(() => Count("Line loaded"));
            Game.EquipmentManager.RegisterForLureLoaded(() => Count("Lure loaded"));
            Game.FisheryManager.RegisterForFisheryLoaded(() => Count("Fishery loaded"));
            Game.GameStateMachine.Initialized += () => Count("Game state machine initialized");
            Game.PhraselManager.OnPhraselsFullyLoaded.Add(() => Count("Phrasel loaded"));
            Game.PlayerManager.initialized.Add(() =>
            {
                if (!playerNumberIsValid)
                    SetupPlayerNumberText();
                Count("Player manager initialized");
            });
            Count("Started");
        }

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            Count("Content loaded");
            RegisterOnLoadingComplete(ChoosePicture);
            Game.SeasonsManager.OnSeasonUpdated.Add(() => MainThread.Forget(ChooseAgain()));
        }

        /// <summary>A season that begins with the news of it is on from the next frame on.</summary>
        async Task ChooseAgain()
        {
            await Frames.Next(FramePoint.Frame);
            RegisterOnLoadingComplete(ChoosePicture);
        }

        /// <summary>For the next start: what the design wants for a time, or else what the season has.</summary>
        void ChoosePicture()
        {
            // The game may have ended while it was loading.
            if (!LiveContent.IsInitialized)
                return;
            var settings = LiveContent.LoadingScreenSettings;
            var (picture, isAnimated) =
                settings.IsAvailable ? (settings.Bundle, settings.IsAnimated)
                : Game.SeasonsManager.TryGetLoadingScreen(out var own, out var moves) ? (own, moves)
                : (null, false);
            var chosen = picture is { IsValid: true } ? picture.DefaultModel : null;
            LoadingScreenLayout.Feature(isAnimated ? chosen : null);
            var still = isAnimated ? null : chosen;
            if (still is null)
                LoadingPictures.Forget();
            else if (still.Path != putBy)
                MainThread.Forget(LoadingPictures.Save(still));
            putBy = still?.Path;
        }

        public void ShowSplashScreen() => SetActive(true);

        public void HideSplashScreen() => SetActive(false);

        /// <summary>The main screen is there: the loading screen goes.</summary>
        public void RemoveSplashScreen()
        {
            SetTooLongLoadingCheck(false);
            view.Live?.Leave();
            view = null;
            MainThread.Forget(PicturesAhead.Remember());
            MainThread.Forget(Game.LegacyWindowManager.PreloadRest());
            Game.LegacyWindowManager.Throbber.SetThrobberPartVisible(true);
        }

        public void SetHint(string textKey) => view.Live?.SetHint(textKey);

        /// <summary>Calls back when everything is loaded, at once if it is.</summary>
        public void RegisterOnLoadingComplete(Action callback)
        {
            if (loaded)
                callback();
            else
                loadingComplete += callback;
        }

        /// <summary>After a while the player is told that it takes longer than it should, and offered another try.</summary>
        public void SetTooLongLoadingCheck(bool on)
        {
            if (view.Live is null)
            {
                tooLongLoadingTask?.Cancel();
                return;
            }
            tooLongLoadingTask ??= TimerTask.Create(OnTooLongLoading, "TooLongLoadingTask", this);
            if (on)
                tooLongLoadingTask.Schedule(TOO_LONG_LOADING_TIME);
            else
                tooLongLoadingTask.Cancel();
        }

        void SetActive(bool active)
        {
            if (view.Live is not { } screen)
                return;
            screen.Node.Active = active;
            Game.LegacyWindowManager.Throbber.SetThrobberPartVisible(!active);
        }

        void SetupPlayerNumberText()
        {
            playerNumberIsValid = true;
            view.Live?.SetPlayer(PlayerManager.GetCachedPlayerNumberLocalizedText());
        }

        void Count(string what)
        {
            if (counter is null)
                return;
            Logger.Info($"{what}. {counter.CurrentCount} of {ELEMENTS_TO_LOAD} at time: {Clock.Now:0.00}", Tag);
            counter.Count();
            var done = ELEMENTS_TO_LOAD + 1 - counter.CurrentCount;
            view.Live?.SetProgress((float)done / ELEMENTS_TO_LOAD);
            SetHint("loadingScreen_progressInfo" + Math.Clamp(done - 1, 1, LOCALIZED_ELEMENTS_COUNT));
        }

        void OnAllElementsLoaded()
        {
            if (Game.GameStateMachine.IsOver)
                return;
            loaded = true;
            if (loadingComplete is not { } waiting)
                return;
            SetTooLongLoadingCheck(false);
            loadingComplete = null;
            // A picture for the next start that can't be put by is no reason to wait for ever.
            foreach (var each in Delegate.EnumerateInvocationList(waiting))
                Faults.Run(each);
        }

        void OnTooLongLoading()
        {
            Logger.Warning("Too long loading!", Tag);
            CrashReportsManager.AddSimpleTag("tooLongLoading");
            view.Live?.SetToLongLoading(true);
        }
    }
}
