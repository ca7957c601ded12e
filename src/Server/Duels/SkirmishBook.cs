using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Duels;

/// <summary>The skirmish that the player is in, or the last one until he has seen how it ended.</summary>
public sealed partial class SkirmishBook : MatchBook<Skirmish>
{
    // Seconds.
    const double Search = 4,
        Opening = 9,
        FirstOpening = 180,
        UsualLength = 60;

    /// <summary>A client that no longer asks does not wait any more.</summary>
    const double Patience = 30;

    const int Remembered = 8;

    public int Started { get; set; }
    public List<int> Met { get; set; } = [];

    // What a maker has ordered, once.
    SkirmishJoinMatchingReply.Result? nextJoin;
    SkirmishMatchingStatusReply.Result? nextSearch;
    string? wantedWater;
    double search = Search;

    protected override string Kind => Deed.Skirmish;

    SkirmishEncounterProto? Encounter(string? id) =>
        World.Content.Root.skirmishEncounterTable.Find(each => each.id == id);

    /// <summary>The last match of a run goes on when that is over.</summary>
    SkirmishProto Design =>
        (Now!.Encounter is { } id ? Encounter(id)?.skirmish : Player.SurvivalBook.Design?.skirmish) ?? new();

    protected override double Length => Design.duration > 0 ? Design.duration : UsualLength;

    public override void Mend()
    {
        if (IsBroken || Now is { Encounter: { } id } && Encounter(id) == null)
            Now = null;
    }

    /// <param name="encounter">None for the next match of the survival run.</param>
    public SkirmishJoinMatchingReply Join(string? encounter)
    {
        if (nextJoin is { } ordered)
        {
            nextJoin = null;
            return new() { result = ordered };
        }
        if (!Player.Has(LockedFeatureType.PVP) || Player.IsInMatch)
            return new() { result = SkirmishJoinMatchingReply.Result.DUELS_LOCKED };
        bool isKnown = encounter == null ? Player.SurvivalBook.CanPlay : Encounter(encounter) != null;
        if (!isKnown)
            return new() { result = SkirmishJoinMatchingReply.Result.WRONG_SKIRMISH };
        Started++;
        Now = new()
        {
            Id = $"skirmish/{Player.Profile.Number}/{Started}",
            Since = World.Now.AddSeconds(search),
            Encounter = encounter,
            Run = encounter == null ? Player.SurvivalBook.RunId : null,
            Pace = Player.DuelBook.PaceOfPlayer,
            IsFirst = encounter != null && Player.DuelBook.Played == 0 && Met.Count == 0,
        };
        return new() { result = SkirmishJoinMatchingReply.Result.OK };
    }

    /// <summary>The clock begins when the client hears of the other one, so nobody is late.</summary>
    public SkirmishMatchingStatusReply AskForRival()
    {
        if (nextSearch is { } ordered)
        {
            nextSearch = null;
            return new() { result = ordered };
        }
        if (Now is not { Result: null } match)
            return new() { result = SkirmishMatchingStatusReply.Result.NOT_IN_LOBBY };
        if (!match.HasBegun && World.Now < match.Since)
            return new() { result = SkirmishMatchingStatusReply.Result.WAITING };
        if (!match.HasBegun)
            Begin(match);
        return new()
        {
            result = SkirmishMatchingStatusReply.Result.MATCHED,
            opponent = RivalsCard(),
            game = Describe(),
        };
    }

    void Begin(Skirmish match)
    {
        match.Water =
            wantedWater is not null ? wantedWater
            : Design.fisheryId is { Length: > 0 } water && Player.Travels.Fisheries.ContainsKey(water) ? water
            : Player.Travels.Current;
        match.Rival = Rival.Find(World, match.Id, Player.Profile.Level, Player.DuelBook.Trophies, Met);
        Met.Add(match.Rival);
        Met.RemoveRange(0, Math.Max(0, Met.Count - Remembered));
        match.Fish = [.. Draw(match)];
        match.Levels = LevelsOfRival();
        match.Helper = match.IsFirst ? null : Rival.HelperFor(Player);
        // By the length in the design the client knows that the clock still waits.
        bool waits = match.IsFirst && Design.duration > 0;
        (match.HasBegun, match.Since) = (true, World.Now.AddSeconds(waits ? FirstOpening : Opening));
    }

    /// <summary>Who has never met anybody may look around for a while: his clock begins with his first cast.</summary>
    public override void Hear(Deed deed)
    {
        base.Hear(deed);
        if (
            deed.Kind != DeedKind.Cast
            || Now is not { IsFishing: true, IsFirst: true } match
            || match.Since <= World.Now
        )
            return;
        match.Since = World.Now;
        Player.Send(DescribeStatus());
    }

