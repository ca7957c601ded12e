using Tarnhook.Content;
using Tarnhook.Features.Buffs;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Fishing.Fight;

/// <summary>A fight as everybody sees it: what is on the hook, how it stands, how it ended.</summary>
/// <remarks>The rules live in the simulation; this follows it, and tells its listeners once a frame.</remarks>
public sealed class MinigameModel : UpdatableModel
{
    const string TAG = "Minigame";

    readonly List<MinigameFishModel> otherFish = [];

    public MinigameModel(
        MinigameContentModel content,
        MinigameInitModel init,
        bool releaseActive = true,
        bool effectPanelActive = true
    )
    {
        Content = content;
        (Type, StartPrice, Fishery, InstantCatch) = (init.Type, init.StartPrice, init.Fishery, init.InstantCatch);
        (Contest, EntranceTextId) = (init.Contest, init.EntranceTextId);
        (ReleaseActive, EffectPanelActive) = (releaseActive, effectPanelActive);
        var equipment = init.Fishery.Player.Equipment;
        EquippedLure = equipment.LureModel;
        LineBuffModel = equipment.BuffModels.FirstOrDefault(buff => buff.Type == BuffType.FISHING_LINE);
        Fishing = new(content);
        Combo = new(content.MinigameCombo);
        FishDamage = new();
        MainFish = new(this);
        foreach (var part in (UpdatableModel[])[Fishing, Combo, FishDamage, MainFish])
            part.Register(NotifyChanged);
    }

    public OrderedDelegate OnFishingStarted { get; } = new();
    public OrderedDelegate<MinigameStatus> StatusChanged { get; } = new();

    /// <summary>The server has answered; who comes later hears it at once.</summary>
    public OrderedDelegate OnFinishedFishing { get; } = new OrderedDelegate().WithMode(OrderedDelegateMode.SavedState);
    public OrderedDelegate OnFishingSuccess { get; } = new();

    /// <summary>A strike that had gathered its strength, with its damage.</summary>
    public OrderedDelegate<float> CriticalStrikes { get; } = new();

    /// <summary>How the hand has answered a move of the fish.</summary>
    public OrderedDelegate<MoveVerdict> MovesAnswered { get; } = new();

    public MinigameContentModel Content { get; }
    public MinigameType Type { get; private set; }
    public SinglePriceContentModel? StartPrice { get; }
    public FisheryModel Fishery { get; }

    /// <summary>None for free fishing.</summary>
    public IFightContest? Contest { get; }
    public bool IsPvP => Contest is { IsPvP: true };

    /// <summary>Those that do something here.</summary>
    public IEnumerable<BuffModel> HelpersAlong =>
        Fishery.Player.Equipment.BuffModels.Where(buff => buff.AvailableInDuel || !IsPvP);
    public bool CanCastAgain =>
        Contest?.CanCastAgain ?? EquippedLure is not { Limit.UsabilityDisabledBecauseOfUseAmountLimit: true };
    public string? EntranceTextId { get; }
    public InstantCatchModel InstantCatch { get; }
    public LureModel? EquippedLure { get; }
    public BuffModel? LineBuffModel { get; }
    public bool ReleaseActive { get; }
    public bool EffectPanelActive { get; }

    public MinigameFishingModel Fishing { get; }
    public ComboMinigameModel Combo { get; }
    public FishDamageMinigameModel FishDamage { get; }
    public MinigameFishModel MainFish { get; }

    public IReadOnlyList<MinigameFishModel> OtherFish => otherFish;
    public IReadOnlyList<MinigameFishModel> AllFish => [MainFish, .. otherFish];
    public SonarMinigamePanelModel? SonarMinigamePanelModel { get; set; }
    public MinigameUseEffectPanelModel? EffectPanelModel { get; set; }

    /// <summary>Everything that can be seen of it now; the parts above show it under their own names.</summary>
    public FightFrame Moment { get; private set; }
    public MinigameStatus Status { get; private set; }
    public MinigameStatus PreviousStatus { get; private set; }
    public float TimeInStatus { get; private set; }

