using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fight;

/// <summary>The tension of the line, and what keeping it well has brought so far.</summary>
public sealed class ComboElement : BaseUpdatableView<MinigameModel>
{
    const float ColourTime = .4f;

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
    Colour colour;
    Colour colourBefore;
    float colourTime;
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
        ShowColour(combo.ComboColor);
        // The same number as on the card of the catch: what it adds to the points.
        var percent = (int)MathF.Round(combo.ComboProgressFraction * LiveContent.Settings.MostPointsForCombo);
        if (percent == shownPercent)
            return;
        shownPercent = percent;
        comboMeterProgressBar.Value = combo.ComboProgressFraction;
        ShowMaxCombo(combo.IsFull);
        comboText.Text = Phrasel.GetPhrasel(
            isMaxCombo ? "fight.combo.full" : "fight.combo.more",
            Phrasel.Values.PercentConverter.Convert(percent)
        );
        comboMeterExtraProgressBar.Node.Active = combo.ComboProgressFraction > 1;
        if (combo.ComboProgressFraction > 1 && combo.MaxComboFraction > 1)
            comboMeterExtraProgressBar.Value = (combo.ComboProgressFraction - 1) / (combo.MaxComboFraction - 1);
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        (shownPercent, shownMultiplier) = (-1, -1);
        tension.Setup(newModel);
        (colour, colourBefore) = (newModel.Combo.ComboColor, newModel.Combo.ComboColor);
        comboBonusSkill.Setup(WhyFull(newModel.Combo)?.ToDefaultEntry());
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
        comboBonusSkill.Node.Active = isFull && WhyFull(Model.Combo) is not null;
        if (!isFull)
            return;
        full ??= comboPanel.Sequence(Step.Punch(comboPanel, .18f, .5f));
        full.Play();
    }

    /// <summary>The skill that has the combo full at once, or else begin with a part of it.</summary>
    static AssetBundleEntryModel? WhyFull(ComboMinigameModel combo) =>
        combo.ForceMaxCombo
            ? LiveContent.SkillTreeSettings.GetIconForSkillType(SkillType.MaxComboChance)
            : combo.ComboBonusSkill?.Icon;

    /// <summary>Beyond a full combo each range has a colour of its own, which grows out of the one before.</summary>
    void ShowColour(Colour now)
    {
        if (now != colour)
            (colourBefore, colour, colourTime) = (colour, now, 0);
        colourTime += Clock.Delta;
        comboMeterExtraProgressBar.Tint = Colour.Mix(colourBefore, colour, Math.Min(1, colourTime / ColourTime));
    }

    void SetMultiplier(int value)
    {
        if (value == shownMultiplier)
            return;
        var grown = value > shownMultiplier && shownMultiplier >= 0;
        shownMultiplier = value;
        comboMultiplier.Text = value < 1 ? "" : Phrasel.Values.MultiplicationSignConverter.Convert(value);
        if (!grown)
            return;
        grow ??= comboMultiplier.Sequence(Step.Punch(comboMultiplier, .4f, .35f));
        grow.Play();
    }
}
