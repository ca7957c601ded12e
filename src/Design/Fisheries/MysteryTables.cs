using Tarnhook.Design.Content;
using Tarnhook.Design.Progress;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Fisheries;

/// <summary>
/// What the fish of mysterious lures bring beside their coins. Their cards are in packs, seldom; see
/// <see cref="CardPack.Mystery"/>.
/// </summary>
sealed class MysteryTables : IContentPart
{
    /// <summary>All of them bring the same.</summary>
    public const string Id = "mystery";

    /// <summary>Cards that show what such a lure is.</summary>
    public const int Cards = 3;

    public const int CastsForCard = 3;

    /// <summary>By the size of the fish, which its stars tell: one of these, and how often.</summary>
    static readonly (int Stars, string Title, (int Weight, PackElementProto Reward)[] Some)[] gifts =
    [
        (1, "Up to five stars", [(3, RewardPearls(4)), (1, Pack(CardPacks.Small))]),
        (6, "From six stars on", [(3, RewardPearls(8)), (1, Pack(CardPacks.Big))]),
        (10, "From ten stars on", [(3, RewardPearls(20)), (1, Pack(CardPacks.Chest))]),
    ];

    public void Write(ContentDraft draft)
    {
        var drawn = new MysteriousFishRewardProto { id = Id };
        var shown = new MysteriousFishDisplayRewardProto { id = Id };
        foreach (var (index, (stars, title, some)) in gifts.Index())
        {
            var entry = new MysteriousFishRewardEntryProto
            {
                starsRange = Range(stars, index + 1 < gifts.Length ? gifts[index + 1].Stars - 1 : int.MaxValue),
            };
            var line = new MysteriousFishDisplayRewardEntryProto { translationId = draft.Text($"{Id}.{stars}", title) };
            foreach (var (weight, reward) in some)
            {
                entry.possibleRewards.Add(new() { probabilityWeight = weight, packElements = { reward } });
                line.packElements.Add(reward);
            }
            drawn.entries.Add(entry);
            shown.entries.Add(line);
        }
        draft.Root.mysteriousFishRewardTable.Add(drawn);
        draft.Root.mysteriousFishDisplayRewardTable.Add(shown);
    }

    static PackElementProto Pack(CardPack pack) => Reward(PackElementTypeEnumProto.BOOSTER_PE, pack.Id, 1);
}
