using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Protocol;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Fishing.Fight;

/// <summary>Free fishing, and every contest that is fought the same way.</summary>
public class DefaultMinigameProtocol(Game game) : MinigameProtocol(game)
{
    FishingManager Fishing => Game.FishingManager;

    public override Task<MinigameModel> CreateMinigame(
        MinigameInitModel initModel,
        bool releaseActive,
        bool effectsPanelActive
    ) =>
        Task.FromResult(
            Minigame = new(initModel.Minigame ?? Fishing.DefaultMinigame, initModel, releaseActive, effectsPanelActive)
        );

    public override async Task<FightTerms> OnStartFishing() =>
        OnStartFishingReply(
            Minigame.Type == MinigameType.RESTART
                ? await Fishing.RestartFishing(Minigame)
                : await Fishing.StartFishing(Minigame)
        );

    public override Task<FightTerms> OnNextFishing()
    {
        Minigame.OnNextFishing();
        Fishing.SendNextFishing(Report(new NextFishingRequest()));
        return OnStartFishing();
    }

    public override async Task<FightTerms> OnPreviousFishing()
    {
        Minigame.OnNextFishing();
        return OnStartFishingReply(await Fishing.PreviousFishing());
    }

    public override async Task<bool> OnFinishFishing()
    {
        var request = Report(
            new FinishFishingRequest
            {
                result = ConvertResult(Minigame.MinigameResult),
                beforeBite = Minigame.PreviousStatus is MinigameStatus.ROD_THROWING or MinigameStatus.WAIT_FOR_CATCH,
            }
        );
        var reply = await Fishing.FinishFishing(request);
        Minigame.FinishFishing(reply, Game.SubscriptionsManager.HasFishingRewardsFishCapIncrease);
        return reply.successInfo is not null;
    }

    FightTerms OnStartFishingReply(StartFishingReply reply)
    {
        if (reply.errorSpecified || reply.mainFish is null)
            throw new FishingRefusedException(
                reply is { errorSpecified: true, error: StartFishingReply.ErrorType.NOT_ENOUGH_USES }
                    ? "fishing.refused.uses"
                    : "fishing.refused.lure"
            );
        var species = Content.LiveContent.GetFish(reply.mainFish.id);
        var terms = ToTerms(reply, reply.mainFish, species?.ComboSizeZone ?? 0);
        if (TameFish.Is(Minigame.Fishery.CaughtFishOnAllFisheries))
            terms = terms with { ComboForAnswer = TameFish.ComboForAnswer, WaitsForPull = true };
        Minigame.DefaultMinigameStartFishing(reply, terms, Minigame.Fishery.Player.Backpack);
        Minigame.StartFishing();
        return terms;
    }

    /// <param name="comboZone">of the species</param>
    public static FightTerms ToTerms(StartFishingReply reply, StartFishingFishInfo fish, float comboZone) =>
        new()
        {
            Aggression = FishAggressionContentModel.ChartOf(reply.aggressionPoints),
            LineMax = reply.lineMax,
            LineBreakDuration = reply.lineBreakDuration,
            Threads = reply.lineThreads,
            FishHp = fish.fishHP,
            Damage = fish.damage,
            FirstStrikeDamage = fish.firstStrikeDamage,
            ComboSize = comboZone * reply.comboZoneSizeModifier,
            MaxComboFraction = fish.maxComboFraction,
            // Whatever makes a full combo worth more is there from the beginning.
            ComboBegun = Math.Max(0, fish.maxComboFraction - 1),
            ForceMaxCombo = reply.forceMaxCombo,
            IsWarningTutorial = reply.tutorialType == StartFishingReply.TutorialType.WARNING_TUTORIAL,
        };

    FinishFishingRequest Report(FinishFishingRequest request)
    {
        (request.comboBonus, request.recordCombo) = (Minigame.Combo.ResultCombo, Minigame.Combo.RecordCombo);
        request.meanFPS = Minigame.Fishing.MeanFPS;
        request.lineTensionTooLowWarningsNumber = Minigame.Fishing.LineTensionTooLowWaningShownNumber;
        request.lineTensionTooHighWarningNumber = Minigame.Fishing.LineTensionTooHighWaningShownNumber;
        request.qualityLevel = (int)Game.QualityManager.QualityLevel;
        request.reservedMemory = Environment.WorkingSet;
        request.instantCatchUsed = Minigame.InstantCatch.Used;
        request.fishingSessionId = Fishing.FishingSessionId;
        request.autoSonarActive = Minigame.SonarMinigamePanelModel?.WasAutoSonarActive ?? false;
        return request;
    }

    NextFishingRequest Report(NextFishingRequest request)
    {
        (request.comboBonus, request.recordCombo) = (Minigame.Combo.ResultCombo, Minigame.Combo.RecordCombo);
        request.meanFPS = Minigame.Fishing.MeanFPS;
        request.lineTensionTooLowWarningsNumber = Minigame.Fishing.LineTensionTooLowWaningShownNumber;
        request.lineTensionTooHighWarningNumber = Minigame.Fishing.LineTensionTooHighWaningShownNumber;
        request.qualityLevel = (int)Game.QualityManager.QualityLevel;
        request.reservedMemory = Environment.WorkingSet;
        request.fishingSessionId = Fishing.FishingSessionId;
        request.autoSonarActive = Minigame.SonarMinigamePanelModel?.WasAutoSonarActive ?? false;
        return request;
    }

    static FinishFishingRequest.FishingResult ConvertResult(MinigameResult result) =>
        Enum.TryParse(result.ToString(), out FinishFishingRequest.FishingResult known)
            ? known
            : throw new InvalidOperationException($"Unexpected minigame result: {result}");
}
