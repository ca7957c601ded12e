using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;

namespace Tarnhook.Ui.Shared;

/// <summary>Gives a price the wallet that it is compared with.</summary>
public sealed class PriceContext : TarnhookContext;

/// <summary>Shows one price and whether the player can pay it, as both change.</summary>
public sealed class PriceController : BaseViewModelController<PriceView, PriceModel, PriceViewModel, PriceContext>
{
    const string stringFormat = "{0}/{1}";
    const int ImportantDigits = 3;

    /// <summary>Up to here everybody reads what he pays to the last coin.</summary>
    const int MostInFull = 999_999;

    ResourcesModel? resourcesModel;
    bool roundAmount;
    bool showResourceAmount;
    bool skipPlayerAmount;

    public PriceController WithRoundedAmount(bool round)
    {
        roundAmount = round;
        return this;
    }

    /// <summary>Shows what the player has beside what is asked.</summary>
    public PriceController WithResourceAmount(bool show)
    {
        showResourceAmount = show;
        return this;
    }

    /// <summary>Shows only what the player has.</summary>
    public PriceController WithOnlyResourceAmount(bool only)
    {
        skipPlayerAmount = showResourceAmount = only;
        return this;
    }

    public bool IsPriceAffordable() =>
        Model is not null && resourcesModel is not null && Model.IsPriceAffordable(resourcesModel);

    public override void Setup(PriceModel model)
    {
        resourcesModel = Context.Game.PlayerManager.Player.Resources;
        base.Setup(model);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnPriceUpdated);
        ModelObserver.Observe(resourcesModel, OnResourcesUpdated);
        // The store names it later, and in the player's own currency.
        if (Model.InAppPriceModel is { } money)
            ModelObserver.Observe(money, OnPriceUpdated);
    }

    void OnPriceUpdated()
    {
        if (!Model.IsInApp || Model.IsPricePointInGamePrice)
            UpdateResource();
        else
            UpdateInApp();
    }

    void OnResourcesUpdated()
    {
        if (Model.IsValid)
            UpdateResource();
    }

    void UpdateInApp()
    {
        ViewModel.Amount.Value = Model.InAppPriceModel!.LocalizedPrice;
        ViewModel.IsInApp.Value = true;
        // The wallet has no say in it, whatever it said of the price before.
        ViewModel.EnoughResourcesState.Value = TarnhookStateSwitch.On;
        ViewModel.VipPoints.Value = Model.InAppPriceModel.VipPoints;
        ViewModel.IsFree.Value = false;
    }

    void UpdateResource()
    {
        if (!Model.IsValid)
            return;
        var text = FormattedAmount();
        if (Model.InAppPriceModel is { ShowBothInAppAndAltInGamePrices: true } inApp)
            text = inApp.GetBothPricesString(text);
        ViewModel.Amount.Value = text;
        (ViewModel.IsInApp.Value, ViewModel.VipPoints.Value) = (false, 0);
        if (ViewModel.Id.Value != Model.ResourceId)
            ViewModel.Icon.Value = LiveContent.GetResourcePackElement(Model.ResourceId!)?.SmallIcon?.ToDefaultEntry();
        ViewModel.Id.Value = Model.ResourceId;
        ViewModel.EnoughResourcesState.Value = TarnhookStateSwitch.Get(IsPriceAffordable());
        ViewModel.IsFree.Value = Model.Amount == 0;
    }

    string FormattedAmount()
    {
        if (Model.Amount == 0)
            return Phrasel.GetPhrasel("forFree");
        if (!showResourceAmount)
            return Number(Model.Amount);
        var owned = Number(resourcesModel?.GetResource(Model.ResourceId!)?.Amount ?? 0);
        return skipPlayerAmount ? owned : string.Format(stringFormat, owned, Number(Model.Amount));
    }

    string Number(int n) =>
        n > MostInFull && (roundAmount || View is { RoundAmount: true })
            ? TextFormatUtils.GetRoundedFormat(n, ImportantDigits)
            : n.ToString("N0", CultureInfo.CurrentCulture);
}
