/*
 * Presents the general settings message of the design data as typed properties. Plain values are
 * read from the message on each access. Icons, prices, nested records and settable values are
 * built or copied once, while the model is constructed, so a missing required record or platform
 * entry stops the construction with a ContentLookupException. A third kind ignores the message and
 * asks LiveContent on each access, either for another record or for the player's trial options.
 * The static helpers at the end serve the property initializers, which cannot call instance
 * methods.
 */
using Tarnhook.Assets;
using Tarnhook.Fishing.Fight;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>
/// The values and switches of the design data that belong to no table. A feature with a record of its own here adds a
/// property in its folder.
/// </summary>
public partial class SettingsContentModel(SettingsProto proto)
{
    /// <summary>
    /// Handed to TimestampModel as text when the message carries no duration for
    /// ShowFishBeforeUnlockInSkilltree.
    /// </summary>
    public const string DEFAULT_SHOW_LOCKED_SKILL_BEFORE = "2h";

    // Fishing
    public bool AllowRestartFishingForPrice => proto.allowRestartFishingForPrice;
    public PriceContentModel RestartFishingPrice { get; } = new(proto.restartFishingPrice);
    public float MinFishWeight => proto.minFishWeight;
    public float AddedFishWeight => proto.fishWeightAdded;
    public int FishCaughtCountToLog => proto.fishCaughtCountToLog;
    public bool RecordInSonarEnabled => proto.recordInSonarEnabled;
    /// <summary>
    /// Comes from the separate sonar record and not from this message, so changing the settings
    /// message has no effect on it.
    /// </summary>
    public float SonarCancelDelay => LiveContent.SonarSettings.CancelDelay;
    public AssetBundleEntryModel RodCriticalStrikeChanceIcon { get; } =
        AssetBundleEntryModel.Create(proto.rodCriticalStrikeChanceIcon);
    public AssetBundleEntryModel RodComboBonusIcon { get; } = AssetBundleEntryModel.Create(proto.rodComboBonusIcon);
    public AssetBundleEntryModel DreamFishingChanceIcon { get; } =
        AssetBundleEntryModel.Create(proto.dreamFishingChanceIcon);

    /// <summary>How a player fishes who has not chosen yet.</summary>
    public MinigameContentModel? Minigame => LiveContent.GetMinigame(ParseMinigame(proto));

    // Main screen
    /// <summary>Seconds until the game casts by itself for a player who has never caught a fish; negative for never.</summary>
    public float AutoCastTime => proto.autoCastTimeSpecified ? proto.autoCastTime : -1;
    public bool MainscreenCastArrowEnabled => proto.mainscreenCastArrowEnabled;
    public bool ShowEventsButton => proto.showEventsButton;
    public bool StarsOnThumbnailEnabled => proto.starsOnThumbnailEnabled;
    public bool NewShopIconPositionEnabled => proto.newShopIconPositionEnabled;
    public bool ChainOfferPopupEnabled => proto.enableChainOfferPopup;
    public bool MajorLeagueFishingButtonEnabled => proto.majorLeagueFishingButtonEnabled;
    public string MajorLeagueFishingLink => proto.majorLeagueFishingLink;
    /// <summary>
    /// The cast goes by number: 1 becomes EQUIPMENT_BUTTON_GREEN. A number without a member is not
    /// rejected but passes through as an unnamed value, so a switch over it needs a default case.
    /// The same holds for GearIconPlacement.
    /// </summary>
    public EquipmentButtonIconType EquipmentButtonIcon => (EquipmentButtonIconType)proto.equipmentButtonIcon;
    public GearIconPlacementType GearIconPlacement => (GearIconPlacementType)proto.gearIconPlacement;
    public TopBarHideEnumProto TopBarVisibility => proto.topBarVisibilitySettings;
    public NotificationButtonContentModel AchievementsButton { get; } =
        new(Required(proto.achievementsButton, "achievementsButton"));
    /// <summary>
    /// Two levels are checked during construction: the record itself here, and its button inside
    /// VipChatSettingsContentModel.
    /// </summary>
    public VipChatSettingsContentModel VipChatSettings { get; } =
        new(Required(proto.vipChatSettings, "vipChatSettings"));

    // Gear and album
    public bool FisheryCollectionEnabled => proto.fisheryCollectionEnabled;
    public bool MultipleDrawButtonInChooseBonusPopupEnabled => proto.enableMultipleDrawButtonInChooseBonusPopup;
    public bool UncoverMysteriousBeforeRequesting => proto.uncoverMysteriousBeforeRequesting;
    /// <summary>
    /// Each entry of the text table is converted right away, and its buff type is matched by name.
    /// A name that BuffType lacks therefore throws while the settings are built, not when the text
    /// is first asked for.
    /// </summary>
    public BuffAdditionalInfoSettingsContentModel BuffAdditionalSettings { get; } =
        new(Required(proto.buffAdditionalInfoSettings, "buffAdditionalInfoSettings"));
    public TimestampModel ShowFishBeforeUnlockInSkilltree { get; } =
        proto.showFishBeforeUnlockInSkilltree is { } duration ? new(duration) : new(DEFAULT_SHOW_LOCKED_SKILL_BEFORE);

