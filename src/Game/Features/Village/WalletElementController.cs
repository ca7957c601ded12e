using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Village;

/// <summary>Keeps one amount of a wallet up to date.</summary>
public class WalletElementController
    : BaseViewModelController<WalletElementView, ResourceModel, WalletElementViewModel, DynamicWalletContext>
{
    public override void Setup(ResourceModel model)
    {
        base.Setup(model);
        if (model is null || ViewModel is null)
            return;
        ViewModel.Icon.Value = LiveContent.GetResourcePackElement(model.Id)?.SmallIcon?.ToDefaultEntry();
        ViewModel.ResourceNameText.Value = Phrasel.GetPhrasel(model.Id.ToLowerInvariant());
        ViewModel.ResourceId.Value = model.Id;
        OnModelUpdated();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdated);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        View.SetupAnimation();
    }

    /// <summary>The text comes first, so that what counts up from the old amount can put that back.</summary>
    protected virtual void OnModelUpdated()
    {
        ViewModel.AmountText.Value = TextFormatUtils.GetWalletFormat(Model.Amount);
        ViewModel.Amount.Value = Model.Amount;
    }

    protected void OpenResourcePopup() => Context.Game.ShopManager.OpenResourcePopup(Model.Id);
}

/// <summary>An amount whose button leads to where more can be had.</summary>
public class SingleWalletElementController : WalletElementController
{
    protected override WalletElementViewModel CreateViewModel()
    {
        var shown = base.CreateViewModel();
        shown.ElementTypeState.Value = WalletElementViewModel.SINGLE_ELEMENT;
        return shown;
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ActionClicked, OpenResourcePopup);
    }
}
