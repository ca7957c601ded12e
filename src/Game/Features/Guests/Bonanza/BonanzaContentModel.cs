using Tarnhook.Content;
using Tarnhook.Features.Guests;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Guests
{
    /// <summary>The game of a visit: what lies behind its cards, and which ladders there are.</summary>
    public sealed class BonanzaEventContentModel(BonanzaEventProto proto)
    {
        public string Id => proto.id;
        public string Title => proto.title;
        public string DifficultyListId => proto.roundDifficultyListId;

        /// <summary>One for each card.</summary>
        public List<BonanzaRoundFishDrawContentModel> RoundFishDraws { get; } =
            proto.roundFishDraws.ConvertAll(draw => new BonanzaRoundFishDrawContentModel(draw));
    }

    /// <summary>What may lie behind a card, and what it costs to exchange it.</summary>
    public sealed class BonanzaRoundFishDrawContentModel(BonanzaRoundFishDrawProto proto)
    {
        public List<SinglePriceContentModel> RedrawPrices { get; } =
            proto.redrawPrices.ConvertAll(price => new SinglePriceContentModel(price));
    }

    /// <summary>Ladders of which each round gets one.</summary>
    public sealed class BonanzaRoundDifficultyContentModel(BonanzaRoundDifficultyListProto proto)
    {
        public string Id => proto.id;
        public List<BonanzaRoundDifficultyEntryContentModel> Entries { get; } =
            proto.entries.ConvertAll(entry => new BonanzaRoundDifficultyEntryContentModel(entry));
    }

    /// <summary>A ladder: where its steps lie along the bar, and what each brings.</summary>
    public sealed class BonanzaRoundDifficultyEntryContentModel(BonanzaRoundDifficultyEntryProto proto)
    {
        public string Id => proto.id;
        public List<float> DistanceParameters { get; } = proto.thresholds.ConvertAll(step => step.distanceParameter);
        public List<RewardContentModel> Rewards { get; } =
            proto.thresholds.ConvertAll(step => new RewardContentModel(step.rewards));
    }
}

namespace Tarnhook.Content
{
    // Bonanza.
    public static partial class LiveContent
    {
        static readonly LazyContentTable<string, BonanzaEventProto, BonanzaEventContentModel> bonanzaEvents = new(
            103,
            "bonanzaEvents",
            c => c.BonanzaEventTable,
            r => r.id,
            r => new(r)
        );

        static readonly LazyContentTable<
            string,
            BonanzaRoundDifficultyListProto,
            BonanzaRoundDifficultyContentModel
        > bonanzaRoundDifficulties = new(
            104,
            "bonanzaRoundDifficulties",
            c => c.BonanzaRoundDifficultyListTable,
            r => r.id,
            r => new(r)
        );

        public static BonanzaEventContentModel? GetBonanzaEvent(string? id) => bonanzaEvents.Get(id, canBeNull: true);

        public static BonanzaRoundDifficultyContentModel? GetBonanzaDifficulties(string? id) =>
            bonanzaRoundDifficulties.Get(id, canBeNull: true);
    }
}
