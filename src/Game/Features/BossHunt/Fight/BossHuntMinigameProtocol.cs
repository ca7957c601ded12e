using Tarnhook.Content;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Result = Tarnhook.Protocol.BossHuntFinishFishingRequest.BossHuntFishingResult;

namespace Tarnhook.Features.BossHunt;

/// <summary>A fight with a boss: in its own water, with gear that can hold it, and with an outcome of its own.</summary>
public sealed class BossHuntMinigameProtocol(Game game, BossHuntPlayerStateModel playerState) : MinigameProtocol(game)
{
    /// <summary>Seconds for which any boss can be held by whoever does as the button says.</summary>
    const float Calm = 8;

    BossHuntStartFightReply start = null!;
    BossHuntMinigameContext? context;
    BossHuntMinigameOutcomeModel? outcome;
    TemporaryFishery? water;
    bool isForced;
    int tickets;

    BossHuntManager Hunts => Game.BossHuntManager;
    BossHuntBossContentModel Boss => context!.Boss;
    string HuntId => playerState.BossHuntModel.Id;

    public override async Task<MinigameModel> CreateMinigame(
        MinigameInitModel initModel,
        bool releaseActive,
        bool effectsPanelActive
    )
    {
        var bet = playerState.SelectedBet;
        start = await Hunts.StartFight(HuntId, bet?.Id);
        tickets = bet?.ResourceCost ?? 0;
        playerState.OnFightStarted(start.fightId);
        var boss = LiveContent.GetBossHuntBoss(start.bossId);
        water = await Hunts.ChangeFishery(boss);
        var usual = Game.FishingManager.DefaultMinigame;
        Minigame = new(
            // A boss takes whatever control the player is used to.
            (LiveContent.GetMinigame(boss.MinigameId) ?? usual).With(usual.ReelType),
            MinigameInitModel.FromBossHunt(initModel.Fishery, start.entranceTextId),
            releaseActive,
            effectsPanelActive
        );
        context = new(Minigame, boss);
        return Minigame;
    }

    public override void GoToWaitForCatchState() => Show<BossHuntWaitForCatchState, BossHuntMinigameContext>(context!);

    public override void GoToFightingState() => Show<BossHuntMinigameWindowState, BossHuntMinigameContext>(context!);

    public override async Task<FightTerms> OnStartFishing()
    {
        await Hunts.StartFishing(HuntId, playerState.FightId);
        var terms = new BossHuntFightTerms
        {
            Moves = LiveContent.GetBossHuntBossMovementSet(start.movementSetId).Moves,
            OnlyTakeDamageInComboZone = LiveContent.GetBossHuntSettings().OnlyTakeDamageInComboZone,
            LineMax = start.maxLine,
            FishHp = Boss.Hp,
            Damage = start.regularDamage,
            FirstStrikeDamage = start.strikeDamage,
            MaxComboFraction = start.maxComboFraction,
            ComboRanges = LiveContent
                .FindComboMeterConfiguration(Boss.ComboMeterConfigurationId)
                ?.Ranges.ConvertAll(range => range.ToTuning()),
        };
        Minigame.StartFishing(
            terms,
            new FishInitModel(Boss.Id, start.weight)
            {
                AssetModel = Boss.FishModel,
                SizeOnScreen = Boss.SizeOf(start.weight),
                IsGiant = true,
            }
        );
        return terms;
    }

    public override async Task<bool> OnFinishFishing()
    {
        var result = isForced ? Result.SUCCESS : GetBossHuntResult(Minigame.MinigameResult);
        var reply = isForced
            ? await Hunts.CatchBoss(HuntId, Boss.Id)
            : await Hunts.FinishFishing(
                new()
                {
                    result = result,
                    bossHuntId = HuntId,
                    fightId = playerState.FightId,
                    comboBonusFraction = Minigame.Combo.ResultCombo,
                    remainingHp = (uint)Minigame.FishDamage.FishHP,
                }
            );
        playerState.OnFightFinished();
        // The server has the last word on what is a catch: one that it doubts has no score.
        bool isCaught = result == Result.SUCCESS && reply is not { totalScoreSpecified: true, totalScore: 0 };
        outcome = CreateOutcomeModel(reply, isCaught);
        Minigame.FinishFishing(isCaught);
        return isCaught;
    }

