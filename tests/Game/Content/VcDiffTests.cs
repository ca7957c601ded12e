using Tarnhook.Content.Patches;

namespace Tarnhook.Tests.Content;

public class VcDiffTests
{
    const int FromOriginal = 1;
    const int FromOutput = 2;
    const int Checked = 4;
    static readonly byte[] original = [.. "0123456789abcdef"u8];

    /// <summary>A header and windows; lengths below 128 are one byte each.</summary>
    static byte[] Delta(params byte[][] windows) => [0xd6, 0xc3, 0xc4, 0, 0, .. windows.SelectMany(w => w)];

    static byte[] Window(int indicator, byte[] segment, int length, string data, byte[] codes, byte[] addresses)
    {
        byte[] body =
        [
            (byte)length,
            0,
            (byte)data.Length,
            (byte)codes.Length,
            (byte)addresses.Length,
            .. data.Select(c => (byte)c),
            .. codes,
            .. addresses,
        ];
        return [(byte)indicator, .. segment, (byte)body.Length, .. body];
    }

    public static TheoryData<string, byte[]> Deltas =>
        new()
        {
            { "hello", Delta(Window(0, [], 5, "hello", [6], [])) },
            // Size in the instructions, then a run.
            { "hellozzz", Delta(Window(0, [], 8, "helloz", [1, 5, 0, 3], [])) },
            // One byte, and a copy that runs into itself: "here" minus 1, size 10.
            { "aaaaaaaaaaa", Delta(Window(0, [], 11, "a", [2, 35, 10], [1])) },
            // From the original, twice; the second time by the place used last.
            { "4567894567", Delta(Window(FromOriginal, [10, 2], 10, "", [22, 52], [2, 0])) },
            // Add 1 and copy 4 in one code; then a window that copies from the output of the first.
            {
                "x0123x012",
                Delta(Window(FromOriginal, [4, 0], 5, "x", [163], [0]), Window(FromOutput, [4, 0], 4, "", [20], [0]))
            },
            { "hello", Delta([Checked, 15, 5, 0, 5, 1, 0, 0x06, 0x2c, 0x02, 0x15, .. "hello"u8, 6]) },
            // Nobody has to know how long a window is.
            { "hello", Delta([0, 0, 5, 0, 5, 1, 0, .. "hello"u8, 6]) },
            { "", Delta() },
        };

    [Theory]
    [MemberData(nameof(Deltas))]
    public void Patches_lead_to_the_new_content(string expected, byte[] delta)
    {
        Assert.Equal(expected, System.Text.Encoding.ASCII.GetString(TkVcDiffDecoderControl.Decode(original, delta)));

        // Application data in front is skipped.
        byte[] marked = [.. delta[..4], 4, 3, 9, 9, 9, .. delta[5..]];
        Assert.Equal(expected, System.Text.Encoding.ASCII.GetString(TkVcDiffDecoderControl.Decode(original, marked)));
    }

    public static TheoryData<string, byte[]> Damaged =>
        new()
        {
            { "Invalid VCDIFF header in delta stream", [1, 2, 3, 4, 5] },
            { "Unexpected end of data.", [0xd6, 0xc3] },
            { "VcdiffDecoder can only read delta streams of version 0", [0xd6, 0xc3, 0xc4, 1, 0] },
            { "VcdiffDecoder does not handle delta stream using secondary compressors", [0xd6, 0xc3, 0xc4, 0, 1] },
            { "Target span does not have enough space.", Delta(Window(0, [], 4, "hello", [6], [])) },
            { "Source span does not have enough space.", Delta(Window(FromOriginal, [4, 0], 5, "", [21], [0])) },
            { "Source span does not have enough space.", Delta(Window(0, [], 4, "", [20], [0])) },
            { "Unexpected end of data.", Delta(Window(FromOriginal, [9, 9], 4, "", [20], [0])) },
            { "The patch leads to more than any content has.", Delta([0, 7, 0x87, 0xff, 0xff, 0xff, 0x7f, 0, 0]) },
            { "Invalid checksum after decoding window", Delta([Checked, 11, 1, 0, 1, 1, 0, 0, 0, 0, 0, (byte)'a', 2]) },
        };

    [Theory]
    [MemberData(nameof(Damaged))]
    public void Damaged_patches_are_refused(string message, byte[] delta) =>
        Assert.Equal(
            message,
            Assert.Throws<InvalidDataException>(() => TkVcDiffDecoderControl.Decode(original, delta)).Message
        );

    [Fact]
    public void A_patch_may_bring_its_own_codes()
    {
        // A patch of the usual table (1536 bytes): its byte 6 becomes 2, so that code 6 is a run in place of an addition.
        byte[] codes = Delta([FromOriginal, 0x8c, 0, 0, 15, 0x8c, 0, 0, 1, 6, 2, 2, 19, 6, 2, 19, 0x8b, 0x79, 0, 7]);
        byte[] delta =
        [
            .. (byte[])[0xd6, 0xc3, 0xc4, 0, 2, (byte)(codes.Length + 2), 4, 3],
            .. codes,
            .. Window(0, [], 5, "z", [6], []),
        ];
        Assert.Equal("zzzzz"u8, TkVcDiffDecoderControl.Decode(original, delta));
    }
}
