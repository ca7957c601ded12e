using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>Where the player is, and how many of its species he knows.</summary>
public sealed class FisheryTitle : BaseElement<FisheryModel>
{
    public required Label nameText;
    public required Localizer speciesText;

    /// <summary>Leads to the other waters.</summary>
    public required TkButton button;

    /// <summary>All of it; it makes way for the money where the window is narrow.</summary>
    public required Node all;

    const float Width = 560;

    /// <summary>Between the player and his money, which are not equally wide.</summary>
    const float AsideOfMiddle = -55;

    /// <summary>What those two take at the most, from the edges on.</summary>
    const float PlayerTakes = 444,
        MoneyTakes = 660;

    public static FisheryTitle Build(Node room)
    {
        var ui = room.Child(Top(110).Wide(Width).Along(AsideOfMiddle), "Title");
        return room.Add(
            new FisheryTitle
            {
                all = ui,
                nameText = ui.Text(Top(70), Skin.Text.Title.Edged()),
                speciesText = ui.Text(Top(36).Up(-66), Skin.Text.Value.Sized(30).Edged()).Node.Add(new Localizer()),
                button = ui.Button(Fill, Colour.White with { A = 0 }),
            }
        );
    }

    /// <summary>Whether there is another water to go to.</summary>
    public void ShowWayOut(bool isThere) => button.Node.Active = isThere;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    protected override void WhenResized() => Fit();

    void Fit()
    {
        float middle = Node.Size.X / 2,
            half = Math.Min(Width, nameText.Measure().X) / 2,
            room = middle - (PlayerTakes + MoneyTakes) / 2,
            scale = Math.Clamp(room / half, .6f, 1);
        // On narrow screens a long name is written smaller.
        all.Scale = new(scale, scale, 1);
        half *= scale;
        float place = Math.Max(PlayerTakes + half, Math.Min(middle + AsideOfMiddle, 2 * middle - MoneyTakes - half));
        all.Onward = place - middle;
    }

    void Show()
    {
        nameText.Text = Model.ContentItem.Name ?? "";
        speciesText.SetText("mainScreen.species", Model.CaughtFishCount, Model.ContentItem.Fish.Count);
        Fit();
    }
}
