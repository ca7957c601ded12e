/*
 * Changes two entries of the loaded design, the icon of the skins tab and the star flag of the
 * STARS factor, and checks in the hub of the ocean that an icon tab is there and that STARS alone
 * has a value ending in "stars".
 */
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Boats;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play.Boats;

/// <summary>Another design may give the pages of a boat their pictures, and count stars as what they are.</summary>
[Trait("Speed", "Slow")]
public sealed class TabIconsTest
{
    [Fact]
    public void A_tab_wears_the_icon_that_the_design_names_and_stars_are_no_points()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        // Both changes come before the design is handed over and the game is built, so that the
        // hub shows the changed values.
        design.Root.fisheryPowerGlobalSettings!.skinsTabIcon = new() { bundleName = "icons", assetName = "pearl" };
        design.Root.fisheryPowerFactorSettingsTable.Find(each => each.factor == "STARS")!.isStarValue = true;
        ContentManager.PrepareAhead(Task.FromResult(design));
        using var played = new PlayedGame(new Trial(Level: 30), design: design);
        played.ReachMainScreen();
        MainThread.Forget(played.Game.BoatManager.OpenHub("ocean"));
        played.UntilOpen<BoatHubState>();
        Assert.NotNull(played.Find<BoatHubView>().pages.Tabs.Node.Below<IconTabButtonElement>());
        List<SingleFactorView> factors = [];
        played.Find<BoatHubView>().Node.All(factors);
        // The list must hold exactly STARS: a second factor ending in "stars" fails it as much as
        // a missing one.
        Assert.Equal(
            ["STARS"],
            factors.Where(each => each.factorValueText.Text.EndsWith("stars")).Select(each => each.Model.FactorId)
        );
    }
}
