using Tarnhook.Features.Offers;

namespace Tarnhook.Tests.Shop;

public sealed class OfferLayoutTests : IDisposable
{
    readonly Headless engine = new();

    public void Dispose() => engine.Dispose();

    [Fact]
    public void Slots_are_found_wherever_they_are_unless_they_are_off()
    {
        var layout = SceneTree.Top.Child().Add(new OfferLayout());
        layout.Add(new OfferLayoutElement { Index = 1 });
        var row = layout.Node.Child();
        row.Child().Add(new OfferLayoutElement { Type = OfferLayoutElementType.Reward, Index = 2 });
        row.Child().Add(new OfferLayoutElement { Type = OfferLayoutElementType.Price }).Node.Active = false;
        layout.Fetch();
        Assert.Equal(["Text_1", "Reward_2"], layout.Elements.Select(slot => slot.Id));
    }
}
