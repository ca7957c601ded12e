using Tarnhook.Content;
using Tarnhook.Features.MainScreen;

namespace Tarnhook.Tests.MainScreen;

public sealed class SharedSpotTests
{
    [MainScreenElement(ElementType.ArenaButton, Lock = LockFeatureType.CLAN)]
    sealed class Arena : Element;

    [MainScreenElement(ElementType.ChampionshipButton)]
    sealed class Championship : Element;

    abstract class Element : BaseElementFacadeBehaviour
    {
        protected override void SetupInternal(IController parent, MainScreenModel model, MainScreenContext context) { }
    }

    [Fact]
    public void The_first_has_the_spot_but_what_is_open_goes_before_what_is_locked()
    {
        using var engine = new Headless();
        var clan = new LockFeatureModel(new LockFeatureContentModel(), locked: true) { ShowLock = true };
        LockFeature.Source = _ => clan;
        try
        {
            var (arena, championship) = (new Arena(), new Championship());
            var layout = SceneTree.Top.Child("Layout").Add(new MainScreenElementsContainer());
            foreach (var element in new Element[] { arena, championship })
            {
                layout.Node.Child(element.GetType().Name).Add(element);
                layout.RegisterElement(element);
            }
            layout.ShareSpot([arena, championship]);
            layout.SetupElements(null!, new(), new());
            Assert.Equal((false, true), (arena.Node.Active, championship.Node.Active));

            championship.SetEnabled(false);
            Assert.Equal((true, false), (arena.Node.Active, championship.Node.Active));
            championship.SetEnabled(true);
            clan.Locked = false;
            Assert.Equal((true, false), (arena.Node.Active, championship.Node.Active));
            // Until one level before it opens there is not even a padlock.
            (clan.ShowLock, clan.Locked) = (false, true);
            Assert.Equal((false, true), (arena.Node.Active, championship.Node.Active));
        }
        finally
        {
            LockFeature.Source = null;
        }
    }
}
