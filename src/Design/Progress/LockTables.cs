using Tarnhook.Design.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Design.Progress;

/// <summary>Writes from which level on each feature is open. The server keeps to it, and the lock over a button names it.</summary>
sealed class LockTables : IContentPart
{
    const int Later = Levels.Last + 1;

    /// <summary>What is locked without a level to show it is not seen until it opens.</summary>
    static readonly (string Feature, int OpenFrom, int? ShownFrom)[] locks =
    [
        ("GEAR", 1, null),
        ("FISH_COLLECTION", 1, null),
        // No level opens what there is no window for yet; its tab tells that it comes.
        ("LICENCE_LOCK", Later, 1),
        ("SKILL_TREE_LOCK", Later, 1),
    ];

    public void Write(ContentDraft draft)
    {
        var hint = draft.Text("lock.level", "Opens at level {0}");
        var later = draft.Text("lock.later", "This comes with a later version of the game.");
        foreach (var (feature, openFrom, shownFrom) in locks)
            draft.Root.lockFeatureTable.Add(
                new()
                {
                    id = feature,
                    hint = openFrom == Later ? later : hint,
                    lockStrategy = Level(openFrom),
                    showLockStrategy = shownFrom is { } level ? Level(level) : null,
                }
            );
    }

    static LockStrategyProto Level(int level) => new() { type = LockTypeEnumProto.LVL, unlockValue = level };
}
