using System.Globalization;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Guests;
using Tarnhook.Features.MainScreen;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Guests
{
    public enum SlotMachineType
    {
        Normal = 1,
        Bait = 2,
    }

    /// <summary>A slot machine: its looks, its reels as they change with the spins, and the marks of its meter.</summary>
    public sealed class SlotMachineContentModel(SlotMachineProto proto)
    {
        public string Id => proto.id;

        /// <summary>The lowest stands first.</summary>
        public int Priority => proto.priority;
        public string NameId => proto.phrasels?.slotMachineNameId ?? "";
        public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.slotMachineAssets?.icon);
        public AssetBundleEntryModel CharacterIcon { get; } =
            AssetBundleEntryModel.Create(proto.slotMachineAssets?.characterIcon);

        /// <summary>The machine itself, with holes for its reels; the lines on its glass; its lever.</summary>
        public AssetBundleEntryModel FrameIcon { get; } =
            AssetBundleEntryModel.Create(proto.slotMachineAssets?.frameIcon);
        public AssetBundleEntryModel SlotBackgroundIcon { get; } =
            AssetBundleEntryModel.Create(proto.slotMachineAssets?.slotBackgroundIcon);
        public AssetBundleEntryModel RollerIcon { get; } =
            AssetBundleEntryModel.Create(proto.slotMachineAssets?.rollerIcon);

        /// <summary>Whole scenes behind and in front of its reels. They may play something at any <see cref="SlotMachineHook"/>.</summary>
        public AssetBundleEntryModel BackgroundPrefab { get; } =
            AssetBundleEntryModel.Create(proto.slotMachineAssets?.backgroundPrefab);
        public AssetBundleEntryModel ForegroundPrefab { get; } =
            AssetBundleEntryModel.Create(proto.slotMachineAssets?.foregroundPrefab);

        /// <summary>More pictures on it, and the arrows at its middle row, where they are not painted on it.</summary>
        public AssetBundleEntryModel DecorationsIcon { get; } =
            AssetBundleEntryModel.Create(proto.slotMachineAssets?.decorationsIcon);
        public AssetBundleEntryModel ArrowIcon { get; } =
            AssetBundleEntryModel.Create(proto.slotMachineAssets?.arrowIcon);

        /// <summary>The water behind it; none for that of the player.</summary>
        public AssetBundleEntryModel? MainBackgroundIcon { get; } =
            proto.slotMachineAssets?.mainBackgroundIcon is { } water ? AssetBundleEntryModel.Create(water) : null;

        /// <summary>What each symbol brings; none where a picture says it.</summary>
        public SlotMachinePayTableContentModel? PayTable { get; } =
            proto.slotMachinePayTable is { } table ? new(table) : null;
        public AssetBundleEntryModel? LegendIcon { get; } =
            proto.slotMachineAssets?.legendIcon is { } picture ? AssetBundleEntryModel.Create(picture) : null;
        public string LegendTitle => proto.phrasels?.legendTitle ?? "";
        public string LegendDescription => proto.phrasels?.legendDescription ?? "";
        public List<string> TopBarResources => proto.topBarResources;
        public SlotMachineType Type => proto.typeSpecified ? (SlotMachineType)proto.type : SlotMachineType.Normal;
        public bool DisableNewIndicator => proto.disableNewIndicator;
        public bool ShowPayTableAtEntrance => proto.showLegendAtEntrance;
        public bool RepeatLastScoreRewardGroup => proto.repeatLastScoreRewardGroup;
        public ShortcutButtonContentModel? ShortcutButton { get; } =
            proto.shortcutButton is { } shortcut ? new(shortcut) : null;

        /// <summary>The marks of the meter, group after group.</summary>
        public List<SlotMachineScoreRewardGroupContentModel> RewardGroups { get; } =
            proto.scoreRewardGroups.ConvertAll(group => new SlotMachineScoreRewardGroupContentModel(group));

        /// <summary>The last one whose spins are reached.</summary>
        public SlotMachineConfigContentModel GetConfig(int spins) =>
            LiveContent.GetSlotMachineConfig(
                proto.slotMachineConfigs.FindLast(usage => usage.spins <= spins)?.configId
            )!;
    }

    /// <summary>What the reels can show, how often, and what it costs to turn them.</summary>
    public sealed class SlotMachineConfigContentModel(SlotMachineConfigProto proto)
    {
        public string Id => proto.id;

        /// <summary>In the order of the server, which names them by their place.</summary>
        public List<SlotMachineOutcomeContentModel> Outcomes { get; } =
            proto.outcomes.ConvertAll(outcome => new SlotMachineOutcomeContentModel(outcome));

        /// <summary>Everything that is on the reels.</summary>
        public List<SlotMachineSymbolContentModel> Symbols =>
            field ??= [.. proto.symbols.Union(Scores.Keys).Select(id => LiveContent.GetSlotMachineSymbol(id)!)];

        /// <summary>What a symbol adds to the meter.</summary>
        public IReadOnlyDictionary<string, int> Scores { get; } =
            proto
                .outcomes.SelectMany(outcome => outcome.reels)
                .DistinctBy(reel => reel.symbolId)
                .ToDictionary(reel => reel.symbolId!, reel => reel.symbolScore);
        public PriceContentModel SpinPrice { get; } = new(proto.spinPrice, sortPricesViaType: false);
        public List<SlotMachineMultiplierContentModel> Multipliers { get; } =
        [
            .. proto
                .multipliers.Select(tier => new SlotMachineMultiplierContentModel(tier))
                .OrderBy(tier => tier.MaxPossibleDraws),
        ];

        /// <summary>Of each outcome, as a part of 1.</summary>
        public IReadOnlyList<double> Chances =>
            Rules.Guests.Odds.Shares(proto.outcomes.ConvertAll(Rules.Guests.Odds.Weight));

        /// <summary>How often exactly so many of a symbol come, as a part of 1.</summary>
        public double ChanceOf(string symbol, int times) =>
            Outcomes
                .Zip(Chances)
                .Where(each => each.First.Reels.Count(symbol.Equals) == times)
                .Sum(each => each.Second);
    }

    /// <summary>Bets for those who can pay so many spins.</summary>
    public sealed class SlotMachineMultiplierContentModel(SlotMachineMultiplierProto proto)
    {
        public int MaxPossibleDraws => proto.maxPossibleDraws;
        public List<int> Multipliers { get; } =
        [.. proto.multipliers.Split(',').Select(each => int.Parse(each, CultureInfo.InvariantCulture))];
    }

    /// <summary>What one pull can bring.</summary>
    public sealed class SlotMachineOutcomeContentModel(SlotMachineOutcomeProto proto)
    {
        /// <summary>The symbol of each reel.</summary>
        public List<string> Reels { get; } = proto.reels.ConvertAll(reel => reel.symbolId!);

        /// <summary>For the meter.</summary>
        public int Points { get; } = proto.reels.Sum(reel => reel.symbolScore);
        public bool AdditionalSpinInLastColumn => proto.additionalSpinInLastColumn;
        public bool Jackpot => proto.jackpot;
        public RewardContentModel? Reward =>
            string.IsNullOrEmpty(proto.rewardId) ? null : LiveContent.GetReward(proto.rewardId);
    }

    public sealed class SlotMachineSymbolContentModel(SlotMachineSymbolProto proto)
    {
        public string Id => proto.id;
        public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
    }

    /// <summary>What each symbol brings, the best ones first.</summary>
    public sealed class SlotMachinePayTableContentModel(SlotMachinePayTableProto proto)
    {
        public List<SlotMachinePayTableElementContentModel> PayTableElements { get; } =
        [
            .. proto
                .payTableElements.Select(row => new SlotMachinePayTableElementContentModel(row))
                .OrderByDescending(row => row.Priority),
        ];
    }

    public sealed class SlotMachinePayTableElementContentModel(SlotMachinePayTableElementProto proto)
    {
        public int Priority => proto.priority;
        public bool Highlighted => proto.highlighted;
        public SlotMachineSymbolContentModel Symbol => LiveContent.GetSlotMachineSymbol(proto.slotSymbolId)!;

        /// <summary>Most of them first.</summary>
        public List<PayTableElementSlotContentModel> PayoutSlots { get; } =
        [
            .. proto
                .payOutSlots.Select(slot => new PayTableElementSlotContentModel(slot))
                .OrderByDescending(slot => slot.Order),
        ];
    }

    /// <summary>What so many of a symbol bring.</summary>
    public sealed class PayTableElementSlotContentModel(PayoutSlotProto proto)
    {
        public int Order => proto.order;

        /// <summary>For the meter.</summary>
        public int EnergyBonus => proto.energyBonus;
        public RewardContentModel? Reward { get; } = proto.packElement is { } element ? new(element) : null;
    }

    /// <summary>Marks of a meter that follow each other.</summary>
    public sealed class SlotMachineScoreRewardGroupContentModel(ScoreRewardGroup proto)
    {
        public List<SlotMachineSymbolScoreRewardContentModel> SymbolRewards { get; } =
            proto.scoreRewards.ConvertAll(mark => new SlotMachineSymbolScoreRewardContentModel(mark));
    }

    /// <summary>A mark: its points from the one before, and what it pays.</summary>
    public sealed class SlotMachineSymbolScoreRewardContentModel(SlotMachineSymbolScoreRewardProto proto)
    {
        public int Points => proto.points;
        public RewardContentModel? Reward => LiveContent.GetReward(proto.rewardId);
    }
}

namespace Tarnhook.Content
{
    // The slot machines.
    public static partial class LiveContent
    {
        static readonly LazyContentTable<
            string,
            SlotMachineSymbolProto,
            SlotMachineSymbolContentModel
        > slotMachineSymbols = new(176, "slotMachineSymbols", c => c.SlotMachineSymbolsTable, r => r.id, r => new(r));

        static readonly LazyContentTable<
            string,
            SlotMachineConfigProto,
            SlotMachineConfigContentModel
        > slotMachineConfigs = new(177, "slotMachineConfigs", c => c.SlotMachinesConfigsTable, r => r.id, r => new(r));

        static readonly LazyContentTable<string, SlotMachineProto, SlotMachineContentModel> slotMachines = new(
            178,
            "slotMachines",
            c => c.SlotMachinesTable,
            r => r.id,
            r => new(r)
        );

        public static SlotMachineSymbolContentModel? GetSlotMachineSymbol(string? id) => slotMachineSymbols.Get(id);

        public static SlotMachineConfigContentModel? GetSlotMachineConfig(string? id) => slotMachineConfigs.Get(id);

        public static SlotMachineContentModel? GetSlotMachine(string? id, bool canBeNull = false) =>
            slotMachines.Get(id, canBeNull);
    }
}
