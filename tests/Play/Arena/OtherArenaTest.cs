/*
 * Plays a game on the content of OtherDesign, walking from the main screen to the arena dashboard
 * and on to its ranking. The same content goes to ContentManager and to PlayedGame before the
 * first screen is reached. The steps lean on each other: joining a clan and calling the arena come
 * first, and the views are read once their windows are open.
 */
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Arena;
using Tarnhook.Localization;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play.Arena;

/// <summary>An arena of another design, which goes by damage and where a fish comes later.</summary>
[Trait("Speed", "Slow")]
public sealed class OtherArenaTest
{
    [Fact]
    public void It_shows_its_rod_who_is_not_there_yet_and_what_counts()
    {
        ContentManager.PrepareAhead(Task.FromResult(OtherDesign.Content));
        using var played = new PlayedGame(new Trial(Level: 22), design: OtherDesign.Content);
        played.ReachMainScreen();
        Prefs.Set("arenaOpenedTutorialOnFirstEnter", 1);
        var arena = played.Game.ArenaManager;
        played.Game.Command("Membership.Join", ("clan", 2));
        played.Game.Command("Arenas.Call");
        played.Until(() => arena.AvailabilityModel.IsAvailable);
        played.Choose("arena.title");
        played.UntilOpen<ArenaDashboardState>();
        played.Engine.Run(60);
        Assert.NotNull(arena.RodModel.RodAssets);
        List<ArenaFishPreviewView> fish = [];
        played.Find<ArenaDashboardView>().Node.All(fish);
        // Rows are picked by the localized words they show, not by a flag of the model, so none or
        // a second fish marked as away fails too.
        Assert.Equal(
            [OtherArena.Late],
            fish.Where(each => each.about.Text == Phrasel.GetPhrasel("arena.away")).Select(each => each.Model.Id)
        );
        played.Engine.Tap(played.Find<ArenaDashboardView>().rankingButton);
        played.UntilOpen<ArenaRankingState>();
        played.Engine.Run(60);
        Assert.Equal(Phrasel.GetPhrasel("arena.ranking.damage"), played.Find<ArenaRankingView>().counted.Text);
    }
}
