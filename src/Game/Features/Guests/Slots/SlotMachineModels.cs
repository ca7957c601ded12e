using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Guests;

/// <summary>A machine, and which of its visits.</summary>
public sealed record SlotMachineId(string Id, ulong InstanceId) : InstanceIdModel<string, ulong>(Id, InstanceId);

/// <summary>The machines that there are now.</summary>
public sealed class AvailableSlotMachinesModel : UpdatableModel, IAmountNotification
{
    readonly List<SlotMachineModel> coming = [];
    TimerTask? refreshNeededTimerTask;

    /// <summary>The time of one has run out.</summary>
    public OrderedDelegate RefreshNeeded { get; } = new();
    public List<SlotMachineModel> SlotMachines { get; } = [];

    /// <summary>When the next one comes, if it has said so.</summary>
    public TimeModel? NextComes => coming.MinBy(machine => machine.EndTime.TimeToEnd)?.EndTime;

    public void Update(List<SlotMachine> records)
    {
        Merge(SlotMachines, records.FindAll(record => record.status == FeatureCommons.Status.ACTIVE));
        Merge(coming, records.FindAll(record => record.status == FeatureCommons.Status.APPROACHING));
        NotifyChanged();
    }

    void Merge(List<SlotMachineModel> machines, List<SlotMachine> records)
    {
        foreach (var record in records)
        {
            if (LiveContent.GetSlotMachine(record.id, canBeNull: true) is not { } content)
                continue;
            var id = new SlotMachineId(record.id!, record.instanceId);
            if (machines.Find(known => known.Id == id) is not { } machine)
                machines.Add(machine = new(id, content, OnRefreshNeeded));
            machine.Update(record);
        }
        machines.RemoveAll(machine =>
            !records.Exists(record => record.id == machine.Id.Id && record.instanceId == machine.Id.InstanceId)
        );
    }

    public SlotMachineModel? GetSlotMachine(SlotMachineId id) => SlotMachines.Find(machine => machine.Id == id);

    public int GetAmountNotification() => SlotMachines.Sum(machine => machine.GetAmountNotification());

    /// <summary>Several that end in one moment ask once.</summary>
    void OnRefreshNeeded()
    {
        if (refreshNeededTimerTask is not null)
            return;
        refreshNeededTimerTask = TimerTask.Create(
            () =>
            {
                refreshNeededTimerTask?.Dispose();
                refreshNeededTimerTask = null;
                RefreshNeeded.Invoke();
            },
            nameof(AvailableSlotMachinesModel),
            this,
            TimerTaskType.PastAndFuture
        );
        refreshNeededTimerTask.Schedule(0);
    }
}

/// <summary>A slot machine as it stands for the player.</summary>
public sealed class SlotMachineModel : UpdatableModel, IAmountNotification
{
    readonly SlotMachineContentModel content;
    readonly TimerTask end;
    SlotMachineConfigContentModel? config;

    public SlotMachineModel(SlotMachineId id, SlotMachineContentModel content, Action refreshNeeded)
    {
        (Id, this.content) = (id, content);
        end = TimerTask.Create(refreshNeeded, "SlotMachineModel", this, TimerTaskType.OnlyFuture);
    }

    public SlotMachineId Id { get; }
    public TimeModel EndTime { get; private set; } = TimeModel.FromSecondsFromNow(0);
    public int Spins { get; private set; }

    /// <summary>On the way to the next mark of the meter.</summary>
    public int Points { get; private set; }
    public int SymbolScoreRewardGroupIndex { get; private set; }

    /// <summary>-1 when all marks are reached.</summary>
    public int SymbolScoreRewardIndex { get; private set; }
    public bool WasSeen { get; private set; }
    public string NameId => content.NameId;
    public ShortcutButtonContentModel? ShortcutButton => content.ShortcutButton;
    public int Priority => content.Priority;
    public SlotMachineType Type => content.Type;
    public AssetBundleEntryModel Icon => content.Icon;
    public AssetBundleEntryModel CharacterIcon => content.CharacterIcon;
    public List<string> TopBarResources => content.TopBarResources;
    public List<SlotMachineScoreRewardGroupContentModel> RewardGroups => content.RewardGroups;
    public bool RepeatLastScoreRewardGroup => content.RepeatLastScoreRewardGroup;
    public SlotMachineConfigContentModel Config => config ??= content.GetConfig(Spins);
    public SlotMachineContentModel Content => content;
    public SinglePriceContentModel Price => Config.SpinPrice.DefaultPrice!;

