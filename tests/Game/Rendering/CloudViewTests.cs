using Tarnhook.Rendering;

namespace Tarnhook.Tests.Rendering;

public sealed class CloudViewTests : IDisposable
{
    const int Length = 60;
    readonly Headless screen = new(Length, 10);

    public void Dispose() => screen.Dispose();

    /// <summary>A strip in which each column has a colour of its own shows whether one is lost, doubled or torn off.</summary>
    [Theory]
    [InlineData(7f)]
    [InlineData(-7f)]
    public void What_leaves_on_one_side_comes_in_on_the_other(float wind)
    {
        byte[] strip = [.. Enumerable.Range(0, Length).SelectMany(x => new byte[] { (byte)(4 * x), 0, 90, 255 })];
        using var art = Art.FromPixels(Length, 1, strip);
        var window = SceneTree.Top.Child(At.Centre(Length, 10), "Sky");
        window.Add(new Canvas());
        window.Child(At.Top(1)).Add(new CloudView(art, wind));
        for (var second = 1; second <= 12; second++)
        {
            screen.Run(60);
            using var seen = OffScreen.Draw(window, Length, 10);
            using var pixels = seen.Pixels.PeekPixels();
            var columns = Enumerable.Range(0, Length).Select(x => pixels.GetPixelColor(x, 0).Red / 4).ToList();
            var first = columns[0];
            Assert.Equal(Enumerable.Range(first, Length).Select(x => x % Length), columns);
            var drifted = ((int)(-wind * second) % Length + Length) % Length;
            Assert.InRange((first - drifted + Length + 1) % Length, 0, 2);
        }
    }
}
