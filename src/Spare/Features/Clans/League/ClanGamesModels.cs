namespace Tarnhook.Features.Clans;

/// <summary>What the league's window can show.</summary>
public enum ClanGamesWindowViewType
{
    SCHEDULE = 0,
    PLAYOFFS = 1,
    RESULTS = 2,
    PREVIOUS_RESULTS = 3,
}
