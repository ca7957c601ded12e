using System.Numerics;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Vanity;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Boats;

/// <summary>
/// A boat from the side, with all that was built onto her. She follows her model: whatever changes there is seen at once.
/// What somebody only looks at is shown on her and never kept.
/// </summary>
public sealed class Boat : BaseElement<BoatModel>
{
    /// <summary>Of the pictures that she is made of.</summary>
    public const float Width = 640,
        Height = 290;

    /// <summary>Seen from the front, a painted boat would be a line.</summary>
    const float Narrowest = .16f;
    const float StickerSize = 46,
        TrophySize = 74;

    static readonly Vector2 whole = new(Width, Height);

    /// <summary>Middles of the stickers on the hull.</summary>
    static readonly Vector2[] stickerPlaces = [new(158, 228), new(262, 233), new(528, 222)];
    static readonly Vector2 trophyHook = new(74, 190);

    /// <summary>These stand behind her rail, those on top of it.</summary>
    static readonly string[] behind = ["rods", "barrels"],
        above = ["figurehead", "horn"];

    /// <summary>Painted in the colour of their water.</summary>
    static readonly string[] coloured = ["cabin", "awning", "pennant"];

    public required LayeredPicture hull;
    public required Picture arriving;
    public required Label nameText;

    /// <summary>Of brass, as on her bow: on some hulls the paint would cross the letters.</summary>
    public required Box plate;

    string? name,
        next;

    /// <summary>So many of her parts are seen; one more comes from above.</summary>
    int shown;

    /// <summary>Degrees about her mast: 0 looks left, 180 right.</summary>
    public float Yaw
    {
        get;
        set
        {
            field = value;
            var seen = MathF.Cos(float.DegreesToRadians(value));
            var width = MathF.CopySign(MathF.Max(Narrowest, MathF.Abs(seen)), seen);
            hull.Node.Parent!.Scale = new(width, 1, 1);
            KeepReadable(nameText);
        }
    }

    /// <summary>Also on the other side of a boat, and where a whole water is turned around, nobody writes backwards.</summary>
    internal static void KeepReadable(Label name)
    {
        var wood = name.Node.Parent!;
        name.Node.Scale = new(wood.ToScreen(Vector3.UnitX).X < wood.ToScreen(Vector3.Zero).X ? -1 : 1, 1, 1);
    }

    public static readonly Template<Boat> Element = new(
        "boats/boat",
        ui =>
        {
            ui.Place(Centre(Width, Height));
            var body = ui.Child(Fill, "Body");
            // Her name stands between her fenders, wherever one begins to read.
            body.KeepsSides = true;
            var hull = body.Child(Fill, "Hull").Add(new LayeredPicture());
            var arriving = body.Child(Fill, "Arriving").Add(new Picture { CatchesPointer = false });
            var place = Centre(172, 38).Along(58).Up(-84);
            var plate = body.Box(place, Colour.Hex("#EDBE4F"));
            (plate.Radius, plate.Border, plate.BorderColour, plate.CatchesPointer) = (8, 2.5f, Skin.Ink, false);
            var name = body.Text(place, Skin.Text.Value.Sized(26).In(Skin.OnPaper));
            name.Node.Euler = plate.Node.Euler = new(0, 0, 2.5f);
            return new()
            {
                hull = hull,
                arriving = arriving,
                nameText = name,
                plate = plate,
            };
        }
    );

    /// <summary>As it is painted on a boat. What no font can write would be a row of empty boxes.</summary>
    internal static string Painted(string name) => Label.Escape(Fonts.CanWrite(name) ? name : "?");

    /// <summary>The monster that hangs on her, if any.</summary>
    /// <param name="whole">Size of the picture, in the units of the other two.</param>
    /// <param name="hook">The middle of the trophy.</param>
    internal static IEnumerable<Layer> Trophy(BoatModel boat, Vector2 whole, Vector2 hook, float size) =>
        boat.TrophyId.Value is { Length: > 0 } hung && LiveContent.MonsterSettings.MonstersEnabled
            ? [Fixed(whole, hook, size, VanityItemType.BoatMonsterTrophy, hung)]
            : [];

    /// <summary>Stands on the hull while it is being typed; none for her own name.</summary>
    public void SetName(string? text)
    {
        name = text;
        ShowName();
    }

