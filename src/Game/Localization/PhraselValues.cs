using System.Globalization;

namespace Tarnhook.Localization;

/// <summary>Numbers as the player reads them, with units and signs of the language.</summary>
public sealed class PhraselValues
{
    public const float KG_TO_LBS = 2.2046225f;
    public const string KG_APPENDIX = "kg";
    public const string GRAMS_APPENDIX = "g";
    public const string LBS_APPENDIX = "lbs";
    public const string OUNCES_APPENDIX = "oz";
    public const string INFINITY_SIGN = "<sprite name=infinity>";

    readonly ModifiedValueWithScalingAndDoubleAppendixConverter kilogramConverter = Kilograms(
        FloatFormats.GetWeightFormat
    );
    readonly ModifiedValueWithScalingAndDoubleAppendixConverter simpleKilogramConverter = Kilograms(
        FloatFormats.GetSimpleWeightFormat
    );
    readonly ModifiedValueWithScalingAndDoubleAppendixConverter lbsConverter = Pounds(FloatFormats.GetWeightFormat);
    readonly ModifiedValueWithScalingAndDoubleAppendixConverter simpleLbsConverter = Pounds(
        FloatFormats.GetSimpleWeightFormat
    );

    public PhraselValues()
    {
        AddPercentConverter = new CompositionValueConverter(BiggerAmountConverter, PercentConverter);
        MinusPercentConverter = new CompositionValueConverter(SmallerAmountConverter, PercentConverter);
    }

    public IValueConverter MultiplyConverter { get; } = After("amountsSymbol", "x");
    public IValueConverter MultiplicationSignConverter { get; } = Before("mulSymbol", "×");
    public IValueConverter AddConverter { get; } = After("plusSymbol", "+");
    public IValueConverter PercentConverter { get; } = After("percentSymbol", "%");
    public IValueConverter PointsConverter { get; } = After("pts", "pts");
    public IValueConverter XpConverter { get; } = After("xp", "XP");
    public IValueConverter BiggerAmountConverter { get; } = Before("plusSymbol", "+");
    public IValueConverter SmallerAmountConverter { get; } = Before("minusSymbol", "-");
    public IValueConverter StreakConverter { get; } = Before("amountsSymbol", "x");
    public IValueConverter AmountConverter { get; } = Before("amountsSymbol", "x");
    public IValueConverter AddPercentConverter { get; }
    public IValueConverter MinusPercentConverter { get; }
    public IValueConverter ValueConverter => new SimpleValueConverter();

    /// <summary>A share, of which 1 is all, in percent: "12.5%", in German "12,5 %".</summary>
    public string Share(float share, string format = "0.#") =>
        PercentConverter.Convert((share * 100).ToString(format, CultureInfo.CurrentCulture));

    /// <summary>Kilograms in the player's units, with two decimals; light weights in whole grams or ounces.</summary>
    public ModifiedValueWithScalingAndDoubleAppendixConverter WeightConverter =>
        Phrasel.UseMetricSystem ? kilogramConverter : lbsConverter;

    /// <summary>The same without decimals where they would be zero.</summary>
    public ModifiedValueWithScalingAndDoubleAppendixConverter SimpleWeightConverter =>
        Phrasel.UseMetricSystem ? simpleKilogramConverter : simpleLbsConverter;

    public static float KgToLbsIfEnabled(float kg) => Phrasel.UseMetricSystem ? kg : kg * KG_TO_LBS;

    static ValueWithAppendixConverter After(string key, string or) => new(key, or, reverse: false);

    static ValueWithAppendixConverter Before(string key, string or) => new(key, or, reverse: true);

    static ModifiedValueWithScalingAndDoubleAppendixConverter Kilograms(Func<float, string> format) =>
        new ModifiedValueWithScalingAndDoubleAppendixConverter(
            KG_APPENDIX,
            KG_APPENDIX,
            1000,
            GRAMS_APPENDIX,
            GRAMS_APPENDIX,
            1,
            reverse: false
        ).WithFloatFormat<ModifiedValueWithScalingAndDoubleAppendixConverter>(format);

    static ModifiedValueWithScalingAndDoubleAppendixConverter Pounds(Func<float, string> format) =>
        new ModifiedValueWithScalingAndDoubleAppendixConverter(
            LBS_APPENDIX,
            LBS_APPENDIX,
            16,
            OUNCES_APPENDIX,
            OUNCES_APPENDIX,
            KG_TO_LBS,
            reverse: false
        ).WithFloatFormat<ModifiedValueWithScalingAndDoubleAppendixConverter>(format);
}
