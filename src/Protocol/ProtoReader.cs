using System.Buffers.Binary;
using System.Collections;
using System.Runtime.CompilerServices;
using System.Text;

namespace Tarnhook.Protocol;

/// <summary>
/// Reads fields from bytes that nobody vouches for. Whatever they hold ends in a message or a
/// <see cref="ProtoException"/>, in time and memory that stay in proportion to their length.
/// </summary>
ref struct ProtoReader
{
    const int DeepestNesting = 64;
    const int LongMessage = 1 << 16;

    /// <summary>A power of two.</summary>
    const int KnownTexts = 1 << 13;
    const int PlacesOfText = 4;
    const int LongestKnown = 64;

    readonly ReadOnlySpan<byte> data;
    int pos;
    int end;
    int fieldStart;
    WireType type;
    int depth;

    /// <summary>
    /// Two bytes are enough to ask for an empty record, whose object may take two thousand. Real content needs
    /// six times its length in all; what asks for far more is refused before it is made.
    /// </summary>
    long allowance;

    /// <summary>Texts that were read before, in long messages: content says the same names again and again.</summary>
    readonly string?[]? texts;

    /// <summary>What repeated fields have brought so far: those of outer records first.</summary>
    ProtoMessage[] records = [];

    public int Records { get; private set; }

    public ProtoReader(ReadOnlySpan<byte> data)
    {
        this.data = data;
        end = data.Length;
        allowance = (1 << 20) + 32L * data.Length;
        if (data.Length >= LongMessage)
            texts = new string?[KnownTexts];
    }

    /// <summary>The number of the next field, or 0 at the end of the record.</summary>
    public int Next()
    {
        if (pos == end)
            return 0;
        fieldStart = pos;
        ulong header = Varint();
        type = (WireType)(header & 7);
        int field = header <= uint.MaxValue ? (int)(header >> 3) : 0;
        return field > 0 ? field : throw Error("a field number that cannot be");
    }

    /// <summary>Goes on to the next field if it carries this number too.</summary>
    public bool Again(int field)
    {
        int here = pos;
        if (pos != end && Next() == field)
            return true;
        pos = here;
        return false;
    }

    /// <summary>
    /// Steps through the numbers of a repeated field, which come one by one or packed into a block.
    /// <paramref name="to"/> starts at 0 and belongs to this method.
    /// </summary>
    public bool Element(ref int to, WireType packedAs)
    {
        if (to == 0)
        {
            if (type != WireType.Bytes)
            {
                to = -1;
                return true;
            }
            int length = Length();
            to = pos + length;
            type = packedAs;
        }
        if (to > 0 && pos > to)
            throw Error("a packed list that ends inside a number");
        return pos < to;
    }

    /// <param name="weight">About how many bytes an empty object of its class takes in memory.</param>
    public void Message(ProtoMessage into, int weight)
    {
        int length = Length();
        int outerEnd = end;
        Charge(weight);
        Deeper();
        end = pos + length;
        into.Read(ref this);
        end = outerEnd;
        depth--;
    }

    /// <summary>Reads one of a repeated field's records, which <see cref="Take(int, ref IList?)"/> puts into it.</summary>
    public void Record(ProtoMessage into, int weight)
    {
        Message(into, weight);
        if (Records == records.Length)
            Array.Resize(ref records, Math.Max(16, 2 * Records));
        records[Records++] = into;
    }

    /// <summary>Moves the records from the first on into their field, behind those that it has.</summary>
    public void Take(int first, ref IList? field)
    {
        var more = records.AsSpan(first..Records);
        Records = first;
        if (field is null)
        {
            field = more.ToArray();
            return;
        }
        if (field.IsFixedSize)
            field = new List<ProtoMessage>((ProtoMessage[])field);
        foreach (var record in more)
            field.Add(record);
    }

    public string String()
    {
        var text = Take(Length());
        if (text.Length == 0)
            return "";
        if (texts is null || text.Length > LongestKnown)
            return Encoding.UTF8.GetString(text);
        int place = Place(text);
        for (int i = 0; i < PlacesOfText; i++)
        {
            ref var known = ref texts[place ^ i];
            if (known is null)
                return known = Encoding.UTF8.GetString(text);
            if (Ascii.Equals(text, known))
                return known;
        }
        return texts[place] = Encoding.UTF8.GetString(text);
    }

    /// <summary>Where a text is kept: too many in one place only cost time.</summary>
    static int Place(ReadOnlySpan<byte> text)
    {
        const ulong factor = 0x9E3779B97F4A7C15;
        ulong hash = 0;
        for (; text.Length >= sizeof(ulong); text = text[sizeof(ulong)..])
            hash = (hash ^ BinaryPrimitives.ReadUInt64LittleEndian(text)) * factor;
        foreach (byte each in text)
            hash = (hash ^ each) * factor;
        return (int)(hash >> 32) & KnownTexts - 1;
    }

    public byte[] Bytes()
    {
        int length = Length();
        return Take(length).ToArray();
    }

    /// <summary>A bytes field that comes again goes on where it stopped.</summary>
    public byte[] Bytes(byte[]? before)
    {
        if (before is not { Length: > 0 })
            return Bytes();
        Charge(before.Length);
        int length = Length();
        return [.. before, .. Take(length)];
    }

    public int Int32()
    {
        long value = Int64();
        if (value == (int)value || type == WireType.Varint && value == (uint)value)
            return (int)value;
        throw Error("a number too large for its field");
    }

    /// <summary>A value of an enum that declares all numbers from the first to the last.</summary>
    public int Enum(int first, int last)
    {
        int value = Int32();
        return value >= first && value <= last ? value : throw Error($"{value} for an enum that ends at {last}");
    }

    public uint UInt32()
    {
        ulong value = UInt64();
        return value <= uint.MaxValue ? (uint)value : throw Error("a number too large for its field");
    }

    public long Int64() => type == WireType.Fixed32 ? (int)Fixed32() : (long)UInt64();

    public ulong UInt64() =>
        type switch
        {
            WireType.Varint => Varint(),
            WireType.Fixed32 => Fixed32(),
            WireType.Fixed64 => Fixed64(),
            _ => throw WrongType(),
        };

    public bool Bool() =>
        UInt64() switch
        {
            0 => false,
            1 => true,
            _ => throw Error("a truth value other than 0 and 1"),
        };

    public float Float()
    {
        if (type == WireType.Fixed32)
            return BitConverter.UInt32BitsToSingle(Fixed32());
        double value = Double();
        return float.IsInfinity((float)value) && !double.IsInfinity(value)
            ? throw Error("a number too large for its field")
            : (float)value;
    }

    public double Double() =>
        type switch
        {
            WireType.Fixed32 => BitConverter.UInt32BitsToSingle(Fixed32()),
            WireType.Fixed64 => BitConverter.UInt64BitsToDouble(Fixed64()),
            _ => throw WrongType(),
        };

    /// <summary>Keeps a field that the class does not declare.</summary>
    public void Unknown(int field, ProtoMessage owner)
    {
        int start = fieldStart;
        Skip(field);
        (owner.Unknown ??= new()).Add(data[start..pos]);
    }

    void Skip(int field)
    {
        switch (type)
        {
            case WireType.Varint:
                Varint();
                break;
            case WireType.Fixed32:
                Take(4);
                break;
            case WireType.Fixed64:
                Take(8);
                break;
            case WireType.Bytes:
                Take(Length());
                break;
            case WireType.GroupStart:
                SkipGroup(field);
                break;
            default:
                throw WrongType();
        }
    }

    void SkipGroup(int group)
    {
        Deeper();
        int field;
        while ((field = Next()) > 0 && type != WireType.GroupEnd)
            Skip(field);
        if (field != group)
            throw Error("a group without its end");
        depth--;
    }

    void Deeper()
    {
        if (++depth > DeepestNesting)
            throw Error("records nested too deep");
    }

    void Charge(int bytes)
    {
        if ((allowance -= bytes) < 0)
            throw Error("far more records than its length justifies");
    }

    int Length()
    {
        if (type != WireType.Bytes)
            throw WrongType();
        ulong length = Varint();
        return length <= (ulong)(end - pos) ? (int)length : throw Error("a length past the end");
    }

    uint Fixed32() => BinaryPrimitives.ReadUInt32LittleEndian(Take(4));

    ulong Fixed64() => BinaryPrimitives.ReadUInt64LittleEndian(Take(8));

    ReadOnlySpan<byte> Take(int length)
    {
        if (length > end - pos)
            throw Error("a value cut short");
        pos += length;
        return data.Slice(pos - length, length);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    ulong Varint()
    {
        if (pos < end && data[pos] < 0x80)
            return data[pos++];
        return LongVarint();
    }

    ulong LongVarint()
    {
        ulong value = 0;
        for (int shift = 0; pos < end; shift += 7)
        {
            byte part = data[pos++];
            if (shift == 63 && part > 1)
                throw Error("a number longer than 64 bits");
            value |= (ulong)(part & 0x7f) << shift;
            if (part < 0x80)
                return value;
        }
        throw Error("a value cut short");
    }

    readonly ProtoException WrongType() => Error($"a value of wire type {type} where another belongs");

    readonly ProtoException Error(string what) => new($"The message has {what}, before byte {pos}.");
}
