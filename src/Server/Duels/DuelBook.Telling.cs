using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Duels;

// What the client hears of duels.
public sealed partial class DuelBook
{
    public override void Describe(PlayerGeneralInfo info)
    {
        info.throphies = Trophies;
        // Who has never fought is in none.
        if (Played > 0)
            info.leagueId = League.id;
    }

    public override void Tell(PlayerInfo info)
    {
        info.duelsInfo = new()
        {
            noOfWins = Wins,
            noOfDraws = Draws,
            noOfLosses = Losses,
            legendaryTrophies = Legend,
        };
        info.generalInfo ??= Player.Profile.Describe();
    }

    void TellSeason(SeasonEnd end) =>
        Player.Send(
            new EndOfDuelSeasonMessage
            {
                place = end.Place,
                baseTrophies = Trophies + end.Legend,
                finalTrophies = Trophies,
                baseLegendaryTrophies = Legend - end.Legend,
                finalLegendaryTrophies = Legend,
            }
        );

    int SecondsToChoose => (int)Math.Ceiling(Math.Max(0, (ChosenBy - World.Now).TotalSeconds));

    IEnumerable<DuelSelectFishInfo> DescribeChoice() =>
        Now!.Fish.Select(fish => new DuelSelectFishInfo
        {
            fishId = fish,
            fishInChampionship = Player.Part<Contests.Championship>().Counts(fish),
            isForced = Now.Wanted.Contains(fish),
        });

    void TellChoice()
    {
        var message = new SelectDuelFishMessage
        {
            fisheryId = Now!.Water,
            timeForChoose = SecondsToChoose,
            opponentCard = RivalsCard(),
        };
        message.fish.AddRange(DescribeChoice());
        Player.Send(message);
    }

    /// <summary>Those that the fish of this duel take and the player has not; he can have them on the spot.</summary>
    internal IEnumerable<string> LuresToBuy =>
        Now is { IsFishing: true } duel
            ? duel
                .Fish.Where(fish => LureFor(fish) is not { Amount: > 0 })
                .Select(fish => World.Content.LureOf(World.Content.Fish[fish]).id!)
            : [];

    void TellStart()
    {
        var message = new DuelStartMessage { lifeTime = SecondsLeft, paused = Now!.IsPaused };
        message.fishIds.AddRange(Now!.Fish);
        message.instantBuyLureIds.AddRange(LuresToBuy);
        message.opponentLureLevels.AddRange(Now.Levels);
        Player.Send(message);
    }

    protected override void TellMove(RivalMove move)
    {
        if (move.IsCast && HasHadEnough)
            Finish(rivalGivesUp: true);
        else
            TellStatus(move);
    }

