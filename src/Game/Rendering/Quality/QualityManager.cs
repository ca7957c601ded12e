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

        /// <summary>What a player can choose between: with each the game looks or costs otherwise. None is left to the game.</summary>
        public static IReadOnlyList<QualityLevel> Choices =>
            Screen.HasCard
                ? [QualityLevel.NONE, QualityLevel.GOOD, QualityLevel.SIMPLE, QualityLevel.FASTEST]
                : [QualityLevel.NONE, QualityLevel.FASTEST];

        /// <summary>The player's own choice; none where the game finds out what the machine can do.</summary>
        public QualityLevel Choice =>
            Preferences.ChosenQuality is var chosen && Choices.Contains(chosen) ? chosen : QualityLevel.NONE;

        PlayerPreferencesManager Preferences => Game.PlayerPreferencesManager;

        /// <summary>Where nothing has been measured yet. The processor alone paints the plainest water at every level.</summary>
        static QualityLevel Usual => Screen.HasCard ? LevelFor(Machine.Card.Memory) : QualityLevel.FAST;

        /// <summary>The richest one that the design allows with so many megabytes; a good one where nobody names any.</summary>
        internal static QualityLevel LevelFor(int memory) =>
            memory == 0 || LiveContent.AllQualityLevels.All(level => level.MinimalGpuRam == 0)
                ? QualityLevel.GOOD
                : LiveContent
                    .AllQualityLevels.Order()
                    .TakeWhile(level => level.MinimalGpuRam <= memory)
                    .LastOrDefault()
                    ?.QualityLevel
                    ?? QualityLevel.FASTEST;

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
            var known = Preferences.QualityLevel;
            // Where nobody has chosen it, an earlier game has measured it.
            if (known == QualityLevel.FASTEST && Choice != known)
                known = AutoQualityAdapter.Lowest;
            SetQualityLevel(known != QualityLevel.NONE ? known : Usual);
            if (Preferences.IsQualityStabilized)
                Log.Info("Player preference quality is stabilized", LOG_TAG);
            else
                Game.SplashScreenManager.RegisterOnLoadingComplete(Measure);
        }

        /// <summary>The player's choice counts until he makes another one. None has the game measure anew.</summary>
        public void Choose(QualityLevel level)
        {
            if (Game.Node.Get<AutoQualityAdapter>() is { } measuring)
                Game.Node.Remove(measuring);
            Preferences.ChooseQuality(level);
            SetQualityLevel(level != QualityLevel.NONE ? level : Usual);
            if (level == QualityLevel.NONE)
                Measure();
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

        void Measure()
        {
            // Without a card there is nothing to find: it would only show less often what it paints anyway.
            if (Screen.HasCard && !LiveContent.GetAbOption("disableQualityAdjuster", defaultValue: false))
                InitQualityAdapter();
        }

        /// <summary>Measures until a level has held.</summary>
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
                <= QualityLevel.FAST => WaterLevel.Plain,
                < QualityLevel.GOOD => WaterLevel.Half,
                _ => WaterLevel.Full,
            };
    }
}
