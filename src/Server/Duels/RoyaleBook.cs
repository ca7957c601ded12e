using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.People;
using Tarnhook.Server.State;
using Tarnhook.Server.Vanity;

namespace Tarnhook.Server.Duels;

/// <summary>
/// The battle royale that the player is in. After each round those with the fewest points are out, until one is left; the
/// clock stops only for fish that are on a hook.
/// </summary>
public sealed class RoyaleBook : PlayerPart
{
    // Seconds.
    const double Matching = 6,
        Patience = 30,
        UsualRound = 60;

    /// <summary>The players, the water and the first fish are shown before the first round, and who is out before the others.</summary>
    const double Opening = 11,
        Pause = 7;

    /// <summary>The others do not cast when their fish would come much too late.</summary>
    const double Overtime = 6;

    /// <summary>A rare fish holds out longer, on everybody's hook: for each step above the usual one.</summary>
    const double ForRarity = 3.5,
        UsualRarity = 1;

    readonly record struct Landed(double At, int Who, int Points);

    public int Started { get; set; }
    public Royale? Now { get; set; }

    /// <summary>How the last one has ended, for as long as the client may ask for it.</summary>
    public byte[]? Result { get; set; }

    /// <summary>The clan has heard of that one.</summary>
    public bool IsShared { get; set; }

    /// <summary>So many are said to wait in the room; 0 for those who do.</summary>
    int pretended;

    // What a maker has ordered for the matches to come.
    string? wantedFish;
    double search = Matching;

    BattleRoyaleProto? DesignOf(Royale match) =>
        World.Content.Root.battleRoyaleTable.Find(each => each.id == match.Design);

    BattleRoyaleProto Design => DesignOf(Now!)!;

    double Length => Design.rounds[Now!.Round - 1].duration is > 0 and var seconds ? seconds : UsualRound;

    int SeatsIn(int round) => round <= Design.rounds.Count ? Design.rounds[round - 1].alivePlayers : 1;

    int Own => Player.Profile.Number;

    public override void Mend()
    {
        if (
            Now is { } match
            && (
                match.Since > World.Now.AddMinutes(5)
                || DesignOf(match) is not { } design
                || match.Round > design.rounds.Count
                || !World.Content.Fisheries.Has(match.Water)
                || match.Fish.Exists(fish => !World.Content.Fish.Has(fish))
                || match.Rivals.Exists(rival => World.Crowd.Find(rival) == null)
            )
        )
            Now = null;
    }

    public BattleRoyaleJoinRoomReply Join()
    {
        if (!Player.Has(LockedFeatureType.PVP) || Player.IsInMatch || Player.RoyaleDays.Joinable is not { } design)
            return new() { result = BattleRoyaleJoinRoomReply.Result.DUELS_LOCKED };
        Started++;
        (Result, IsShared) = (null, false);
        var match = Now = new()
        {
            Id = $"royale/{Own}/{Started}",
            Design = design.id!,
            Run = Player.RoyaleDays.RunId,
            Water = Player.Travels.Fisheries.ContainsKey(design.fishery ?? "")
                ? design.fishery!
                : Player.Travels.Current,
            Since = World.Now.AddSeconds(search),
            Pace = Player.DuelBook.PaceOfPlayer,
        };
        match.Rivals = DrawRivals(design.rounds[0].alivePlayers - 1, match.Id);
        var reply = new BattleRoyaleJoinRoomReply { result = BattleRoyaleJoinRoomReply.Result.OK };
        reply.rewardsState.AddRange(Player.RoyaleDays.DescribeTaken());
        return reply;
    }

    /// <summary>So many are told apart by their faces: while there are others, none has the player's or that of a rival.</summary>
    List<int> DrawRivals(int count, string match)
    {
        var near = World.Crowd.Near(Player.Profile.Level, 3 * count, match);
        var own = Player.Looks.Wears(VanityItemType.AVATAR);
        return [.. near.Where(who => Face(who) != own).DistinctBy(Face).Concat(near).Distinct().Take(count)];

        string Face(int who) => World.Crowd.Find(who)!.AvatarId;
    }

