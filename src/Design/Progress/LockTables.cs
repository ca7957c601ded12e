using Tarnhook.Design.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Design.Progress;

/// <summary>Writes from which level on each feature is open. The server keeps to it, and the lock over a button names it.</summary>
sealed class LockTables : IContentPart
{
    static readonly (int Level, string[] Features)[] locks =
    [
        (1, ["FISH_COLLECTION", "GEAR", "MAP", "PROFILE", "QUESTS", "PVP_BOOSTERS"]),
        (2, ["ACHIEVEMENTS"]),
        (3, ["PVP", "RETENTION_CALENDAR"]),
        (5, ["SHOP", "BUFF_SONAR", "BUFF_WEIGHT"]),
        (6, ["SHORT_EVENTS"]),
        (8, ["FISHING_PASS", "BUFF_SPEED"]),
        (9, ["OFFER_PACK"]),
        (10, ["CLAN"]),
        (12, ["CHAMPIONSHIP", "CHALLENGE", "RANKING", "BUFF_FISHING_LINE"]),
        (13, ["VILLAGE_LOCK"]),
        (14, ["BOSS_COLLECTION"]),
        (15, ["LICENCE_LOCK", "VIP_POINTS", "BUFF_PROBABILITY"]),
        (19, ["SKILL_TREE_LOCK", "POWER_SCORE", "BUFF_LUCK", "BUFF_MULTI_HOOK"]),
        (21, ["PRO_BAITS"]),
        (23, ["MULTIFISHING"]),
    ];

    /// <summary>From which level on it is open.</summary>
    public static int LevelOf(string feature) => locks.First(each => each.Features.Contains(feature)).Level;

    public void Write(ContentDraft draft)
    {
        draft.Text("lock.level", "Opens at level {0}");
        // A lock is to be seen from one level before it opens: what lies further ahead would only be in the way.
        foreach (var (level, features) in locks)
        foreach (var feature in features)
            draft.Lock(feature, level, level > 1 ? level - 1 : null);
    }
}
