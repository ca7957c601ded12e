/*
 * Holds PlainJson against System.Text.Json, which serves as the measure for both directions. Diary
 * gathers the kinds of members that matter, and Full fills them with awkward values; the two
 * writers must agree to the letter, and PlainJson must read what the other wrote. Album, Pike and
 * Water cover what PlainJson adds: members found by earlier names through Was, and data without a
 * place that is reported, kept with its owner and written again.
 */
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tarnhook.Protocol.Tests;

/// <summary>Players were kept by the serializer of .NET for long, so whatever it has written must be read, and the other way round.</summary>
public sealed class PlainJsonTests
{
    /// <summary>
    /// Read-only properties such as Diary.Count are left out, and the public fields of Chart are
    /// taken in. PlainJson gets no options, so these two settings describe what it does by itself.
    /// </summary>
    static readonly JsonSerializerOptions format = new() { IgnoreReadOnlyProperties = true, IncludeFields = true };

    public record Catch(string Fish, float Weight, int Stars = 3)
    {
        public DateTimeOffset At { get; set; }
    }

    public struct Chart
    {
        public string? name;
        public List<int>? depths;

        /// <summary>
        /// Not public and under another name, so it is written as made_by only because of the
        /// attributes.
        /// </summary>
        [JsonInclude, JsonPropertyName("made_by")]
        internal string? Maker;

        [JsonIgnore]
        public readonly int Count => depths?.Count ?? 0;
    }

    public readonly record struct Span(DateTimeOffset From, string Name);

    public abstract class Book
    {
        public long Pages { get; set; } = 12;
    }

    public sealed class Diary : Book
    {
        public Dictionary<string, List<Catch>> Days { get; set; } = [];
        public Dictionary<DayOfWeek, int> Won { get; set; } = [];
        public Dictionary<int, string?> Names { get; set; } = [];
        public HashSet<string> Seen { get; set; } = [];
        public DayOfWeek Kind { get; set; }
        public DateTimeOffset? Until { get; set; }
        public int? Best { get; set; }
        public Span Last { get; set; }
        public byte[]? Film { get; set; }
        public Catch?[] Wall { get; set; } = [];
        public Catch? None { get; set; }
        public double Share { get; set; }
        public ulong Key { get; set; }
        public Chart Chart { get; set; }
        public int Count => Seen.Count;
    }

    /// <summary>
    /// Builds a new object at each call, so no test sees another's changes. An enum is written by
    /// name as a key but by number as a value: Won has "Friday" where Kind has 5. Film becomes
    /// base64, here "AQL6". The quotes and the letters beyond ASCII in the key of Days test
    /// escaping, and Key is too large for a long.
    /// </summary>
    static Diary Full() =>
        new()
        {
            Pages = 99,
            Days =
            {
                ["Mon \"day\" – ü"] =
                [
                    new("pike", 3.25f) { At = new(2026, 12, 23, 7, 5, 0, 120, TimeSpan.FromHours(1)) },
                ],
            },
            Won = { [DayOfWeek.Friday] = 2 },
            Names = { [-4] = null, [7] = "seven" },
            Seen = { "a", "b" },
            Kind = DayOfWeek.Friday,
            Until = DateTimeOffset.UnixEpoch,
            Best = 5,
            Last = new(DateTimeOffset.UnixEpoch, "x"),
            Film = [1, 2, 250],
            Wall = [null, new("roach", 0.1f, 1)],
            Share = 1e-9,
            Key = ulong.MaxValue,
            Chart = new()
            {
                name = "bay",
                depths = [3, 5],
                Maker = "me",
            },
        };

    [Fact]
    public void Both_write_the_same()
    {
        // The empty diary adds the nulls, the empty collections and the default values.
        foreach (var diary in new[] { Full(), new Diary() })
            Assert.Equal(JsonSerializer.Serialize(diary, format), Encoding.UTF8.GetString(PlainJson.Write(diary)));
    }

    [Fact]
    public void What_was_written_is_read()
    {
        var read = PlainJson.Read(JsonSerializer.SerializeToUtf8Bytes(Full(), format), typeof(Diary));
        // Diary has no equality by value, so both are compared by their text.
        Assert.Equal(JsonSerializer.Serialize(Full(), format), JsonSerializer.Serialize((Diary)read, format));
    }

    [Fact]
    public void What_is_missing_or_unknown_changes_nothing()
    {
        var read = (Diary)
            PlainJson.Read("""{"Gone":{"a":[1]},"Days":{"Tue":[{"Fish":"carp"}]}}"""u8.ToArray(), typeof(Diary));
        // Pages keeps the 12 of its initializer, and Stars, absent too, takes the 3 from the
        // constructor of Catch. Gone is skipped with all it contains.
        Assert.Equal((12, new Catch("carp", 0)), (read.Pages, read.Days["Tue"].Single()));
    }

    /// <summary>
    /// An unknown enum name as a key is refused here, where no callback is given; the test with
    /// strays passes one and keeps such an entry. ThrowsAny lets exceptions derived from
    /// JsonException pass as well.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("[]")]
    [InlineData("""{"Pages":"many"}""")]
    [InlineData("""{"Pages":1.5}""")]
    [InlineData("""{"Won":{"NO_SUCH_THING":1}}""")]
    [InlineData("""{"Film":"%%%"}""")]
    public void Damaged_ones_are_refused(string data) =>
        Assert.ThrowsAny<JsonException>(() => PlainJson.Read(Encoding.UTF8.GetBytes(data), typeof(Diary)));

    public enum Water
    {
        [Was("POND")]
        Lake,
        Sea,
    }

    /// <summary>
    /// Without the property target the attribute would sit on the constructor parameter.
    /// </summary>
    public sealed record Pike([property: Was("Kilos")] float Weight);

    public sealed class Album
    {
        [Was("Caught", "Fish")]
        public List<Pike> Pikes { get; set; } = [];
        public Dictionary<Water, int> Days { get; set; } = [];
        public Pike? Best { get; set; }
    }

    /// <summary>As it was saved by a game that called much of it otherwise.</summary>
    const string Old =
        """{"Fish":[{"Kilos":3.5,"Bait":["worm"]}],"Days":{"POND":2,"Canal":{"a":1}},"Owner":null,"Best":{"Weight":4}}""";

    [Fact]
    public void What_was_called_otherwise_is_read_and_what_has_no_place_stays_with_its_owner()
    {
        List<string> strays = [];
        var album = (Album)PlainJson.Read(Encoding.UTF8.GetBytes(Old), typeof(Album), strays.Add);
        // A stray is named after the type it was found in, so an unknown key of Days counts under
        // its enum, Water. Sorting keeps the order of the reports out of the test.
        Assert.Equal(["Album.Owner", "Pike.Bait", "Water.Canal"], strays.Order());
        // Fish is the second of the earlier names of Pikes, Kilos was Weight, and POND was Lake.
        Assert.Equal((new(3.5f), 2), (album.Pikes.Single(), album.Days[Water.Lake]));

        // The new pike takes the first place, which shows that Bait belongs to its object and not
        // to a position in the list. Strays are written behind the known members, even Owner,
        // which is null.
        album.Pikes.Insert(0, new(1));
        Assert.Equal(
            """{"Pikes":[{"Weight":1},{"Weight":3.5,"Bait":["worm"]}],"Days":{"Lake":2,"Canal":{"a":1}},"Best":{"Weight":4},"Owner":null}""",
            Encoding.UTF8.GetString(PlainJson.Write(album))
        );
    }
}
