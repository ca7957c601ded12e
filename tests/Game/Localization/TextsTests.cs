using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Localization;

public sealed class TextsTests : IDisposable
{
    sealed class Known(params (string Key, string Text)[] texts) : IPhraselModel
    {
        public string GetPhrasel(string? id) => Array.Find(texts, t => t.Key == id).Text ?? "#" + id;
    }

    readonly PhraselManager manager = new();
    readonly CultureInfo culture = CultureInfo.CurrentCulture;

    public TextsTests()
    {
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        manager.Setup(
            new Known(
                ("caught", "{count} × {fish}"),
                ("pike", "Northern pike"),
                ("perch", "Perch"),
                ("greet", "Hello {0}"),
                ("praise", "[color:A1E382][b]{0}[/b][/color] has won"),
                ("broken", "Hello {0"),
                ("thousands_short", "{0}"),
                ("billions_short", "{0}")
            )
        );
    }

    public void Dispose()
    {
        CultureInfo.CurrentCulture = culture;
        Phrasel.RegisterManager(null);
        Texts.Source = null;
        LiveContent.Reset();
    }

    [Fact]
    public void A_missing_text_shows_its_key()
    {
        Assert.Equal("#Boat", Phrasel.GetPhrasel("Boat"));
        Assert.Equal("none", Phrasel.GetPhraselWithDefault("Boat", "none"));
        Assert.Equal("Hello Ann", Phrasel.GetPhrasel("greet", "Ann"));
        Assert.Equal("Hello {0", Phrasel.GetPhrasel("broken", "Ann"));
        Assert.Equal("Northern pike", Phrasel.GetHashedPhrasel("#pike"));
        Assert.Equal("#", Phrasel.GetHashedPhrasel("#"));
        Phrasel.RegisterManager(null);
        Assert.Equal("#pike", Phrasel.GetPhrasel("pike"));
    }

    /// <summary>Designs leave out what they have no words for.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData("")]
    public void Without_a_key_there_is_nothing_to_read(string? key)
    {
        Assert.Equal("", Phrasel.GetPhrasel(key));
        Assert.Equal("none", Phrasel.GetPhraselWithDefault(key, "none"));
    }

    [Fact]
    public void Tags_of_translators_work_in_every_text_and_those_of_players_in_none()
    {
        Assert.Equal("<color=#A1E382><b>[b]Ann[/b]</b></color> has won", Phrasel.GetPhrasel("praise", "[b]Ann[/b]"));
        Assert.Equal("[b]Ann[/b]", Phrasel.GetPhraselWithDefault("[b]Ann[/b]", "[b]Ann[/b]"));
    }

    [Fact]
    public void The_design_data_can_put_one_key_in_place_of_another()
    {
        var content = ShippedContent.Read();
        content.phraselSettings!.overrideTranslations.AddRange([
            new() { oldTranslationId = "pike", newTranslationId = "perch" },
            new() { oldTranslationId = "greet", newTranslationId = "gone" },
        ]);
        LiveContent.Init(content);
        Assert.Equal("Perch", Phrasel.GetPhrasel("pike"));
        Assert.Equal("#gone", Phrasel.GetPhraselWithDefault("greet", "default"));
    }

    [Theory]
    [InlineData("12345", "12,345")] // a number is no key
    [InlineData("12000000000", "12,000,000,000")]
    [InlineData("4.2", "4.2")]
    [InlineData("5%", "5%")]
    [InlineData("@pike", "pike")]
    [InlineData("pike", "Northern pike")]
    [InlineData("pike,perch", "Northern pike, Perch")]
    public void Parameters_are_translated_unless_marked(string value, string shown)
    {
        var message = new ParametrizedTranslation
        {
            translationId = "caught",
            parameters =
            {
                new ParametrizedTranslationParameter { key = "count", value = "@2" },
                new ParametrizedTranslationParameter { key = "fish", value = value },
            },
        };
        Assert.Equal($"2 × {shown}", DynamicTextBuilder.InstantCreate(message));
    }

