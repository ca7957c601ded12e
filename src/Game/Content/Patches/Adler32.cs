namespace Tarnhook.Content.Patches;

/// <summary>The checksum of RFC 1950.</summary>
static class Adler32
{
    const uint Modulus = 65521;

    /// <summary>So many bytes can be added up before a sum leaves 32 bits.</summary>
    const int Most = 5552;

    /// <param name="initial">1 at the start, or the checksum of the bytes before.</param>
    public static uint ComputeChecksum(uint initial, ReadOnlySpan<byte> data)
    {
        uint low = initial & 0xffff;
        uint high = initial >> 16;
        while (!data.IsEmpty)
        {
            int length = Math.Min(data.Length, Most);
            foreach (byte b in data[..length])
                high += low += b;
            low %= Modulus;
            high %= Modulus;
            data = data[length..];
        }
        return high << 16 | low;
    }
}
