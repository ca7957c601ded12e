using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json.Serialization;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Tests.Saves;

/// <summary>
/// Each release has left a player of level 30 here as it saves him, and beside him what he has. Whoever renames or drops
/// something that he needs learns it from him.
/// </summary>
public sealed class SavedPlayerTest
{
    /// <summary>Nobody has played him: he has one of everything that can be kept.</summary>
    const string Collector = "collector";

    public static TheoryData<int> Releases => [.. Enumerable.Range(1, PlayerFile.Version)];

    /// <summary>Enums that are saved as numbers. Those of messages have theirs from <c>schema</c>.</summary>
    static readonly HashSet<Type> numbered = [];

    static string FileOf(int release, string ending, [CallerFilePath] string here = "") =>
        Path.Combine(Path.GetDirectoryName(here)!, release + ending);

    [Theory]
    [MemberData(nameof(Releases))]
    public void Who_was_saved_by_a_release_finds_everything_in_its_place(int release)
    {
        if (!File.Exists(FileOf(release, ".db")))
        {
            Save(release);
            Assert.Fail(
                $"A player of release {release} is new in {Path.GetDirectoryName(FileOf(release, ""))}: commit him"
            );
        }
        using var played = new PlayedServer();
        played.Server.Dispose();
        File.Delete(Path.Combine(played.Folder, "players.db.spare"));
        File.Copy(FileOf(release, ".db"), Path.Combine(played.Folder, "players.db"), overwrite: true);
        played.Restart();
        using var client = played.LogIn();
        // Whatever nothing is called any more.
        Assert.Empty(played.Log);
        var has = Count(client.LogIn("anna").playerInfo!);
        Assert.DoesNotContain(
            File.ReadLines(FileOf(release, ".txt")).Select(line => line.Split(' ')),
            had => has.GetValueOrDefault(had[0]) < long.Parse(had[1])
        );

        played.Server.Dispose();
        using var store = new PlayerStore(played.Folder, _ => { });
        var features = new Server.Features([]);
        var strays = new List<string>();
        foreach (var (name, data) in store.Load(Collector))
            PlainJson.Read(data, features.PartCalled(name)!, strays.Add);
        Assert.Empty(strays);
    }

    static Dictionary<string, long> Count(PlayerInfo info) =>
        (
            (IEnumerable<(string, long)>)
                [
                    ("level", info.generalInfo!.level),
                    .. info.resources.Select(each => (each.type!.id!, each.value)),
                    .. info.fisheries.Select(each => (each.fisheryId!, (long)each.caughtFish.Count)),
                    .. info.backpack!.lures.Select(each => (each.id!, (long)each.level)),
                    .. info.backpack.rods.CountBy(each => each.contentId!).Select(each => (each.Key, (long)each.Value)),
                    .. Numbers(),
                ]
        ).ToDictionary();

    /// <summary>Each value of an enum keeps its number, also when another one comes between: players have it saved.</summary>
    static IEnumerable<(string, long)> Numbers()
    {
        foreach (var part in new Server.Features([]).Parts)
            One(part);
        return from type in numbered
            from value in type.GetFields(BindingFlags.Public | BindingFlags.Static)
            from name in WasAttribute.Of(value).Prepend(value.Name)
            select ($"{type.Name}.{name}={value.GetRawConstantValue()}", 1L);
    }

    static void Save(int release)
    {
        var folder = Directory.CreateTempSubdirectory("tarnhook-save-").FullName;
        using (
            var server = LocalServer.Start(
                folder,
                PlayedServer.Content,
                new HandClock(),
                new SeededDice(7),
                obeysDevelopers: true
            )
        )
        using (var client = new BareClient(server.Port))
        {
            client.LogIn("anna");
            client.Command("Maker.Become", ("level", 30));
            File.WriteAllLines(
                FileOf(release, ".txt"),
                Count(client.LogIn("anna").playerInfo!)
                    .OrderBy(each => each.Key)
                    .Select(each => $"{each.Key} {each.Value}")
            );
        }
        using (var store = new PlayerStore(folder, _ => { }))
            store.Save(
                Collector,
                [.. new Server.Features([]).Parts.Select(part => (part.Name, PlainJson.Write(One(part))))]
            );
        File.Copy(Path.Combine(folder, "players.db.spare"), FileOf(release, ".db"));
        Directory.Delete(folder, recursive: true);
    }

    static object One(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string))
            return "";
        if (type.IsArray)
        {
            var single = Array.CreateInstance(type.GetElementType()!, 1);
            single.SetValue(One(type.GetElementType()!), 0);
            return single;
        }
        if (type.IsEnum && type.Namespace != typeof(PlayerInfo).Namespace)
            numbered.Add(type);
        if (type.IsPrimitive || type.IsEnum || type == typeof(DateTimeOffset))
            return Activator.CreateInstance(type)!;
        if (type.IsAssignableTo(typeof(IEnumerable)))
        {
            var many = Activator.CreateInstance(type)!;
            var of = type.GetGenericArguments();
            if (many is not IDictionary map)
                type.GetMethod("Add")!.Invoke(many, [One(of[0])]);
            else
                foreach (var key in of[0].IsEnum ? Enum.GetValues(of[0]) : new[] { One(of[0]) })
                    map[key] = One(of[1]);
            return many;
        }
        var made = RuntimeHelpers.GetUninitializedObject(type);
        foreach (var property in type.GetProperties())
            if (property.SetMethod is { IsPublic: true } && !property.IsDefined(typeof(JsonIgnoreAttribute)))
                property.SetValue(made, One(property.PropertyType));
        return made;
    }
}
