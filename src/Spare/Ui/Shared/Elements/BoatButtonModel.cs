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
