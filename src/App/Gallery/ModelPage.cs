/*
 * Shows ten models in a grid, captioned with name and yaw, and one more hanging at the right that
 * wiggles when tapped. Both kinds go through Show, which sets angle and look and then starts the
 * load.
 */
using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;
using Tarnhook.Rendering;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class ModelPage
{
    [GalleryPage("Models", 51)]
    static void Build(Node page)
    {
        (string Bundle, string Name, float Yaw, ModelLook Look)[] all =
        [
            ("fish", "pike", 0, ModelLook.Shown),
            ("fish", "tuna", 35, ModelLook.Shown),
            ("fish", "clownfish", -40, ModelLook.Shown),
            ("fish", "shark", 150, ModelLook.Shown),
            ("fish", "eel", 0, ModelLook.Shown),
            ("fish", "stingray", 0, ModelLook.Shown),
            ("fish", "sailfish", 75, ModelLook.Shown),
            ("fish", "arapaima", 0, ModelLook.NotCaught),
            ("lures", "pike", 0, ModelLook.Shown),
            ("rods", "tarnrunner", 0, ModelLook.Shown),
        ];
        // The 420 kept free at the right holds the hanging model's 380 and a gap of 40.
        var grid = page.Grid(Fill.Inset(0, 0, 420, 0), 330, 270);
        // The bundle goes along with the name because "pike" is both a fish and a lure.
        foreach (var (bundle, name, yaw, look) in all)
            Show(grid.Cell($"{name}, {yaw}°").Model(Fill), bundle, name, yaw, look);

        var hanging = page.Model(Right(380).Inset(0, 20, 0, 20));
        Show(hanging, "fish", "mahi", 0, ModelLook.Shown);
        hanging.Hanging = true;
        hanging.Tapped += () => hanging.Play("wiggle");
    }

    static void Show(ModelDisplay model, string bundle, string name, float yaw, ModelLook look)
    {
        model.Yaw = yaw;
        model.Look = look;
        // The load is not awaited, so Build goes on while models are still coming in.
        MainThread.Forget(model.Show(new LoadEntry(bundle, name, LoadingSource.AssetBundle)));
    }
}
