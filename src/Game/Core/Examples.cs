using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fight;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook;

/// <summary>
/// Opens windows for their pictures, in a running game with a player who has come some way: for <c>Open</c> of those that
/// their controllers fill. The server obeys developers.
/// </summary>
public static class Examples
{
    /// <summary>Whatever opens the window for players.</summary>
    public static Action In(Action<Game> open) => () => open(Game.Instance);

    /// <summary>The window of a state, with a model of the player's own things.</summary>
    public static Action Window<TState, TModel>(Func<Game, TModel> model)
        where TState : class, IWindowState<TState, TModel>, new() =>
        () => Game.Instance.GameStateMachine.ChangeState<TState, TModel>(model(Game.Instance));

    /// <summary>Fishes until there is such a window: nobody can know a fight that has not been fought.</summary>
    public static Action Fight(bool wins) => () => MainThread.Forget(Fight(Game.Instance, wins));

    /// <summary>Lets the server do something that players can't ask for.</summary>
    /// <param name="command">"Part.Method".</param>
    public static void Command(this Game game, string command, params ReadOnlySpan<(string Name, object Value)> values)
    {
        var request = new SendDebugCommandRequest { id = command };
        foreach (var (name, value) in values)
            request.parameterValues.Add(new() { id = name, value = $"{value}" });
        game.ConnectionManager.SendData(request);
    }

    /// <summary>A lure that can be made better, or else any that the player has.</summary>
    public static LureModel Lure(this Game game)
    {
        var lures = game.FisheryManager.CurrentFisheryModel!.PlayerLures;
        return lures.FirstOrDefault(lure => lure.UpgradeableStatus == UpgradeableStatus.UPGRADEABLE)
            ?? lures.First(lure => lure.IsAvailable);
    }

    public static LureModel MysteriousLure(this Game game) =>
        game.PlayerManager.Player.Backpack.Lures.First(lure => lure is { IsMysteriousLure: true, Fish: not null });

    /// <summary>Coins, pearls, cards and a pack, as the server would grant them.</summary>
    public static ClaimableReward Reward(this Game game, string source = "LevelUp")
    {
        static PackElementProto Thing(PackElementTypeEnumProto type, string id, int amount) =>
            new()
            {
                packElementType = type,
                id = id,
                amount = amount,
            };
        var cards = game.FisheryManager.CurrentFisheryModel!.PlayerLures.Take(4);
        var pack = ClaimableRewardConverter
            .ToClaimableReward([
                Thing(PackElementTypeEnumProto.BOOSTER_PE, "pack.big", 1),
                .. cards.Select((lure, i) => Thing(PackElementTypeEnumProto.LURE_PE, lure.Id, 2 + 3 * i)),
            ])
            .mainPart!;
        var reward = ClaimableRewardConverter.ToClaimableReward([
            Thing(PackElementTypeEnumProto.RESOURCE_PE, ResourceTypes.SOFT_CURRENCY, 1250),
            Thing(PackElementTypeEnumProto.RESOURCE_PE, ResourceTypes.HARD_CURRENCY, 5),
        ]);
        (reward.id, reward.source) = (long.MaxValue, source);
        (reward.mainPart!.id, pack.id) = (1, 2);
        reward.boosters.Add(pack);
        return reward;
    }

    /// <summary>Two pages with a few lines each.</summary>
    public static InfoPopupModel Pages()
    {
        AssetBundleEntryProto Asset(string bundle, string name) => new() { bundleName = bundle, assetName = name };
        InfoPopupDescriptionProto Line(string key, string fish) =>
            new()
            {
                descriptionId = key,
                descriptionColor = new()
                {
                    r = .79f,
                    g = .92f,
                    b = 1,
                },
                icon = Asset("fish", fish),
                shortcut = new(),
            };
        InfoPopupSingleWindowProto Page(string title) =>
            new()
            {
                titleId = title,
                titleColor = new()
                {
                    r = 1,
                    g = 1,
                    b = 1,
                },
                titleDescriptionColor = new()
                {
                    r = 1,
                    g = 1,
                    b = 1,
                },
                image = Asset("packs", "pack.big"),
                backgroundBackImage = Asset("fishery-lake", "card"),
                descriptions = { Line("stars.tutorial.catch", "perch"), Line("stars.tutorial.stars", "pike") },
                nextButtonShortcut = new(),
            };
        return new(
            new(new() { id = "example", infoPopups = { Page("stars.tutorial.title"), Page("help.play.title") } }),
            isRewardClaimed: true
        );
    }

    /// <summary>Counts the examples: whoever fishes for an earlier one stops.</summary>
    static int fights;

    static async Task Fight(Game game, bool wins)
    {
        var fishing = game.FishingManager;
        var own = ++fights;
        // Nobody loses his first fish, and chance has a word in the others.
        for (bool? isCaught = null; isCaught != wins && IsWanted(); )
        {
            fishing.StartMinigame(MinigameInitModel.FromMainScreen(game.FisheryManager.CurrentFisheryModel!));
            for (isCaught = null; isCaught is null && IsWanted(); await Frames.Next())
            {
                if (fishing is not { CurrentMinigame: { } fight, CurrentManager.Frame: var frame })
                    continue;
                var pulls =
                    fight.Status != MinigameStatus.FIGHTING
                    || frame.LineTension < .5f && (wins || fight.IsWarningTutorial);
                fishing.TensionChanged(new(pulls ? 1 : 0, .5f));
                isCaught = frame.Caught;
            }
        }

        bool IsWanted() => own == fights && !game.IsDestroyed;
    }
}
