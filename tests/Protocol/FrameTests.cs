/*
 * Pins the byte form of frames and checks that they come out of a stream whole. The worked
 * examples hold FrameCodec to exact bytes in both directions. A seeded run then sends sixty frames
 * through ChoppyStream, whose short reads force FrameReader to join the pieces. The last test
 * hands over input that can't make a frame and expects an exception of a certain type.
 */
namespace Tarnhook.Protocol.Tests;

public class FrameTests
{
    static readonly FrameCodec Codec = new();

    static byte[] Hex(string text) => Convert.FromHexString(text.Replace(" ", ""));

    static byte[] Encode(ProtoMessage message, int sequenceNo, int requestNo) =>
        Codec.Encode(new(MessageCodes.CodeOf(message), sequenceNo, requestNo, message.ToBytes()));

    static SerializedMessage Entry(ProtoMessage message) =>
        new() { code = (uint)MessageCodes.CodeOf(message), data = message.ToBytes() };

    /// <summary>
    /// The first four bytes hold the length of the whole frame times 4096 plus the code, then come
    /// sequence and request number, all big-endian. HelloWorld has 11 bytes of payload, so 12 + 11
    /// = 23 = 0x17 with code 3 gives 00 01 70 03. A request number of -1 becomes FF FF FF FF.
    /// </summary>
    public static TheoryData<byte[], string> Examples =>
        new()
        {
            {
                Encode(
                    new HelloWorld
                    {
                        versionCode = 100,
                        osType = OperatingSystemType.ANDROID,
                        serverConfigId = "local",
                    },
                    1,
                    1
                ),
                "00 01 70 03 00 00 00 01 00 00 00 01 08 64 10 00 22 05 6c 6f 63 61 6c"
            },
            {
                Encode(new HelloWorldReply { isVersionCurrent = true, authId = "dev-1" }, 1, 1),
                "00 01 50 04 00 00 00 01 00 00 00 01 08 01 12 05 64 65 76 2d 31"
            },
            {
                Encode(
                    new MultiMessageRequest
                    {
                        requests = { Entry(new MyProfileRequest()), Entry(new RequestAppsflyerEvents()) },
                    },
                    3,
                    3
                ),
                "00 01 90 62 00 00 00 03 00 00 00 03 0a 04 08 08 12 00 0a 05 08 91 03 12 00"
            },
            { Encode(new MultiMessageReply(), 9, 7), "00 00 c0 2f 00 00 00 09 00 00 00 07" },
            { Codec.Encode(new(1, 1, 5, [0x0a, 0x0b])), "00 00 E0 01 00 00 00 01 00 00 00 05 0A 0B" },
            { Codec.Encode(new(0x5ff, 0, -1, [0])), "00 00 D5 FF 00 00 00 00 FF FF FF FF 00" },
        };

    [Theory]
    [MemberData(nameof(Examples))]
    public void Frames_have_their_exact_bytes(byte[] frame, string bytes)
    {
        Assert.Equal(Hex(bytes), frame);
        var back = Codec.Decode(frame, frame.Length, out int read)!;
        Assert.Equal(frame.Length, read);
        Assert.Equal(frame, Codec.Encode(back));
    }

    [Fact]
    public async Task Frames_arrive_whole_however_the_stream_cuts_them()
    {
        var dice = new Random(5);
        // The fixed seed makes a failure repeatable. Frame 30 has the largest payload allowed, and
        // the first ones are small enough to be empty at times.
        var frames = Enumerable
            .Range(1, 60)
            .Select(i => new Frame(i, i, -i, new byte[i == 30 ? FrameCodec.MaxPayloadLength : dice.Next(3 * i * i)]))
            .ToArray();
        foreach (var frame in frames)
            dice.NextBytes(frame.payload);
        var stream = new ChoppyStream(frames.SelectMany(Codec.Encode).ToArray(), dice);

        var reader = new FrameReader();
        foreach (var expected in frames)
        {
            var frame = await reader.ReadAsync(stream);
            // A record compares its array by reference, so both payloads give way to the one
            // shared empty array here and their bytes are compared on the next line.
            Assert.Equal(expected with { payload = [] }, frame! with { payload = [] });
            Assert.Equal(expected.payload, frame.payload);
        }
        // An end of the stream between two frames is no error and gives null.
        Assert.Null(await reader.ReadAsync(stream));
    }

    [Fact]
    public async Task A_stream_that_cannot_hold_a_frame_is_refused()
    {
        var tooShort = new FrameReader();
        // B0 01 stands for a length of 11, less than the 12 bytes of the header alone.
        tooShort.Add(Hex("00 00 B0 01 00 00 00 00 00 00 00 00"));
        Assert.Throws<ProtoException>(tooShort.Next);

        // E0 01 announces 14 bytes, but the stream ends after 13.
        var cut = new MemoryStream(Hex("00 00 E0 01 00 00 00 01 00 00 00 05 0A"));
        await Assert.ThrowsAsync<ProtoException>(async () => await new FrameReader().ReadAsync(cut));

        Assert.Throws<ArgumentException>(() => Codec.Encode(new(1, 0, 0, new byte[FrameCodec.MaxPayloadLength + 1])));
    }

    sealed class ChoppyStream(byte[] data, Random dice) : MemoryStream(data)
    {
        public override ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancel = default) =>
            base.ReadAsync(buffer[..Math.Min(buffer.Length, dice.Next(1, 5000))], cancel);
    }
}
