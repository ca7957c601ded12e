using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Features.Village;

/// <summary>Somebody who walks to and fro in front of the houses, and stops now and then.</summary>
sealed class Villager : Visual
{
    /// <summary>A step in the painted sheet; each row is somebody else.</summary>
    const int Wide = 64,
        High = 84,
        Steps = 4;

    /// <summary>Seconds that he walks, and then rests.</summary>
    const float Walk = 17,
        Rest = 5;

    /// <summary>Units that a step takes him.</summary>
    const float Stride = 13;

    static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);

    readonly int row;
    readonly float from,
        way,
        speed;
    Art? sheet;
    int step;
    bool leftwards;

    /// <param name="row">Who it is.</param>
    /// <param name="from">The end of his way that is nearer to the left.</param>
    Villager(int row, float from, float way, float speed)
    {
        (this.row, this.from, this.way, this.speed) = (row, from, way, speed);
        CatchesPointer = false;
    }

    /// <summary>All of them, on a way of this length.</summary>
    /// <param name="foot">How far the way lies below the upper edge.</param>
    /// <returns>Who comes first, first: the village begins with one.</returns>
    public static List<Node> Settle(Node street, float foot, float length)
    {
        const int People = 5;
        List<Node> all = [];
        for (int row = 0; row <= People; row++)
        {
            // The dog keeps to the boy.
            int who = row == People ? 2 : row;
            float way = length * (.34f + who * .06f),
                from = (length - way) * (who * 2 % People) / (People - 1f);
            var place = street.Child(At.Spot(0, 1, Wide, High), "Villager");
            place.Add(
                new Villager(row, from + (row == People ? 34 : 0), way, 30 + who * 5) { Foot = foot + who % 3 * 3 }
            );
            all.Add(place);
        }
        return all;
    }

    float Foot { get; init; }

    protected override void WhenBuilt() => MainThread.Forget(Load());

    async Task Load()
    {
        var art = await AssetFiles.LoadAsync<Art>("village/folk");
        if (art is null)
            return;
        if (IsDestroyed)
            AssetFiles.Release(art);
        else
            sheet = art;
        Changed();
    }

    protected override void WhenFreed()
    {
        if (sheet is not null)
            AssetFiles.Release(sheet);
    }

    protected override void EachFrame()
    {
        float time = Clock.Now + row * 7,
            rest = time % (Walk + Rest),
            gone = speed * (MathF.Floor(time / (Walk + Rest)) * Walk + MathF.Min(rest, Walk)),
            along = gone % (2 * way);
        bool back = along > way;
        int now = rest < Walk ? (int)(gone / Stride) % Steps : 0;
        Node.AnchoredPosition = new(MathF.Round(from + (back ? 2 * way - along : along)), -(Foot - High / 2f));
        if (now == step && back == leftwards)
            return;
        (step, leftwards) = (now, back);
        Changed();
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        if (sheet is null)
            return;
        if (leftwards)
            c.Scale(-1, 1, size.X / 2, 0);
        c.DrawImage(
            sheet.Pixels,
            SKRect.Create(step * Wide, row * High, Wide, High),
            SKRect.Create(size.X, size.Y),
            Smooth,
            paint
        );
    }
}