    /// <summary>Seconds from the strike to the end of the fight, once that has come.</summary>
    public float FoughtFor { get; private set; }
    public bool IsMinigameActive => Status != MinigameStatus.UNDEFINED;
    public bool IsMinigameRunning =>
        Status
            is not (
                MinigameStatus.UNDEFINED
                or MinigameStatus.FINISHED
                or MinigameStatus.END
                or MinigameStatus.CANCELED
            );
    public bool FishingStarted { get; private set; }
    public MinigameResult MinigameResult { get; private set; }
    public bool IsSuccess => MinigameResult == MinigameResult.SUCCESS;

    /// <summary>For the player, and what helps against it. The server may have refused what the client took for a catch.</summary>
    public string WhyLost =>
        (MinigameResult, Content.ReelType) switch
        {
            _ when Moment.IsTorn && !IsCaught => Phrasel.GetPhrasel("fight.lost.torn"),
            (MinigameResult.FAILURE_FAILED_TO_HOOK_UP, ReelTensionPanelType.Linear) => Phrasel.GetPhrasel(
                "fight.lost.slider.late"
            ),
            (MinigameResult.FAILURE_LINE_TENSION_TOO_LOW, ReelTensionPanelType.Linear) => Phrasel.GetPhrasel(
                "fight.lost.slider.slack"
            ),
            (MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH, ReelTensionPanelType.Linear) => Phrasel.GetPhrasel(
                "fight.lost.slider.tight"
            ),
            (MinigameResult.FAILURE_LINE_TENSION_TOO_LOW, _) when endedPulling => Phrasel.GetPhrasel(
                "fight.lost.slack.late"
            ),
            (MinigameResult.FAILURE_LINE_TENSION_TOO_HIGH, _) when !endedPulling => Phrasel.GetPhrasel(
                "fight.lost.tight.late"
            ),
            _ => Phrasel.GetPhrasel(
                $"fight.lost.{(MinigameResult is MinigameResult.SUCCESS or MinigameResult.CANCELED or MinigameResult.NONE ? MinigameResult.FAILURE : MinigameResult)}"
            ),
        };

    /// <summary>He did the right thing already when the line gave way: he needn't be told what that is.</summary>
    bool endedPulling;

    /// <summary>The server has called it a catch.</summary>
    public bool IsCaught { get; private set; }

    /// <summary>What the server gave for it; none until it has answered, or where a kind of fight has an outcome of its own.</summary>
    public IMinigameFinishedModel? FinishedModel { get; private set; }

    public bool IsWarningTutorial { get; private set; }

    /// <summary>Of the fish as it hangs there: between the least and the greatest of its species.</summary>
    public float FishSizeOnScreen { get; private set; } = 0.5f;
    public double PowerScoreComboBonus { get; private set; }
    public bool DreamFishingTriggered => AllFish.Any(fish => fish.DreamFishing.Triggered);

    /// <summary>Far larger than what usually takes the lure: its shadow tells of it, and it can well be lost.</summary>
    public bool IsGiant { get; private set; }

    /// <summary>
    /// Also by what its like can weigh, or by what the player has caught: a poor lure's giant may be a middling fish.
    /// </summary>
    public bool IsGiantCatch => IsGiant && (MainFish.IsLarge || MainFish.Weight > MainFish.WeightToBeat);

    public bool IsLegendary => MainFish.Fish is { Rarity: FishRarity.LEGENDARY };

    /// <summary>A bait has brought it in a colour of its own.</summary>
    public FishVariantContentModel? Colour => MainFish.Fish?.GetVariant(MainFish.FishVariantId);
    public bool IsGolden => IsCaught && Colour is not null;

