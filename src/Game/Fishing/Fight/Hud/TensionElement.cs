using Tarnhook.Fishing.Fight.Simulation;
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

    /// <summary>What a crack is, and what helps: the first one tells it.</summary>
    public required Node crackAdvice;

    [OfPlayer]
    const string Cracked = "fight.cracked";

    /// <summary>Seconds to read that beside a fight; the quick ones have done so with this many left.</summary>
    const float Reading = 6,
        Read = 3;

    /// <summary>How fast it is calm again after an answer, in a second.</summary>
    const float CalmPace = 4;

    float shownTension = .5f;

    /// <summary>From 1 on: float and good zone shine for a right answer, and the bar is shaken by a wrong one.</summary>
    float shine;
    float shaken;
    float reads;

    public override void OnModelUpdated()
    {
        tensionBar.Node.Active = Model.Status == MinigameStatus.FIGHTING;
        crackAdvice.Active = tensionBar.Node.Active && reads > 0;
        if (!tensionBar.Node.Active)
            return;
        // Whose fight ends before he has read it is told again.
        if (reads > Read && reads - Clock.Delta <= Read)
            Prefs.Set(Cracked, 1);
        reads -= Clock.Delta;
        var combo = Model.Combo;
        tensionBar.Zone = combo.ComboSize;
        tensionBar.Centre = combo.ComboMultiplierCenter.X;
        tensionBar.FailZones = combo.FailZone;
        tensionBar.Cracks = Model.Moment.TornThreads;
        shownTension += (combo.LineTensionOnScreen - shownTension) * (1 - MathF.Exp(-PointerPace * Clock.Delta));
        pointer.AnchoredPosition = pointer.AnchoredPosition with
        {
            X = tensionBar.Node.Size.X * Math.Clamp(shownTension, 0, 1),
        };
        var calm = MathF.Exp(-CalmPace * Clock.Delta);
        (shine, shaken) = (shine * calm, shaken > .01f ? shaken * calm : 0);
        pointer.Scale = new(1 + .4f * shine);
        tensionBar.Node.Euler = new(0, 0, 1.1f * shaken * MathF.Sin(Clock.Now * 55));
        ShowZone(combo);
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        oldModel?.MovesAnswered.Remove(OnAnswered);
        newModel.MovesAnswered.Add(OnAnswered);
        (shownTension, shine, shaken, reads) = (.5f, 0, 0, 0);
        base.OnModelChanged(oldModel, newModel);
    }

    void OnAnswered(MoveVerdict how)
    {
        if (how == MoveVerdict.Right)
            (shine, shaken) = (1, 0);
        else if (how is MoveVerdict.Wrong or MoveVerdict.Dropped)
            shaken = 1;
        if (reads <= 0 && Model.Moment.TornThreads > 0 && !Prefs.Has(Cracked))
            reads = Reading;
    }

    void ShowZone(ComboMinigameModel combo)
    {
        var light = comboLineTensionGradient.Node;
        light.Active = combo.ComboGradientFill > 0 || shine > .02f;
        if (!light.Active)
            return;
        var width = tensionBar.Node.Size.X;
        light.SetSize(width * combo.ComboSize, null);
        light.AnchoredPosition = light.AnchoredPosition with { X = width * combo.ComboMultiplierCenter.X };
        var pulse = combo.IsComboActive ? .8f + .2f * MathF.Sin(Clock.Now * 7) : .5f;
        comboLineTensionGradient.Alpha = Math.Max(shine, combo.ComboGradientFill * pulse);
    }
}