    /// <summary>The first round begins when the client hears that the room is full, so nobody is late.</summary>
    public BattleRoyaleRoomStateReply AskForRoom()
    {
        if (Now is not { } match)
            return new() { state = BattleRoyaleRoomStateReply.State.LOBBY, stateSpecified = false };
        if (!match.IsOn && World.Now >= match.Since)
            Begin(round: 1, World.Now.AddSeconds(Opening));
        var reply = new BattleRoyaleRoomStateReply { avgMatchmakingTime = (int)search };
        if (!match.IsOn)
        {
            double full = 1 - (match.Since - World.Now).TotalSeconds / search;
            (reply.state, reply.playersNumber) = (
                BattleRoyaleRoomStateReply.State.LOBBY,
                pretended > 0 ? pretended : 1 + (int)(full * match.Rivals.Count)
            );
            reply.playersCards.AddRange(match.Rivals.Take(reply.playersNumber - 1).Select(CardOf));
            return reply;
        }
        (reply.state, reply.playersNumber) = (BattleRoyaleRoomStateReply.State.GAME, 1 + match.Rivals.Count);
        reply.gameInfo = Describe();
        reply.playersCards.AddRange(match.Rivals.Select(CardOf));
        return reply;
    }

    CardPlayerInfo CardOf(int number) => new AnglerFace(World, World.Crowd.Find(number)!).DescribeCard();

    CardPlayerInfo OwnCard =>
        new() { generalInfo = Player.Profile.Describe(), vanityItemsPublicInfo = Player.Looks.DescribeCard() };

    void Begin(int round, DateTimeOffset since)
    {
        var match = Now!;
        (match.Round, match.Since, match.Points, match.Told) = (round, since, 0, 0);
        match.Presented.Clear();
        match.Fish.Add(Draw(match));
    }

    /// <summary>In each round another, as long as there are any; the better his lure, the likelier.</summary>
    string Draw(Royale match)
    {
        if (wantedFish is not null)
            return wantedFish;
        var forced = Design.rounds[match.Round - 1].forcedFish;
        if (forced.Count > 0)
            return forced[World.Dice.Below(forced.Count)];
        var some = World
            .Content.FishIn(World.Content.Fisheries[match.Water])
            .Where(fish => fish.rank != nameof(RarityEnumProto.SPECIAL))
            .ToList();
        if (some.FindAll(fish => !match.Fish.Contains(fish.id!)) is { Count: > 0 } others)
            some = others;
        return World.Dice.Pick(some, fish => 1 + 3 * (LureFor(fish.id!)?.Level ?? 0))!.id!;
    }

    Gear.OwnedLure? LureFor(string fish) => Player.LureBox.Find(World.Content.LureOf(World.Content.Fish[fish]).id);

    DateTimeOffset End => Now!.Since.AddSeconds(Length);

    IEnumerable<int> Alive => Now!.Rivals.Prepend(Own).Where(who => !Now.Out.ContainsKey(who));

    /// <summary>All fish that the others land in this round, in order.</summary>
    List<Landed> Landings
    {
        get
        {
            var match = Now!;
            var fish = World.Content.Fish[match.Fish[^1]];
            int level = LureFor(fish.id!)?.Level ?? 0;
            double pace = match.Pace + ForRarity * (Balance.Bite.RarityOf(fish) - UsualRarity);
            return
            [
                .. from number in Alive
                where number != Own
                let angler = World.Crowd.Find(number)!
                from cast in angler.CastsIn(
                    $"{match.Id}/{match.Round}",
                    Length,
                    fish,
                    level + angler.Dice(match.Id).Below(3) - 1,
                    pace
                )
                where cast.IsLanded && cast.Until <= Length + Overtime
                orderby cast.Until
                select new Landed(cast.Until, number, cast.Points),
            ];
        }
    }

    bool IsLastFishOn => Player.Fight.Hooked is { By: Deed.Royale } hooked && hooked.Since < End;

    /// <summary>Whoever comes back finds it over: it is played to its end without him.</summary>
    bool HasLeft => !Player.KnowsProfile && Player.Session != null;

    public override DateTimeOffset? Due =>
        Now switch
        {
            null => null,
            { IsOn: false } waiting => waiting.Since.AddSeconds(Patience),
            _ when HasLeft => World.Now,
            { } match when Landings is var all && match.Told < all.Count => match.Since.AddSeconds(all[match.Told].At),
            _ => IsLastFishOn ? End.AddSeconds(MatchBook<Duel>.LastFish) : End,
        };

    public override void Beat()
    {
        var match = Now!;
        if (!match.IsOn)
            Now = null;
        else if (HasLeft)
            Leave();
        else if (match.Told < Landings.Count)
        {
            match.Told++;
            Tell();
            Cheer(Landings[match.Told - 1]);
        }
        else
            EndRound();
    }

