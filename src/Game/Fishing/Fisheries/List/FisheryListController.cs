using Tarnhook.Features.LuresAlbum;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fisheries;

/// <param name="InitialFishery">Selected when the list is first shown; else the first one.</param>
/// <param name="StartFromTop">Selects the first one all the same, and tells so.</param>
public sealed record FisheryListModel(
    IEnumerable<FisheryWrapperModel> Fisheries,
    FisheryModel? InitialFishery,
    bool StartFromTop
);

/// <summary>What a list of fisheries shows.</summary>
public sealed record FisheryListViewModel(
    Adapter FisheriesAdapter,
    List<FisheryListController.FisheryContainer> SortedFisheries
);

/// <summary>A column of fisheries, one of them selected: those of a season first, the others below.</summary>
public sealed class FisheryListController
    : BaseController<FisheryListView, FisheryListModel, FisheryListViewModel, TarnhookContext>
{
    const string SeasonTitle = "seasons_seasonal_fishery";
    const string RegularTitle = "seasons_regular_fishery";

    /// <summary>A fishery, and the row that has to be seen for it.</summary>
    public readonly record struct FisheryContainer(int Index, FisheryWrapperModel Fishery)
    {
        public bool FisheryMatch(FisheryWrapperModel wrapper) => FisheryMatch(wrapper.Fishery);

        public bool FisheryMatch(FisheryModel fishery) => ReferenceEquals(Fishery.Fishery, fishery);
    }

    readonly List<Adapter> adapters = [];
    readonly List<FisheryContainer> sortedFisheries = [];
    FisheryWrapperModel? selectedFishery;
    bool firstSetup = true;

    /// <summary>The player has picked a fishery, or its owner has.</summary>
    public OrderedDelegate<FisheryWrapperModel> OnFisherySelected { get; } = new();

    public void SelectFisheryManually(FisheryModel fishery)
    {
        if (sortedFisheries.Find(container => container.FisheryMatch(fishery)) is { Fishery: { } found })
            OnFisherySelectedAction(found);
    }

    protected override FisheryListViewModel CreateViewModel() => new(CreateFisheriesListAdapter(), sortedFisheries);

    protected override void SetupView(FisheryListViewModel model)
    {
        base.SetupView(model);
        if (!firstSetup)
            return;
        firstSetup = false;
        SetListPosition();
    }

    Adapter CreateFisheriesListAdapter()
    {
        adapters.Clear();
        sortedFisheries.Clear();
        var bySeason = Model.Fisheries.ToLookup(fishery => fishery.IsPartOfSeason);
        var hasHeaders = View is { EnableHeaders: true };
        if (bySeason[true].Any())
            AddFisheryGroup(SeasonTitle, bySeason[true], hasHeaders);
        AddFisheryGroup(RegularTitle, bySeason[false], hasHeaders);
        return CompoundAdapter.Concatenate([.. adapters]);
    }

    void AddFisheryGroup(string titleKey, IEnumerable<FisheryWrapperModel> group, bool hasHeader)
    {
        var row = adapters.Sum(adapter => adapter.Count);
        if (hasHeader)
            adapters.Add(new TkUniformListAdapter<FisheryGroupHeaderModel>(View.GroupHeaderTemplate!, [new(titleKey)]));
        var fisheries = group.OrderBy(fishery => fishery.Order).ToList();
        // Whoever goes to the first of a group sees its title too.
        for (var i = 0; i < fisheries.Count; i++)
            sortedFisheries.Add(new(row + i + (hasHeader && i > 0 ? 1 : 0), fisheries[i]));
        adapters.Add(
            new TkUniformListAdapter<FisheryWrapperModel>(
                View.FisheryTemplate,
                fisheries,
                View.SizeOf is null ? SizeCacheType.PerType : SizeCacheType.Custom
            )
                .WithElementSizeSource(i => View.SizeOf!(fisheries[i].Selected))
                .WithPreSetupAction(element => ((FisheryThumbnailView)element).Picked = OnFisherySelectedAction)
        );
    }

    void SetListPosition()
    {
        if (sortedFisheries.Count == 0)
            return;
        var initial = Model.StartFromTop
            ? 0
            : sortedFisheries.FindIndex(container => ReferenceEquals(container.Fishery.Fishery, Model.InitialFishery));
        SetAsSelected(sortedFisheries[Math.Max(0, initial)], instant: true);
        if (Model.StartFromTop)
            OnFisherySelected.Invoke(sortedFisheries[0].Fishery);
    }

    void OnFisherySelectedAction(FisheryWrapperModel wrapper)
    {
        SetAsSelected(sortedFisheries.Find(container => container.FisheryMatch(wrapper)), instant: false);
        OnFisherySelected.Invoke(wrapper);
    }

    void SetAsSelected(FisheryContainer toSelect, bool instant)
    {
        if (selectedFishery != toSelect.Fishery)
            selectedFishery?.Deselect();
        selectedFishery = toSelect.Fishery;
        selectedFishery.Select();
        if (instant)
            View?.ScrollImmediatelyTo(toSelect.Index);
        else
            View?.ScrollTo(toSelect.Index);
    }
}
