using Tarnhook.Features.MainScreen;

namespace Tarnhook
{
    public partial class Game
    {
        public MainScreenWindowManager MainScreenWindowManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.MainScreen
{
    /// <summary>Knows the layouts of the main screen, and which of them it has now.</summary>
    public sealed class MainScreenWindowManager : AbstractGameManager
    {
        MainScreenLayout? currentLayout;

        public OrderedDelegate OnLayoutChanged { get; } = new();

        /// <summary>The elements have to be set up anew as soon as the screen is seen.</summary>
        public bool WasLayoutChanged { get; private set; }

        public MainScreenLayout GetCurrentLayout() => currentLayout ??= MainScreenLayouts.All[0];

        public List<string> GetLayoutsNamesList() => [.. MainScreenLayouts.All.Select(layout => layout.Name)];

        public void SetLayout(string name)
        {
            if (MainScreenLayouts.All.FirstOrDefault(layout => layout.Name == name) is { } found)
                SetLayout(found);
            else
                Logger.Error("[MainScreenLayoutsSource]Layout not found: " + name);
        }

        public void SetLayout(int index) => SetLayout(MainScreenLayouts.All[index]);

        public void ResetLayoutChangeFlag() => WasLayoutChanged = false;

        void SetLayout(MainScreenLayout layout)
        {
            if (layout == GetCurrentLayout())
                return;
            currentLayout = layout;
            WasLayoutChanged = true;
            OnLayoutChanged.Invoke();
        }
    }
}