    [Theory]
    [InlineData(999, "999")]
    [InlineData(1234, "1.23K")]
    [InlineData(12345, "12.3K")]
    [InlineData(4350, "4.35K")]
    [InlineData(-1500, "-1.5K")]
    [InlineData(2.5e12, "2500B")]
    [InlineData(15.678, "15.6")]
    [InlineData(0.456, "0.46")]
    [InlineData(-0.5, "-0.5")]
    public void Large_numbers_are_shortened(double number, string shown) =>
        Assert.Equal(shown, TextFormatUtils.GetRoundedFormat(number, 3));

    [Theory]
    [InlineData(999, "999")]
    [InlineData(1440, "1,440")]
    [InlineData(12345, "12.3K")]
    [InlineData(2.5, "2.5")]
    public void What_fits_is_told_in_full(double number, string shown) =>
        Assert.Equal(shown, TextFormatUtils.GetShortFormat(number));

    [Theory]
    [InlineData(12_345, "12.345")]
    [InlineData(30_013, "30.013")]
    [InlineData(150_000, "150.000")]
    [InlineData(3_950_000, "3,95 Mio.")]
    [InlineData(-12_500_000, "-12,5 Mio.")]
    public void Where_thousands_have_a_word_the_digits_stay(double number, string shown)
    {
        CultureInfo.CurrentCulture = new CultureInfo("")
        {
            NumberFormat = { NumberDecimalSeparator = ",", NumberGroupSeparator = "." },
        };
        manager.Setup(new Known(("thousands_short", " ألف"), ("millions_short", " Mio.")));
        Assert.Equal(shown, TextFormatUtils.GetRoundedFormat(number, 3));
    }

    [Theory]
    [InlineData(2.5f, "2.50kg")]
    [InlineData(0.4f, "400g")]
    public void Weights_choose_their_unit(float kilograms, string shown) =>
        Assert.Equal(shown, Phrasel.Values.WeightConverter.Convert(kilograms));

    [Theory]
    [InlineData("[b]bold[/b] and [i]x[/i]", "<b>bold</b> and <i>x</i>")]
    [InlineData("[b]one [i]in[/i] another[/b]", "<b>one <i>in</i> another</b>")]
    [InlineData("[B]loud[/B]", "<b>loud</b>")]
    [InlineData("[i][b]crossed[/i][/b]", "[i][b]crossed[/i][/b]")]
    [InlineData("[b]open", "[b]open")]
    [InlineData("[/b]closed", "[/b]closed")]
    [InlineData("a list [1] of [bad] things", "a list [1] of [bad] things")]
    public void Bold_and_italic_are_shown_where_their_tags_match(string text, string shown) =>
        Assert.Equal(shown, BracketTags.Replace(text));

    [Theory]
    [InlineData("A [color:A1E382]b[/color] c", "A <color=#A1E382>b</color> c")]
    [InlineData("[COLOR:ffffff]b[/COLOR]", "<color=#ffffff>b</color>")]
    [InlineData("cut [color:A1", "cut [color:A1")]
    [InlineData("[color:{0}]a pike", "[color:{0}]a pike")]
    public void Colour_tags_become_those_of_labels(string text, string shown) =>
        Assert.Equal(shown, PhraselText.ReplaceColourTags(text));

    [Theory]
    [InlineData("Ask [put:test.keeper]!", "Ask Tom!")]
    [InlineData("[put:test.sum: 2, 3 ] fish", "2+3 fish")]
    [InlineData("[put:test.nobody]", "(missing callback: test.nobody)")]
    public void Texts_can_hold_what_only_the_running_game_knows(string text, string shown)
    {
        TextTagInjector.SetMapping("test.keeper", _ => "Tom");
        TextTagInjector.SetMapping("test.sum", numbers => string.Join('+', numbers));
        Assert.Equal(shown, TextTagInjector.Fill(text));
    }
}
