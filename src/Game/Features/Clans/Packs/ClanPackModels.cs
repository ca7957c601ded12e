using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Clans;

/// <summary>Where a pack stands in its life.</summary>
public enum ClanPackStatus
{
    ACTIVE = 0,

    /// <summary>It has not begun.</summary>
    APPROACHING = 1,
    READY_TO_OPEN = 2,
    DISABLED = 3,
}

/// <summary>What somebody has brought for a pack.</summary>
/// <param name="Member">He can have left the clan since, and is an ex-member then.</param>
/// <param name="Place">Who has brought equally much shares it.</param>
public sealed record ClanPackContributorModel(ClanMemberModel Member, double ContributionAmount, int Place) : IModel
{
    public bool IsMe => Member.IsMe;
}

/// <summary>A pack of the player's clan, as the server last told it.</summary>
public sealed class ClanPackSlotModel(ClanPackContentModel content) : UpdatableModel
{
    /// <summary>By the numbers of the players. The server can tell only what is new.</summary>
    readonly Dictionary<int, double> amounts = [];

    public ClanPackContentModel ContentModel => content;
    public int CurrentLevel { get; private set; }

    /// <summary>None for a level that this version does not know.</summary>
    public ClanPackLevelContentModel? CurrentLevelModel =>
        content.Levels.FirstOrDefault(level => level.Level == CurrentLevel);
    public int TopLevel => content.Levels.Count == 0 ? 0 : content.Levels[^1].Level;

    /// <summary>From the whole clan.</summary>
    public float CurrentContributionAmount { get; private set; }

    /// <summary>Not for who has come to the clan too late.</summary>
    public bool CanParticipate { get; private set; }
    public TimeModel TimeToEnd { get; private set; } = TimeModel.FromSecondsFromNow(0);

    /// <summary>Until it begins, or changes otherwise.</summary>
    public TimeModel TimeToNext { get; private set; } = TimeModel.FromSecondsFromNow(0);

    /// <summary>Whoever has brought most first.</summary>
    public IReadOnlyList<ClanPackContributorModel> Contributors { get; private set; } = [];
    public ClanPackStatus Status { get; private set; }
    public bool HasContributed => Contributors.Any(each => each.IsMe);
    public bool WasClaimed { get; private set; }

    /// <summary>The player can open it now.</summary>
    public bool IsReady => Status == ClanPackStatus.READY_TO_OPEN && HasContributed && CurrentLevel > 0;

    /// <summary>The last level is full, or the time was over at a level that holds something.</summary>
    public bool IsCompleted =>
        CurrentLevelModel?.RequiredAmount <= CurrentContributionAmount && CurrentLevel >= TopLevel
        || (CurrentLevel > 0 && TimeToEnd.IsFinished);

    /// <param name="who">None for somebody of whom nothing is known.</param>
    public void Update(ClanPackInfo info, Func<int, ClanMemberModel?> who)
    {
        Status =
            info.status <= ClanPackInfo.ClanPackStatus.READY_TO_OPEN
                ? (ClanPackStatus)info.status
                : ClanPackStatus.DISABLED;
        (CurrentLevel, CurrentContributionAmount) = (info.currentLevel, (float)info.currentAmount);
        (CanParticipate, WasClaimed) = (info.canParticipate, info.wasClaimed);
        TimeToEnd = TimeModel.FromSecondsFromNow(info.timeToEnd);
        TimeToNext = TimeModel.FromSecondsFromNow(info.timeToNext);
        foreach (var each in info.members)
            amounts[(int)each.id] = each.contributionAmount;
        Meet(who);
    }

    /// <summary>More is known of those who have brought something.</summary>
    public void Meet(Func<int, ClanMemberModel?> who)
    {
        var contributors = new List<ClanPackContributorModel>();
        foreach (var (id, amount) in amounts.OrderByDescending(each => each.Value))
            if (who(id) is { } member)
                contributors.Add(
                    new(
                        member,
                        amount,
                        contributors.Count == 0 ? 1
                            : contributors[^1].ContributionAmount == amount ? contributors[^1].Place
                            : contributors[^1].Place + 1
                    )
                );
        Contributors = contributors;
        NotifyChanged();
    }
}

/// <summary>All packs of the clan; what the player can do something with comes first.</summary>
public sealed class ClanPacksPanelModel : UpdatableModel
{
    public IReadOnlyList<ClanPackSlotModel> SlotModels { get; private set; } = [];

    /// <summary>Somebody has come for this one: its ranking is seen first.</summary>
    public ClanPackSlotModel? Chosen { get; set; }

    public bool TryGetPack(string? id, out ClanPackSlotModel? pack) =>
        (pack = SlotModels.FirstOrDefault(slot => slot.ContentModel.PackId == id)) is not null;

    /// <param name="clean">What the server does not name is gone.</param>
    public void Update(
        IEnumerable<(ClanPackInfo Info, ClanPackContentModel Content)> packs,
        Func<int, ClanMemberModel?> who,
        bool clean
    )
    {
        var told = packs.ToList();
        var slots = SlotModels
            .Where(slot => !clean || told.Exists(pack => pack.Content.PackId == slot.ContentModel.PackId))
            .ToList();
        foreach (var (info, content) in told)
        {
            var slot = slots.Find(each => each.ContentModel.PackId == content.PackId);
            if (slot is null)
                slots.Add(slot = new(content));
            slot.Update(info, who);
        }
        SlotModels =
        [
            .. slots
                .OrderByDescending(slot => slot.CanParticipate)
                .ThenByDescending(slot => slot.IsReady)
                .ThenByDescending(slot => slot.Status == ClanPackStatus.ACTIVE)
                .ThenByDescending(slot => slot.Status == ClanPackStatus.APPROACHING)
                .ThenByDescending(slot => slot.Status)
                .ThenBy(slot => slot.TimeToNext.TimeToEnd)
                .ThenBy(slot => slot.TimeToEnd.TimeToEnd),
        ];
        NotifyChanged();
    }

    /// <inheritdoc cref="ClanPackSlotModel.Meet"/>
    public void Meet(Func<int, ClanMemberModel?> who)
    {
        foreach (var slot in SlotModels)
            slot.Meet(who);
        NotifyChanged();
    }

    public void Clear()
    {
        SlotModels = [];
        NotifyChanged();
    }
}
