using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>
/// The painted shore with its houses, wider than the screen. One drags it aside; what lies behind follows more slowly.
/// </summary>
public sealed class VillageScene : Component
{
    /// <summary>The view as it is painted.</summary>
    const int Height = 1080,
        Width = 1920;

    /// <summary>The shore, and the pieces that its layers are cut into.</summary>
    const int Ground = 4200,
        Piece = 1200;

    /// <summary>From the top down to where houses stand.</summary>
    const int Street = 790;

    /// <summary>Where the land ends, and where the water begins below the quay.</summary>
    const int Land = 3560,
        Water = 890;
    const float FocusTime = .45f;

    static readonly (string Name, int Width)[] behind = [("sky", 2200), ("far", 2600), ("mid", 3000)];

    /// <summary>Each has a place of its own, by its name in the design.</summary>
    static readonly string[] places =
    [
        "sawmill",
        "ropewalk",
        "harbour-house",
        "workshop",
        "forge",
        "library",
        "trading-ship",
    ];

    static readonly (int X, int Y, float Size, string Paint)[] boats =
    [
        (860, 952, 1, "red"),
        (1380, 936, .8f, "blue"),
        (2280, 956, 1.05f, "yellow"),
        (3240, 942, .9f, "red"),
    ];

    readonly List<(Node Node, int Width)> layers = [];
    readonly Node view;
    List<Node> villagers = [];
    Node? sunPath;
    readonly ScrollArea area;

    VillageScene(Node view, ScrollArea area) => (this.view, this.area) = (view, area);

    public List<HouseOverviewView> Houses { get; } = [];

    /// <summary>Whatever is no house.</summary>
    public TkButton FullScreenButton { get; private set; } = null!;

    /// <summary>With each house that stands somebody more moves in.</summary>
    public int HousesBuilt
    {
        set
        {
            for (int i = 0; i < villagers.Count; i++)
                villagers[i].Active = i < value;
        }
    }

    /// <summary>The player may look around.</summary>
    public bool IsLocked
    {
        get => !area.On;
        set => area.On = !value;
    }

    public static VillageScene Make(INode ui)
    {
        var view = ui.Child(Centre(Width, Height), "Shore");
        var back = view.Child(Fill, "Behind");
        var area = view.Scroll(Fill, horizontal: true);
        area.Content.SetSize(Ground, Height);
        area.Fades = false;
        var scene = new VillageScene(view, area);
        foreach (var (name, width) in behind)
            scene.layers.Add((Layer(back, name, width), width));
        back.Child(Centre(240, 90), "birds").Add(new FlockView(Colour.Hex("#3E5A68CC"), Width * .6f));
        Layer(area.Content, "ground", Ground);
        scene.sunPath = SunPath(area.Content);
        Harbour(area.Content);
        scene.FullScreenButton = area.Content.Button(Fill, Colour.White with { A = 0 }).Once();
        foreach (var (index, place) in places.Index())
        {
            const int Side = HouseOverviewView.Side;
            var at = Spot(0, 1, Side, Side).Inset(50 + index * 590, Street - HouseOverviewView.Foot, 0, 0);
            var house = area.Content.Put(HouseOverviewView.House, at);
            // Only now does it know that the shore looks the same in any language.
            house.Node.Place(at);
            house.Id = "place." + place;
            scene.Houses.Add(house);
        }
        scene.villagers = Villager.Settle(area.Content.Child(Fill, "Street"), Street + 24, Land);
        scene.Houses[^1].image.Node.Add(new Afloat { Swell = 4 });
        return ui.Add(scene);
    }

    /// <summary>The design may name another folder for the same shore, such as one in winter; what that lacks is as usual.</summary>
    static string Painted(string name)
    {
        var own = LiveContent.IsValid ? $"{LiveContent.VillageSettings.SceneLoadEntry.BundleName}/{name}" : "";
        return AssetFiles.Exists(own) ? own : "village/" + name;
    }

    /// <summary>A layer is wider than one picture.</summary>
    static Node Layer(Node on, string name, int width)
    {
        var layer = on.Child(Left(width).Turn(0, .5f), name);
        for (int x = 0; x < width; x += Piece)
        {
            // A hair wider than its place, so that no seam shines through.
            var picture = layer.Picture(
                Left(Math.Min(Piece, width - x) + 1).Along(x),
                Painted($"{name}-{x / Piece + 1}")
            );
            (picture.Keep, picture.CatchesPointer) = (true, false);
        }
        return layer;
    }

    /// <summary>Boats at their moorings, and the sun on the waves.</summary>
    static void Harbour(Node shore)
    {
        foreach (var (x, y, size, paint) in boats)
        {
            var boat = shore.Picture(Spot(0, 1, 200, 96).Inset(x - 100, y - 44, 0, 0), Painted("boat-" + paint));
            boat.CatchesPointer = false;
            boat.Node.Scale = new(size, size, 1);
            boat.Node.Add(new Afloat());
        }
    }

    /// <summary>It lies below the sun, wherever one looks from.</summary>
    static Node SunPath(Node shore)
    {
        var path = shore.Picture(Spot(0, 1, 900, 190).Inset(0, Water, 0, 0), Painted("sun-path"));
        (path.Keep, path.CatchesPointer) = (true, false);
        for (int i = 0; i < 3; i++)
        {
            // Flattened: light lies on the water.
            var glitter = path.Node.Child(Centre(130 + 60 * i, 130).Up(50 - 50 * i), "Glitter");
            glitter.Scale = new(3, .4f, 1);
            glitter.Add(new Twinkle());
        }
        return path.Node;
    }

    /// <summary>Houses of a design that names its places otherwise stand where nobody else will.</summary>
    public void MakeRoom(IReadOnlyCollection<HouseModel> all)
    {
        var free = new Queue<HouseOverviewView>(Houses.Where(view => all.All(house => house.PlacementId != view.Id)));
        foreach (var house in all)
            if (!Houses.Exists(view => view.Id == house.PlacementId) && free.TryDequeue(out var view))
                view.Id = house.PlacementId;
    }

    /// <summary>Brings a house into the middle.</summary>
    public void FocusOn(string placementId)
    {
        if (Houses.Find(house => house.Id == placementId) is { } house)
            area.MoveTo(new(ShareFor(house), 0), FocusTime);
    }

    float ShareFor(HouseOverviewView house)
    {
        float room = Ground - view.Size.X,
            middle = house.Node.AnchoredPosition.X;
        return room > 0 ? Math.Clamp((middle - view.Size.X / 2) / room, 0, 1) : 0;
    }

    protected override void WhenEnabled()
    {
        area.Moved += Follow;
        Fit();
    }

    protected override void WhenDisabled() => area.Moved -= Follow;

    protected override void WhenResized() => Fit();

    /// <summary>Covers the window, whatever its shape.</summary>
    void Fit()
    {
        var size = Node.Size;
        if (size.X <= 0 || size.Y <= 0)
            return;
        float scale = MathF.Max(1, size.Y / Height);
        view.Scale = new(scale, scale, 1);
        view.SetSize(size.X / scale, Height);
        Follow(area.Normalized);
    }

    void Follow(Vector2 way)
    {
        const int Sun = 900;
        if (sunPath is not null)
            sunPath.AnchoredPosition = sunPath.AnchoredPosition with { X = Sun + way.X * (Ground - behind[0].Width) };
        foreach (var (node, width) in layers)
            node.AnchoredPosition = node.AnchoredPosition with
            {
                X = -Math.Clamp(way.X, -.02f, 1.02f) * Math.Max(0, width - view.Size.X),
            };
    }
}
