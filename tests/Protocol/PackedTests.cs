/*
 * Checks that Packed.Parse reads a gzipped message and refuses one that unpacks to more than
 * Packed.Largest.
 */
using System.IO.Compression;

namespace Tarnhook.Protocol.Tests;

public class PackedTests
{
    static byte[] Pack(byte[] bytes)
    {
        using var packed = new MemoryStream();
        // Disposing writes the end of the gzip data, so ToArray has to wait for it; it works on a
        // closed MemoryStream too.
        using (var gzip = new GZipStream(packed, CompressionLevel.Optimal))
            gzip.Write(bytes);
        return packed.ToArray();
    }

    [Fact]
    public void A_small_message_cannot_fill_the_memory()
    {
        var water = new FisheryDynamicModel { id = "lake" };
        Assert.Equal("lake", Packed.Parse<FisheryDynamicModel>(Pack(water.ToBytes())).id);
        var bomb = Pack(new byte[Packed.Largest + 1]);
        Assert.True(bomb.Length < 20_000);
        Assert.Throws<InvalidDataException>(() => Packed.Parse<FisheryDynamicModel>(bomb));
    }
}
