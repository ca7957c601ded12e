/*
 * Builds the head of a popup and fills it from a rod. Build lays out the picture and the line with
 * water and stars, and borrows the popup's own title for the name, so Show changes that title.
 * Show can be called again for another rod, as it sets each part anew.
 */
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>The head of a popup about one rod: the whole rod on its wall, its name, stars and water.</summary>
public sealed class RodOnShow : Component
{
    public required LoadableImage Picture { get; init; }
    public required Label Name { get; init; }
    public required Label Water { get; init; }
    public required List<Picture> Stars { get; init; }

    public void Show(RodModel rod)
    {
        Picture.Setup(rod.Picture?.ToDefaultEntry());
        Name.Text = Phrasel.GetPhrasel(rod.TranslationId);
        // A rod without a water gets an empty text, so that the water of the rod shown before does
        // not stay.
        Water.Text = rod.Fishery is { } water ? Phrasel.GetPhrasel(water.NoNumberTranslationId) : "";
        // Level 3 lights the stars 0, 1 and 2 and hides the rest; a level above their number
        // lights all there are.
        foreach (var (i, star) in Stars.Index())
            star.Node.Active = i < rod.Level;
    }

    /// <summary>350 high, title and all.</summary>
    public static RodOnShow Build(PopupPanel popup)
    {
        var line = popup.Child(Top(44).Inset(40, 104, 40, 0), "Line");
        line.Add(
            new HorizontalGroup
            {
                Spacing = 6,
                Align = new(.5f, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        // Put in before the stars, as the group sets out its children in the order they were
        // added.
        var water = line.Text(Fill, Skin.Text.Value.Sized(31).Edged());
        water.Node.Add(new LayoutItem { Min = new(0, 44) });
        var rod = popup.Image(Top(200).Wide(910).Up(-158));
        rod.Get<Picture>()!.Effect = PaintEffect.Raised;
        return popup.Node.Add(
            new RodOnShow
            {
                Picture = rod,
                Name = popup.Title,
                Water = water,
                Stars = RodAtLength.StarsIn(line, 34),
            }
        );
    }
}
