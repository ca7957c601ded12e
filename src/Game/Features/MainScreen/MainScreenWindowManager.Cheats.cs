using Tarnhook.Debug;

namespace Tarnhook.Features.MainScreen;

// For makers.
public sealed partial class MainScreenWindowManager
{
    [Cheat(CheatTab.FEATURES, 90, "LAYOUT OF THE MAIN SCREEN")]
    public void ChooseLayout([From(nameof(GetLayoutsNamesList))] string layout)
    {
        Game.KilnReporter.Show(false);
        SetLayout(layout);
    }
}