    /// <summary>A part that could be built next, pale; none for none.</summary>
    public void SetHighlight(string? partId)
    {
        if (next == partId)
            return;
        next = partId;
        Show();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowAll);
        ModelObserver.Observe(Model.Level, _ => MainThread.Forget(Grow()));
        ModelObserver.Observe(Model.SkinId, _ => Show());
        ModelObserver.Observe(Model.TrophyId, _ => Show());
        ModelObserver.Observe(Model.Name, _ => ShowName());
        foreach (var slot in Model.Stickers)
            ModelObserver.Observe(slot, Show);
    }

    protected override void OnModelChanged(BoatModel? oldModel, BoatModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        (name, next, shown) = (null, null, newModel.Parts.Count);
    }

    void ShowName()
    {
        var shown = name ?? Model.Name.Value;
        nameText.Text = Painted(shown);
        plate.Node.Active = shown.Length > 0;
        plate.Node.SetSize(Math.Min(nameText.Measure().X, nameText.Node.Size.X) + 24, plate.Node.Size.Y);
    }

    async Task Grow()
    {
        if (Model.Parts.Count == shown + 1)
            await Drop(Model.Parts[^1]);
        ShowAll();
    }

    void ShowAll()
    {
        shown = Model.Parts.Count;
        Show();
    }

    void Show()
    {
        if (Model is not null)
            MainThread.Forget(hull.Show(Layers()));
    }

    List<Layer> Layers()
    {
        List<(string Id, float Alpha)> parts = [.. Model.Parts.Take(shown).Select(part => (part, 1f))];
        if (next is not null && parts.TrueForAll(part => part.Id != next))
            parts.Add((next, .5f));
        List<Layer> layers =
        [
            new("boats/shadow"),
            .. parts.Where(part => behind.Contains(part.Id)).Select(part => Part(part.Id, part.Alpha)),
            new(Path(Model.AssetLoadEntry)),
            .. parts
                .Where(part => !behind.Contains(part.Id) && !above.Contains(part.Id))
                .Select(part => Part(part.Id, part.Alpha)),
            new(Path(GraphicOf(VanityItemType.BoatSkin, Model.SkinId.Value))),
            .. parts.Where(part => above.Contains(part.Id)).Select(part => Part(part.Id, part.Alpha)),
        ];
        foreach (var slot in Model.Stickers.Where(slot => !slot.IsEmpty))
            layers.Add(
                Fixed(whole, stickerPlaces[slot.Index], StickerSize, VanityItemType.BoatSticker, slot.StickerId)
            );
        layers.AddRange(Trophy(Model, whole, trophyHook, TrophySize));
        return layers;
    }

    Layer Part(string id, float alpha) => new(PathOf(id), alpha);

    string PathOf(string part) => $"boats/part-{part}" + (coloured.Contains(part) ? "-" + Model.FisheryId : "");

    static Layer Fixed(Vector2 whole, Vector2 middle, float size, VanityItemType kind, string id) =>
        new(Path(GraphicOf(kind, id)))
        {
            Box = new((middle.X - size / 2) / whole.X, (middle.Y - size / 2) / whole.Y, size / whole.X, size / whole.Y),
        };

    static AssetBundleEntryModel? GraphicOf(VanityItemType kind, string id) =>
        LiveContent.GetVanityItem(kind, id)?.Graphic;

    static string Path(AssetBundleEntryModel? picture) => picture?.ToDefaultEntry().Path ?? "";

    async Task Drop(string partId)
    {
        const float High = 260,
            Seconds = .55f;
        if (await AssetFiles.LoadAsync<Art>(PathOf(partId)) is not { } art)
            return;
        try
        {
            arriving.Art = art;
            await Sequence.RunAsync(
                arriving,
                Node.Lifetime,
                Step.Anchored(arriving, new(0, High), 0),
                Step.Fade(arriving, 0, 0),
                Step.Anchored(arriving, default, Seconds, Curve.EaseIn),
                Step.Join(Step.Fade(arriving, 1, Seconds / 2)),
                Step.Punch(this, .05f, .3f)
            );
        }
        finally
        {
            arriving.Live?.Art = null;
            AssetFiles.Release(art);
        }
    }
}
