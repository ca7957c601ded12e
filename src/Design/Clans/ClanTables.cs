using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using Tarnhook.Rules.Clans;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Clans;

/// <summary>Writes what a clan is: its size, its chest of the week, and what its people say.</summary>
sealed class ClanTables : IContentPart
{
    /// <summary>The clan's people bring some ninety in a week, three duels a day another sixty.</summary>
    static readonly (int Hooks, PackElementProto[] Holds)[] chests =
    [
        (25, [Reward(BOOSTER_PE, "pack.small", 1)]),
        (60, [Reward(BOOSTER_PE, "pack.big", 1)]),
        (110, [Reward(BOOSTER_PE, "pack.big", 1), Reward(RESOURCE_PE, "PURSE", 2)]),
        (170, [Reward(BOOSTER_PE, "pack.chest", 1), Reward(RESOURCE_PE, "PURSE", 3)]),
    ];

    public void Write(ContentDraft draft)
    {
        foreach (var (level, (hooks, holds)) in chests.Index())
            draft.Root.clanChestTable.Add(
                new()
                {
                    id = $"chest{level + 1}",
                    level = (uint)level + 1,
                    requiredHooks = hooks,
                    reward = draft.Pack($"clan.chest{level + 1}", holds),
                    activeStart = new() { date = "2020-01-01 00:00:00" },
                    activeEnd = new() { date = "2120-01-01 00:00:00" },
                }
            );
        foreach (var (kind, lines) in ClanLines.All)
        foreach (var (number, line) in lines.Index())
            draft.Text(ClanLines.Key(kind, number), line);
    }
}
