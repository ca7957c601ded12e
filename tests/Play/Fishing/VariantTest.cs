using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>From the bait on the main screen to a fish in gold.</summary>
[Trait("Speed", "Slow")]
public sealed class VariantTest : IDisposable
{
    const string Best = "worm.3";
    const int Plenty = 40;

    readonly PlayedGame played = new(new Trial(Level: 30));

    public VariantTest() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_bait_goes_on_the_lure_and_brings_fish_in_other_colours()
    {
        var baits = played.Game.BaitManager;
        var lure = LiveContent.AllLures.First(each => each is { Rarity: LureRarity.RARE, Fish.Fishery.Id: "lake" });
        bool isThere = false;
        played.Game.LureManager.EquipLureAndChangeFishery(
            played.Game.PlayerManager.Player.Backpack.GetLure(lure.Id),
            () => isThere = true
        );
        baits.DebugAddBait(Best, Plenty);
        played.Until(() => isThere && baits.Model.Baits[Best].IsEquippable);
        played.Engine.Run(90);
        var bucket = played.Find<BucketView>();
        played.Engine.Tap(bucket.button);
        played.Engine.Run(30);
        played.Engine.Tap(bucket.tray.baits.Children.Last(bait => bait.Active));
        played.Until(() => baits.Model.ActiveBait?.Id == Best);
        // All is ready for the cast.
        played.Until(() => bucket.popover.CurrentState == TooltipElement.State.Hidden);

        // Whoever looks at the colours sees his own bait, not the one that is best for the first of them.
        MainThread.Forget(played.Game.FishVariantManager.ShowVariantsForFish(lure.Fish!.Id));
        played.UntilOpen<FishVariantsState>();
        List<BaitElement> shown = [];
        played.Find<BaitsPanelView>().All(shown);
        Assert.Equal(Best, shown.Single(bait => bait.ring.Active).Model.Id);
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<MainScreenWindowState>();

        // His levels have brought some, too.
        int had = baits.Model.Baits[Best].Amount;
        var angler = new Angler(played);
        angler.Cast();
        angler.WaitForBite();
        int fish = 1;
        for (; angler.Fight!.MainFish.FishVariantId.Length == 0; fish++)
        {
            Assert.True(fish < Plenty, "one in three comes in other colours");
            angler.Land();
            angler.WaitFor<MinigameOutcomeState>();
            angler.CastAgain();
        }
        var variant = angler.Fight.MainFish.FishVariantId;
        angler.Land();
        angler.WaitFor<MinigameOutcomeState>();
        Assert.True(played.Find<FishVariantBadgeElement>().Model.HasBadge);
        Assert.Equal(had - fish, baits.Model.Baits[Best].Amount);
        var caught = played.Game.FishVariantManager.GetCaughtVariants(angler.Fight.MainFish.Fish!.Id);
        played.Until(() => caught.IsCompleted);
        Assert.Equal(1, caught.Result.Single(each => each.Variant.Id == variant).CaughtAmount);
    }
}
