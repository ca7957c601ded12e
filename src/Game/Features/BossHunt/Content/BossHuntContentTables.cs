using Tarnhook.Features.BossHunt;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

// Hunts, their bosses, and the album.
public static partial class LiveContent
{
    static readonly ContentRecord<BossHuntSettingsProto, BossHuntSettingsContentModel> bossHuntsSettings = Record(
        121,
        "bossHuntsSettings",
        c => c.bossHuntSettings,
        r => new BossHuntSettingsContentModel(r)
    );

    static readonly ContentTable<string, BossHuntBossProto, BossHuntBossContentModel> bossHuntBosses = new(
        122,
        "bossHuntBosses",
        c => c.bossHuntBossTable,
        r => r.id,
        r => new(r)
    );

    static readonly LazyContentTable<string, BossHuntBossMedalProto, BossHuntBossMedalContentModel> bossHuntMedals =
        new(124, "bossHuntMedals", c => c.BossHuntBossMedalTable, r => r.id, r => new(r));

    static readonly ContentRecord<
        BossCollectionsSettingsProto,
        BossCollectionSettingsContentModel
    > bossCollectionsSettings = Record(
        125,
        "bossCollectionsSettings",
        c => c.bossCollectionsSettings,
        r => new BossCollectionSettingsContentModel(r)
    );

    static readonly ContentTable<string, BossCollectionProto, BossCollectionContentModel> bossCollections = new(
        126,
        "bossCollections",
        c => c.bossCollectionTable,
        r => r.id,
        r => new(r)
    );

    static readonly LazyContentTable<
        string,
        MovementSetProto,
        BossHuntBossMovementSetContentModel
    > bossHuntMovementSets = new(131, "bossHuntMovementSets", c => c.MovementSetTable, r => r.id, r => new(r));

    static readonly ContentTable<string, BossHuntTicketOfferProto, BossHuntTicketOfferContentModel> bossHuntOffers =
        new(138, "bossHuntOffers", c => c.bossHuntOfferTable, r => r.id, r => new(r));

    static readonly LazyContentTable<
        string,
        BossHuntIapOfferProto,
        BossHuntClanPackOfferContentModel
    > bossHuntIapOffers = new(142, "bossHuntIapOffers", c => c.BossHuntIapOfferTable, r => r.id, r => new(r));

    static readonly ContentRecord<
        BossHuntRankingSettingsProto,
        BossHuntRankingsSettingsContentModel
    > bossHuntRankingsSettings = Record(
        143,
        "bossHuntRankingsSettings",
        c => c.bossHuntRankingSettings,
        r => new BossHuntRankingsSettingsContentModel(r)
    );

    static readonly LazyContentTable<string, BossHuntRankingProto, BossHuntRankingsContentModel> bossHuntRankings = new(
        144,
        "bossHuntRankings",
        c => c.BossHuntRankingTable,
        r => r.id,
        r => new(r)
    );

    public static BossHuntSettingsContentModel GetBossHuntSettings() => bossHuntsSettings.Value;

    public static BossHuntBossContentModel GetBossHuntBoss(string? id) => bossHuntBosses.Get(id);

    /// <summary>None for one that the design has dropped.</summary>
    public static BossHuntBossContentModel? FindBossHuntBoss(string? id) => bossHuntBosses.Get(id, canBeNull: true);

    /// <inheritdoc cref="FindBossHuntBoss"/>
    public static BossHuntBossMedalContentModel? GetBossHuntMedal(string? id) =>
        bossHuntMedals.Get(id, canBeNull: true);

    public static BossCollectionSettingsContentModel GetBossCollectionsSettings() => bossCollectionsSettings.Value;

    /// <summary>In the order of the design.</summary>
    public static IReadOnlyCollection<BossCollectionContentModel> BossCollections => bossCollections.All;

    public static BossHuntBossMovementSetContentModel GetBossHuntBossMovementSet(string? id) =>
        bossHuntMovementSets.Get(id);

    public static BossHuntTicketOfferContentModel? GetBossHuntTicketOffer(string? id, bool canBeNull = false) =>
        bossHuntOffers.Get(id, canBeNull);

    public static BossHuntClanPackOfferContentModel? GetBossHuntClanPackOfferContentModel(
        string? id,
        bool canBeNull = false
    ) => bossHuntIapOffers.Get(id, canBeNull);

    public static BossHuntRankingsSettingsContentModel GetBossHuntRankingsSettings() => bossHuntRankingsSettings.Value;

    public static BossHuntRankingsContentModel? GetBossHuntRankings(string? id, bool canBeNull = false) =>
        bossHuntRankings.Get(id, canBeNull);
}
