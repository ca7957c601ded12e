/*
 * Plays through licence and supercharge vouchers as the player meets them: news of vouchers is
 * heard, a window or popup is opened through the state machine, and the test waits until its view
 * stands before reading it. That order matters, since views appear only while the game runs on.
 * AddVouchers puts the licence vouchers into the design first, because the news names them by id
 * alone. The second class checks how a draw limited to some rarities is marked.
 */
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Gear;

public sealed class VoucherTests : IDisposable
{
    readonly PlayedGame played = new(change: AddVouchers);

    public void Dispose() => played.Dispose();

    static void AddVouchers(GameModelProto design)
    {
        // Bound to a fish and not to a water. The draw test tells of it beside the "lake" voucher
        // and still expects "×1", so it must not be counted.
        design.licenceVouchersTable.Add(new() { id = "dropped", fishId = "unicorn" });
        // The cast gives the collection expression a type, which foreach can't infer by itself.
        foreach (var water in (string[])["lake", "reef"])
            design.licenceVouchersTable.Add(
                new()
                {
                    id = water,
                    fisheryId = water,
                    alteredEffects = new(),
                }
            );
    }

    /// <summary>Where one can't be used, the window behind the button says why.</summary>
    [Theory]
    [InlineData("lake", 0, "×1")]
    [InlineData("reef", 0, "")]
    [InlineData("lake", 3, null)]
    public void A_draw_leads_to_all_vouchers_and_counts_those_that_suit(string water, int place, string? amount)
    {
        // The slot is a "lake" one in all three cases. A "lake" voucher suits place 0 and is
        // counted, a "reef" voucher leaves the button there without an amount, and at place 3
        // there is no button at all, which reads as null.
        var told = new LicenceVouchersNotification { vouchers = new() };
        told.vouchers.vouchers.Add(new() { id = "dropped" });
        // Without an end it keeps.
        told.vouchers.vouchers.Add(new() { id = water });
        played.Hear(told);
        // Looked up by its SlotIndex, as the position in the list need not be the same.
        var slot = played
            .Game.FisheryManager.GetFishery("lake")!
            .ExtendedGearModel!.PerkSlots.Find(each => each.ContentItem.SlotIndex == place)!;
        played.Game.GameStateMachine.ChangeState<ExtendedGearWindowConfirmPopupState, ExtendedGearPerkSlotModel>(slot);
        // Waits for the draw panel and not for the voucher button, which is rightly absent in the
        // last case; waiting for it would never end there.
        played.Until(() => SceneTree.Top.Below<PerkShufflePanel>() is not null);
        var button = SceneTree.Top.Below<PerkVoucherPanel>();
        Assert.Equal(amount, button?.amountText.Text);
        if (button is null)
            return;
        button.useButton.OnClick.Invoke();
        played.Until(() => SceneTree.Top.Below<LicenceVoucherWindowElement>() is not null);
        // The reason shows just when the amount was empty; with "×1" it must be hidden.
        Assert.Equal(amount == "", SceneTree.Top.Below<LicenceVoucherWindowElement>()!.reason.Node.Active);
    }

    [Fact]
    public void The_licence_shows_no_ticket_for_vouchers_that_have_gone_meanwhile()
    {
        var windows = played.Game.GameStateMachine;
        var told = new LicenceVouchersNotification { vouchers = new() };
        told.vouchers.vouchers.Add(new() { id = "lake" });
        played.Hear(told);
        windows.ChangeState<GearWindowState, GearStateModel>(
            new(GearPanelType.PERKS) { InitialFishery = played.Game.FisheryManager.GetFishery("lake") },
            ChangeStateFlag.Add
        );
        played.Until(() => windows.CurrentState is GearWindowState { IsActive: true });
        played.View<GearMainView>().Model.PanelType.Value = GearPanelType.PERKS;
        // The ticket has to be seen first, or its absence at the end would prove nothing.
        played.Until(() => SceneTree.Top.Below<GearWindowPerkSlotView>() is { Model.VoucherEnabled: true });
        // Covers the gear window, so that the next news arrives while another state is the current
        // one.
        played.Game.PopupsManager.OpenOkPopup("info", "info");
        // Until the popup is active, RemoveLastState further down might not find it on top.
        played.Until(() => windows.CurrentState is Tarnhook.Ui.Shared.SimplePopupState { IsActive: true });
        // An empty list means that none are left: the news replaces what was known and does not
        // add to it.
        played.Hear(new LicenceVouchersNotification { vouchers = new() });
        windows.RemoveLastState();
        played.Until(() => windows.CurrentState is GearWindowState { IsActive: true });
        played.Until(() => SceneTree.Top.Below<GearWindowPerkSlotView>() is { Model.VoucherEnabled: false }, 5);
    }

