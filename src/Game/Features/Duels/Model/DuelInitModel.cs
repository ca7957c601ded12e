/*
 * Holds what is known before a duel begins: the player's wishes, gathered in StartDuelModel by
 * chained calls, and the choice of fish once an opponent has been found. Two server messages, one
 * for a new meeting and one after a login, are unpacked into the same private constructor of
 * DuelInitModel. DuelModel later takes its opponent and fishery from there when the duel starts.
 */
using Tarnhook.Content;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

/// <summary>A fish that can be chosen for a duel.</summary>
public sealed record DuelFishModel(FishContentModel Fish, bool IsInChampionship = false, bool IsForced = false)
{
    /// <summary>
    /// Expects an id that the game's content knows, as a null is only suppressed here;
    /// DuelInitModel drops the others first.
    /// </summary>
    public DuelFishModel(DuelSelectFishInfo info)
        : this(LiveContent.GetFish(info.fishId)!, info.fishInChampionship, info.isForced) { }
}

/// <summary>Somebody has been found, and each of the two chooses a fish.</summary>
public sealed class DuelInitModel : IModel
{
    public DuelInitModel(SelectDuelFishMessage message)
        : this(message.fisheryId, message.opponentCard!, message.fish, message.timeForChoose) { }

    /// <summary>
    /// After a login there may be nothing to choose: the list is then empty and the time 0, so
    /// TimeToChoose is the current moment.
    /// </summary>
    public DuelInitModel(AfterLoginDuelStatusMessage message)
        : this(
            message.fisheryId,
            message.opponentCard!,
            message.fishToChooseInfo?.fish ?? [],
            message.fishToChooseInfo?.timeForChoose ?? 0
        ) { }

    DuelInitModel(string? fisheryId, CardPlayerInfo opponent, List<DuelSelectFishInfo> fish, int seconds)
    {
        FisheryModel = MatchContent.Water(fisheryId);
        Opponent = new(opponent);
        var known = MatchContent.Known(fish.Select(each => each.fishId ?? ""));
        Fish = [.. fish.Where(each => known.Contains(each.fishId ?? "")).Select(each => new DuelFishModel(each))];
        // Turned into a moment on the game clock once, so the model should be made when the
        // message arrives: 20 seconds told at 100 give 120.
        TimeToChoose = Timer.TimeFromStart + seconds;
    }

    public FisheryContentModel FisheryModel { get; }
    public PlayerCardModel Opponent { get; }
    public IReadOnlyList<DuelFishModel> Fish { get; }

    /// <summary>The player's, when the server has confirmed it.</summary>
    public FishContentModel? ChosenFish { get; private set; }

    /// <summary>On the game clock.</summary>
    public float TimeToChoose { get; }

    public void Update(FishContentModel chosen) => ChosenFish = chosen;
}

/// <summary>What the player would like to fight about; the server may see it otherwise.</summary>
public sealed class StartDuelModel
{
    public string? PreferredFisheryId { get; private set; }
    public string? PreferredRarityId { get; private set; }
    public List<string>? PreferredFishIds { get; private set; }
    public Action<DuelLockReason>? OnFailure { get; private set; }

    /// <summary>
    /// Changes and returns this same object, so one that is kept carries its earlier wishes into
    /// the next chain.
    /// </summary>
    public StartDuelModel WithPreferredFisheryId(string? id)
    {
        PreferredFisheryId = id;
        return this;
    }

    public StartDuelModel WithPreferredRarityId(string? id)
    {
        PreferredRarityId = id;
        return this;
    }

    public StartDuelModel WithPreferredFishIds(List<string>? ids)
    {
        PreferredFishIds = ids;
        return this;
    }

    public StartDuelModel WithOnFailure(Action<DuelLockReason>? onFailure)
    {
        OnFailure = onFailure;
        return this;
    }
}
