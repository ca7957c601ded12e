using Tarnhook.Content;
using Tarnhook.Fishing.Fight;
using Tarnhook.Protocol;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Features.Arena;

/// <summary>The server's word on a fight.</summary>
public enum ArenaMinigameResult
{
    None = 0,
    Success = 1,
    Fail = 2,
}

/// <summary>What the server has decided about the fight that is under way.</summary>
public sealed class ArenaMinigameMainModel : UpdatableModel
{
    public ArenaMinigameResult MinigameStatus { get; private set; }
    public string FishId { get; private set; } = "";
    public ArenaFishModelContentModel FishContentModel => LiveContent.GetArenaFishModel(FishId);

    /// <summary>What the fish has left from earlier fights, from 0 to 1.</summary>
    public float CurrentFishHpPercentage { get; private set; } = 1;
    public int CurrentHp { get; private set; }
    public float MaxHp => CurrentFishHpPercentage > 0 ? CurrentHp / CurrentFishHpPercentage : CurrentHp;

    /// <summary>Chosen from those that the sonar has shown; none for whatever bites.</summary>
    public ArenaSonarFishModel? PickedFish { get; set; }

    /// <summary>The rules of this fight.</summary>
    public ArenaFightTerms? Terms { get; private set; }

    public void Update(ArenaStartFishingReply reply)
    {
        MinigameStatus = ArenaMinigameResult.None;
        FishId = reply.fishId;
        (CurrentHp, CurrentFishHpPercentage) = (reply.currentHp, (float)reply.hpPercentage);
        Terms = new()
        {
            Aggression = FishAggressionContentModel.ChartOf(reply.aggressionPoints),
            FishHp = reply.currentHp,
            MaxHp = MaxHp,
            Damage = reply.dps,
            FirstStrikeDamage = reply.initialDmg,
            Duration = reply.minigameLengthMillis / 1000f,
            StrikeDamage = reply.critStrikeDmg,
            StrikeMultipliers = reply.critCharges.ConvertAll(charge => (float)charge.critMultiplier),
            StrikeChargeRate = LiveContent.ArenaGlobalSettings.CriticalStrikeChargeRate,
        };
        NotifyChanged();
    }

    public void Update(ArenaFinishFishingReply reply)
    {
        MinigameStatus = ToFinishEnum(reply.status);
        if (MinigameStatus != ArenaMinigameResult.None && reply.caughtFish is { fishId: { } id })
            FishId = id;
        NotifyChanged();
    }

    static ArenaMinigameResult ToFinishEnum(ArenaFinishFishingReply.Status status) =>
        status switch
        {
            ArenaFinishFishingReply.Status.SUCCESS => ArenaMinigameResult.Success,
            ArenaFinishFishingReply.Status.ARENA_TIME_HAS_ENDED or ArenaFinishFishingReply.Status.ARENA_LOCKED =>
                ArenaMinigameResult.None,
            _ => ArenaMinigameResult.Fail,
        };
}
