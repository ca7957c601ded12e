using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fight;

/// <summary>The tension of the line against the zone where it is at its best.</summary>
public sealed class TensionElement : BaseUpdatableView<MinigameModel>
{
    /// <summary>How fast the pointer follows, in a second.</summary>
    const float PointerPace = 22;

    public required TensionBar tensionBar;
    public required Node pointer;

    /// <summary>Lights up the good zone while the line is in it.</summary>
    public required CanvasGroup comboLineTensionGradient;

    float shownTension = .5f;

    public override void OnModelUpdated()
    {
        tensionBar.Node.Active = Model.Status == MinigameStatus.FIGHTING;
        if (!tensionBar.Node.Active)
            return;
        var combo = Model.Combo;
        tensionBar.Zone = combo.ComboSize;
        tensionBar.Centre = combo.ComboMultiplierCenter.X;
        tensionBar.FailZones = combo.FailZone;
        shownTension += (combo.LineTensionOnScreen - shownTension) * (1 - MathF.Exp(-PointerPace * Clock.Delta));
        pointer.AnchoredPosition = pointer.AnchoredPosition with
        {
            X = tensionBar.Node.Size.X * Math.Clamp(shownTension, 0, 1),
        };
        ShowZone(combo);
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        shownTension = .5f;
        base.OnModelChanged(oldModel, newModel);
    }

    void ShowZone(ComboMinigameModel combo)
    {
        var light = comboLineTensionGradient.Node;
        light.Active = combo.ComboGradientFill > 0;
        if (!light.Active)
            return;
        var width = tensionBar.Node.Size.X;
        light.SetSize(width * combo.ComboSize, null);
        light.AnchoredPosition = light.AnchoredPosition with { X = width * combo.ComboMultiplierCenter.X };
        var pulse = combo.IsComboActive ? .8f + .2f * MathF.Sin(Clock.Now * 7) : .5f;
        comboLineTensionGradient.Alpha = combo.ComboGradientFill * pulse;
    }
}
