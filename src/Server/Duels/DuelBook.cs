using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.People;
using Tarnhook.Server.State;
using Tarnhook.Server.Vanity;

namespace Tarnhook.Server.Duels;

/// <summary>The player's duels: the one that he is in, and what has come of the others.</summary>
public sealed class DuelBook : PlayerPart
{
    // Seconds, where the design has none.
    const double LeastSearch = 2,
        MostSearch = 5,
        WaitsForWord = 12,
        UsualLength = 120;

    /// <summary>The cards of the two are shown before the choice, their fish before the first cast.</summary>
    internal const double Introduction = 3,
        Opening = 6;

    /// <summary>For the fish that is on the hook when time is up.</summary>
    const double LastFish = 20;

    /// <summary>Who lays down his rod does not slow down the others.</summary>
    const double Quickest = 12,
        Slowest = 28,
        Habit = 0.25;

    const int Beginnings = 2,
        Remembered = 8,
        Offered = 3;

    public int Trophies { get; set; }
    public int Wins { get; set; }
    public int Draws { get; set; }
    public int Losses { get; set; }
    public int Started { get; set; }
    public double Pace { get; set; } = Angler.UsualPace;

    /// <summary>The last rivals, so that others come.</summary>
    public List<int> Met { get; set; } = [];
    public Duel? Now { get; set; }
    public DateTimeOffset LastCast { get; set; }

    public int PacksWon { get; set; }

    DuelSettingsProto Design => World.Content.Root.duelSettings!;

    public int Played => Wins + Draws + Losses;

    FisheryProto Water => World.Content.Fisheries[Now!.Water];
    double Length => Water.duelDuration > 0 ? Water.duelDuration : UsualLength;

    /// <summary>A fish that is gone ends it without a winner.</summary>
    public override void Mend()
    {
        if (
            Now is { } duel
            && (
                !World.Content.Fisheries.Has(duel.Water)
                || duel.Fish.Exists(fish => !World.Content.Fish.Has(fish))
                || duel.Stage > DuelStage.Searching && World.Crowd.Find(duel.Rival) == null
            )
        )
            (Now, Draws) = (null, duel.Stage == DuelStage.Fishing ? Draws + 1 : Draws);
    }

    public override void Describe(PlayerGeneralInfo info)
    {
        info.throphies = Trophies;
        // Who has never fought is in none.
        if (Played > 0)
            info.leagueId = LeagueOf(Trophies).id;
    }

    public override void Tell(PlayerInfo info)
    {
        info.duelsInfo = new()
        {
            noOfWins = Wins,
            noOfDraws = Draws,
            noOfLosses = Losses,
        };
        info.generalInfo ??= Player.Profile.Describe();
    }

    LeagueProto LeagueOf(int trophies) =>
        World.Content.Root.leagueTable.FindLast(league => league.pointRange!.min <= trophies)
        ?? World.Content.Root.leagueTable[0];

    /// <summary>Begins to look for somebody.</summary>
    public void Enter()
    {
        RefusedException.Unless(
            Player.Has(LockedFeatureType.PVP) && Now is null or { Stage: <= DuelStage.Found },
            "no duel now",
            new EnterToDuelReply { result = false, lockReason = DuelLockReason.OTHER_FEATURE }
        );
        Started++;
        Now = new()
        {
            Id = $"duel/{Player.Profile.Number}/{Started}",
            Since = World.Now.AddSeconds(World.Dice.Between((float)LeastSearch, (float)MostSearch)),
            Water = Player.Travels.Current,
            Pace = Math.Clamp(Pace, Quickest, Slowest),
            IsFirst = Played < Beginnings,
        };
    }

    /// <summary>False when there is no search any more: the duel has begun.</summary>
    public bool Leave()
    {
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
        var message = new SelectDuelFishMessage
        {
            fisheryId = duel.Water,
            timeForChoose = SecondsToChoose,
            opponentCard = RivalsCard(),
        };
        message.fish.AddRange(DescribeChoice());
        Player.Send(message);
    }

