using Tarnhook.Design.Content;
using Tarnhook.Design.Vanity;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Guests;

/// <summary>
/// Writes the wheels of fortune: one with helpers, one with cards. Each costs a token, has no blanks, and no field that
/// brings back what was paid. When its look has been won a chest takes that place.
/// </summary>
sealed class WheelTables : IContentPart
{
    /// <param name="Weight">Of a thousand; the jackpot has what is left.</param>
    sealed record Field(string Rarity, int Weight, PackElementTypeEnumProto Kind, string Id, int Amount);

    static readonly Field[] helpers =
    [
        new("COMMON", 225, RESOURCE_PE, "PURSE", 1),
        new("RARE", 75, BUFF_PE, "damage.buff", 2),
        new("COMMON", 225, BUFF_PE, "lure.buff", 1),
        new("EPIC", 40, BUFF_PE, "sonar.buff", 4),
        new("COMMON", 225, BUFF_PE, "damage.buff", 1),
        new("RARE", 75, BUFF_PE, "lure.buff", 2),
        new("LEGENDARY", 15, BUFF_PE, "damage.buff", 10),
        new("RARE", 75, BUFF_PE, "sonar.buff", 2),
        new("EPIC", 40, BUFF_PE, "lure.buff", 4),
    ];

    static readonly Field[] cards =
    [
        new("COMMON", 250, RESOURCE_PE, "PURSE", 1),
        new("RARE", 170, BOOSTER_PE, "pack.small", 1),
        new("COMMON", 250, BUFF_PE, "lure.buff", 1),
        new("EPIC", 30, BOOSTER_PE, "pack.big", 1),
        new("COMMON", 249, BUFF_PE, "damage.buff", 1),
        new("LEGENDARY", 6, BOOSTER_PE, "pack.chest", 1),
        new("RARE", 40, BOOSTER_PE, "pack.small", 2),
    ];

    public void Write(ContentDraft draft)
    {
        Chain(
            draft,
            "helpers",
            draft.Text("wheel.helpers", "Wheel of fortune: helpers"),
            "energy",
            "fjord",
            helpers,
            "frame-compass",
            [(3, BUFF_PE, "lure.buff", 2), (4, BUFF_PE, "damage.buff", 3), (5, BOOSTER_PE, "pack.big", 1)]
        );
        Chain(
            draft,
            "cards",
            draft.Text("wheel.cards", "Wheel of fortune: tackle"),
            "lure",
            "reef",
            cards,
            "frame-lantern",
            [(3, BOOSTER_PE, "pack.small", 1), (4, BOOSTER_PE, "pack.small", 2), (5, BOOSTER_PE, "pack.big", 1)]
        );
    }

    static void Chain(
        ContentDraft draft,
        string id,
        string name,
        string icon,
        string water,
        Field[] fields,
        string look,
        (int Spins, PackElementTypeEnumProto Kind, string Id, int Amount)[] sure
    )
    {
        var chain = new FortuneWheelProto { id = "wheel." + id };
        PackElementProto[] jackpots = [Looks.Reward(look), Reward(BOOSTER_PE, "pack.chest", 2)];
        foreach (var (round, jackpot) in jackpots.Index())
            chain.wheels.Add(Wheel(draft, $"wheel.{id}.{round + 1}", name, icon, water, fields, jackpot, round == 0));
        int before = 0;
        foreach (var (index, stage) in sure.Index())
        {
            chain.guaranteedRewards.Add(
                new()
                {
                    spins = stage.Spins,
                    reward = draft.Pack($"{chain.id}.sure{index + 1}", Reward(stage.Kind, stage.Id, stage.Amount)),
                    loop = index == sure.Length - 1,
                    minimalSpinsNeeded = before,
                }
            );
            before += stage.Spins;
        }
        draft.Root.fortuneWheelTable.Add(chain);
    }

    static WheelProto Wheel(
        ContentDraft draft,
        string id,
        string name,
        string icon,
        string water,
        Field[] fields,
        PackElementProto jackpot,
        bool isOnce
    )
    {
        var wheel = new WheelProto
        {
            id = id,
            returnRewards = true,
            translationId = name,
            icon = Asset("icons", icon),
            background = Asset("fishery-" + water, "card"),
            character = Asset("players", "octopus"),
            enableAutospins = true,
            skipAnimationsMultispinThreshold = 5,
        };
        foreach (var (index, field) in fields.Index())
            wheel.fields.Add(
                new()
                {
                    id = $"{index + 1}",
                    weight = field.Weight,
                    rarity = field.Rarity,
                    reward = draft.Pack($"{id}.{index + 1}", Reward(field.Kind, field.Id, field.Amount)),
                }
            );
        wheel.fields.Add(
            new()
            {
                id = "jackpot",
                weight = 1000 - fields.Sum(field => field.Weight),
                rarity = "JACKPOT",
                reward = draft.Pack($"{id}.jackpot", jackpot),
                drawableOnce = isOnce,
            }
        );
        if (isOnce)
        {
            wheel.hideAfter = new()
            {
                fieldsDrawnHide = new() { type = FieldsDrawnHideProto.FieldDrawnHideTypeProto.ANY },
            };
            wheel.hideAfter.fieldsDrawnHide.fieldsDrawn.Add("jackpot");
        }
        wheel.prices.Add(Tokens(1));
        foreach (int count in (int[])[3, 5])
        {
            var bet = new WheelMultiSpinProto
            {
                id = $"{count}",
                multiRandomCount = count,
                singleSpinAnimationTimeClamp = 1.2f,
            };
            bet.multiRandomPrices.Add(Tokens(count));
            wheel.multiSpinDefinitions.Add(bet);
        }
        wheel.topBarResources.AddRange(["default", "SOFT_CURRENCY", "HARD_CURRENCY"]);
        return wheel;
    }

    static SinglePriceModelProto Tokens(int amount) =>
        new()
        {
            id = "tokens",
            resource = "default",
            price = amount,
        };
}
