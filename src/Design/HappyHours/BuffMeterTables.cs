using Tarnhook.Design.Content;
using Tarnhook.Design.Events;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.HappyHours;

/// <summary>
/// Writes the meter of the happy hours. Two helpers cost nothing then: with them alone the first reward comes after five
/// minutes, and with two more of his own somebody who fishes for twenty minutes reaches the last.
/// </summary>
sealed class BuffMeterTables : IContentPart
{
    public void Write(ContentDraft draft)
    {
        draft.Root.buffMeterSettings = new() { id = "default", enabled = true };
        var score = new BuffMeterScoringSettingsProto
        {
            id = "helpers",
            pointsForNormalFishing = 1,
            pointsForBossFishing = 5,
        };
        foreach (var (place, points) in ((int[])[1, 2, 3, 5, 7, 9, 12, 15]).Index())
            score.pointsForBuffs.Add(new() { buffsAmount = place + 1, points = points });
        draft.Root.buffMeterScoringTable.Add(score);

        var meter = new BuffMeterProto
        {
            id = "helpers",
            enabled = true,
            buffMeterScoringSettingsId = score.id,
        };
        Threshold(15, "sonar", null, Reward(BUFF_PE, "sonar.buff", 1));
        Threshold(40, "coin", null, EventBaskets.Purse(1));
        Threshold(
            75,
            "energy",
            Offer("helpers", 12, 45),
            Reward(BUFF_PE, "lure.buff", 1),
            Reward(BUFF_PE, "damage.buff", 1)
        );
        Threshold(110, "coin", null, EventBaskets.Purse(1));
        Threshold(150, "chest", Offer("chests", 13, 35), Reward(BUFF_PE, "multihook.buff", 3));
        draft.Root.buffMeterTable.Add(meter);

        void Threshold(int points, string icon, string? offer, params PackElementProto[] free)
        {
            var threshold = new BuffMeterThresholdProto
            {
                id = $"helpers.{points}",
                requiredPoints = points,
                thresholdIcon = Asset("icons", icon),
                thresholdOfferId = offer,
            };
            threshold.freeRewards.AddRange(free);
            meter.thresholds.Add(threshold);
        }

        string Offer(string what, int pearls, int discount)
        {
            var id = "meter." + what;
            draft.Root.buffMeterThresholdOfferTable.Add(
                new()
                {
                    id = id,
                    packId = draft.Pack(
                        id,
                        what == "helpers"
                            ? [Reward(BUFF_PE, "lure.buff", 2), Reward(BUFF_PE, "damage.buff", 2)]
                            : [Reward(BOOSTER_PE, "pack.chest", 1), Reward(BUFF_PE, "sonar.buff", 2)]
                    ),
                    descriptionPhraselID = draft.Text(
                        id,
                        what == "helpers" ? "Helpers for the rest of the day" : "A chest for a day well fished"
                    ),
                    inGamePrice = new() { prices = { Pearls(pearls) } },
                    discountLabelVisible = true,
                    discountTranslationId = "buffMeter.discount",
                    discountValue = $"{discount}",
                }
            );
            return id;
        }
    }
}
