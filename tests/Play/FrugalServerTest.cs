using System.Collections;
using System.Reflection;
using System.Text.RegularExpressions;
using Tarnhook.Features.MainScreen;
using Tarnhook.Framework.Common;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

/// <summary>
/// Another server may leave out whatever the schema does not demand, and name what this game does not know. The game starts
/// all the same, each window behind the doors opens or says why not, and nothing fails.
/// </summary>
/// <remarks>
/// FRUGAL=all tries every message that the player hears of on this way, with a game for each; FRUGAL="PlayerInfo Fishery"
/// these two.
/// </remarks>
[Trait("Speed", "Slow")]
public sealed partial class FrugalServerTest
{
    static readonly Lazy<ILookup<string, string>> optional = new(ReadSchema);

    public static IEnumerable<TheoryDataRow<string>> Messages =>
        (Environment.GetEnvironmentVariable("FRUGAL") ?? "Fishery Profile") switch
        {
            "all" => Heard().Order(StringComparer.Ordinal).Select(name => new TheoryDataRow<string>(name)),
            var some => some.Split(' ').Select(name => new TheoryDataRow<string>(name)),
        };

    [Theory]
    [MemberData(nameof(Messages))]
    public void All_that_may_be_left_out_is_missed_by_nobody(string message) => PlayWith(message, LeaveOut);

    [Theory]
    [MemberData(nameof(Messages))]
    public void What_is_unknown_harms_nothing_else(string message) => PlayWith(message, NameUnknown);

    static void PlayWith(string message, Action<ProtoMessage> change)
    {
        using var played = new PlayedGame(new Trial(45)) { MostMinutes = 1 };
        played.Server.Accent = told =>
            Rewrite(
                told,
                each =>
                {
                    if (each.GetType().Name == message)
                        change(each);
                }
            );
        LookAround(played);
        Assert.Empty(played.Engine.Faults);
    }

    static void LookAround(PlayedGame played)
    {
        played.ReachMainScreen();
        foreach (var plank in played.Game.MainScreenWindowManager.GetPlanks())
        {
            if (plank.BeginsMatch || LockFeature.GetLockModel(plank.Lock).Locked)
                continue;
            plank.Open();
            // Half a second for the server, and some for the window.
            for (int i = 0; i < 50; i++)
            {
                played.Engine.Run(4);
                Thread.Sleep(2);
            }
            if (played.Engine.Faults.Count > 0)
                Assert.Fail($"{plank.Key}: {played.Engine.Faults[0]}");
            int frame = 0;
            played.Until(() =>
            {
                if (played.Window is MainScreenWindowState { IsActive: true })
                    return true;
                // Not heard while a window changes.
                if (++frame % 40 == 0)
                    played.Game.GameStateMachine.BackToMainscreen(allowContestMainscreen: false);
                return false;
            });
        }
    }

    static HashSet<string> Heard()
    {
        HashSet<string> names = [];
        using var played = new PlayedGame(new Trial(45));
        played.Server.Accent = told =>
            Rewrite(
                told,
                each =>
                {
                    lock (names)
                        if (optional.Value.Contains(each.GetType().Name))
                            names.Add(each.GetType().Name);
                }
            );
        LookAround(played);
        return names;
    }

    /// <summary>What the server itself keeps stays as it is.</summary>
    static ProtoMessage Rewrite(ProtoMessage told, Action<ProtoMessage> change)
    {
        var copy = told is SerializedMessage ready
            ? ProtoUtils.DecodeMessage(MessageCodes.TypeOf((int)ready.code), ready.data!)
            : ProtoUtils.DecodeMessage(told.GetType(), told.ToBytes());
        Visit(copy, change);
        return copy;
    }

    static void Visit(ProtoMessage message, Action<ProtoMessage> change)
    {
        foreach (var property in message.GetType().GetProperties(BindingFlags.Public | BindingFlags.Instance))
            if (property.PropertyType.IsAssignableTo(typeof(ProtoMessage)))
            {
                if (property.GetValue(message) is ProtoMessage inside)
                    Visit(inside, change);
            }
            else if (property.PropertyType != typeof(string) && property.GetValue(message) is IList many)
                foreach (var each in many.OfType<ProtoMessage>())
                    Visit(each, change);
        change(message);
    }

    static void LeaveOut(ProtoMessage message)
    {
        var type = message.GetType();
        foreach (var field in optional.Value[type.Name])
            if (type.GetProperty(field + "Specified") is { CanWrite: true } isThere)
                isThere.SetValue(message, false);
            else if (type.GetProperty(field) is { CanWrite: true, PropertyType.IsValueType: false } inside)
                inside.SetValue(message, null);
    }

    /// <summary>Whatever has an id, and the first one of several.</summary>
    static void NameUnknown(ProtoMessage message)
    {
        const string Unknown = "of another day";
        foreach (var field in message.GetType().GetProperties().Where(each => IdOrIds().IsMatch(each.Name)))
            if (field.GetValue(message) is string { Length: > 0 })
                field.SetValue(message, Unknown);
            else if (field.GetValue(message) is List<string> { Count: > 0 } many)
                many[0] = Unknown;
    }

    static ILookup<string, string> ReadSchema()
    {
        var schema = Path.Combine(AppContext.BaseDirectory, "../../../../../schema/messages.proto");
        var name = "";
        List<(string Message, string Field)> found = [];
        foreach (var line in File.ReadLines(schema))
            if (MessageLine().Match(line) is { Success: true } begin)
                name = begin.Groups[1].Value;
            else if (OptionalLine().Match(line) is { Success: true } field)
                found.Add((name, field.Groups[1].Value));
        return found.ToLookup(each => each.Message, each => each.Field);
    }

    [GeneratedRegex("(^id|Id)s?$")]
    private static partial Regex IdOrIds();

    [GeneratedRegex(@"^message (\w+)")]
    private static partial Regex MessageLine();

    [GeneratedRegex(@"^  optional \S+ (\w+) =")]
    private static partial Regex OptionalLine();
}
