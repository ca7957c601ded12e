using Tarnhook.Design.Content;
using Tarnhook.Design.Fisheries;
using Tarnhook.Design.Gear;
using Tarnhook.Design.Progress;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Settings;

/// <summary>Writes the values and switches that belong to no table.</summary>
sealed class GlobalSettings : IContentPart
{
    static readonly PlatformTypeEnumProto[] platforms = [PlatformTypeEnumProto.ANDROID, PlatformTypeEnumProto.KILN];

    public void Write(ContentDraft draft)
    {
        draft.Root.settings = Settings(draft);
        // Each is called by its own name, whatever is spoken now.
        foreach (var (id, code, name) in new[] { (1, "en-us", "English"), (2, "de", "Deutsch"), (3, "ar", "العربية") })
            draft.Root.languageTable.Add(
                new()
                {
                    id = id,
                    languageCode = code,
                    translationId = draft.Text("language." + code, name),
                }
            );
        foreach (var level in Enum.GetValues<QualityLevelEnumProto>())
            draft.Root.qualityLevelTable.Add(
                new()
                {
                    id = level.ToString().ToLowerInvariant(),
                    level = level,
                    // The simplest one spares the machine.
                    targetFrameRate = level == QualityLevelEnumProto.FASTEST ? 30 : 60,
                }
            );
        // Offers wait on their board: nobody who wants to fish is stopped by one.
        draft.Root.abOptions.Add(new() { id = "disableOfferpackPopupOnMainscreen", value = "true" });
        foreach (
            var option in (string[])
                [
                    "claimAllEventGoals",
                    "GoGoButtonEnabled",
                    "albumMultipleBackgrounds",
                    "newLabelOnSlots",
                    "minigameUseNewEffectPanel",
                ]
        )
            draft.Root.abOptions.Add(new() { id = option, value = "true" });
        // Seconds after which a wait shows that something is under way.
        draft.Root.abOptions.Add(new() { id = "throbberWaitTime", value = "0.5" });
        // Hundreds of hours bring hundreds of packs.
        draft.Root.abOptions.Add(new() { id = "boosterSkipEnabled", value = "true" });
        // Who keeps a diary reads there which windows were slow.
        draft.Root.optimizationSettings = new()
        {
            useTransactionsForWindowsLoading = true,
            windowsLoadingTransactionSampleRate = 1,
        };
        draft.Root.starMeterSettings = new()
        {
            enabled = true,
            showTutorialAfterFirstVisitStarMeterWindow = true,
            showThresholdAchievedNotification = true,
            thresholdAchievedNotificationTime = 3,
            lineOnMinigameOutcomeEnabled = true,
            mainscreenWindgetEnabled = true,
            claimAllButtonEnabled = true,
        };
        draft.Root.singleRewardWindowSettings = new()
        {
            id = "all",
            enabled = true,
            fallbackTitleTranslationId = "default_show_reward_text",
            fallbackSubTitleTranslationId = "yourRewards",
            fallbackUnclaimedRewardTranslationId = "default_show_reward_text",
            // Some bite one after another.
            rewardGroups =
            {
                new() { source = "MysteriousFish", groupUp = true },
            },
        };
        draft.Root.abOptions.Add(new() { id = "navigationPopupFromLureUpgradeButton", value = "true" });
        draft.Root.albumSettings = new()
        {
            fishSpeedInAlbum = 0.5f,
            showFisheryLevelEnabled = true,
            cardsAlbumStarsTooltipPhrasel = draft.Text(
                "album.stars",
                "Stars are for the points of your best catch of this fish: its weight and your combo. Beyond ten they are red. All stars of a water bring rewards."
            ),
        };
        draft.Root.lureMultiUpgradeSettings = new()
        {
            enabled = true,
            upgradeType = LureMultiUpgradeSettingsProto.UpgradeTypeProto.MAX_PLAYER_CAN_AFFORD,
            upgradeTextId = "upgrade.several",
        };
        draft.Root.playerNameChangeSettings = new()
        {
            maxAllowedChanges = 3,
            nameLength = Range(2, 16),
            popupEnabled = true,
            popupCoolDown = 3600,
            character = Asset("ui", "captain"),
            rewardId = draft.Pack("name", ContentDraft.Reward(PackElementTypeEnumProto.RESOURCE_PE, "PURSE", 1)),
        };
        Required(draft.Root);
    }

