using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Duels;

/// <summary>Writes the ladder that duels lead up, from the pond to the open sea.</summary>
sealed class LeagueTables : IContentPart
{
    static readonly (string Id, string Name, int Trophies)[] leagues =
    [
        ("pond", "Pond League", 0),
        ("brook", "Brook League", 150),
        ("reed", "Reed League", 300),
        ("lake", "Lake League", 500),
        ("river", "River League", 750),
        ("harbour", "Harbour League", 1050),
        ("bay", "Bay League", 1400),
        ("coast", "Coast League", 1800),
        ("ocean", "Ocean League", 2300),
        ("storm", "Storm League", 2900),
    ];

    const int Most = 9999;

    /// <summary>A steady player brings his clan three for a duel on average: its chest reckons with them.</summary>
    static readonly (string Result, uint FishAhead, uint Hooks, string Key, string Text)[] hooks =
    [
        ("WIN", 2, 4, "league.hooks.win.clear", "Won, {fishAdv} or more fish ahead"),
        ("WIN", 0, 3, "league.hooks.win", "Won"),
        ("DRAW", 0, 2, "league.hooks.draw", "A draw"),
        ("LOSE", 0, 1, "league.hooks.lose", "Lost, but fished to the end"),
    ];

    /// <summary>Cards that a member may ask the clan for at a time.</summary>
    static readonly (RarityEnumProto Rarity, int Cards)[] requests =
    [
        (RarityEnumProto.COMMON, 10),
        (RarityEnumProto.RARE, 5),
        (RarityEnumProto.EPIC, 3),
        (RarityEnumProto.MYTHICAL, 1),
        (RarityEnumProto.LEGENDARY, 1),
        (RarityEnumProto.SPECIAL, 1),
    ];

    /// <summary>Between two requests for cards.</summary>
    const int Hours = 8;

    public void Write(ContentDraft draft)
    {
        draft.Number("clan.wishes.hours", Hours);
        foreach (var (_, _, _, key, text) in hooks)
            draft.Text(key, text);
        foreach (var (index, (id, name, trophies)) in leagues.Index())
            draft.Root.leagueTable.Add(
                new()
                {
                    id = id,
                    translationId = draft.Text($"league.{id}", name),
                    smallIcon = Asset("leagues", id),
                    pointRange = Range(trophies, index + 1 < leagues.Length ? leagues[index + 1].Trophies - 1 : Most),
                    matchingParams = new(),
                    clanLureRequests = Requests(),
                    hookCalculationParams = Hooks(),
                }
            );
    }

    static ClanLureRequestsModelProto Requests()
    {
        var all = new ClanLureRequestsModelProto { dailyLimit = 3, requestCooldownInSeconds = Hours * 60 * 60 };
        foreach (var (rarity, cards) in requests)
            all.limitsPerRarity.Add(
                new()
                {
                    id = rarity,
                    oneTimeLimit = 3,
                    requestAmount = cards,
                }
            );
        return all;
    }

    static HookCalculationParamsProto Hooks()
    {
        var all = new HookCalculationParamsProto { fallbackHooksNo = 1 };
        foreach (var (result, ahead, amount, key, _) in hooks)
            all.definitions.Add(
                new()
                {
                    result = result,
                    minimalNumberOfFishWithAdvantage = ahead,
                    hooksToAdd = amount,
                    translationId = key,
                }
            );
        return all;
    }
}