    int SecondsToChoose => (int)Math.Ceiling(Math.Max(0, (ChosenBy - World.Now).TotalSeconds));
    DateTimeOffset ChosenBy => Now!.Since.AddSeconds(Design.fishChooseTimeout + Introduction);

    IEnumerable<DuelSelectFishInfo> DescribeChoice() =>
        Now!.Fish.Select(fish => new DuelSelectFishInfo { fishId = fish });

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
        for (int i = 0; i < Offered && some.Count > 0; i++)
        {
            var next = World.Dice.Pick(some, fish => 1 + (LureFor(fish.id!)?.Level ?? 0))!;
            some.Remove(next);
            yield return next.id!;
        }
    }

    Gear.OwnedLure? LureFor(string fish) => Player.LureBox.Find(World.Content.LureOf(World.Content.Fish[fish]).id);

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
        // His lures are about as good as the player's.
        duel.Levels = [.. duel.Fish.Select(fish => Math.Max(0, (LureFor(fish)?.Level ?? 0) + World.Dice.Below(3) - 1))];
        (duel.Stage, duel.Since, LastCast) = (DuelStage.Fishing, at.AddSeconds(Opening), default);
        var message = new DuelStartMessage { lifeTime = SecondsLeft };
        message.fishIds.AddRange(duel.Fish);
        message.opponentLureLevels.AddRange(duel.Levels);
        Player.Send(message);
    }

    DateTimeOffset End => Now!.Since.AddSeconds(Length);
    int SecondsLeft => (int)Math.Clamp(Math.Ceiling((End - World.Now).TotalSeconds), 0, Length);

    /// <summary>The player's last fish is still on the hook.</summary>
    bool IsLastFishOn => Player.Fight.Hooked is { By: Deed.Duel } hooked && hooked.Since < End;

    public override DateTimeOffset? Due =>
        Now switch
        {
            null => null,
            { Stage: DuelStage.Searching } duel => duel.Since,
            { Stage: DuelStage.Found } duel => duel.Since.AddSeconds(WaitsForWord),
            { Stage: DuelStage.Choosing, Own: null } => ChosenBy,
            { Stage: DuelStage.Choosing } duel => duel.Since,
            { } duel => duel.AnswersAt is { } answer && answer < NextEvent ? answer : NextEvent,
        };

    DateTimeOffset NextEvent =>
        Next is { } move ? Now!.Since.AddSeconds(move.At)
        : IsLastFishOn ? End.AddSeconds(LastFish)
        : End;

    List<RivalMove> Moves => Rival.MovesIn(Now!, World, Length);

    RivalMove? Next => Moves is var moves && Now!.Told < moves.Count ? moves[Now.Told] : null;

    public override void Beat()
    {
        var duel = Now!;
        var at = Due!.Value;
        switch (duel.Stage)
        {
            case DuelStage.Searching:
                duel.Rival = Rival.Find(World, duel.Id, Player.Profile.Level, Trophies, Met);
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
            case DuelStage.Fishing when duel.AnswersAt == at:
                duel.AnswersAt = null;
                TellStatus(new(0, null, 0, Rival.AnswerIn(duel, World)));
                break;
            case DuelStage.Fishing when Next is { } move:
                duel.Told++;
                TellStatus(move);
                break;
            default:
                Finish();
                break;
        }
    }

    public override Bite? Bite(FisheryProto water)
    {
        if (Now is not { Stage: DuelStage.Fishing } duel || World.Now >= End || water.id != duel.Water)
            return null;
        var lure = Player.Travels.Lure;
        // The water's own lure stands in for one that he lacks, and brings either.
        var fish = World.Content.FishOf(lure)?.id ?? duel.Fish[World.Dice.Below(duel.Fish.Count)];
        return duel.Fish.Contains(fish)
            ? Balance.Bite.Of(Player, World.Content.Fish[fish], lure) with
            {
                By = Deed.Duel,
                MustBeFought = true,
            }
            : null;
    }

    public override void Hear(Deed deed)
    {
        if (deed.In != Deed.Duel || Now is not { Stage: DuelStage.Fishing } duel)
            return;
        if (deed.Kind == DeedKind.Cast)
        {
            if (LastCast != default)
                Pace += Habit * (Math.Clamp((World.Now - LastCast).TotalSeconds, Quickest, Slowest) - Pace);
            LastCast = World.Now;
        }
        else if (deed.Kind == DeedKind.FishCaught && duel.Fish.Contains(deed.Id))
        {
            duel.Count(deed.Id, deed.Points);
            TellStatus();
        }
    }

    /// <summary>Who is well brought up answers.</summary>
    public void Say(string? emote)
    {
        const float Soonest = 1.5f,
            Latest = 4;
        const double Polite = 0.6;
        RefusedException.Unless(Now is { Stage: DuelStage.Fishing }, "nobody hears it");
        RefusedException.Unless(
            emote != null && Player.Looks.Has(VanityItemType.EMOTE, emote),
            $"no emote \"{emote}\""
        );
        if (World.Dice.Chance(Polite))
            Now!.AnswersAt = World.Now.AddSeconds(World.Dice.Between(Soonest, Latest));
    }

    /// <summary>How it stands, and what the rival has just done: that is told once.</summary>
    internal void TellStatus(RivalMove? news = null)
    {
        // Nobody looks: whoever comes back hears how it stands then.
        if (!Player.KnowsProfile)
            return;
        var duel = Now!;
        var status = new DuelStatusMessage
        {
            lifeTime = SecondsLeft,
            isOpponentFishing = Moves.Take(duel.Told).LastOrDefault(move => move.Emote == null).IsCast && duel.Told > 0,
            hasOpponentFailedFishing = news is { IsLoss: true },
        };
        status.playerFishScores.AddRange(OwnScores);
        status.opponentFishScores.AddRange(RivalsScores);
        if (news is { IsCatch: true } caught)
            status.caughtFish = new() { fishId = caught.Fish, fishPoints = caught.Points };
        if (news?.Emote is { } emote)
            status.opponentChats.Add(emote);
        Player.Send(status);
    }

    IEnumerable<DuelFishScore> OwnScores =>
        Now!.Fish.Select(fish => new DuelFishScore { fishId = fish, score = Now.PointsFor(fish) });

    IEnumerable<DuelFishScore> RivalsScores
    {
        get
        {
            var so = Moves.Take(Now!.Told).ToList();
            return Now.Fish.Select(fish => new DuelFishScore
            {
                fishId = fish,
                score = so.Where(move => move.Fish == fish).Select(move => move.Points).DefaultIfEmpty().Max(),
            });
        }
    }

    CardPlayerInfo RivalsCard() => new AnglerFace(World, World.Crowd.Find(Now!.Rival)!).DescribeCard();

    /// <summary>Settles it. Whoever gives up has lost, however it stands.</summary>
    public void Finish(bool givesUp = false)
    {
        RefusedException.Unless(Now is { Stage: DuelStage.Fishing }, "no duel to end");
        var duel = Now!;
        var rival = World.Crowd.Find(duel.Rival)!;
        List<DuelFishScore> own = [.. OwnScores],
            others = [.. RivalsScores];
        int ahead = own.Sum(each => each.score) - others.Sum(each => each.score);
        var result =
            givesUp || ahead < 0 ? DuelResult.LOOSE
            : ahead > 0 ? DuelResult.WIN
            : DuelResult.DRAW;
        int before = Trophies;
        Trophies += Elo.Change(Design, LeagueOf(before), before, rival.Trophies, result);
        (Wins, Draws, Losses) = (
            Wins + (result == DuelResult.WIN ? 1 : 0),
            Draws + (result == DuelResult.DRAW ? 1 : 0),
            Losses + (result == DuelResult.LOOSE ? 1 : 0)
        );
        int hooks = givesUp ? 0 : Hooks(result, own.Zip(others).Count(each => each.First.score > each.Second.score));
        bool isInClan = Player.Membership.Clan != 0;
        var message = new DuelFinishedMessage
        {
            result = result,
            gainTrophies = Trophies - before,
            opponentGainTrophies = Elo.Change(Design, null, rival.Trophies, before, Elo.Reverse(result)),
            duelRewardByOrder = givesUp ? null : Reward(result),
            fisheryId = duel.Water,
            previousThropies = before,
            finishThropies = Trophies,
            previousLeague = LeagueOf(before).id,
            finishLeague = LeagueOf(Trophies).id,
            opponentExtendedGearInfo = Rival.DescribeGear(World, rival, Water),
            playerEarnedAnchors = hooks,
            opponentEarnedAnchors = Hooks(
                Elo.Reverse(result),
                own.Zip(others).Count(each => each.First.score < each.Second.score)
            ),
            canParticipateInchest = isInClan,
            playerEarnedClanAnchors = isInClan ? hooks : 0,
            againstBot = false,
            opponentCard = RivalsCard(),
        };
        message.fishIds.AddRange(duel.Fish);
        message.playerFishScores.AddRange(own);
        message.opponentFishScores.AddRange(others);
        Player.Send(message);
        Player.Did(
            new(DeedKind.DuelEnded, duel.Water)
            {
                Water = duel.Water,
                In = Deed.Duel,
                Points = own.Sum(each => each.score),
                Won = result == DuelResult.WIN,
                Drawn = result == DuelResult.DRAW,
                With = result == DuelResult.WIN && others.TrueForAll(each => each.score == 0) ? [Deed.TotalWin] : [],
            }
        );
        Met.Add(duel.Rival);
        Met.RemoveRange(0, Math.Max(0, Met.Count - Remembered));
        Now = null;
    }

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

    /// <summary>What it brings a clan.</summary>
    int Hooks(DuelResult result, int ahead)
    {
        var rules = LeagueOf(Trophies).hookCalculationParams!;
        string name = result == DuelResult.LOOSE ? "LOSE" : result.ToString();
        return (int)(
            rules
                .definitions.Where(row => row.result == name && row.minimalNumberOfFishWithAdvantage <= ahead)
                .MaxBy(row => row.minimalNumberOfFishWithAdvantage)
                ?.hooksToAdd
            ?? (uint)rules.fallbackHooksNo
        );
    }

    /// <summary>For a client that begins anew in the middle of it.</summary>
    internal void TellAfterLogin()
    {
        if (Now is not { Stage: >= DuelStage.Choosing } duel)
            return;
        var message = new AfterLoginDuelStatusMessage { fisheryId = duel.Water, opponentCard = RivalsCard() };
        if (duel.Stage == DuelStage.Choosing)
        {
            message.status =
                duel.Own == null
                    ? AfterLoginDuelStatusMessage.Status.SELECT_FISH
                    : AfterLoginDuelStatusMessage.Status.WAITING_FOR_OPPONENT_SELECT;
            message.fishToChooseInfo = new() { timeForChoose = SecondsToChoose };
            message.fishToChooseInfo.fish.AddRange(DescribeChoice());
            Player.Send(message);
            if (duel.Own != null)
                Player.Send(new ChosenDuelFishMessage { result = true, fishId = duel.Own });
            return;
        }
        message.status = AfterLoginDuelStatusMessage.Status.IN_DUEL;
        message.inDuelInfo = new() { lifeTime = SecondsLeft };
        message.inDuelInfo.playerFishScores.AddRange(OwnScores);
        message.inDuelInfo.opponentFishScores.AddRange(RivalsScores);
        message.inDuelInfo.fishInDuelIds.AddRange(duel.Fish);
        message.inDuelInfo.opponentLureLevels.AddRange(duel.Levels);
        Player.Send(message);
        TellStatus();
    }
}

/// <summary>
/// Says at login that a duel goes on. It stands apart from <see cref="DuelBook"/>, which is greeted after each of its beats:
/// there these messages would begin the duel anew.
/// </summary>
public sealed class DuelWelcome : PlayerPart
{
    public override void Greet() => Player.DuelBook.TellAfterLogin();
}
