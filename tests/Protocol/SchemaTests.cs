/*
 * Holds the message classes and enums against the schema files. Records made by RandomRecord are
 * decoded, compared property by property and written again; further tests compare default values,
 * enum members and the numbering of messages. Schema names are turned into .NET types by TypeOf,
 * so a type that is missing fails there with its name.
 */
using Google.Protobuf.Reflection;

namespace Tarnhook.Protocol.Tests;

public class SchemaTests
{
    static Type TypeOf(string name) =>
        typeof(ProtoMessage).Assembly.GetType($"{typeof(ProtoMessage).Namespace}.{name}", throwOnError: true)!;

    [Fact]
    public void Every_class_reads_and_writes_what_the_schema_says()
    {
        var classes = SchemaFiles.Classes.ToArray();
        Assert.NotEmpty(classes);
        // Side by side, since most of the time goes into compiling each class at its first use.
        Parallel.For(0, classes.Length, i => Check(classes[i], new Random(i)));

        static void Check(DescriptorProto type, Random dice)
        {
            // Only the required fields, about half of the rest, then all of them.
            foreach (double filled in (double[])[0, 0.5, 1])
            {
                var record = RandomRecord.Of(type, dice, filled);
                var message = ProtoUtils.DecodeMessage(TypeOf(type.Name), record.Bytes);
                foreach (var (name, value) in record.Values)
                    Compare($"{type.Name}.{name}", value, message.GetType().GetProperty(name)!.GetValue(message));
                // This also covers repeated fields, which Values doesn't have, and the order in
                // which fields are written.
                Assert.True(record.Bytes.AsSpan().SequenceEqual(message.ToBytes()), $"{type.Name} changed on its way");
            }
        }

        static void Compare(string field, object expected, object? actual)
        {
            // Sub-records are compared by their bytes; if the message has none, actual becomes
            // null and the check fails.
            if (expected is RandomRecord inner)
                (expected, actual) = (inner.Bytes, (actual as ProtoMessage)?.ToBytes());
            else if (actual is Enum)
                actual = Convert.ToInt32(actual);
            // Boxed numbers are equal only if their types are too, so a property that is int where
            // the schema has uint32 fails even with the same value. Arrays need their content
            // compared.
            Assert.True(
                Equals(expected, actual) || expected is byte[] e && actual is byte[] a && e.SequenceEqual(a),
                field
            );
        }
    }

    [Fact]
    public void What_is_not_set_reads_as_its_default()
    {
        int declared = 0;
        foreach (var type in SchemaFiles.Classes)
        foreach (var field in type.Fields.Where(f => f.DefaultValue is { Length: > 0 }))
        {
            declared++;
            var value = TypeOf(type.Name)
                .GetProperty(field.Name)!
                .GetValue(Activator.CreateInstance(TypeOf(type.Name)));
            // The schema writes true where .NET prints True, hence no regard for case.
            Assert.Equal(field.DefaultValue, value!.ToString(), ignoreCase: true);
        }
        // Without any declared default the loops would check nothing and still pass.
        Assert.NotEqual(0, declared);
        Assert.Equal(GameModelType.FULL, new LoginReply().modelType);
    }

    [Fact]
    public void Every_enum_has_the_members_of_the_schema()
    {
        Assert.NotEmpty(SchemaFiles.EnumByName);
        foreach (var (fullName, schema) in SchemaFiles.EnumByName)
        {
            // Keeps what follows the first "Proto.", drops "Content." and joins a nested enum to
            // its class with a plus, as reflection names it.
            var type = TypeOf(fullName.Split("Proto.", 2)[1].Replace("Content.", "").Replace('.', '+'));
            Assert.Equal(
                schema.Values.Select(v => (v.Name, v.Number)).Order(),
                Enum.GetNames(type).Select(n => (n, (int)Enum.Parse(type, n))).Order()
            );
        }
    }

    [Fact]
    public void Wire_codes_count_the_messages_in_their_order()
    {
        // Codes start at 1 and follow the order in messages.proto. This ties the two together but
        // would still hold if both moved, so the known numbers below fix some of them.
        Assert.Equal(
            SchemaFiles.Messages.MessageTypes.Select(m => m.Name),
            Enumerable.Range(1, MessageCodes.Count).Select(c => MessageCodes.TypeOf(c).Name)
        );
        // One that was put between others would give all behind it another number.
        (int Code, Type Type)[] known =
        [
            (1, typeof(Hello)),
            (47, typeof(MultiMessageReply)),
            (98, typeof(MultiMessageRequest)),
            (1357, typeof(CupPlayerRankingEntry)),
        ];
        foreach (var (code, type) in known)
        {
            Assert.Equal(code, MessageCodes.CodeOf(type));
            Assert.IsType(type, MessageCodes.Create(code));
        }
        // The numbers just outside the range at both ends, and a negative one.
        foreach (int code in (int[])[0, -1, MessageCodes.Count + 1])
            Assert.Throws<KeyNotFoundException>(() => MessageCodes.TypeOf(code));
        foreach (var type in (Type[])[typeof(GameModelProto), typeof(AdStatus), typeof(string)])
            Assert.Throws<KeyNotFoundException>(() => MessageCodes.CodeOf(type));
    }
}
