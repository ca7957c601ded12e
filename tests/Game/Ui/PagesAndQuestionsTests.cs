/*
 * Plays a whole game through PlayedGame to check the windows that explain a feature page by page
 * and the one that asks for a price. The design gets two extra explanations from AddLeaflet, and
 * OpenLeaflet opens the one called "boats" and waits until it is active and calm. From there the
 * tests tap, drag and press keys, then read the current state, the stack of states or the popup's
 * model. The shore lies beneath, so Shore.IsActive is the sign that what stood above it has
 * closed.
 */
using Tarnhook.Content;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Ui;

/// <summary>Windows that any feature opens, on the real server.</summary>
public sealed class PagesAndQuestionsTests : IDisposable
{
    readonly PlayedGame played = new(change: AddLeaflet);

    public void Dispose() => played.Dispose();

    static void AddLeaflet(GameModelProto design)
    {
        // "boats" gives the first pack that has any elements, "packs" the reward named "free".
        // First throws if the design holds no such pack, which fails every test here at its start.
        var loose = design.packTable.First(pack => pack.packElements.Count > 0);
        foreach (var (id, reward) in new[] { ("boats", loose.id), ("packs", "free") })
        {
            var leaflet = new InfoPopupProto { id = id };
            leaflet.infoPopups.Add(
                new() { titleId = "ok", descriptions = { new InfoPopupDescriptionProto { descriptionId = "ok" } } }
            );
            // Only the second page carries a reward, so index 1 is both the page to claim on and
            // the last one.
            leaflet.infoPopups.Add(new() { titleId = "claim", rewardId = reward });
            design.infoPopupTable.Add(leaflet);
        }
    }

    InfoPopupView OpenLeaflet()
    {
        played.Game.InfoPopupManager.OpenInfoPopup("boats");
        played.Until(() => played.Game.GameStateMachine.CurrentState is InfoPopupState { IsActive: true });
        played.UntilCalm();
        return played.View<InfoPopupView>();
    }

    /// <summary>
    /// Pages are counted from zero, and the assertion stops the test if there is none with that
    /// number.
    /// </summary>
    InfoPopupSingleWindowView Page(InfoPopupView popup, int number)
    {
        Assert.True(popup.popupsWindows.TryGetCreateElement(number, out var page));
        return page.Element.Get<InfoPopupSingleWindowView>()!;
    }

    [Fact]
    public void The_reward_of_an_explained_feature_is_there_once()
    {
        var popup = OpenLeaflet();
        Assert.Equal("off", popup.leftArrowStateSwitch.CurrentState);
        played.Engine.Tap(Page(popup, 0).nextButton);
        played.UntilCalm();
        Assert.Equal(1, popup.Model.CurrentInfoPopupIndex);
        Assert.Equal("on", popup.leftArrowStateSwitch.CurrentState);
        // The button of the claim page is looked at only after the turn has had time to end.
        played.Engine.Run(60);
        Assert.False(Page(popup, 1).nextButton.Node.Active);
        played.Engine.Tap(KeyCode.Space);
        // Nothing is left to read, and what it was lay open there.
        played.Until(() =>
        {
            // This is checked at each poll and not just at the end, so a window that hands out the
            // reward would fail the test even if it closed again before the shore is back.
            Assert.IsNotType<IHandsOut>(played.Game.GameStateMachine.CurrentState, exactMatch: false);
            return played.Shore.IsActive;
        });
        played.UntilCalm();

        popup = OpenLeaflet();
        popup.OnRightArrowClicked.Invoke();
        played.UntilCalm();
        // The claim was made in the first round, so the same page now offers no claim and has its
        // next button instead.
        Assert.Equal("off", Page(popup, 1).claimButtonStateSwitch.CurrentState);
        Assert.True(Page(popup, 1).nextButton.Node.Active);
        // Beyond the last page there is only the way out.
        popup.OnRightArrowClicked.Invoke();
        played.Until(() => played.Shore.IsActive);
    }

    [Fact]
    public void An_explanation_takes_the_place_of_another_and_closes_no_prize()
    {
        var windows = played.Game.GameStateMachine;
        OpenLeaflet();
        played.Game.InfoPopupManager.OpenInfoPopup("packs");
        played.UntilCalm();
        // The second explanation replaces the first: two on the stack would make the player close
        // both.
        Assert.Single(windows.States.OfType<InfoPopupState>());

        played.View<InfoPopupView>().OnRightArrowClicked.Invoke();
        played.UntilCalm();
        played.Engine.Run(60);
        played.Engine.Tap(KeyCode.Space);
        played.Until(() => windows.CurrentState is IHandsOut and IState { IsActive: true });
        var prize = windows.CurrentState;
        played.Game.InfoPopupManager.OpenInfoPopup("boats");
        played.Until(() => windows.CurrentState is InfoPopupState { IsActive: true });
        // A prize is not replaced as an explanation is. It has to stay on the stack beneath the
        // new window, or the player would lose sight of it.
        Assert.Contains(prize, windows.States);
    }

    [Fact]
    public void A_page_that_is_pulled_back_while_it_turns_is_the_one_that_is_read()
    {
        var popup = OpenLeaflet();
        var middle = popup.popupsWindows.Above<ScrollArea>()!.Viewport.ToScreen(default);
        popup.OnRightArrowClicked.Invoke();
        // The drag starts while the turn to page 1 is still running and pulls to the right, back
        // towards page 0. Index and arrow must follow the page that ends up in view, not the one
        // asked for.
        played.Engine.Drag(middle, middle + new System.Numerics.Vector2(500, 0), .2f);
        played.Engine.Run(60);
        Assert.Equal(0, popup.Model.CurrentInfoPopupIndex);
        Assert.Equal("on", popup.rightArrowStateSwitch.CurrentState);
    }

    [Theory]
    [InlineData(100, ConfirmBuyPopupResult.Buy)]
    [InlineData(99, ConfirmBuyPopupResult.Cancel)]
    public void Nobody_buys_by_escaping_from_a_price_that_he_cannot_pay(int coins, ConfirmBuyPopupResult expected)
    {
        played.Game.PlayerManager.Player.Resources.SoftCurrency.Amount = coins;
        var popup = played.Game.GameStateMachine.ChangeState<ConfirmBuyPopupState, ConfirmBuyPopupModel>(
            new(new(100, ResourceTypes.SOFT_CURRENCY), "Tokens", "Five of them")
        );
        // The result is asked for before anything is tapped, because with 100 coins the tap
        // already closes the popup.
        var result = popup.WaitForResult<ConfirmBuyPopupResult>();
        played.UntilCalm();
        played.Engine.Tap(played.View<ConfirmBuyPopup>().priceButton);
        played.UntilCalm();
        // With 100 coins the price is paid and the shore is back, so this is skipped. With 99 one
        // coin is missing and the popup is still open, so going back must end in Cancel.
        if (!played.Shore.IsActive)
        {
            // The way to more coins stands above; it closes first.
            played.Game.GameStateMachine.PopManyStates(state => state == popup);
            played.UntilCalm();
            played.Game.GameStateMachine.OnNativeBackButtonClicked();
        }
        played.Until(() => played.Shore.IsActive && result.IsCompleted);
        Assert.Equal(expected, result.Result);
    }
}
