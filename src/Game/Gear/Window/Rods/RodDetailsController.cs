using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>Everything about the selected rod: what it is good at, how it gets better, and the lures it is used with.</summary>
public sealed class RodDetailsController : BaseController<RodDetailsView, AvailableRodsModel, GearContext>
{
    const string UNASSIGNED_LURES_TITLE = "header_lures_unassigned";
    const string MANUALLY_ASSIGNED_LURES_TITLE = "header_lures_assigned";
    const string AUTO_ASSIGNED_LURES_TITLE = "header_lures_auto_assigned";

    readonly List<NewLureThumbnailModel> lures = [];
    (RodModel Rod, int Level) shownRod;

    /// <summary>The rods may be others now.</summary>
    public OrderedDelegate OnShowRodUpgradeWindowClose { get; } = new();

    RodModel? Rod => Model?.SelectedRod;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnUpdate);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.FavouriteButtonClicked, OnFavouriteClicked);
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        Return(lures);
        shownRod = default;
    }

    void OnUpdate()
    {
        if (Rod is not { } rod || View is null)
            return;
        View.Show(rod);
        // Lists stay as they are while nothing in them changes: the player may be pressing one of their buttons.
        if (shownRod != (rod, rod.Level))
            ShowStrengths(rod);
        var now = GetLures(rod);
        if (!now.Select(Describe).SequenceEqual(lures.Select(Describe)))
            ShowLures(now);
        else
            Return(now);
        shownRod = (rod, rod.Level);
    }

    static (LureModel?, LureThumbnailAssignState) Describe(NewLureThumbnailModel lure) =>
        (lure.LureModel, lure.AssignState);

    void ShowStrengths(RodModel rod) =>
        View.perksContainer.Setup(
            new RodPropertiesAdapter(
                View.RodPropertyElement,
                RodPropertiesAdapter.GetProperties(rod),
                () => MainThread.Forget(OnShowRodUpgradeWindow())
            )
        );

    List<NewLureThumbnailModel> GetLures(RodModel rod) =>
        [
            .. (Context.Game.FisheryManager.GetFishery(rod.Fishery?.Id)?.AvailableLures ?? [])
                .OrderByDescending(lure => lure.Rarity)
                .Select(lure => new NewLureThumbnailModel(lure, rod)),
        ];

    void ShowLures(List<NewLureThumbnailModel> now)
    {
        Return(lures);
        lures.AddRange(now);
        View.luresContainer.Setup(GetLuresAdapter());
    }

    Adapter GetLuresAdapter() =>
        CompoundAdapter.Concatenate([
            .. GetGroupAdapter(MANUALLY_ASSIGNED_LURES_TITLE, LureThumbnailAssignState.ASSIGNED_MANUALLY),
            .. GetGroupAdapter(AUTO_ASSIGNED_LURES_TITLE, LureThumbnailAssignState.ASSIGNED_AUTOMATICALLY),
            .. GetGroupAdapter(UNASSIGNED_LURES_TITLE, LureThumbnailAssignState.NOT_ASSIGNED),
        ]);

    IEnumerable<Adapter> GetGroupAdapter(string title, LureThumbnailAssignState state)
    {
        var group = lures.FindAll(lure => lure.AssignState == state);
        if (group.Count == 0)
            yield break;
        yield return new TkUniformListAdapter<string>(View.LureGroupTitle, [title]);
        yield return new TkUniformListAdapter<NewLureThumbnailModel>(View.LureElement, group).WithPreSetupAction(row =>
            ((RodsLurePropertyElement)row).AssignClick = OnAssign
        );
    }

    static void Return(List<NewLureThumbnailModel> lures)
    {
        foreach (var lure in lures)
            lure.Dispose();
        lures.Clear();
    }

    /// <summary>One that the player has put here may go again; any other one comes here to stay.</summary>
    void OnAssign(NewLureThumbnailModel lure)
    {
        if (Rod is not { } rod || lure.LureModel is not { } model)
            return;
        if (lure.AssignState == LureThumbnailAssignState.ASSIGNED_MANUALLY)
            Context.Game.GearManager.UnassignForcedLure(rod.ExtendedGearId, rod, model, null);
        else
            Context.Game.GearManager.ForceAssignLure(rod.ExtendedGearId, rod, model, null);
    }

    void OnFavouriteClicked()
    {
        if (Rod is { } rod)
            Context.Game.GearManager.SetRodAsFavourite(rod, !rod.IsFavourite);
    }

    async Task OnShowRodUpgradeWindow()
    {
        if (Rod is not { } rod)
            return;
        await Context
            .ChangeState<RodUpgradeWindowState, UpgradeRodWindowModel>(UpgradeRodWindowModel.Create(rod, Model.Rods))
            .WaitForClose();
        if (Status != Status.Destroyed)
            OnShowRodUpgradeWindowClose.Invoke();
    }
}