    /// <summary>Now and then somebody is glad of a fish.</summary>
    void Cheer(Landed landed)
    {
        const double Talks = 0.12;
        var dice = World.Crowd.Find(landed.Who)!.Dice($"words/{Now!.Id}/{Now.Round}/{Now.Told}");
        if (dice.Chance(Talks))
            Hear(landed.Who, dice.Pick(Rival.Glad, _ => 1)!);
    }

    void Hear(int who, string emote) =>
        Player.Send(new BattleRoyaleOpponentChatSentMessage { playerId = who.ToString(), chatId = emote });

    /// <summary>One of those who are still in it may answer.</summary>
    public void Say(string? emote)
    {
        const double Polite = 0.4;
        RefusedException.Unless(
            emote != null && Player.Looks.Has(VanityItemType.EMOTE, emote),
            $"no emote \"{emote}\""
        );
        var others = Alive.Where(who => who != Own).ToList();
        if (World.Dice.Chance(Polite))
            Hear(others[World.Dice.Below(others.Count)], Rival.AnswerIn(World));
    }

    public override Bite? Bite(FisheryProto water)
    {
        if (Now is not { IsOn: true } match || World.Now >= End || water.id != match.Water)
            return null;
        var lure = Player.Travels.Lure;
        var wanted = World.Content.Fish[match.Fish[^1]];
        return World.Content.FishOf(lure) is { } own && own != wanted
            ? null
            : Balance.Bite.Of(Player, wanted, lure) with
            {
                By = Deed.Royale,
                MustBeFought = true,
            };
    }

    public override void Hear(Deed deed)
    {
        if (
            deed.Kind != DeedKind.FishCaught
            || deed.In != Deed.Royale
            || Now is not { IsOn: true } match
            || deed.Id != match.Fish[^1]
        )
            return;
        match.Points += deed.Points;
        Tell();
    }

    Dictionary<int, int> Points()
    {
        var so = Landings.Take(Now!.Told).ToLookup(each => each.Who, each => each.Points);
        return Alive.ToDictionary(
            who => who,
            who => who == Own ? Now.Points : so[who].Sum() + Now.Presented.GetValueOrDefault(who)
        );
    }

    /// <summary>Equal points share a place. Who has none is out, unless nobody has any.</summary>
    void EndRound()
    {
        var match = Now!;
        var points = Points();
        int seats = SeatsIn(match.Round + 1);
        var scores = points.Values.Distinct().OrderDescending().ToList();
        bool hasAny = scores[0] > 0;
        var stay = points
            .Where(each => !hasAny || each.Value > 0 && scores.IndexOf(each.Value) < seats)
            .Select(each => each.Key)
            .ToHashSet();
        foreach (var (who, own) in points.Where(each => !stay.Contains(each.Key)))
            match.Out[who] = new(1 + points.Values.Count(other => other > own), match.Round);
        bool isIn = stay.Contains(Own);
        if (isIn)
            Player.Did(new(DeedKind.RoyaleRoundEnded, match.Design) { Level = match.Round, In = Deed.Royale });
        if (!isIn || stay.Count == 1 || match.Round == Design.rounds.Count)
        {
            Finish();
            return;
        }
        Begin(match.Round + 1, World.Now.AddSeconds(Pause));
        Tell();
    }

    void Finish()
    {
        var match = Now!;
        int place = match.Out.TryGetValue(Own, out var fallen) ? fallen.Place : 1;
        var reply = new BattleRoyaleRewardReply
        {
            place = place,
            gameInfo = Describe(),
            reward = Player.RewardBook.Make(Player.RoyaleDays.Take(Design, place, match.Run), "BattleRoyale"),
        };
        reply.playersResults.AddRange(
            match.Rivals.Prepend(Own).Select(who => DescribeResult(match, who)).OrderBy(each => each.place)
        );
        Player.Did(
            new(DeedKind.RoyaleEnded, match.Design)
            {
                Water = match.Water,
                In = Deed.Royale,
                Place = place,
                Level = match.Round,
                Won = place == 1,
            }
        );
        (Now, Result) = (null, reply.ToBytes());
        if (Player.KnowsProfile)
            Player.Send(new BattleRoyaleGameEndedMessage());
    }

