/*
 * Draws the still sea into one picture and, apart from it, the marks that change with the reach of
 * the boat. SeaGround.Paint has a short-lived node drawn off screen, in layers from deep water
 * over the grounds to the mist. SeaMarks is a visual of its own: Show gives it the fields in
 * reach, and it marks the water by them. Both use FieldPicture and Draw, and both turn the map's
 * upward y into the downward one of the canvas.
 */
using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Features.FishingTrips;

/// <summary>Paints the sea with its shoals, reefs and floes, and the mist around it: once, as one picture.</summary>
static class SeaGround
{
    /// <summary>Pixels to a unit.</summary>
    const float Density = 1.25f;

    public static readonly Vector2 FieldPicture = new(190, 148);

    /// <summary>Of what stands on a field: its foot is in the middle of that.</summary>
    public static readonly At Thing = At.Spot(0, 0, 200, 220).Turn(.5f, 60 / 220f);

    /// <summary>
    /// A map 1000 units wide gives 1250 pixels. The node serves only this drawing and is destroyed
    /// as soon as the picture is there.
    /// </summary>
    public static Art Paint(MapModel map, MapAssetController assets)
    {
        var paper = new Node("Sea");
        paper.Place(At.Centre(map.Size.X, map.Size.Y));
        paper.Add(new Painting { Draw = (c, _, paint) => Paint(c, paint, map, assets) });
        var picture = OffScreen.Draw(paper, (int)(map.Size.X * Density), (int)(map.Size.Y * Density));
        paper.DestroyNow();
        return picture;
    }

    /// <summary>The pixels of a field in the very size: hundreds of them would else be made smaller one by one.</summary>
    public static SKImage PixelsOf(Art art) => art.Fitted(FieldPicture.X * Density / art.Pixels.Width);

    public static void Draw(SKCanvas c, Art art, Vector2 corner, SKPaint paint) =>
        c.DrawImage(
            PixelsOf(art),
            SKRect.Create(corner.X, corner.Y, FieldPicture.X, FieldPicture.Y),
            new SKSamplingOptions(SKFilterMode.Linear),
            paint
        );

    static void Paint(SKCanvas c, SKPaint paint, MapModel map, MapAssetController assets)
    {
        var deep = assets.VariantsOf(MapAssetController.PathOf(map.Content.Background));
        var looks = map.Content.Fields.Select(MapAssetController.PathOf).ToList();
        foreach (var field in map.Fields)
            Put(field, AnyOf(deep, field));
        // Of each kind first all edges: so they run together wherever they touch.
        var grounds = map.Fields.Select(field => (Field: field, Look: LookOf(field))).Where(each => each.Look != null);
        // Sorted by name, so which kind covers which at a border does not hang on the order of the
        // fields.
        foreach (var kind in grounds.GroupBy(each => MapAssetController.StemOf(each.Look!)).OrderBy(kind => kind.Key))
            Lay([.. kind.Select(each => (each.Field, each.Look!))]);
        var mist = assets.VariantsOf(MapAssetController.PathOf(map.Content.Sky));
        Lay([.. map.Fields.Where(map.IsInMist).Select(field => (field, AnyOf(mist, field)))]);

        // The id picks the variant, so a field gets the same one each time: of 4 variants, fields
        // 0, 1, 2 and 3 get 0, 2, 0 and 3.
        static string AnyOf(IReadOnlyList<string> variants, FieldData field) =>
            variants.Count > 0 ? variants[field.Id * 7 / 3 % variants.Count] : "";

        // Null leaves the deep water bare. For what is not water, FieldAsset is a place in looks;
        // a number beyond the list gets the shallow look.
        string? LookOf(FieldData field) =>
            field.IsWalkableType
                ? IsShoal(field)
                    ? looks.Find(look => look.Contains("shallow"))
                    : null
                : field.FieldAsset < looks.Count
                    ? looks[field.FieldAsset]
                    : looks.Find(look => look.Contains("shallow"));

        // Around islands one sees the ground.
        bool IsShoal(FieldData field) =>
            Rules
                .Trips.Hexes.Around(field.Position.X, field.Position.Y)
                .Count(next =>
                    map.TryGetField(field.Position with { X = next.Row, Y = next.Column }, out var other)
                    && other.FieldAsset >= looks.Count
                ) >= 2;

        // Two rounds, since an edge painted after a neighbour's look could cover part of it.
        void Lay(IReadOnlyList<(FieldData Field, string Look)> fields)
        {
            foreach (var (field, look) in fields)
                Put(field, MapAssetController.EdgeOf(look));
            foreach (var (field, look) in fields)
                Put(field, look);
        }

        void Put(FieldData field, string look)
        {
            if (assets.Get(look) is not { } art)
                return;
            var place = map.PlaceOf(field.Id) - FieldPicture / 2;
            // The place is the lower left corner with y upwards: at a height of 1000 a centre at
            // 300 gives 226, so the top is at 626 and the centre at 700.
            Draw(c, art, new(place.X, map.Size.Y - place.Y - FieldPicture.Y), paint);
        }
    }
}

/// <summary>Says of each field of water whether the boat gets there now.</summary>
sealed class SeaMarks : Visual
{
    const string Reach = "trip/mark-reach",
        Closed = "trip/mark-closed";

    public static readonly string[] Pictures = [Reach, Closed, "trip/mark-chosen"];

    readonly HashSet<int> reach = [];

    public SeaMarks() => (Keep, CatchesPointer) = (true, false);

    public required MapModel Map { get; init; }
    public required MapAssetController Assets { get; init; }

    public void Show(IEnumerable<int> reach)
    {
        // An equal set needs no new painting. What is passed in is walked twice, here and for the
        // copy.
        if (this.reach.SetEquals(reach))
            return;
        this.reach.Clear();
        this.reach.UnionWith(reach);
        Changed();
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        // Chosen by type, so water out of reach gets the closed mark and land gets none.
        foreach (var field in Map.Fields.Where(field => field.IsWalkableType))
            if (Assets.Get(reach.Contains(field.Id) ? Reach : Closed) is { } art)
            {
                // Measured with the visual's own height, which must be that of the map for the
                // marks to lie on their fields.
                var place = Map.PlaceOf(field.Id) - SeaGround.FieldPicture / 2;
                SeaGround.Draw(c, art, new(place.X, size.Y - place.Y - SeaGround.FieldPicture.Y), paint);
            }
    }
}