    protected override void TellCatch() => TellStatus();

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
            paused = duel.IsPaused,
            isOpponentFishing = Moves.Take(duel.Told).LastOrDefault(move => move.Emote == null).IsCast && duel.Told > 0,
            hasOpponentFailedFishing = news is { IsLoss: true },
        };
        status.playerFishScores.AddRange(Scores(OwnPoints));
        status.opponentFishScores.AddRange(Scores(RivalsPoints));
        if (news is { IsCatch: true } caught)
            status.caughtFish = Describe(caught);
        if (news?.Emote is { } emote)
            status.opponentChats.Add(emote);
        Player.Send(status);
    }

    IEnumerable<DuelFishScore> Scores(List<int> points) =>
        Now!.Fish.Zip(points, (fish, score) => new DuelFishScore { fishId = fish, score = score });

    /// <summary>The last word. It is kept for a client that is not there, or dies before it has shown it.</summary>
    void TellResult(DuelResult result, int trophiesBefore, bool givesUp, bool rivalGivesUp, int hooks)
    {
        var duel = Now!;
        var rival = World.Crowd.Find(duel.Rival)!;
        List<int> own = OwnPoints,
            others = RivalsPoints;
        bool hasChest = Player.Membership.Clan != 0 && !Player.Part<Clans.ClanPacks>().IsOn;
        var message = new DuelFinishedMessage
        {
            result = result,
            opponentCanceled = rivalGivesUp,
            gainTrophies = Trophies - trophiesBefore,
            opponentGainTrophies = Elo.Change(Design, null, rival.Trophies, trophiesBefore, Elo.Reverse(result)),
            reward =
                result == DuelResult.WIN ? Player.RewardBook.Make(LeagueOf(trophiesBefore).winReward, "Duel") : null,
            duelRewardByOrder = givesUp ? null : Reward(result),
            fisheryId = duel.Water,
            previousThropies = trophiesBefore,
            finishThropies = Trophies,
            previousLeague = LeagueOf(trophiesBefore).id,
            finishLeague = League.id,
            reachLimit = League != Leagues.Of(World.Content, Trophies),
            opponentExtendedGearInfo = Rival.DescribeGear(World, rival, Water),
            playerEarnedAnchors = hooks,
            opponentEarnedAnchors = Hooks(
                trophiesBefore,
                Elo.Reverse(result),
                own.Zip(others).Count(each => each.First < each.Second)
            ),
            canParticipateInchest = hasChest,
            playerEarnedClanAnchors = hasChest ? hooks : 0,
            againstBot = false,
            opponentCard = RivalsCard(),
        };
        message.fishIds.AddRange(duel.Fish);
        message.playerFishScores.AddRange(Scores(own));
        message.opponentFishScores.AddRange(Scores(others));
        (Result, IsShared) = (message.ToBytes(), false);
        if (Player.KnowsProfile)
            Player.Send(message);
    }

    /// <summary>Shows the clan how the last duel has ended, once.</summary>
    public void Share(string message)
    {
        RefusedException.Unless(
            Result != null && !IsShared && Player.Membership.Clan != 0 && Account.Manners.IsAcceptable(message),
            "nothing to tell the clan"
        );
        IsShared = true;
        var end = ProtoUtils.DecodeMessage<DuelFinishedMessage>(Result!);
        ClanDuelResultPlayer Side(PlayerGeneralInfo who, List<DuelFishScore> scores, ExtendedGearSimpleInfo gear)
        {
            var side = new ClanDuelResultPlayer
            {
                playerProfile = who,
                trophies = who.throphies,
                gear = gear,
            };
            side.scores.AddRange(scores);
            return side;
        }
        Player.ClanWall.Show(
            new()
            {
                result = end.result,
                fisheryId = end.fisheryId,
                player = Side(
                    Player.Profile.Describe(),
                    end.playerFishScores,
                    Rival.DescribeGear(Player, WaterOf(end))
                ),
                opponent = Side(end.opponentCard!.generalInfo!, end.opponentFishScores, end.opponentExtendedGearInfo!),
                authorRole = ClanRole.MEMBER,
            },
            message.Trim()
        );
    }

    FisheryProto WaterOf(DuelFinishedMessage end) => World.Content.Fisheries[end.fisheryId!];

    /// <summary>For a client that begins anew in the middle of it, or has missed the end.</summary>
    internal void TellAfterLogin()
    {
        if (Result != null)
        {
            var end = ProtoUtils.DecodeMessage<DuelFinishedMessage>(Result);
            // What he has taken before he was gone is not shown as won once more.
            end.reward = Remind(end.reward);
            end.duelRewardByOrder = Remind(end.duelRewardByOrder);
            Player.Send(end);
        }
        if (Now is not { Stage: >= DuelStage.Choosing } duel)
            return;
        ClaimableReward? Remind(ClaimableReward? won) => won is null ? null : Player.RewardBook.Remind(won.id);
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
        message.inDuelInfo = new() { lifeTime = SecondsLeft, paused = duel.IsPaused };
        message.inDuelInfo.playerFishScores.AddRange(Scores(OwnPoints));
        message.inDuelInfo.opponentFishScores.AddRange(Scores(RivalsPoints));
        message.inDuelInfo.fishInDuelIds.AddRange(duel.Fish);
        message.inDuelInfo.instantBuyLureIds.AddRange(LuresToBuy);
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
