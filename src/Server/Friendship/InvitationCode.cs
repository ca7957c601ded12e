namespace Tarnhook.Server.Friendship;

/// <summary>
/// The code by which somebody brings others. It follows from a number of his, so everybody has one, and none has to be kept.
/// </summary>
public static class InvitationCode
{
    /// <summary>Nothing that looks like something else.</summary>
    const string Signs = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";
    const int Length = 5,
        Bits = 5 * Length;

    /// <summary>Neighbours get codes that have nothing in common; the second undoes the first.</summary>
    const uint Stride = 0x13A5_2B7D & Mask,
        Mask = (1 << Bits) - 1;

    public static string Of(int number)
    {
        var left = (uint)number * Stride & Mask;
        Span<char> code = stackalloc char[Length + 1];
        var check = 0;
        for (var i = 0; i < Length; i++, left >>= 5)
        {
            var value = (int)(left & 31);
            code[i] = Signs[value];
            check += Weight(i) * value;
        }
        code[Length] = Signs[check & 31];
        return new(code);
    }

    /// <summary>As people type it. None for what nobody can have, such as a code with one wrong letter.</summary>
    public static int? Read(string? typed)
    {
        string code = string.Concat((typed ?? "").Where(char.IsLetterOrDigit)).ToUpperInvariant();
        if (code.Length != Length + 1)
            return null;
        uint scattered = 0;
        for (var i = 0; i < Length; i++)
        {
            if (Signs.IndexOf(code[i]) is not (>= 0 and var value))
                return null;
            scattered |= (uint)value << 5 * i;
        }
        var number = (int)(scattered * Back & Mask);
        return Of(number) == code ? number : null;
    }

    /// <summary>An odd one: no single wrong letter leaves the sum as it was.</summary>
    static int Weight(int place) => 2 * place + 1;

    /// <summary>By which <see cref="Stride"/> becomes 1 again.</summary>
    static uint Back { get; } = Invert(Stride);

    static uint Invert(uint odd)
    {
        var inverse = odd;
        // Each round doubles the bits that are right.
        for (var right = 3; right < Bits; right *= 2)
            inverse *= 2 - odd * inverse;
        return inverse & Mask;
    }
}
