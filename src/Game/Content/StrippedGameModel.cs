using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>The lists of the design data whose rows become models only when asked for. The rest of it can be let go.</summary>
public sealed class StrippedGameModel(GameModelProto gameModel)
{
    public List<ShopBundleProto> ShopBundleTable { get; } = gameModel.shopBundleTable;
    public List<OfferPackProto> OfferPackTable { get; } = gameModel.offerPackTable;
    public List<ChallengeRewardsProto> ChallengeRewardsTable { get; } = gameModel.challengeRewardsTable;
    public List<InboxMessageProto> InboxMessageTable { get; } = gameModel.inboxMessageTable;
    public List<ChampionshipRewardsProto> ChampionshipRewardsTable { get; } = gameModel.championshipRewardsTable;
    public List<LevelProto> LevelTable { get; } = gameModel.levelTable;
    public List<PackProto> PackTable { get; } = gameModel.packTable;
    public List<BoosterParamsProto> BoosterParamsTable { get; } = gameModel.boosterParamsTable;
    public List<BoosterProto> BoosterTable { get; } = gameModel.boosterTable;
    public List<ExpAnimationProto> ExpAnimations { get; } = gameModel.expAnimations;
    public List<ClanEventProto> ClanEvents { get; } = gameModel.clanEvents;
    public List<SurvivalSkirmishProto> SurvivalSkirmishTable { get; } = gameModel.survivalSkirmishTable;
    public List<BattlePassProto> BattlePassTable { get; } = gameModel.battlePassTable;
    public List<SkillTreeProto> SkillTreeTable { get; } = gameModel.skillTreeTable;
    public List<MaterialSettingsProto> AlbumMaterialsTable { get; } = gameModel.albumMaterialsTable;
    public List<FisheryAssetsProto> FisheryAssetTable { get; } = gameModel.fisheryAssetTable;
    public List<BattleRoyaleProto> BattleRoyaleTable { get; } = gameModel.battleRoyaleTable;
    public List<DuelHookProto> DuelHooks { get; } = gameModel.duelHooks;
    public List<BuffMeterProto> BuffMeterTable { get; } = gameModel.buffMeterTable;
    public List<StandaloneShopProto> StandaloneShopTable { get; } = gameModel.standaloneShopTable;
    public List<StandaloneShopTierProto> StandaloneShopTiersTable { get; } = gameModel.standaloneShopTiersTable;
    public List<ArenaProto> ArenaTable { get; } = gameModel.arenaTable;
    public List<ArenaFishModelProto> ArenaFishModelTable { get; } = gameModel.arenaFishModelTable;
    public List<RodAssetsProto> RodAssetsTable { get; } = gameModel.rodAssetsTable;
    public List<ArenaRodDetailsProto> ArenaRodDetailsTable { get; } = gameModel.arenaRodDetailsTable;
    public List<EventThresholdsSetProto> EventThresholdsSet { get; } = gameModel.eventThresholdsSetTable;
    public List<InfoPopupProto> InfoPopupTable { get; } = gameModel.infoPopupTable;
    public List<HappyHourPopupProto> HappyHourPopupTable { get; } = gameModel.happyHourPopupTable;
    public List<BuffMeterThresholdOfferProto> BuffMeterThresholdOfferTable { get; } =
        gameModel.buffMeterThresholdOfferTable;
    public List<FortuneWheelProto> FortuneWheelTable { get; } = gameModel.fortuneWheelTable;
    public List<BonanzaEventProto> BonanzaEventTable { get; } = gameModel.bonanzaEventTable;
    public List<BonanzaRoundDifficultyListProto> BonanzaRoundDifficultyListTable { get; } =
        gameModel.bonanzaRoundDifficultyListTable;
    public List<ChainOfferProto> ChainOfferTable { get; } = gameModel.chainOfferTable;
    public List<ClanSeasonProto> ClanSeasonTable { get; } = gameModel.clanSeasonTable;
    public List<BossHuntBossPassProto> BossHuntBossPassTable { get; } = gameModel.bossHuntBossPassTable;
    public List<BossHuntBossMedalProto> BossHuntBossMedalTable { get; } = gameModel.bossHuntBossMedalTable;
    public List<MovementSetProto> MovementSetTable { get; } = gameModel.movementSetTable;
    public List<FeatureTutorialWindowProto> FeatureTutorialWindowTable { get; } = gameModel.featureTutorialWindowTable;
    public List<BossHuntIapOfferProto> BossHuntIapOfferTable { get; } = gameModel.bossHuntIapOfferTable;
    public List<BossHuntRankingProto> BossHuntRankingTable { get; } = gameModel.bossHuntRankingTable;
    public List<VipPurchasePackProto> VipPurchasePacks { get; } = gameModel.vipPurchasePacks;
    public List<ClanWallRewardProto> ClanWallRewardsTable { get; } = gameModel.clanWallRewardsTable;
    public List<GearManagerScoreSettingsProto> GearManagerScoreSettingsTable { get; } =
        gameModel.gearManagerScoreSettingsTable;
    public List<BingoProto> BingoTable { get; } = gameModel.bingoTable;
    public List<SlotMachineSymbolProto> SlotMachineSymbolsTable { get; } = gameModel.slotMachineSymbolsTable;
    public List<SlotMachineConfigProto> SlotMachinesConfigsTable { get; } = gameModel.slotMachinesConfigsTable;
    public List<SlotMachineProto> SlotMachinesTable { get; } = gameModel.slotMachinesTable;
    public List<FishRarityColorsProto> FishRarityColorsTable { get; } = gameModel.fishRarityColorsTable;
    public List<FisheryPowerFactorSettingsProto> FisheryPowerFactorSettingsTable { get; } =
        gameModel.fisheryPowerFactorSettingsTable;
    public List<HappyHourProto> HappyHourTable { get; } = gameModel.happyHourTable;
    public List<EncounterBotProto> EncounterBotTable { get; } = gameModel.encounterBotTable;
    public List<SkirmishEncounterProto> SkirmishEncounterTable { get; } = gameModel.skirmishEncounterTable;
    public List<StandaloneMinigameProto> StandaloneMinigameTable { get; } = gameModel.standaloneMinigameTable;
    public List<MonsterStandaloneMinigameProto> MonsterStandaloneMinigameTable { get; } =
        gameModel.monsterStandaloneMinigameTable;
    public List<SeasonProto> SeasonsTable { get; } = gameModel.seasonsTable;
    public List<SurveyProto> SurveyTable { get; } = gameModel.surveyTable;
    public List<CupProto> CupTable { get; } = gameModel.cupTable;
}
