using Tarnhook.Content;
using Tarnhook.Features.Tutorials;

namespace Tarnhook
{
    public partial class Game
    {
        public ArrowManager ArrowManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Tutorials
{
    /// <summary>Keeps what features tell about themselves, and has the arrows look again once a frame at most.</summary>
    public sealed class ArrowManager : AbstractRequestGameManager
    {
        readonly ArrowsHintModel model = new();
        bool anyChange;

        /// <summary>Raised in every frame, after the arrows have looked.</summary>
        public OrderedDelegate Updated { get; } = new();
        public OrderedDelegate<ArrowHintContentModel> ArrowClicked { get; } = new();
        public IArrowsHintModel Model => model;

        public override void OnCreated()
        {
            base.OnCreated();
            Arrows.RegisterManager(this);
            foreach (var name in ArrowVariableInitialValues.STRINGS)
                SetValue(name, "");
            foreach (var name in ArrowVariableInitialValues.BOOLS)
                SetValue(name, false);
        }

        public override void SetupWithContentModel()
        {
            base.SetupWithContentModel();
            model.Setup(LiveContent.ArrowHints);
        }

        public override void UpdateManager()
        {
            base.UpdateManager();
            if (!GameStarted)
                return;
            if (anyChange)
            {
                anyChange = false;
                model.NotifyChanged();
            }
            Updated.Invoke();
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            model.Dispose();
            Updated.Clear();
        }

        public void SetValue(string name, string value)
        {
            model.GlobalVariables.SetValue(name, value);
            anyChange = true;
        }

        public void SetValue(string name, int value)
        {
            model.GlobalVariables.SetValue(name, value);
            anyChange = true;
        }

        public void SetValue(string name, bool value)
        {
            model.GlobalVariables.SetValue(name, value);
            anyChange = true;
        }

        public void ClearValue(string name)
        {
            model.GlobalVariables.ClearValue(name);
            anyChange = true;
        }

        public string? GetString(string name, string? defaultValue) =>
            model.GlobalVariables.GetString(name, defaultValue);

        public int GetInt(string name, int defaultValue) => model.GlobalVariables.GetInt(name, defaultValue);

        public void NotifyArrowForHintShown(ArrowHintContentModel hint) => model.NotifyArrowForHintShown(hint);

        public void NotifyArrowForHintHidden(ArrowHintContentModel hint) => model.NotifyArrowForHintHidden(hint);

        public void NotifyArrowClicked(ArrowHintContentModel hint) => ArrowClicked.Invoke(hint);
    }

    /// <summary>The arrows for views that know no manager. Without a game nothing happens.</summary>
    public static class Arrows
    {
        static ArrowManager? arrowManager;

        public static IArrowsHintModel? Model => arrowManager?.Model;

        public static void RegisterManager(ArrowManager manager) => arrowManager = manager;

        public static void SetValue(string name, string value) => arrowManager?.SetValue(name, value);

        public static void SetValue(string name, int value) => arrowManager?.SetValue(name, value);

        public static void SetValue(string name, bool value) => arrowManager?.SetValue(name, value);

        public static void ClearValue(string name) => arrowManager?.ClearValue(name);

        public static void NotifyArrowForHintShown(ArrowHintContentModel hint) =>
            arrowManager?.NotifyArrowForHintShown(hint);

        public static void NotifyArrowForHintHidden(ArrowHintContentModel hint) =>
            arrowManager?.NotifyArrowForHintHidden(hint);

        public static void NotifyArrowClicked(ArrowHintContentModel hint) => arrowManager?.NotifyArrowClicked(hint);
    }
}
