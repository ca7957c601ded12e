using Tarnhook.Content;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.BattlePass;

/// <summary>What each window has that explains a kind of pass.</summary>
public abstract class PassInfoView : TkMainUpdatableView<BattlePassModel>
{
    public required TkButton okButton;
}

/// <inheritdoc cref="PassInfoView"/>
public abstract class PassInfoController<TView> : BaseMainController<TView, BattlePassModel, TarnhookContext>
    where TView : PassInfoView
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.okButton.OnClick, Context.GoBackToPreviousState);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        if (Model.AutoShowInfoWindow)
            Context.Game.BattlePassManager.NotifyInfoWindowShown(Model);
    }
}

/// <summary>What each window has that sells the gold of a pass.</summary>
public abstract class GoldPassView : TkMainView<BattlePassModel>
{
    public required Label titleText;
    public required Label descriptionText;
    public required TkButton buyButton;
    public required PriceView priceView;
}

/// <summary>Sells it once, and is gone when it is the player's or over.</summary>
public abstract class GoldPassController<TView> : BaseMainController<TView, BattlePassModel, TarnhookContext>
    where TView : GoldPassView
{
    readonly PriceController price = new();

    /// <summary>The server tells of the purchase more than once.</summary>
    bool isClosing;

    BattlePassManager Passes => Context.Game.BattlePassManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (Model.GetPriceModel() is { } model)
            SetupChild(price, View.priceView, model);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.buyButton.OnClick,
            () => Passes.BuyGoldPass(Model, PurchaseSourceType.BATTLE_PASS)
        );
        Dispatcher.RegisterEvent(Passes.PassEnded, CloseWhenDone);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, CloseWhenDone);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        if (Model.AutoShowGoldPassWindow)
            Passes.NotifyGoldPassWindowShown(Model);
        CloseWhenDone();
    }

    void CloseWhenDone()
    {
        var isDone = Model.IsPremiumUnlocked || Passes.HasGivenWayToOthers(Model);
        if (!isDone || isClosing || Status != Status.Active)
            return;
        isClosing = true;
        // Wherever he has bought it, as in the shop.
        if (Model.AutoShowPremiumBoughtWindow)
            Context.ChangeState<BattlePassPremiumBoughtWindowState, BattlePassModel>(Model, ChangeStateFlag.Replace);
        else
            Context.GoBackToPreviousState();
    }
}
