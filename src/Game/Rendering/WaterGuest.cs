/*
 * Paints an animal that floats beside the angler, and moves it by short sequences of steps. In
 * creates its node, wires up taps and occasional swimming, and lets it rise from below. Each
 * action hands its steps to Do, which ends the sequence before it, so that one at a time drives
 * the shared state: sunk, up and aside. EachFrame carries the sideways way over to the node when
 * the water moves, and Paint turns the rest into a shift of the picture behind a clip at the
 * waterline. The guest holds its art until it is freed.
 */
using System.Numerics;
using SkiaSharp;
using static Tarnhook.Engine.At;

namespace Tarnhook.Rendering;

/// <summary>An animal of this water that keeps the angler company. It answers a tap, and makes room when he casts.</summary>
public sealed class WaterGuest : Visual
{
    /// <summary>In metres, beside where the float lies.</summary>
    static readonly Vector3 home = new(-2.5f, 0, 15.5f);
    const float Height = 1.05f;

    /// <summary>So much of it is always under water.</summary>
    const float Draught = .14f;

    /// <summary>So far the water comes up behind it, and down before it.</summary>
    const float Bulge = .07f;
    /// <summary>
    /// In metres to either side of home: with home at x = -2.5 it stays between -4 and -1.
    /// </summary>
    const float FurthestWay = 1.5f;
    static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    readonly Art art;
    /// <summary>
    /// Built at the first paint and then kept, so it holds for the size and waist of that paint.
    /// </summary>
    SKPath? seen;
    (float From, float To)? waist;
    Sequence? doing;
    /// <summary>
    /// How far it is under, as a share of its height: 0 afloat, 1 gone, and then neither painted
    /// nor moved. It starts at 1, so nothing is seen until a sequence lifts it.
    /// </summary>
    float sunk = 1;
    /// <summary>
    /// The height of a hop, also as a share of the picture's height.
    /// </summary>
    float up;
    float aside;
    bool isMirrored;

    WaterGuest(Art art) => this.art = art;

    /// <summary>Somebody fishes here.</summary>
    public bool IsShy
    {
        get;
        set
        {
            // Setting the same value again must not kill the running sequence and start anew.
            if (field == value)
                return;
            field = value;
            // Going down starts from wherever it is now, so it does not jump when it is caught
            // halfway up.
            if (value)
                Do(Step.Value(sunk, 1, .4f, Sink));
            else
                Do(Step.Wait(2), Step.Value(1, 0, .7f, Sink, Curve.EaseOut));
        }
    }

    /// <summary>None in a water where nobody lives.</summary>
    internal static WaterGuest? In(Node world, Art? art)
    {
        if (art is null)
            return null;
        // The height is fixed and the width follows the picture: one twice as wide as high becomes
        // 2.1 metres wide.
        var place = world.Child(Centre(Height * art.Size.X / art.Size.Y, Height).Turn(.5f, Draught), "Guest");
        place.Position = home;
        var guest = place.Add(new WaterGuest(art));
        place.Add(
            new FisheryEvent
            {
                Actions = [new(guest.Hop), new(guest.SwimAbout, .8f), new(guest.Dive), new(guest.Turn, .6f)],
            }
        );
        place.Add(
            new AnimatedFisheryObject
            {
                MinDelayTimeSeconds = 9,
                MaxDelayTimeSeconds = 24,
                Animate = () =>
                {
                    // It swims of its own accord only when idle. Do would otherwise cut off a hop
                    // or a dive, or bring up a guest that hides.
                    if (guest is { IsShy: false, doing: not { IsPlaying: true } })
                        guest.SwimAbout();
                },
            }
        );
        guest.Do(Step.Wait(1), Step.Value(1, 0, .7f, guest.Sink, Curve.EaseOut));
        return guest;
    }

