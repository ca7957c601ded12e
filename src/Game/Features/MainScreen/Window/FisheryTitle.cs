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
    public required Node map;

    /// <summary>Leads to the other waters.</summary>
    public required TkButton button;

    public static FisheryTitle Build(Node ui)
    {
        var line = ui.Child(Top(60), "Line");
        line.Add(
            new HorizontalGroup
            {
                Spacing = 14,
                Align = new(.5f, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        var map = line.Icon(Fill, "map").Node;
        map.Add(new LayoutItem { Min = new(48, 48), Preferred = new(48, 48) });
        return ui.Add(
            new FisheryTitle
            {
                map = map,
                nameText = line.Text(Fill, Skin.Text.Title.Sized(46).Edged()),
                speciesText = ui.Text(Top(36).Up(-52), Skin.Text.Value.Sized(26).Edged().In(Colour.Hex("#FFE7B0")))
                    .Node.Add(new Localizer()),
                button = ui.Button(Fill, Colour.White with { A = 0 }),
            }
        );
    }

    /// <summary>Whether there is another water to go to.</summary>
    public void ShowWayOut(bool isThere) => map.Active = button.Node.Active = isThere;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        nameText.Text = Model.ContentItem.Name ?? "";
        speciesText.SetText("mainScreen.species", Model.CaughtFish.Count, Model.ContentItem.Fish.Count);
    }
}
