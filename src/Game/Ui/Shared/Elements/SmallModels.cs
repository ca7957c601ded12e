using Tarnhook.Protocol;

namespace Tarnhook.Ui.Shared;

/// <summary>The way to the boats; it changes with what else is on.</summary>
public sealed class BoatButtonModel : UpdatableModel
{
    public BoatButtonModel(IUpdatableModel bonanzaEventAvailabilityModel, bool showButton, string? infoPopupId)
    {
        (BonanzaEventAvailabilityModel, ShowButton, InfoPopupId) = (
            bonanzaEventAvailabilityModel,
            showButton,
            infoPopupId
        );
        bonanzaEventAvailabilityModel.Register(NotifyChanged);
    }

    public IUpdatableModel BonanzaEventAvailabilityModel { get; }
    public bool ShowButton { get; }
    public string? InfoPopupId { get; }
    public bool HasInfoPopup => !string.IsNullOrEmpty(InfoPopupId);
}

/// <summary>What the first pack of pearls brings on top, perhaps only for a while.</summary>
public sealed class PearlPackFirstPurchaseBonusStatus(PearlPackFirstPurchaseBonus bonus)
{
    public int Amount { get; } = bonus.amount;
    public TimeModel? Duration { get; } = bonus.durationSpecified ? TimeModel.FromSecondsFromNow(bonus.duration) : null;
    public bool HasDuration => Duration is not null;
    public bool IsNotExpired => Duration is not { IsFinished: true };
}
