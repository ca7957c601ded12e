/*
 * Puts measurements over the running game: a small readout of frame rate and memory, and a column
 * of three graphs. Each has a node and a switch of its own. The readout follows
 * Config.FpsCounterEnabled, both at the start of the game and when switched; the graphs appear
 * only on request. Stopping the game destroys both. Layer makes the node on which either is built,
 * and BotManager uses it too.
 */
using Tarnhook.Debug;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook
{
    public partial class Game
    {
        public DiagnosticManager DiagnosticManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Debug
{
    /// <summary>Graphs of frame rate, memory and loaded files over the running game.</summary>
    public sealed class DiagnosticManager : AbstractGameManager
    {
        const float Width = 400,
            Height = 180;

        /// <summary>
        /// Destroying a node doesn't clear its field, so whether something is shown is read from
        /// Live, not from the field.
        /// </summary>
        Node? layer,
            overlays;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            ShowOverlays(Config.FpsCounterEnabled);
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            layer.Live?.Destroy();
            overlays.Live?.Destroy();
        }

        /// <returns>they are shown now, and after each new start of the game</returns>
        [Cheat(CheatTab.MISC, 17, "FRAME RATE")]
        public bool ToggleOverlays()
        {
            Config.FpsCounterEnabled = !Config.FpsCounterEnabled;
            ShowOverlays(Config.FpsCounterEnabled);
            return Config.FpsCounterEnabled;
        }

        void ShowOverlays(bool areShown)
        {
            // The old readout goes first, so showing it twice never leaves two on top of each
            // other.
            overlays.Live?.Destroy();
            overlays = areShown ? DebugOverlays.Create() : null;
        }

        /// <returns>they are shown now</returns>
        [Cheat(CheatTab.MISC, 12, "GRAPHS")]
        public bool ShowWidgets()
        {
            if (layer.Live is not null)
            {
                layer.Live?.Destroy();
                return false;
            }
            layer = Layer("Graphs");
            // In megabytes: 8192 is titled 8.0 GB, and the upper edge of that graph is then 2048,
            // the smaller of the two.
            var memory = KilnReporterStateViewInfo.SystemMemoryMb;
            // Each graph brings the function that its widget samples. For frames more is better,
            // so Bad lies below Good; for files and memory it is the other way round, which turns
            // the colours.
            DataGraphParams[] graphs =
            [
                new("FPS", "FPS", 100, 30, 55, (seconds, frames) => frames / seconds),
                new("Loaded files", "files", 1000, 800, 500, (_, _) => AssetFiles.Count),
                new(
                    $"Memory of {memory / 1024f:0.0} GB",
                    "MB",
                    Math.Min(memory, 2048),
                    1536,
                    1024,
                    (_, _) => Environment.WorkingSet >> 20
                ),
            ];
            // Each graph stands its height and a gap of 10 below the one before: 12, 202 and 392
            // from the top.
            foreach (var (at, graph) in graphs.Index())
                DataGraphWidget.Create(
                    layer,
                    Spot(0, 1, Width, Height).Inset(12, 12 + at * (Height + 10), 0, 0),
                    graph
                );
            return true;
        }

        /// <summary>Over everything, and in nobody's way.</summary>
        internal static Node Layer(string name)
        {
            // Whoever calls this keeps the node and has to destroy it; nothing here remembers it.
            var layer = SceneTree.Top.Child(name);
            layer.Add(new CanvasScaler { Reference = CanvasControl.Reference, Match = 0 });
            layer.Add(new Canvas { SortingLayer = nameof(WindowLayer.DEBUG), TakesPointer = false });
            return layer;
        }
    }
}