    /// <summary>
    /// Each arc is a parabola with its peak at way = .5: first 2 * .5 * .5 = .5 of its height, then
    /// .8 * .25 = .2.
    /// </summary>
    void Hop()
    {
        Sound.PlaySoundEffect(SoundName.FISH_SPLASH);
        Do(
            Step.Value(0, 1, .45f, way => Rise(2 * way * (1 - way))),
            Step.Value(0, 1, .3f, way => Rise(.8f * way * (1 - way))),
            Surface()
        );
    }

    /// <summary>It may have been on its way down, or up, when it was tapped.</summary>
    Step Surface() => Step.Insert(0, Step.Value(sunk, 0, .3f, Sink));

    /// <summary>
    /// It changes its place while it is wholly under, so the jump is not seen. Place only notes the
    /// way; the node follows in EachFrame once sunk is below 1 again.
    /// </summary>
    void Dive()
    {
        Sound.PlaySoundEffect(SoundName.FISH_SPLASH);
        Do(
            Step.Value(0, 1, .35f, Sink, Curve.EaseIn),
            Step.Wait(1.2f),
            Step.Call(() => Place(Dice.Common.Range(-FurthestWay, FurthestWay))),
            Step.Value(1, 0, .5f, Sink, Curve.OutBack)
        );
    }

    void SwimAbout()
    {
        var from = aside;
        // The goal lies on the other side of home, at least .3 metres from it, so each swim
        // crosses the middle. From 1 to -1 takes 1.4 * 2 + .6 = 3.4 seconds.
        var to = from > 0 ? Dice.Common.Range(-FurthestWay, -.3f) : Dice.Common.Range(.3f, FurthestWay);
        Mirror(to > from);
        Do(Step.Value(from, to, 1.4f * Math.Abs(to - from) + .6f, Place, Curve.EaseInOut), Surface());
    }

    void Turn() => Mirror(!isMirrored);

    void Do(params Step[] steps)
    {
        // A hop killed in mid-air would leave up where it was, so it is set back to 0. Sunk stays
        // as it is: the new steps have to start from it or bring it where they need it.
        doing.Live?.Kill();
        Rise(0);
        doing = Sequence.Run(this, steps);
    }

    /// <summary>It gets there with the water, see <see cref="EachFrame"/>.</summary>
    void Place(float aside) => this.aside = aside;

    void Rise(float height)
    {
        up = height;
        Changed();
    }

    void Sink(float share)
    {
        sunk = share;
        // From half under on, taps go past it.
        CatchesPointer = share < .5f;
        Changed();
    }

    void Mirror(bool mirrored)
    {
        isMirrored = mirrored;
        Changed();
    }

    protected override void WhenBuilt() => Spill = .6f * Height;

    protected override void EachFrame()
    {
        // The place changes only together with the water, so that both need a single repaint.
        // Under water there is nothing to move.
        if (sunk >= 1 || !Swell.Moves)
            return;
        Node.Position = home with { X = home.X + aside };
        Changed();
    }

    protected override void WhenFreed()
    {
        AssetFiles.Release(art);
        seen?.Dispose();
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        if (sunk >= 1)
            return;
        var bob = .022f * MathF.Sin(Clock.Now * 1.9f);
        if (isMirrored)
            c.Scale(-1, 1, size.X / 2, 0);
        var body = waist ??= FindWaist(art.Pixels);
        SKRect edge = new(
            size.X * body.From,
            size.Y * (1 - Draught - Bulge),
            size.X * body.To,
            size.Y * (1 - Draught + Bulge)
        );
        // The far half of the rings goes behind the animal and the near half over it. The near one
        // comes after Restore, because neither the clip nor the animal's shift may touch it.
        PaintRings(c, edge, paint, isNear: false);
        c.Save();
        // What is below the water is not seen, and that ends in a curve around it.
        c.ClipPath(seen ??= Above(edge, size), antialias: true);
        // At sunk = 1 the top of the picture is at size.Y, below the clip, which ends at .93 of
        // it. The bob of .022 does not bring it back into sight.
        c.Translate(0, size.Y * (sunk - up + bob));
        PaintAnimal(c, size, paint);
        c.Restore();
        PaintRings(c, edge, paint, isNear: true);
    }

