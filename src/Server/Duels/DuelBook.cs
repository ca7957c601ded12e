using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Duels;

/// <summary>What a season has come to: the player's place, and the trophies that became legend.</summary>
public sealed record SeasonEnd(int Place, int Legend);

/// <summary>The player's duels: the one that he is in, and what has come of the others.</summary>
public sealed partial class DuelBook : MatchBook<Duel>
{
    // Seconds, where the design has none.
    const double LeastSearch = 2,
        MostSearch = 5,
        WaitsForWord = 12,
        UsualLength = 120;

    /// <summary>The cards of the two are shown before the choice, their fish before the first cast.</summary>
    const double Introduction = 3,
        Opening = 6;

    /// <summary>When the time to choose is up, the client says which fish is framed there.</summary>
    const double LastWord = 2;

    /// <summary>Who lays down his rod does not slow down the others.</summary>
    const double Quickest = 12,
        Slowest = 28,
        Habit = 0.25;

    const int Beginnings = 2,
        Remembered = 8,
        Offered = 3;

    public int Trophies { get; set; }

    /// <summary>Trophies that nobody can win back from him.</summary>
    public int Legend { get; set; }

    /// <summary>Until he has heard of it.</summary>
    public SeasonEnd? Counted { get; set; }
    public int Wins { get; set; }
    public int Draws { get; set; }
    public int Losses { get; set; }
    public int Started { get; set; }

    /// <summary>Duels that he has fought to the end and lost, one after another.</summary>
    public int LostInARow { get; set; }
    public int WonInARow { get; set; }

    public double Pace { get; set; } = Angler.UsualPace;
    public DateTimeOffset LastCast { get; set; }

    /// <summary>The last rivals, so that others come.</summary>
    public List<int> Met { get; set; } = [];

    public int PacksWon { get; set; }

    /// <summary>How the last duel has ended, until the player has seen it.</summary>
    public byte[]? Result { get; set; }

    /// <summary>The clan has seen that one.</summary>
    public bool IsShared { get; set; }

    DuelSettingsProto Design => World.Content.Root.duelSettings!;

    public int Played => Wins + Draws + Losses;

    protected override string Kind => Deed.Duel;

    FisheryProto Water => World.Content.Fisheries[Now!.Water];
    protected override double Length => Water.duelDuration > 0 ? Water.duelDuration : UsualLength;

    public override void Begin() => Trophies = World.Content.Root.duelSettings?.initialPoints ?? 0;

    public override void Mend()
    {
        if (IsBroken)
            (Now, Draws) = (null, Now!.IsFishing ? Draws + 1 : Draws);
    }

    /// <summary>Begins to look for somebody. Waters that are closed to the player, and fish from elsewhere, are no wishes.</summary>
    public void Enter(EnterToDuelRequest wishes)
    {
        RefusedException.Unless(
            Player.Has(LockedFeatureType.PVP) && Now is null or { Stage: <= DuelStage.Found } && !Player.IsInMatch,
            "no duel now",
            new EnterToDuelReply { result = false, lockReason = DuelLockReason.OTHER_FEATURE }
        );
        // It would end in the next season.
        RefusedException.Unless(
            Player.DuelSeasons.Left.TotalSeconds > Design.endLeagueLockTime,
            "the season ends",
            new EnterToDuelReply { result = false, lockReason = DuelLockReason.TROPHIES_RESET }
        );
        Started++;
        (Result, IsShared) = (null, false);
        var comfort =
            Design.loseStreakMatching is { enabled: true } rule && LostInARow >= rule.loseStreak ? rule : null;
        Now = new()
        {
            Id = $"duel/{Player.Profile.Number}/{Started}",
            Since = World.Now.AddSeconds(
                comfort is { matchingTimeSpecified: true }
                    ? comfort.matchingTime
                    : World.Dice.Between((float)LeastSearch, (float)MostSearch)
            ),
            Water = Design.duelMatchOnActiveFishery
                ? Player.Travels.Current
                : World.Dice.Pick([.. Player.Travels.Fisheries.Keys], _ => 1)!,
            Pace = PaceOfPlayer,
            IsFirst = Played < Beginnings || comfort != null,
        };
        List<FishProto> fish = [];
        if (Design.allowPrefferedFishery)
        {
            fish = [.. wishes.preferredFish.Select(World.Content.Fish.Find).OfType<FishProto>()];
            var water = fish.Count > 0 ? World.Content.FisheryOf(fish[0]).id : wishes.preferredFisheryId;
            if (water != null && Player.Travels.Fisheries.ContainsKey(water))
                Now.Water = water;
        }
        // A rarity can be had in any water.
        Now.Wanted =
        [
            .. World
                .Content.FishIn(Water)
                .Where(each =>
                    fish.Contains(each) || wishes.preferredRarity is { Length: > 0 } rarity && each.rank == rarity
                )
                .Select(each => each.id!),
        ];
    }