    /// <summary>For developers, who have no time for all that.</summary>
    public void ForceEndMinigame()
    {
        isForced = true;
        Game.FishingManager.CurrentManager?.Give(new FightOrder.UseInstantCatch());
    }

    public static Result GetBossHuntResult(MinigameResult result) =>
        Enum.TryParse(result.ToString(), out Result known)
            ? known
            : throw new InvalidOperationException($"No fight with a boss ends with {result}");

    BossHuntMinigameOutcomeModel CreateOutcomeModel(BossHuntFinishFishingReply reply, bool isCaught)
    {
        BossCollectionModel? collection = null;
        if (
            reply.collections?.collectionId is { } id
            && Game.BossCollectionManager.BossCollectionProfileModel?.TryGetCollection(id, out collection) != true
        )
            Log.Error($"Could not find collection \"{id}\" containing boss \"{Boss.Id}\"", LogTags.BOSS_HUNT_TAG);
        var settings = LiveContent.GetBossHuntSettings();
        return new(
            isCaught,
            reply.betMultiplier,
            reply.bossPassMultiplier,
            reply.totalScore,
            reply.progressionScore,
            Boss,
            [
                .. reply
                    .medals.Select(medal => LiveContent.GetBossHuntMedal(medal.medalId))
                    .OfType<BossHuntBossMedalContentModel>()
                    .Select(medal => new BossHuntMinigameMedalModel(medal)),
            ],
            collection,
            reply.isNewBoss,
            new(settings.NewBossRibbonTextId, settings.NewBossMainTextId, settings.NewBossTrophyIcon)
        )
        {
            Weight = start.weight,
            Reason =
                isCaught ? ""
                : Minigame.MinigameResult == MinigameResult.FAILURE_FAILED_TO_HOOK_UP
                    ? $"{Minigame.WhyLost} {Phrasel.GetPhrasel("hunt.lost.bite", tickets)}"
                : Boss.IsFirstMeeting(start.movementSetId)
                    ? WhyLostAtFirst(Phrasel.GetPhrasel(Boss.LostFirstId, tickets))
                : Minigame.WhyLost,
        };
    }

    /// <summary>In its rage hardly any hand is quick enough: then advice would only contradict the button.</summary>
    string WhyLostAtFirst(string about) =>
        Minigame.FoughtFor < Calm
            ? $"{Minigame.WhyLost}\n{about}"
            : Minigame.MinigameResult switch
            {
                MinigameResult.FAILURE_LINE_TENSION_TOO_LOW => $"{Phrasel.GetPhrasel("hunt.lost.slack")}\n{about}",
                MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH => $"{Phrasel.GetPhrasel("hunt.lost.tight")}\n{about}",
                _ => about,
            };

    public override void OnMinigameFinished()
    {
        if (outcome is { Success: true })
            Show<BossHuntOutcomeWindowState, BossHuntMinigameOutcomeModel>(outcome);
        else if (outcome is not null)
            Show<BossHuntOutcomeFailureWindowState, BossHuntMinigameOutcomeModel>(outcome);
    }

    /// <summary>The player's own water and gear come back, however it has ended.</summary>
    public override void OnDisposed()
    {
        water?.Dispose();
        context?.Dispose();
    }
}

/// <summary>The fight, and who is fought.</summary>
public sealed class BossHuntMinigameContext : UpdatableModel
{
    public BossHuntMinigameContext(MinigameModel minigame, BossHuntBossContentModel boss)
    {
        (MinigameModel, Boss) = (minigame, boss);
        minigame.Register(NotifyChanged);
    }

    public MinigameModel MinigameModel { get; }
    public BossHuntBossContentModel Boss { get; }

    public override void Dispose()
    {
        MinigameModel.Unregister(NotifyChanged);
        base.Dispose();
    }
}
