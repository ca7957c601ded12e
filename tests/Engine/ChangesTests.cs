using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;
using static Tarnhook.Engine.At;

namespace Tarnhook.Engine.Tests;

/// <summary>Shows lists in memory.</summary>
sealed class MemoryPresenter(int width, int height) : Presenter
{
    readonly CpuPainter painter = new(3);
    readonly nint pixels = Marshal.AllocHGlobal(width * height * 4);

    /// <summary>How many tiles the last list has cost.</summary>
    public int Painted { get; private set; }

    public void Next(bool anew = false)
    {
        Painted = 0;
        Show(FrameLoop.Shown, anew);
    }

    public unsafe ReadOnlySpan<uint> Pixels => new((void*)pixels, width * height);

    protected override void Begin(Recording painting, Tiles stale)
    {
        Painted = stale.Count;
        painter.Begin(painting, stale, pixels, width, height, width * 4);
        painter.End();
    }

    public override void Dispose()
    {
        painter.Dispose();
        base.Dispose();
        Marshal.FreeHGlobal(pixels);
    }
}

public class ChangesTests
{
    const int Width = 320,
        Height = 240;

    [Fact]
    public void Painting_only_what_changed_gives_the_same_picture_as_painting_all()
    {
        // Pixels that were kept are rounded in other steps.
        StillLayer.Showing = double.MaxValue;
        using var host = new Headless(Width, Height);
        using var changed = new MemoryPresenter(Width, Height);
        using var whole = new MemoryPresenter(Width, Height);
        var random = new Random(5);
        var back = Root(0);
        var front = Root(1);
        var clip = front.Clip(Centre(150, 100));
        clip.Radius = 20;
        List<Node> nodes = [back.Node, front.Node, clip.Node];
        for (int i = 0; i < 12; i++)
            Grow(nodes, random);

        for (int round = 0; round < 400; round++)
        {
            string did = Change(nodes, random);
            host.Run();
            changed.Next();
            whole.Next(anew: true);
            int same = changed.Pixels.CommonPrefixLength(whole.Pixels);
            if (same < Width * Height)
                Assert.Fail($"After '{did}' in round {round} the pixel at {same % Width}, {same / Width} is stale.");
        }
    }

    /// <summary>Pixels are kept of everything, however soon it is painted.</summary>
    public ChangesTests() => StillLayer.Showing = 0;

    [Fact]
    public void What_stands_still_above_something_that_moves_looks_as_if_it_were_painted_each_time()
    {
        using var host = new Headless(Width, Height);
        using var shown = new MemoryPresenter(Width, Height);
        using var surface = SKSurface.Create(new SKImageInfo(Width, Height, SKColorType.Bgra8888, SKAlphaType.Opaque));
        var random = new Random(3);
        var runner = Root(-1).Box(Spot(0, .5f, 60, Height), new Colour(.2f, .9f, .4f));
        var front = Root(1);
        List<Node> nodes = [Root(0).Node, front.Node, front.Clip(Centre(150, 100)).Node];
        for (int i = 0; i < 25; i++)
            Grow(nodes, random);

        string did = "nothing";
        for (int frame = 0; frame < 900; frame++)
        {
            runner.Node.Position = new(frame * 7 % Width, runner.Node.Position.Y, 0);
            // Now and then for long enough that pixels are kept.
            if (frame % 90 is 0 or 1 or 40)
                did = Change(nodes, random);
            host.Run();
            shown.Next();
            Assert.True(Differences() == 0, $"After '{did}' in frame {frame} {Differences()} pixels are wrong.");
        }

        // To paint over one another in other steps rounds a little differently.
        int Differences()
        {
            for (int top = 0; top < Height; top += Tiles.Height)
            {
                surface.Canvas.Save();
                surface.Canvas.ClipRect(new(0, top, Width, top + Tiles.Height));
                surface.Canvas.Clear(SKColors.Black);
                new Painter().Paint(surface.Canvas, FrameLoop.Shown);
                surface.Canvas.Restore();
            }
            var painted = MemoryMarshal.AsBytes(shown.Pixels);
            var whole = surface.PeekPixels().GetPixelSpan();
            int wrong = 0;
            for (int i = 0; i < whole.Length; i++)
                if (i % 4 != 3 && Math.Abs(painted[i] - whole[i]) > 3)
                    wrong++;
            return wrong;
        }
    }

