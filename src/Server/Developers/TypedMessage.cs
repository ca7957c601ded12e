using System.Collections;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;
using Tarnhook.Protocol;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Developers;

/// <summary>
/// Values that a maker has typed for a message, as JSON. What they do not name stays as it is; a list becomes as long as the
/// typed one, and each of its entries keeps what is not named there; whatever is new is about one of his neighbours, or about
/// some clan. Null takes a value away.
/// </summary>
/// <param name="pack">In place of a reward the name of a pack can be typed.</param>
sealed class TypedMessage(Player player, Func<string, ClaimableReward> pack)
{
    const int MostNeighbours = 1000;
    const BindingFlags ByName = BindingFlags.Instance | BindingFlags.Public | BindingFlags.IgnoreCase;

    static readonly JsonSerializerOptions asTyped = new() { Converters = { new JsonStringEnumConverter() } };

    readonly Lazy<List<int>> neighbours = new(() =>
        player.World.Crowd.Near(player.Profile.Level, MostNeighbours, nameof(Maker))
    );

    /// <exception cref="RefusedException">There is no such message.</exception>
    public static Type Find(string name)
    {
        var type = typeof(ProtoMessage).Assembly.GetType($"{typeof(ProtoMessage).Namespace}.{name}");
        RefusedException.Unless(
            type is { IsAbstract: false } && type.IsAssignableTo(typeof(ProtoMessage)),
            $"no message \"{name}\""
        );
        return type!;
    }

    public static ProtoMessage Make(Type type) => (ProtoMessage)Activator.CreateInstance(type)!;

    /// <exception cref="RefusedException">What is typed can't stand there.</exception>
    public void Fill(ProtoMessage message, string values)
    {
        try
        {
            using var json = JsonDocument.Parse(values is "" ? "{}" : values);
            Fill(message, json.RootElement);
        }
        // Such as a number where a list belongs.
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            throw new RefusedException($"{message.GetType().Name}: {e.Message}");
        }
    }

    /// <summary>The same for a message that is sent as it is then.</summary>
    /// <exception cref="RefusedException">The schema demands more, too.</exception>
    public void Complete(ProtoMessage message, string values)
    {
        Fill(message, values);
        try
        {
            message.ToBytes();
        }
        catch (ProtoException e)
        {
            throw new RefusedException($"{message.GetType().Name}: {e.Message}");
        }
    }

    void Fill(ProtoMessage message, JsonElement values)
    {
        var type = message.GetType();
        foreach (var (name, value) in values.EnumerateObject().Select(each => (each.Name, each.Value)))
        {
            var property =
                type.GetProperty(name, ByName) ?? throw new JsonException($"there is no \"{name}\" in {type.Name}");
            var before = property.GetValue(message);
            if (value.ValueKind == JsonValueKind.Null && type.GetProperty(property.Name + "Specified") is { } isSet)
                isSet.SetValue(message, false);
            else if (before is IList and not Array)
                Fill((IList)before, property.PropertyType.GetGenericArguments()[0], value);
            else
                property.SetValue(message, Read(value, property.PropertyType, before));
        }
    }

    void Fill(IList list, Type type, JsonElement values)
    {
        object?[] before = [.. list];
        list.Clear();
        foreach (var (i, value) in values.EnumerateArray().Index())
            list.Add(Read(value, type, before.ElementAtOrDefault(i), i));
    }

    /// <param name="place">Of an entry in its list.</param>
    ProtoMessage New(Type type, int place)
    {
        if (type == typeof(PlayerGeneralInfo))
            return player.World.Crowd.Find(neighbours.Value[place % MostNeighbours])!.Describe();
        if (type == typeof(ClanInfo))
            return player.Membership.Outline(Clan.All[place % Clan.All.Count]);
        var made = Make(type);
        foreach (var about in type.GetProperties())
            if (about.PropertyType == typeof(PlayerGeneralInfo) || about.PropertyType == typeof(ClanInfo))
                about.SetValue(made, New(about.PropertyType, place));
        return made;
    }

    object? Read(JsonElement value, Type type, object? before, int place = 0)
    {
        if (value.ValueKind == JsonValueKind.Null || !type.IsSubclassOf(typeof(ProtoMessage)))
            return value.Deserialize(type, asTyped);
        if (type == typeof(ClaimableReward) && value.ValueKind == JsonValueKind.String)
            return pack(value.GetString()!);
        var message = (ProtoMessage?)before ?? New(type, place);
        Fill(message, value);
        return message;
    }
}
