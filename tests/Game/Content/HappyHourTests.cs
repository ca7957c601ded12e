using Tarnhook.Content;

namespace Tarnhook.Tests.Content;

public sealed class HappyHourTests : IDisposable
{
    public HappyHourTests() => LiveContent.Init(ShippedContent.Read());

    public void Dispose() => LiveContent.Reset();

    [Fact]
    public void Luck_with_perks_shows_on_all_places_but_the_last()
    {
        var hours = LiveContent.GetHappyHourEffect("happyHour.perks")!;
        Assert.Equal([true, true, true, false], Enumerable.Range(0, 4).Select(hours.HasPerkEffectOnSlot));
    }
}
