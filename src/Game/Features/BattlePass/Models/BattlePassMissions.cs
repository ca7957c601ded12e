using Tarnhook.Assets;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.BattlePass;

/// <summary>Missions that change together: those of a day, of the season, of some hours.</summary>
public sealed class BattlePassMissionGroupModel(BattlePassContentModel pass, BattlePassMissionsContentModel slots)
    : UpdatableModel
{
    readonly Dictionary<string, BattlePassMissionModel> known = [];

    /// <summary>What is still to be done first.</summary>
    public IReadOnlyList<BattlePassMissionModel> Missions { get; private set; } = [];
    public int MissionsCount => Missions.Count;

    /// <summary>Until there are others.</summary>
    public TimeModel? TimeToNext { get; private set; }

    public void UpdateMissions(BattlePassMissionTypeInfo? info, bool isPremiumUnlocked)
    {
        if (info is null)
            return;
        // Two of one id must not keep the rest of the pass away.
        var told = info
            .missions.DistinctBy(mission => mission.missionId)
            .ToDictionary(mission => mission.missionId ?? "");
        foreach (var gone in known.Keys.Where(id => !told.ContainsKey(id)).ToList())
            known.Remove(gone);
        foreach (var (id, mission) in told)
            // A place that this version does not know has nothing to show.
            if (
                !known.ContainsKey(id)
                && slots.MissionsSlots.FirstOrDefault(each => each.Id == mission.slotId) is { } slot
            )
                known[id] = new(mission, slot, pass);
        Missions =
        [
            .. told.Where(each => known.ContainsKey(each.Key))
                .OrderBy(each => each.Value.currentProgress >= each.Value.requiredProgress)
                .Select(each => known[each.Key]),
        ];
        foreach (var mission in Missions)
            mission.Update(told[mission.MissionId], isPremiumUnlocked);
        TimeToNext = info.timeToNext > 0 ? TimeModel.FromSecondsFromNow(info.timeToNext) : null;
        NotifyChanged();
    }

    public bool TryToUpdateMissionProgress(BattlePassMissionProgressNotification progress)
    {
        if (!known.TryGetValue(progress.missionId ?? "", out var mission))
            return false;
        mission.Update(progress.progress);
        return true;
    }
}

/// <summary>Something to do for a pass.</summary>
public sealed class BattlePassMissionModel(
    BattlePassMissionInfo info,
    BattlePassMissionSlotContentModel slot,
    BattlePassContentModel pass
) : UpdatableModel
{
    public string MissionId { get; } = info.missionId ?? "";
    public string Description { get; } = DynamicTextBuilder.InstantCreate(info.translation);
    public int RequiredProgress => info.requiredProgress;
    public HistoricVariable<int> Progress { get; } = new();
    public bool Completed => Progress.Value >= RequiredProgress;
    public int Energy => slot.Energy;
    public BattlePassMissionSlotType MissionType => slot.SlotType;
    public bool IsClosed { get; private set; }

    /// <summary>Where it can be done.</summary>
    public ShortcutContentModel Shortcut { get; } = new(info.shortcut);
    public AssetBundleEntryModel EnergyIcon => pass.EnergyIcon;
    public string BattlePassId => pass.BattlePassId;

    public void Update(BattlePassMissionInfo told, bool isPremiumUnlocked)
    {
        IsClosed = MissionType == BattlePassMissionSlotType.PREMIUM && !isPremiumUnlocked;
        Update(told.currentProgress);
    }

    public void Update(int progress)
    {
        Progress.Update(Math.Min(progress, RequiredProgress));
        NotifyChanged();
    }
}
