using Tarnhook.Debug;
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
    /// <c>./play --level 30</c>. Features add rows with <see cref="CheatAttribute"/>.
    /// </summary>
    public sealed class KilnReporter : AbstractGameManager
    {
        Node? layer;
        ReporterFrame? frame;

        public bool IsShown => layer.Live is { Active: true };

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            if (Config.DebugControlsEnabled)
                Game.KeyboardManager.onClicked((int)KeyCode.F2).Add(() => Show(true));
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            if (IsShown)
                Show(false);
            layer.Live?.Destroy();
        }

        public void Show(bool isShown)
        {
            if (isShown == IsShown)
                return;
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

        /// <summary>Says something in the foot of the panel.</summary>
        public void Tell(string text) => frame.Live?.Tell(text);

        /// <summary>Lets one of several texts be chosen.</summary>
        internal void Choose(string title, IReadOnlyList<string> choices, Action<string> chosen) =>
            frame!.chooser.Open(title, choices, chosen);

        void Create()
        {
            layer = SceneTree.Top.Child("Reporter");
            layer.Active = false;
            layer.Add(new CanvasScaler { Reference = CanvasControl.Reference, Match = 0 });
            layer.Add(new Canvas { SortingLayer = nameof(WindowLayer.DEBUG) });
            frame = ReporterFrame.Template.Make(layer, made => made.Setup(Game));
        }
    }
}
