/*
 * Turns the mode and operand of a copy instruction into an absolute address. Each decoded address
 * is stored for later near and same lookups, so results depend on the order of calls: the decoder
 * resets the cache for each window and then decodes its copies in sequence.
 */
namespace Tarnhook.Content.Patches;

/// <summary>The places that a patch copied from last, so that it can name them with fewer bytes.</summary>
sealed class AddressCache(int nearSize, int sameSize)
{
    const int SelfMode = 0;
    const int HereMode = 1;

    readonly int[] near = new int[nearSize];
    readonly int[] same = new int[sameSize * 256];
    int nextNearSlot;

    public void Reset()
    {
        Array.Clear(near);
        Array.Clear(same);
        nextNearSlot = 0;
    }

    /// <param name="here">The place where the copy will be written.</param>
    public int DecodeAddress(int here, int mode, ref PatchReader addresses)
    {
        // With sizes 4 and 3, mode 7 and the byte 10 read same[266].
        int address = mode switch
        {
            SelfMode => addresses.Integer(),
            HereMode => here - addresses.Integer(),
            _ when mode - 2 < nearSize => near[mode - 2] + addresses.Integer(),
            _ when mode - 2 - nearSize < sameSize => same[(mode - 2 - nearSize) * 256 + addresses.Byte()],
            _ => throw new InvalidDataException("Invalid address mode found."),
        };
        // A near sum that overflows turns negative and is refused here too.
        if (address < 0 || address >= here)
            throw new InvalidDataException("Source span does not have enough space.");
        if (nearSize > 0)
        {
            near[nextNearSlot] = address;
            nextNearSlot = (nextNearSlot + 1) % nearSize;
        }
        if (sameSize > 0)
            same[address % same.Length] = address;
        return address;
    }
}
