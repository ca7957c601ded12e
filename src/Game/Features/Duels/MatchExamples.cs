/*
 * Builds match models from made-up server messages, so that their windows can be drawn without a
 * server. A skirmish is made whole from one login message, while the royale methods build on each
 * other: RoyaleResult calls Royale, which calls RoyaleRoom, and each step sends the next reply to
 * the same model. The royale matches share one static field, so asking for a new one disposes the
 * one before. Fish and lures come from the running game, so a fishery has to be current before a
 * skirmish or a running royale is asked for.
 */
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

/// <summary>Matches as the server would tell them, for pictures of their windows.</summary>
static class MatchExamples
{
    public static SurvivalModel Survival(Game game)
    {
        var run = new SurvivalModel(new(), game.PlayerManager.Player.Profile);
        run.Availability.Update(
            new()
            {
                info = new() { id = "survival" },
                timeToEnd = 30_000,
            }
        );
        // The run is told two states in turn, 2 wins with 4 - 2 = 2 lives and then 3 wins with 1,
        // so it has been through a change when it is shown.
        foreach (int wins in (int[])[2, 3])
            run.Update(
                new()
                {
                    id = "survival",
                    wins = wins,
                    livesLeft = 4 - wins,
                    winStreak = 1,
                    lifePriceId = "pearls",
                    lifePurchasesLeft = 3,
                    progressResetsLeft = 1,
                },
                null
            );
        return run;
    }

    public static SkirmishModel Skirmish(Game game)
    {
        // The player trails by 820 to 1010 on the first fish, nobody has landed the second, and 42
        // seconds are left.
        var match = new SkirmishModel(
            game,
            new AfterLoginSkirmish
            {
                status = AfterLoginSkirmish.Status.GAME,
                game = Game(game, 42, [820, 0], [1010, 0]),
                opponent = DuelExamples.Opponent,
            },
            Survival(game),
            game.VanityItemManager.PlayerCard
        );
        return match;
    }

    /// <summary>
    /// Scores belong to the fish by position, so both arrays need as many entries as fish are asked
    /// for below, which is two.
    /// </summary>
    static SkirmishGame Game(Game game, int seconds, int[] own, int[] others)
    {
        var match = new SkirmishGame { timeToEnd = seconds, fisheryId = game.FisheryManager.CurrentFisheryModel!.Id };
        match.fishIds.AddRange(DuelExamples.Fish(game, 2));
        match.playerFishScores.AddRange(own);
        match.opponentFishScores.AddRange(others);
        return match;
    }

    /// <summary>
    /// The player has 820 + 640 = 1460 points against 1010, which agrees with the WIN that is told.
    /// The result is not worked out from the scores here, so change both together. Protocol is
    /// spelled out because this method's own name hides the type.
    /// </summary>
    public static SkirmishModel SkirmishResult(Game game) =>
        new(
            game,
            new AfterLoginSkirmish
            {
                status = AfterLoginSkirmish.Status.FINISHED,
                opponent = DuelExamples.Opponent,
                result = new()
                {
                    result = Protocol.SkirmishResult.Result.WIN,
                    game = Game(game, 0, [820, 640], [1010, 0]),
                },
            },
            Survival(game),
            game.VanityItemManager.PlayerCard
        );

    static BattleRoyaleAvailabilityModel Open
    {
        get
        {
            var availability = new BattleRoyaleAvailabilityModel();
            availability.Update(new() { id = "royale", timeToEnd = 30_000 });
            return availability;
        }
    }

    /// <summary>Nobody plays an example to its end: its clock stops when the next one is shown.</summary>
    static BattleRoyaleModel? shown;

    public static BattleRoyaleModel RoyaleRoom(Game game)
    {
        // The field is about to be overwritten, so this is the last chance to stop the earlier
        // match. A caller must not go on using one after asking for another.
        shown?.Dispose();
        var match = shown = new BattleRoyaleModel(game, Open);
        match.Update(
            new BattleRoyaleJoinRoomReply
            {
                rewardsState =
                {
                    new() { rewardId = "5.1", repetitions = 1 },
                    new() { rewardId = "5.2", repetitions = 1 },
                },
            }
        );
        match.Update(
            new BattleRoyaleRoomStateReply
            {
                state = BattleRoyaleRoomStateReply.State.LOBBY,
                playersNumber = 5,
                avgMatchmakingTime = 6,
            },
            game.VanityItemManager.PlayerCard,
            null,
            null
        );
        return match;
    }

