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
    /// The tools for developers, over everything else: F2 opens and closes them in a game that is started with debug
    /// controls, such as <c>./play --level 30</c>.
    /// </summary>
    public sealed class KilnReporter : AbstractGameManager
    {
        Node? layer;
        KilnReporterState? view;

        public bool IsShown => layer.Live is { Active: true };

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            if (Config.DebugControlsEnabled)
                Game.KeyboardManager.onClicked((int)KeyCode.F2).Add(() => Show(!IsShown));
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            layer.Live?.Destroy();
        }

        public void Show(bool isShown)
        {
            if (layer.Live is null)
                Create();
            layer!.Active = isShown;
            if (isShown)
                view!.OnStateEnter();
            else
                view!.OnStateExit();
        }

        void Create()
        {
            layer = SceneTree.Top.Child("Reporter");
            layer.Add(new CanvasScaler { Reference = CanvasControl.Reference, Match = 0 });
            layer.Add(new Canvas { SortingLayer = nameof(WindowLayer.CRITICAL_OVERLAY) });
            view = KilnReporterStateViewBackendDebug.Template.Make(
                layer,
                made =>
                {
                    made.Setup(Game);
                    made.closeButton.OnClick.AddListener(() => Show(false));
                }
            );
        }
    }
}
