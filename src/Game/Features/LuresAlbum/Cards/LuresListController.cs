using Tarnhook.Player;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>The lures of one fishery, and the one to begin with.</summary>
public sealed record LuresListModel(List<LureModel> Lures, LureModel? SelectedLure);

/// <summary>The cards of those lures.</summary>
public sealed record LuresListViewModel(Adapter LuresAdapter, List<LureModel> Lures, LureModel? SelectedLure);

/// <summary>
/// Cards side by side, and the middle one is the choice: a press brings a card there, and whatever comes to rest there
/// is chosen.
/// </summary>
public sealed class LuresListController
    : BaseController<LuresListView, LuresListModel, LuresListViewModel, LuresAlbumContext>
{
    LureModel? selected;

    /// <summary>The cards that pass by on the way to it are not chosen.</summary>
    LureModel? waitSelectedLure;

    /// <summary>The row has flown since a lure was chosen.</summary>
    bool fastScrolled;

    public OrderedDelegate<LureModel> OnLureSelected { get; } = new();

    /// <summary>The row flies: until it rests, there is no choice. The same lure may be chosen again then.</summary>
    public OrderedDelegate OnStartHide { get; } = new();

    protected override LuresListViewModel CreateViewModel() =>
        new(
            new TkUniformListAdapter<LureCardController, LureCardMainView, LureModel, LureCardViewModel, BaseContext>(
                this,
                View.cardTemplate,
                Model.Lures
            )
                .WithControllerGenerator(CreateCard)
                .WithContext(Context),
            Model.Lures,
            Model.SelectedLure
        );

    protected override void SetupView(LuresListViewModel model)
    {
        base.SetupView(model);
        if (selected is not null && model.Lures.Contains(selected))
        {
            // Others may have come before it.
            MainThread.Forget(KeepInTheMiddle());
            return;
        }
        selected = waitSelectedLure = model.SelectedLure;
        fastScrolled = false;
        View.ScrollImmediatelyTo(Math.Max(0, model.Lures.IndexOf(selected!)));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnScrollValueChanged, OnScrollValueChanged);
        Dispatcher.RegisterEvent(View.OnResized, KeepInTheMiddle);
        Dispatcher.RegisterEvent(View.Led, BringToTheMiddle);
    }

    LureCardController CreateCard()
    {
        var card = new LureCardController();
        card.LureCardClicked.Add(Choose);
        return card;
    }

    void Choose(LureModel lure)
    {
        View.HasOwnChoice = true;
        BringToTheMiddle(lure);
    }

    void BringToTheMiddle(LureModel lure)
    {
        waitSelectedLure = lure;
        View.ScrollTo(Model.Lures.IndexOf(lure));
        Select(lure);
    }

    /// <summary>The cards find their new places first; those that pass the middle meanwhile are not chosen.</summary>
    async Task KeepInTheMiddle()
    {
        var kept = waitSelectedLure = selected;
        await Frames.Next(FramePoint.End);
        if (Status != Status.Destroyed && kept is not null && kept == selected)
            View.ScrollImmediatelyTo(Model.Lures.IndexOf(kept));
    }

    void OnScrollValueChanged()
    {
        if (View.IsInPlayersHand)
        {
            waitSelectedLure = null;
            if (!View.IsFlying || fastScrolled)
                return;
            fastScrolled = true;
            OnStartHide.Invoke();
            return;
        }
        if (Model.Lures.ElementAtOrDefault(View.GetCurrentIndex()) is not { } lure)
            return;
        // The player has thought better of it.
        if (View.IsWheeled)
            waitSelectedLure = null;
        if (waitSelectedLure is null)
            Select(lure);
        else if (waitSelectedLure == lure)
            waitSelectedLure = null;
    }

    void Select(LureModel lure)
    {
        if (lure == selected && !fastScrolled)
            return;
        fastScrolled = false;
        selected = lure;
        OnLureSelected.Invoke(lure);
    }
}
