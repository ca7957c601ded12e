using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

/// <summary>A duel as the server would tell it, for pictures of its windows.</summary>
static class DuelExamples
{
    internal static CardPlayerInfo Opponent =>
        new()
        {
            generalInfo = new()
            {
                id = "100500",
                name = "Silver Otter",
                country = "no",
                avatarId = "otter",
                level = 31,
                throphies = 240,
                leagueId = "brook",
            },
            vanityItemsPublicInfo = new() { avatarId = "otter" },
        };

    internal static List<string> Fish(Game game, int count) =>
        [
            .. game
                .FisheryManager.CurrentFisheryModel!.PlayerLures.Where(lure => lure.Fish is not null)
                .OrderByDescending(lure => lure.IsAvailable)
                .Take(count)
                .Select(lure => lure.Fish!.Id),
        ];

    public static DuelInitModel Choice(Game game)
    {
        var message = new SelectDuelFishMessage
        {
            fisheryId = game.FisheryManager.CurrentFisheryModel!.Id,
            timeForChoose = 10,
            opponentCard = Opponent,
        };
        message.fish.AddRange(
            Fish(game, 3)
                .Select(
                    (id, place) =>
                        new DuelSelectFishInfo
                        {
                            fishId = id,
                            isForced = place == 0,
                            fishInChampionship = place < 2,
                        }
                )
        );
        return new(message);
    }

    static List<DuelFishScore> Scores(List<string> fish, params int[] points) =>
        [.. fish.Zip(points, (id, score) => new DuelFishScore { fishId = id, score = score })];

    public static DuelModel Duel(Game game)
    {
        var fish = Fish(game, 2);
        var start = new DuelStartMessage { lifeTime = 74 };
        start.fishIds.AddRange(fish);
        start.opponentLureLevels.AddRange([1, 2]);
        var duel = new DuelModel(game, start, Choice(game));
        var status = new DuelStatusMessage
        {
            lifeTime = 74,
            caughtFish = new() { fishId = fish[1], fishPoints = 1240 },
        };
        status.playerFishScores.AddRange(Scores(fish, 980, 0));
        status.opponentFishScores.AddRange(Scores(fish, 610, 1240));
        status.opponentChats.Add("emote-wink");
        duel.Update(status);
        return duel;
    }

    public static DuelModel Result(Game game)
    {
        var fish = Fish(game, 2);
        var won = game.Reward("Duel");
        won.boosters.Clear();
        won.mainPart!.timedBoosters.Add(new() { id = "duel.box", amount = 1 });
        var message = new DuelFinishedMessage
        {
            result = DuelResult.WIN,
            gainTrophies = 27,
            opponentGainTrophies = -14,
            duelRewardByOrder = won,
            fisheryId = game.FisheryManager.CurrentFisheryModel!.Id,
            previousThropies = 131,
            finishThropies = 158,
            previousLeague = "pond",
            finishLeague = "brook",
            opponentExtendedGearInfo = new(),
            opponentCard = Opponent,
        };
        message.fishIds.AddRange(fish);
        message.playerFishScores.AddRange(Scores(fish, 980, 1455));
        message.opponentFishScores.AddRange(Scores(fish, 1120, 1240));
        var duel = new DuelModel(game);
        duel.Update(game, message, null, Rewards.ClaimableRewardModel.Create(message.duelRewardByOrder));
        return duel;
    }
}
