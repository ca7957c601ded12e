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

    /// <summary>h, s and a are helpers, p and b packs.</summary>
    static readonly string[] cards =
    [
        "hsahs" + "aphsa" + "hsbhs" + "ahspa" + "sahsh",
        "ashas" + "hapsh" + "sabah" + "hspha" + "ahsah",
        "shsas" + "haphs" + "spbpa" + "ahpsh" + "sahas",
        "hashs" + "spahp" + "ahbsa" + "phsap" + "shahs",
    ];

    static readonly PackElementProto[] mainRewards =
    [
        Reward(BAIT_PE, "worm.3", 3),
        Reward(BOOSTER_PE, "pack.chest", 1),
        Looks.Reward("frame-buoys"),
        Reward(BAIT_PE, "squid.3", 3),
    ];

    static PackElementProto Thing(char sign, int amount = 1) =>
        sign switch
        {
            'h' => Reward(BUFF_PE, "damage.buff", amount),
            's' => Reward(BUFF_PE, "sonar.buff", amount),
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
        var bingo = new BingoProto
        {
            id = "heron",
            enabled = true,
            bingoAssets = new() { icon = Asset("players", "heron") },
            phrasels = new() { bingoNameId = draft.Text("bingo.heron", "The heron's bingo") },
        };
        foreach (var (index, fields) in cards.Index())
        {
            var card = Card(draft, $"heron.{index + 1}", fields);
            card.mainReward = draft.Pack($"bingo.{card.id}.main", mainRewards[index]);
            draft.Root.bingoCardTable.Add(card);
            bingo.cards.Add(card.id);
        }
        draft.Root.bingoTable.Add(bingo);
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