    /// <summary>Ends the search, and false when there is none any more. Whoever leaves has seen the last result.</summary>
    public bool Leave()
    {
        Result = null;
        if (Now is not { Stage: <= DuelStage.Found })
            return false;
        Now = null;
        return true;
    }

    /// <summary>The player is ready for the one who was found.</summary>
    public void Confirm()
    {
        RefusedException.Unless(Now is { Stage: DuelStage.Found }, "nobody was found");
        var duel = Now!;
        (duel.Stage, duel.Since) = (DuelStage.Choosing, World.Now);
        duel.Fish.AddRange(FishToChoose());
        TellChoice();
    }

    DateTimeOffset ChosenBy => Now!.Since.AddSeconds(Design.fishChooseTimeout + Introduction);

    /// <summary>Those whose lures he has, if there are two of them, and the best of these more often.</summary>
    IEnumerable<string> FishToChoose()
    {
        var known = World
            .Content.FishIn(Water)
            .Where(fish => fish.rank != nameof(RarityEnumProto.SPECIAL))
            .OrderByDescending(fish => LureFor(fish.id!) is { Amount: > 0 })
            .ToList();
        int own = known.Count(fish => LureFor(fish.id!) is { Amount: > 0 });
        var some = known.Take(Math.Max(own, 2)).ToList();
        if (known.Find(fish => Now!.Wanted.Contains(fish.id!)) is { } wanted && !some.Contains(wanted))
            some.Add(wanted);
        for (int i = 0; i < Offered && some.Count > 0; i++)
        {
            // One that he has come for is among them in any case.
            var next =
                i == 0 && some.Find(fish => Now!.Wanted.Contains(fish.id!)) is { } first
                    ? first
                    : World.Dice.Pick(some, fish => 1 + (LureFor(fish.id!)?.Level ?? 0))!;
            some.Remove(next);
            yield return next.id!;
        }
    }

    public void Choose(string? fish)
    {
        RefusedException.Unless(Now is { Stage: DuelStage.Choosing, Own: null }, "nothing to choose");
        RefusedException.Unless(fish != null && Now!.Fish.Contains(fish), $"\"{fish}\" was not offered");
        Choose(fish!, World.Now);
    }

    void Choose(string fish, DateTimeOffset at)
    {
        // The other one thinks a little longer.
        const float Least = 0.6f,
            Most = 2.5f;
        var duel = Now!;
        duel.Own = fish;
        duel.Since = at.AddSeconds(World.Dice.Between(Least, Most));
        Player.Send(new ChosenDuelFishMessage { result = true, fishId = fish });
    }

    void Start(DateTimeOffset at)
    {
        var duel = Now!;
        var others = duel.Fish.FindAll(fish => fish != duel.Own);
        duel.Fish = [duel.Own!, others[World.Dice.Below(others.Count)]];
        duel.Levels = LevelsOfRival();
        duel.Helper = duel.IsFirst ? null : Rival.HelperFor(Player);
        duel.IsPaused = Played == 0;
        (duel.Stage, duel.Since) = (DuelStage.Fishing, at.AddSeconds(Opening));
        TellStart();
    }

