using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Arena;

/// <summary>One of the fish that the sonar has shown.</summary>
/// <param name="InstanceId">Which of them.</param>
/// <param name="CurrentHp">What it has left of its strength, from 0 to 1.</param>
public sealed record ArenaSonarFishModel(
    string Id,
    int InstanceId,
    float CurrentHp,
    ArenaFishPreviewModel FishPreviewModel
) : IModel;

/// <summary>Shows for a price who is there, and lets the player choose one for a while.</summary>
public sealed class ArenaSonarModel : UpdatableModel
{
    public TimeModel TimeToPickFish { get; private set; } = TimeModel.FromSecondsFromNow(0);

    /// <summary>Until it can be used again.</summary>
    public TimeModel SonarCooldown { get; private set; } = TimeModel.FromSecondsFromNow(0);
    public IReadOnlyList<ArenaSonarFishModel> FishList { get; private set; } = [];

    /// <summary>The player looks before he casts.</summary>
    public UpdatableModel<bool> IsSonarToggled { get; } = new(false);

    /// <summary>Fish have been shown, and none has been chosen yet.</summary>
    public bool IsDuringSonar { get; private set; }

    public void Update(ArenaSonarUseReply reply, ArenaModel arena)
    {
        var settings = LiveContent.ArenaGlobalSettings;
        TimeToPickFish = TimeModel.FromSecondsFromNow(settings.SonarSelectFishTimeLimit);
        SonarCooldown = TimeModel.FromSecondsFromNow(settings.SonarCooldownMs / 1000f);
        // One that is not in the list of the arena could not be shown.
        FishList =
        [
            .. from choice in reply.fishChoices
            let fish = arena.Find(choice.fishId)
            where fish is not null
            select new ArenaSonarFishModel(fish.Id, choice.instanceId, (float)choice.hpPercentage, fish),
        ];
        IsDuringSonar = FishList.Count > 0;
        NotifyChanged();
    }

    public void TurnOff()
    {
        if (!IsDuringSonar)
            return;
        IsDuringSonar = false;
        NotifyChanged();
    }

    public void ToggleSonar() => IsSonarToggled.Value = !IsSonarToggled.Value;
}
