using System.Collections;
using System.Reflection;
using System.Text.Json.Nodes;
using Tarnhook.Content;
using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook.Debug;

/// <summary>
/// A message of the server to be filled in: said at once, or by the next reply of its kind, which keeps whatever is left empty.
/// </summary>
sealed class MadeUpMessage
{
    /// <summary>Records in records in records have their fields in one text.</summary>
    const int Deepest = 2;
    const int LongestHint = 40;
    const string Specified = "Specified";

    readonly Game game;
    readonly Type type;
    readonly LastHeard heard;
    readonly List<(string[] Path, Type Type, ReporterValue Value)> fields = [];

    static readonly Lazy<IReadOnlyList<string>> all = new(FindAll);

    /// <summary>All that the server says by itself, not as a part of something else.</summary>
    public static IReadOnlyList<string> All => all.Value;

    public MadeUpMessage(Game game, string name, LastHeard heard)
    {
        (this.game, this.heard) = (game, heard);
        type = Enumerable.Range(1, MessageCodes.Count).Select(MessageCodes.TypeOf).First(each => each.Name == name);
        AddFields(type, [], heard.Find(type));
    }

    public IReadOnlyList<ReporterCommand> Commands
    {
        get
        {
            ReporterValue seconds = new("seconds", "0"),
                happens = new("happens", "True", YesOrNo) { IsNamed = true },
                always = new("always", "False", YesOrNo) { IsNamed = true };
            return
            [
                new(
                    type.Name,
                    "ANSWER SO",
                    [seconds, happens, always, .. fields.Select(each => each.Value)],
                    _ => Answer(seconds.Text, happens.Text, always.Text)
                )
                {
                    About =
                        "So many seconds late; \"happens\": the server does what it is asked, too; \"always\": not only the next time",
                },
                new(type.Name, "SAY IT NOW", [], _ => Say()),
            ];
        }
    }

    Task<string?> Answer(string seconds, string happens, string always)
    {
        game.Command(
            "Maker.Answer",
            ("message", type.Name),
            ("values", Values),
            ("seconds", seconds),
            ("happens", happens),
            ("always", always)
        );
        return Task.FromResult<string?>($"The next {type.Name} says so");
    }

    Task<string?> Say()
    {
        game.KilnReporter.Show(false);
        game.Command("Maker.Say", ("message", type.Name), ("values", Values));
        return Task.FromResult<string?>(null);
    }

    /// <summary>What has been typed, as JSON.</summary>
    string Values
    {
        get
        {
            var message = new JsonObject();
            foreach (var (path, kind, value) in fields.Where(each => each.Value.Text.Length > 0))
            {
                var record = message;
                foreach (var name in path[..^1])
                    record = (JsonObject)(record[name] ??= new JsonObject());
                record[path[^1]] =
                    kind == typeof(string) || kind.IsEnum || kind == typeof(ClaimableReward)
                        ? JsonValue.Create(value.Text)
                        : JsonNode.Parse(kind == typeof(bool) ? value.Text.ToLowerInvariant() : value.Text);
            }
            return message.Count == 0 ? "" : message.ToJsonString();
        }
    }

    void AddFields(Type record, string[] path, ProtoMessage? last)
    {
        foreach (var property in FieldsOf(record))
        {
            string[] to = [.. path, property.Name];
            var kind = property.PropertyType;
            var before = last is null ? null : property.GetValue(last);
            if (kind.IsSubclassOf(typeof(ProtoMessage)) && kind != typeof(ClaimableReward) && path.Length < Deepest)
                AddFields(kind, to, before as ProtoMessage);
            else
                fields.Add((to, kind, ValueOf(string.Join('.', to), kind, before)));
        }
    }

    static ReporterValue ValueOf(string name, Type kind, object? before) =>
        new(
            name,
            "",
            kind == typeof(bool) ? YesOrNo
                : kind.IsEnum ? Names(Enum.GetNames(kind))
                : kind == typeof(ClaimableReward) ? Names(LiveContent.GetDebugSettings().DebugPackIds)
                : null
        )
        {
            Hint = Cut(
                RecordIn(kind) is { } record && record != typeof(ClaimableReward)
                    ? $"{name} {(kind == record ? "" : "[")}{{{string.Join(", ", FieldsOf(record).Select(each => each.Name))}"
                : before is IList list ? $"{name} = {string.Join(", ", list.Cast<object>())}"
                : before is not null ? $"{name} = {before}"
                : $"{name} "
            ),
            IsNamed = true,
        };

    static string Cut(string hint) => hint.Length > LongestHint ? $"{hint[..LongestHint]}…" : hint;

    static Func<Task<IReadOnlyList<string>>> Names(IReadOnlyList<string> names) => () => Task.FromResult(names);

    static readonly Func<Task<IReadOnlyList<string>>> YesOrNo = Names(["True", "False"]);

    /// <summary>The record that such a field holds, or a list of them.</summary>
    static Type? RecordIn(Type kind) =>
        (kind.IsGenericType ? kind.GetGenericArguments()[0] : kind) is var held
        && held.IsSubclassOf(typeof(ProtoMessage))
            ? held
            : null;

    static IEnumerable<PropertyInfo> FieldsOf(Type record)
    {
        var properties = record.GetProperties();
        return properties.Where(each =>
            !each.Name.EndsWith(Specified, StringComparison.Ordinal)
            || !Array.Exists(properties, other => each.Name == other.Name + Specified)
        );
    }

    static IReadOnlyList<string> FindAll()
    {
        var messages = Enumerable.Range(1, MessageCodes.Count).Select(MessageCodes.TypeOf).ToList();
        var parts = messages
            .SelectMany(each => each.GetProperties())
            .Select(each => RecordIn(each.PropertyType))
            .ToHashSet();
        // These two are told alone and as a part of others.
        parts.ExceptWith([typeof(PlayerInfo), typeof(EventsInfo)]);
        return
        [
            .. messages
                .Where(each => !parts.Contains(each) && !each.Name.EndsWith("Request", StringComparison.Ordinal))
                .Select(each => each.Name)
                .Order(),
        ];
    }
}

/// <summary>Remembers what the server has said last, so that makers see what they change.</summary>
sealed class LastHeard : RequestProcessor
{
    readonly Dictionary<Type, ProtoMessage> last = [];

    public ProtoMessage? Find(Type type) => last.GetValueOrDefault(type);

    public override AcceptResponseMode AcceptResponse(ProtoMessage response) => AcceptResponseMode.Accept;

    public override bool ProcessResponse(ProtoMessage response)
    {
        last[response.GetType()] = response;
        return true;
    }
}
