using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Wire;

namespace Tarnhook.Server.Arena;

// What opens the strongest fish.
public sealed partial class Arenas
{
    readonly Dictionary<ArenaFishLockRequirementProto, Goal> judges = [];

    ArenaFishLockProto? LockOf(ArenaFishProto fish) =>
        World.Content.Root.arenaFishLocksTable.Find(each => each.id == fish.lockId);

    static string Key(ArenaFishLockProto locked, int goal) => $"{locked.id}.{goal}";

    bool IsLocked(Match match, ArenaFishProto fish) => LockOf(fish) is { } locked && !IsOpen(match, locked);

    static bool IsOpen(Match match, ArenaFishLockProto locked) =>
        locked
            .requirements.Index()
            .All(each => match.Done.GetValueOrDefault(Key(locked, each.Index)) >= each.Item.requiredPoints);

    /// <summary>Two fish can lie behind the same lock.</summary>
    IEnumerable<(string Key, ArenaFishLockRequirementProto Goal, ArenaFishLockProto Lock)> GoalsOf(Match match) =>
        from locked in SetupOf(match).fishes.Select(LockOf).OfType<ArenaFishLockProto>().Distinct()
        from each in locked.requirements.Index()
        select (Key(locked, each.Index), each.Item, locked);

    /// <summary>Everything counts from the first day on, also what is landed in the arena itself.</summary>
    public override void Hear(Deed deed)
    {
        if (Now is not { } match)
            return;
        if (deed.Kind == DeedKind.ArenaFishCaught)
            deed = deed with { Kind = DeedKind.FishCaught };
        bool hasOpened = false;
        foreach (var (key, goal, locked) in GoalsOf(match))
        {
            int done = match.Done.GetValueOrDefault(key),
                more = (int)Math.Min(JudgeOf(goal)?.Count(deed) ?? 0, goal.requiredPoints - done);
            if (more <= 0)
                continue;
            match.Done[key] = done + more;
            hasOpened |= IsOpen(match, locked);
        }
        if (hasOpened)
            Player.Send(new ArenaFishLockUnlockedNotification());
    }

    Goal? JudgeOf(ArenaFishLockRequirementProto goal)
    {
        if (!judges.TryGetValue(goal, out var judge) && Goal.Of(goal.target!, World.Content) is { } made)
            judges[goal] = judge = made;
        return judge;
    }

    IEnumerable<ArenaFishLock> Describe(Match match, ArenaFishLockProto locked) =>
        locked.requirements.Select(
            (goal, index) =>
                new ArenaFishLock
                {
                    translation = new()
                    {
                        isSet = true,
                        translationId = goal.translationId!,
                        parameters =
                        {
                            new ParametrizedTranslationParameter { key = "amount", value = $"{goal.requiredPoints}" },
                        },
                    },
                    currentProgress = match.Done.GetValueOrDefault(Key(locked, index)),
                    requiredPoints = goal.requiredPoints,
                    shortcut = goal.shortcut?.Tell() ?? new(),
                }
        );
}
