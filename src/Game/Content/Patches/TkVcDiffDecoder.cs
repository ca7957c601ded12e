/*
 * Rebuilds content from the original bytes and a binary delta. Decode reads the header, which may
 * replace the code table and the address cache, counts the output length in a dry pass when no
 * array was given, and then decodes one window after another. Each window takes its source from
 * the original or from earlier output, splits its body into data, instructions and addresses, and
 * lets Fill run the instructions. The position and the tables live in fields and are not set back,
 * so an instance serves a single Decode call.
 */
namespace Tarnhook.Content.Patches;

/// <summary>Makes the new content from the one that came with the game and a VCDIFF patch (RFC 3284).</summary>
public static class TkVcDiffDecoderControl
{
    /// <param name="output">Takes the result; without it an array of exactly its length is made.</param>
    /// <exception cref="InvalidDataException">The patch is damaged, or made against something else.</exception>
    public static byte[] Decode(byte[] original, byte[] delta, byte[]? output = null)
    {
        ArgumentNullException.ThrowIfNull(delta);
        ArgumentNullException.ThrowIfNull(original);
        return new TkVcDiffDecoder(original, output).Decode(delta);
    }
}

/// <summary>One run over one patch.</summary>
sealed class TkVcDiffDecoder(byte[] original, byte[]? output)
{
    /// <summary>Ten times what content has ever needed: a patch of a few bytes can ask for any length.</summary>
    const int LargestOutput = 1 << 28;

    CodeTable codeTable = CodeTable.Default;
    /// <summary>
    /// The sizes fit the default table, whose copy modes run from 0 to 8: two fixed ones, four near
    /// and three same.
    /// </summary>
    AddressCache cache = new(nearSize: 4, sameSize: 3);
    /// <summary>
    /// The output bytes claimed by windows so far, and so the start of the next one.
    /// </summary>
    int position;

    public byte[] Decode(ReadOnlySpan<byte> delta)
    {
        var reader = new PatchReader(delta);
        ReadHeader(ref reader);
        // The reader is a struct passed by value, so counting leaves this one standing at the
        // first window.
        output ??= new byte[CountOutput(reader)];
        while (!reader.IsAtEnd)
            DecodeWindow(ref reader);
        return output;
    }

    void ReadHeader(ref PatchReader reader)
    {
        if (!reader.Bytes(3).SequenceEqual<byte>([0xd6, 0xc3, 0xc4]))
            throw new InvalidDataException("Invalid VCDIFF header in delta stream");
        if (reader.Byte() != 0)
            throw new InvalidDataException("VcdiffDecoder can only read delta streams of version 0");
        int indicator = reader.Byte();
        if ((indicator & 1) != 0)
            throw new InvalidDataException("VcdiffDecoder does not handle delta stream using secondary compressors");
        if (indicator > 7)
            throw new InvalidDataException("Invalid header indicator - bits 3-7 not all zero.");
        if ((indicator & 2) != 0)
            ReadCodeTable(ref reader);
        // This block plays no part in decoding and is skipped to reach the first window.
        if ((indicator & 4) != 0)
            reader.Bytes(reader.Integer());
    }

    /// <summary>A patch can bring codes of its own, as a patch of the usual ones.</summary>
    void ReadCodeTable(ref PatchReader reader)
    {
        int length = reader.Integer();
        // Arguments are evaluated from left to right, so the near size is the first byte and the
        // same size the second.
        var ownCache = new AddressCache(reader.Byte(), reader.Byte());
        // The length includes the two size bytes just read, which is why the inner patch has
        // length - 2 bytes.
        if (length < 2)
            throw new InvalidDataException("Unexpected end of data.");
        // The inner patch is decoded with the default table and a cache of its own. The fixed
        // output of 1536 bytes makes a patch that writes more than a table fail in DecodeWindow.
        var table = new TkVcDiffDecoder(CodeTable.Default.GetBytes(), new byte[CodeTable.ByteLength]);
        codeTable = new(table.Decode(reader.Bytes(length - 2)));
        cache = ownCache;
    }

    /// <summary>
    /// Reads the same fields in the same order as DecodeWindow but skips the sections, so a change
    /// to the window layout has to be made in both.
    /// </summary>
    static int CountOutput(PatchReader reader)
    {
        // A long, because the limit is checked after the addition: a length up to int.MaxValue
        // still fits, and the final cast stays in range.
        long total = 0;
        while (!reader.IsAtEnd)
        {
            int indicator = reader.Byte();
            if ((indicator & 3) != 0)
            {
                reader.Integer();
                reader.Integer();
            }
            total += ReadLength(ref reader);
            if (total > LargestOutput)
                throw new InvalidDataException("The patch leads to more than any content has.");
            reader.Byte();
            int[] sections = [reader.Integer(), reader.Integer(), reader.Integer()];
            if ((indicator & 4) != 0)
                reader.UInt32();
            foreach (int length in sections)
                reader.Bytes(length);
        }
        return (int)total;
    }

