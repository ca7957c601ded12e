using Tarnhook.Content;
using Tarnhook.Features.Vip;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.MainScreen;

/// <summary>The entries that a status bar can carry.</summary>
[Flags]
public enum StatusBarElements
{
    Hc = 1,
    Sc = 2,
    VipStatus = 4,
    XpStatus = 8,
    RankStatus = 16,
    PricePointInGamePrice = 64,
}

/// <summary>The services of a status bar; every window with one has such a context.</summary>
public sealed class StatusBarContext : TarnhookContext;

/// <summary>What the player owns, at a glance. Any window may have one; the entries it lacks stay empty.</summary>
public sealed class StatusBarView : BaseUpdatableView<PlayerModel>
{
    public SingleResourceView? HcView { get; init; }
    public SingleResourceView? ScView { get; init; }
    public XpStatusView? XpStatusView { get; init; }
    public VipStatusView? VipStatusView { get; init; }
    public RankStatusView? RankStatusView { get; init; }

    /// <summary>The currency of an event that prices may be paid in; gone while there is none.</summary>
    public SingleResourceView? PricePointInGamePriceView { get; init; }

    public StatusBarElements ActiveElements =>
        (HcView is null ? 0 : StatusBarElements.Hc)
        | (ScView is null ? 0 : StatusBarElements.Sc)
        | (XpStatusView is null ? 0 : StatusBarElements.XpStatus)
        | (VipStatusView is null ? 0 : StatusBarElements.VipStatus)
        | (RankStatusView is null ? 0 : StatusBarElements.RankStatus)
        | (PricePointInGamePriceView is null ? 0 : StatusBarElements.PricePointInGamePrice);
}

/// <summary>Gives each entry of a bar its part of the player.</summary>
public sealed class StatusBarController : BaseController<StatusBarView, PlayerModel, StatusBarContext>
{
    readonly SingleResourceStatusController hcController = new();
    readonly SingleResourceStatusController scController = new();
    readonly XpStatusController xpStatusController = new();
    readonly VipStatusController vipStatusController = new();
    readonly RankStatusController rankStatusController = new();
    readonly SingleResourceStatusController pricePointController = new(isSold: false);

    ResourceModel? PricePoint =>
        LiveContent.Settings.UsePricePointInGamePrices ? Model.Resources.PricePointInGamePrice : null;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (View.ScView is { } coins)
            SetupChild(scController, coins, Model.Resources.SoftCurrency);
        if (View.HcView is { } pearls)
            SetupChild(hcController, pearls, Model.Resources.HardCurrency);
        if (View.XpStatusView is { } experience)
            SetupChild(xpStatusController, experience, Model);
        if (View.VipStatusView is { } tier)
            SetupChild(vipStatusController, tier, Context.Game.VipTiersManager.Model);
        if (View.RankStatusView is { } rank)
            SetupChild(rankStatusController, rank, LockFeature.GetLockModel(RankStatusView.LockType));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Resources, ShowPricePoint);
    }

    /// <summary>An event that begins while the bar is seen brings its currency with it.</summary>
    void ShowPricePoint()
    {
        if (View.PricePointInGamePriceView is not { } view)
            return;
        view.Node.Active = PricePoint is not null;
        if (PricePoint is { } currency)
            SetupChild(pricePointController, view, currency);
    }
}
