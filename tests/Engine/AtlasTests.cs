namespace Tarnhook.Engine.Tests;

public class AtlasTests
{
    [Fact]
    public void A_page_grows_until_all_have_room()
    {
        var atlas = new AtlasBuilder();
        string[] owners = ["a", "b", "c"];
        foreach (string owner in owners)
            atlas.AddSource(owner, 200, 200, 2);
        Assert.True(atlas.Build());
        Assert.Equal([512], atlas.Pages);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void Padding_counts_for_the_largest(int padding, bool fits)
    {
        var atlas = new AtlasBuilder();
        atlas.AddSource("wide", 2048, 10, padding);
        Assert.Equal(fits, atlas.Build());
    }

    [Fact]
    public void Pictures_lie_on_their_pages_and_never_on_each_other()
    {
        var atlas = new AtlasBuilder(32, 128);
        var dice = new Random(3);
        object[] owners = [.. Enumerable.Range(0, 120).Select(_ => new object())];
        foreach (object owner in owners)
            atlas.AddSource(owner, dice.Next(1, 60), dice.Next(1, 60), dice.Next(3));
        Assert.True(atlas.Build());
        Assert.True(atlas.Pages.Count > 1);

        var taken = new HashSet<(int, int, int)>();
        foreach (var source in owners.Select(owner => atlas.GetSource(owner)!))
            for (int x = -source.Padding; x < source.Width + source.Padding; x++)
            for (int y = -source.Padding; y < source.Height + source.Padding; y++)
            {
                var pixel = (source.Page, X: source.Node!.XPadded + x, Y: source.Node.YPadded + y);
                Assert.InRange(pixel.X, 0, atlas.Pages[source.Page] - 1);
                Assert.InRange(pixel.Y, 0, atlas.Pages[source.Page] - 1);
                Assert.True(taken.Add(pixel));
            }
    }

    [Fact]
    public void A_copied_font_can_be_drawn_otherwise()
    {
        using var letters = Art.FromPixels(1, 1, new byte[4]);
        var shared = new FontInfo.Material(letters);
        var font = new FontInfo(
            [new("", letters)],
            [],
            [new('a', default, default, 5, shared), new('b', default, default, 6, shared)],
            [new('a', 'b', -1), new('a', 'b', 3), new('a', 'c', 2)]
        );
        var copy = font.Clone();
        copy.Shader = PaintEffect.Blend(SkiaSharp.SKBlendMode.Plus);
        Assert.Null(font.Glyphs['a'].Material.Shader);
        Assert.NotNull(copy.Glyphs['a'].Material.Shader);
        Assert.Same(copy.Glyphs['a'].Material, copy.Glyphs['b'].Material);
        Assert.Equal((-1, 2, 0), (copy.GetKerning('a', 'b'), copy.GetKerning('a', 'c'), copy.GetKerning('b', 'a')));
    }
}
