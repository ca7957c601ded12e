using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Rewards;

/// <summary>What one opening of a pack may hold.</summary>
public sealed class BoosterParamsContentModel(BoosterParamsProto proto) : ItemContentModel(proto.id)
{
    GuaranteedLuresContentModel? guaranteedLures;
    PackElementsContentModel? packElements;

    public IReadOnlyList<LureGroupContentModel> LureGroups { get; } =
        proto.lureGroups.ConvertAll(g => new LureGroupContentModel(g));

    /// <summary>What comes besides cards: resources, buffs and the like.</summary>
    public PackElementsContentModel PackElements => packElements ??= new(proto.boosterElements, priority: 0);
    public GuaranteedLuresContentModel GuaranteedLuresContentModel => guaranteedLures ??= new(proto.guaranteedLures);

    /// <summary>Above 1 the player chooses one of so many at each card.</summary>
    public int DraftAmount { get; } =
        new[]
        {
            proto.draftAmount,
            proto.rodDrafts.Select(d => d.draftsAmount).DefaultIfEmpty().Max(),
            proto.skillTokenDrafts.Select(d => d.draftsAmount).DefaultIfEmpty().Max(),
        }.Max();
    public RodGroupContentModel? RodGroup { get; } =
        proto.rodGroup is null && proto.rodDrafts.Count == 0 ? null : new(proto.rodGroup, proto.rodDrafts);
    public RodModel? SpecifiedRodCard => RodGroup?.SpecifiedRodCard;

    /// <summary>For lists that show the rods of a pack; set by whoever has chosen what they show.</summary>
    public BoosterParamsRodInfoContentModel? RodInfo { get; set; }
    public SkillTokenGroupContentModel? SkillGroup { get; } =
        proto.skillTokenGroup is { } group ? new(group)
        : proto.skillTokenDrafts.Count > 0 ? new(proto.skillTokenDrafts)
        : null;
    public bool UpgradeOnSummaryWindowEnabled => proto.upgradeOnSummaryWindowEnabled;
    public bool DetailsLureTapEnabled => proto.detailsLureTapEnabled;
    public float MysteriousLureDrawChance => proto.mysteriousLureDrawChance;
    public int LureCardsAmount => LureGroups.Sum(g => g.Amount) + GuaranteedLuresContentModel.LureCardsAmount;

    /// <summary>It names its lures and draws none.</summary>
    public bool IsOnlyGuaranteed => GuaranteedLuresContentModel.Lures.Count > 0 && LureGroups.Count == 0;

    public int GetAtLeastLureCardsAmountByRarity(RarityEnumProto rarity) =>
        LureGroups.Sum(g => g.GetAtLeastLureCardsAmountByRarity(rarity))
        + GuaranteedLuresContentModel.GetAmountForRarity(rarity);

    public int GetGuaranteedRodsAmountByLevel(int level) => RodGroup?.GetGuaranteedAmountForLevel(level) ?? 0;
}

/// <summary>The rods of a pack in one line.</summary>
public sealed record BoosterParamsRodInfoContentModel(RodGroupContentModel RodGroup) : IModel
{
    public int Amount => RodGroup.Amount;
    public MinMaxModel AmountRange => RodGroup.AmountRange;
    public MinMaxModel Level => RodGroup.Levels;
}

/// <summary>Cards that are drawn together.</summary>
public sealed class LureGroupContentModel(LureGroupProto proto) : ItemContentModel(proto.id)
{
    public int Amount => proto.amount;

    /// <summary>All cards come from one fishery.</summary>
    public bool SingleFishery => proto.fishery is { singleFishery: true };

    public int GetAtLeastLureCardsAmountByRarity(RarityEnumProto rarity) =>
        proto.guaranteedRanks.Where(r => r.rank == rarity).Sum(r => r.amount);
}

/// <summary>Cards that a pack is sure to hold.</summary>
public sealed class GuaranteedLuresContentModel
{
    readonly Dictionary<RarityEnumProto, int> amountPerRarity = [];
    readonly OrderedDictionary<string, LureAmountContentModel> luresModels = [];

