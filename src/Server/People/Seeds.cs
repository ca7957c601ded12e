namespace Tarnhook.Server.People;

/// <summary>Turns words into seeds for dice, the same in every process; a string's own hash is not.</summary>
public static class Seeds
{
    public static ulong Of(string text)
    {
        // FNV-1a.
        ulong hash = 0xCBF29CE484222325;
        foreach (char letter in text)
            hash = (hash ^ letter) * 0x100000001B3;
        return hash;
    }
}
