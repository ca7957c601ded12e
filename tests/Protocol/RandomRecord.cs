/*
 * Makes test data for the message classes without using their code, so that a fault in them can't
 * hide itself. Of walks the fields of a schema type, Add decides whether and how often a field
 * occurs, and Put writes tag and value and returns the value. Sub-records come from Of again. All
 * draws come from the one Random passed in, so a seed gives the same record each time.
 */
using System.Text;
using Google.Protobuf.Reflection;
using Kind = Google.Protobuf.Reflection.FieldDescriptorProto.Type;
using Label = Google.Protobuf.Reflection.FieldDescriptorProto.Label;

namespace Tarnhook.Protocol.Tests;

/// <summary>Writes a random record in proto2 form, from the schema alone, and remembers its single values by name.</summary>
sealed class RandomRecord(Random dice, double filled)
{
    readonly MemoryStream written = new();

    /// <summary>
    /// Holds what was put on the wire: an enum as its int and a sub-record as a RandomRecord.
    /// Repeated fields are missing here and can only be checked through Bytes.
    /// </summary>
    public Dictionary<string, object> Values { get; } = [];

    public static RandomRecord Of(DescriptorProto type, Random dice, double filled)
    {
        var record = new RandomRecord(dice, filled);
        // Ascending by number, because the tests compare the whole record with what the message
        // class writes.
        foreach (var field in type.Fields.OrderBy(f => f.Number))
            record.Add(field);
        return record;
    }

    public byte[] Bytes => written.ToArray();

    void Add(FieldDescriptorProto field)
    {
        // Required fields are written whatever the dice say. For the others NextDouble stays below
        // 1, so filled = 0 leaves all of them out and filled = 1 takes all of them in.
        if (field.label == Label.LabelRequired)
            Values[field.Name] = Put(field);
        else if (dice.NextDouble() >= filled)
            return;
        else if (field.label == Label.LabelOptional)
            Values[field.Name] = Put(field);
        else
            for (int i = dice.Next(1, 4); i > 0; i--)
                Put(field);
    }

    object Put(FieldDescriptorProto field)
    {
        // Proto wire types: 1 is eight bytes, 5 is four bytes, 2 has a length in front, and 0 is a
        // varint.
        int wireType = field.type switch
        {
            Kind.TypeDouble => 1,
            Kind.TypeString or Kind.TypeBytes or Kind.TypeMessage => 2,
            Kind.TypeFloat => 5,
            _ => 0,
        };
        // A repeated field gets its tag with each value, so lists are written unpacked. Field 100
        // as a varint gives 800, written as A0 06.
        Varint((ulong)(field.Number << 3 | wireType));
        // Every length of number occurs, and so do the ends of the range.
        ulong number = (ulong)dice.NextInt64(long.MinValue, long.MaxValue) >> dice.Next(64);
        switch (field.type)
        {
            case Kind.TypeInt32:
                // Widening from int keeps the sign, as proto wants it: -1 takes ten bytes and not
                // five.
                Varint((ulong)(int)number);
                return (int)number;
            case Kind.TypeUint32:
                Varint((uint)number);
                return (uint)number;
            case Kind.TypeInt64:
                Varint(number);
                return (long)number;
            case Kind.TypeUint64:
                Varint(number);
                return number;
            case Kind.TypeBool:
                Varint(number & 1);
                return (number & 1) == 1;
            case Kind.TypeEnum:
                var values = SchemaFiles.EnumByName[field.TypeName].Values;
                int value = values[dice.Next(values.Count)].Number;
                Varint((ulong)value);
                return value;
            case Kind.TypeFloat:
                float single = dice.NextSingle();
                written.Write(BitConverter.GetBytes(single));
                return single;
            case Kind.TypeDouble:
                double real = dice.NextDouble();
                written.Write(BitConverter.GetBytes(real));
                return real;
            case Kind.TypeString:
                // The three characters take 2, 4 and 1 bytes in UTF-8, so 19 repeats make 133
                // bytes and need a length of two bytes. No repeats give an empty text.
                var text = string.Concat(Enumerable.Repeat("å𝄞x", dice.Next(60)));
                Block(Encoding.UTF8.GetBytes(text));
                return text;
            case Kind.TypeBytes:
                var bytes = new byte[dice.Next(200)];
                dice.NextBytes(bytes);
                Block(bytes);
                return bytes;
            default:
                // Thinner with each level, or the root of all content would never end.
                var inner = Of(SchemaFiles.ClassByName[field.TypeName], dice, filled / 4);
                Block(inner.Bytes);
                return inner;
        }
    }

    void Block(byte[] block)
    {
        Varint((ulong)block.Length);
        written.Write(block);
    }

    void Varint(ulong value)
    {
        // Seven bits at a time, lowest first, with the high bit set while more follow: 300 becomes
        // AC 02. Zero skips the loop and is written as one byte.
        for (; value >= 0x80; value >>= 7)
            written.WriteByte((byte)(value | 0x80));
        written.WriteByte((byte)value);
    }
}
