using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Monsters;

/// <summary>
/// A fight with a monster: in its water, with the rod of that place, by its rules. The ticket is paid when the line flies,
/// so that nothing that fails before costs one.
/// </summary>
public class MonsterMinigameFlow(Game game, MonstersMinigameModel hunt) : MinigameProtocol(game)
{
    /// <summary>Large, but no larger than the light that has to be above it.</summary>
    const float SizeInWater = .3f;

    TemporaryFishery? water;
    SimpleMinigameModel model = null!;

    protected MonstersMinigameModel Hunt => hunt;
    protected virtual AssetBundleEntryModel Rod => LiveContent.GetMonsterSpot(hunt.FisheryId).Rod;

    public override async Task<MinigameModel> CreateMinigame(
        MinigameInitModel initModel,
        bool releaseActive,
        bool effectsPanelActive
    )
    {
        water = await Game.FisheryManager.ShowTemporaryFishery(
            LiveContent.GetFisheryAssets(hunt.MinigameFisheryId),
            Rod
        );
        Game.BoatManager.ShowBow(hunt.FisheryId);
        Minigame = new(
            Game.FishingManager.DefaultMinigame.With(FishingParameters.Default),
            initModel,
            releaseActive,
            effectsPanelActive
        );
        model = new(new(() => Minigame.TimeInStatus), new());
        Minigame.Register(() => model.Follow(Minigame.Moment));
        return Minigame;
    }

    public override void GoToWaitForCatchState()
    {
        Game.FishingManager.SoundController.ToggleAmbient(true);
        Show<MonstersMinigameState, SimpleMinigameModel>(model);
    }

    /// <summary>It has the same window from the cast to the end.</summary>
    public override void GoToFightingState() { }

    /// <summary>Asks the server which monster it is.</summary>
    protected virtual async Task<MonsterRod> Start()
    {
        var reply = await Game.MonstersManager.StartFishing(hunt);
        hunt.Update(reply);
        return new(
            reply.dps,
            reply.initialDmg,
            reply.critStrikeDmg,
            Multipliers(reply.critCharges),
            LiveContent.GetMonsterSpot(hunt.FisheryId).ChargeLoadDuration
        );
    }

    protected static IReadOnlyList<float> Multipliers(List<MonsterFishingCritCharge> charges) =>
        charges.ConvertAll(charge => (float)charge.critMultiplier);

    /// <summary>Tells the server how it has ended, and hears whether it is a catch.</summary>
    protected virtual Task Finish(MonsterStats stats) => Game.MonstersManager.FinishFishing(hunt, stats);

    public override async Task<FightTerms> OnStartFishing()
    {
        var rod = await Start();
        var monster = hunt.Monster;
        var settings = LiveContent.GetImmersiveMinigameSettings(monster.MinigameSettingsId);
        var terms = MonsterFightTerms.Of(
            monster,
            settings,
            await MonstersManager.LoadMovement(settings.FishMovementPattern),
            rod
        );
        model.SetFish(
            new(
                monster.Id,
                default,
                terms.FishHp,
                terms.MaxHp,
                FishingParameters.Default.fishMaxSpeed,
                monster.FishAsset.ToDefaultEntry()
            )
        );
        Minigame.StartFishing(
            terms,
            new FishInitModel(monster.Id, 0) { AssetModel = monster.FishAsset, SizeOnScreen = SizeInWater }
        );
        return terms;
    }

    public override async Task<bool> OnFinishFishing()
    {
        await Finish((Minigame.Moment.Own as MonsterMoment)?.Stats ?? new() { LineBreak = true });
        if (hunt.SpotEnded)
            throw new FishingRefusedException("monsters.over.onHook");
        Minigame.FinishFishing(hunt.Success);
        return hunt.Success;
    }

    public override void OnMinigameFinished()
    {
        if (hunt.Success)
            Show<MonstersMinigameSuccessWindowState, MonstersMinigameModel>(hunt);
        else
            Show<MonstersMinigameFailWindowState, MonstersMinigameModel>(hunt);
    }

    /// <summary>Water and rod of the player come back, however it has ended.</summary>
    public override void OnDisposed()
    {
        Game.FishingManager.SoundController.ToggleAmbient(false);
        water?.Dispose();
    }
}