    protected override DateTimeOffset Begun => Now!.IsPaused ? World.Now : base.Begun;

    public override DateTimeOffset? Due =>
        Now switch
        {
            null => Counted != null && Player.KnowsProfile ? World.Now : null,
            { Stage: DuelStage.Searching } duel => duel.Since,
            { Stage: DuelStage.Found } duel => duel.Since.AddSeconds(WaitsForWord),
            { Stage: DuelStage.Choosing, Own: null } => ChosenBy.AddSeconds(LastWord),
            { Stage: DuelStage.Choosing } => Now.Since,
            { IsPaused: true } => null,
            _ => NextEvent,
        };

    public override void Beat()
    {
        if (Now is not { } duel)
        {
            TellSeason(Counted!);
            Counted = null;
            return;
        }
        var at = Due!.Value;
        switch (duel.Stage)
        {
            case DuelStage.Searching:
                duel.Rival =
                    Played == 0
                        ? Rival.FindFirst(World, duel.Id, Player.Profile.Level)
                        : Rival.Find(World, duel.Id, Player.Profile.Level, Trophies, Met);
                (duel.Stage, duel.Since) = (DuelStage.Found, at);
                Player.Send(new OpponentFoundMessage());
                break;
            case DuelStage.Found:
                Now = null;
                Player.Send(new RemovedFromQueueMessage());
                break;
            case DuelStage.Choosing when duel.Own == null:
                Choose(duel.Fish[0], at);
                break;
            case DuelStage.Choosing:
                Start(at);
                break;
            default:
                GoOn();
                break;
        }
    }

    /// <summary>
    /// Since his last cast. Whoever loses his fish is soon ready for the next one, and his rivals are no faster for that.
    /// </summary>
    bool hasLanded;

    /// <summary>Seconds between two of his casts when it counts: rivals in all kinds of matches go by it.</summary>
    public double PaceOfPlayer => Math.Clamp(Pace, Quickest, Slowest);

    public override void Hear(Deed deed)
    {
        base.Hear(deed);
        if (deed.Kind == DeedKind.FishCaught)
            hasLanded = true;
        if (deed.Kind != DeedKind.Cast)
            return;
        if (Now is { IsPaused: true })
        {
            (Now.IsPaused, Now.Since) = (false, World.Now);
            TellStatus();
        }
        if (!Deed.Matches.Contains(deed.In))
            return;
        // After a longer while it was another match.
        if (hasLanded && (World.Now - LastCast).TotalSeconds is var since && since < 2 * Slowest)
            Pace += Habit * (Math.Clamp(since, Quickest, Slowest) - Pace);
        (LastCast, hasLanded) = (World.Now, false);
    }

    protected override void Settle() => Finish();

    /// <summary>
    /// Not everybody stays to the end when he is far behind: he says so instead of the next cast. Who meets a new player does.
    /// </summary>
    bool HasHadEnough
    {
        get
        {
            const double Hotheads = 0.25,
                Patience = 0.5,
                TooMuch = 3;
            return Player.Fight.Hooked is null
                && !Now!.IsFirst
                && (World.Now - Now.Since).TotalSeconds > Patience * Length
                && OwnPoints.Sum() > TooMuch * Math.Max(1, RivalsPoints.Sum())
                && World.Crowd.Find(Now.Rival)!.Dice("temper").Chance(Hotheads);
        }
    }

