using Tarnhook.Content;
using Tarnhook.Rendering.Quality;

namespace Tarnhook
{
    public partial class Game
    {
        public QualityManager QualityManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Rendering.Quality
{
    /// <summary>
    /// How richly the game is drawn. What a machine can do is found by measuring the first seconds, and remembered
    /// when it has proved right.
    /// </summary>
    public sealed partial class QualityManager : AbstractGameManager
    {
        const string LOG_TAG = "Quality Manager";

        /// <summary>Frames a second; every display sets its own limit below that.</summary>
        const int FastestDisplay = 500;

        /// <summary>Where the design names none.</summary>
        const int UsualRate = 60;

        public OrderedDelegate<QualityLevel> qualityLevelChanged { get; } = new();
        public QualityLevel QualityLevel { get; private set; } = QualityLevel.FASTEST;
        public FPSCounter FPSCounter { get; private set; } = null!;

        /// <summary>Frames a second that the present level aims at.</summary>
        public float TargetFPS => Screen.Rate;

        PlayerPreferencesManager Preferences => Game.PlayerPreferencesManager;

        public override void OnCreated()
        {
            base.OnCreated();
            FPSCounter = Game.Node.Add(new FPSCounter());
            qualityLevelChanged.Add(level => Game.AssetManager.UpdateQualityLevel(level));
        }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.FisheryManager.FisherySceneChangedEvent.Add(ShowWater);
        }

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            Preferences.MeetCard();
            var chosen = Preferences.QualityLevel;
            SetQualityLevel(
                chosen != QualityLevel.NONE ? chosen
                : Screen.HasCard ? QualityLevel.GOOD
                : QualityLevel.FASTEST
            );
            if (Preferences.IsQualityStabilized)
                Log.Info("Player preference quality is stabilized", LOG_TAG);
            else if (Screen.HasCard && !LiveContent.GetAbOption("disableQualityAdjuster", defaultValue: false))
                Game.SplashScreenManager.RegisterOnLoadingComplete(InitQualityAdapter);
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            qualityLevelChanged.Clear();
        }

        public void IncreaseQualityLevel()
        {
            if (QualityLevel < QualityLevel.FANTASTIC)
                SetQualityLevel(QualityLevel + 1);
        }

        public void DecreaseQualityLevel()
        {
            if (QualityLevel > QualityLevel.FASTEST)
                SetQualityLevel(QualityLevel - 1);
        }

        public void SetQualityLevel(QualityLevel level)
        {
            Log.Info($"Quality level changed! Current level is '{level}'...", LOG_TAG);
            Screen.Rate = GetTargetFrameRate(level);
            QualityLevel = level;
            ShowWater();
            qualityLevelChanged.Invoke(level);
        }

        /// <summary>Measures until a level has held. The processor alone paints the plainest level, and nothing richer.</summary>
        public void InitQualityAdapter()
        {
            Log.Info("Initialise Auto Quality Adapter...", LOG_TAG);
            Game.Node.Add(new AutoQualityAdapter()).Setup(this, LiveContent.Settings.QualityAdapt, OnQualityStabilized);
        }

        /// <summary>What the design says for the level. In a trial the richer ones may be as quick as the display.</summary>
        static int GetTargetFrameRate(QualityLevel level) =>
            LiveContent.GetAbOption("unlockFrameRate", defaultValue: false)
            && level
                > LiveContent
                    .GetAbOption("defaultFrameRateQualityLevel", nameof(QualityLevel.GOOD))
                    .Named<QualityLevel>()
                ? FastestDisplay
            : LiveContent.GetQualityLevel(level).TargetFrameRate is > 0 and var rate ? rate
            : UsualRate;

        void OnQualityStabilized()
        {
            Log.Info($"Quality stabilised at '{QualityLevel}' ...", LOG_TAG);
            Preferences.QualityLevel = QualityLevel;
        }

        void ShowWater()
        {
            if (Game.FisheryManager.Fishery.Live is { } scene)
                scene.Water = WaterOf(QualityLevel);
        }

        static WaterLevel WaterOf(QualityLevel level) =>
            level switch
            {
                <= QualityLevel.FASTEST => WaterLevel.Plain,
                < QualityLevel.GOOD => WaterLevel.Half,
                _ => WaterLevel.Full,
            };
    }
}
