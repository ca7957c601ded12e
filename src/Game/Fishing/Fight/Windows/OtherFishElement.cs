using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>A fish that came along on a further hook: its picture, its weight, and whether it is a record.</summary>
public sealed class OtherFishElement : BaseElement<MinigameFishModel>
{
    public required LoadableImage picture;
    public required Label weightText;
    public required Node badge;

    protected override void OnModelChanged(MinigameFishModel? oldModel, MinigameFishModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        picture.Setup(newModel.Fish?.SmallIcon?.ToDefaultEntry());
        weightText.Text = Phrasel.Values.WeightConverter.Convert(newModel.Weight);
        badge.Active = newModel.FishBadges.Exists(each => each != FishBadge.NONE);
    }

    public static readonly Template<OtherFishElement> Chip = new(
        "fight/other-fish",
        ui =>
        {
            ui.Place(Centre(190, 150));
            var plate = ui.Panel(Fill, Skin.Panel with { Radius = 26 });
            return new()
            {
                picture = plate.Image(Fill.Inset(14, 10, 14, 46)),
                weightText = plate.Text(Bottom(42).Inset(8, 0, 8, 0).Up(6), Skin.Text.Value.Sized(30)),
                badge = plate.Medal(Spot(1, 1, 48, 48).Inset(0, -10, -10, 0), "star").Node,
            };
        }
    );
}
