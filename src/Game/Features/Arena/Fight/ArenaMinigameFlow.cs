using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;

namespace Tarnhook.Features.Arena;

/// <summary>A fight of the arena: by its rules, and with one window from the cast to the end.</summary>
public sealed class ArenaMinigameFlow(Game game) : MinigameProtocol(game)
{
    SimpleMinigameModel model = null!;

    /// <summary>As it was when the server weighed it: a catch that opens another fish has the list told anew.</summary>
    ArenaFishPreviewModel? caught;

    ArenaManager Arena => Game.ArenaManager;
    ArenaMinigameMainModel Fight => Arena.MinigameMainModel;

    /// <summary>Nobody weighs a rival, but on the line it is as large as a heavy fish.</summary>
    const float Weight = 30;

    public override async Task<MinigameModel> CreateMinigame(
        MinigameInitModel initModel,
        bool releaseActive,
        bool effectsPanelActive
    )
    {
        if (!await Arena.StartMinigame())
            throw Arena.InfoModel.Status == ArenaStatus.Active
                ? new FishingRefusedException("arena.poor")
                : FishingRefusedException.Told;
        Minigame = new(
            Game.FishingManager.DefaultMinigame.With(FishingParameters.Default),
            initModel,
            releaseActive,
            effectsPanelActive
        );
        model = CreateModel();
        Minigame.Register(() => model.Follow(Minigame.Moment));
        return Minigame;
    }

    SimpleMinigameModel CreateModel() =>
        new SimpleMinigameModel(new(() => Minigame.TimeInStatus), new()).SetFish(
            new(
                Fight.FishId,
                default,
                Fight.CurrentHp,
                Fight.MaxHp,
                FishingParameters.Default.fishMaxSpeed,
                Fight.FishContentModel.Assets.Model.ToDefaultEntry()
            )
        );

    /// <summary>It stays until the fight is over.</summary>
    public override void GoToWaitForCatchState() => Show<ArenaMinigameState, SimpleMinigameModel>(model);

    public override void GoToFightingState() { }

    public override Task<FightTerms> OnStartFishing()
    {
        Minigame.StartFishing(
            Fight.Terms!,
            new FishInitModel(Fight.FishId, Weight)
            {
                AssetModel = Fight.FishContentModel.Assets.Model,
                SizeOnScreen = .7f,
            }
        );
        return Task.FromResult<FightTerms>(Fight.Terms!);
    }

    public override async Task<bool> OnFinishFishing()
    {
        // Whoever has missed the bite has nothing to tell.
        await Arena.FinishMinigame(Minigame.Moment.Own as ArenaStats ?? new());
        if (Arena.InfoModel.Status != ArenaStatus.Active)
            throw FishingRefusedException.Told;
        var isCaught = Fight.MinigameStatus == ArenaMinigameResult.Success;
        caught = isCaught ? Arena.InfoModel.Find(Fight.FishId) : null;
        Minigame.FinishFishing(isCaught);
        return isCaught;
    }

    public override void OnMinigameFinished()
    {
        if (caught is not null)
            Show<ArenaMinigameOutcomeSuccessWindowState, ArenaMinigameOutcomeModel>(new(caught));
        else
            Show<ArenaMinigameOutcomeFailWindowState, ArenaMinigameOutcomeFailModel>(
                new(model, Minigame.MinigameResult)
            );
    }
}