    /// <summary>
    /// Runs in step with faces and with points in Royale: seven entries each, matched by index. The
    /// names must differ, since RoyaleResult finds a face by looking up the name.
    /// </summary>
    static readonly string[] names =
    [
        "Silver Otter",
        "Lena",
        "Old Piet",
        "Marlin99",
        "Kestrel",
        "Nils",
        "Captain Moss",
    ];

    static readonly string[] faces = ["otter", "lena", "piet", "mateo", "noor", "nils", "old-tom"];

    /// <summary>In its second round: two are out, and the player is just below the line.</summary>
    public static BattleRoyaleModel Royale(Game game)
    {
        var match = RoyaleRoom(game);
        var own = game.VanityItemManager.PlayerCard;
        var lure = game.FisheryManager.CurrentFisheryModel!.PlayerLures.First(each => each.Fish is not null);
        // The player's own 1120, added after the loop, falls between 1430 and 880 and so is fifth.
        // The two zeros belong to those who are out, at index 5 and 6.
        int[] points = [2480, 2210, 1975, 1430, 880, 0, 0];
        var room = new BattleRoyaleRoomStateReply
        {
            state = BattleRoyaleRoomStateReply.State.GAME,
            playersNumber = 8,
            gameInfo = new()
            {
                fisheryId = game.FisheryManager.CurrentFisheryModel.Id,
                fishId = lure.Fish!.Id,
                round = 2,
                timeToEndRound = 24,
            },
        };
        foreach (var (index, name) in names.Index())
        {
            // Each pass changes the card it has read, so DuelExamples.Opponent has to give a new
            // one every time; one shared card would show the last name seven times.
            var card = DuelExamples.Opponent;
            (card.generalInfo!.name, card.generalInfo.playerId, card.generalInfo.id) = (
                name,
                200_000 + index,
                $"{200_000 + index}"
            );
            card.generalInfo.avatarId = card.vanityItemsPublicInfo!.avatarId = faces[index];
            card.generalInfo.level = 27 + index;
            room.playersCards.Add(card);
            room.gameInfo.players.Add(
                new()
                {
                    playerId = 200_000 + index,
                    points = points[index],
                    alive = index < 5,
                }
            );
        }
        // The eighth of playersNumber; his card is not in playersCards but goes to Update as own.
        room.gameInfo.players.Add(
            new()
            {
                playerId = own.Profile!.PlayerId,
                points = 1120,
                alive = true,
            }
        );
        match.Update(room, own, lure, lure);
        return match;
    }

    /// <summary>When all others have gone.</summary>
    public static TriumphModel Triumph(Game game) =>
        new("royale.title", "duel.won", game.FisheryManager.CurrentFisheryModel!.ContentItem, []);

    public static BattleRoyaleModel RoyaleResult(Game game)
    {
        var match = Royale(game);
        var own = game.VanityItemManager.PlayerCard;
        var reply = new BattleRoyaleRewardReply
        {
            place = 5,
            gameInfo = new() { round = 2 },
            reward = game.Reward("BattleRoyale"),
        };
        // Others still alive in Royale get place 1 and round 3, as having gone on; the rest get
        // Index + 1 and round 2. For a name that is not in names, such as the player's own,
        // IndexOf gives -1 and ElementAtOrDefault then gives null, so no avatar is told.
        reply.playersResults.AddRange(
            match.Players.Select(player => new BattleRoyalePlayerResult
            {
                playerId = player.PlayerId,
                place = player.IsAlive && !player.IsMe ? 1 : player.Index + 1,
                round = player.IsAlive && !player.IsMe ? 3 : 2,
                card = new()
                {
                    generalInfo = new()
                    {
                        name = player.Card.Profile!.Name,
                        id = player.Card.Profile.Id,
                        avatarId = faces.ElementAtOrDefault(Array.IndexOf(names, player.Card.Profile.Name)),
                    },
                },
            })
        );
        match.Update(reply, own, new(5));
        return match;
    }
}
