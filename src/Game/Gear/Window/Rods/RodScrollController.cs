using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>The rods of a list as they are shown.</summary>
public sealed class RodScrollViewModel : UpdatableModel
{
    public UpdatableModel<Adapter?> RodsAdapter { get; } = new(null);
}

/// <summary>Rods in titled groups; a press selects one where that is allowed.</summary>
/// <param name="rodClickedAction">Hears of every rod that is pressed.</param>
public sealed class RodScrollController(Action<RodModel>? rodClickedAction)
    : BaseController<RodScrollView, ScrollableRodThumbnailsElementModel, RodScrollViewModel, GearContext>
{
    readonly List<NewRodThumbnailModel> thumbnails = [];
    List<List<RodModel>>? groups;

    public RodScrollController()
        : this(null) { }

    protected override RodScrollViewModel CreateViewModel()
    {
        groups = null;
        return new();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.EnhanceRodsModel, OnOrderUpdate);
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        ReturnThumbnails();
    }

    /// <summary>The rods are to look otherwise.</summary>
    public void Rebuild()
    {
        groups = null;
        OnOrderUpdate();
    }

    void OnOrderUpdate()
    {
        var now = Model.GetGroups();
        // Another choice among the same rods does not rebuild the list.
        if (groups is not null && groups.Zip(now).All(pair => pair.First.SequenceEqual(pair.Second)))
            return;
        groups = now;
        var old = thumbnails.ToList();
        thumbnails.Clear();
        ViewModel.RodsAdapter.Value = CompoundAdapter.Concatenate([
            .. now.SelectMany((rods, number) => CreateGroup(Model.RodRowsNames.ElementAtOrDefault(number), rods)),
        ]);
        foreach (var thumbnail in old)
            thumbnail.Dispose();
    }

    IEnumerable<Adapter> CreateGroup(string? title, List<RodModel> rods)
    {
        var models = rods.ConvertAll(rod => new NewRodThumbnailModel(rod, Model.EnhanceRodsModel, Model.Options));
        thumbnails.AddRange(models);
        if (!string.IsNullOrEmpty(title) && rods.Count > 0)
            yield return new TkUniformListAdapter<string>(View.GroupTitle, [title]).WithValueForEveryItem(
                TightGridViewLayoutGenerator.NEW_LINE_KEY,
                null
            );
        var adapter = new TkUniformListAdapter<NewRodThumbnailModel>(View.RodElement, models)
            .WithPreSetupAction(element =>
            {
                if (element is RodOnWall row)
                    row.IsBetter = IsBetter;
            })
            .WithAction(
                element => ((RodThumbnailElement)element).Selected.Add(OnRodClicked),
                element => ((RodThumbnailElement)element).Selected.Remove(OnRodClicked)
            );
        if (models.Count > 0)
            adapter.SetElementValue(0, TightGridViewLayoutGenerator.NEW_LINE_KEY, null);
        yield return adapter;
    }

    bool IsBetter(RodModel rod) =>
        RodComparison.Compare(
            rod,
            Model.EnhanceRodsModel.AvailableRodsModel?.Rods ?? [],
            [.. Context.Game.FisheryManager.GetFishery(rod.Fishery?.Id)?.AvailableLures ?? []]
        ) > 0;

    void OnRodClicked(NewRodThumbnailModel thumbnail)
    {
        if (thumbnail.RodModel is not { } rod)
            return;
        Context.Game.GearManager.MarkRodsAsSeen([rod], null);
        Model.UpdateSelectedRod(rod);
        rodClickedAction?.Invoke(rod);
    }

    void ReturnThumbnails()
    {
        foreach (var thumbnail in thumbnails)
            thumbnail.Dispose();
        thumbnails.Clear();
    }
}

/// <summary>Shows rods in groups.</summary>
public sealed class RodScrollView : BaseView<RodScrollViewModel>
{
    public required ViewContainer rodsContainer;
    public required Template<RodThumbnailElement> RodElement { get; set; }
    public required Template<GroupTitleElement> GroupTitle { get; init; }

    /// <summary>Seen while few rods hang on the wall.</summary>
    public Node? FreePlaces { get; init; }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model.RodsAdapter,
            rods =>
            {
                rodsContainer.Setup(rods);
                // The list itself counts only what it has placed, once it is seen.
                if (FreePlaces is { } free)
                    free.Active = RodElement == RodOnWall.Row && !(rods?.Count > RodOnWall.PlacesIn(free));
            }
        );
    }
}

/// <summary>A title between the groups of a list, by its key.</summary>
public sealed class GroupTitleElement : BaseElement<string>
{
    public required Localization.PhraselText titleText;

    protected override void OnModelChanged(string? oldModel, string newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        titleText.Setup(newModel);
    }
}
