using System.Globalization;
using Tarnhook.Localization;

namespace Tarnhook.Ui.Shared;

/// <summary>How an amount is written beside its greatest value.</summary>
public enum ValueDisplayType
{
    NORMAL = 0,
    PERCENT = 1,
    MIN_AND_MAX = 2,
    MIN_AND_MAX_INTEGER = 3,
    INTEGER = 4,
    MIN_AND_MAX_EXPERIENCE = 5,
    MIN_AND_MAX_COLORED = 6,
}

/// <summary>Shows an amount between a least and a greatest one: as the share of a bar, and as a text.</summary>
public class AmountProgressBar : Component
{
    const string XP_COLOR = "#01CEF7";

    public required ProgressBar bar;
    public Label? valueText;
    public Label? minValueText;
    public Label? maxValueText;

    /// <summary>Decimals of the text; -1 for as many as there are.</summary>
    public int digitsAfterDot = -1;

    /// <summary>Of the amount in <see cref="ValueDisplayType.MIN_AND_MAX_COLORED"/>.</summary>
    public Colour currentValueColor = Colour.White;

    float currentValue = 1;
    float minValue;
    float maxValue = 1;
    float minValuePercent;
    ValueDisplayType textValueDisplayType;

    public float CurrentValue
    {
        get => currentValue;
        set => Change(ref currentValue, value);
    }

    public float MinValue
    {
        get => minValue;
        set => Change(ref minValue, value);
    }

    public float MaxValue
    {
        get => maxValue;
        set => Change(ref maxValue, value);
    }

    /// <summary>Raises the empty end of the scale by so many percent of its greatest value.</summary>
    public float MinValuePercent
    {
        get => minValuePercent;
        set => Change(ref minValuePercent, value);
    }

    public ValueDisplayType TextValueDisplayType
    {
        get => textValueDisplayType;
        set
        {
            textValueDisplayType = value;
            Revalidate();
        }
    }

    /// <summary>Where the bar is empty.</summary>
    public float TotalMinValue => minValue + maxValue * minValuePercent * 0.01f;

    public void Setup(float value, float maxValue) => Setup(value, 0, maxValue);

    public void Setup(float value, float minValue, float maxValue)
    {
        (this.minValue, this.maxValue, currentValue) = (minValue, maxValue, value);
        Revalidate();
    }

    /// <summary>Nothing is shown while the greatest value is below the least one.</summary>
    public void Revalidate()
    {
        if (maxValue < TotalMinValue || bar.IsGone)
            return;
        Write(valueText, GetText());
        Write(minValueText, General(minValue));
        Write(maxValueText, General(maxValue));
        bar.Setup(CalculateNormalizedCurrentSize());
    }

    protected virtual float CalculateNormalizedCurrentSize()
    {
        var shown = Math.Max(Math.Min(currentValue, maxValue), TotalMinValue);
        return IsSame(shown, maxValue) ? 1 : (shown - TotalMinValue) / (maxValue - TotalMinValue);
    }

    protected override void WhenCreated() => Revalidate();

    void Change(ref float field, float value)
    {
        if (IsSame(field, value))
            return;
        field = value;
        Revalidate();
    }

    string GetText() =>
        textValueDisplayType switch
        {
            ValueDisplayType.NORMAL => General(currentValue),
            ValueDisplayType.PERCENT => Phrasel.Values.PercentConverter.Convert(General(currentValue)),
            ValueDisplayType.MIN_AND_MAX => $"{Rounded(currentValue)}/{Rounded(maxValue)}",
            ValueDisplayType.MIN_AND_MAX_INTEGER => $"{Whole(currentValue)}/{Whole(maxValue)}",
            ValueDisplayType.INTEGER => Whole(currentValue),
            ValueDisplayType.MIN_AND_MAX_EXPERIENCE =>
                $"{Whole(currentValue)}/{Whole(maxValue)} <color={XP_COLOR}>{Phrasel.Values.XpConverter.Convert("")}</color>",
            ValueDisplayType.MIN_AND_MAX_COLORED =>
                $"<color=#{Hex(currentValueColor)}>{Rounded(currentValue)}</color>/{Rounded(maxValue)}",
            _ => "",
        };

    string Rounded(float value) => General(digitsAfterDot < 0 ? value : (float)Math.Round(value, digitsAfterDot));

    static string Whole(float value) => General(MathF.Floor(value));

    static string General(float value) => value.ToString(CultureInfo.CurrentCulture);

    static string Hex(Colour colour) =>
        string.Concat(
            new[] { colour.R, colour.G, colour.B, colour.A }.Select(part => $"{(int)MathF.Round(part * 255):X2}")
        );

    static void Write(Label? label, string text)
    {
        if (label.Live is { } own)
            own.Text = text;
    }

    static bool IsSame(float a, float b) =>
        MathF.Abs(a - b) < 0.000001f * Math.Max(MathF.Abs(a), MathF.Abs(b)) || a == b;
}

/// <summary>Where on a bar a value stands.</summary>
/// <param name="Position">As a fraction of its length.</param>
/// <param name="MaxValue">What is needed to get there.</param>
public readonly record struct SplitProgressBarParam(float Position, float MaxValue);

/// <summary>Thresholds that are far apart in value stand evenly on the bar: it runs evenly between two of them.</summary>
public sealed class SplitProgressBar : AmountProgressBar
{
    readonly List<SplitProgressBarParam> positions = [];

    /// <summary>The share of the bar before the first mark: so much it has when nothing is reached yet.</summary>
    public float elementsMinPositionAnchor;

    /// <summary>From the lowest value on.</summary>
    public IReadOnlyList<SplitProgressBarParam> Positions => positions;

    public void SetPositions(IEnumerable<SplitProgressBarParam> marks)
    {
        var ordered = marks.OrderBy(mark => mark.MaxValue).ToList();
        positions.Clear();
        // The first moves on, the last stays, and those between share what is left.
        positions.AddRange(
            ordered.Select(
                (mark, i) =>
                    mark with
                    {
                        Position =
                            i == 0 ? mark.Position + elementsMinPositionAnchor
                            : i == ordered.Count - 1 ? mark.Position
                            : elementsMinPositionAnchor + (1 - elementsMinPositionAnchor) * mark.Position,
                    }
            )
        );
        MaxValue = positions.Count > 0 ? positions[^1].MaxValue : 0;
        Revalidate();
    }

    protected override float CalculateNormalizedCurrentSize()
    {
        // Without a mark there is nowhere to get to.
        if (CurrentValue <= 0 || positions.Count == 0)
            return 0;
        if (CurrentValue >= MaxValue)
            return 1;
        var before = new SplitProgressBarParam(0, MinValue);
        foreach (var mark in positions)
        {
            if (mark.MaxValue >= CurrentValue)
                return before.Position
                    + (CurrentValue - before.MaxValue)
                        / (mark.MaxValue - before.MaxValue)
                        * (mark.Position - before.Position);
            before = mark;
        }
        return base.CalculateNormalizedCurrentSize();
    }
}