    /// <summary>Another way to pay a pull; none where there is only one.</summary>
    public SinglePriceContentModel? AlternativePrice => Config.SpinPrice.AlternativePrice;

    public void Update(SlotMachine record)
    {
        (Spins, Points) = (record.spins, record.points);
        (SymbolScoreRewardGroupIndex, SymbolScoreRewardIndex) = (record.scoreRewardGroupIndex, record.scoreRewardIndex);
        EndTime = TimeModel.FromSecondsFromNow(record.timeToRefresh);
        end.Schedule(record.timeToRefresh);
        config = content.GetConfig(Spins);
        NotifyChanged();
    }

    public void NotifySeen()
    {
        WasSeen = true;
        NotifyChanged();
    }

    public bool ShowPayTableAtEntrance => content.ShowPayTableAtEntrance;

    public int GetAmountNotification() => WasSeen || content.DisableNewIndicator ? 0 : 1;

    /// <summary>What costs nothing can be had as often as one likes.</summary>
    public static int GetPossibleDraws(ResourcesModel resources, SinglePriceContentModel price) =>
        price.Price > 0 ? (resources.GetResource(price.ResourceType)?.Amount ?? 0) / price.Price : int.MaxValue;

    /// <summary>Whoever cannot pay so many pulls gets none.</summary>
    public int LeastDraws => Math.Max(1, Config.Multipliers.FirstOrDefault()?.MaxPossibleDraws ?? 1);

    public bool CanPull(ResourcesModel resources, SinglePriceContentModel price) =>
        GetPossibleDraws(resources, price) >= LeastDraws;

    /// <summary>The bets that this wallet can pay; 1 in any case.</summary>
    public List<int> GetAvailableMultipliers(ResourcesModel resources, SinglePriceContentModel price)
    {
        int possible = GetPossibleDraws(resources, price);
        var bets = Config.Multipliers.FindLast(tier => tier.MaxPossibleDraws <= possible)?.Multipliers ?? [];
        return bets.FindAll(bet => bet <= possible) is { Count: > 0 } some ? some : [1];
    }

    public SlotMeter Meter => new(this, SymbolScoreRewardGroupIndex, SymbolScoreRewardIndex, Points);

    public override void Dispose()
    {
        end.Dispose();
        base.Dispose();
    }
}

/// <summary>Where a meter stands. What is over at a mark counts for the next one, as on the server.</summary>
/// <param name="Step">The mark that comes next; -1 for none.</param>
public readonly record struct SlotMeter(SlotMachineModel Machine, int Group, int Step, int Points)
{
    /// <summary>None behind the last mark, or on a machine without any.</summary>
    public SlotMachineSymbolScoreRewardContentModel? Next =>
        Machine.RewardGroups.ElementAtOrDefault(Group)?.SymbolRewards.ElementAtOrDefault(Step);
    public int Required => Next?.Points ?? 0;

    /// <summary>With so many more points, but no further than to the next mark.</summary>
    /// <param name="left">Those that count for the mark after it.</param>
    public SlotMeter Fill(int more, out int left)
    {
        int room = Next is null ? more : Required - Points;
        left = Math.Max(0, more - room);
        return this with { Points = Points + more - left };
    }

    /// <summary>The mark is reached: the next one, from 0 on.</summary>
    public SlotMeter GoOn()
    {
        if (Step + 1 < Machine.RewardGroups[Group].SymbolRewards.Count)
            return this with { Step = Step + 1, Points = 0 };
        if (Group + 1 < Machine.RewardGroups.Count)
            return this with { Group = Group + 1, Step = 0, Points = 0 };
        return this with { Step = Machine.RepeatLastScoreRewardGroup ? 0 : -1, Points = 0 };
    }
}

/// <summary>What a pull has brought, and how the meter stood before.</summary>
public sealed record SlotMachineDrawModel(
    SlotMachineOutcomeContentModel Outcome,
    int Multiplier,
    SlotMeter Before,
    ClaimableRewardModel? ResourceReward,
    ClaimableRewardModel? NonResourceReward,
    IReadOnlyList<ClaimableRewardModel> ScoreReward
)
{
    public int Points => Outcome.Points * Multiplier;
}
