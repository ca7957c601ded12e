using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>One catch in a ranking.</summary>
public sealed class CaughtFishModel
{
    public CaughtFishModel(string fishId, CaughtFishStats? stats)
    {
        Fish = LiveContent.GetFish(fishId)!;
        if (stats is null)
            return;
        FishVariant = Fish.GetVariant(stats.fishVariantId);
        // Who has never caught it has no size either.
        Size = LiveContent.FindFishSizeCategory(stats.fishSizeId);
        Points = stats.points;
    }

    public FishContentModel Fish { get; }
    public FishVariantContentModel? FishVariant { get; }
    public FishSizeCategoryContentModel? Size { get; }
    public int Points { get; }
}

/// <summary>One line of a ranking.</summary>
public sealed class FishRankingEntryModel : IModel
{
    /// <summary>The place of a player who has none.</summary>
    public const int Unranked = -1;

    public FishRankingEntryModel(WorldFishRecordEntry entry, int place)
    {
        Fish = new(entry.fishId ?? "", entry.worldRecord!.fish?.stats);
        Player = new(entry.worldRecord.player ?? new());
        Place = place;
    }

    public FishRankingEntryModel(WorldFishRankingEntry entry, string fishId)
    {
        Fish = new(fishId, entry.fish);
        Player = new(entry.playerInfo ?? new());
        Place = entry.place;
        Rod = RodModel.CreateFromRodInfo(entry.rodInfo, true);
        PowerScoreForRanking = entry.powerScoreForRanking;
    }

    /// <summary>The player's own line, outside of the places.</summary>
    public FishRankingEntryModel(CaughtFishStats? record, string fishId, PlayerProfileModel me)
    {
        Fish = new(fishId, record);
        Player = me;
        Place = Unranked;
        IsMe = true;
    }

    public CaughtFishModel Fish { get; }
    public PlayerProfileModel Player { get; }
    public int Place { get; }
    public bool IsMe { get; }
    public RodModel? Rod { get; }
    public double PowerScoreForRanking { get; }
    public string PowerScoreForRankingText => TextFormatUtils.GetRoundedFormat(PowerScoreForRanking, 3);
}

/// <summary>The best catches of one species, and where the player stands among them.</summary>
public sealed class SingleFishRankingModel
{
    public SingleFishRankingModel(WorldFishRankingReply reply, string fishId, PlayerProfileModel me)
    {
        Ranking = [.. reply.entries.Select(entry => new FishRankingEntryModel(entry, fishId))];
        // Who is told a place that no line has, stands below them.
        Me =
            (reply.placeSpecified ? Ranking.FirstOrDefault(line => line.Place == reply.place) : null)
            ?? new(reply.myRecord, fishId, me);
    }

    public IReadOnlyList<FishRankingEntryModel> Ranking { get; }
    public FishRankingEntryModel Me { get; }
    public FishRankingEntryModel? Best => Ranking.FirstOrDefault();
}

/// <summary>The greatest catch of each species in the world, by fishery.</summary>
public sealed class FishRankingModel(FisheryModel? currentFishery)
{
    readonly OrderedDictionary<string, IReadOnlyList<FishRankingEntryModel>> fisheries = [];

    public FisheryModel? CurrentFishery => currentFishery;

    /// <summary>Fish that belong to no fishery's list.</summary>
    public IReadOnlyList<FishRankingEntryModel> RankingForSpecialFish { get; private set; } = [];

    public IReadOnlyList<FishRankingEntryModel> GetRankingForFishery(string id) => fisheries[id];

    public bool IsFisheryPopulated(string id) => fisheries.TryGetValue(id, out var lines) && lines.Count > 0;

    public bool IsSpecialFishPopulated => RankingForSpecialFish.Count > 0;

    /// <param name="requested">Only lines of this one are taken; without it those of all.</param>
    public void Update(WorldFishRecordReply reply, string? requested, IEnumerable<FisheryModel> all)
    {
        // A species that this design has no more has no page either.
        var homes = reply
            .entries.Where(entry =>
                entry.worldRecord is not null && LiveContent.GetFish(entry.fishId, canBeNull: true) is not null
            )
            .ToLookup(entry => LiveContent.GetFish(entry.fishId)!, entry => entry);
        foreach (var fishery in all)
        {
            var lines = InPlaces(
                homes
                    .Where(fish =>
                        fish.Key.Fishery?.Id == fishery.Id
                        && (
                            IsSpecial(fish.Key)
                                ? fish.Key.HasCustomRarity
                                : requested is null || requested == fishery.Id
                        )
                    )
                    .SelectMany(fish => fish)
            );
            if (lines.Count > 0 || !fisheries.ContainsKey(fishery.Id))
                fisheries[fishery.Id] = lines;
        }
        RankingForSpecialFish = InPlaces(
            homes.Where(fish => IsSpecial(fish.Key) && !fish.Key.HasCustomRarity).SelectMany(fish => fish)
        );
    }

    static bool IsSpecial(FishContentModel fish) => fish.Rarity == FishRarity.SPECIAL;

    /// <summary>Equal points share a place, and the next place is left out.</summary>
    static List<FishRankingEntryModel> InPlaces(IEnumerable<WorldFishRecordEntry> entries)
    {
        var sorted = entries.OrderByDescending(Points).ToList();
        return
        [
            .. sorted.Select(entry => new FishRankingEntryModel(
                entry,
                1 + sorted.FindIndex(e => Points(e) == Points(entry))
            )),
        ];

        static int Points(WorldFishRecordEntry entry) => entry.worldRecord!.fish?.stats?.points ?? 0;
    }
}