    /// <summary>
    /// The box ends at the middle of the oval, so the oval's lower half adds the curve in front:
    /// for a height of 1 the box ends at .86 and the curve at .93.
    /// </summary>
    static SKPath Above(SKRect edge, Vector2 size)
    {
        using SKPathBuilder path = new();
        path.AddRect(new(-size.X, -size.Y, 2 * size.X, edge.MidY));
        path.AddOval(edge);
        return path.Detach();
    }

    /// <summary>One lies around it, and one widens and is gone.</summary>
    void PaintRings(SKCanvas c, SKRect edge, SKPaint paint, bool isNear)
    {
        const float Stroke = .025f;
        // Skia counts degrees clockwise from the right, so 0 begins the lower half of the oval and
        // 180 the upper.
        var start = isNear ? 0 : 180;
        var grown = Clock.Now * .4f % 1;
        var before = paint.Color;
        paint.Style = SKPaintStyle.Stroke;
        Ring(0, .6f);
        // A round takes 2.5 seconds. The strength is 0 at both its ends, so the ring starts again
        // without a visible jump.
        Ring(grown, .8f * (1 - grown) * Math.Min(1, grown * 6));
        paint.Style = SKPaintStyle.Fill;
        // The animal is drawn with the same paint, so style and colour must be set back.
        paint.Color = before;

        void Ring(float wider, float strength)
        {
            var ring = edge;
            ring.Inflate(edge.Width * (.03f + .25f * wider), edge.Height * (.1f + .8f * wider));
            paint.StrokeWidth = Stroke;
            paint.Color = Colour.Hex("#062530") with { A = strength * .4f * (1 - sunk) };
            c.DrawArc(
                ring with
                {
                    Top = ring.Top + Stroke,
                    Bottom = ring.Bottom + Stroke,
                },
                start,
                180,
                useCenter: false,
                paint
            );
            paint.Color = Colour.White with { A = strength * (1 - sunk) };
            c.DrawArc(ring, start, 180, useCenter: false, paint);
        }
    }

    /// <summary>From where to where it lies in the water, as shares of the picture.</summary>
    static (float From, float To) FindWaist(SKImage picture)
    {
        using SKBitmap row = new(picture.Width, 1);
        // Reads the single row at the waterline, .86 of the way down. If its solid pixels run from
        // 40 to 159 in a width of 200, the result is .2 to .8; without any it is the whole width.
        picture.ReadPixels(row.Info, row.GetPixels(), row.RowBytes, 0, (int)(picture.Height * (1 - Draught)));
        var wet = Enumerable.Range(0, row.Width).Where(x => row.GetPixel(x, 0).Alpha > 128).ToList();
        return wet.Count > 0 ? (wet[0] / (float)row.Width, (wet[^1] + 1f) / row.Width) : (0, 1);
    }

    void PaintAnimal(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var m = c.TotalMatrix;
        if (Screen.HasCard || m.ScaleY <= 0 || m.SkewX != 0)
        {
            c.DrawImage(art.Pixels, new SKRect(0, 0, size.X, size.Y), smooth, paint);
            return;
        }
        // The processor copies it pixel by pixel.
        var picture = art.Fitted(m.ScaleY * size.Y / art.Pixels.Height);
        // Moves the origin to a whole pixel and then takes the scale out, so one pixel of the
        // fitted picture meets one of the screen. Abs keeps the sign of a mirrored canvas, and the
        // Restore in Paint undoes both.
        c.Translate((MathF.Round(m.TransX) - m.TransX) / m.ScaleX, (MathF.Round(m.TransY) - m.TransY) / m.ScaleY);
        c.Scale(1 / MathF.Abs(m.ScaleX), 1 / m.ScaleY);
        c.DrawImage(picture, 0, 0, SKSamplingOptions.Default, paint);
    }
}
