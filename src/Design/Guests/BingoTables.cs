using Tarnhook.Design.Content;
using Tarnhook.Design.Vanity;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Guests;

/// <summary>
/// Writes the bingo: cards of five by five fields, each of which pays. Luck only says what comes first, so that this is the
/// game for those who like to know what they get. The heron knows where golden fish bite, and brings the baits for them;
/// the look on the third card comes once.
/// </summary>
sealed class BingoTables : IContentPart
{
    const int Size = 5;

    /// <param name="Water">Behind the heron; none for wherever the player is.</param>
    /// <param name="Cards">Field by field: h, s and a are helpers, p and b packs.</param>
    /// <param name="Main">For the whole of each card.</param>
    sealed record Game(string Id, string Name, string? Water, string[] Cards, PackElementProto[] Main);

    static readonly string[] dayCards =
    [
        "hsahs" + "aphsa" + "hsbhs" + "ahspa" + "sahsh",
        "ashas" + "hapsh" + "sabah" + "hspha" + "ahsah",
        "shsas" + "haphs" + "spbpa" + "ahpsh" + "sahas",
        "hashs" + "spahp" + "ahbsa" + "phsap" + "shahs",
    ];

    static readonly string[] nightCards =
    [
        "sahas" + "hpsph" + "asbsa" + "hpsph" + "sahas",
        "phshp" + "sasas" + "habah" + "sasas" + "hphsh",
    ];

    static readonly PackElementProto[] dayPrizes =
    [
        Reward(BAIT_PE, "worm.3", 3),
        Reward(BOOSTER_PE, "pack.chest", 1),
        Looks.Reward("frame-buoys"),
        Reward(BAIT_PE, "squid.3", 3),
    ];

    static readonly PackElementProto[] nightPrizes =
    [
        Reward(BAIT_PE, "shrimp.3", 3),
        Reward(RESOURCE_PE, "HARD_CURRENCY", 15),
    ];

    static readonly Game[] games =
    [
        new("heron", "The heron's bingo", null, dayCards, dayPrizes),
        new("heron-night", "Bingo by night", "fjord", nightCards, nightPrizes),
    ];

    static PackElementProto Thing(char sign, int amount = 1) =>
        sign switch
        {
            'h' => Reward(BUFF_PE, "damage.buff", amount),
            's' => Reward(RESOURCE_PE, "PURSE", amount),
            'a' => Reward(BUFF_PE, "lure.buff", amount),
            'p' => Reward(BOOSTER_PE, "pack.small", amount),
            _ => Reward(BOOSTER_PE, "pack.big", amount),
        };

    public void Write(ContentDraft draft)
    {
        draft.Root.bingoSettings = new()
        {
            enabled = true,
            mainscreenIcon = Asset("icons", "bingo"),
            showCurrencyState = true,
        };
        foreach (var game in games)
        {
            var bingo = new BingoProto
            {
                id = game.Id,
                enabled = true,
                bingoAssets = new()
                {
                    icon = Asset("players", "heron"),
                    background = game.Water is { } water ? Asset("fishery-" + water, "card") : null,
                },
                phrasels = new() { bingoNameId = draft.Text("bingo." + game.Id, game.Name) },
            };
            foreach (var (index, fields) in game.Cards.Index())
            {
                var card = Card(draft, $"{game.Id}.{index + 1}", fields);
                card.mainReward = draft.Pack($"bingo.{card.id}.main", game.Main[index]);
                draft.Root.bingoCardTable.Add(card);
                bingo.cards.Add(card.id);
            }
            draft.Root.bingoTable.Add(bingo);
        }
    }

    static BingoCardProto Card(ContentDraft draft, string id, string fields)
    {
        var card = new BingoCardProto
        {
            id = id,
            singleDrawPrice = new() { id = "token", resource = "default" },
            multiDrawPrice = new()
            {
                id = "tokens",
                resource = "default",
                multiplier = 3,
            },
            jokerSingleDrawPrice = new()
            {
                id = "joker",
                resource = "default",
                price = 2,
            },
            disableMultiSpinWhenNotEnoughFields = true,
            ascendingDiagonalReward = Line("up", 'p'),
            descendingDiagonalReward = Line("down", 'p'),
        };
        card.singleDrawPrice.thresholds.Add(new() { count = 0, price = 1 });
        card.multiDrawPrice.thresholds.Add(new() { count = 0, price = 3 });
        foreach (var (index, sign) in fields.Index())
            card.fields.Add(
                new()
                {
                    id = $"{index + 1}",
                    weight = 1,
                    reward = draft.Pack($"bingo.{id}.{index + 1}", Thing(sign)),
                }
            );
        for (int i = 0; i < Size; i++)
        {
            card.rowRewards.Add(Line($"row{i + 1}", "hsash"[i], 2));
            card.columnRewards.Add(Line($"column{i + 1}", "pphpp"[i]));
        }
        return card;

        BingoCardSpecialRewardProto Line(string name, char sign, int amount = 1) =>
            new() { id = name, reward = draft.Pack($"bingo.{id}.{name}", Thing(sign, amount)) };
    }
}