    static SettingsProto Settings(ContentDraft draft)
    {
        var settings = new SettingsProto
        {
            initialFisheryId = World.Fisheries[0].Id,
            startingPlayerValuesId = Start.Id,

            minFishWeight = (float)LureLadder.Least,
            fishWeightAdded = 0,
            maxPercentBonusPoints = Catches.ComboPercent,
            fullRewardedCaughtFish = 300,
            fishCaughtCountToLog = 100,
            caughtFishCapScReward = 10,
            allowRestartFishingForPrice = true,
            restartFishingPrice = Price(0, 2),
            instantCatchMaxAmount = draft.Number("catches.room", 3),

            minigameAndroid = "orginal.button",
            minigameIOS = "orginal.button",
            minigameFacebook = "orginal.button",
            minigameEditor = "orginal.button",
            mainscreenCastArrowEnabled = true,
            starsOnThumbnailEnabled = true,
            showEventsButton = true,
            // Nobody is led to what no longer counts.
            lockEventGoalsOnFinished = true,
            timeToTickBeforeDuelEnd = 10,
            recordInSonarEnabled = true,
            eventLureFisheryIcon = Asset("icons", "star"),
            eventLureFisheryText = "ranks.special",
            multiplePurchaseMaxAmount = 10,

            // An hour in the background is no reason to start anew; what the server pushes keeps the player up to date.
            appInactivityTimeoutSeconds = 3600,
            vipTiersEnabled = false,
            clansEnabled = true,
            fisheryCollectionEnabled = true,
            navigationPopup = LureWays.ToMost(draft),

            qualityAdapt = new()
            {
                numberOfSamplesToAdopt = 120,
                lowerFPSThreshold = 45,
                UpperTargetFPSMaxOffset = 3,
                requiredStabilityLevel = 3,
            },
            achievementsButton = new()
            {
                isEnabled = true,
                icon = Asset("icons", "trophy"),
                type = NotificationButtonTypeEnumProto.PERMANENT,
            },
            vipChatSettings = new()
            {
                vipChatButton = new() { isEnabled = true, icon = Asset("icons", "chat") },
            },
            paymentGlobalSetting = new() { fastBuffBuyingSettings = new(), fastLureUpgradeSettings = new() },
            crashWindowSettings = new()
            {
                titlePhraselId = draft.Text("crash_popup_title", "That should not have happened"),
                descriptionPhraselId = draft.Text(
                    "crash_popup_description_new",
                    "The game has to start again. Nothing you caught is lost."
                ),
                explanationPhraselId = draft.Text("crash_popup_explanation", "What went wrong is in the log."),
            },
            buffAdditionalInfoSettings = new(),
            emailAcquisitionSettings = new(),
            rodCriticalStrikeChanceIcon = Asset("icons", "hook"),
            rodComboBonusIcon = Asset("icons", "tension"),
            dreamFishingChanceIcon = Asset("icons", "trophy"),
        };
        foreach (var (state, minutes) in lastSeen)
            settings.lastActivitiesLevels.Add(
                new()
                {
                    id = state,
                    state = state,
                    range = Range(0, minutes * 60),
                }
            );
        foreach (var platform in platforms)
        {
            settings.rateUsUrls.Add(new() { platform = platform, url = "" });
            settings.showGiftCodeButtons.Add(new() { platform = platform, visible = false });
            settings.showFacebookSignIns.Add(new() { platform = platform, visible = false });
            settings.showAccountDeletionButtons.Add(new() { platform = platform, visible = true });
        }
        return settings;
    }

    /// <summary>How somebody is called who was last here so many minutes ago.</summary>
    static readonly (string State, int Minutes)[] lastSeen =
    [
        ("ONLINE", 10),
        ("LAST_HOURS", 24 * 60),
        ("LAST_DAYS", 7 * 24 * 60),
        ("NO_LAST_ACTIVITIES", 30 * 24 * 60),
    ];

    /// <summary>What features that are still switched off want to find all the same.</summary>
    static void Required(GameModelProto root)
    {
        root.clanSettings = new()
        {
            clanSize = 30,
            clanNameLength = Range(3, 20),
            clanDescriptionLength = Range(0, 200),
            createPrice = Price(5000),
            maxWallMessageLength = 200,
            clanBoardMessageLimit = 10,
            clanRequiredPowerScoreThresholds = { 0 },
            wallAchievementsLimit = new(),
        };
        root.arenaGlobalSettings = new()
        {
            defaultAssets = new(),
            globalIds = new(),
            perkPhrasels = new(),
        };
        root.cupSettings = new() { bottomNews = new() };
        root.gearManagerScoreSettingsTable.Add(
            new()
            {
                id = "gear",
                scoreType = GearManagerScoreSettingsProto.GearManagerScoreTypeProto.CALCULATED,
                scorePhraselId = "upgrade.score",
                scoreTooltipPhraselId = "upgrade.score.about",
            }
        );
        root.gearManagerSettings = new()
        {
            fishAlbumScoreSettingsId = "gear",
            lureUpgradeWindowScoreEnabled = true,
            lureUpgradeWindowScoreSettingsId = "gear",
            weightBonusesSettings = new() { enabled = true, competitionMode = new() },
        };
    }
}