    /// <summary>The one that was still missing: with it the player knows all species of its water.</summary>
    public MinigameFishModel? LastOfWater =>
        IsCaught ? AllFish.FirstOrDefault(fish => fish.FishBadges.Contains(FishBadge.NEW_FISH) && IsLast(fish)) : null;

    /// <summary>A catch to remember: the first of its kind, a record, a legend, a giant, a boss or a golden one.</summary>
    public bool IsGreatCatch =>
        IsCaught
        && (
            IsGolden
            || LastOfWater is not null
            || IsGiantCatch
            || IsLegendary
            || IsBossFish
            || MainFish.FishBadges.Exists(badge => badge != FishBadge.NONE)
        );

    /// <summary>The server may not have told yet that it counts.</summary>
    bool IsLast(MinigameFishModel caught) =>
        Game.Instance.FisheryManager.GetFishery(caught.Fish?.Fishery?.Id) is { } water
        && water.ContentItem.Fish.Contains(caught.Fish)
        && water.ContentItem.Fish.All(species =>
            water.CaughtFish.Contains(species.Id) || AllFish.Any(fish => fish.Fish == species)
        );

    public bool IsBossFish => MainFish.Fish is { IsBoss: true };
    public bool IsCompetition => AllFish.Any(fish => fish.IsCompetition);

    /// <summary>It has bitten, or the player has paid for it, or has seen what comes.</summary>
    public bool WouldBeMissed =>
        Status is MinigameStatus.WAIT_FOR_ACTION or MinigameStatus.FIGHTING
        || Type == MinigameType.RESTART && StartPrice is not null
        || DreamFishingTriggered
        || AllFish.Any(fish =>
            fish.SonarModel is { IsActive: true, Result: SonarResultType.BETTER or SonarResultType.PARTIALLY_BETTER }
        );
    public bool IsPaused { get; private set; }

    /// <summary>When the player has last pressed, also where nothing was to be pressed any more.</summary>
    public float PressedAt { get; internal set; }

    /// <summary>None where the same window hears the hand from the cast on.</summary>
    /// <inheritdoc cref="FishingManager.HandOverLine"/>
    public bool? IsHeldSinceCast { get; internal set; }

    public void Pause() => IsPaused = true;

    public void Resume() => IsPaused = false;

    public void OnDreamFishingBannerAnimationFinished() => InstantCatch.OnDreamFishingAnimationFinished();

    /// <summary>The finished model as the kind that the caller knows, or none.</summary>
    public T? GetFinishedModel<T>()
        where T : class, IMinigameFinishedModel
    {
        if (FinishedModel is not T)
            Log.Error("Minigame Finished model type mismatch", TAG);
        return FinishedModel as T;
    }

    /// <summary>There is a fish on the line: the fight can begin. For kinds of fights with messages of their own.</summary>
    public void StartFishing(FightTerms terms, FishInitModel fish)
    {
        MainFish.Update(fish);
        Take(terms);
        IsGiant |= fish.IsGiant;
        if (fish.SizeOnScreen is { } size)
            FishSizeOnScreen = size;
        StartFishing();
    }

    void Take(FightTerms terms)
    {
        Fishing.Update(terms);
        Combo.Initialize(terms);
        FishDamage.Update(terms);
        IsWarningTutorial = terms.IsWarningTutorial;
        IsGiant = MainFish.Fish is { } kind && GiantFish.Is(terms.FishHp, kind.Hp);
        if (MainFish.Fish is { } species)
            UpdateFishSizeOnScreen(
                species.MinFishSizeOnScreen,
                species.MaxFishSizeOnScreen,
                species.MinFishWeight,
                species.MaxFishWeight,
                MainFish.Weight
            );
    }

