using Tarnhook.Content;
using Tarnhook.Features.BossHunt;
using Tarnhook.Localization;
using Tarnhook.Tests.Content;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.BossHunt;

public sealed class BossLineTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void Each_boss_gets_away_the_first_time_in_its_own_way()
    {
        var bosses = ShippedContent.Read().bossHuntBossTable.ConvertAll(boss => new BossHuntBossContentModel(boss));
        Assert.Distinct(bosses.Select(boss => Phrasel.GetPhrasel(boss.LostFirstId, 2)));
        Assert.Equal("hunt.lost.first", new BossHuntBossContentModel(new() { id = "unheard-of" }).LostFirstId);
    }
}
