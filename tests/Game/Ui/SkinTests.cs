/*
 * Checks that a label takes its colour from the skin variants it was last set up with. Two sets
 * with the same names but different festive colours are given to one SkinTextContent in turn, and
 * each change of skin is read from the label's style.
 */
using Tarnhook.Features.Vanity;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Ui;

public sealed class SkinTests : IDisposable
{
    readonly Headless screen = new();

    public void Dispose() => screen.Dispose();

    static SkinVariants Skin(Colour festive) =>
        new(
            "title",
            new("default", null),
            new Dictionary<string, SkinEntry> { ["lanterns"] = new("lanterns", null) { Color = festive } }
        );

    [Fact]
    public void Words_follow_the_style_of_their_skin_alone()
    {
        Colour red = new(1, 0, 0),
            green = new(0, 1, 0);
        SkinVariants first = Skin(red),
            second = Skin(green);
        var node = SceneTree.Top.Child("Title");
        var text = node.Add(new Label());
        var content = node.Add(new SkinTextContent("title") { Text = text });
        screen.Run();

        content.Setup(first);
        first.ChangeSkin("lanterns");
        Assert.Equal(red, text.Style.Colour);
        content.Setup(second);
        // The second set is still on its default, which has no colour, so the red must not linger.
        Assert.Equal(Colour.White, text.Style.Colour);
        first.ChangeSkin("default");
        // Changing the first set to "lanterns" again would turn the text red if the content still
        // listened to it.
        first.ChangeSkin("lanterns");
        Assert.Equal(Colour.White, text.Style.Colour);
        second.ChangeSkin("lanterns");
        Assert.Equal(green, text.Style.Colour);
    }
}