    public GuaranteedLuresContentModel(List<GuaranteedLureProto> lures)
    {
        foreach (var entry in lures)
        {
            var rarity = entry.rarity;
            // Nobody can get cards of a lure that is gone.
            if (entry.id.Length > 0)
            {
                if (LiveContent.GetLure(entry.id, canBeNull: true) is not { } lure)
                    continue;
                var sure = luresModels.GetValueOrDefault(entry.id)?.Amount ?? 0;
                luresModels[entry.id] = new(lure, sure + entry.amount);
                rarity = Enum.TryParse<RarityEnumProto>(lure.Rarity.ToString(), out var own) ? own : rarity;
            }
            amountPerRarity[rarity] = GetAmountForRarity(rarity) + entry.amount;
        }
    }

    public IReadOnlyCollection<LureAmountContentModel> Lures => luresModels.Values;
    public int LureCardsAmount => amountPerRarity.Values.Sum();

    public int GetAmountForRarity(RarityEnumProto rarity) => amountPerRarity.GetValueOrDefault(rarity);
}

/// <summary>The rods that a pack may hold: some for sure, others drawn.</summary>
public sealed class RodGroupContentModel
{
    readonly List<GuaranteedRodProto> guaranteed;

    public RodGroupContentModel(RodGroupProto? main, List<RodDraftProto> drafts)
    {
        List<RodGroupProto> groups =
        [
            .. main is null ? [] : new[] { main },
            .. drafts.Select(d => d.rodGroup ?? new()),
        ];
        guaranteed = [.. groups.SelectMany(g => g.guaranteedRods)];
        RandomAmount = new(groups.Sum(g => g.randomAmount?.min ?? 0), groups.Sum(g => g.randomAmount?.max ?? 0));
        var sure = guaranteed.Sum(AmountOf);
        AmountRange = new(RandomAmount.Min + sure, RandomAmount.Max + sure);
        Fisheries =
        [
            .. groups
                .SelectMany(g => g.fisheries)
                .Distinct()
                .Select(id => LiveContent.GetFishery(id, canBeNull: true))
                .OfType<FisheryContentModel>(),
        ];
        Levels = FindLevels(main);
        SpecifiedRodCard = FindSpecified(main);
    }

    public MinMaxModel RandomAmount { get; }
    public MinMaxModel AmountRange { get; }
    public int Amount => (int)AmountRange.Min;

    /// <summary>The least above the greatest: there is no level to speak of.</summary>
    public MinMaxModel Levels { get; }
    public IReadOnlyList<FisheryContentModel> Fisheries { get; }

    /// <summary>The rod itself, when the pack holds exactly one that is fixed.</summary>
    public RodModel? SpecifiedRodCard { get; }

    /// <summary>Those of which some are sure, the best first.</summary>
    public IEnumerable<int> GuaranteedLevels =>
        guaranteed.Where(r => r.levelSpecified).Select(r => r.level).Distinct().OrderDescending();

    public int GetGuaranteedAmountForLevel(int level) =>
        guaranteed.Where(r => r.levelSpecified && r.level == level).Sum(AmountOf);

    public List<RodLevelContentModel> GetPossibleLevels(IEnumerable<RodContentModel> rods) =>
        [
            .. rods.Where(r => Fisheries.Count == 0 || Fisheries.Contains(r.Fishery))
                .SelectMany(r => r.Levels)
                .Where(l => l.Value >= Levels.Min && l.Value <= Levels.Max)
                .OrderByDescending(l => l.Value),
        ];

    static int AmountOf(GuaranteedRodProto rod) => rod.amountSpecified ? rod.amount : 1;

    MinMaxModel FindLevels(RodGroupProto? main)
    {
        var fixedLevels = guaranteed.Where(r => r.levelSpecified).Select(r => (float)r.level).ToList();
        // Random rods have a say only when there can be more of them than of the fixed ones.
        var random = main is not null && RandomAmount.Max > fixedLevels.Count ? main.levels.Select(l => l.value) : [];
        List<float> all = [.. random, .. fixedLevels];
        return all.Count == 0 ? new(float.MaxValue, float.MinValue) : new(all.Min(), all.Max());
    }

    RodModel? FindSpecified(RodGroupProto? main) =>
        main is { guaranteedRods: [{ rodIdSpecified: true, levelSpecified: true } only] }
        && RandomAmount is { Min: 0, Max: 0 }
        && LiveContent.HasPredefinedRod(only.rodId)
        && LiveContent.GetRod(only.rodId, canBeNull: true) is not null
            ? new(LiveContent.GetPredefinedRod(only.rodId), only.level)
            : null;
}
