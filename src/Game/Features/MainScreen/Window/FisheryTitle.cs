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

    public static FisheryTitle Build(Node ui) =>
        ui.Add(
            new FisheryTitle
            {
                nameText = ui.Text(Top(60), Skin.Text.Title.Sized(46).Edged()),
                speciesText = ui.Text(Top(36).Up(-52), Skin.Text.Value.Sized(26).Edged().In(Colour.Hex("#FFE7B0")))
                    .Node.Add(new Localizer()),
            }
        );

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