    /// <summary>Settles it. Whoever gives up has lost, however it stands.</summary>
    public void Finish(bool givesUp = false, bool rivalGivesUp = false)
    {
        RefusedException.Unless(Now is { IsFishing: true }, "no duel to end");
        var duel = Now!;
        List<int> own = OwnPoints,
            others = RivalsPoints;
        var result =
            givesUp ? DuelResult.LOOSE
            : rivalGivesUp ? DuelResult.WIN
            : Compare(own, others);
        int before = Trophies;
        Trophies += Elo.Change(Design, LeagueOf(before), before, World.Crowd.Find(duel.Rival)!.Trophies, result);
        (Wins, Draws, Losses) = (
            Wins + (result == DuelResult.WIN ? 1 : 0),
            Draws + (result == DuelResult.DRAW ? 1 : 0),
            Losses + (result == DuelResult.LOOSE ? 1 : 0)
        );
        if (!givesUp)
            LostInARow = result == DuelResult.LOOSE ? LostInARow + 1 : 0;
        WonInARow = result == DuelResult.WIN ? WonInARow + 1 : 0;
        int hooks = givesUp ? 0 : Hooks(before, result, own.Zip(others).Count(each => each.First > each.Second));
        Player.HookPack.Add(hooks);
        if (
            Player.Membership.Clan != 0
            && LeagueOf(Trophies) is var league
            && league != LeagueOf(before)
            && Trophies > before
        )
            Player.ClanWall.Praise(ClanMembersAchievements.Type.DUEL_LEAGUE_PROMOTION, league.id!);
        TellResult(result, before, givesUp, rivalGivesUp, hooks);
        Player.Did(
            Ended(DeedKind.DuelEnded, duel.Water, result, own, others) with
            {
                IsGivenUp = givesUp,
                Streak = WonInARow,
            }
        );
        Met.Add(duel.Rival);
        Met.RemoveRange(0, Math.Max(0, Met.Count - Remembered));
        Now = null;
    }

    [Command("Gives the player so many trophies altogether")]
    public void Place(int trophies) => Trophies = Math.Max(0, trophies);

    /// <summary>What somebody has above the door of the highest league stays with him for ever; there he begins again.</summary>
    public void EndSeason(bool hasFought)
    {
        int legend = Math.Max(0, Trophies - Leagues.HighestDoor(World.Content)),
            place = Rank().First(each => each.IsPlayer).Place;
        Counted = hasFought ? new(place, legend) : null;
        if (hasFought)
            Player.Did(new(DeedKind.DuelSeasonEnded) { Place = place, Won = place == 1 });
        if (hasFought && place <= 3)
            Player.ClanWall.Praise(ClanMembersAchievements.Type.DUEL_RANKING, place: place);
        (Trophies, Legend) = (Trophies - legend, Legend + legend);
    }

    /// <summary>The player among those around him.</summary>
    public IReadOnlyList<Standing> Rank() =>
        World.Crowd.Rank(
            Player,
            Trophies,
            Player.Part<Acquaintances>().Near("duels", Design.duelRankingTopSize),
            rival => rival.Trophies
        );

    public LeagueProto League => LeagueOf(Trophies);

    LeagueProto LeagueOf(int trophies) => Leagues.Of(World.Content, trophies, Player.Travels.IsOpen);

    /// <summary>A win brings the next pack, if there is room for it; else it brings coins, as a draw does.</summary>
    ClaimableReward? Reward(DuelResult result)
    {
        if (result == DuelResult.LOOSE)
            return null;
        var order = World
            .Content.Root.duelRewardOrderTable.Find(each => each.id == Design.duelRewardOrder)
            ?.duelRewards;
        if (result == DuelResult.DRAW || order is not { Count: > 0 } || !Player.PackShelf.HasRoom)
            return Player.RewardBook.Make("duel.coins", "Duel");
        return Player.RewardBook.Make(order[PacksWon++ % order.Count].winReward, "Duel");
    }

    /// <summary>What it brings a clan, by the league in which it was fought.</summary>
    int Hooks(int trophiesBefore, DuelResult result, int ahead)
    {
        var rules = LeagueOf(trophiesBefore).hookCalculationParams!;
        string name = result == DuelResult.LOOSE ? "LOSE" : result.ToString();
        return (int)(
            rules
                .definitions.Where(row => row.result == name && row.minimalNumberOfFishWithAdvantage <= ahead)
                .MaxBy(row => row.minimalNumberOfFishWithAdvantage)
                ?.hooksToAdd
            ?? (uint)rules.fallbackHooksNo
        );
    }
}