    [Theory]
    [InlineData(0, "Keeps for")]
    [InlineData(7200, "Begins in")]
    public void Its_clock_says_what_happens_then(int secondsToActivation, string word)
    {
        // Both cases end after 90000 seconds, so only secondsToActivation picks the wording: at 0
        // the clock runs to the end, at 7200 to the beginning. Only the start of the text is
        // compared, as the time behind it moves on.
        var windows = played.Game.GameStateMachine;
        var perk = new LicenceVoucher { secondsToExpire = 90000, secondsToActivation = secondsToActivation };
        windows.ChangeState<LicenceVoucherPopupState, LicenceVoucherViewModel>(
            new(new LicenceVoucherModel(new(new() { id = "any", alteredEffects = new() }), perk, []))
        );
        played.Until(() => SceneTree.Top.Below<LicenceVoucherPopupMainView>() is not null);
        Assert.StartsWith(word, SceneTree.Top.Below<LicenceVoucherPopupMainView>()!.timerText.Text);

        // The same numbers go through the other kind of voucher, which has its own model and popup
        // but must choose the same words.
        var charge = new SuperchargeVoucher { secondsToExpire = 90000, secondsToActivation = secondsToActivation };
        windows.ChangeState<SuperchargeVoucherPopupState, SuperchargeVoucherViewModel>(
            new(new SuperchargeVoucherModel(LiveContent.GetSuperchargeVoucher("charge.evening")!, charge))
        );
        played.Until(() => SceneTree.Top.Below<SuperchargeVoucherPopupMainView>() is not null);
        Assert.StartsWith(word, SceneTree.Top.Below<SuperchargeVoucherPopupMainView>()!.timerText.Text);
    }

    [Fact]
    public void An_end_is_told_once_and_not_of_what_has_been_dropped()
    {
        var (design, over) = (LiveContent.GetSuperchargeVoucher("charge.evening")!, new List<string>());
        // Building the model is enough to start its countdown; no window is needed for the
        // callback to come.
        _ = new SuperchargeVoucherModel(design, new() { secondsToExpire = 1 }, _ => over.Add("charge"));
        // Without secondsToExpire it has no end, so its callback must stay silent.
        _ = new SuperchargeVoucherModel(design, new(), _ => over.Add("what keeps"));
        new SuperchargeVoucherModel(
            design,
            new() { secondsToExpire = 1 },
            _ => over.Add("dropped")
        ).DisposeExpirationTask();
        // Declared ahead of its creation because the callback compares against it. By the time
        // that runs the variable is set, so "licence" is noted only if the model hands over
        // itself.
        LicenceVoucherModel? licence = null;
        licence = new(
            new(new() { id = "any", alteredEffects = new() }),
            new() { secondsToExpire = 1 },
            [],
            gone => over.Add(gone == licence ? "licence" : "another")
        );
        // Long enough for the one second to pass. Comparing the whole sorted list also catches a
        // callback that came twice, while the order of the two ends does not matter.
        played.Engine.Run(180);
        Assert.Equal(["charge", "licence"], over.Order());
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
        // The window gets a function that makes its list, here a single card around the same
        // voucher; only IsLookup differs between the cases. The card opens the popup either way,
        // and the flag has to reach it to hide the use button.
        played.Game.GameStateMachine.ChangeState<LicenceVouchersState, LicenceVouchersModel>(
            new(() => [new(mine) { IsLookup = isLookup }])
        );
        played.Until(() => SceneTree.Top.Below<LicenceVoucherWindowElement>() is not null);
        SceneTree.Top.Below<LicenceVoucherWindowElement>()!.cardButton.OnClick.Invoke();
        played.Until(() => SceneTree.Top.Below<LicenceVoucherPopupMainView>() is { Model: not null });
        Assert.Equal(!isLookup, SceneTree.Top.Below<LicenceVoucherPopupMainView>()!.useVoucherButton.Node.Active);
    }

    /// <summary>There stands what he has, or why it does not fit.</summary>
    [Fact]
    public void Without_a_rod_to_give_a_charge_begins_with_the_vouchers()
    {
        var (windows, rod) = (played.Game.GameStateMachine, played.Player.Backpack.Rods.First());
        // Raises the rod to the supercharged level of the first variant before the window opens,
        // so that it is no longer one that could take the charge.
        rod.Level = LiveContent.RodSuperchargeSettings.Variants[0].SuperchargedRodLevel;
        windows.ChangeState<RodSuperchargeState, SuperchargeWindowModel>(new(rod, []));
        played.Until(() => windows.CurrentState is RodSuperchargeState { IsActive: true });
        Assert.True(played.View<RodSuperchargeWindowView>().Model.CurrentTab.Value.IsVoucherTab);
    }
}

/// <summary>A design may have draws that bring only some rarities.</summary>
public sealed class DrawOfRaritiesTests : IDisposable
{
    /// <summary>
    /// Only this one draw is limited; the other of the same water stays as it was and serves as the
    /// counterpart.
    /// </summary>
    readonly PlayedGame played = new(change: design =>
        design.extendedGearShuffleTable.Find(each => each.id == "lake.draw.one")!.rarities.AddRange(["RARE", "EPIC"])
    );

    public void Dispose() => played.Dispose();

    [Fact]
    public void Only_there_a_sign_tells_which_they_are()
    {
        var slot = played.Game.FisheryManager.GetFishery("lake")!.ExtendedGearModel!.PerkSlots[0];
        played.Game.GameStateMachine.ChangeState<ExtendedGearWindowConfirmPopupState, ExtendedGearPerkSlotModel>(slot);
        List<PerkShufflePanel> draws = [];
        played.Until(() =>
        {
            // The search runs again on each try, and panels from an earlier one must not be
            // counted towards the two that are needed.
            draws.Clear();
            SceneTree.Top.All(draws);
            return draws.Count > 1;
        });
        // Compares the whole list, so there must be exactly two panels, the limited draw first.
        Assert.Equal([true, false], draws.Select(each => each.rarityInfoButton.Node.Active));
        // The ids "RARE" and "EPIC" come out as readable names, in the order of the design.
        Assert.Equal("It brings: Rare, Epic", draws[0].TellRarities());
    }
}
