using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using Tarnhook.Protocol;

namespace Tarnhook.Design.Content;

/// <summary>Goes through every record of the content and names the place where each one stands.</summary>
static class ContentWalk
{
    static readonly ConcurrentDictionary<Type, PropertyInfo[]> properties = new();

    /// <summary>A value that some record holds, with the place of that record and the field's name.</summary>
    public readonly record struct Field(string Place, ProtoMessage Record, string Name, object Value);

    public static IEnumerable<Field> Fields(ProtoMessage record, string place = "content")
    {
        foreach (var property in Properties(record.GetType()))
        {
            if (property.GetValue(record) is not { } value)
                continue;
            yield return new(place, record, property.Name, value);
            if (value is ProtoMessage single)
                foreach (var field in Fields(single, $"{place}.{property.Name}"))
                    yield return field;
            if (value is not IList list || list.Count == 0 || list[0] is not ProtoMessage)
                continue;
            for (var i = 0; i < list.Count; i++)
            {
                var row = (ProtoMessage)list[i]!;
                foreach (var field in Fields(row, $"{place}.{property.Name}[{Id(row) ?? i.ToString()}]"))
                    yield return field;
            }
        }
    }

    /// <summary>The lists of the content whose rows have ids.</summary>
    public static IEnumerable<(string Name, IEnumerable<ProtoMessage> Rows)> Tables(GameModelProto content) =>
        from property in Properties(typeof(GameModelProto))
        where property.PropertyType.IsGenericType
        where property.PropertyType.GetGenericArguments()[0].GetProperty("id") is not null
        select (property.Name, ((IEnumerable)property.GetValue(content)!).Cast<ProtoMessage>());

    /// <summary>What a row is known by, or none.</summary>
    public static string? Id(ProtoMessage row) =>
        Properties(row.GetType()).FirstOrDefault(p => p.Name == "id")?.GetValue(row)?.ToString() is { Length: > 0 } id
            ? id
            : null;

    static PropertyInfo[] Properties(Type type) =>
        properties.GetOrAdd(
            type,
            t => [.. t.GetProperties().Where(p => p.GetIndexParameters().Length == 0 && !p.Name.EndsWith("Specified"))]
        );
}
