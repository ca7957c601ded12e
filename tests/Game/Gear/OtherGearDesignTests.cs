using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Gear;

/// <summary>What another design may want otherwise in the windows of gear.</summary>
public sealed class OtherGearDesignTests : IDisposable
{
    readonly PlayedGame played = new(change: design =>
    {
        design.newRodsWindowSettings!.enabled = false;
        var item = design.magicItemTable.Find(each => each.id == "magic.lure")!;
        item.magicItemRestrictions = new() { fishery = "ocean" };
        item.okThanksButtonPhraselId = "packs.done";
    });

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_rod_in_a_pack_tells_how_good_it_is_without_a_bar()
    {
        var window = played.Game.GameStateMachine.ChangeState<BuyRodPopupState, BuyRodPopupModel>(
            new(played.Player.Backpack.Rods.First())
        );
        played.Until(() => window.IsActive);
        played.UntilCalm();
        var row = played.View<BuyRodPopupView>().rodProperties.Node.Below<StrengthElement>()!;
        Assert.NotEmpty(row.valueText.Text);
        Assert.False(row.progressBar!.Node.Active);
    }

    [Fact]
    public void Whoever_has_no_lure_that_an_item_is_meant_for_reads_that_before_he_chooses_another()
    {
        var item = new ClaimableRewardMagicItemModel(LiveContent.GetMagicItem("magic.lure")!, 1, null);
        MainThread.Forget(played.Game.MagicItemsManager.Choose(item));
        played.Until(() => played.Game.GameStateMachine.CurrentState is SimplePopupState { IsActive: true });
        played.UntilCalm();
        var button = played.View<SimpleMainPopupView>().Node.Below<TkButton>()!;
        Assert.Equal(Phrasel.GetPhrasel("packs.done"), button.Node.Below<Label>()!.Text);
        played.Engine.Tap(button);
        played.Until(() =>
            played.Game.GameStateMachine.CurrentState is MagicItemExchangeWindowState { IsActive: true }
        );
    }
}
