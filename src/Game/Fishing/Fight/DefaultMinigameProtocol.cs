using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Protocol;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Fishing.Fight;

/// <summary>The server's side of one kind of fight.</summary>
public interface IMinigameProtocol
{
    MinigameModel CreateMinigame(MinigameInitModel initModel, bool releaseActive, bool effectsPanelActive);
    IMinigameManager CreateMinigameManager(MinigameModel minigame, FightStaging staging);

    /// <returns>What is on the hook.</returns>
    /// <exception cref="FishingRefusedException">The server lets nobody fish like this.</exception>
    Task<FightTerms> OnStartFishing();
    Task<FightTerms> OnNextFishing();
    Task<FightTerms> OnPreviousFishing();

    /// <returns>Whether it is a catch.</returns>
    Task<bool> OnFinishFishing();
}

/// <summary>The server has refused a cast; the message is the key of the text that says why.</summary>
public sealed class FishingRefusedException(string textKey) : Exception(textKey);

/// <summary>Free fishing, and every contest that is fought the same way.</summary>
public sealed class DefaultMinigameProtocol(Game game) : IMinigameProtocol
{
    MinigameModel minigame = null!;

    FishingManager Fishing => game.FishingManager;

    public MinigameModel CreateMinigame(MinigameInitModel initModel, bool releaseActive, bool effectsPanelActive) =>
        minigame = new(initModel.Minigame ?? Fishing.DefaultMinigame, initModel, releaseActive, effectsPanelActive);

    public IMinigameManager CreateMinigameManager(MinigameModel minigame, FightStaging staging) =>
        new DefaultMinigameManager(minigame, staging, (ulong)Random.Shared.NextInt64());

    public async Task<FightTerms> OnStartFishing() =>
        OnStartFishingReply(
            minigame.Type == MinigameType.RESTART
                ? await Fishing.RestartFishing(minigame)
                : await Fishing.StartFishing(minigame)
        );

    public Task<FightTerms> OnNextFishing()
    {
        minigame.OnNextFishing();
        Fishing.SendNextFishing(Report(new NextFishingRequest()));
        return OnStartFishing();
    }

    public async Task<FightTerms> OnPreviousFishing()
    {
        minigame.OnNextFishing();
        return OnStartFishingReply(await Fishing.PreviousFishing());
    }

    public async Task<bool> OnFinishFishing()
    {
        var request = Report(new FinishFishingRequest { result = ConvertResult(minigame.MinigameResult) });
        var reply = await Fishing.FinishFishing(request);
        minigame.FinishFishing(reply);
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
        minigame.DefaultMinigameStartFishing(reply, terms, minigame.Fishery.Player.Backpack);
        minigame.StartFishing();
        return terms;
    }

    /// <param name="comboZone">of the species</param>
    public static FightTerms ToTerms(StartFishingReply reply, StartFishingFishInfo fish, float comboZone) =>
        new()
        {
            Aggression = [.. reply.aggressionPoints.Select(point => new AggressionPoint(point.time, point.force))],
            LineMax = reply.lineMax,
            LineBreakDuration = reply.lineBreakDuration,
            FishHp = fish.fishHP,
            Damage = fish.damage,
            FirstStrikeDamage = fish.firstStrikeDamage,
            ComboSize = comboZone * reply.comboZoneSizeModifier,
            MaxComboFraction = fish.maxComboFraction,
            ForceMaxCombo = reply.forceMaxCombo,
            IsWarningTutorial = reply.tutorialType == StartFishingReply.TutorialType.WARNING_TUTORIAL,
        };

    FinishFishingRequest Report(FinishFishingRequest request)
    {
        (request.comboBonus, request.recordCombo) = (minigame.Combo.ResultCombo, minigame.Combo.RecordCombo);
        request.meanFPS = minigame.Fishing.MeanFPS;
        request.lineTensionTooLowWarningsNumber = minigame.Fishing.LineTensionTooLowWaningShownNumber;
        request.lineTensionTooHighWarningNumber = minigame.Fishing.LineTensionTooHighWaningShownNumber;
        request.qualityLevel = (int)game.QualityManager.QualityLevel;
        request.reservedMemory = GC.GetTotalMemory(false);
        request.instantCatchUsed = minigame.InstantCatch.Used;
        request.fishingSessionId = Fishing.FishingSessionId;
        request.autoSonarActive = minigame.SonarMinigamePanelModel?.WasAutoSonarActive ?? false;
        return request;
    }

    NextFishingRequest Report(NextFishingRequest request)
    {
        (request.comboBonus, request.recordCombo) = (minigame.Combo.ResultCombo, minigame.Combo.RecordCombo);
        request.meanFPS = minigame.Fishing.MeanFPS;
        request.lineTensionTooLowWarningsNumber = minigame.Fishing.LineTensionTooLowWaningShownNumber;
        request.lineTensionTooHighWarningNumber = minigame.Fishing.LineTensionTooHighWaningShownNumber;
        request.qualityLevel = (int)game.QualityManager.QualityLevel;
        request.reservedMemory = GC.GetTotalMemory(false);
        request.fishingSessionId = Fishing.FishingSessionId;
        request.autoSonarActive = minigame.SonarMinigamePanelModel?.WasAutoSonarActive ?? false;
        return request;
    }

    static FinishFishingRequest.FishingResult ConvertResult(MinigameResult result) =>
        Enum.TryParse(result.ToString(), out FinishFishingRequest.FishingResult known)
            ? known
            : throw new InvalidOperationException($"Unexpected minigame result: {result}");
}
