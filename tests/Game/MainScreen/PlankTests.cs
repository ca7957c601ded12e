using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.MainScreen;

public sealed class PlankTests
{
    [Fact]
    public void Each_sign_keeps_its_place_whatever_happens_behind_it()
    {
        using var engine = new Headless();
        var locks = new Dictionary<LockFeatureType, LockFeatureModel>
        {
            [LockFeatureType.NONE] = new(null, locked: false),
            [LockFeatureType.SHOP] = Opening(atLevel: 4),
            [LockFeatureType.CLAN] = Opening(atLevel: 9),
        };
        LockFeature.Source = type => locks[type];
        try
        {
            var (screen, gifts, end, hasArena) = (new MainScreenWindowManager(), 0, 5000f, true);
            screen.AddPlank(() => hasArena ? Named("arena") : null, isPassing: true);
            screen.AddPlank(() => Named("clan") with { Lock = LockFeatureType.CLAN });
            screen.AddPlank(() => Named("shop") with { Badge = gifts, Lock = LockFeatureType.SHOP });
            screen.AddPlanks(() => [Named("derby") with { Until = new(500) }, Named("trip") with { Until = new(end) }]);
            screen.AddPlank(() => Named("map") with { Since = 3 });
            screen.AddPlank(() => Named("settings"));
            string[] all = ["settings", "map", "shop", "clan", "arena", "derby", "trip"];
            Assert.Equal(all, Names(screen));

            // Gifts, and an end that comes near, move none.
            (gifts, end) = (3, 50);
            Assert.Equal(all, Names(screen));

            // Nor does what comes and goes move those that stay.
            hasArena = false;
            Assert.Equal(all[..4], Names(screen)[..4]);

            // Until one level before it opens there is not even a padlock.
            locks[LockFeatureType.CLAN].Locked = true;
            Assert.DoesNotContain("clan", Names(screen));
            locks[LockFeatureType.CLAN].ShowLock = true;
            Assert.Equal(all[..4], Names(screen)[..4]);
        }
        finally
        {
            LockFeature.Source = null;
        }

        static LockFeatureModel Opening(int atLevel) =>
            new(new LockFeatureContentModel(new(LockTypeEnumProto.LVL, atLevel), ""), locked: false);
    }

    [Fact]
    public void A_door_calls_for_what_has_come_since_the_player_last_saw_its_signs()
    {
        using var engine = new Headless();
        LockFeatureModel open = new(null, locked: false),
            village = new(null, locked: true) { ShowLock = true };
        LockFeature.Source = type => type == LockFeatureType.VILLAGE_LOCK ? village : open;
        try
        {
            var (screen, packs, houses, prizes) = (new MainScreenWindowManager(), 2, 1, 1);
            screen.AddPlank(() => Named("packs") with { Badge = packs });
            screen.AddPlank(() => Named("village") with { Badge = houses, Lock = LockFeatureType.VILLAGE_LOCK });
            screen.AddPlank(() => prizes > 0 ? Named("derby") with { Badge = prizes } : null, isPassing: true);
            Assert.Equal(3, Calls());

            screen.LookAt(screen.GetPlanks());
            Assert.Equal(0, Calls());

            // Behind a padlock there was nothing to see.
            village.Locked = false;
            Assert.Equal(1, Calls());

            // One taken elsewhere does not hide another that comes.
            packs = 1;
            Assert.Equal(1, Calls());
            packs = 2;
            Assert.Equal(2, Calls());

            // The next derby is another one.
            prizes = 0;
            Assert.Equal(2, Calls());
            prizes = 1;
            Assert.Equal(3, Calls());

            int Calls() => screen.CountUnseen(screen.GetPlanks());
        }
        finally
        {
            LockFeature.Source = null;
        }
    }

    static Plank Named(string name) => new(Door.Clan, "", "", () => { }) { Name = name };

    static string[] Names(MainScreenWindowManager screen) => [.. screen.GetPlanks().Select(plank => plank.Name)];
}
