using Tarnhook.Debug;
using Tarnhook.Framework.Looks;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public KilnReporter KilnReporter { get; private set; } = null!;
    }
}

namespace Tarnhook.Debug
{
    /// <summary>
    /// The makers' panel, over everything else: F2 opens and closes it in a game with debug controls, such as
    /// <c>./play --level 30</c>, and so does a large circle drawn with mouse or finger. Features add rows with <see cref="CheatAttribute"/>.
    /// </summary>
    public sealed partial class KilnReporter : AbstractGameManager
    {
        readonly KilnReporterGestureDetector gesture = new();
        WindowTester windows = null!;
        Node? layer;
        ReporterFrame? frame;

        /// <summary>None without debug controls: players pay nothing for it.</summary>
        public KilnReporterLogger? ReporterLogger { get; private set; }
        public KilnReporterStatisticsCounter ReporterStatsCounter { get; } = new();

        public bool IsShown => layer.Live is { Active: true };

        public override void OnCreated()
        {
            base.OnCreated();
            if (!Config.DebugControlsEnabled)
                return;
            windows = new(Game);
            ReporterLogger = new();
            ReporterLogger.Added += line => frame.Live?.Hear(line);
        }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            if (!Config.DebugControlsEnabled)
                return;
            Game.KeyboardManager.onClicked((int)KeyCode.F2).Add(() => Show(true));
            Game.KeyboardManager.onClicked((int)KeyCode.F3).Add(windows.OpenNext);
            Game.LegacyWindowManager.TopWindowChanged.Add(_ => FastScrollDebugControl.OnWindowEnter());
        }

        public override void UpdateManager()
        {
            base.UpdateManager();
            if (ReporterLogger is null)
                return;
            if (!IsShown && gesture.Update())
                Show(true);
            ReporterStatsCounter.Update();
            ReporterLogger.Drain(Clock.Now, ReporterStatsCounter.Fps, ReporterStatsCounter.GcMemoryMb);
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            if (IsShown)
                Show(false);
            layer.Live?.Destroy();
            ReporterLogger?.Dispose();
        }

        public void Show(bool isShown)
        {
            if (isShown == IsShown)
                return;
            TouchRecorder.Finish(TouchPath);
            if (layer.Live is null)
                Create();
            layer!.Active = isShown;
            Keyboard.Captor = isShown ? frame!.Takes : null;
            if (isShown)
                frame!.Enter();
            else
                frame!.Leave();
        }

        /// <summary>Opens one of its views, such as one that shows what the server has answered.</summary>
        public T Show<T>()
            where T : KilnReporterState
        {
            Show(true);
            return frame!.Show<T>();
        }

        /// <summary>Says something in the foot of the panel, or on a page when it is long.</summary>
        public void Tell(string text)
        {
            if (text.Contains('\n'))
                Show<KilnReporterStateViewAnswer>().Show(text);
            else
                frame.Live?.Tell(text);
        }

        [Cheat(CheatTab.DEBUG, 1, "TEST RELOAD")]
        void ReloadGame() => Game.Restart("KilnReporter reload test");

        /// <summary>The server believes that fights end sooner or later then.</summary>
        [Cheat(CheatTab.MISC, 9, "SET TIMESCALE")]
        string SetTimescale(float speed = 2)
        {
            Clock.Speed = speed;
            var set = Clock.Speed.ToString(System.Globalization.CultureInfo.InvariantCulture);
            Game.Command("Maker.Hurry", ("times", set));
            return $"The game runs at {set} times its speed";
        }

        [Cheat(CheatTab.MISC, 8, "OPEN DIAGNOSTICS")]
        async Task<string> SendDiagnosticRequest()
        {
            var reply = await Game.ConnectionManager.SendDataAndRegister<DebugDiagnosticReply>(
                new DebugDiagnosticRequest()
            );
            return $"Clock of the server: {DateTimeOffset.FromUnixTimeSeconds(reply.serverTime).LocalDateTime:F}";
        }

