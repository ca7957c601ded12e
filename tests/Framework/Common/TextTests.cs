using System.Globalization;

namespace Tarnhook.Framework.Tests.Common;

public class TextTests : IDisposable
{
    sealed class Words : IPhrasel
    {
        public string GetPhrasel(string key) => key.EndsWith(".symbol") ? key[..2] : "#" + key;

        public string GetPhrasel(string key, object? argument) => string.Format(GetPhrasel(key), argument);
    }

    readonly CultureInfo before = CultureInfo.CurrentCulture;

    public TextTests()
    {
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        Texts.Source = new Words();
        Timer.ResetTranslations();
    }

    public void Dispose()
    {
        CultureInfo.CurrentCulture = before;
        Texts.Source = null;
        Timer.ResetTranslations();
    }

    [Theory]
    [InlineData(3725, true, true, "1ho 2mi")]
    [InlineData(59, false, true, "59se")]
    [InlineData(60, false, true, "1mi")]
    [InlineData(59, false, false, "0mi")]
    [InlineData(90061, true, true, "1da 1ho")]
    [InlineData(0, true, true, "0se")]
    public void Remaining_time(float seconds, bool withSeconds, bool withFinalSeconds, string expected) =>
        Assert.Equal(expected, Timer.RemainingTimeToString(seconds, withSeconds, withFinalSeconds));

    [Theory]
    [InlineData(7200, "2ho")]
    [InlineData(7260, "2ho 1mi")]
    [InlineData(90000, "1da 1ho")]
    public void Shortened_remaining_time(float seconds, string expected) =>
        Assert.Equal(expected, Timer.RemainingTimeToStringShorten(seconds));

    [Theory]
    [InlineData(0, 2, "00se", 0)]
    [InlineData(86400 + 300, 2, "01da 00ho", 300)]
    [InlineData(3661, 3, "01ho 01mi 01se", 0)]
    [InlineData(3661, 1, "01ho", 60)]
    public void A_time_span_in_periods(int seconds, int length, string expected, float next)
    {
        var span = TimeSpan.FromSeconds(seconds);
        Assert.Equal(expected, span.GetText(length, 3, false, "{0:00}", "{0:0.0}"));
        Assert.Equal(next, span.GetTimeToNextUpdateInSeconds(length, 3, false));
    }

    static readonly ValueWithAppendixConverter plus = new("plusSymbol", "+", true),
        percent = new("percentSymbol", "%", false);
    static readonly IValueConverter kilograms = Weight(FloatFormats.GetWeightFormat, 1, 1000, "kg", "g"),
        simpleKilograms = Weight(FloatFormats.GetSimpleWeightFormat, 1, 1000, "kg", "g"),
        pounds = Weight(FloatFormats.GetWeightFormat, 2.2046225f, 16, "lbs", "oz"),
        simplePounds = Weight(FloatFormats.GetSimpleWeightFormat, 2.2046225f, 16, "lbs", "oz");

    static IValueConverter Weight(
        Func<float, string> format,
        float modifier,
        float scale,
        string large,
        string small
    ) =>
        new ModifiedValueWithScalingAndDoubleAppendixConverter(
            large,
            large,
            scale,
            small,
            small,
            modifier,
            false
        ).WithFloatFormat(format);

    public static TheoryData<IValueConverter, float, string> Values =>
        new()
        {
            { new SimpleValueConverter(), 3.04f, "3" },
            { new SimpleValueConverter(), 3.4f, "3.4" },
            { new SimpleValueConverter(), 10.5f, "10.5" },
            { new SimpleValueConverter(), 10.6f, "11" },
            { new SimpleValueConverter(), -7.95f, "-8" },
            { plus, 5, "+5" },
            { new CompositionValueConverter(plus, percent), 2.5f, "+2.5%" },
            { kilograms, 2, "2.00kg" },
            { kilograms, 0.5f, "500g" },
            { kilograms, 0.9997f, "1.00kg" }, // not 1,000 g
            { kilograms, -2, "-2.00kg" },
            { simpleKilograms, 2, "2kg" },
            { simpleKilograms, 2.04f, "2.04kg" },
            { simpleKilograms, 0.25f, "250g" },
            { pounds, 1, "2.20lbs" },
            { simplePounds, 1, "2.20lbs" },
            { pounds, 0.4f, "14oz" },
            { pounds, 0.2f, "7.1oz" },
        };

    [Theory]
    [MemberData(nameof(Values), DisableDiscoveryEnumeration = true)]
    public void Numbers_with_units(IValueConverter converter, float value, string expected) =>
        Assert.Equal(expected, converter.Convert(value));
}
