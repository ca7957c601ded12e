using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Gear;

namespace Tarnhook.Fishing.Fight;

/// <summary>How well the player holds the line, and what it earns him.</summary>
public sealed class ComboMinigameModel(MinigameComboContentModel content) : UpdatableModel
{
    FightFrame frame = new() { LineTension = 0.5f, ComboCenter = content.MultiplierCenter };

    public ComboMeterRangeContentModel DefaultComboMeterRange { get; } = ComboMeterRangeContentModel.Default(content);
    public ComboMeterConfigurationContentModel? ComboMeterConfiguration { get; } =
        LiveContent.FindComboMeterConfiguration(content.ComboMeterConfigurationId);
    public ComboGratificationMessagesContentModel GratificationMessages => content.GratificationMessages;
    public IdlePendulumComboGratificationContentModel? PendulumComboNotification =>
        content.GetPendulumGratificationForCombo(ResultCombo);

    /// <summary>The combo is full from the start.</summary>
    public bool ForceMaxCombo { get; private set; }

    /// <summary>1 for a combo that ends when it is full.</summary>
    public float MaxComboFraction { get; private set; } = 1;

    /// <summary>The skill of this water that adds to a combo, if the player has learnt it.</summary>
    public SkillModel? ComboBonusSkill { get; internal set; }

    public int RecordCombo => frame.RecordCombo;
    public int ComboMultiplier => frame.ComboMultiplier;

    /// <summary>The combo grows while <see cref="LineTensionMagnitude"/> is no more than this.</summary>
    public float ComboSize => frame.ComboSize;

    /// <summary>The ends of the bar that strain the line, low and high, as shares of it.</summary>
    public Vector2 FailZone => frame.FailZones;
    public Vector2 ComboMultiplierCenter => new(frame.ComboCenter);
    public bool IsComboActive => frame.IsComboActive;
    public float ComboGradientFill => frame.ComboGradientFill;
    public Colour ComboColor => new(frame.ComboColor.X, frame.ComboColor.Y, frame.ComboColor.Z, frame.ComboColor.W);
    public float ComboProgressFraction => frame.ComboProgressFraction;

    /// <summary>More than this no hand can earn.</summary>
    public bool IsFull => MaxComboFraction > 0 && ComboProgressFraction >= MaxComboFraction - .001f;
    public float ComboProgressPercent => ComboProgressFraction * 100;
    public float ResultCombo => Math.Max(0, ComboProgressFraction);

    /// <summary>Across the tension bar: 0.5 is its middle.</summary>
    public Vector2 LineTension => new(frame.LineTension, 0.5f);
    public float LineTensionOnScreen => frame.TensionOnScreen;

    /// <summary>Distance from the best tension: 0 there, 1 where the line begins to break.</summary>
    public float LineTensionMagnitude => frame.LineTensionMagnitude;

    internal void Initialize(FightTerms terms) =>
        (ForceMaxCombo, MaxComboFraction) = (terms.ForceMaxCombo, terms.MaxComboFraction);

    internal void Show(in FightFrame now) => frame = now;
}
