using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>The sign of a fish that looks unlike the others of its kind.</summary>
public sealed class FishVariantBadgeModel : UpdatableModel
{
    public bool HasBadge { get; set; }
    public ILoadEntry? BadgeImage { get; set; }

    public void Update(ILoadEntry? badgeImage, bool hasBadge)
    {
        (BadgeImage, HasBadge) = (badgeImage, hasBadge);
        NotifyChanged();
    }
}

/// <inheritdoc cref="FishVariantBadgeModel"/>
public sealed class FishVariantBadgeElement : BaseElement<FishVariantBadgeModel>
{
    [States("on", "off")]
    public required TarnhookStateSwitch enableStateSwitch;
    public required LoadableImage badgeImage;

    public static readonly Template<FishVariantBadgeElement> Element = new(
        "shared/fish-variant",
        ui =>
        {
            ui.Place(Centre(64, 64));
            var image = ui.Image(Fill);
            return new() { badgeImage = image, enableStateSwitch = ui.Switch("on", "off").Show(image, "on") };
        }
    );

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
            {
                enableStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.HasBadge));
                badgeImage.Setup(Model.BadgeImage);
            }
        );
    }
}
