using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fight;

/// <summary>The tension of the line, and what keeping it well has brought so far.</summary>
public sealed class ComboElement : BaseUpdatableView<MinigameModel>
{
    public required TensionElement tension;
    public required Node comboPanel;
    public required Label comboMultiplier;

    /// <summary>What it adds to the points.</summary>
    public required Label comboText;
    public required RingBar comboMeterProgressBar;

    /// <summary>Beyond a full combo.</summary>
    public required RingBar comboMeterExtraProgressBar;

    /// <summary>On a full combo, when a skill has added to it.</summary>
    public required LoadableImage comboBonusSkill;

    int lastBefore;
    int shownPercent;
    int shownMultiplier;
    bool isMaxCombo;
    Sequence? grow;
    Sequence? full;

    public override void OnModelUpdated()
    {
        if (Model.Status != MinigameStatus.FIGHTING)
            lastBefore = Clock.Frame;
        // A frame after the bar: the strike brings much at once.
        comboPanel.Active = Clock.Frame > lastBefore + 1;
        if (!comboPanel.Active)
            return;
        var combo = Model.Combo;
        SetMultiplier(combo.ComboMultiplier);
        // The same number as on the card of the catch: what it adds to the points.
        var percent = (int)MathF.Round(combo.ComboProgressFraction * LiveContent.Settings.MostPointsForCombo);
        if (percent == shownPercent)
            return;
        shownPercent = percent;
        comboMeterProgressBar.Value = combo.ComboProgressFraction;
        ShowMaxCombo(combo.MaxComboFraction > 0 && combo.ComboProgressFraction >= combo.MaxComboFraction - .001f);
        comboText.Text = Phrasel.GetPhrasel(
            isMaxCombo ? "fight.combo.full" : "fight.combo.more",
            Phrasel.Values.PercentConverter.Convert(percent)
        );
        comboMeterExtraProgressBar.Node.Active = combo.ComboProgressFraction > 1;
        // Beyond a full combo each range has a colour of its own.
        comboMeterExtraProgressBar.Tint = combo.ComboColor;
        if (combo.ComboProgressFraction > 1 && combo.MaxComboFraction > 1)
            comboMeterExtraProgressBar.Value = (combo.ComboProgressFraction - 1) / (combo.MaxComboFraction - 1);
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        (shownPercent, shownMultiplier) = (-1, -1);
        tension.Setup(newModel);
        comboBonusSkill.Setup(newModel.Combo.ComboBonusSkill?.Icon?.ToDefaultEntry());
        isMaxCombo = true;
        ShowMaxCombo(false);
        base.OnModelChanged(oldModel, newModel);
    }

    void ShowMaxCombo(bool isFull)
    {
        if (isFull == isMaxCombo)
            return;
        isMaxCombo = isFull;
        comboText.Tint = isFull ? Skin.Sun : Colour.White;
        comboBonusSkill.Node.Active = isFull && Model.Combo.ComboBonusSkill is not null;
        if (!isFull)
            return;
        full ??= comboPanel.Sequence(Step.Punch(comboPanel, .18f, .5f));
        full.Play();
    }

    void SetMultiplier(int value)
    {
        if (value == shownMultiplier)
            return;
        var grown = value > shownMultiplier && shownMultiplier >= 0;
        shownMultiplier = value;
        comboMultiplier.Text = Phrasel.Values.MultiplicationSignConverter.Convert(Math.Max(1, value));
        comboMultiplier.Tint = value > 0 ? Colour.White : Colour.White with { A = .45f };
        if (!grown)
            return;
        grow ??= comboMultiplier.Sequence(Step.Punch(comboMultiplier, .4f, .35f));
        grow.Play();
    }
}
