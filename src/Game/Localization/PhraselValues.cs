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

    readonly BaseValueConverter kilogramConverter = Kilograms().WithFloatFormat(FloatFormats.GetWeightFormat);
    readonly BaseValueConverter simpleKilogramConverter = Kilograms()
        .WithFloatFormat(FloatFormats.GetSimpleWeightFormat);
    readonly BaseValueConverter lbsConverter = Pounds().WithFloatFormat(FloatFormats.GetWeightFormat);
    readonly BaseValueConverter scaleKilogramConverter = Kilograms().WithFloatFormat(kg => kg < 1 ? "n0" : "n2");
    readonly BaseValueConverter scaleLbsConverter = Pounds().WithFloatFormat(kg => kg * KG_TO_LBS < 1 ? "n1" : "n2");
    readonly BaseValueConverter simpleLbsConverter = Pounds().WithFloatFormat(FloatFormats.GetSimpleWeightFormat);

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

    /// <summary>Kilograms in the player's units, always with two decimals.</summary>
    public BaseValueConverter WeightConverter => Phrasel.UseMetricSystem ? kilogramConverter : lbsConverter;

    /// <summary>The same without decimals where they would be zero.</summary>
    public BaseValueConverter SimpleWeightConverter =>
        Phrasel.UseMetricSystem ? simpleKilogramConverter : simpleLbsConverter;

    /// <summary>As anglers say it: 860 g, 2.35 kg.</summary>
    public BaseValueConverter FishWeightConverter =>
        Phrasel.UseMetricSystem ? scaleKilogramConverter : scaleLbsConverter;

    public static float KgToLbsIfEnabled(float kg) => Phrasel.UseMetricSystem ? kg : kg * KG_TO_LBS;

    static ValueWithAppendixConverter After(string key, string or) => new(key, or, reverse: false);

    static ValueWithAppendixConverter Before(string key, string or) => new(key, or, reverse: true);

    static ModifiedValueWithScalingAndDoubleAppendixConverter Kilograms() =>
        new(KG_APPENDIX, KG_APPENDIX, 1000, GRAMS_APPENDIX, GRAMS_APPENDIX, 1, reverse: false);

    static ModifiedValueWithScalingAndDoubleAppendixConverter Pounds() =>
        new(LBS_APPENDIX, LBS_APPENDIX, 16, OUNCES_APPENDIX, OUNCES_APPENDIX, KG_TO_LBS, reverse: false);
}