    [Fact]
    public void What_stands_still_above_something_that_moves_is_painted_once()
    {
        using var host = new Headless(Width, Height);
        using var shown = new MemoryPresenter(Width, Height);
        var runner = Root(0).Box(Spot(0, .5f, 60, Height), Colour.White);
        var front = Root(1);
        var faces = Enumerable
            .Range(0, 10)
            .Select(i => front.Child(Spot(i / 9f, .5f, 20, 90)).Add(new Counted()))
            .ToList();
        for (int frame = 0; frame < 60; frame++)
            Move();
        int before = faces.Sum(face => face.Times);
        for (int frame = 0; frame < 60; frame++)
            Move();
        Assert.Equal(before, faces.Sum(face => face.Times));

        // Where nothing below is seen, nothing is painted at all.
        front.Child(Fill).Add(new Box()).Node.SiblingIndex = 0;
        for (int frame = 0; frame < 90; frame++)
            Move();
        Assert.Equal(0, shown.Painted);

        void Move()
        {
            runner.Node.Position += new Vector3(runner.Node.Position.X > 50 ? -50 : 4, 0, 0);
            host.Run();
            shown.Next();
        }
    }

    static Canvas Root(int order)
    {
        var canvas = SceneTree.Top.Child().Add(new Canvas { Order = order });
        return canvas;
    }

    static void Grow(List<Node> nodes, Random random)
    {
        var parent = nodes[random.Next(nodes.Count)];
        var at = Spot(random.NextSingle(), random.NextSingle(), random.Next(10, 90), random.Next(10, 60));
        Colour colour = new(random.NextSingle(), random.NextSingle(), random.NextSingle(), random.NextSingle());
        Component part = random.Next(4) switch
        {
            0 => parent.Text(at, new TextStyle { Size = 20, Outline = 2 }, "Perch"),
            1 => parent.Group(at).Box(Fill.Inset(3, 3, 3, 3), colour),
            2 => parent
                .Child(at)
                .Add(
                    new Box
                    {
                        Tint = default,
                        Border = 3,
                        Radius = 9,
                    }
                ),
            _ => parent.Box(at, colour),
        };
        nodes.Add(part.Node);
    }

    static string Change(List<Node> nodes, Random random)
    {
        nodes.RemoveAll(n => n.IsDestroyed);
        var node = nodes[random.Next(3, nodes.Count)];
        switch (random.Next(12))
        {
            case 0:
                Grow(nodes, random);
                return "new";
            case 1 when nodes.Count > 8:
                node.DestroyNow();
                return "destroyed";
            case 2:
                node.SiblingIndex = random.Next(6);
                return "other order";
            case 3:
                node.Euler = new Vector3(0, 0, random.Next(360));
                return "turned";
            case 4:
                node.Active = !node.Active;
                return "switched";
            case 5:
                nodes[random.Next(2)].Get<Canvas>()!.Order = random.Next(5);
                return "canvas order";
            case 6 when node.Above<CanvasGroup>() is { } group:
                group.Alpha = random.Next(3) / 2f;
                group.Tint = new Colour(1, random.Next(3) / 2f, 1);
                return "colour of a group";
            case 7:
                nodes[2].SetSize(random.Next(50, 200), null);
                return "clip";
            case 8 when node.Get<Label>() is { } label:
                label.Text = random.Next(1000).ToString();
                return "text";
            case 9 when node.Get<Box>() is { } box:
                box.Radius = random.Next(20);
                return "radius";
            case 10:
                return "nothing";
            default:
                node.Position += new Vector3(random.Next(-9, 9) / 2f, random.Next(-9, 9), 0);
                return "moved";
        }
    }

