using Tarnhook.Engine;
using Tarnhook.Rendering;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class FisheryPage
{
    [GalleryPage("Fishery: lake", 60)]
    static void Lake(Node page) => Show(page, FisheryScenes.Lake);

    [GalleryPage("Fishery: reef", 61)]
    static void Reef(Node page) => Show(page, FisheryScenes.Reef);

    [GalleryPage("Fishery: fjord", 62)]
    static void Fjord(Node page) => Show(page, FisheryScenes.Fjord);

    [GalleryPage("Fishery: river", 63)]
    static void River(Node page) => Show(page, FisheryScenes.River);

    [GalleryPage("Fishery: jungle", 64)]
    static void Jungle(Node page) => Show(page, FisheryScenes.Jungle);

    [GalleryPage("Fishery: ocean", 65)]
    static void Ocean(Node page) => Show(page, FisheryScenes.Ocean);

    /// <summary>Over the whole window, so that it costs what it costs in the game; the list stays in reach.</summary>
    static void Show(Node page, Template<FisheryScene> scene)
    {
        page.Place(Fill);
        page.SiblingIndex = 0;
        scene.Make(page, made => made.Node.Add(new LookAround { Scene = made }));
    }

    /// <summary>The view follows the pointer.</summary>
    sealed class LookAround : Component
    {
        public required FisheryScene Scene { get; init; }

        protected override void EachFrame() => Scene.Look = Pointer.Position.X / Screen.Width * 2 - 1;
    }
}
