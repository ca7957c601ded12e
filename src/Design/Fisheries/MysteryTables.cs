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

    /// <summary>Cards that show what such a lure is. Each is good for one of its fish, these as well as later ones.</summary>
    public const int Cards = 3;

    /// <summary>
    /// By the size of the fish, which its stars tell: one of these. Scent makes the next one larger. At any level they bring
    /// fewer pearls than all other fishing; the benchmark "stages" compares the two.
    /// </summary>
    static readonly (int Stars, string Title, PackElementProto[] Some)[] gifts =
    [
        (1, "Up to five stars", [RewardPearls(4), Pack(CardPacks.Small), Scent(1)]),
        (6, "From six stars on", [RewardPearls(8), Pack(CardPacks.Big), Scent(2)]),
        (10, "From ten stars on", [RewardPearls(20), Pack(CardPacks.Chest), Scent(4)]),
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
            foreach (var reward in some)
            {
                entry.possibleRewards.Add(new() { probabilityWeight = 1, packElements = { reward } });
                line.packElements.Add(reward);
            }
            drawn.entries.Add(entry);
            shown.entries.Add(line);
        }
        draft.Root.mysteriousFishRewardTable.Add(drawn);
        draft.Root.mysteriousFishDisplayRewardTable.Add(shown);
    }

    static PackElementProto Pack(CardPack pack) => Reward(PackElementTypeEnumProto.BOOSTER_PE, pack.Id, 1);

    static PackElementProto Scent(int amount) => Reward(PackElementTypeEnumProto.BUFF_PE, "lure.buff", amount);
}
