namespace Tarnhook.Features.MainScreen;

/// <summary>What may wait for a player who returns to the main screen, the most urgent first.</summary>
public enum MainScreenCheck
{
    DiskRoom,
    LostCatches,
    DamagedPack,
    DuelReconnect,
    SkirmishReconnect,
    BattleRoyaleReconnect,
    DeeplinkMessage,

    /// <summary>Who has won it: then comes what it has brought.</summary>
    CupEnded,
    RewardsAfterLogin,
    SingleRewardWindow,
    Message,
    CouponObtainment,

    /// <summary>Where the clan has come to, and what that has won.</summary>
    ClanSeasonEnded,

    /// <summary>What the player has asked to see when he reached a new level.</summary>
    FirstTime,

    // From here on nothing is lost by waiting.
    RetentionCalendar,
    OfferPack,
    News,

    /// <summary>The server has something to say.</summary>
    Announcement,
    BattleRoyale,
    CouponExpiration,
    CouponActivation,
    RegularRoundsEnded,
    ChampionsSelected,
    ClanSeasonStarted,
    BossHuntRankingsReward,
    ClanAutoInvite,
    SetPlayerName,
}
