using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Gear;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Gear;

public sealed class VoucherTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData(0, "Keeps for")]
    [InlineData(7200, "Begins in")]
    public void Its_clock_says_what_happens_then(int secondsToActivation, string word)
    {
        var windows = played.Game.GameStateMachine;
        var perk = new LicenceVoucher { secondsToExpire = 90000, secondsToActivation = secondsToActivation };
        windows.ChangeState<LicenceVoucherPopupState, LicenceVoucherViewModel>(
            new(new LicenceVoucherModel(new(new() { id = "any", alteredEffects = new() }), perk, []))
        );
        played.Until(() => SceneTree.Top.Below<LicenceVoucherPopupMainView>() is not null);
        Assert.StartsWith(word, SceneTree.Top.Below<LicenceVoucherPopupMainView>()!.timerText.Text);

        var charge = new SuperchargeVoucher { secondsToExpire = 90000, secondsToActivation = secondsToActivation };
        windows.ChangeState<SuperchargeVoucherPopupState, SuperchargeVoucherViewModel>(
            new(new SuperchargeVoucherModel(LiveContent.GetSuperchargeVoucher("charge.evening")!, charge))
        );
        played.Until(() => SceneTree.Top.Below<SuperchargeVoucherPopupMainView>() is not null);
        Assert.StartsWith(word, SceneTree.Top.Below<SuperchargeVoucherPopupMainView>()!.timerText.Text);
    }

    /// <summary>From the list that only shows them it would be gone with its window, and nothing drawn.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_can_be_used_only_where_there_is_a_place_for_it(bool isLookup)
    {
        var mine = new LicenceVoucherModel(
            new(new() { id = "any", alteredEffects = new() }),
            new() { secondsToExpire = 90000 },
            []
        );
        played.Game.GameStateMachine.ChangeState<LicenceVouchersState, LicenceVouchersModel>(
            new([new(mine) { IsLookup = isLookup }])
        );
        played.Until(() => SceneTree.Top.Below<LicenceVoucherWindowElement>() is not null);
        SceneTree.Top.Below<LicenceVoucherWindowElement>()!.cardButton.OnClick.Invoke();
        played.Until(() => SceneTree.Top.Below<LicenceVoucherPopupMainView>() is { Model: not null });
        Assert.Equal(!isLookup, SceneTree.Top.Below<LicenceVoucherPopupMainView>()!.useVoucherButton.Node.Active);
    }
}
