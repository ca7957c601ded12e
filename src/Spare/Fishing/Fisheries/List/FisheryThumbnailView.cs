using Tarnhook.Assets;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>A fishery with a level, as a small picture.</summary>
public sealed class FisheryThumbnailPreviewElement : BaseElement<FisheryLevelThumbnailModel>
{
    public required LoadableImage fisheryImage;
    public required Label starsText;
    public required TkButton button;

    public OrderedDelegate Clicked { get; } = new();

    public static readonly Template<FisheryThumbnailPreviewElement> Small = new(
        "fisheries/preview",
        ui =>
        {
            ui.Place(Centre(150, 110));
            var tile = ui.Tile(Fill, Skin.Tile with { Radius = 20 });
            var view = tile.Clip(Fill.Inset(4, 4, 4, 4));
            view.Radius = 17;
            var picture = view.Image(Fill);
            picture.Get<Picture>()!.Mode = PictureMode.Cover;
            tile.Icon(Spot(0, 0, 30, 30).Inset(12, 0, 0, 8), "star");
            return new()
            {
                fisheryImage = picture,
                starsText = tile.Text(Bottom(34).Inset(48, 0, 10, 6), Skin.Text.Value.Sized(28).ToLeft.Edged()),
                button = tile,
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, Clicked.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
            {
                fisheryImage.Setup(Model.Icon?.ToDefaultEntry());
                starsText.Text = $"{Model.FisheryLevel}";
            }
        );
    }
}

/// <inheritdoc cref="FisheryThumbnailPreviewElement"/>
public sealed class FisheryLevelThumbnailModel(AssetBundleEntryModel? icon, int level) : UpdatableModel
{
    public int FisheryLevel { get; private set; } = level;
    public AssetBundleEntryModel? Icon { get; private set; } = icon;

    public void Update(AssetBundleEntryModel? icon, int level)
    {
        (Icon, FisheryLevel) = (icon, level);
        NotifyChanged();
    }
}
