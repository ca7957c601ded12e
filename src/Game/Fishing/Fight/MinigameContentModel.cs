using Tarnhook.Content;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fight;

/// <summary>What the player steers the reel with.</summary>
public enum ReelTensionPanelType
{
    Linear = 0,
    Button = 1,
    Empty = 2,
}

/// <summary>How one kind of fight feels.</summary>
public sealed class MinigameContentModel
{
    readonly List<string> congratulationTexts;
    readonly Dictionary<FishRarity, float> pendulumButtonSpeeds;

    public MinigameContentModel(MinigameProto proto)
    {
        Id = proto.id;
        ReelType = proto.reelType switch
        {
            ReelTypeEnumProto.LINEAR => ReelTensionPanelType.Linear,
            ReelTypeEnumProto.BUTTON => ReelTensionPanelType.Button,
            var other => throw new ArgumentException($"Wrong reel type {other}"),
        };
        TimeToCatch = new(proto.timeToCatch ?? throw Missing("time to the bite"));
        MinigameCombo = new(proto.minigameCombo ?? throw Missing("combo"));
        congratulationTexts = [.. proto.minigameCongratulationTexts];
        if (congratulationTexts.Count == 0)
            throw Missing("congratulation");
        pendulumButtonSpeeds = proto.pendulumButtonSpeed.ToDictionarySafe(
            s => Enum.Parse<FishRarity>(s.rank),
            s => s.speed
        );
        IdleDpsFactor = proto.idleDpsFactor is { } factor ? new(factor) : null;

        FishBiteLineTensionChange = proto.fishBiteLineTensionChange;
        FishBiteLineTension = proto.fishBiteLineTension;
        WaitForActionMaxTime = proto.waitMaxTime;
        MinigameDifficulty = proto.minigameDifficulty;
        Inertia = proto.inertia;
        MinTimeToTakeDamage = proto.minigameMinTimeToTakeDamage;
        MaxTimeToTakeDamage = proto.minigameMaxTimeToTakeDamage;
        MinigameWarningWidth = proto.minigameWarningWidth;
        ReelTensionImpact = proto.reelTensionImpact;
        MaxFightingFishSpeed = proto.maxFightingSpeed;
        PullInLineTension = proto.pullInLineTension;
        PullInLineTensionChange = proto.pullInLineChange;
        PullInReelTension = proto.pullInReelTension;
        PullInReelTensionChange = proto.pullInReelChange;
        MaxPullInFishSpeed = proto.maxPullInSpeed;
        PendulumMaxCombo = proto.pendulumMaxCombo;
        PendulumZeroCombo = proto.pendulumZeroCombo;
        RodInertia = proto.rodInertia;
        FishingButtonHookText = proto.fishingButtonHookText;
        FishingButtonReelText = proto.fishingButtonReelText;

        ContentLookupException Missing(string what) => new($"Minigame {proto.id} has no {what}");
    }

    public string Id { get; }
    public ReelTensionPanelType ReelType { get; private set; }
    public float FishBiteLineTensionChange { get; }
    public float FishBiteLineTension { get; }
    public MinMaxModel TimeToCatch { get; private set; }

    /// <summary>Seconds to strike; -1 for as long as it takes.</summary>
    public float WaitForActionMaxTime { get; private set; }
    public MinigameComboContentModel MinigameCombo { get; }
    public float MinigameDifficulty { get; }
    public float Inertia { get; }
    public float MinTimeToTakeDamage { get; }
    public float MaxTimeToTakeDamage { get; }
    public float MinigameWarningWidth { get; }
    public float ReelTensionImpact { get; }
    public float MaxFightingFishSpeed { get; private set; }
    public float PullInLineTension { get; }
    public float PullInLineTensionChange { get; }
    public float PullInReelTension { get; }
    public float PullInReelTensionChange { get; }
    public float MaxPullInFishSpeed { get; }
    public float PendulumMaxCombo { get; }
    public float PendulumZeroCombo { get; }
    public MinMaxModel? IdleDpsFactor { get; }
    public float RodInertia { get; private set; }
    public bool UseFovProgression { get; private set; } = true;
    public bool UseScreenRectTargeting { get; private set; } = true;
    public string FishingButtonHookText { get; }
    public string FishingButtonReelText { get; }

    public string RandomCongratulationText => congratulationTexts[Random.Shared.Next(congratulationTexts.Count)];

    /// <summary>The same fight with the control that the player is used to.</summary>
    public MinigameContentModel With(ReelTensionPanelType control)
    {
        var own = (MinigameContentModel)MemberwiseClone();
        own.ReelType = control;
        return own;
    }

    /// <summary>The same fight, with what is set for those of arena and monsters.</summary>
    public MinigameContentModel With(FishingParameters parameters)
    {
        var own = (MinigameContentModel)MemberwiseClone();
        var wait = parameters.delayAfterThrowRod;
        own.TimeToCatch = new(wait, wait + TimeToCatch.Max - TimeToCatch.Min);
        own.WaitForActionMaxTime = parameters.waitForCatchDelay;
        own.RodInertia = parameters.rodInertia;
        own.MaxFightingFishSpeed = parameters.fishMaxSpeed;
        own.UseFovProgression = parameters.useFovProgression;
        own.UseScreenRectTargeting = parameters.useScreenRectTargeting;
        return own;
    }

    public float GetPendulumButtonSpeed(FishRarity rarity) => pendulumButtonSpeeds.GetValueOrDefault(rarity);

    /// <summary>The same for the simulation.</summary>
    public FightTuning ToTuning() =>
        new()
        {
            TimeToCatchMin = TimeToCatch.Min,
            TimeToCatchMax = TimeToCatch.Max,
            WaitForActionMaxTime = WaitForActionMaxTime,
            FishBiteLineTension = FishBiteLineTension,
            FishBiteLineTensionChange = FishBiteLineTensionChange,
            MinigameDifficulty = MinigameDifficulty,
            ReelTensionImpact = ReelTensionImpact,
            Inertia = Inertia,
            MinigameWarningWidth = MinigameWarningWidth,
            MinTimeToTakeDamage = MinTimeToTakeDamage,
            MaxTimeToTakeDamage = MaxTimeToTakeDamage,
            MaxFightingFishSpeed = MaxFightingFishSpeed,
            PullInLineTension = PullInLineTension,
            PullInLineTensionChange = PullInLineTensionChange,
            PullInReelTension = PullInReelTension,
            PullInReelTensionChange = PullInReelTensionChange,
            MaxPullInFishSpeed = MaxPullInFishSpeed,
            Combo = MinigameCombo.ToTuning(),
        };
}
