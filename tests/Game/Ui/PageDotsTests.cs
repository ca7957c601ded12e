using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Tests.Ui;

public sealed class PageDotsTests : IDisposable
{
    readonly Headless engine = new();

    public void Dispose() => engine.Dispose();

    [Fact]
    public void One_dot_is_lit_and_arrows_tell_of_pages_beyond_also_when_some_have_gone()
    {
        var dots = SceneTree.Top.PageDots(Fill);
        (int Pages, int Current, string Shown)[] steps =
        [
            (3, 1, ".o."),
            (15, 12, "<.........o>"),
            (15, 3, "<o.........>"),
            (15, 2, "<o.........>"),
            (15, 14, "<.........o"),
            (12, 6, "<....o....."),
            (0, 0, ""),
            (4, 3, "...o"),
        ];
        foreach (var (pages, current, shown) in steps)
        {
            dots.Setup(pages, current);
            engine.Run();
            Assert.Equal(shown, Look());
        }

        string Look() =>
            string.Concat(
                dots.Row.Children.Where(each => each.Active)
                    .Select(each =>
                        each == dots.LeftArrow ? '<'
                        : each == dots.RightArrow ? '>'
                        : each.Get<Box>()!.Tint == Skin.Sun ? 'o'
                        : '.'
                    )
            );
    }
}
