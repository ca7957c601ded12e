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

    /// <param name="Number">Of the player or somebody else.</param>
    public sealed record Best(int Number, int Trophies);

    const string Name = "duels";
    const int Remembered = 10;

    /// <summary>Who was ahead when the last season ended, the first one first.</summary>
    public List<Best> LastBest { get; set; } = [];

    protected override bool CanWait => false;

    protected override IEnumerable<Schedule> Schedules => Calendar.For(Player, Name);

    public TimeSpan Left => Current(Name) is { } season ? season.Run.End - World.Now : TimeSpan.Zero;

    protected override void Open(Season season) => season.Before = Player.DuelBook.Played;

    protected override void Close(Season season)
    {
        LastBest =
        [
            .. Player.DuelBook.Rank().Take(Remembered).Select(each => new Best((int)each.Who.playerId, each.Points)),
        ];
        Player.DuelBook.EndSeason(hasFought: Player.DuelBook.Played > season.Before);
    }
}
