/*
 * Feeds broken, wasteful and randomly damaged bytes to ProtoUtils.DecodeMessage. Input that is no
 * message has to end in a ProtoException, input made to be costly may be read or refused but has
 * to stay within a memory budget, and damaged records may do either as long as no other exception
 * gets out. The hand-made rows name their case, which becomes the message of a failed assertion.
 */
namespace Tarnhook.Protocol.Tests;

public class HostileInputTests
{
    static byte[] Hex(string text) => Convert.FromHexString(text.Replace(" ", ""));

    static byte[] Repeat(string hex, int times) => Enumerable.Repeat(Hex(hex), times).SelectMany(b => b).ToArray();

    /// <summary>
    /// A tag is the field number times 8 plus the wire type. 0A 05 61 is field 1 with five bytes
    /// announced and one there. 22 02 0A 05 gives a parent of two bytes whose child claims five,
    /// which the outer data has but the parent doesn't. 08 80 80 80 80 10 is 2^32, one more than a
    /// uint32 holds. A3 06 is 803, the start of group 100, and AC 06 is 812, the end of group 101.
    /// The million groups would exhaust the stack of a reader that recurses, and .NET can't catch
    /// that.
    /// </summary>
    public static TheoryData<string, Type, byte[]> Refused =>
        new()
        {
            { "text cut short", typeof(LoginReply), Hex("0A 05 61") },
            { "length past the end", typeof(LoginReply), Hex("0A FF FF FF FF 07") },
            { "length of more than 32 bits", typeof(LoginReply), Hex("0A FF FF FF FF FF FF FF 7F") },
            { "sub-record longer than its parent", typeof(LoginReply), Hex("22 02 0A 05 61 61 61 61 61") },
            { "number without end", typeof(LoginReply), Hex("30 FF FF FF FF FF FF FF FF FF FF FF 01") },
            { "number of more than 64 bits", typeof(LoginReply), Hex("30 FF FF FF FF FF FF FF FF FF 02") },
            { "number too large for an int32", typeof(LoginReply), Hex("30 80 80 80 80 80 01") },
            { "number too large for an uint32", typeof(SerializedMessage), Hex("08 80 80 80 80 10") },
            { "truth value 2", typeof(LoginReply), Hex("10 02") },
            { "undeclared enum value", typeof(LoginReply), Hex("48 04") },
            { "undeclared enum value in a gap", typeof(HelloWorld), Hex("10 03") },
            { "text where a number belongs", typeof(LoginReply), Hex("32 01 61") },
            { "number where a text belongs", typeof(LoginReply), Hex("08 01") },
            { "number where a record belongs", typeof(LoginReply), Hex("20 01") },
            { "varint where a float belongs", typeof(StartFishingReply), Hex("38 01") },
            { "field 0", typeof(LoginReply), Hex("00 00") },
            { "wire type 7", typeof(LoginReply), Hex("7F") },
            { "group that ends another", typeof(LoginReply), Hex("A3 06 AC 06") },
            { "group without end", typeof(LoginReply), Hex("A3 06") },
            { "end without group", typeof(LoginReply), Hex("A4 06") },
            { "packed list that ends inside a number", typeof(GetPlayerGeneralInfosRequest), Hex("0A 01 80 01") },
            { "groups a million deep", typeof(LoginReply), Repeat("A3 06", 1_000_000) },
        };

    [Theory]
    [MemberData(nameof(Refused))]
    public void Bytes_that_are_no_message_are_refused(string what, Type type, byte[] data) =>
        Assert.True(Record.Exception(() => ProtoUtils.DecodeMessage(type, data)) is ProtoException, what);

    /// <summary>
    /// The repeated records are a few bytes long, so a reader that allocates much for each, or
    /// copies all it has so far, goes over the budget. Joining 300,000 single bytes by copying
    /// would take about 45 GB. In the last row C0 84 3D is the length 1,000,000, and each zero byte
    /// is a number.
    /// </summary>
    public static TheoryData<string, Type, byte[]> Greedy =>
        new()
        {
            { "empty records of a large class", typeof(MyProfileReply), Repeat("1A 00", 500_000) },
            { "empty records in a list", typeof(GameModelProto), Repeat("0A 00", 500_000) },
            { "empty texts", typeof(LoginReply), Repeat("52 00", 500_000) },
            { "bytes that grow by one each time", typeof(SerializedMessage), Repeat("12 01 00", 300_000) },
            { "unknown fields", typeof(LoginReply), Repeat("78 01", 500_000) },
            {
                "packed numbers",
                typeof(GetPlayerGeneralInfosRequest),
                [0x0A, 0xC0, 0x84, 0x3D, .. new byte[1_000_000]]
            },
        };

    [Theory]
    [MemberData(nameof(Greedy))]
    public void Memory_stays_in_proportion_to_the_input(string what, Type type, byte[] data)
    {
        // The counter covers this thread only and includes what was collected since, so decoding
        // has to run here, and short-lived copies count too.
        long before = GC.GetAllocatedBytesForCurrentThread();
        var failure = Record.Exception(() => ProtoUtils.DecodeMessage(type, data));
        long taken = GC.GetAllocatedBytesForCurrentThread() - before;

        Assert.True(failure is null or ProtoException, what);
        Assert.True(taken < 60L * data.Length, $"{what}: {data.Length} bytes took {taken}");
    }

    [Fact]
    public void Damaged_messages_are_read_or_refused_and_nothing_else()
    {
        var dice = new Random(8102);
        var types = SchemaFiles.Classes.Where(c => c.Fields.Count > 0).ToArray();
        int refused = 0;
        for (int round = 0; round < 10_000; round++)
        {
            var schema = types[dice.Next(types.Length)];
            var data = RandomRecord.Of(schema, dice, 0.3).Bytes;
            // There is no byte to damage in an empty record, and indexing into it would throw.
            if (data.Length == 0)
                continue;
            for (int i = dice.Next(1, 4); i > 0; i--)
                data[dice.Next(data.Length)] = (byte)dice.Next(256);
            // Keeps between half and all of the bytes, so some records are cut and others only
            // altered.
            data = data[..dice.Next(data.Length / 2, data.Length + 1)];

            var type = typeof(ProtoMessage).Assembly.GetType($"{typeof(ProtoMessage).Namespace}.{schema.Name}")!;
            try
            {
                // What can be read can be written, and reads the same again.
                var bytes = ProtoUtils.DecodeMessage(type, data).ToBytes();
                // Compared with the first rewriting and not with the damaged data, which may spell
                // the same values in another way.
                Assert.Equal(bytes, ProtoUtils.DecodeMessage(type, bytes).ToBytes());
            }
            catch (ProtoException)
            {
                refused++;
            }
        }
        // Guards the test itself: with too few refusals the damage would be too mild, with too
        // many hardly anything would be read.
        Assert.InRange(refused, 1_500, 9_500);
    }
}
