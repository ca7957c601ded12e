using Tarnhook.Design.Content;
using Tarnhook.Design.Vanity;
using Tarnhook.Protocol;
using Tarnhook.Rules.Guests;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Guests;

/// <summary>
/// Writes the rounds of bonanza: five cards, each a little rarer than the one before, and a ladder of five rewards. The
/// steps are parts of what the player usually lands with such cards.
/// </summary>
sealed class BonanzaTables : IContentPart
{
    const int Cards = 5;

    static readonly string[] rarities = ["COMMON", "RARE", "EPIC", "MYTHICAL", "LEGENDARY"];

    /// <summary>Of the first card and of the last one.</summary>
    static readonly (int First, int Last)[] weights = [(60, 20), (28, 30), (9, 28), (2, 14), (1, 8)];

    public void Write(ContentDraft draft)
    {
        var game = new BonanzaEventProto
        {
            id = "bonanza",
            enabled = true,
            title = draft.Text("bonanza.title", "Bonanza"),
            roundDifficultyListId = "bonanza",
        };
        for (int card = 0; card < Cards; card++)
        {
            var draw = new BonanzaRoundFishDrawProto { redrawsNumber = 2 };
            foreach (var (rarity, (first, last)) in rarities.Zip(weights))
                draw.elements.Add(new() { id = rarity, drawWeight = first + (last - first) * card / (Cards - 1f) });
            draw.redrawPrices.Add(
                new()
                {
                    id = "token",
                    resource = "default",
                    price = 1,
                }
            );
            game.roundFishDraws.Add(draw);
        }
        draft.Root.bonanzaEventTable.Add(game);
        draft.Root.abOptions.Add(new() { id = "bonanzaPrice", value = $"{BonanzaRules.Price}" });
        draft.Root.abOptions.Add(new() { id = "bonanzaLevelsWaters", value = "true" });

        var ladders = new BonanzaRoundDifficultyListProto { id = "bonanza" };
        // The frame is only there until it has been won.
        ladders.entries.Add(Ladder("shells", 2, Looks.Reward("frame-shells")));
        ladders.entries.Add(Ladder("chest", 1, Reward(BOOSTER_PE, "pack.chest", 1)));
        draft.Root.bonanzaRoundDifficultyListTable.Add(ladders);
    }

    static BonanzaRoundDifficultyEntryProto Ladder(string id, float weight, PackElementProto best)
    {
        var ladder = new BonanzaRoundDifficultyEntryProto { id = id, drawWeight = weight };
        Step(.2f, .18f, Reward(RESOURCE_PE, "PURSE", 1));
        Step(.45f, .38f, Reward(BOOSTER_PE, "pack.small", 1));
        Step(.7f, .58f, Reward(BUFF_PE, "lure.buff", 2));
        Step(1, .78f, Reward(BOOSTER_PE, "pack.big", 1));
        Step(1.7f, 1, best);
        return ladder;

        void Step(float share, float place, PackElementProto reward)
        {
            var step = new BonanzaRoundThresholdProto { difficulty = share, distanceParameter = place };
            step.rewards.Add(reward);
            ladder.thresholds.Add(step);
        }
    }
}