    // Events and competitions
    public int DuelBoosterRequiredAnchors => proto.duelBoosterRequiredAnchors;
    public int TimeToTickBeforeDuelEnd => proto.timeToTickBeforeDuelEnd;
    public string EventLureTitleId => proto.eventLureFisheryText;
    public AssetBundleEntryModel EventLureIcon { get; } = AssetBundleEntryModel.Create(proto.eventLureFisheryIcon);
    public bool EnableNewEventsIconsNotifications => proto.enableNewEventsIconsNotifications;
    public bool FirstSeenEventRedirectToLastThreshold => proto.firstSeenEventRedirectToLastThreshold;
    public bool EventProgressNotificationEnabled => proto.eventProgressNotificationEnabled;
    public bool MoveCompletedEventGoalToBottom => proto.moveCompletedEventGoalToBottom;
    /// <summary>
    /// Unlike the properties that read through, this is a copy taken at construction. Writing to it
    /// changes this model only and leaves the message as it was; the same goes for the other
    /// settable properties here.
    /// </summary>
    public bool SilentAutoClaimEventGoalRewards { get; set; } = proto.silentAutoClaimEventGoalRewards;
    public bool LockEventGoalsOnApproaching { get; set; } = proto.lockEventGoalsOnApproaching;
    public bool LockEventGoalsOnFinished { get; set; } = proto.lockEventGoalsOnFinished;

    // Shop
    public int MultiplePurchaseMaxAmount { get; set; } = proto.multiplePurchaseMaxAmount;
    public bool EnableOfferpacksMultiPurchase { get; set; } = proto.enableOfferpacksMultiPurchase;
    public int StoreUnavailableCheckDuration => proto.storeUnavailableCheckDuration;
    public bool PotentialLureRibbonShowOnlyIfPurchaseNeeded => proto.potentialLureRibbonShowOnlyIfPurchaseNeeded;
    public bool BuffMeterConfirmOnBuyEnabled => proto.buffMeterConfirmOnBuyEnabled;
    public bool UsePricePointInGamePrices => proto.usePricePointInGamePrices;
    public bool DisableModernLayoutOfferpackSlotText => proto.disableModernLayoutOfferpackSlotText;
    public bool StandaloneShopEnabled => proto.standaloneShopEnabled;
    public Dictionary<string, bool> FreeLabelFlags { get; set; } =
        proto.freeLabelFlags.ToDictionarySafe(flag => flag.id, flag => flag.value);
    public bool VipTiersEnabled => proto.vipTiersEnabled;
    public int NextVipTiersToShow => proto.nextVipTiersToShow;

    // Other players
    public bool ClansEnabled => proto.clansEnabled;
    public int MaxFriendsCount => proto.maxFriendsCount;
    public string FacebookGroupLink => proto.fbGroupLink;
    public string DiscordUrl { get; set; } = proto.discordLink;
    /// <summary>
    /// Needs no Required: PlayersLevelVisibility accepts null and then reports each of its flags as
    /// false, so levels stay visible.
    /// </summary>
    public PlayersLevelVisibility PlayersLevelVisibility { get; } = new(proto.playersLevelVisibility);
    /// <summary>
    /// A level without a range throws in its constructor and so stops the whole model.
    /// LastActivityLevelNotActive folds this list without a start value and needs at least one
    /// entry. On equal MaxRange the later entry wins: 60, 300, 300 gives the third.
    /// </summary>
    public List<LastActivityLevelContentModel> LastActivityLevels { get; } =
        proto.lastActivitiesLevels.ConvertAll(level => new LastActivityLevelContentModel(level));

    /// <summary>Who has been away for longer counts as gone.</summary>
    public LastActivityLevelContentModel LastActivityLevelNotActive =>
        LastActivityLevels.Aggregate((found, next) => next.MaxRange >= found.MaxRange ? next : found);

    // The program itself
    public int AppInactivityTimeoutSeconds => proto.appInactivityTimeoutSeconds;
    /// <summary>
    /// Also acts as a switch: at zero or below, WantsReports is false whatever the trial option
    /// says.
    /// </summary>
    public float ResourcesUsageReporterDelay => proto.resourcesUsageReporterDelay;

