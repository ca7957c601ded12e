namespace Tarnhook.Content.Patches;

enum InstructionType : byte
{
    NoOp = 0,
    Add = 1,
    Run = 2,
    Copy = 3,
}

/// <param name="Size">0 when the size follows the code.</param>
/// <param name="Mode">How a copy names the place it copies from.</param>
readonly record struct Instruction(InstructionType Type, byte Size = 0, byte Mode = 0);

/// <summary>The one or two instructions that each code of a VCDIFF patch (RFC 3284) stands for.</summary>
sealed class CodeTable
{
    const int Codes = 256;
    public const int ByteLength = 6 * Codes;

    public static readonly CodeTable Default = new(BuildDefaultCodeTable());

    readonly (Instruction First, Instruction Second)[] entries;

    CodeTable(IEnumerable<(Instruction, Instruction)> entries) => this.entries = [.. entries];

    /// <summary>Six columns one after another: the types of both instructions, their sizes, their modes.</summary>
    public CodeTable(ReadOnlySpan<byte> bytes)
    {
        entries = new (Instruction, Instruction)[Codes];
        for (int i = 0; i < Codes; i++)
            entries[i] = (At(bytes, i), At(bytes, Codes + i));

        static Instruction At(ReadOnlySpan<byte> bytes, int i) =>
            new((InstructionType)bytes[i], bytes[2 * Codes + i], bytes[4 * Codes + i]);
    }

    public (Instruction First, Instruction Second) this[int code] => entries[code];

    public byte[] GetBytes() =>
        [
            .. entries.Select(e => (byte)e.First.Type),
            .. entries.Select(e => (byte)e.Second.Type),
            .. entries.Select(e => e.First.Size),
            .. entries.Select(e => e.Second.Size),
            .. entries.Select(e => e.First.Mode),
            .. entries.Select(e => e.Second.Mode),
        ];

    /// <summary>The table of section 5.6.</summary>
    static IEnumerable<(Instruction, Instruction)> BuildDefaultCodeTable()
    {
        yield return (new(InstructionType.Run), default);
        for (byte size = 0; size <= 17; size++)
            yield return (new(InstructionType.Add, size), default);
        for (byte mode = 0; mode <= 8; mode++)
        {
            yield return (new(InstructionType.Copy, 0, mode), default);
            for (byte size = 4; size <= 18; size++)
                yield return (new(InstructionType.Copy, size, mode), default);
        }
        for (byte mode = 0; mode <= 8; mode++)
        for (byte add = 1; add <= 4; add++)
        for (byte copy = 4; copy <= (mode <= 5 ? 6 : 4); copy++)
            yield return (new(InstructionType.Add, add), new(InstructionType.Copy, copy, mode));
        for (byte mode = 0; mode <= 8; mode++)
            yield return (new(InstructionType.Copy, 4, mode), new(InstructionType.Add, 1));
    }
}
