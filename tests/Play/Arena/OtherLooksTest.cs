/*
 * Checks that pictures named in the design reach the arena dashboard. The constructor changes a
 * loaded design and starts the game on it, so the test begins on the main screen and has but to
 * open the arena.
 */
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Arena;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play.Arena;

/// <summary>An arena whose design has a sign for points, and grounds for its rarities.</summary>
[Trait("Speed", "Slow")]
public sealed class OtherLooksTest : IDisposable
{
    readonly PlayedGame played;

    public OtherLooksTest()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        design.Root.arenaGlobalSettings!.pointsSmallIcon = Picture("icons", "pearl");
        // Two different pictures are set, one for the small ground and one for the large, and for
        // all rarities, so it does not matter which fish the dashboard shows first.
        foreach (var rarity in design.Root.arenaFishRarityTable)
            (rarity.smallBackground, rarity.largeBackground) = (Picture("ui", "nets"), Picture("ui", "shield-field"));
        ContentManager.PrepareAhead(Task.FromResult(design));
        played = new(new Trial(Level: 22), design: design);
        played.ReachMainScreen();
    }

    static AssetBundleEntryProto Picture(string bundle, string name) => new() { bundleName = bundle, assetName = name };

    public void Dispose() => played.Dispose();

    [Fact]
    public void They_stand_with_each_clan_and_each_fish()
    {
        Prefs.Set("arenaOpenedTutorialOnFirstEnter", 1);
        played.Game.Command("Membership.Join", ("clan", 2));
        played.Game.Command("Arenas.Call");
        played.Until(() => played.Game.ArenaManager.AvailabilityModel.IsAvailable);
        played.Choose("arena.title");
        played.UntilOpen<ArenaDashboardState>();
        var home = played.Find<ArenaDashboardView>();
        // This wait is the check itself: sprites may come some time after the window, and a
        // picture that never comes keeps the condition from being met.
        played.Until(() =>
            home.resultsPanel.PlayerClanInfo.pointsIcon.Sprite is not null
            && home.champion.ground!.Sprite is not null
            && home.fishPanel.Node.Below<ArenaFishPreviewView>()
                is { ground.Sprite: not null, pointsIcon.Sprite: not null }
        );
    }
}