    [Fact]
    public void Only_what_changed_is_painted()
    {
        using var host = new Headless(Width, Height);
        using var shown = new MemoryPresenter(Width, Height);
        var canvas = Root(0);
        canvas.Box(Fill, Colour.White);
        var small = canvas.Box(Spot(0, 0, 10, 10), new Colour(1, 0, 0));
        var far = canvas.Box(Spot(1, 1, 10, 10), new Colour(1, 0, 0));
        host.Run();
        shown.Next();
        Assert.Equal(4, shown.Painted);

        small.Tint = far.Tint = new Colour(0, 1, 0);
        host.Run();
        shown.Next();
        Assert.Equal(2, shown.Painted);

        host.Run();
        shown.Next();
        Assert.Equal(0, shown.Painted);
        Assert.Equal(0xFF00FF00, shown.Pixels[Width - 1]);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Groups_colour_what_lies_below_them(bool keep)
    {
        using var host = new Headless(Width, Height);
        using var shown = new MemoryPresenter(Width, Height);
        var upper = Root(0).Group(Fill);
        var lower = upper.Group(Fill);
        var box = lower.Box(Fill, new Colour(1, 1, .2f));
        (box.Border, box.BorderColour, box.Keep) = (4, Colour.White, keep);
        upper.Tint = new Colour(1, .4f, 1);
        lower.Tint = new Colour(.6f, 1, 1);
        host.Run();
        shown.Next();
        // Alpha, red, green, blue.
        Assert.Equal((0xFF9966FF, 0xFF996633), (shown.Pixels[Width + 1], shown.Pixels[Width * Height / 2 + Width / 2]));
        lower.IgnoreParents = true;
        host.Run();
        shown.Next();
        Assert.Equal(0xFF99FF33, shown.Pixels[Width * Height / 2 + Width / 2]);
    }

    [Fact]
    public void What_is_kept_looks_as_it_did_when_it_was_painted()
    {
        using var host = new Headless(Width, Height);
        using var shown = new MemoryPresenter(Width, Height);
        var group = Root(0).Group(Fill);
        var face = group.Box(Centre(120, 80).Up(.4f), new Colour(1, .5f, .2f, .7f));
        (face.Border, face.BorderColour, face.Radius, face.Keep) = (6, Colour.White, 12, true);
        group.Alpha = .6f;
        host.Run();
        shown.Next(anew: true);
        var painted = shown.Pixels.ToArray();

        shown.Next(anew: true);
        host.Run();
        Assert.True(SpinWait.SpinUntil(() => face.Kept!.IsReady, 60_000));
        shown.Next(anew: true);
        Assert.Equal(painted, shown.Pixels.ToArray());
    }

    [Fact]
    public void What_is_kept_and_grows_out_of_a_point_has_its_own_shape_at_once()
    {
        using var host = new Headless(Width, Height);
        using var shown = new MemoryPresenter(Width, Height);
        var face = Root(0).Box(Centre(120, 80), Colour.White);
        (face.Radius, face.Keep) = (40, true);
        for (int frame = 0; frame <= 20; frame++)
        {
            face.Node.Scale = new(frame < 20 ? .001f : 1);
            host.Run();
            shown.Next(anew: true);
            Thread.Sleep(10);
        }
        var (left, top) = (Width / 2 - 60, Height / 2 - 40);
        Assert.Equal(shown.Pixels[0], shown.Pixels[(top + 2) * Width + left + 2]);
        Assert.NotEqual(shown.Pixels[0], shown.Pixels[Height / 2 * Width + Width / 2]);
    }

    [Fact]
    public void What_is_kept_is_not_painted_anew_as_long_as_it_grows()
    {
        using var host = new Headless(Width, Height);
        using var shown = new MemoryPresenter(Width, Height);
        var face = Root(0).Child(Centre(120, 80)).Add(new Counted { Keep = true });
        for (int step = 0; step < 10; step++)
            Show(.5f + .05f * step);
        Assert.InRange(face.Times, 1, 3);
        // In its own size it is sharp, as soon as a painter has had time for it, and is then left alone.
        for (int frame = 0; frame < 3000 && face.Kept!.IsRough; frame++)
            Show(.95f);
        Assert.False(face.Kept!.IsRough);
        int before = face.Times;
        for (int frame = 0; frame < 30; frame++)
            Show(.95f);
        // One may have been under way.
        Assert.InRange(face.Times, before, before + 1);

        void Show(float scale)
        {
            face.Node.Scale = new(scale);
            host.Run();
            shown.Next();
            Thread.Sleep(20);
        }
    }

    [Fact]
    public void What_is_kept_is_not_painted_anew_as_long_as_it_turns()
    {
        using var host = new Headless(Width, Height);
        using var shown = new MemoryPresenter(Width, Height);
        var face = Root(0).Child(Centre(120, 80)).Add(new Counted { Keep = true });
        face.Node.Scale = new(1.36f);
        for (int frame = 0; frame < 60; frame++)
        {
            face.Node.Euler = new(0, 0, .37f * frame);
            host.Run();
            shown.Next();
            Thread.Sleep(5);
        }
        Assert.InRange(face.Times, 1, 3);
        Assert.False(face.Kept!.IsRough);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_is_seen_in_another_tree_has_its_size_there(bool keep)
    {
        using var host = new Headless(Width, Height);
        using var shown = new MemoryPresenter(Width, Height);
        var source = new Node("Source");
        source.Place(Centre(100, 100));
        source.Box(Fill, Colour.White).Keep = keep;
        var live = Root(0).Child(Spot(0, 1, 100, 100).Turn(0, 1)).Add(new LiveArt { Source = source });
        live.Node.Scale = new(2, 2, 1);
        // Once painted, and once as pixels.
        for (int frame = 0; frame < 3; frame++)
        {
            host.Run();
            shown.Next(anew: true);
            Assert.Equal((0xFFFFFFFF, 0xFF000000), (shown.Pixels[190 * Width + 190], shown.Pixels[210 * Width + 210]));
            Thread.Sleep(20);
        }
        source.DestroyNow();
    }

    [Fact]
    public void Something_thin_that_moves_leaves_nothing_behind_though_little_is_painted()
    {
        const int Wide = 5 * Tiles.Width,
            High = 5 * Tiles.Height;
        using var host = new Headless(Wide, High);
        using var shown = new MemoryPresenter(Wide, High);
        using var whole = new MemoryPresenter(Wide, High);
        var stick = Root(0).Child(Fill).Add(new Stick());
        for (int frame = 0; frame < 6; frame++)
        {
            stick.Length = High * (6 - frame) / 6f;
            host.Run();
            shown.Next();
            whole.Next(anew: true);
            Assert.Equal(whole.Pixels.ToArray(), shown.Pixels.ToArray());
            Assert.True(frame == 0 || shown.Painted <= 13, $"{shown.Painted} tiles");
        }
    }

    [Fact]
    public void A_list_fades_only_where_it_goes_on()
    {
        using var host = new Headless(Width, Height);
        using var shown = new MemoryPresenter(Width, Height);
        var scroll = Root(0).Scroll(Fill);
        scroll.Content.SetSize(null, 3 * Height);
        scroll.Content.Box(Fill, Colour.White);

        Assert.Equal((255, 255, 0), Ends());
        scroll.Normalized = new(0, .5f);
        Assert.Equal((0, 255, 0), Ends());
        scroll.Normalized = default;
        Assert.Equal((0, 255, 255), Ends());

        (int First, int Middle, int Last) Ends()
        {
            for (int frame = 0; frame < 2; frame++)
            {
                host.Run();
                shown.Next();
            }
            return (Brightness(0), Brightness(Height / 2), Brightness(Height - 1));
        }

        // Nearly none is none.
        int Brightness(int row) => (int)(shown.Pixels[row * Width + Width / 2] & 0xFF) is > 8 and var light ? light : 0;
    }

    sealed class Counted : Visual
    {
        public int Times { get; private set; }

        protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
        {
            Times++;
            c.DrawOval(size.X / 2, size.Y / 2, size.X / 2, size.Y / 2, paint);
        }
    }

    /// <summary>From one corner towards the other.</summary>
    sealed class Stick : Visual
    {
        public float Length
        {
            get;
            set
            {
                field = value;
                Pieces =
                [
                    .. Enumerable
                        .Range(0, 6)
                        .Select(i => new Rect(i * value / 3 - 4, i * value / 6 - 4, value / 3 + 8, value / 6 + 8)),
                ];
                Changed();
            }
        }

        protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
        {
            (paint.Color, paint.StrokeWidth) = (SKColors.White, 3);
            c.DrawLine(0, 0, 2 * Length, Length, paint);
        }
    }
}
