using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Clans;

public enum ClanChestStatus
{
    Active = 1,

    /// <summary>It has been opened; the next one comes.</summary>
    Approaching = 2,
    ReadyToClaim = 3,
}

/// <summary>What somebody has brought for the chest.</summary>
public sealed record ClanMemberBoosterModel(ClanMemberModel? Member, int Crowns, int Place) : IModel;

/// <summary>The chest of the week, and who fills it.</summary>
public sealed class ClanChestModel : UpdatableModel
{
    int crowns;

    public IReadOnlyList<ClanChestSettingsContentModel> Levels { get; private set; } = [];

    /// <summary>Whoever has brought most first.</summary>
    public IReadOnlyList<ClanMemberBoosterModel> Members { get; private set; } = [];
    public ClanChestStatus Status { get; private set; } = ClanChestStatus.Active;
    public TimeModel? EndTime { get; private set; }
    public TimeModel? NextTime { get; private set; }
    public bool IsEnabled { get; private set; }
    public bool CanParticipate { get; private set; }
    public bool CanBeOpened => IsEnabled && Status == ClanChestStatus.ReadyToClaim && CanParticipate;

    /// <summary>How many levels have been reached.</summary>
    public int ReachedLevel { get; private set; }
    public int Crowns => crowns;
    public bool IsFull => ReachedLevel >= Levels.Count;

    /// <summary>The one that is filled now; once it can be opened, the one that it has come to.</summary>
    public int Level =>
        Status == ClanChestStatus.ReadyToClaim ? ReachedLevel : Math.Min(ReachedLevel + 1, Levels.Count);

    public int CurrentLevelRequiredCrowns => IsFull ? 0 : Levels[ReachedLevel].RequiredHooks - Before;
    public int CurrentLevelCrowns => crowns - Before;
    int Before =>
        ReachedLevel == 0 || Levels.Count == 0 ? 0 : Levels[Math.Min(ReachedLevel, Levels.Count) - 1].RequiredHooks;

    /// <summary>What it holds now, or will hold at the next level.</summary>
    public BoosterContentModel? Booster =>
        Levels.Count == 0
            ? null
            : Levels[
                Math.Clamp(ReachedLevel - (Status == ClanChestStatus.ReadyToClaim ? 1 : 0), 0, Levels.Count - 1)
            ].Booster;

    /// <param name="info">None where the clan has no chest.</param>
    public void Update(IReadOnlyList<ClanMemberModel> members, ClanChestInfo? info)
    {
        IsEnabled = info is not null;
        if (info is null)
        {
            NotifyChanged();
            return;
        }
        crowns = info.crownsInChest;
        Status = (ClanChestStatus)info.status;
        EndTime = TimeModel.FromSecondsFromNow(info.timeToEnd);
        NextTime = TimeModel.FromSecondsFromNow(info.timeToNext);
        Levels = LiveContent.ClanSettings.Chests.FindAll(level => info.activeChestIds.Contains(level.Id));
        Members =
        [
            .. info
                .members.OrderByDescending(each => each.crowns)
                .Select(
                    (each, place) =>
                        new ClanMemberBoosterModel(
                            members.FirstOrDefault(member => member.Profile.Id == each.id),
                            each.crowns,
                            place + 1
                        )
                ),
        ];
        (CanParticipate, ReachedLevel) = (info.canParticipate, info.reachedChestLevel);
        NotifyChanged();
    }
}