        /// <summary>What has come over the net is fetched anew at the next start.</summary>
        [Cheat(CheatTab.MISC, 10, "CLEAR CACHE")]
        string ClearCache()
        {
            new Content.ContentCache().ForgetPatch();
            var packs = Path.Combine(Files.Private, "packs");
            if (Directory.Exists(packs))
                Directory.Delete(packs, recursive: true);
            return "Forgotten: all that came over the net. The next start fetches it anew";
        }

        /// <summary>In windows that open from now on.</summary>
        [Cheat(CheatTab.MISC, 13, "BUTTONS IN WINDOWS")]
        bool ToggleButtons() => Config.DebugButtonsShown = !Config.DebugButtonsShown;

        /// <summary>As it is now: below the panel it stands still.</summary>
        [Cheat(CheatTab.MISC, 20, "CHECK THIS WINDOW")]
        string CheckWindow() =>
            BaseWindow.ActiveWindow is BaseWindow window
            && new WindowCheck(window).CheckCorrectness() is { Count: > 0 } errors
                ? CorrectnessCheckerHelper.FormatErrors(errors, 0)
                : "Nothing is wrong with it";

        /// <param name="always">In windows that open later, too.</param>
        [Cheat(CheatTab.MISC, 21, "WHEEL IN LISTS")]
        static void SetWheel(float units = 80, bool always = false)
        {
            FastScrollDebugControl.FastScrollSpeed = units;
            FastScrollDebugControl.IsFastScrollEnabledOnWindowEnter = always;
            FastScrollDebugControl.UpdateScrollRects();
        }

        /// <param name="pictures">A pattern for their paths, such as "^fish/".</param>
        /// <param name="most">0 for a line as it is.</param>
        [Cheat(CheatTab.MISC, 24, "SLOW LINE")]
        static void SlowDown(string pictures = ".*", float least = 1, float most = 3) =>
            SlowConnection.Configure(
                Config.Parse(
                    FormattableString.Invariant(
                        $"slowConnectionSimulation = {most > 0}\nslowConnectionData = {pictures} {least} {most}"
                    )
                )
            );

        [Cheat(CheatTab.MISC, 22, "OUTLINE LISTS")]
        static bool OutlineLists() => ListOutlines.Toggle();

        [Cheat(CheatTab.MISC, 23, "PLACES IN LISTS")]
        static IEnumerable<string> TellLists() =>
            ListOutlines.All.Select(list => $"{list.Node.Parent?.Name}/{list.Node.Name}\n{list.LayoutText}\n");

        [Cheat(CheatTab.MISC, 19, "NOTCH")]
        static void PretendNotch(NotchSide side = NotchSide.Left) => NotchDebugDrawer.Pretend(side);

        [Cheat(CheatTab.MISC, 7, "OVERRIDE ASSETS")]
        void ShowOverrideAssets() => Show<KilnReporterStateOverrideAssets>();

        /// <summary>All windows with an example, and all shortcuts.</summary>
        internal IReadOnlyList<ReporterCommand> Windows => windows.All;

        /// <summary>Lets one of several texts be chosen.</summary>
        internal void Choose(string title, Func<Task<IReadOnlyList<string>>> choices, Action<string> chosen) =>
            MainThread.Forget(frame!.chooser.Open(title, choices, chosen));

        void Create()
        {
            WindowTester.Prepare();
            Game.ConnectionManager.Add(heard);
            layer = SceneTree.Top.Child("Reporter");
            layer.Active = false;
            layer.Add(new CanvasScaler { Reference = CanvasControl.Reference, Match = 0 });
            // Above the graphs.
            layer.Add(new Canvas { SortingLayer = nameof(WindowLayer.DEBUG), Order = 1 });
            frame = ReporterFrame.Template.Make(layer, made => made.Setup(Game));
        }
    }
}
