using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.People;
using Tarnhook.Server.State;
using Tarnhook.Server.Vanity;

namespace Tarnhook.Server.Duels;

/// <summary>What matches of two have in common, from the first cast to the last fish.</summary>
public abstract class MatchBook<T> : PlayerPart
    where T : Match
{
    /// <summary>For the fish that is on the hook when time is up: long enough for a giant.</summary>
    internal const double LastFish = 45;

    static readonly TimeSpan farAhead = TimeSpan.FromMinutes(5);

    public T? Now { get; set; }

    /// <summary>By which its fish are known.</summary>
    protected abstract string Kind { get; }

    /// <summary>Seconds from the first cast until time is up.</summary>
    protected abstract double Length { get; }

    /// <summary>When its clock began to run, or will.</summary>
    protected virtual DateTimeOffset Begun => Now!.Since;

    protected DateTimeOffset End => Begun.AddSeconds(Length);

    /// <summary>More than its length while the two are still introduced.</summary>
    protected int SecondsLeft => (int)Math.Max(0, Math.Ceiling((End - World.Now).TotalSeconds));

    /// <summary>The player's last fish is still on the hook.</summary>
    bool IsLastFishOn => Player.Fight.Hooked is { } hooked && hooked.By == Kind && hooked.Since < End;

    protected List<RivalMove> Moves => Rival.MovesIn(Now!, World, Length);

    RivalMove? Next =>
        Moves is var moves && Now!.Told < moves.Count && (IsInTime(moves[Now.Told]) || IsOpen(moves))
            ? moves[Now.Told]
            : null;

    bool IsInTime(RivalMove move) => move.At <= Length;

    /// <summary>When time is up, nobody waits for a fish of the rival's that changes nothing.</summary>
    bool IsOpen(List<RivalMove> moves) =>
        Compare(OwnPoints, PointsAfter(moves)) != Compare(OwnPoints, PointsAfter(moves.Take(Now!.Told)));

    DateTimeOffset NextMove =>
        Next is { } move ? Now!.Since.AddSeconds(move.At)
        : IsLastFishOn ? End.AddSeconds(LastFish)
        : End;

    /// <summary>When the next thing happens while they fish.</summary>
    protected DateTimeOffset NextEvent => Now!.AnswersAt is { } answer && answer < NextMove ? answer : NextMove;

    /// <summary>Lets the next thing happen.</summary>
    protected void GoOn()
    {
        var match = Now!;
        if (match.AnswersAt is { } answer && answer == NextEvent)
        {
            match.AnswersAt = null;
            TellMove(new(0, null, 0, Rival.AnswerIn(World)));
        }
        else if (Next is { } move)
        {
            match.Told++;
            TellMove(match.IsFirst && move.IsCatch ? KeepUp(move) : move);
        }
        else
            Settle();
    }

    /// <summary>
    /// A beginner who is behind lands a larger fish, so that it is close to the end. No match is lost by it: whatever he
    /// lands later, he stays below what the player has now.
    /// </summary>
    RivalMove KeepUp(RivalMove move)
    {
        // As large as that a fish of his may be, so a giant of the player's stays without an answer.
        const double Largest = 3,
            Near = 0.93;
        var match = Now!;
        int others = match.Fish.Zip(PointsAfter(Moves)).Where(each => each.First != move.Fish).Sum(each => each.Second);
        int points = (int)Math.Min(Near * OwnPoints.Sum() - others, Largest * move.Points);
        if (points <= move.Points)
            return move;
        match.Presented[move.Fish!] = points;
        return move with { Points = points };
    }

    /// <summary>The rival has just done this.</summary>
    protected abstract void TellMove(RivalMove move);

    /// <summary>The player has landed one of the fish.</summary>
    protected abstract void TellCatch();

    /// <summary>Nothing can change any more.</summary>
    protected abstract void Settle();

    /// <summary>A fish or water that the design has no more ends a match without a winner, and so does a clock set back.</summary>
    protected bool IsBroken =>
        Now is { } match
        && (
            match.Since > World.Now + farAhead
            || !World.Content.Fisheries.Has(match.Water)
            || match.Fish.Exists(fish => !World.Content.Fish.Has(fish))
            || match.Rival != 0 && World.Crowd.Find(match.Rival) == null
        );

    public override Bite? Bite(FisheryProto water)
    {
        if (Now is not { IsFishing: true } match || World.Now >= End || water.id != match.Water)
            return null;
        var lure = Player.Travels.Lure;
        // The water's own lure stands in for those that he lacks, and brings any.
        var fish = World.Content.FishOf(lure)?.id ?? match.Fish[World.Dice.Below(match.Fish.Count)];
        return match.Fish.Contains(fish)
            ? Balance.Bite.Of(Player, World.Content.Fish[fish], lure) with
            {
                By = Kind,
                MustBeFought = true,
            }
            : null;
    }

    public override void Hear(Deed deed)
    {
        if (
            deed.Kind != DeedKind.FishCaught
            || deed.In != Kind
            || Now is not { IsFishing: true } match
            || !match.Fish.Contains(deed.Id)
        )
            return;
        match.Count(deed.Id, deed.Points);
        TellCatch();
    }

    [Command("Lands a fish of so many points for the player: the first of this match, or the second")]
    public void Score(int points, int fish = 1)
    {
        if (Now is not { IsFishing: true } match || fish < 1 || fish > match.Fish.Count)
            return;
        match.Count(match.Fish[fish - 1], points);
        TellCatch();
    }

    [Command("Lets the rival land a fish of so many points: the first of this match, or the second")]
    public void Present(int points, int fish = 1)
    {
        if (Now is not { IsFishing: true } match || fish < 1 || fish > match.Fish.Count)
            return;
        match.Presented[match.Fish[fish - 1]] = points;
        TellMove(new(0, match.Fish[fish - 1], points, null));
    }

    [Command("Lets the rival say something")]
    public void Chat()
    {
        if (Now is { IsFishing: true })
            TellMove(new(0, null, 0, Rival.AnswerIn(World)));
    }

    /// <summary>Who is well brought up answers.</summary>
    public void Say(string? emote)
    {
        const float Soonest = 1.5f,
            Latest = 4;
        const double Polite = 0.6;
        RefusedException.Unless(Now is { IsFishing: true }, "nobody hears it");
        RefusedException.Unless(
            emote != null && Player.Looks.Has(VanityItemType.EMOTE, emote),
            $"no emote \"{emote}\""
        );
        if (World.Dice.Chance(Polite))
            Now!.AnswersAt = World.Now.AddSeconds(World.Dice.Between(Soonest, Latest));
    }

    /// <summary>The player's best of each fish.</summary>
    protected List<int> OwnPoints => [.. Now!.Fish.Select(Now.PointsFor)];

    /// <summary>The rival's, as far as the player can know of them.</summary>
    protected List<int> RivalsPoints => PointsAfter(Moves.Take(Now!.Told));

    List<int> PointsAfter(IEnumerable<RivalMove> moves)
    {
        var best = moves.Where(move => move.IsCatch).ToLookup(move => move.Fish, move => move.Points);
        return [.. Now!.Fish.Select(fish => best[fish].Append(Now.Presented.GetValueOrDefault(fish)).Max())];
    }

    protected static DuelResult Compare(IEnumerable<int> own, IEnumerable<int> others) =>
        own.Sum().CompareTo(others.Sum()) switch
        {
            > 0 => DuelResult.WIN,
            < 0 => DuelResult.LOOSE,
            _ => DuelResult.DRAW,
        };

    protected static CaughtFish Describe(RivalMove move)
    {
        var caught = new CaughtFish { fishId = move.Fish, fishPoints = move.Points };
        if (move.Helper is { } helper)
            caught.buffs.Add(helper);
        return caught;
    }

    protected CardPlayerInfo RivalsCard() =>
        new AnglerFace(World, World.Crowd.Find(Now!.Rival)!).DescribeCard(Now.Water);

    protected Gear.OwnedLure? LureFor(string fish) =>
        Player.LureBox.Find(World.Content.LureOf(World.Content.Fish[fish]).id);

    /// <summary>His lures are about as good as the player's.</summary>
    protected List<int> LevelsOfRival() =>
        [.. Now!.Fish.Select(fish => Math.Max(0, (LureFor(fish)?.Level ?? 0) + World.Dice.Below(3) - 1))];

    /// <summary>What any match is told to whoever keeps count of such things.</summary>
    protected Deed Ended(DeedKind kind, string id, DuelResult result, List<int> own, List<int> others) =>
        new(kind, id)
        {
            Water = Now!.Water,
            In = Kind,
            Points = own.Sum(),
            Won = result == DuelResult.WIN,
            Drawn = result == DuelResult.DRAW,
            With = result == DuelResult.WIN && others.TrueForAll(points => points == 0) ? [Deed.TotalWin] : [],
        };
}
