using Tarnhook.Protocol;

namespace Tarnhook.Server.Shop;

sealed class FirstHeaps : NotDone
{
    public override IEnumerable<string> In(GameModelProto design)
    {
        if (
            design.pearlPackFirstPurchaseSettings is { enabled: true } settings
            && settings.bonuses.Exists(each => each is { enabled: true, bonusDuration: > 0 })
        )
            yield return "the first heap of pearls stays larger until it is bought, not for a while (bonusDuration)";
    }
}
