using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Tests.Features;

/// <summary>A guest who comes on the days that the calendar has for him, and notes when he came and went.</summary>
public sealed class SlotsGuest : RunPart<SlotsGuest.Visit>
{
    public sealed class Visit : RunState;

    public List<string> Came { get; set; } = [];
    public List<string> Went { get; set; } = [];

    protected override IEnumerable<Schedule> Schedules => Calendar.For(Player, "slots");

    protected override void Open(Visit visit) => Came.Add(visit.Run.Id);

    protected override void Close(Visit visit) => Went.Add(visit.Run.Id);
}
