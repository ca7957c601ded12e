using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;

namespace Tarnhook.Server.Monsters;

// What has to be done before a monster comes: whatever a design asks for, or else others of its water caught.
public sealed partial class MonsterHunts
{
    /// <summary>By monster, how far he has come with what it asks for.</summary>
    public Dictionary<string, int> Done { get; set; } = [];

    IReadOnlyList<(string Key, Goal? Goal)>? goals;

    IReadOnlyList<(string Key, Goal? Goal)> Goals =>
        goals ??= [
            .. from monster in Design.monsterTable
            from each in monster.locks
            where each.target != null
            select (KeyOf(monster, each), Goal.Of(each.target!, World.Content)),
        ];

    static string KeyOf(MonsterProto monster, MonsterLockProto asked) => $"{monster.id}/{monster.locks.IndexOf(asked)}";

    void CountForLocks(Deed deed)
    {
        foreach (var (key, goal) in Goals)
            if ((int?)goal?.Count(deed) is > 0 and var more)
                Done[key] = Done.GetValueOrDefault(key) + more;
    }

    internal int DoneFor(MonsterProto monster, MonsterLockProto asked) =>
        asked.target == null ? Player.MonsterBook.OthersCaught(monster) : Done.GetValueOrDefault(KeyOf(monster, asked));
}