    /// <summary>What the design promises, and then mostly those for which he has the best lures.</summary>
    IEnumerable<string> Draw(Skirmish match)
    {
        int count = Math.Max(1, Design.fishCount);
        var all = World
            .Content.FishIn(World.Content.Fisheries[match.Water])
            .Where(fish => fish.rank != nameof(RarityEnumProto.SPECIAL))
            .ToList();
        List<FishProto> drawn =
        [
            .. Design
                .guaranteedFishList.Concat(Design.guaranteedRarityList)
                .Select(wish => Pick(all.FindAll(fish => fish.id == wish || fish.rank == wish)))
                .OfType<FishProto>()
                .Distinct()
                .Take(count),
        ];
        var some = all.FindAll(fish => Design.fishList.Contains(fish.id!)) is { Count: > 0 } named ? named : all;
        if (some.FindAll(fish => LureFor(fish.id!) is { Amount: > 0 }) is var own && own.Count >= count)
            some = own;
        while (drawn.Count < count && Pick([.. some.Except(drawn)]) is { } next)
            drawn.Add(next);
        return drawn.Select(fish => fish.id!);

        FishProto? Pick(List<FishProto> among) => World.Dice.Pick(among, fish => 1 + (LureFor(fish.id!)?.Level ?? 0));
    }

    /// <summary>Ends the search, or forgets a match of which the player has seen the result.</summary>
    public SkirmishLeaveMatchingReply.Result Leave()
    {
        if (Now is { IsFishing: true })
            return SkirmishLeaveMatchingReply.Result.MATCHED;
        bool wasSearching = Now is { HasBegun: false };
        Now = null;
        return wasSearching ? SkirmishLeaveMatchingReply.Result.OK : SkirmishLeaveMatchingReply.Result.NOT_IN_LOBBY;
    }

    public override DateTimeOffset? Due =>
        Now switch
        {
            { HasBegun: false } waiting => waiting.Since.AddSeconds(Patience),
            { IsFishing: true } => NextEvent,
            _ => null,
        };

    public override void Beat()
    {
        if (Now!.HasBegun)
            GoOn();
        else
            Now = null;
    }

    protected override void Settle() => Settle(givesUp: false);

    /// <summary>Whoever gives up has lost, however it stands.</summary>
    public void Settle(bool givesUp)
    {
        RefusedException.Unless(Now is { IsFishing: true }, "no skirmish to end");
        var match = Now!;
        List<int> own = OwnPoints,
            others = RivalsPoints;
        match.RivalsPoints = others;
        match.AnswersAt = null;
        var result = givesUp ? DuelResult.LOOSE : Compare(own, others);
        Player.Did(
            Ended(
                match.Encounter == null ? DeedKind.SkirmishEnded : DeedKind.EncounterEnded,
                match.Encounter ?? match.Water,
                result,
                own,
                others
            )
        );
        match.Result = result;
        if (match.Encounter == null)
            Player.SurvivalBook.Count(result, match.Run);
        Player.Send(new SkirmishInstantFinishMessage());
    }

    public SkirmishFinishReply AskForResult()
    {
        if (Now is { IsFishing: true })
            return new()
            {
                result = SkirmishFinishReply.Result.NOT_FINISHED,
                // A client that is told of no time asks again at once, without end.
                timeToEnd = Math.Max(1, SecondsLeft),
            };
        if (Now is not { Result: not null })
            return new() { result = SkirmishFinishReply.Result.NOT_IN_SKIRMISH };
        return new() { result = SkirmishFinishReply.Result.FINISHED, skirmishResult = DescribeResult() };
    }

    [Command("Lets the next skirmishes take place at this water, and somebody be found after so many seconds")]
    public void Arrange(string water = "", double seconds = Search)
    {
        RefusedException.Unless(water is "" || World.Content.Fisheries.Has(water), $"no water \"{water}\"");
        RefusedException.Unless(seconds is > 0 and <= 3600, "no time to wait");
        (wantedWater, search) = (water is "" ? null : water, seconds);
    }

    [Command("Refuses the next skirmish with this: DUELS_LOCKED, ALREADY_JOINED, WRONG_SKIRMISH or ERROR")]
    public void RefuseJoin(SkirmishJoinMatchingReply.Result result) =>
        nextJoin = result == SkirmishJoinMatchingReply.Result.OK ? null : result;

    [Command("Whoever looks for somebody to meet in a skirmish hears this next: WAITING, NOT_IN_LOBBY or ERROR")]
    public void RefuseSearch(SkirmishMatchingStatusReply.Result result) =>
        nextSearch = result == SkirmishMatchingStatusReply.Result.MATCHED ? null : result;
}
