using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

/// <summary>How long a rod is still stronger, and how much.</summary>
public sealed class SuperchargedRodModel : UpdatableModel
{
    readonly TimerTask superchargeEndedTimer;

    public SuperchargedRodModel(SuperchargedRod told, Action onEndTimeReached)
    {
        InstanceId = told.instanceId;
        DreamFishingChanceBonus = told.dreamFishingChanceBonus;
        EndTime = TimeModel.FromSecondsFromNow(told.timeToEndTimer);
        Duration = told.timerDuration;
        VariantId = told.variantId ?? "";
        superchargeEndedTimer = TimerTask.CreateAndSchedule(
            onEndTimeReached,
            told.timeToEndTimer,
            "SuperchargeEndedTimer",
            this
        );
    }

    public ulong InstanceId { get; }

    /// <summary>A share: how many fish outgrow themselves.</summary>
    public float DreamFishingChanceBonus { get; }
    public TimeModel EndTime { get; }

    /// <summary>All of it, in seconds.</summary>
    public float Duration { get; }
    public string VariantId { get; }

    /// <summary>None for one that the design has dropped since: the charge runs on.</summary>
    public RodSuperchargeVariantContentModel? Variant => LiveContent.GetSuperchargeVariant(VariantId, canBeNull: true);

    public override void Dispose()
    {
        base.Dispose();
        superchargeEndedTimer.Dispose();
    }
}
