using Tarnhook.Content;
using Tarnhook.Features.MainScreen;

namespace Tarnhook.Tests.MainScreen;

public sealed class PlankTests
{
    [Fact]
    public void What_waits_stands_first_then_what_ends_soon_and_last_what_is_locked()
    {
        using var engine = new Headless();
        var clan = new LockFeatureModel(new LockFeatureContentModel(), locked: true) { ShowLock = true };
        LockFeature.Source = type => type == LockFeatureType.CLAN ? clan : null!;
        try
        {
            var screen = new MainScreenWindowManager();
            screen.AddPlank(() => Named("clan") with { Badge = 9, Lock = LockFeatureType.CLAN });
            screen.AddPlank(() => Named("calm"));
            screen.AddPlanks(() => [Named("late") with { Until = new(500) }, Named("soon") with { Until = new(50) }]);
            screen.AddPlank(() => null);
            screen.AddPlank(() => Named("gift") with { Badge = 1 });
            Assert.Equal(["gift", "soon", "late", "calm", "clan"], Names(screen));

            // Until one level before it opens there is not even a padlock.
            clan.ShowLock = false;
            Assert.DoesNotContain("clan", Names(screen));
            clan.Locked = false;
            Assert.Equal(["clan", "gift"], Names(screen)[..2]);
        }
        finally
        {
            LockFeature.Source = null;
        }
    }

    static Plank Named(string name) => new(Door.Clan, "", "", () => { }) { Name = name };

    static string[] Names(MainScreenWindowManager screen) => [.. screen.GetPlanks().Select(plank => plank.Name)];
}
