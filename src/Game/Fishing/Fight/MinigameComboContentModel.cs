using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fight;

/// <summary>How the combo of a fight grows, fades and is praised.</summary>
public sealed class MinigameComboContentModel(MinigameComboProto msg) : ItemContentModel(msg.id)
{
    readonly List<IdlePendulumComboGratificationContentModel> idlePendulumGratification =
    [
        .. msg
            .pendulumComboGratification.Select(g => new IdlePendulumComboGratificationContentModel(g))
            .OrderBy(g => g.Value),
    ];

    public float MultiplierGain { get; } = msg.multiplierGain;
    public float MultiplierCenter { get; } = msg.multiplierCenter;
    public double MultiplierDecreaseRate { get; } = msg.multiplierDecreseRate;
    public float MaxAccumulation { get; } = msg.maxAccumulation;
    public float MultiplierAnimGain { get; } = msg.multiplierAnimGain;
    public string ComboMeterConfigurationId { get; } = msg.comboMeterConfigurationId;
    public ComboGratificationMessagesContentModel GratificationMessages { get; } = new(msg.gratificationMessages);

    /// <summary>The highest message that the value has passed.</summary>
    public IdlePendulumComboGratificationContentModel? GetPendulumGratificationForCombo(float value) =>
        idlePendulumGratification.FindLast(g => g.Value < value);

    public ComboTuning ToTuning()
    {
        var ranges = LiveContent.FindComboMeterConfiguration(ComboMeterConfigurationId)?.Ranges ?? [];
        var usual = ComboMeterRangeContentModel.Default(this);
        return new()
        {
            MultiplierCenter = MultiplierCenter,
            MaxAccumulation = MaxAccumulation,
            MultiplierAnimGain = MultiplierAnimGain,
            Default = usual.ToTuning(),
            Ranges = [.. ranges.Select(range => range.ToTuning())],
        };
    }
}

/// <summary>Praise for each whole multiplier that has any.</summary>
public sealed class ComboGratificationMessagesContentModel(List<GratificationComboMessageProto> messages)
{
    readonly Dictionary<int, ComboGratificationMessageContentModel> messages = messages.ToDictionarySafe(
        message => message.multiplier,
        message => new ComboGratificationMessageContentModel(message)
    );

    public ComboGratificationMessageContentModel? GetMessageForMultiplier(int multiplier) =>
        messages.GetValueOrDefault(multiplier);
}

/// <summary>A word of praise.</summary>
public sealed class ComboGratificationMessageContentModel
{
    public ComboGratificationMessageContentModel(GratificationComboMessageProto message) =>
        (Multiplier, MessageTranslationId, Color) = (message.multiplier, message.message, Read(message.color));

    public ComboGratificationMessageContentModel(IdlePendulumComboGratificationContentModel message) =>
        (MessageTranslationId, Color) = (message.MessageTranslationId, message.Color);

    public int Multiplier { get; }
    public string MessageTranslationId { get; }
    public Colour Color { get; }

    internal static Colour Read(ColorProto? color) =>
        color?.ToColour() ?? throw new ContentLookupException("A praise has no colour");
}

/// <summary>A word for how well the pendulum was stopped.</summary>
public sealed class IdlePendulumComboGratificationContentModel(MinigamePendulumComboGratificationMessage message)
{
    /// <summary>From here on.</summary>
    public float Value { get; } = message.value;
    public string MessageTranslationId { get; } = message.message;
    public Colour Color { get; } = ComboGratificationMessageContentModel.Read(message.color);
}

/// <summary>How the combo behaves once it is more than full.</summary>
public sealed class ComboMeterConfigurationContentModel(ComboMeterConfigurationProto proto)
{
    public string Id { get; } = proto.id;
    public List<ComboMeterRangeContentModel> Ranges { get; } =
        proto.ranges.Count > 0
            ? [.. proto.ranges.Select(range => new ComboMeterRangeContentModel(range))]
            : throw new ContentLookupException($"Combo meter {proto.id} has no range");

    /// <summary>The last range that the fraction has reached, in the order of the design data.</summary>
    public ComboMeterRangeContentModel GetRange(float fraction) =>
        Ranges.TakeWhile(range => range.ComboBonusFractionGap <= fraction).LastOrDefault() ?? Ranges[0];
}

/// <summary>Speeds and colour of the combo from a fraction on.</summary>
public sealed record ComboMeterRangeContentModel(
    float ComboBonusFractionGap,
    float IncreaseSpeedFloat,
    double DecreaseSpeedFloat,
    Colour Color
)
{
    public ComboMeterRangeContentModel(ComboMeterConfigurationRangeProto proto)
        : this(
            proto.comboBonusFractionGap,
            proto.increaseSpeedFloat,
            proto.decreaseSpeedFloat,
            proto.color.Trim().TrimStart('#').Length < 6 ? new(1, 0, 1) : Colour.Hex(proto.color)
        ) { }

    /// <summary>What holds until the combo is full.</summary>
    public static ComboMeterRangeContentModel Default(MinigameComboContentModel combo) =>
        new(float.PositiveInfinity, combo.MultiplierGain, combo.MultiplierDecreaseRate, new(1, 189 / 255f, 52 / 255f));

    public ComboRange ToTuning() =>
        new(
            ComboBonusFractionGap,
            IncreaseSpeedFloat,
            DecreaseSpeedFloat,
            new Vector4(Color.R, Color.G, Color.B, Color.A)
        );
}
