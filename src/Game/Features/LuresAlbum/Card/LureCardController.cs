using Tarnhook.Player;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>
/// Shows one lure on a card and follows it. What a window wants of the card is said before or after it is set up:
/// <c>SetupChild(card, View.card, lure)</c>.
/// </summary>
public sealed class LureCardController : BaseController<LureCardMainView, LureModel, LureCardViewModel, BaseContext>
{
    bool lockShowNew;
    LureWindowContext windowContextType;
    bool isInPreviewMode;
    bool isInShop;
    bool forceActive;

    public OrderedDelegate<LureModel> LureCardClicked { get; } = new();

    /// <summary>Keeps the sign of a new lure away.</summary>
    public void SetShowNewAsLocked(bool locked)
    {
        if (locked == lockShowNew)
            return;
        lockShowNew = locked;
        if (ViewModel is not null)
            ViewModel.ShowAsNew.Value = ShowAsNew;
    }

    public void SetPreviewMode(bool enabled)
    {
        isInPreviewMode = enabled;
        if (ViewModel is not null)
            ViewModel.PreviewModeEnabled.Value = enabled;
    }

    public void ForceActive(bool notify)
    {
        forceActive = true;
        if (ViewModel is null)
            return;
        if (notify)
            ViewModel.ForceActive.Value = true;
        else
            ViewModel.ForceActive.SetDataWithoutNotify(true);
    }

    public void SetAsInShop()
    {
        isInShop = true;
        if (ViewModel is not null)
            ViewModel.IsInShop.Value = true;
    }

    public void ChangeLureWindowContext(LureWindowContext context)
    {
        windowContextType = context;
        if (ViewModel is not null)
            ViewModel.LureWindowContext.Value = context;
    }

    public void SetIsClickable(bool isClickable) => View?.SetIsClickable(isClickable);

    public void NotifyOnEnable() => View?.NotifyOnEnable();

    /// <summary>Asks for the window about this lure.</summary>
    public void ShowDetailWindow()
    {
        if (Model is not null)
            CanvasWindow.GetActiveEventSink()?.Invoke("Event_LureInfo", Model);
    }

    /// <summary>Ends when the effect is over, or the card is gone.</summary>
    public Task ShowFuseAnimation() => View.PlayFuseAnimation();

    public int GetProgressBarCardAmount() => ViewModel?.FixedAmount(Model.Amount) ?? 0;

    protected override LureCardViewModel CreateViewModel()
    {
        var shown = new LureCardViewModel { LureModel = Model };
        if (Model is null)
            return shown;
        shown.ProgressBarCardAmount = shown.FixedAmount(Model.Amount);
        shown.ShowAsNew.Value = ShowAsNew;
        shown.LureWindowContext.Value = windowContextType;
        shown.PreviewModeEnabled.Value = isInPreviewMode;
        shown.IsInShop.Value = isInShop;
        shown.ForceActive.Value = forceActive;
        return shown;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnLureCardModelUpdated);
        // What can be paid wears an arrow.
        if (Game.Instance?.PlayerManager.Player.Resources.SoftCurrency is { } coins)
            ModelObserver.Observe(coins, OnLureCardModelUpdated);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnLureClick, () => LureCardClicked.Invoke(Model));
    }

    protected override void OnPauseState()
    {
        base.OnPauseState();
        ForceNextSetup = true;
    }

    bool ShowAsNew => Model is { IsNew: true } && !lockShowNew;

    void OnLureCardModelUpdated()
    {
        if (Model is null || View is null || ViewModel is null)
            return;
        ViewModel.ShowAsNew.SetDataWithoutNotify(ShowAsNew);
        ViewModel.ProgressBarCardAmount = ViewModel.FixedAmount(Model.Amount);
        // A card behind a popup hears of the change while it resumes: it is seen then, though not active yet.
        if (View.Running)
            ViewModel.NotifyChanged();
        else
            View.NotifyOnEnable();
    }
}
