using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Loading;

/// <summary>The name of the game above the water where the player was last.</summary>
public static class LoadingScreenLayout
{
    const string LastFishery = "loading.fishery",
        FeaturedFishery = "loading.featured",
        FeaturedScene = "loading.scene";

    static readonly TextStyle Name = Skin.Text.Hero.In(Skin.Cream).Sized(230).Edged();

    public static readonly Template<LoadingScreenView> Screen = new("core/loading-screen", Build);

    static Task<Art?[]>? ahead;

    static string Fishery =>
        Array.Find([Prefs.Text(FeaturedFishery), Prefs.Text(LastFishery)], ContentPacks.FindPictures) ?? "fishery-lake";

    /// <summary>
    /// The water where the player was last, for a window of the start that has nothing else behind it. The window
    /// builds its popup in what this answers.
    /// </summary>
    public static Node Ground(Node window)
    {
        FisheryScenes.Of(Fishery).Make(window);
        var above = window.Child(Fill, "Above");
        // The scene draws its nearest things above everything around it.
        above.Add(new CanvasChild { LocalSortingOrder = 1, OverrideSortingOrder = true });
        above.Add(new Box { Tint = Skin.Shade });
        return above;
    }

    /// <summary>The next start begins at this fishery.</summary>
    public static void Remember(string bundle) => Prefs.Set(LastFishery, bundle);

    /// <summary>
    /// The next starts begin with this, wherever the player is, as long as the design wants it: at a water, which moves as
    /// any other, or with a scene of its own.
    /// </summary>
    public static void Feature(AssetBundleSingleEntryModel? moving)
    {
        var bundle = moving?.BundleName ?? "";
        Prefs.Set(FeaturedFishery, bundle);
        Prefs.Set(FeaturedScene, moving is null || ContentPacks.FindPictures(bundle) ? "" : moving.Path);
    }

    /// <summary>What fails is not tried again.</summary>
    static bool MakeScene(Node ui)
    {
        if (Prefs.Text(FeaturedScene) is not { Length: > 0 } path)
            return false;
        Templates.Collect(typeof(Game).Assembly);
        var scene = ui.Child("Scene");
        try
        {
            if (Templates.Find(path)?.Make(scene) is not null)
                return true;
        }
        catch (Exception e)
        {
            Log.Warning($"The loading screen {path} failed: {e}", LogTags.SPLASH_SCREEN_TAG);
        }
        scene.Destroy();
        Prefs.Delete(FeaturedScene);
        return false;
    }

    /// <summary>Reads its pictures on other cores while the window opens.</summary>
    public static void ReadAhead() =>
        ahead = Task.Run(() =>
        {
            var scene = FisheryScenes.Read(Fishery);
            PicturesAhead.Read();
            return scene;
        });

    /// <summary>Puts it into the first scene.</summary>
    public static void Show(Node scene)
    {
        var layer = scene.Child("Loading screen");
        layer.Add(new CanvasScaler { Reference = CanvasControl.Reference, Match = 0 });
        layer.Add(new Canvas { SortingLayer = nameof(WindowLayer.LOADING) });
        Screen.Make(layer);
    }

    static LoadingScreenView Build(Node ui)
    {
        ui.Place(Fill);
        var everything = ui.Add(new CanvasGroup());
        if (LoadingPictures.LoadFromCache() is { } picture)
        {
            ui.Child("Picture").Add(new Picture { Art = picture, Mode = PictureMode.Cover });
            ui.Lifetime.Register(picture.Dispose);
        }
        else if (!MakeScene(ui))
            FisheryScenes.Of(Fishery).Make(ui);
        // The main screen shows the same ones.
        if (ahead is { } read)
            ui.Lifetime.Register(() => MainThread.Forget(FisheryScenes.Release(read)));
        ahead = null;
        var above = ui.Child("Above");
        above.Add(
            new Canvas
            {
                Own = true,
                SortingLayer = nameof(WindowLayer.LOADING),
                Order = 10,
            }
        );
        var shade = above.Box(Bottom(420), Colour.White);
        (shade.RampAngle, shade.Ramp) = (90, new((0, Skin.Ink with { A = .7f }), (1, Skin.Ink with { A = 0 })));
        above.Text(Centre(1500, 280).Up(110), Name, "Tarnhook");

        var tooLong = above.Panel(Bottom(110).Wide(1040).Up(200), Skin.Panel).Node;
        tooLong.Phrase(Fill.Inset(40, 0, 330, 0), Skin.Text.Body.Sized(30).ToLeft, "start.tooLong");
        var restart = tooLong.Button(Right(270).High(80).Along(-24), Skin.Blue, "crash_popup_restart");
        tooLong.Active = false;

        return new()
        {
            Everything = everything,
            HintText = above.Text(Bottom(44).Wide(1200).Up(124), Skin.Text.Value.Sized(32).Edged()),
            ProgressBar = above.Bar(Bottom(30).Wide(820).Up(76), Skin.Blue),
            // It may stand here before it is known in which direction the player reads.
            PlayerText = above.Text(
                Spot(1, 0, 220, 30).Inset(0, 0, 10, 24),
                Skin.Text.Small.Edged() with
                {
                    KeepsDigits = true,
                }
            ),
            TooLong = tooLong,
            Restart = restart,
        };
    }
}
