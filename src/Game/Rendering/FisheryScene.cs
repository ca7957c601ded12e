using System.Numerics;
using static Tarnhook.Engine.At;

namespace Tarnhook.Rendering;

/// <summary>
/// The view of a fishery: painted layers that slide apart when one looks aside, living water, and room for what
/// swims, flies and is held. It covers its parent.
/// </summary>
public sealed class FisheryScene : Component
{
    /// <summary>The painted view, and the distance of its waterline from the top.</summary>
    public const int Width = 1920,
        Height = 1080,
        Horizon = 500;

    /// <summary>Metres from the water to the eye.</summary>
    public const float EyeHeight = 2;

    /// <summary>Layers are wider than the view, so that there is more when one looks aside.</summary>
    internal const int LayerWidth = 2200;

    /// <summary>Layers behind the water end this far below its line.</summary>
    internal const int Overlap = 12;

    /// <summary>How far a layer at depth 1 slides when one looks all the way to a side.</summary>
    const float Slide = 131;

    /// <summary>Pixels of the painted view to a unit at a distance of one.</summary>
    const float Focus = 1660;
    const float FollowTime = .4f;

    /// <summary>Layers by their distance from the eye: the water lies with the middle ones.</summary>
    static readonly (string Name, float Depth)[] Behind =
    [
        ("sky", .3f),
        ("stars", .3f),
        (Clouds, .3f),
        ("far", .5f),
        ("mid", .8f),
    ];
    const string Clouds = "clouds",
        Still = "water";

    /// <summary>All pictures that a scene may have.</summary>
    internal static readonly string[] Pictures =
    [
        .. Behind.Select(layer => layer.Name),
        Still,
        "shore-left",
        "shore-right",
    ];

    /// <summary>Those that the processor copies pixel by pixel, and so needs in exactly the size they are seen in.</summary>
    internal static readonly string[] Moving = [Clouds, Still];
    const float WaterDepth = .8f;
    const float ShoreDepth = 1.05f;

    /// <summary>Thickest over the horizon: the sky glows, and the water at the boat keeps its colour.</summary>
    static readonly Ramp Gold = new(
        (0, Colour.Hex("#FFB53A2E")),
        (.4f, Colour.Hex("#FFC65C78")),
        (.52f, Colour.Hex("#FFC65C52")),
        (.8f, Colour.Hex("#FFB53A00"))
    );

    readonly List<(Node Node, float Depth, float Home)> layers = [];
    Box gold = null!;
    readonly List<Art> loaded = [];
    WaterView? water;
    Node view = null!;

    /// <summary>All that lies behind what is on the water, and comes nearer with it.</summary>
    Node painted = null!;
    float near = 1;
    Vector2 shift;
    Canvas onWater = null!,
        inFront = null!;
    float looking;

    /// <summary>Pixels of the window to one of the painted view, where the view covers the window.</summary>
    internal static float Scale => MathF.Max(Screen.Width / (float)Width, Screen.Height / (float)Height);

    /// <summary>The bundle of its pictures, such as "fishery-lake".</summary>
    public required string Bundle { get; init; }

    /// <summary>How it sees <see cref="World"/>.</summary>
    public Eye Eye { get; private set; } = null!;

    /// <summary>
    /// What is on the water, in metres: x to the right, y up from the water, z away from us. Drawn far to near,
    /// behind the near shore.
    /// </summary>
    public Node World { get; private set; } = null!;

    public PostprocessManager Postprocess { get; private set; } = null!;

    /// <summary>Who lives here, if anybody does.</summary>
    public WaterGuest? Guest { get; private set; }

    /// <summary>What is before all that, such as boat and rod, in the units of the painted view.</summary>
    public Node Held { get; private set; } = null!;

