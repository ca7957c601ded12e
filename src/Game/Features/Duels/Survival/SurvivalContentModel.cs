/*
 * Wraps the designed data of a survival run: its hearts, the wins it takes, the rewards on the
 * way, and what a heart costs. LiveContent looks a run up by id and builds its model from the
 * table row. Prices are listed by id both for the run and for each threshold, through the same
 * helper.
 */
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels
{
    /// <summary>A run of skirmishes, as designed.</summary>
    public sealed class SurvivalContentModel(SurvivalSkirmishProto proto)
    {
        readonly Dictionary<string, PriceContentModel> lifePrices = Prices(proto.lifePrices);

        public string TranslationId => proto.translationId ?? "";

        /// <summary>Hearts.</summary>
        public int MaxLives => proto.lives;
        public int MaxWins => proto.winsRequired;
        /// <summary>
        /// Built once, in the order in which the proto lists them; nothing is sorted by wins here.
        /// </summary>
        public IReadOnlyList<SurvivalThresholdContentModel> Thresholds { get; } =
        [.. proto.thresholds.Select(each => new SurvivalThresholdContentModel(each))];
        public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.mainscreenButtonIcon);
        public string ShopBundleId => proto.shopBundleId ?? "";
        /// <summary>
        /// A run without a skirmish of its own gets one made from an empty proto, so this is not
        /// null.
        /// </summary>
        public SkirmishContentModel Skirmish { get; } = new(proto.skirmish ?? new());

        /// <summary>
        /// Gives null for a missing id as well as for one that is not listed, so callers have to
        /// deal with having no price.
        /// </summary>
        public PriceContentModel? GetLifePrice(string? id) =>
            string.IsNullOrEmpty(id) ? null : lifePrices.GetValueOrDefault(id);

        /// <summary>
        /// Static, because the field initialisers of both classes call it, and those cannot use
        /// instance methods. Each price needs an id, as that becomes its key.
        /// </summary>
        internal static Dictionary<string, PriceContentModel> Prices(IEnumerable<SinglePriceModelProto> prices) =>
            prices.ToDictionarySafe(price => price.id!, price => new PriceContentModel(price));
    }

    /// <summary>So many wins bring a reward.</summary>
    public sealed class SurvivalThresholdContentModel(SurvivalSkirmishThresholdProto proto)
    {
        /// <summary>
        /// Separate from the prices of the run: an id found here need not be known to GetLifePrice,
        /// nor the other way round.
        /// </summary>
        readonly Dictionary<string, PriceContentModel> prices = SurvivalContentModel.Prices(proto.lifePrices);

        public string Id => proto.id!;
        public int WinsRequired => proto.winsRequired;
        public RewardContentModel Reward { get; } = new(proto.packElements);

        /// <summary>Of a heart for who has come so far.</summary>
        public PriceContentModel? GetPrice(string? id) => prices.GetValueOrDefault(id ?? "");
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly LazyContentTable<string, SurvivalSkirmishProto, SurvivalContentModel> survivals = new(
            83,
            "survivals",
            c => c.SurvivalSkirmishTable,
            r => r.id!,
            r => new(r)
        );

        public static SurvivalContentModel? GetSurvival(string? id, bool canBeNull = false) =>
            survivals.Get(id, canBeNull);
    }
}
