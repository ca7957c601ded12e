namespace Tarnhook.Features.Clans;

/// <summary>For pictures of windows that only members of a clan see.</summary>
static class ClanExamples
{
    public static Action In(Func<Game, Task> open) => Examples.In(game => MainThread.Forget(Open(game, open)));

    static async Task Open(Game game, Func<Game, Task> open)
    {
        await game.ClanManager.Refresh();
        if (!game.ClanManager.IsInClan)
        {
            game.Command("Membership.Join", ("clan", 2));
            game.Command("ClanMatch.Work", ("times", 12));
            await game.ClanManager.Refresh();
        }
        await open(game);
    }
}