    /// <summary>The server has put fish on the line.</summary>
    internal void DefaultMinigameStartFishing(StartFishingReply reply, FightTerms terms, BackpackModel? backpack)
    {
        var mode = reply.minigameMode.ToContentModel();
        MainFish.Update(reply.mainFish!, backpack, mode);
        Take(terms);
        foreach (var fish in otherFish)
            fish.SonarModel.Dispose();
        otherFish.Clear();
        foreach (var info in reply.otherFishes)
        {
            var fish = new MinigameFishModel(this);
            fish.Update(info, backpack, mode);
            otherFish.Add(fish);
        }
        InstantCatch.Update(reply.instantCatchGained, reply.instantCatchBlocked, DreamFishingTriggered);
        PowerScoreComboBonus = reply.powerScoreComboBonus;
        EffectPanelModel?.UpdatePowerScoreComboBonus(PowerScoreComboBonus);
        EffectPanelModel?.IsMinigameCompetition = IsCompetition;
        NotifyChanged();
    }

    internal void StartFishing()
    {
        FishingStarted = true;
        OnFishingStarted.Invoke();
        NotifyChanged();
    }

    public void UpdateFishSizeOnScreen(float sizeMin, float sizeMax, float weightMin, float weightMax, float weight)
    {
        var share = weightMax > weightMin ? Math.Clamp((weight - weightMin) / (weightMax - weightMin), 0, 1) : 1;
        FishSizeOnScreen = sizeMin + (sizeMax - sizeMin) * share;
        NotifyChanged();
    }

    internal void SetStatus(MinigameStatus status, bool force = false)
    {
        if (status == Status && !force)
            return;
        Log.Info($"Update minigame status: {status}", TAG);
        if (Status == MinigameStatus.FIGHTING)
            FoughtFor = TimeInStatus;
        (PreviousStatus, Status, TimeInStatus) = (Status, status, 0);
        StatusChanged.Invoke(status);
        InstantCatch.NotifyMinigameStatusChanged(status);
        NotifyChanged();
    }

    /// <summary>The first result stands.</summary>
    internal void SetResult(MinigameResult result)
    {
        if (MinigameResult != MinigameResult.NONE)
        {
            Log.Warning(
                $"Minigame already finished. Current result: {MinigameResult}, new result: {result}",
                "MINIGAME"
            );
            return;
        }
        (MinigameResult, endedPulling) = (result, Moment.TargetReelTension > 0);
        NotifyChanged();
    }

    /// <summary>The server's word on the end: a catch exactly when it says so.</summary>
    public void FinishFishing(bool isCaught, IMinigameFinishedModel? finished = null)
    {
        (IsCaught, FinishedModel) = (isCaught, finished);
        NotifyChanged();
        if (isCaught)
            OnFishingSuccess.Invoke();
        OnFinishedFishing.Invoke();
    }

    /// <param name="paysForMoreFish">His subscription has more of a day's fish paid in full.</param>
    internal void FinishFishing(FinishFishingReply reply, bool paysForMoreFish)
    {
        if (reply.successInfo is { mainFish: { } caught } success)
        {
            MainFish.Update(caught);
            foreach (var (fish, info) in otherFish.Zip(success.otherFishes))
                fish.Update(info);
        }
        FinishFishing(
            reply.successInfo is not null,
            DefaultFishingMinigameFinishedModel.Create(reply, paysForMoreFish)
        );
    }

    /// <summary>Another fish within the same fight.</summary>
    internal void OnNextFishing()
    {
        Type = MinigameType.NORMAL;
        foreach (var fish in AllFish)
            fish.ClearFishModelLoaded();
    }

    /// <summary>Takes over a moment of the simulation, silently.</summary>
    internal void Show(in FightFrame frame)
    {
        Moment = frame;
        Fishing.Show(frame);
        Combo.Show(frame);
        FishDamage.Show(frame);
        if (frame.Status == Status)
            TimeInStatus = frame.TimeInStatus;
    }

    /// <summary>Once a frame: everything that shows the fight redraws.</summary>
    internal void Updated() => Combo.NotifyChanged();

    internal void Destroy()
    {
        InstantCatch.Reset();
        foreach (var fish in AllFish)
            fish.SonarModel.Dispose();
        OnFinishedFishing.Destroy();
    }
}