    /// <summary>Of what a window leads to. How long it is itself follows from its sections, whatever it says before.</summary>
    static int ReadLength(ref PatchReader window)
    {
        window.Integer();
        return window.Integer();
    }

    void DecodeWindow(ref PatchReader reader)
    {
        int indicator = reader.Byte();
        if (indicator > 7)
            throw new InvalidDataException("Invalid window indicator - bits 3-7 not all zero.");
        // The segment is read before position moves, so a window that copies from the output sees
        // only what earlier windows wrote.
        var source = (indicator & 3) switch
        {
            0 => default,
            1 => ReadSegment(ref reader, original),
            2 => ReadSegment(ref reader, output.AsSpan(0, position)),
            _ => throw new InvalidDataException("Invalid window indicator - bits 0 and 1 both set."),
        };
        int length = ReadLength(ref reader);
        // Subtracting avoids the overflow that position + length could run into with a huge
        // length.
        if (length > output!.Length - position)
            throw new InvalidDataException("Target span does not have enough space.");
        var target = output.AsSpan(position, length);
        position += length;
        if (reader.Byte() != 0)
            throw new InvalidDataException("VcdiffDecoder is unable to handle compressed delta sections.");

        int dataLength = reader.Integer();
        int instructionsLength = reader.Integer();
        int addressesLength = reader.Integer();
        uint? checksum = (indicator & 4) != 0 ? reader.UInt32() : null;
        var data = new PatchReader(reader.Bytes(dataLength));
        var instructions = new PatchReader(reader.Bytes(instructionsLength));
        var addresses = new PatchReader(reader.Bytes(addressesLength));
        // Addresses count from the start of this window's source, so those of the window before
        // mean nothing here.
        cache.Reset();
        Fill(target, source, ref data, ref instructions, ref addresses);
        if (checksum is { } expected && expected != Adler32.ComputeChecksum(1, target))
            throw new InvalidDataException("Invalid checksum after decoding window");
    }

    static ReadOnlySpan<byte> ReadSegment(scoped ref PatchReader reader, ReadOnlySpan<byte> from)
    {
        int length = reader.Integer();
        int start = reader.Integer();
        return start <= from.Length && length <= from.Length - start
            ? from.Slice(start, length)
            : throw new InvalidDataException("Unexpected end of data.");
    }

    void Fill(
        scoped Span<byte> target,
        scoped ReadOnlySpan<byte> source,
        ref PatchReader data,
        ref PatchReader instructions,
        ref PatchReader addresses
    )
    {
        int at = 0;
        while (!instructions.IsAtEnd)
        {
            var (first, second) = codeTable[instructions.Byte()];
            // Both run in order; codes that stand for one instruction have NoOp as the second.
            foreach (var instruction in (ReadOnlySpan<Instruction>)[first, second])
            {
                if (instruction.Type == InstructionType.NoOp)
                    continue;
                // In the default table code 5 adds 4 bytes, while code 1 has size 0 and reads its
                // size here.
                int size = instruction.Size > 0 ? instruction.Size : instructions.Integer();
                if (size > target.Length - at)
                    throw new InvalidDataException("Target span does not have enough space.");
                var piece = target.Slice(at, size);
                switch (instruction.Type)
                {
                    case InstructionType.Add:
                        data.Bytes(size).CopyTo(piece);
                        break;
                    case InstructionType.Run:
                        piece.Fill((byte)data.Byte());
                        break;
                    case InstructionType.Copy:
                        // Source and target share one address space: with a source of 100 bytes
                        // and at = 20, here is 120 and address 110 means target[10]. A copy that
                        // begins in the source must also end there.
                        int from = cache.DecodeAddress(at + source.Length, instruction.Mode, ref addresses);
                        if (from >= source.Length)
                            Repeat(target, from - source.Length, at, size);
                        else if (size <= source.Length - from)
                            source.Slice(from, size).CopyTo(piece);
                        else
                            throw new InvalidDataException("Source span does not have enough space.");
                        break;
                    default:
                        throw new InvalidDataException("Invalid instruction type found.");
                }
                at += size;
            }
        }
    }

    /// <summary>Byte by byte: a copy that runs into itself goes on with what it has just written.</summary>
    static void Repeat(Span<byte> target, int from, int to, int size)
    {
        // With from 0, to 2 and size 4, the bytes A B grow to A B A B A B. Span.CopyTo would not
        // do, since it treats overlapping spans as if the source were copied away first.
        for (int i = 0; i < size; i++)
            target[to + i] = target[from + i];
    }
}
