using Tarnhook.Features.Vanity;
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
            var lights = ui.Picture(Spot(.5f, 1, 1920, 220));
            (lights.CatchesPointer, lights.Keep) = (false, true);
            lights.Node.Add(new SkinPicture(SkinsManager.TopEdge) { Picture = lights });
            var stage = ui.Child("Elements");
            return new()
            {
                FisheryTitle = FisheryTitle.Build(stage.Child(Top(110).Up(-26), "Fishery")),
                LayoutRoot = stage,
            };
        }
    )
    {
        Open = Examples.In(game => game.GameStateMachine.BackToMainscreen(allowContestMainscreen: false)),
    };
}
