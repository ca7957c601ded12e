using Tarnhook.Content;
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
    (RodModel Rod, int Level, bool CanUpgrade, RodModel? Used, bool IsAlone) shownRod;

    /// <summary>Other rods may be spare now.</summary>
    public OrderedDelegate Refreshed { get; } = new();

    /// <summary>The rods may be others now.</summary>
    public OrderedDelegate OnShowRodUpgradeWindowClose { get; } = new();

    RodModel? Rod => Model?.SelectedRod;

    /// <summary>Chance makes nothing better for him yet, neither a licence nor a rod.</summary>
    static bool IsNewcomer => LockFeature.GetLockModel(LockFeatureType.LICENCE_LOCK).Locked;

    bool IsAlone => IsNewcomer && Model.Rods.Count == 1;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnUpdate);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.FavouriteButtonClicked, OnFavouriteClicked);
        Dispatcher.RegisterEvent(View.UseClicked, Use);
        Dispatcher.RegisterEvent(View.RedrawClicked, Redraw);
        Dispatcher.RegisterEvent(View.SuperchargeClicked, Supercharge);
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
        View.Show(rod, IsAlone, isPlain: IsNewcomer && !rod.CanBeSupercharged);
        if (shownRod.Rod is { } before && before != rod)
            View.Swing();
        // Lists stay as they are while nothing in them changes: the player may be pressing one of their buttons.
        var canUpgrade = CanUpgrade(rod);
        var used = RodComparison.InUse(Model.Rods, LuresOf(rod));
        if (used == rod)
            used = null;
        var isAlone = IsAlone;
        if (shownRod != (rod, rod.Level, canUpgrade, used, isAlone))
            ShowStrengths(rod, canUpgrade, used);
        View.ShowUse(
            rod,
            GetUnused(rod).Any(),
            RodComparison.Compare(rod, Model.Rods, LuresOf(rod)),
            rod.AvailableAssignedLures.Count,
            used,
            RodComparison.WhyNot(rod, Model.Rods, LuresOf(rod)),
            LuresOf(rod).Count > 1
        );
        View.ShowCharge(
            rod.CanBeSupercharged,
            rod.IsSupercharged || Context.Game.GearManager.CanBeCharged(rod),
            Context.Game.SuperchargeVouchersManager.HasVoucherFor(rod)
        );
        var now = GetLures(rod);
        if (!now.Select(Describe).SequenceEqual(lures.Select(Describe)))
            ShowLures(now);
        else
            Return(now);
        shownRod = (rod, rod.Level, canUpgrade, used, isAlone);
    }

    void Redraw()
    {
        if (Rod is { Properties.Count: > 0 } rod)
            Context.ChangeState<RodPropertiesRedrawWindowState, RodModel>(rod);
    }

    async Task Supercharge()
    {
        if (Rod is not { } rod)
            return;
        await Context.ChangeState<RodSuperchargeState, SuperchargeWindowModel>(new(rod, Model.Rods)).WaitForClose();
        if (Status != Status.Destroyed)
            OnShowRodUpgradeWindowClose.Invoke();
    }

    /// <summary>There are enough others of its level that it can take.</summary>
    bool CanUpgrade(RodModel rod)
    {
        var upgrade = UpgradeRodWindowModel.Create(rod, Model.Rods).EnhanceRodsModel;
        return rod.NextLevel is not null && upgrade.AvailableRodsModel?.Rods.Count >= upgrade.MaxRodsToAdd;
    }

    /// <summary>What the player fishes with in this water, but not with this rod.</summary>
    IEnumerable<LureModel> GetUnused(RodModel rod) => LuresOf(rod).Where(lure => !rod.IsLureAssigned(lure.Id));

    List<LureModel> LuresOf(RodModel rod) =>
        [.. Context.Game.FisheryManager.GetFishery(rod.Fishery?.Id)?.AvailableLures ?? []];

    /// <summary>All lures of its water are fished with it from now on.</summary>
    public void Use()
    {
        if (Rod is not { } rod)
            return;
        RodComparison.Prefer(rod, Model.Rods, LuresOf(rod));
        var left = GetUnused(rod).ToList();
        for (var i = 0; i < left.Count; i++)
            Context.Game.GearManager.ForceAssignLure(
                rod.ExtendedGearId,
                rod,
                left[i],
                i == left.Count - 1 ? RefreshAll : null
            );
    }

    void RefreshAll()
    {
        Refresh();
        if (Status != Status.Destroyed)
            OnShowRodUpgradeWindowClose.Invoke();
    }

    static (LureModel?, LureThumbnailAssignState) Describe(NewLureThumbnailModel lure) =>
        (lure.LureModel, lure.AssignState);

    void ShowStrengths(RodModel rod, bool canUpgrade, RodModel? used)
    {
        View.perksContainer.Setup(
            new RodPropertiesAdapter(
                View.RodPropertyElement,
                GetProperties(rod, canUpgrade),
                () => MainThread.Forget(OnShowRodUpgradeWindow())
            ).WithPreSetupAction(row =>
            {
                var strength = (StrengthElement)row;
                (strength.Rod, strength.Used) = (rod, used);
            })
        );
        // Who only compares it with another one keeps his place in the list.
        if ((shownRod.Rod, shownRod.Level, shownRod.CanUpgrade) != (rod, rod.Level, canUpgrade))
            MainThread.Forget(View.ScrollTo(canUpgrade ? rod.Level : 0));
    }

    /// <summary>A newcomer needs to know only what comes next, and that as soon as he can merge rods.</summary>
    List<RodPropertyModel> GetProperties(RodModel rod, bool canUpgrade)
    {
        var all = RodPropertiesAdapter.GetProperties(rod, canUpgrade);
        var places = IsAlone ? 0 : 1;
        return IsNewcomer ? [.. all.Take(rod.Level + places)] : all;
    }

    List<NewLureThumbnailModel> GetLures(RodModel rod) =>
        [.. LuresOf(rod).OrderByDescending(lure => lure.Rarity).Select(lure => new NewLureThumbnailModel(lure, rod))];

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
            Context.Game.GearManager.UnassignForcedLure(rod.ExtendedGearId, rod, model, Refresh);
        else
        {
            Model.Rods.Find(other => other != rod && other.IsLureAssigned(model.Id))?.IsPassedOver = true;
            Context.Game.GearManager.ForceAssignLure(rod.ExtendedGearId, rod, model, Refresh);
        }
    }

    /// <summary>Nothing about a rod itself changes when a lure that is on it anyway has to stay.</summary>
    void Refresh()
    {
        if (Status == Status.Destroyed)
            return;
        OnUpdate();
        Refreshed.Invoke();
    }

    void OnFavouriteClicked()
    {
        if (Rod is { } rod)
            Context.Game.GearManager.SetRodAsFavourite(rod, !rod.IsFavourite, Refreshed.Invoke);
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
