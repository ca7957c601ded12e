using Tarnhook.Content;
using Tarnhook.Fishing.Fight;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Monsters;

/// <summary>Hunts for the pictures of its windows: there need not be one on that day.</summary>
static class MonsterExamples
{
    const string Water = "jungle";

    static async Task<MonsterSpotModel> Spot(Game game)
    {
        game.Command("MonsterHunts.Call");
        var monsters = game.MonstersManager;
        await Frames.Until(() =>
            game.IsDestroyed
            || monsters.GetSpotModelForFishery(Water) is { AvailabilityModel.Status.Value: MonsterSpotStatus.ACTIVE }
        );
        await monsters.Refresh(Water);
        return monsters.GetSpotModelForFishery(Water)!;
    }

    public static Action In(Action<Game, MonsterSpotModel> open) =>
        Examples.In(game => MainThread.Forget(Then(game, open)));

    static async Task Then(Game game, Action<Game, MonsterSpotModel> open) => open(game, await Spot(game));

    public static Action Hub() => Examples.In(game => MainThread.Forget(OpenHub(game)));

    static async Task OpenHub(Game game)
    {
        game.Command("MonsterHunts.Call");
        game.Command("MonsterBook.Catch", ("monster", "knotback"));
        game.Command("MonsterBook.Catch", ("monster", "vine-mother"));
        var spot = await Spot(game);
        if (spot.AvailabilityModel.ShowFirstEnterTutorial)
            await game.MonstersManager.MarkSpotAsSeen(spot.Id);
        game.ShortcutManager.Open(MainScreen.ShortcutContentModel.ToMonstersHub(spot.Id));
    }

    public static Action Caught() =>
        In(
            (game, _) =>
            {
                game.Command("MonsterBook.Catch", ("monster", "knotback"));
                game.Command("MonsterBook.Catch", ("monster", "vine-mother"));
                var hunt = new MonstersMinigameModel(Water, "", "", 1);
                hunt.Update(
                    new MonsterFinishFishingReply
                    {
                        status = MonsterFinishFishingReply.Status.SUCCESS,
                        caughtMonster = new()
                        {
                            monsterId = "knotback",
                            points = 130,
                            stars = 2,
                            isFirstCatch = true,
                            newMonsterTrophyId = "trophy-knotback",
                        },
                    }
                );
                game.GameStateMachine.ChangeState<MonsterCaughtWindowState, MonstersMinigameModel>(hunt);
            }
        );

    public static Action Ended() => Examples.In(game => MainThread.Forget(End(game)));

    static async Task End(Game game)
    {
        game.Command("MonsterBook.Catch", ("monster", "knotback"));
        var spot = await Spot(game);
        await game.MonstersManager.UpdateRanking(spot.Id);
        game.GameStateMachine.ChangeState<MonstersSpotEndedState, MonstersManySpotsEndedModel>(
            new([
                .. game.MonstersManager.OpenSpots.Select(each => new MonstersSpotEndedModel(
                    each.Id,
                    spot.RankingModel,
                    null
                )),
            ])
        );
    }

    public static void Seek() =>
        Game.Instance.ShortcutManager.Open(MainScreen.ShortcutContentModel.ToStandaloneMinigame($"seek-{Water}"));

    /// <summary>It hangs on the line, so there has to be a fight.</summary>
    public static Action Found { get; } = Examples.In(game => MainThread.Forget(Find(game)));

    static async Task Find(Game game)
    {
        game.Command("Wallet.Add", ("resource", "TICKET"), ("amount", 1));
        var place = LiveContent.GetStandaloneMinigameContentModel($"seek-{Water}");
        game.StandaloneMonsterMinigameManager.StartMinigame(
            place.Id,
            new(place.FisheryId, place.FisheryAssetsId, "TICKET", 1)
        );
        await Follow(game, wins: true);
    }

    public static void Gone() =>
        Game.Instance.GameStateMachine.ChangeState<StandaloneMonsterMinigameFailWindowState, MonstersMinigameModel>(
            Met("the-log")
        );

    static MonstersMinigameModel Met(string monster)
    {
        var hunt = new MonstersMinigameModel(Water, "", "", 1);
        hunt.Update(new MonsterStandaloneMinigameStartReply { monsterId = monster });
        return hunt;
    }

    /// <param name="wins">By a hand that never leaves it; else by one that does not move.</param>
    public static Action Fight(bool wins) => Examples.In(game => MainThread.Forget(Fight(game, wins)));

    static async Task Fight(Game game, bool wins)
    {
        var spot = await Spot(game);
        game.MonstersManager.RunMinigame(new(spot.Id, spot.Content.MinigameFisheryId, "TICKET", 2));
        await Follow(game, wins);
    }

    static async Task Follow(Game game, bool wins)
    {
        var fishing = game.FishingManager;
        for (bool? isCaught = null; isCaught is null && !game.IsDestroyed; await Frames.Next())
        {
            if (fishing is not { CurrentMinigame.Status: MinigameStatus.FIGHTING, CurrentManager.Frame: var frame })
                continue;
            fishing.TensionChanged(new(wins && frame.Own is MonsterMoment now ? Math.Max(.01f, now.Fish) : .01f, .5f));
            isCaught = frame.Caught;
        }
    }
}
