using Tarnhook.Content;
using Tarnhook.Features.Village;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Tests.Ui;

/// <summary>Parts that a layout line or two bring to life, in a window of the real game.</summary>
public sealed class WindowPartsTests : IDisposable
{
    public sealed class HubModel : UpdatableModel;

    public sealed class HubState : BaseWindowState<HubState, HubController, HubView, HubModel, TarnhookContext>;

    public sealed class HubView : TkMainView<HubModel>
    {
        public required TabPages pages;
        public required Wallet wallet;

        public static readonly Template<HubView> Window = new(
            "test/hub",
            ui =>
            {
                ui.Place(Fill);
                var frame = ui.FullWindow(
                    "claim",
                    folded: game => new([game.Coins, game.Pearls], ResourceTypes.HARD_CURRENCY)
                );
                return new()
                {
                    closeButton = frame.Close,
                    pages = frame.Room.TabPages(Fill),
                    wallet = frame.Wallet!,
                };
            }
        );
    }

    public sealed class PageView : BaseView<HubModel>
    {
        public static readonly Template<PageView> Page = new("test/page", _ => new());
    }

    public sealed class PageController : BaseController<PageView, HubModel, TarnhookContext>
    {
        public int Resumed { get; private set; }

        protected override void OnResumeState()
        {
            base.OnResumeState();
            Resumed++;
        }
    }

    public sealed class HubController : BaseMainController<HubView, HubModel, TarnhookContext>
    {
        public PageController First { get; } = new();
        public PageController Second { get; } = new();
        public int Left { get; private set; }

        protected override void SetupControllers()
        {
            base.SetupControllers();
            Show(First);
        }

        public void Show(PageController first, string? selected = null) =>
            View.pages.Setup(
                this,
                [
                    TabPage.Of("first", "claim", PageView.Page, first, Model),
                    TabPage.Of("second", "ok", PageView.Page, Second, Model),
                    TabPage.Link("shop", "cancel", () => Left++),
                ],
                selected
            );
    }

    readonly PlayedGame played = new();
    readonly HubController hub;
    readonly HubView view;

    static WindowPartsTests() => GameWindows.States.Add(HubView.Window, new(typeof(HubState)));

    public WindowPartsTests()
    {
        var state = played.Game.GameStateMachine.ChangeState<HubState, HubModel>(new());
        var open = state.WaitForOpen();
        played.Until(() => open.IsCompleted && state.IsActive);
        played.UntilCalm();
        (hub, view) = (open.Result, played.View<HubView>());
    }

    public void Dispose() => played.Dispose();

    void TapTab(int place)
    {
        Assert.True(view.pages.Tabs.TryGetCreateElement(place, out var tab));
        played.Engine.Tap(tab.Element);
        played.Engine.Run(30);
    }

    [Fact]
    public void A_page_begins_when_it_is_first_seen_and_rests_while_it_is_not()
    {
        Assert.Equal((1, 0), (hub.First.Resumed, hub.Second.Resumed));
        TapTab(1);
        Assert.Equal((Status.Pending, Status.Active), (hub.First.Status, hub.Second.Status));
        // A tab that leads elsewhere leaves the page as it is.
        TapTab(2);
        Assert.Equal((1, "second"), (hub.Left, view.pages.Selected.Value));
        TapTab(0);
        Assert.Equal((2, 1), (hub.First.Resumed, hub.Second.Resumed));
    }

    [Fact]
    public void Pages_that_others_have_replaced_do_nothing_more()
    {
        var next = new PageController();
        // The page that was open is not among them any more: the first one is shown, not none.
        hub.Show(next, "third");
        Assert.Equal((Status.Pending, Status.Active), (hub.First.Status, next.Status));
        hub.PauseState();
        hub.ResumeState();
        Assert.Equal((1, 2), (hub.First.Resumed, next.Resumed));
    }

    [Fact]
    public void A_folded_wallet_shows_what_the_player_wants_and_what_he_has_won()
    {
        var fold = view.wallet.Get<TopBarView>()!.topBarWalletView.dropDownWalletView;
        Assert.Equal(ResourceTypes.HARD_CURRENCY, fold.dropDownLabel.ResourceId);
        Assert.Equal("off", fold.showDropDownStateSwitch.CurrentState);
        played.Engine.Tap(fold.dropDownLabel);
        played.Engine.Run(10);
        Assert.Equal("on", fold.showDropDownStateSwitch.CurrentState);
        played.Engine.Tap(new System.Numerics.Vector2(30, 30));
        played.Engine.Run(10);
        Assert.Equal("off", fold.showDropDownStateSwitch.CurrentState);
        played.Engine.Tap(fold.dropDownLabel);
        played.Engine.Run(10);
        Assert.True(fold.viewContainer.TryGetCreateElement(0, out var coins));
        played.Engine.Tap(coins.Element.Get<WalletElementView>()!.elementButton!.Node.Below<Label>()!);
        played.Engine.Run(10);
        Assert.Equal(ResourceTypes.SOFT_CURRENCY, fold.dropDownLabel.ResourceId);
        Assert.Equal("off", fold.showDropDownStateSwitch.CurrentState);

        played.Player.Resources.HardCurrency.Amount += 5;
        played.Engine.Run(10);
        Assert.Equal("on", fold.showDropDownStateSwitch.CurrentState);
        Assert.Equal([false, true], fold.viewContainer.CreatedElements.Select(element => element.Element.Active));
        // What is won while the list folds is seen, too.
        played.Until(() => fold.showDropDownStateSwitch.CurrentState == "off");
        played.Player.Resources.HardCurrency.Amount += 5;
        played.Engine.Run(60);
        Assert.Equal("on", fold.showDropDownStateSwitch.CurrentState);
        played.Engine.Run(60 * 4);
        Assert.Equal("off", fold.showDropDownStateSwitch.CurrentState);

        // Pressed meanwhile, it shows everything, and stays so when there is more.
        played.Player.Resources.HardCurrency.Amount += 5;
        played.Engine.Run(10);
        played.Engine.Tap(fold.dropDownLabel);
        played.Engine.Run(10);
        played.Player.Resources.HardCurrency.Amount += 5;
        played.Engine.Run(60 * 4);
        Assert.Equal("on", fold.showDropDownStateSwitch.CurrentState);
        Assert.Equal([true, true], fold.viewContainer.CreatedElements.Select(element => element.Element.Active));
        played.Engine.Tap(new System.Numerics.Vector2(30, 30));
        played.Engine.Run(10);
        Assert.Equal("off", fold.showDropDownStateSwitch.CurrentState);
    }
}

static class PlayersWallet
{
    extension(Game game)
    {
        public Tarnhook.Player.ResourceModel Coins => game.PlayerManager.Player.Resources.SoftCurrency;
        public Tarnhook.Player.ResourceModel Pearls => game.PlayerManager.Player.Resources.HardCurrency;
    }
}
