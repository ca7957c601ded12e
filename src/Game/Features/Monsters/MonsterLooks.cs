using SkiaSharp;
using Tarnhook.Content;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Monsters;

/// <summary>How rare a monster is, in a word and a colour.</summary>
static class MonsterLooks
{
    public static (string Key, Colour Colour) Rarity(MonsterContentModel monster, bool isOnPaper = false)
    {
        var rarity = LiveContent.GetFishRarity(monster.Rarity);
        var colour = LiveContent.GetFishRarityColors(rarity.RarityColorsId).FishColor;
        return (
            rarity.RarityNamePhraselId,
            Colour.Mix(colour, isOnPaper ? Skin.Ink : Colour.White, isOnPaper ? .35f : .45f)
        );
    }
}

/// <summary>Monsters stand before the water where they live, and in its light.</summary>
static class MonsterHomes
{
    extension(GroundFace water)
    {
        public void ShowHomeOf(MonsterContentModel monster) =>
            water.Show(LiveContent.GetFishery(monster.FisheryId, canBeNull: true)?.SmallIcon);
    }

    extension(ModelDisplay display)
    {
        /// <param name="picture">As much of it as the player may see.</param>
        public void Show(MonsterContentModel monster, ILoadEntry picture)
        {
            if (LiveContent.GetFishery(monster.FisheryId, canBeNull: true) is { } home)
                display.Ambient = home.AlbumMaterialProperties.MaterialProperties.Ambient;
            MainThread.Forget(display.Show(picture));
        }
    }
}

/// <summary>The lines on the paper: a compass, degrees and some waves, as on an old chart.</summary>
sealed class SeaChart : Visual
{
    static readonly Colour Line = Colour.Hex("#B99A5E66");

    SeaChart()
    {
        CatchesPointer = false;
    }

    public static void Draw(Node paper)
    {
        var chart = paper.Child(At.Fill.Inset(4, 4, 4, 4), "Lines").Add(new SeaChart());
        chart.Node.SiblingIndex = 0;
    }

    protected override void Paint(SKCanvas c, System.Numerics.Vector2 size, SKPaint paint)
    {
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 2;
        paint.Color = Line;
        for (var i = 1; i < 4; i++)
        {
            c.DrawLine(size.X * i / 4, 0, size.X * i / 4, size.Y, paint);
            c.DrawLine(0, size.Y * i / 4, size.X, size.Y * i / 4, paint);
        }
        c.DrawOval(size.X / 2, size.Y * .45f, size.X * .34f, size.X * .34f, paint);
        foreach (var (x, y) in ((float, float)[])[(.72f, .07f), (.1f, .4f), (.58f, .93f)])
            for (var i = 0; i < 3; i++)
                c.DrawArc(
                    SKRect.Create(size.X * x + 34 * i, size.Y * y, 34, 18),
                    i % 2 == 0 ? 180 : 0,
                    180,
                    false,
                    paint
                );
    }
}
