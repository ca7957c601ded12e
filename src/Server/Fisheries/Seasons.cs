using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Fisheries;

/// <summary>Waters that open for a time only. What the player has there is kept until they open again.</summary>
public sealed class Seasons : RunPart<Seasons.State>
{
    public sealed class State : RunState
    {
        public List<string> Waters { get; set; } = [];
    }

    const string Name = "season";

    protected override bool CanWait => false;

    protected override IEnumerable<Schedule> Schedules => Calendar.For(Player, Name);

    protected override void Open(State state)
    {
        var season = SeasonOf(state.Run);
        state.Waters = [.. season?.fisheries.Select(water => water.id!) ?? []];
        foreach (var water in state.Waters)
            Player.Travels.OpenForSeason(water);
    }

    protected override void Close(State state)
    {
        foreach (var water in state.Waters)
            Player.Travels.CloseAfterSeason(water);
    }

    /// <summary>They take turns.</summary>
    SeasonProto? SeasonOf(Run run) => run.Turn(World.Content.Root.seasonsTable, 4);

    /// <summary>What is on, or else what comes next.</summary>
    public override void Greet()
    {
        var run =
            Current(Name)?.Run
            ?? Schedules
                .Select(each => World.Days.Next(each, World.Now))
                .OrderBy(each => each.Start)
                .Cast<Run?>()
                .FirstOrDefault();
        if (run is not { } next || SeasonOf(next) is not { } season)
            return;
        // Makers open its waters at any time.
        bool isOn = next.IsOn(World.Now) || season.fisheries.Exists(water => Player.Travels.IsOpen(water.id!));
        var message = new SeasonsInfoNotification();
        message.seasons.Add(
            new()
            {
                id = season.id,
                timeToStart = isOn ? 0 : Run.Seconds(next.Start - World.Now),
                timeToEnd = Run.Seconds(next.End - World.Now),
            }
        );
        Player.Send(message);
    }
}
