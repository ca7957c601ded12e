/*
 * Opens popups over a shore window in a headless engine and checks which answer reaches the
 * caller, and when. The constructor starts the game and leaves the shore as the only window, so
 * UntilClosed can take its return as the end of every popup. A test opens a popup, lets it come to
 * rest with Open or Settle, presses a button or key, waits with UntilClosed and only then compares
 * the answers it collected. Buttons and PressBelow find what to press, the first by order in the
 * footer and the second by the text above it. The later tests take the same path through prices
 * that can or cannot be paid.
 */
using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Tests.Content;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Ui;

public sealed class PopupTests : IDisposable
{
    readonly Headless engine = new();
    readonly PlayedGame.ShoreState shore;

    public PopupTests()
    {
        GameScenes.Start();
        Assert.True(engine.Until(() => Game.Instance is { State: GameState.Started }, 5));
        // The shore has to be open before any test begins, since UntilClosed waits for this very
        // state to become active again.
        shore = Open(() => States.ChangeState<PlayedGame.ShoreState, PlayedGame.ShoreModel>(new()));
    }

    public void Dispose()
    {
        engine.Dispose();
        // The live content is static, and one test here fills it and changes its settings; without
        // the reset these would reach the tests that follow.
        LiveContent.Reset();
    }

    static Game Game => Game.Instance;
    static GameStateMachine States => Game.GameStateMachine;

    /// <summary>
    /// Use this when the call returns the state that opens; Settle is for windows that come up
    /// indirectly. Both conditions are needed, as a state may be active while the change to it
    /// still runs.
    /// </summary>
    T Open<T>(Func<T> open)
        where T : class, IState
    {
        var state = open();
        Assert.True(engine.Until(() => state.IsActive && !States.IsChanging));
        engine.Run(30);
        return state;
    }

    /// <summary>The buttons of the popup on top, from left to right.</summary>
    static List<TkButton> Buttons()
    {
        var found = new List<TkButton>();
        // The top window must be a BaseWindow with a SimpleMainPopupView, otherwise this throws.
        // An open popup is therefore a precondition.
        var top = (BaseWindow)Game.LegacyWindowManager.TopWindow!;
        top.Get<SimpleMainPopupView>()!.FooterView.All(found);
        return found;
    }

    /// <summary>Whatever opens is there, however long its pictures take.</summary>
    void Settle()
    {
        // The first steps let a requested change begin. Without them the wait could be satisfied
        // by the old window, which is still active and not yet changing.
        engine.Run(5);
        Assert.True(engine.Until(() => States.CurrentState is { IsActive: true } && !States.IsChanging));
        engine.Run(30);
    }

    /// <summary>
    /// It holds at once if nothing has opened yet, so wait for the popup before calling this.
    /// </summary>
    void UntilClosed() => Assert.True(engine.Until(() => shore.IsActive && !States.IsChanging));

    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void A_popup_tells_its_answer_once_when_it_has_closed(int button, bool answer)
    {
        var answers = new List<bool>();
        Game.PopupsManager.OpenOkCancelPopup("title", "text", answers.Add);
        // The shore must first have gone inactive, or the buttons would be looked for in the wrong
        // window.
        Assert.True(engine.Until(() => !shore.IsActive && !States.IsChanging));
        engine.Run(30);

        // Two fingers on two buttons: the first one counts.
        var buttons = Buttons();
        buttons[button].Press();
        // With two buttons, 1 - button is the other one: 1 for 0 and 0 for 1. It is pressed in the
        // same step, before the popup can close.
        buttons[1 - button].Press();
        // The answer must wait for the closing, so that a caller who opens another window in reply
        // does not do so beneath this popup.
        Assert.Empty(answers);
        UntilClosed();
        // A few more steps give a second, wrong answer the time to show itself; the list must
        // still hold exactly one.
        engine.Run(5);
        Assert.Equal([answer], answers);
    }

    [Fact]
    public void Escape_says_no_and_presses_the_button_where_there_is_only_one()
    {
        var answers = new List<bool>();
        Game.PopupsManager.OpenOkCancelPopup("title", "text", answers.Add);
        Assert.True(engine.Until(() => !shore.IsActive && !States.IsChanging));
        States.OnNativeBackButtonClicked();
        UntilClosed();
        engine.Run(5);
        Assert.Equal([false], answers);

        Open(() => Game.PopupsManager.OpenOkPopup("title", "text"));
        Settle();
        States.OnNativeBackButtonClicked();
        UntilClosed();

        // A no with consequences is said by hand, and never taken for a yes.
        var asked = Open(() => Game.PopupsManager.OpenOkCancelPopup("title", "text", null, () => { }));
        Settle();
        States.OnNativeBackButtonClicked();
        Settle();
        Assert.True(asked.IsActive);
    }

