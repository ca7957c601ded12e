using static Tarnhook.Engine.At;
using static Tarnhook.Features.MainScreen.ElementType;

namespace Tarnhook.Features.MainScreen;

/// <summary>Which elements the main screen holds, and where each of them lies.</summary>
public sealed record MainScreenLayout(string Name, params MainScreenPlace[] Places);

/// <summary>How the elements of a place follow each other, from its upper edge.</summary>
public enum Lane
{
    /// <summary>There is one, as large as the place.</summary>
    None,
    ToTheRight,
    Down,
}

/// <summary>
/// Room for elements, which close up over those that are not there. On each spot stands the first of its kinds that has
/// something to show; the others wait until it goes.
/// </summary>
public sealed record MainScreenPlace(At At, Lane Lane, params ElementType[][] Spots)
{
    public MainScreenPlace(ElementType type, At at)
        : this(at, Lane.None, [type]) { }
}

/// <summary>The layouts that there are; the first is the usual one.</summary>
public static class MainScreenLayouts
{
    /// <summary>Every kind has its place here, whether a feature brings it or not. The keyboard goes through them in this order.</summary>
    public static readonly IReadOnlyList<MainScreenLayout> All =
    [
        new(
            "Default",
            new(CastPanel, Spot(1, 0, 284, 284).Inset(0, 0, 88, 58)),
            new(BuffsPanel, Spot(1, 0, 96, 400).Inset(0, 0, 392, 40)),
            new(BaitsPanel, Spot(1, 0, 96, 96).Inset(0, 0, 168, 366)),
            new(LuresAlbumButton, Spot(0, 0, 300, 372).Inset(40, 0, 0, 30)),
            new(EquipmentButton, Spot(0, 0, 214, 214).Inset(352, 0, 0, 40)),
            new(PlayerProfile, Spot(0, 1, 410, 126).Inset(26, 20, 0, 0)),
            // What belongs to this water, and the packs.
            new(
                Spot(0, 1, 410, 130).Inset(26, 170, 0, 0),
                Lane.ToTheRight,
                [BoatsButton, CollectionsButton],
                [DuelBoostersPanel],
                [DuelsButton]
            ),
            // The board of what is on.
            new(Spot(0, 1, 410, 196).Inset(26, 312, 0, 0), Lane.Down, [FishingTripButton, EventsPanel]),
            new(
                Spot(0, 1, 410, 130).Inset(26, 520, 0, 0),
                Lane.ToTheRight,
                [BattlePassButton],
                [OfferPackMsElement, EventsButton]
            ),
            new(Spot(1, 1, 420, 130).Inset(0, 130, 26, 0), Lane.ToTheRight, [ShopButton], [ClansButton]),
            // A contest, and two guests.
            new(
                Spot(1, 1, 420, 130).Inset(0, 278, 26, 0),
                Lane.ToTheRight,
                [ArenaButton, MonstersButton, ChampionshipButton, CupButton, MajorLeagueButton],
                [BingoButton, SlotMachineButton, BonanzaButton, WheelOfFortuneButton],
                [
                    VipChatButton,
                    HappyHoursButton,
                    StandaloneShopButton,
                    BattleRoyalButton,
                    SurvivalButton,
                    ContestChallengeButton,
                    VipContestChallengeButton,
                    ClanContestChallengeButton,
                    AchievementsButton,
                    RetentionCalendarButton,
                ]
            ),
            // Below the name of the water.
            new(
                Spot(.5f, 1, 500, 56).Inset(0, 134, 0, 0).Along(-84),
                Lane.Down,
                [ServerRestartPanel, CollectionsInfoPanel]
            ),
            new(BoatsPreviewButton, Spot(0, 0, 214, 96).Inset(352, 0, 0, 270)),
            new(TopBarElement, Spot(1, 1, 722, 76).Inset(0, 30, 140, 0)),
            new(SideMenuButton, Spot(1, 1, 76, 76).Inset(0, 30, 36, 0))
        ),
    ];
}