    /// <summary>The server wants to hear how the game runs: its times, its windows and their memory.</summary>
    public bool WantsReports =>
        ResourcesUsageReporterDelay > 0 && LiveContent.GetAbOption("sendStateLog", defaultValue: true);
    public LogLevelProto LogLevel => proto.logLevel;
    public bool ShowCategoriesBeforeFAQ => proto.showCategoriesBeforeFAQ;
    /// <summary>
    /// The thresholds inside have setters, and this one instance is handed to each caller, so a
    /// change made through it is seen by the others that use this settings model.
    /// </summary>
    public QualityAdaptContentModel QualityAdapt { get; } = new(Required(proto.qualityAdapt, "qualityAdapt"));
    public CrashWindowSettingsContentModel CrashWindowSettings { get; } =
        new(Required(proto.crashWindowSettings, "crashWindowSettings"));
    public EmailAcquisitionSettingsContentModel EmailAcquisitionSettings { get; } =
        new(Required(proto.emailAcquisitionSettings, "emailAcquisitionSettings"));
    /// <summary>
    /// Looked up by id on each access rather than at construction, so building the settings does
    /// not depend on the rewards. Callers have to handle null.
    /// </summary>
    public RewardContentModel? RateUsReward => LiveContent.GetReward(proto.rateUsReward);

    // What depends on the platform
    public string RateUsUrl { get; } = OfPlatform(proto.rateUsUrls, e => e.platform).url;
    /// <summary>
    /// The platform's entry is picked once, at construction. Each of the four lists read this way
    /// must cover the running platform, even where the button is meant to stay hidden: that takes
    /// an entry with visible set to false, not a missing one.
    /// </summary>
    public bool GiftCodeButtonVisible { get; } = OfPlatform(proto.showGiftCodeButtons, e => e.platform).visible;
    public bool FacebookConnectVisible { get; } = OfPlatform(proto.showFacebookSignIns, e => e.platform).visible;
    public bool DeleteAccountButtonVisible { get; } =
        OfPlatform(proto.showAccountDeletionButtons, e => e.platform).visible;

    // Trials that the player may take part in
    public bool DisableOfferpackOnMainscreen => LiveContent.GetAbOption("disableOfferpackOnMainscreen", "") == "true";
    /// <summary>
    /// The false default selects the bool overload, which accepts "True" as well as "true".
    /// DisableOfferpackOnMainscreen uses the string overload and matches only the exact text
    /// "true".
    /// </summary>
    public bool DisableOfferpackPopupOnMainscreen =>
        LiveContent.GetAbOption("disableOfferpackPopupOnMainscreen", false);
    public bool CanRestoreTransactions => LiveContent.GetAbOption("settingsRestoreTransactionButtonEnabled", false);
    /// <summary>
    /// The lookup goes by the key alone, and here the key differs from the property's name, so
    /// rename either one without touching the other.
    /// </summary>
    public bool UseStaticPanel => LiveContent.GetAbOption("minigameUseNewEffectPanel", false);
    public bool EnableShopButtonAnimation => LiveContent.GetAbOption("shopButtonAnimation", false);
    public bool HidePowerScoreInCompetition => LiveContent.GetAbOption("hidePowerScoreInCompetition", false);
    public bool ClaimAllEventGoals => LiveContent.GetAbOption("claimAllEventGoals", false);
    public bool GoGoButtonEnabled => LiveContent.GetAbOption("GoGoButtonEnabled", false);
    public bool AlbumMultipleBackgrounds => LiveContent.GetAbOption("albumMultipleBackgrounds", false);
    /// <summary>
    /// On by default, unlike the other switches of this group: only an option text that parses as
    /// false turns it off, while a missing or unreadable one leaves it on.
    /// </summary>
    public bool BuySkillTokensRedirectToShop => LiveContent.GetAbOption("buySkillTokensRedirectToShop", true);

    /// <summary>The id of the fight that the platform's players begin with.</summary>
    public static string ParseMinigame(SettingsProto proto) =>
        PlatformHelper.Main switch
        {
            Platform.Android => proto.minigameAndroid,
            Platform.iOS => proto.minigameIOS,
            Platform.FacebookWebGL => proto.minigameFacebook,
            _ => proto.minigameEditor,
        };

    /// <summary>
    /// The name is used for the exception text only, so it should repeat the message's field name
    /// to make the gap easy to find.
    /// </summary>
    static T Required<T>(T? record, string name) =>
        record ?? throw new ContentLookupException($"The settings have no {name}");

    /// <summary>
    /// Translates each entry's platform through the map below and returns the first one that
    /// PlatformHelper.Main contains. As this is a flag test and not an equality test, several
    /// entries may match, and then their order in the list decides.
    /// </summary>
    static T OfPlatform<T>(List<T> entries, Func<T, PlatformTypeEnumProto> platform)
        where T : ProtoMessage =>
        entries.Find(e => PlatformHelper.Main.ContainsFlag(platforms[platform(e)]))
        ?? throw new ContentLookupException($"The settings have no {typeof(T).Name} for {PlatformHelper.Main}");

    /// <summary>
    /// Bridges the message's platform enum and the game's own, with Platform.Other as the fallback.
    /// Being static, it is ready before an instance initializer calls OfPlatform.
    /// </summary>
    static readonly EnumMap<PlatformTypeEnumProto, Platform> platforms = new EnumMap<
        PlatformTypeEnumProto,
        Platform
    >().Otherwise(Platform.Other);
}
