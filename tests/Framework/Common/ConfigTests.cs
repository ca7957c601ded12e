namespace Tarnhook.Framework.Tests.Common;

public class ConfigTests
{
    static ConfigFile File(params string[] lines) =>
        new("production = false\nvariant = lake\n" + string.Join('\n', lines));

    [Theory]
    [InlineData("b", "k=a", "k.dev=b")]
    [InlineData("c", "k=a", "k.dev=b", "k.lake=c")]
    [InlineData("d", "k.lake.dev=d", "k.dev.lake=e", "k=a")]
    [InlineData(null, "k.sea=a", "other=b")]
    [InlineData("x", " k = x = y")]
    [InlineData("last", "k=first", "k=last")]
    public void The_entry_with_the_best_tags_counts(string? expected, params string[] lines) =>
        Assert.Equal(expected, File(lines).GetString("k"));

    [Fact]
    public void Values_of_other_kinds()
    {
        var file = File("n = 12", "list = \"a\", \"b\" \"open");
        Assert.Equal(12, file.GetInt("n"));
        Assert.False(file.GetBool("production"));
        Assert.Equal(["a", "b"], file.GetStringList("list"));
        Assert.Throws<KeyNotFoundException>(() => file.GetInt("missing"));
        Assert.Throws<FormatException>(() => new ConfigFile("production = false"));
    }

    [Theory]
    [InlineData("", "local", false, null)]
    [InlineData("graphicsCard = false\r\n", "local", false, "false")]
    [InlineData("production = false\nvariant = desktop\nserverName = sea", "sea", false, null)]
    [InlineData("production = true", "local", true, null)]
    [InlineData("serverName = sea\nproduction = true\nserverName.prod = lake", "lake", true, null)]
    public void A_player_writes_only_the_line_that_he_wants_otherwise(
        string text,
        string server,
        bool isProduction,
        string? card
    )
    {
        var file = Config.Parse(text);
        Assert.Equal(
            (server, isProduction, card),
            (file.GetString(Config.SERVER_NAME), file.GetBool("production"), file.GetString("graphicsCard"))
        );
    }

    enum Wire
    {
        SHOP_ITEM_LURE = 3,
        SHOP_ITEM_SOFT_CURRENCY = 1,
        SHOP_ITEM_EXTRA = 2,
    }

    enum Day
    {
        FRIDAY = 1,
        HOLI_DAY = 2,
    }

    enum Own
    {
        SoftCurrency = 7,
        LURE = 8,
    }

    [Fact]
    public void Enums_are_translated_by_name()
    {
        var map = new EnumMap<Wire, Own>(v => new InvalidCastException("Wrong " + v), n => n["SHOP_ITEM_".Length..]);
        Assert.Equal(Own.LURE, map[Wire.SHOP_ITEM_LURE]);
        Assert.Equal(Own.SoftCurrency, map[Wire.SHOP_ITEM_SOFT_CURRENCY]);
        Assert.Equal(
            "Wrong SHOP_ITEM_EXTRA",
            Assert.Throws<InvalidCastException>(() => map[Wire.SHOP_ITEM_EXTRA]).Message
        );
        Assert.Equal("Wrong 9", Assert.Throws<InvalidCastException>(() => map[(Wire)9]).Message);
        Assert.Equal(Own.LURE, map.Otherwise(Own.LURE)[(Wire)9]);
        Assert.Equal(DayOfWeek.Friday, Day.FRIDAY.Named<DayOfWeek>());
        Assert.Equal(DayOfWeek.Monday, Day.HOLI_DAY.Named(DayOfWeek.Monday));
    }

    [Theory]
    [InlineData("Friday", DayOfWeek.Friday)]
    [InlineData(" 5 ", DayOfWeek.Friday)]
    [InlineData("friday", DayOfWeek.Sunday)]
    [InlineData("", DayOfWeek.Sunday)]
    [InlineData(null, DayOfWeek.Sunday)]
    public void Enums_in_design_data_are_names_or_numbers(string? written, DayOfWeek read) =>
        Assert.Equal(read, written.Named<DayOfWeek>());
}
