using System.Globalization;
using System.Text;

namespace Tarnhook.Framework.Common;

/// <summary>Turns a number or a text into what the player reads.</summary>
public interface IValueConverter
{
    string Convert(int value);
    string Convert(float value);
    string Convert(string value);
}

/// <summary>How many decimals a number needs.</summary>
public static class FloatFormats
{
    public static bool IsAlmostInt(float value) => MathF.Abs(value - MathF.Round(value)) < 0.1f;

    public static string GetDefaultFormat(float value) =>
        IsAlmostInt(value) || MathF.Round(MathF.Abs(value)) > 10 ? "F0" : "F1";

    public static string GetWeightFormat(float value) => "n2";

    /// <summary>None where they would be zero.</summary>
    public static string GetSimpleWeightFormat(float value) =>
        MathF.Abs(value - MathF.Round(value)) < 0.005f ? "n0" : "n2";

    /// <summary>Of grams and ounces nobody wants to read hundredths, and tenths only where they count.</summary>
    /// <param name="scale">So many make a large unit.</param>
    public static string GetSmallUnitFormat(float value, float scale = 16) =>
        MathF.Abs(value) < (scale < 100 ? 9.95f : 99.95f) && MathF.Round(value * 10) % 10 != 0 ? "0.0" : "n0";
}

/// <summary>A converter whose number format can be chosen.</summary>
public abstract class BaseValueConverter : IValueConverter
{
    Func<float, string> floatConverter = FloatFormats.GetDefaultFormat;

    public abstract string Convert(int value);
    public abstract string Convert(float value);
    public abstract string Convert(string value);

    public virtual string GetFloatFormat(float value) => floatConverter(value);

    public BaseValueConverter WithFloatFormat(Func<float, string> converter)
    {
        floatConverter = converter;
        return this;
    }

    public T WithFloatFormat<T>(Func<float, string> converter)
        where T : BaseValueConverter => (T)WithFloatFormat(converter);

    protected string Format(float input, float shown) =>
        shown.ToString(GetFloatFormat(input), CultureInfo.CurrentCulture);
}

/// <summary>The number alone.</summary>
public sealed class SimpleValueConverter : BaseValueConverter
{
    public override string Convert(int value) => value.ToString(CultureInfo.CurrentCulture);

    public override string Convert(float value) => Format(value, value);

    public override string Convert(string value) => value;
}

/// <summary>A number with a unit behind it or a sign before it.</summary>
/// <param name="appendixId">The text key of the unit.</param>
/// <param name="defaultAppendix">Used while the key has no text.</param>
/// <param name="reverse">The appendix stands before the value.</param>
public class ValueWithAppendixConverter(string appendixId, string defaultAppendix, bool reverse) : BaseValueConverter
{
    readonly StringBuilder builder = new(50);

    public override string Convert(int value) => Join(value.ToString(CultureInfo.CurrentCulture), GetAppendix());

    public override string Convert(float value) => Join(Format(value, value), GetAppendix());

    public override string Convert(string value) => Join(value, GetAppendix());

    /// <summary>Looked up each time: the player may have chosen another language.</summary>
    public string GetAppendix() => Texts.GetOr(appendixId, defaultAppendix)!;

    protected string Join(string value, string appendix)
    {
        builder.Clear().Append(reverse ? appendix : value).Append(reverse ? value : appendix);
        return builder.ToString();
    }
}

/// <summary>A number in a large unit, or in a small one when it is less than one large unit: kilograms and grams.</summary>
/// <param name="scale">Small units in a large one.</param>
/// <param name="modifier">Large units in one of the value's own.</param>
public sealed class ModifiedValueWithScalingAndDoubleAppendixConverter(
    string appendixId,
    string defaultAppendix,
    float scale,
    string secondAppendixId,
    string secondDefaultAppendix,
    float modifier,
    bool reverse
) : ValueWithAppendixConverter(appendixId, defaultAppendix, reverse)
{
    public override string Convert(int value) => Convert((float)value);

    public override string Convert(float value)
    {
        Convert(value, out var number, out var unit);
        return Join(number, unit);
    }

    public override string Convert(string value) => Convert(float.Parse(value, CultureInfo.CurrentCulture));

    /// <summary>Number and unit for views that show them apart.</summary>
    public void Convert(float value, out string convertedValue, out string appendix)
    {
        (var factor, var format, appendix) = StyleOf(value);
        convertedValue = (value * factor).ToString(format, CultureInfo.CurrentCulture);
    }

    public string GetSecondAppendix() => Texts.GetOr(secondAppendixId, secondDefaultAppendix)!;

    /// <summary>
    /// How a value is written: in which unit, how many of that are in one of its own, and with which decimals. A number that
    /// runs up to it is written so from the beginning.
    /// </summary>
    public (float Factor, string Format, string Appendix) StyleOf(float value)
    {
        var large = value * modifier;
        // What would be rounded up to a whole large unit is one.
        return MathF.Round(MathF.Abs(large) * scale) >= scale
            ? (modifier, GetFloatFormat(large), GetAppendix())
            : (modifier * scale, FloatFormats.GetSmallUnitFormat(large * scale, scale), GetSecondAppendix());
    }
}

/// <summary>Converters one after another: each gets the text of the one before.</summary>
public sealed class CompositionValueConverter(params IEnumerable<IValueConverter> converters) : IValueConverter
{
    readonly List<IValueConverter> converters = [.. converters];

    public string Convert(int value) => Rest(converters[0].Convert(value));

    public string Convert(float value) => Rest(converters[0].Convert(value));

    public string Convert(string value) => Rest(converters[0].Convert(value));

    string Rest(string text)
    {
        for (var i = 1; i < converters.Count; i++)
            text = converters[i].Convert(text);
        return text;
    }
}
