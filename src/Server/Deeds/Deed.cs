namespace Tarnhook.Server.Deeds;

/// <summary>
/// Something that a player has done, in a form that fits whatever it was. Goals ask for nothing else, so say all that is
/// known.
/// </summary>
/// <param name="Id">What it was done with: the fish, lure, pack, resource, house, boss, event ...</param>
/// <param name="Amount">How much or how many.</param>
public sealed record Deed(DeedKind Kind, string Id = "", long Amount = 1)
{
    public string? Rarity { get; init; }

    /// <summary>The fishery where it was done, or that the thing is for.</summary>
    public string? Water { get; init; }

    /// <summary>That it has now; the round that was reached.</summary>
    public int Level { get; init; }
    public int Points { get; init; }
    public int Stars { get; init; }
    public float Weight { get; init; }

    /// <summary>Whole kilos that are full with this fish, where small ones count together.</summary>
    public int? Kilos { get; init; }

    /// <summary>What the fish could bear.</summary>
    public int Damage { get; init; }

    /// <summary>
    /// The lure, rod, buffs and baits in use, and whatever else belongs to it by an id: properties of the rod, perks, the
    /// variant of the fish, the hunt and section of a boss, the step of an event.
    /// </summary>
    public IReadOnlyCollection<string> With { get; init; } = [];

    /// <summary>The kind of fight or match, none for plain fishing; what brought a pack; whose quest it was.</summary>
    public string? In { get; init; }

    /// <summary>Where the player stands in the end, from 1 on; 0 where nobody is ranked.</summary>
    public int Place { get; init; }

    /// <summary>There is nothing above it: the first place, the last step.</summary>
    public bool Won { get; init; }

    /// <summary>So many have been won in a row, with this one.</summary>
    public int Streak { get; init; }

    /// <summary>The player has left before the end: it counts as lost, but not as done.</summary>
    public bool IsGivenUp { get; init; }

    /// <summary>Neither won nor lost.</summary>
    public bool Drawn { get; init; }

    /// <summary>In one of the ways that a design names.</summary>
    internal bool EndedAs(string[] results) =>
        Array.Exists(
            results,
            result =>
                result.ToUpperInvariant() switch
                {
                    "WIN" => Won,
                    "DRAW" => Drawn,
                    "LOSE" or "LOOSE" => !Won && !Drawn,
                    _ => false,
                }
        );

    /// <summary>Stands in <see cref="In"/> for whatever is caught in a duel.</summary>
    public const string Duel = "duel";

    /// <inheritdoc cref="Duel"/>
    public const string Skirmish = "skirmish";

    /// <inheritdoc cref="Duel"/>
    public const string Royale = "royale";

    /// <summary>Whatever is fished for against others while a clock runs.</summary>
    public static readonly IReadOnlyCollection<string?> Matches = [Duel, Skirmish, Royale];

    /// <summary>Stands in <see cref="With"/> of a match in which the other one had nothing to show.</summary>
    public const string TotalWin = "TOTAL_WIN";

    /// <summary>Stands in <see cref="With"/> of whoever was the best of his clan.</summary>
    public const string ClanChampion = "CLAN_CHAMPION";
}

/// <summary>The kinds of deeds, from all features.</summary>
public enum DeedKind
{
    Cast,
    FishCaught,
    FishLost,
    FishRanked,
    WaterOpened,
    LevelReached,
    Earned,
    Spent,
    LureGained,
    LureUpgraded,
    LureDonated,
    RodGained,
    RodEvolved,
    RodRedrawn,
    RodSupercharged,
    BuffGained,
    BuffUsed,
    BaitGained,
    BaitUsed,
    PackOpened,
    PerkDrawn,
    PerkConfirmed,
    SkillTokenGained,
    SkillUpgraded,
    PowerReached,
    DuelEnded,
    DuelSeasonEnded,
    SkirmishEnded,
    EncounterEnded,
    SurvivalReached,
    RoyaleRoundEnded,
    RoyaleEnded,
    BonanzaEnded,
    ChallengeEnded,
    ChampionshipEnded,
    EventReached,
    EventEnded,
    BossCaught,
    BossSectionEnded,
    BossPointsWon,
    BossTicketsBet,

    /// <summary>Beside <see cref="FishCaught"/>: it was a boss of its water.</summary>
    BossFishCaught,
    MonsterCaught,
    ArenaFishCaught,
    ArenaGearUpgraded,
    ArenaEnded,
    ClanHooksGained,
    ClanChestOpened,
    ClanPackReached,
    HouseUpgraded,
    FieldResearched,
    BingoDrawn,
    WheelSpun,
    SlotsSpun,
    QuestEnded,
}