    [Theory]
    [InlineData(KeyCode.Space)]
    [InlineData(KeyCode.Return)]
    [InlineData(KeyCode.Escape)]
    public void All_keys_say_no_where_something_would_be_lost(KeyCode key)
    {
        // The actions for yes fail the test, so it is enough that each popup closes without
        // running them. Space and Return matter most here, because in a plain question Space means
        // yes.
        Action[] questions =
        [
            () => Game.PopupsManager.OpenLeaveClanPopup("Otters", () => Assert.Fail("He has left.")),
            () => Game.PopupsManager.OpenDeleteAccountPopup(() => Assert.Fail("All is gone.")),
        ];
        foreach (var ask in questions)
        {
            ask();
            Settle();
            engine.Tap(key);
            UntilClosed();
        }
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    [InlineData(2, true)]
    public void Space_says_what_is_framed_and_else_yes(int tabs, bool answer)
    {
        // Button 0 is no and button 1 is yes. Without Tab nothing is framed and Space says yes;
        // one Tab frames no, and the second moves on to yes.
        var answers = new List<bool>();
        Game.PopupsManager.OpenOkCancelPopup("title", "text", answers.Add);
        Settle();
        for (int i = 0; i < tabs; i++)
            engine.Tap(KeyCode.Tab);
        engine.Tap(KeyCode.Space);
        UntilClosed();
        engine.Run(5);
        Assert.Equal([answer], answers);
    }

    /// <summary>The red button stands at the left.</summary>
    [Theory]
    [InlineData(KeyCode.Right, null, false)]
    [InlineData(KeyCode.Left, null, false)]
    [InlineData(KeyCode.Left, KeyCode.Left, true)]
    public void The_first_arrow_in_a_question_for_a_loss_stays_with_no(KeyCode first, KeyCode? second, bool isLost)
    {
        // Right or Left as the first arrow only puts the frame on no. Left, Left goes on from
        // there to the red button, and Space then sets this to true.
        bool lost = false;
        Game.PopupsManager.OpenPopup(BasePopupModel.CreateLossPopupModel("title", "text", () => lost = true));
        Settle();
        engine.Tap(first);
        if (second is { } key)
            engine.Tap(key);
        engine.Tap(KeyCode.Space);
        UntilClosed();
        engine.Run(5);
        Assert.Equal(isLost, lost);
    }

    [Fact]
    public void Space_that_has_gone_down_before_the_button_reacts_does_not_press_it()
    {
        var question = Open(() => Game.PopupsManager.OpenOkPopup("title", "text"));
        Settle();
        var button = Assert.Single(Buttons());
        // The time in which the button does not react yet starts again here, so the Space that
        // follows goes down within it.
        button.BeginAnew();
        engine.Press(KeyCode.Space);
        // The key is held well beyond that time. Neither holding it nor letting it go may count as
        // a press; only a new tap closes the popup.
        engine.Run(60);
        engine.Release(KeyCode.Space);
        engine.Run(30);
        Assert.True(question.IsActive);
        engine.Tap(KeyCode.Space);
        UntilClosed();
    }

    [Fact]
    public void A_popup_that_another_one_replaces_answers_too()
    {
        PopupButtonType? answer = null;
        var first = Open(() => Game.PopupsManager.OpenOkPopup("title", "text"));
        // No button is ever pressed on this popup, so its caller would wait for ever if being
        // replaced gave no answer. It hears None.
        first.WaitForResultAsync(button => answer = button);
        Open(() => Game.PopupsManager.OpenOkPopup("other", "text", ChangeStateFlag.Replace));
        Assert.Equal(PopupButtonType.None, answer);
        // The shore and the second popup are left; the replaced one is off the stack.
        Assert.Equal(2, States.States.Count());
    }

    [Fact]
    public void All_popups_close_at_once_down_to_the_window_beneath()
    {
        Open(() => Game.PopupsManager.OpenOkPopup("title", "text"));
        Open(() => Game.PopupsManager.OpenOkPopup("other", "text"));
        States.CloseAllPopupStates();
        UntilClosed();
    }

    [Fact]
    public void A_popup_that_takes_the_place_of_a_window_leaves_the_water_where_it_is()
    {
        Game.PopupsManager.OpenExternalLinkAccountPopup(reload: false);
        // The call is not used for a state to wait on, so the shore going inactive shows that the
        // popup has come.
        Assert.True(engine.Until(() => !shore.IsActive && !States.IsChanging));
        engine.Run(30);
        Assert.Single(Buttons()).Press();
        UntilClosed();
    }

    /// <summary>The other one will be gone for good.</summary>
    [Theory]
    [InlineData("Marlow", false, "links this one")]
    [InlineData("Silver Otter", false, "goes over")]
    [InlineData("Marlow", true, "links this one")]
    [InlineData("Silver Otter", true, "")]
    public void The_button_below_a_player_goes_on_with_him(string player, bool isAskedFor, string expected)
    {
        // The current player is Marlow and the other account Silver Otter, so each name stands
        // over its own button in the popup.
        Game.PlayerManager.Player.Profile.Update("Marlow");
        var story = "";
        var alert = AccountAlertModel.Create(31, "Silver Otter", isAskedFor);
        // The two ways of opening differ in what they report. Here there is one action, run only
        // when the current player is kept, so the button below Silver Otter leaves the story
        // empty. The other way calls back for both choices and tells them apart by a bool.
        if (isAskedFor)
            Game.PopupsManager.OpenAccountAlertPopupFromManager(alert, () => story += "links this one");
        else
            Game.PopupsManager.OpenAccountAlertPopupFromMessages(
                alert,
                goesOver => story += goesOver ? "goes over" : "links this one"
            );
        PressBelow(player);
        Assert.Equal(expected, story);
    }

    /// <summary>Whichever of them the server names first.</summary>
    [Theory]
    [InlineData(StandaloneAccountPlatform.Mobile, StandaloneAccountPlatform.Standalone)]
    [InlineData(StandaloneAccountPlatform.Standalone, StandaloneAccountPlatform.Mobile)]
    public void The_account_above_the_button_is_the_one_that_is_chosen(
        StandaloneAccountPlatform first,
        StandaloneAccountPlatform second
    )
    {
        StandaloneAccountPlatform? chosen = null;
        Game.PopupsManager.OpenStandaloneAccountLinkPopup(
            new([new(0, 1, first, "Silver Otter", 31, 1250), new(1, 2, second, "Marlow", 12, 310)]),
            platform => chosen = platform
        );
        PressBelow("Marlow");
        Assert.Equal(second, chosen);
    }

    /// <summary>The button below a text of the popup.</summary>
    void PressBelow(string text)
    {
        Settle();
        // The whole tree is searched, hidden windows included, so only labels that are active up
        // to the root count. Single throws if the text is missing or stands in two places.
        List<Label> texts = [];
        SceneTree.Top.All(texts);
        var named = texts.Single(each => each.Text.Contains(text) && each.Node.ActiveInTree);
        List<TkButton> buttons = [];
        named.Above<BaseWindow>()!.Below<SimpleFooterView>()!.All(buttons);
        var place = named.Node.WorldPosition.X;
        // Text and button are not linked by the tree, so the button nearest in horizontal position
        // is taken as the one below.
        buttons.MinBy(button => Math.Abs(button.Node.WorldPosition.X - place))!.Press();
        // The popup is closed on return and its answer has had time to arrive, so callers can
        // compare at once.
        UntilClosed();
        engine.Run(5);
    }

    [Theory]
    [InlineData(500, 0, "paid 300 SOFT_CURRENCY")]
    [InlineData(0, 50, "asked, paid 20 HARD_CURRENCY")]
    [InlineData(0, 0, "asked, refused")]
    public void Who_has_too_little_can_pay_otherwise_or_leave_it(int coins, int pearls, string expected)
    {
        Game.PlayerManager.Player.Resources.SoftCurrency.Amount = coins;
        Game.PlayerManager.Player.Resources.HardCurrency.Amount = pearls;
        // Either price is enough: 20 of the hard currency or 300 of the soft one. The soft one
        // comes second, yet it is the one paid without a question when 500 coins are there.
        var price = new PriceContentModel(
            new SinglePriceContentModel(ResourceType.HARD_CURRENCY, 20, "pearls"),
            new SinglePriceContentModel(ResourceType.SOFT_CURRENCY, 300, "coins")
        );
        var story = new List<string>();
        Game.ShopManager.CheckResources(
            price,
            paid => story.Add($"paid {paid.Price} {paid.ResourceType}"),
            () => story.Add("refused"),
            ShopEnterModel.FromSC()
        );
        Settle();
        // With 500 coins no window opens and the story is just the payment. Otherwise the popup
        // has a single button: with 50 pearls it leads to paying 20, with none to a further
        // window.
        if (!shore.IsActive)
        {
            story.Add("asked");
            Assert.Single(Buttons()).Press();
            Settle();
        }
        // Only a player with neither currency is expected to get here; the first button turns the
        // offer down and "refused" is reported.
        if (!shore.IsActive)
            Buttons()[0].Press();
        UntilClosed();
        engine.Run(5);
        Assert.Equal(expected, string.Join(", ", story));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(300)]
    public void Who_asked_for_money_hears_that_there_is_none(int pearls)
    {
        // The coins are missing; pearls would do for the first price only.
        Game.PlayerManager.Player.Resources.SoftCurrency.Amount = 0;
        Game.PlayerManager.Player.Resources.HardCurrency.Amount = pearls;
        var coins = new SinglePriceContentModel(ResourceType.SOFT_CURRENCY, 300, "coins");
        // Without pearls the price is coins alone and the popup's only button is pressed. With 300
        // pearls the other price could be paid, but the window is closed by its own close button
        // instead.
        var price =
            pearls == 0
                ? new PriceContentModel(coins)
                : new PriceContentModel(new SinglePriceContentModel(ResourceType.HARD_CURRENCY, 20, "pearls"), coins);
        var story = new List<string>();
        Game.ShopManager.CheckResources(price, _ => story.Add("paid"), () => story.Add("refused"), null);
        Settle();
        Assert.False(shore.IsActive);
        if (pearls == 0)
            Assert.Single(Buttons()).Press();
        else
            ((BaseWindow)Game.LegacyWindowManager.TopWindow!).Get<SimpleMainPopupView>()!.CloseButtonClicked.Invoke();
        UntilClosed();
        engine.Run(5);
        // However the window is left, the caller hears of it exactly once and nothing is paid.
        Assert.Equal(["refused"], story);
    }

    [Theory]
    [InlineData(0, true, true)]
    [InlineData(0, false, false)]
    [InlineData(5, true, false)]
    public void What_costs_nothing_pulses_where_the_design_wants_it(int price, bool isWanted, bool pulses)
    {
        // Init comes first, since the flag on the next line is set on the settings of the content
        // in use.
        LiveContent.Init(ShippedContent.Read());
        LiveContent.Settings.FreeLabelFlags = new() { ["SHOP_PRICE_BUTTONS"] = isWanted };
        var tag = Prices.Tag.Make((BaseWindow)Game.LegacyWindowManager.TopWindow!);
        tag.Setup(new(new SinglePriceContentModel(ResourceType.SOFT_CURRENCY, price, "coins")));
        // Both are needed, a price of 0 and the flag: a price of 5 stays still although the flag
        // is on.
        Assert.Equal(pulses, tag.pulseAnimation!.IsPlaying);
    }

    [Theory]
    [InlineData(300, "paid 300")]
    [InlineData(180, "refused")]
    public void A_price_button_pays_or_says_how_much_is_missing(int coins, string expected)
    {
        Game.PlayerManager.Player.Resources.SoftCurrency.Amount = coins;
        var context = new GenericPriceButtonContext();
        context.Resolve(Game.Resolver);
        var view = Prices.Button.Make(((BaseWindow)Game.LegacyWindowManager.TopWindow!));
        var story = new List<string>();
        var controller = new GenericPriceButtonController();
        // The context is resolved before it is handed over, and the controller gets it before
        // Setup gives it a view and a price.
        controller.Initialize(context);
        controller.Setup(
            view,
            new()
            {
                PriceElementUpdatableModel = new(new SinglePriceContentModel(ResourceType.SOFT_CURRENCY, 300, "coins")),
                OnResourceCheckOK = paid => story.Add($"paid {paid.Price}"),
                OnResourceCheckFail = () => story.Add("refused"),
            }
        );
        controller.ResumeState();
        Assert.Equal("300", view.priceElement.amountText.Text);
        view.button.Press();
        Settle();
        if (!shore.IsActive)
        {
            var texts = new List<Label>();
            ((BaseWindow)Game.LegacyWindowManager.TopWindow!).All(texts);
            // With 180 of 300 coins 120 are missing, and that number must be readable somewhere in
            // the window. With 300 coins no window opens and this is skipped.
            Assert.Contains(texts, text => text.Text.Contains("120"));
            Buttons()[0].Press();
        }
        UntilClosed();
        engine.Run(5);
        Assert.Equal([expected], story);
    }
}