    /// <summary>Of those who are still in it only the round is known that they have reached.</summary>
    BattleRoyalePlayerResult DescribeResult(Royale match, int who)
    {
        bool isOut = match.Out.TryGetValue(who, out var fallen),
            isOver = !match.Out.ContainsKey(Own) || match.Round == Design.rounds.Count;
        return new()
        {
            playerId = who,
            place = isOut ? fallen.Place : 1,
            round =
                isOut ? fallen.Round
                : isOver ? match.Round
                : match.Round + 1,
            card = who == Own ? OwnCard : CardOf(who),
        };
    }

    /// <summary>Out of the room, or out of the match: then it goes on without him until his place is clear.</summary>
    public void Leave()
    {
        if (Now is { IsOn: false })
            Now = null;
        while (Now is { } match)
        {
            match.Told = Landings.Count;
            EndRound();
        }
    }

    /// <summary>Whoever has won may tell his clan, once.</summary>
    public void Share()
    {
        RefusedException.Unless(
            !IsShared && Player.Membership.Clan != 0 && AskForResult() is { place: 1 },
            "nothing to tell the clan"
        );
        IsShared = true;
        Player.ClanWall.Praise(ClanMembersAchievements.Type.BATTLE_ROYALE_WIN);
    }

    public BattleRoyaleRewardReply? AskForResult() =>
        Result != null ? ProtoUtils.DecodeMessage<BattleRoyaleRewardReply>(Result) : null;

    public void Tell()
    {
        if (Now is { IsOn: true } && Player.KnowsProfile)
            Player.Send(Describe());
    }

    BattleRoyaleGameInfo Describe()
    {
        var match = Now!;
        var points = Points();
        var info = new BattleRoyaleGameInfo
        {
            fisheryId = match.Water,
            fishId = match.Fish[^1],
            round = match.Round,
            // Fish on hooks keep a round open; a client that is told of no time asks again without end.
            timeToEndRound = Math.Max(1, (int)Math.Ceiling((End - World.Now).TotalSeconds)),
        };
        info.players.AddRange(
            match
                .Rivals.Prepend(Own)
                .Select(who => new BattleRoyaleGamePlayerInfo
                {
                    playerId = who,
                    points = points.GetValueOrDefault(who),
                    alive = points.ContainsKey(who),
                })
        );
        return info;
    }

    /// <summary>A client that has died at the end still gets its place and reward.</summary>
    internal void TellAfterLogin()
    {
        if (AskForResult() is not { reward: { } reward } reply || Player.RewardBook.Remind(reward.id) is not { } left)
            return;
        reply.reward = left;
        Player.Send(reply);
    }

    [Command("Ends the round of the battle royale as it stands")]
    public void FinishRound()
    {
        if (Now is { IsOn: true })
            EndRound();
    }

    [Command("Says that so many wait in the room of the battle royale; 0 for those who do")]
    public void Pretend(int players = 0) => pretended = players;

    [Command(
        "Lets the next battle royales be about this fish in each round, and their room be full after so many seconds"
    )]
    public void Arrange(string fish = "", double seconds = Matching)
    {
        RefusedException.Unless(fish is "" || World.Content.Fish.Has(fish), $"no fish \"{fish}\"");
        RefusedException.Unless(seconds is > 0 and <= 3600, "no time to wait");
        (wantedFish, search) = (fish is "" ? null : fish, seconds);
    }

    [Command("Breaks the battle royale off, as if its service had gone")]
    public void Interrupt()
    {
        Now = null;
        Player.Send(new BattleRoyaleServiceStatusChanged { isAvailable = false });
    }

    [Command("Lets somebody in the battle royale say something")]
    public void Chat()
    {
        if (Now is { IsOn: true } && Alive.FirstOrDefault(who => who != Own) is > 0 and var one)
            Hear(one, Rival.AnswerIn(World));
    }

    /// <param name="seat">0 for the player's own.</param>
    [Command("Gives somebody in the battle royale so many points")]
    public void Score(int points, int seat = 0)
    {
        if (Now is not { IsOn: true } match || seat < 0 || seat > match.Rivals.Count)
            return;
        if (seat == 0)
            match.Points += points;
        else
            match.Presented[match.Rivals[seat - 1]] = points;
        Tell();
    }
}

/// <inheritdoc cref="DuelWelcome"/>
public sealed class RoyaleWelcome : PlayerPart
{
    public override void Greet() => Player.RoyaleBook.TellAfterLogin();
}
