using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Fisheries;

/// <summary>
/// Writes what some species bring besides their price, one in each water. It is a surprise, not a living: an hour brings
/// hardly one of them.
/// </summary>
sealed class GiftTables : IContentPart
{
    /// <param name="Name">A few words on how the fish has come by it.</param>
    /// <param name="Limit">So often in all; 0 for ever again.</param>
    sealed record Gift(string Fish, string Name, PackElementProto Thing, float Chance, int Limit = 0);

    static readonly Gift[] gifts =
    [
        new("tench", "Tench slime", Reward(BUFF_PE, "lure.buff", 1), .08f),
        new("grouper", "Swallowed whole", Reward(BUFF_PE, "sonar.buff", 1), .08f),
        new("salmon", "From a grateful bear", Reward(BUFF_PE, "damage.buff", 1), .1f),
        new("greenlandshark", "A captain's purse", Reward(RESOURCE_PE, "PURSE", 1), .25f, Limit: 5),
        new("barbel", "Still in its mouth", Reward(BUFF_PE, "chance.buff", 1), .04f),
        new("payara", "Two fangs, two hooks", Reward(BUFF_PE, "multihook.buff", 1), .1f, Limit: 3),
        new("marlin", "Wound round its bill", Reward(BUFF_PE, "line.buff", 1), .2f),
    ];

    public void Write(ContentDraft draft)
    {
        foreach (var gift in gifts)
        {
            var id = gift.Fish + ".gift";
            draft.Root.fishRewards.Add(
                new()
                {
                    id = id,
                    tooltipPhrasel = draft.Text(id, gift.Name),
                    packElement = gift.Thing,
                    chance = gift.Chance,
                    limit = gift.Limit,
                    conditions =
                    {
                        new()
                        {
                            condition = "FISH",
                            parameters =
                            {
                                new() { name = "fishId", value = gift.Fish },
                            },
                        },
                    },
                }
            );
        }
    }
}