    /// <summary>It lies in golden light, which comes and goes slowly.</summary>
    public bool IsGolden
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            gold.Node.Active = true;
            Sequence.Run(
                gold,
                Step.Fade(gold.Node, value ? 1 : 0, 1.2f, Curve.EaseInOut),
                Step.Call(() => gold.Node.Active = IsGolden)
            );
        }
    }

    /// <summary>Where one looks: -1 left, 1 right. The view follows within 0.4 s.</summary>
    public float Look
    {
        get;
        set => field = Math.Clamp(value, -1, 1);
    }

    /// <summary>Where fish are fought, as wide as the window shows it.</summary>
    public FisheryElements Ground
    {
        get => field ??= FisheryElements.Of(Bundle);
        private set;
    }

    /// <summary>
    /// Makes the water and all on it larger, and slides it; the near shore and what is held stay. No edge of the painted
    /// view is ever seen. The processor alone leaves the painted layers as they are: to scale them takes it longer than a frame.
    /// </summary>
    /// <param name="times">1 for the whole view</param>
    /// <param name="aside">in units of the painted view, from its middle</param>
    public void ComeNearer(float times, Vector2 aside)
    {
        var room = (times - 1) / 2 * new Vector2(Width, Height);
        aside = Vector2.Clamp(aside, -room, room);
        if ((near, shift) == (times, aside))
            return;
        (near, shift) = (times, aside);
        if (Screen.HasCard)
            (painted.Scale, painted.AnchoredPosition) = (new(near), shift);
        Fit();
    }

    /// <summary>The richest that this machine can paint and the quality level allows.</summary>
    public WaterLevel Water
    {
        get => water?.Level ?? WaterLevel.Plain;
        set
        {
            if (water is not null)
                water.Level = value;
        }
    }

    protected override void WhenBuilt()
    {
        view = this.Child(Centre(Width, Height), "View");
        painted = view.Child(Centre(Width, Height), "Painted");
        var light = FisheryLight.Read(Bundle);
        var behind = new List<Art>();
        foreach (var (name, depth) in Behind)
            if (Load(name) is { } art)
            {
                behind.Add(art);
                if (name == Clouds)
                    Layer(name, new CloudView(art, light.Wind), Top(art.Size.Y).Wide(LayerWidth), depth);
                else
                    Layer(name, art, Top(art.Size.Y).Wide(LayerWidth).Up(art.Size.Y - Horizon - Overlap), depth);
            }
        painted.Child(Centre(240, 90), "birds").Add(new FlockView(Colour.Hex(light.Birds), Width * .6f));
        if (Behind.Any(layer => layer.Name == "stars") && AssetFiles.Exists($"{Bundle}/stars"))
            painted.Child(Top(Horizon - 200), "twinkle").Add(new Twinkle());
        if (Load(Still) is { } still)
        {
            water = new WaterView(light, still, behind);
            var lake = painted.Child(Bottom(Height - Horizon).Wide(LayerWidth), "water");
            lake.Add(water);
            layers.Add((lake, WaterDepth, lake.AnchoredPosition.X));
        }

        World = view.Child(Centre(0, 0), "World");
        Eye = World.Child(Centre(0, 0), "Eye").Add(new Eye());
        Eye.Node.Position = new Vector3(0, EyeHeight, 0);
        onWater = World.Add(new Canvas { Own = true, Eye = Eye });

        // It lets go of its picture by itself.
        var guest = $"{Bundle}/guest";
        Guest = WaterGuest.In(World, AssetFiles.Exists(guest) ? AssetFiles.Load<Art>(guest) : null);

        // What is nearer than the world is a picture of its own, above it.
        var front = view.Child("Front");
        inFront = front.Add(new Canvas { Own = true });
        Postprocess = front.Child(Fill, "Postprocess").Add(new PostprocessManager { Still = $"{Bundle}/card" });
        const float Margin = (LayerWidth - Width) / 2f;
        if (Load("shore-left") is { } left)
            Layer("shore-left", left, Spot(0, 0, left.Size.X, left.Size.Y).Along(-Margin), ShoreDepth, front);
        if (Load("shore-right") is { } right)
            Layer("shore-right", right, Spot(1, 0, right.Size.X, right.Size.Y).Along(Margin), ShoreDepth, front);
        // Behind boat, rod and whatever hangs on the line.
        gold = front.Box(Fill, Colour.White);
        (gold.Ramp, gold.RampAngle, gold.CatchesPointer) = (Gold, -90, false);
        Sequence.Run(gold, Step.Fade(gold.Node, 0, 0));
        gold.Node.Active = false;
        Held = front.Child("Held");
    }

    protected override void WhenEnabled()
    {
        Sort();
        Fit();
        Screen.Resized += Fit;
    }

    protected override void WhenDisabled() => Screen.Resized -= Fit;

    protected override void WhenCanvasChanged() => Sort();

    protected override void WhenResized() => Fit();

    protected override void EachFrame()
    {
        // The processor turns in every other frame: nobody sees it, and a view that stands still costs nothing.
        if (looking == Look || !Screen.HasCard && Clock.Frame % 2 == 0)
            return;
        looking += (Look - looking) * Math.Min(1, Clock.Delta * (Screen.HasCard ? 3 : 6) / FollowTime);
        if (MathF.Abs(Look - looking) < .002f)
            looking = Look;
        Aim();
    }

    protected override void WhenFreed()
    {
        foreach (var art in loaded)
            AssetFiles.Release(art);
    }

    Art? Load(string name)
    {
        string path = $"{Bundle}/{name}";
        if (!AssetFiles.Exists(path) || AssetFiles.Load<Art>(path) is not { } art)
            return null;
        loaded.Add(art);
        return art;
    }

    void Layer(string name, Art art, At at, float depth, Node? on = null) =>
        Layer(
            name,
            new Picture
            {
                Art = art,
                CatchesPointer = false,
                // A card scales pictures for nothing, and would have to fetch each new size.
                Keep = !Screen.HasCard,
            },
            at,
            depth,
            on
        );

    void Layer(string name, Visual picture, At at, float depth, Node? on = null)
    {
        var node = (on ?? painted).Child(at, name);
        node.Add(picture);
        layers.Add((node, depth, node.AnchoredPosition.X));
    }

    /// <summary>Right above the canvas that the scene lies on, whatever its place.</summary>
    void Sort()
    {
        if (inFront is null || Node.Parent?.Above<Canvas>() is not { } ground)
            return;
        (onWater.SortingLayer, onWater.Order) = (ground.SortingLayer, ground.Order);
        (inFront.SortingLayer, inFront.Order) = (ground.SortingLayer, ground.Order);
    }

    /// <summary>One unit of the painted view to the right.</summary>
    Vector3 Unit => view.ToWorld(Vector3.UnitX) - view.ToWorld(Vector3.Zero);

    /// <summary>-1 where the view lies the other way round. The eye has to be told: it turns as if it never did.</summary>
    int Side => MathF.Sign(Unit.X);

    /// <summary>Covers the parent, whatever its shape, and makes the eye see the world where it was painted.</summary>
    void Fit()
    {
        if (view is null)
            return;
        var room = Node.Size;
        if (room.X <= 0 || room.Y <= 0)
            return;
        float scale = MathF.Max(room.X / Width, room.Y / Height);
        view.Scale = new Vector3(scale);
        Ground = FisheryElements.Of(Bundle).Within(room.X / scale);
        float pixels = Unit.Length();
        // Its middle is shifted, and it still has to cover the window: what lies beyond it is cut off.
        var off = shift * pixels / new Vector2(Side * Screen.Width, Screen.Height);
        var more = Vector2.Abs(off);
        Eye.Viewport = new(off.X - more.X, off.Y - more.Y, 1 + 2 * more.X, 1 + 2 * more.Y);
        Eye.FieldOfView =
            2 * MathF.Atan(Screen.Height * Eye.Viewport.Height / (2 * Focus * pixels * near)) * 180 / MathF.PI;
        Aim();
    }

    void Aim()
    {
        foreach (var (node, depth, home) in layers)
            node.AnchoredPosition = node.AnchoredPosition with { X = home - looking * Slide * depth };
        Eye.Node.Euler = new Vector3(
            MathF.Atan((Height / 2f - Horizon) / Focus) * 180 / MathF.PI,
            MathF.Atan(Side * looking * Slide * WaterDepth / Focus) * 180 / MathF.PI,
            0
        );
    }
}
