using Tarnhook.Fishing.Fight;

namespace Tarnhook.Features.Arena;

/// <summary>The arena for the pictures of its windows: it need not be open on that day.</summary>
static class ArenaExamples
{
    public static Action Home { get; } = In(_ => { });

    public static Action Water { get; } = In(game => MainThread.Forget(OpenWater(game)));

    public static Action Sonar { get; } = In(game => MainThread.Forget(OpenSonar(game)));

    public static Action Goals { get; } = In(game => game.ArenaManager.OpenLockedFishWindow(null));

    public static Action Ranking { get; } = In(game => MainThread.Forget(OpenRanking(game)));

    public static Action Rod { get; } = In(game => MainThread.Forget(OpenRod(game)));

    public static Action Draw { get; } = In(game => MainThread.Forget(OpenDraw(game, isAll: false)));

    public static Action Bonuses { get; } = In(game => MainThread.Forget(OpenDraw(game, isAll: true)));

    static async Task OpenSonar(Game game)
    {
        await OpenWater(game);
        await game.ArenaManager.UseSonar();
    }

    static async Task OpenWater(Game game)
    {
        game.GameStateMachine.ChangeState<ArenaFisheryState, ArenaFishingSpotModel>(game.ArenaManager.FishingSpotModel);
        await Frames.Until(() => game.IsDestroyed || game.GameStateMachine.CurrentState is ArenaFisheryState);
    }

    static async Task OpenRanking(Game game)
    {
        var arena = game.ArenaManager;
        game.GameStateMachine.ChangeState<ArenaRankingState, ArenaRankingModel>(
            new(
                await arena.GetArenaRanking(arena.InfoModel.Id),
                game.PlayerManager.Player.Profile,
                arena.LiveUpdateModel
            )
        );
    }

    /// <summary>One that has grown a little.</summary>
    static async Task OpenRod(Game game)
    {
        var arena = game.ArenaManager;
        for (int level = 1; arena.RodModel.IsBonusDrawAvailable; level++)
        {
            await arena.DrawRodBonuses();
            await arena.SelectRodBonus(arena.RodModel.DrawBonusOptions.Bonuses[0].Id);
            if (level < 5)
                await arena.UpgradeRod();
        }
        game.GameStateMachine.ChangeState<ArenaRodWindowState, ArenaRodModel>(arena.RodModel);
    }

    static async Task OpenDraw(Game game, bool isAll)
    {
        var arena = game.ArenaManager;
        await arena.DrawRodBonuses();
        if (isAll)
            game.GameStateMachine.ChangeState<ArenaRodBonusInfoState, ArenaRodModel>(arena.RodModel);
        else
            game.GameStateMachine.ChangeState<ArenaRodDrawBonusState, ArenaRodModel>(arena.RodModel);
    }

    /// <param name="wins">By a steady hand; else the line breaks.</param>
    public static Action Fight(bool wins) => In(game => MainThread.Forget(Fight(game, wins)));

    static Action In(Action<Game> open) => Examples.In(game => MainThread.Forget(Open(game, open)));

    static async Task Open(Game game, Action<Game> open)
    {
        // Nobody needs its help for a picture.
        Prefs.Set("arenaOpenedTutorialOnFirstEnter", 1);
        game.Command("Arenas.Call", ("hours", 30), ("gone", 40));
        await Frames.Until(() => game.IsDestroyed || game.ArenaManager.AvailabilityModel.IsAvailable);
        game.ArenaManager.OpenCurrentArena();
        await Frames.Until(() => game.IsDestroyed || game.GameStateMachine.CurrentState is ArenaDashboardState);
        if (!game.IsDestroyed)
            open(game);
    }

    /// <summary>It leads back to the dashboard: in the water the next key would cast again.</summary>
    static async Task Fight(Game game, bool wins)
    {
        var arena = game.ArenaManager;
        using var water = await game.FisheryManager.ShowTemporaryFishery(
            arena.FishingSpotModel.GetFisheryAssets()!,
            arena.RodModel.RodAssets?.ModelTemplate,
            arena.FishingSpotModel.LureAsset
        );
        arena.OpenMinigame();
        var fishing = game.FishingManager;
        await Frames.Until(() => game.IsDestroyed || game.GameStateMachine.CurrentState is ArenaMinigameState);
        for (; !game.IsDestroyed && game.GameStateMachine.CurrentState is not ArenaDashboardState; await Frames.Next())
        {
            if (fishing is not { CurrentMinigame: { } fight, CurrentManager.Frame: var frame })
                continue;
            var pulls = !wins || fight.Status != MinigameStatus.FIGHTING || frame.LineTension < frame.ComboCenter;
            fishing.TensionChanged(new(pulls ? 1 : 0, .5f));
        }
    }
}
