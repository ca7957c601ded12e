using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Gear;
using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A lure as its whole card.</summary>
public sealed class LureCardPreviewProxyElement : BasePreviewElement<LureModel>
{
    public required LureCardMainView lureCard;

    /// <summary>Without what holds the lure back.</summary>
    public bool usePreviewMode = true;

    /// <summary>As if the player had it.</summary>
    public bool showAsActive = true;

    public static readonly Template<LureCardPreviewProxyElement> Card = new(
        "shared/lure-card-preview",
        ui =>
        {
            ui.Place(Centre(CardParts.Width, CardParts.Height));
            return new() { lureCard = ui.Put(LureCards.Card, Fill) };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(lureCard.OnLureClick, () => PreviewClicked.Invoke(Model));
    }

    protected override void OnModelChanged(LureModel? oldModel, LureModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var shown = new LureCardViewModel { LureModel = newModel };
        shown.ProgressBarCardAmount = shown.FixedAmount(newModel.Amount);
        shown.PreviewModeEnabled.SetDataWithoutNotify(usePreviewMode);
        shown.ForceActive.SetDataWithoutNotify(showAsActive);
        lureCard.ForceSetup(shown);
    }
}

/// <summary>A lure as a small picture in the colour of its rarity.</summary>
public sealed class LureCardThumbnailElement : BaseElement<LureContentModel>
{
    public required LoadableImage icon;
    public required Box frame;

    public static readonly Template<LureCardThumbnailElement> Element = new(
        "shared/lure-thumbnail",
        ui =>
        {
            ui.Place(Centre(96, 96));
            var frame = ui.Box(Fill, Colour.White);
            (frame.Radius, frame.CatchesPointer) = (20, false);
            return new() { frame = frame, icon = frame.Image(Fill.Inset(10, 10, 10, 10)) };
        }
    );

    protected override void OnModelChanged(LureContentModel? oldModel, LureContentModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.FishIcon?.ToDefaultEntry());
        frame.Tint = Skin.Rarity(newModel).Tone.Body;
    }
}

/// <summary>A place in the shop that says so when it has something for nothing.</summary>
public enum FreeLabelPlacement
{
    MAINSCREEN_SHOP_ICON = 0,
    SHOP_TAB_BUTTONS = 1,
    SHOP_PRICE_BUTTONS = 2,
}

/// <summary>The word "free" where the design wants it.</summary>
public sealed class FreeLabelCanvasElement : Component
{
    public static readonly Template<FreeLabelCanvasElement> Element = new(
        "shared/free-label",
        ui =>
        {
            ui.Place(Centre(110, 40));
            ui.Panel(Fill, Skin.Label).Phrase(Fill.Inset(8, 0, 8, 0), Skin.Text.Small, "forFree");
            return new();
        }
    );

    public static bool CheckIfEnabledInLiveContent(FreeLabelPlacement placement) =>
        LiveContent.Settings.FreeLabelFlags.GetValueOrDefault($"{placement}");

    public void ForceSetupWithBool(bool hasFreeItem, FreeLabelPlacement placement) =>
        Node.Active = hasFreeItem && CheckIfEnabledInLiveContent(placement);
}
