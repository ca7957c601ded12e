using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Clans;

/// <summary>
/// The chest of the week: everybody of the clan brings hooks from duels, and on Sunday it is opened. Who forgets it gets
/// it afterwards.
/// </summary>
public sealed class ClanChest : RunPart<ClanChest.Week>
{
    public sealed class Week : RunState
    {
        /// <summary>What the player has brought.</summary>
        public int Hooks { get; set; }
        public bool IsOpened { get; set; }
    }

    const string Name = "clan-chest";
    const string Source = "ClanChest";

    /// <summary>What somebody brings who plays every evening; most bring a part of it.</summary>
    const double Keen = 9;

    protected override IEnumerable<Schedule> Schedules =>
        Player.Membership.Clan > 0 && Levels.Count > 0 && !Player.Part<ClanPacks>().IsOn ? [Schedule.Weekly(Name)] : [];

    protected override bool IsKnown(Week week) => Levels.Count > 0;

    IReadOnlyList<ClanChestProto> Levels => [.. World.Content.Root.clanChestTable.OrderBy(each => each.requiredHooks)];

    public override void Hear(Deed deed)
    {
        if (deed.Kind != DeedKind.ClanHooksGained || Current(Name) is not { } week)
            return;
        week.Hooks += (int)deed.Amount;
        Greet();
    }

    [Developers.Command("Puts hooks into the chest of the clan")]
    public void Bring(int hooks)
    {
        var week = Current(Name) ?? throw new RefusedException("the clan has no chest now");
        week.Hooks = Math.Max(0, week.Hooks + hooks);
        Greet();
    }

    /// <summary>What he has brought stays with the clan that he leaves; what stands ready for him he takes along.</summary>
    internal void Leave()
    {
        if (Current(Name) is not { } week)
            return;
        if (World.Now >= LastDay(week) && Ready(week) is { } chest)
        {
            Player.RewardBook.Grant(chest.reward, Source);
            week.IsOpened = true;
        }
        week.Hooks = 0;
    }

    protected override void Close(Week week)
    {
        if (Ready(week) is { } chest)
            Player.RewardBook.Grant(chest.reward, Source);
    }

    IEnumerable<(string Id, int Hooks)> Parts(Week week) =>
        Player.Membership.Current is { } clan
            ? Player
                .Membership.MatesIn(clan)
                .Select(mate => ($"{mate.Who.Number}", mate.Who.PointsIn(week.Run, Keen)))
                .Append(($"{Player.Profile.Describe().id}", week.Hooks))
            : [];

    ClanChestProto? Reached(Week week)
    {
        int all = Parts(week).Sum(part => part.Hooks);
        return Levels.LastOrDefault(level => level.requiredHooks <= all);
    }

    /// <summary>What the player can still have of it: it opens only for those who have brought something.</summary>
    ClanChestProto? Ready(Week week) => !week.IsOpened && week.Hooks > 0 ? Reached(week) : null;

    static DateTimeOffset LastDay(Week week) => week.Run.End.AddDays(-1);

    public override void Greet()
    {
        if (Describe() is { } info)
            Player.Send(info);
    }

    public ClanChestInfo? Describe()
    {
        if (Current(Name) is not { } week || Player.Membership.Clan == 0)
            return null;
        var parts = Parts(week).ToList();
        int all = parts.Sum(part => part.Hooks);
        bool isReady = World.Now >= LastDay(week) && Ready(week) != null;
        var info = new ClanChestInfo
        {
            chestId = (Reached(week) ?? Levels[0]).id,
            crownsInChest = all,
            totalCrowns = all,
            status =
                isReady ? ClanChestStatus.READY_TO_OPEN
                // On the day itself nothing was in it, or it is empty already.
                : week.IsOpened || World.Now >= LastDay(week) ? ClanChestStatus.APPROACHING
                : ClanChestStatus.ACTIVE,
            timeToEnd = Run.Seconds((World.Now < LastDay(week) ? LastDay(week) : week.Run.End) - World.Now),
            timeToNext = Run.Seconds(week.Run.End - World.Now),
            canParticipate = true,
            reachedChestLevel = Levels.Count(level => level.requiredHooks <= all),
        };
        info.activeChestIds.AddRange(Levels.Select(level => level.id!));
        info.members.AddRange(parts.Select(part => new ClanChestPlayerInfo { id = part.Id, crowns = part.Hooks }));
        return info;
    }

    public (string Id, ClaimableReward? Reward) Open()
    {
        if (Current(Name) is not { } week || World.Now < LastDay(week) || Ready(week) is not { } chest)
            throw new RefusedException("the chest is closed");
        week.IsOpened = true;
        Player.Did(new(DeedKind.ClanChestOpened, chest.id!));
        Greet();
        return (chest.id!, Player.RewardBook.Make(chest.reward, Source));
    }
}
