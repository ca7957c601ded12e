using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using Tarnhook.Rules.Clans;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.ClanWallRewardProto.ClanWallRewardSourceProto;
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

    /// <summary>What somebody's deed brings to everybody of his clan. The last two speak for themselves.</summary>
    static readonly (
        string Id,
        ClanWallRewardProto.ClanWallRewardSourceProto Source,
        string Layout,
        string Title,
        PackElementProto Holds
    )[] gifts =
    [
        ("hunt", BOSS_HUNT_SECTION, "default_layout", "", Reward(BUFF_PE, "sonar.buff", 1)),
        ("hunt-pass", BOSS_HUNT_SECTION, "pass", "", Reward(BUFF_PE, "lure.buff", 1)),
        ("offer", BUNDLE, "", "", Reward(BUFF_PE, "lure.buff", 1)),
        ("water", FISHERY_POWER_REWARD, "", "", Reward(BOOSTER_PE, "pack.small", 1)),
        ("trip", FISHING_TRIP, "", "clan_wall_fishing_trip_title", Reward(BUFF_PE, "sonar.buff", 1)),
        ("monster", MONSTER_CONTRACT, "", "", Reward(BUFF_PE, "damage.buff", 1)),
    ];

    /// <summary>Clans can ask newcomers for so much strength.</summary>
    static readonly long[] needs = [0, 5000, 10_000, 20_000, 40_000, 80_000];

    public void Write(ContentDraft draft)
    {
        var rules = draft.Root.clanSettings!;
        rules.clanRequiredPowerScoreThresholds.Clear();
        rules.clanRequiredPowerScoreThresholds.AddRange(needs);
        (rules.clanSearchPowerScoreStep, rules.clanSearchMaxPowerScore) = (500_000, 15_000_000);
        draft.Root.clanAutoInviteSettings = new()
        {
            titleTranslationId = "clan.offer.title",
            descriptionTranslationId = "clan.offer.text",
            buttonJoinTranslationId = "clan.join",
            buttonApplyTranslationId = "clan.apply",
        };
        foreach (var (id, source, layout, title, holds) in gifts)
            draft.Root.clanWallRewardsTable.Add(
                new()
                {
                    id = id,
                    source = source,
                    layoutId = layout,
                    titleId = title,
                    rewardId = draft.Pack($"clan.gift.{id}", holds),
                }
            );
        foreach (var (level, (hooks, holds)) in chests.Index())
            draft.Root.clanChestTable.Add(
                new()
                {
                    id = $"chest{level + 1}",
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
