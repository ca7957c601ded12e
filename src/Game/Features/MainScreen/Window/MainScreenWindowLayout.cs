using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>The room of the main screen; its elements bring their own looks.</summary>
static class MainScreenWindowLayout
{
    [Window(typeof(MainScreenWindowState), ShowFishery = true, ForceUnlock = true, Toasts = ToastMode.UNBLOCK)]
    public static readonly Template<MainScreenMainView> Window = new(
        "main-screen/window",
        ui =>
        {
            ui.Place(Fill);
            return new()
            {
                FisheryTitle = FisheryTitle.Build(ui.Child(Top(100).Wide(560).Up(-32).Along(-134), "Fishery")),
                LayoutRoot = ui.Child("Elements"),
                LocalOverlayRoot = ui.Child("Overlay"),
            };
        }
    );
}
