using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Many short-lived copies of one small picture.</summary>
public class Particles : Visual
{
    const int Most = 500;
    readonly List<Particle> alive = [];
    float due,
        age;
    bool playing;

    public Particles() => CatchesPointer = false;

    public Art? Art { get; set; }

    /// <summary>How many come at once when it starts.</summary>
    public int Burst { get; set; }

    /// <summary>How many come in a second.</summary>
    public float Rate { get; set; }

    /// <summary>Seconds that one lives, and that a source which does not loop goes on.</summary>
    public float Life { get; set; } = 1;

    /// <summary>Units in a second, upwards in the node's space.</summary>
    public float Speed { get; set; } = 100;

    /// <summary>Degrees of the fan in which they fly.</summary>
    public float Spread { get; set; } = 360;

    /// <summary>Units in a second, each second, downwards.</summary>
    public float Gravity { get; set; }
    public Colour From { get; set; } = Colour.White;
    public Colour To { get; set; } = new(1, 1, 1, 0);
    public Curve? SizeOverLife { get; set; }
    public bool Loop { get; set; }

    /// <summary>Where they come from; without it the middle of the box.</summary>
    public Node? FollowNode { get; set; }

    public bool IsAlive => playing || alive.Count > 0;

    public void Play()
    {
        playing = true;
        age = due = 0;
        for (int i = 0; i < Burst; i++)
            Emit();
    }

    /// <summary>No more come; those alive live on.</summary>
    public void Stop() => playing = false;

    public void Clear()
    {
        playing = false;
        alive.Clear();
        Changed();
    }

    protected override void EachFrame()
    {
        if (!IsAlive)
            return;
        float dt = Clock.Delta;
        if (playing)
        {
            age += dt;
            for (due += Rate * dt; due >= 1; due--)
                Emit();
            if (age >= Life && !Loop)
                playing = false;
        }
        int kept = 0;
        for (int i = 0; i < alive.Count; i++)
        {
            var p = alive[i];
            p.Age += dt;
            if (p.Age >= Life)
                continue;
            p.Way.Y -= Gravity * dt;
            p.Place += p.Way * dt;
            alive[kept++] = p;
        }
        alive.RemoveRange(kept, alive.Count - kept);
        Changed();
    }

    void Emit()
    {
        if (alive.Count >= Most)
            return;
        float angle = (90 + Dice.Common.Range(-Spread / 2, Spread / 2)) * MathF.PI / 180;
        var (sin, cos) = MathF.SinCos(angle);
        var place = Node.Rect.At(0.5f, 0.5f);
        if (FollowNode.Live is { } source)
        {
            var p = Node.FromWorld(source.WorldPosition);
            place = new Vector2(p.X, p.Y);
        }
        alive.Add(new Particle { Place = place, Way = new Vector2(cos, sin) * Speed * Dice.Common.Range(0.6f, 1f) });
    }

    /// <summary>Wherever they have flown.</summary>
    internal override Rect Reach(Vector2 size)
    {
        var box = Node.Rect;
        Vector2 min = Vector2.Zero,
            max = size;
        foreach (var p in alive)
        {
            var at = new Vector2(p.Place.X - box.X, box.YMax - p.Place.Y);
            (min, max) = (Vector2.Min(min, at), Vector2.Max(max, at));
        }
        var half = new Vector2(Art is null ? 8 : Art.Size.Length()) * Widest;
        (min, max) = (min - half, max + half);
        return new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }

    /// <summary>The most that a copy grows in its life.</summary>
    float Widest
    {
        get
        {
            float most = 1;
            for (int i = 0; SizeOverLife is { } curve && i <= 8; i++)
                most = Math.Max(most, curve.At(i / 8f));
            return most;
        }
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var box = Node.Rect;
        var image = Art is { IsGone: false } art ? art.Image(1) : null;
        var tint = Tint * GroupTint;
        foreach (var p in alive)
        {
            float t = p.Age / Life,
                grow = SizeOverLife?.At(t) ?? 1;
            var colour = Colour.Mix(From, To, t) * tint;
            float x = p.Place.X - box.X,
                y = box.YMax - p.Place.Y;
            if (image is null)
            {
                paint.Color = colour;
                c.DrawCircle(x, y, 4 * grow, paint);
                continue;
            }
            var half = Art!.Size * grow / 2;
            paint.Color = SKColors.White;
            paint.ColorFilter = Filters.Tint(colour);
            c.DrawImage(
                image,
                new SKRect(x - half.X, y - half.Y, x + half.X, y + half.Y),
                new SKSamplingOptions(SKFilterMode.Linear),
                paint
            );
        }
    }

    internal override void Render(SKCanvas c, Vector2 size, SKPaint paint, Colour tint) => Paint(c, size, paint);

    struct Particle
    {
        public Vector2 Place,
            Way;
        public float Age;
    }
}
