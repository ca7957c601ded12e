using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Duels;

/// <summary>Four weeks, the same for everybody, after which the leagues are counted.</summary>
public sealed class DuelSeasons : RunPart<DuelSeasons.Season>
{
    public sealed class Season : RunState
    {
        /// <summary>His duels before it.</summary>
        public int Before { get; set; }
    }

    const string Name = "duels";

    protected override IEnumerable<Schedule> Schedules => Calendar.For(Player, Name);

    public TimeSpan Left => Current(Name) is { } season ? season.Run.End - World.Now : TimeSpan.Zero;

    protected override void Open(Season season) => season.Before = Player.DuelBook.Played;

    protected override void Close(Season season) =>
        Player.DuelBook.EndSeason(hasFought: Player.DuelBook.Played > season.Before);
}
