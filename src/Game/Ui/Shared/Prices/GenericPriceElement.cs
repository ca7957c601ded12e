using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Localization;

namespace Tarnhook.Ui.Shared;

/// <summary>Shows one price in the look of what is paid with.</summary>
public sealed class GenericPriceElement : BaseElement<PriceElementUpdatableModel>
{
    const string Tag = "Store";

    public required Label amountText;

    [States("SOFT_CURRENCY", "HARD_CURRENCY", "EXPERIENCE", "IN_APP", "FREE", "ENGAGEMENT_CURRENCY")]
    public TarnhookStateSwitch? priceStateSwitch;

    /// <summary>For how many draws the price pays.</summary>
    public Label? redrawsText;
    public string redrawsTextPhraselId = "";
    public LoadableImage? resourceIcon;
    public Sequence? pulseAnimation;

    /// <summary>The key of a text that the amount is put into.</summary>
    public string? TranslationId { get; set; }

    /// <summary>Red: the player has less.</summary>
    public void ShowLack(bool isLacking) => amountText.Tint = isLacking ? Prices.Lacking : Colour.White;

    public string? ResourceId => Model?.SinglePriceContentModel?.ResourceType.Id;

    protected override void OnModelChanged(PriceElementUpdatableModel? oldModel, PriceElementUpdatableModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (newModel.SinglePriceContentModel is { } price)
        {
            if (redrawsText.Live is { } redraws)
                redraws.Text =
                    Phrasel.GetPhrasel(redrawsTextPhraselId) + (price.Redraws >= 2 ? $" ×{price.Redraws}" : "");
            if (price.Price == 0)
                Show("FREE", Phrasel.GetPhrasel("forFree"), null);
            else
                ShowAmount(price, "{0}");
        }
        else if (newModel.UpdatableOfferedModel is { } offer)
            ShowOffer(offer);
        else
            Log.Error(
                "The assigned model does not have setup either SinglePriceContentModel or UpdatableOfferedModel.",
                Tag
            );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        if (Model.UpdatableOfferedModel is { } offer)
            ModelObserver.Observe(Model, () => ShowOffer(offer));
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        Model?.Dispose();
    }

    void ShowOffer(IBaseUpdatableOfferedModel offer)
    {
        if (offer.InAppPrice is not { } price)
            Log.Error(
                $"The assigned UpdatableOfferedModel {offer.GetType().Name} {offer.Id} does not have setup the InAppPrice.",
                Tag
            );
        else if (price.DefaultAltInGamePrice is { } inGame && price.ShowBothInAppAndAltInGamePrices)
            ShowAmount(inGame, price.GetBothPricesString("{0}"));
        else if (price.DefaultAltInGamePrice is { } only && price.UseAltInGamePrice)
            ShowAmount(only, "{0}");
        else
            Show("IN_APP", price.LocalizedPrice, null);
    }

    void ShowAmount(SinglePriceContentModel price, string frame)
    {
        var amount = TranslationId is { Length: > 0 } key
            ? Phrasel.GetPhrasel(key, price.Price)
            : price.Price.ToString("N0", CultureInfo.CurrentCulture);
        var id = price.ResourceType.Id;
        Show(
            id is ResourceTypes.SOFT_CURRENCY or ResourceTypes.HARD_CURRENCY or ResourceTypes.EXPERIENCE
                ? id
                : "ENGAGEMENT_CURRENCY",
            frame.Replace("{0}", amount),
            LiveContent.GetResourcePackElement(id)?.LargeIcon?.ToDefaultEntry() ?? LoadEntry.EmptyLoadEntry
        );
    }

    void Show(string state, string text, ILoadEntry? icon)
    {
        priceStateSwitch.Live?.ChangeState(state);
        amountText.Text = text;
        Prices.PulseIfFree(pulseAnimation, state == "FREE");
        if (resourceIcon.Live is not { } image)
            return;
        image.Node.Active = icon is not null;
        if (icon is not null)
            image.Setup(icon);
    }
}
