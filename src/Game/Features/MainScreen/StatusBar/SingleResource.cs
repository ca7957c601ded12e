using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.MainScreen;

public sealed class SingleResourceViewModel : UpdatableModel
{
    public int Amount { get; set; }
    public string? ResourceId { get; init; }
    public ILoadEntry? Icon { get; init; }

    /// <summary>More of it can be had.</summary>
    public bool HasPlus { get; init; }
}

/// <summary>One resource: its picture and how much there is. A change counts up or down before the player's eyes.</summary>
public sealed class SingleResourceView : BaseUpdatableView<SingleResourceViewModel>
{
    const float CountTime = .7f;

    public required Label resourceAmountText;
    public required LoadableImage icon;

    public required TkButton button;
    public required Node plus;

    Sequence? counting;
    int? shown;

    public override void OnModelUpdated()
    {
        icon.Setup(Model.Icon);
        plus.Active = Model.HasPlus;
        if (shown == Model.Amount)
            return;
        var from = shown;
        shown = Model.Amount;
        counting.Live?.Kill();
        if (from is not { } before || !this.Running)
            Show(Model.Amount);
        else
            counting = Sequence.Run(
                Node,
                Step.Value(
                    0,
                    1,
                    CountTime,
                    t => Show(before + (int)MathF.Round((Model.Amount - before) * t)),
                    Curve.OutExpo
                )
            );
    }

    protected override void OnModelChanged(SingleResourceViewModel? oldModel, SingleResourceViewModel newModel)
    {
        // Another resource does not count up from the amount of the last one.
        shown = null;
        base.OnModelChanged(oldModel, newModel);
    }

    void Show(int amount) => resourceAmountText.Text = amount.ToString("N0", CultureInfo.CurrentCulture);
}

/// <summary>Follows one entry of the wallet; a press leads to more of it, or says where to get it.</summary>
public sealed class SingleResourceStatusController(bool isSold = true)
    : BaseViewModelController<SingleResourceView, ResourceModel, SingleResourceViewModel, StatusBarContext>
{
    protected override SingleResourceViewModel CreateViewModel() =>
        new()
        {
            Amount = Model.Amount,
            ResourceId = Model.Id,
            Icon = LiveContent.GetResourcePackElement(Model.Id)?.SmallIcon?.ToDefaultEntry(),
            HasPlus = isSold,
        };

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
            {
                ViewModel.Amount = Model.Amount;
                ViewModel.NotifyChanged();
            }
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.button.OnClick, OnClicked);
    }

    void OnClicked()
    {
        if (!isSold)
            Context.Game.EventManager.ExplainCurrency(Model);
        else if (Model.Id == ResourceTypes.HARD_CURRENCY && LiveContent.GetAbOption("accountLoginRedirect", false))
            Context.Game.ShortcutManager.Open(ShortcutContentModel.ToExternalLink("account_login_link"));
        else
            Context.Game.ShopManager.OpenResourcePopup(Model.Id);
    }
}
