using Tarnhook.Features.MainScreen;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.MainScreen;

public sealed class NavigationPopupTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 2)]
    public void Tokens_say_what_they_are_for_and_lead_to_the_shop_once_it_has_some(bool areLocked, int ways)
    {
        var locks = played.Game.LockFeatureManager;
        locks.GetLockModel(LockFeatureType.SHOP).Locked = false;
        locks.GetLockModel(LockFeatureType.OFFER_PACK).Locked = areLocked;
        played.Game.ShortcutManager.Open(
            new ShortcutContentModel(ShortcutType.NAVIGATION_PANEL).SetParameter(
                ShortcutParameterType.CURRENCY_ID,
                "default"
            )
        );
        played.Until(() =>
            played.Game.GameStateMachine.CurrentState is CurrencyNavigationPopupState { IsActive: true }
        );
        var popup = played.View<NavigationPopupView>();
        Assert.Contains("wheel", popup.about.Text);
        Assert.Equal(ways, popup.Model.SectionsAdapter!.Count);
    }
}
