using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fight;

/// <summary>The combo where there is no room for more than a bar.</summary>
public sealed class HorizontalComboElement : BaseUpdatableView<MinigameModel>
{
    public required Bar comboMeterProgressBar;

    public override void OnModelUpdated() => comboMeterProgressBar.Value = Model.Combo.ComboProgressFraction;
}
