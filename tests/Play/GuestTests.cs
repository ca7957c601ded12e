using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Guests;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>What a guest has drawn stands, whatever becomes of the program while his wheel still turns.</summary>
[Trait("Speed", "Slow")]
public sealed class GuestTests : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 30));

    public GuestTests() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    Game Game => played.Game;

    int Tokens => Game.PlayerManager.Player.Resources.GetOrCreateResource("default").Amount;

    [Fact]
    public void A_new_wheel_is_marked_until_somebody_has_looked_at_it()
    {
        int Badge() =>
            Game.MainScreenWindowManager.GetPlanks()
                .FirstOrDefault(each => each.Name == Visit("wheel").PlankName)
                ?.Badge
            ?? 0;
        Game.Command("Welcome.Call", ("guest", "wheel"));
        played.Until(() => Badge() == 1);
        // There are two, and he sees one of them.
        Open("wheel");
        Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        Assert.Equal(0, Badge());
    }

    [Theory]
    [InlineData("wheel", 5)]
    [InlineData("wheel", 90)]
    [InlineData("slots", 60)]
    [InlineData("bingo", 30)]
    public void Killed_while_it_turns_the_result_comes_once_all_the_same(string guest, int framesLater)
    {
        int before = Tokens;
        Game.Command("Welcome.Call", ("guest", guest));
        played.Until(() => Visit(guest).IsOn);
        Open(guest);
        // It is paid for as soon as the server has drawn.
        played.Press(() => ButtonOf(guest), () => Tokens < before);
        int paid = Tokens;
        played.Engine.Run(framesLater);

        played.Restart();
        // Of five pulls one brings nothing.
        Assert.InRange(played.ReachMainScreen(), guest == "slots" ? 0 : 1, 1);
        Assert.True(Tokens >= paid);
        played.Restart();
        Assert.Equal(0, played.ReachMainScreen());
    }

    [Fact]
    public void A_wheel_that_goes_on_by_itself_can_be_stopped()
    {
        Game.Command("Welcome.Call", ("guest", "wheel"));
        played.Until(() => Visit("wheel").IsOn);
        Open("wheel");
        int before = Tokens;
        var view = played.Find<WheelOfFortuneMainView>();
        view.spinButton.button.OnLongpressOn.Invoke();
        played.Press(() => view.spinButtonStop, () => !view.spinButtonStop.Node.Active);
        played.Until(() => view.spinButton.button.Interactable);
        Assert.Equal(before - 1, Tokens);
    }

    /// <summary>He may be buying tokens there.</summary>
    [Theory]
    [InlineData("wheel")]
    [InlineData("slots")]
    public void Nobody_spends_anything_while_another_window_lies_above(string guest)
    {
        Game.Command("Welcome.Call", ("guest", guest));
        played.Until(() => Visit(guest).IsOn);
        Open(guest);
        int before = Tokens;
        ((TkButton)ButtonOf(guest)).OnLongpressOn.Invoke();
        played.Until(() => Tokens < before);
        Game.ShopManager.OpenResourcePopup("default");
        int left = Tokens;
        played.Engine.Run(1200);
        Assert.Equal(left, Tokens);
    }

    [Fact]
    public void Whoever_leaves_while_the_wheel_turns_takes_all_that_it_has_drawn()
    {
        Game.Command("Welcome.Call", ("guest", "wheel"));
        played.Until(() => Visit("wheel").IsOn);
        Open("wheel");
        int before = Tokens;
        var view = played.Find<WheelOfFortuneMainView>();
        played.Press(() => view.multispinButton.button, () => Tokens < before);
        played.Press(() => view.currencyPanelView.closeButton, () => played.Window is not WheelOfFortuneWindowState);
        played.Until(() => played.Window is MainScreenWindowState);
        played.Restart();
        Assert.Equal(0, played.ReachMainScreen());
    }

    /// <summary>As by the popup that says where there are more tokens.</summary>
    [Theory]
    [InlineData("wheel")]
    [InlineData("slots")]
    [InlineData("bingo")]
    public void Whoever_is_led_away_from_a_guest_takes_along_what_he_has_won(string guest)
    {
        Game.Command("Welcome.Call", ("guest", guest));
        played.Until(() => Visit(guest).IsOn);
        Open(guest);
        var won = played.Find<WonRewardsView>().claimButton;
        played.Press(() => ButtonOf(guest), () => won.Node.ActiveInTree);
        Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<SingleRewardWindowState>();
    }

    [Theory]
    [InlineData("wheel")]
    [InlineData("slots")]
    [InlineData("bingo")]
    public void Whoever_is_led_away_before_he_has_seen_what_he_wins_takes_it_along(string guest)
    {
        const int ThreeCrowns = 5;
        Game.Command("Welcome.Call", ("guest", guest));
        played.Until(() => Visit(guest).IsOn);
        Game.Command("Slots.Force", ("outcome", ThreeCrowns));
        Open(guest);
        int before = Tokens;
        played.Press(() => ButtonOf(guest), () => Tokens < before);
        Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<SingleRewardWindowState>();
    }

    [Fact]
    public void Whoever_is_led_away_before_the_wheel_has_its_answer_gets_what_it_brings()
    {
        Game.Command("Welcome.Call", ("guest", "wheel"));
        played.Until(() => Visit("wheel").IsOn);
        Open("wheel");
        played.Server.Trouble = request =>
        {
            if (request is SpinWheelRequest)
                Thread.Sleep(1000);
        };
        var button = ButtonOf("wheel");
        played.Press(() => button, () => !played.Find<WheelOfFortuneMainView>().spinButton.button.IsInteractable());
        Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<SingleRewardWindowState>();
    }

    [Fact]
    public void The_window_of_a_wheel_closes_when_its_guest_goes()
    {
        Game.Command("Welcome.Call", ("guest", "wheel"));
        played.Until(() => Visit("wheel").IsOn);
        Open("wheel");
        // Also while he reads something above it.
        played.Find<WheelOfFortuneMainView>().OddsClicked.Invoke();
        played.UntilOpen<OddsWindowState>();
        Visit("wheel").Stays(2);
        played.Engine.Run(180);
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<SimplePopupState>();
        played.Engine.Run(90);
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => played.Window is MainScreenWindowState { IsActive: true });
        played.Engine.Run(60);
        Assert.IsType<MainScreenWindowState>(played.Window);
    }

    GuestVisit Visit(string guest) =>
        guest switch
        {
            "wheel" => Game.WheelOfFortuneManager.Visit,
            "slots" => Game.SlotMachineManager.Visit,
            _ => Game.BingoManager.Visit,
        };

    void Open(string guest)
    {
        switch (guest)
        {
            case "wheel":
                Game.WheelOfFortuneManager.OpenWheelOfFortuneWindow();
                played.UntilOpen<WheelOfFortuneWindowState>();
                break;
            case "slots":
                Game.SlotMachineManager.OpenSlotMachineWindow();
                played.UntilOpen<SlotMachineWindowState>();
                break;
            default:
                Game.BingoManager.OpenBingoWindow();
                played.UntilOpen<BingoWindowState>();
                break;
        }
    }

    Component ButtonOf(string guest) =>
        guest switch
        {
            "wheel" => played.Find<WheelOfFortuneMainView>().spinButton.button,
            "slots" => played.Find<SlotMachineWindowView>().drawButton.button,
            _ => played.Find<BingoMainView>().singleDrawButton.button,
        };

    [Fact]
    public void Whoever_chooses_the_other_machine_pulls_at_that_one()
    {
        Game.Command("Welcome.Call", ("guest", "slots"));
        played.Until(() => Visit("slots").IsOn);
        Open("slots");
        var machines = Game.SlotMachineManager.AvailableMachines.SlotMachines;
        played.Engine.Run(60);
        Game.SlotMachineManager.OpenSlotMachineWindow(machines[1].Id.Id);
        played.Engine.Run(90);
        played.Shoot("guests/slots-other");
        played.Press(() => ButtonOf("slots"), () => machines[1].Spins == 1);
        Assert.Equal(0, machines[0].Spins);
        for (int i = 0; i < 6; i++, played.Engine.Run(45))
            played.Shoot($"guests/slots-other-{i}");
    }

    /// <summary>Machines may leave one by one.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Whoever_stands_before_machines_of_which_one_leaves_plays_on_at_the_other(int leaving)
    {
        Game.Command("Welcome.Call", ("guest", "slots"));
        played.Until(() => Visit("slots").IsOn);
        Open("slots");
        played.Engine.Run(60);
        var view = played.Find<SlotMachineWindowView>();
        var (left, stays) = (view.Model.Machines[leaving], view.Model.Machines[1 - leaving]);
        Game.SlotMachineManager.AvailableMachines.SlotMachines.Remove(left);
        Game.SlotMachineManager.AvailableMachines.NotifyChanged();
        played.Engine.Run(60);
        view.Model.Selected.Value = left;
        played.Engine.Run(240);
        Assert.IsType<SlotMachineWindowState>(played.Window);
        Assert.Equal(stays, view.Model.Machine);
        played.Press(() => ButtonOf("slots"), () => stays.Spins == 1);
    }

    /// <summary>Three crowns: they stay until the purse in sight has been filled.</summary>
    [Fact]
    public void A_jackpot_is_seen_for_as_long_as_it_takes_to_believe_it()
    {
        const int ThreeCrowns = 5;
        Game.Command("Welcome.Call", ("guest", "slots"));
        played.Until(() => Visit("slots").IsOn);
        Game.Command("Slots.Force", ("outcome", ThreeCrowns));
        Open("slots");
        var view = played.Find<SlotMachineWindowView>();
        var purse = Game.PlayerManager.Player.Resources.GetOrCreateResource("SOFT_CURRENCY");
        var before = purse.Amount;
        played.Press(() => ButtonOf("slots"), () => view.jackpot.Node.Active);
        played.Engine.Run(150);
        played.Shoot("guests/slots-jackpot");
        Assert.True(view.jackpot.Node.Active);
        played.Until(() => purse.Amount > before);
        played.Shoot("guests/slots-after");
    }

    [Fact]
    public void A_bet_shrinks_with_the_purse_and_pearls_pay_when_the_tokens_are_gone()
    {
        Game.Command("Welcome.Call", ("guest", "slots"));
        played.Until(() => Visit("slots").IsOn);
        Leave(4);
        Game.SlotMachineManager.OpenSlotMachineWindow(SlotMachineType.Bait);
        played.UntilOpen<SlotMachineWindowState>();
        var view = played.Find<SlotMachineWindowView>();
        played.Press(() => view.multiplierButton, () => view.multiplierText.Text == "×3");
        played.Press(() => ButtonOf("slots"), () => Tokens == 1);
        played.Until(() => view.multiplierText.Text == "×1");
        Leave(0);
        played.Until(() => view.Model.PaysOtherwise.Value);
        Leave(1);
        played.Until(() => !view.Model.PaysOtherwise.Value);
    }

    void Leave(int tokens)
    {
        Game.Command("Wallet.Add", ("resource", "default"), ("amount", tokens - Tokens));
        played.Until(() => Tokens == tokens);
    }

    [Fact]
    public void A_reward_flies_although_the_next_one_has_taken_its_place()
    {
        Game.Command("Welcome.Call", ("guest", "wheel"));
        played.Until(() => Visit("wheel").IsOn);
        Open("wheel");
        var view = played.Find<WheelOfFortuneMainView>();
        var sure = view.specialRewardView.RewardElement;
        var won = sure.Model;
        _ = view.rewardMover.Run([sure], default);
        sure.Setup(view.spinsPanel.GetRewardElementByIdx(0).Model);
        played.Until(() => view.rewardMover.above.Children.Any());
        Assert.Same(won, view.rewardMover.above.Children.Single().Get<SimpleRewardElement>()!.Model);
    }

    [Fact]
    public void The_joker_says_how_many_there_are_and_what_he_does()
    {
        Game.Command("Welcome.Call", ("guest", "bingo"));
        played.Until(() => Visit("bingo").IsOn);
        Open("bingo");
        var joker = played.Find<BingoMainView>().jokerBallView;
        int before = Tokens;
        Assert.Equal($"enough for {before / 2}", joker.jokerAmountText.Text);
        played.Press(
            () => joker.tooltipButton,
            () => joker.ControlAccess!.Overlay is OverlayView { TooltipControl.IsTooltipVisible: true }
        );
        played.Engine.Run(30);
        played.Shoot("guests/joker");
        played.Press(() => ButtonOf("bingo"), () => Tokens < before);
        played.Until(() => joker.jokerAmountText.Text == $"enough for {Tokens / 2}");
    }

    /// <summary>Several prizes can come at once, and only one of them flies to its place.</summary>
    [Fact]
    public void What_was_won_more_than_once_is_told_with_its_sum()
    {
        Game.Command("Welcome.Call", ("guest", "wheel"));
        played.Until(() => Visit("wheel").IsOn);
        Open("wheel");
        var view = played.Find<WheelOfFortuneMainView>();
        played.Press(() => view.multispinButton.button, () => Won().Any());
        played.Until(() => view.spinButton.button.Interactable);
        int before = Won().Sum(won => won.Model.Amount);
        view.debugGetAllWheelRewardsClicked.Invoke();
        played.Until(() => Won().Sum(won => won.Model.Amount) > before);
        played.Engine.Run(60);
        Assert.All(
            Won().Where(won => won.Model.Amount > 1),
            won => Assert.Contains($"{won.Model.Amount:N0}", won.amountText!.Text, StringComparison.Ordinal)
        );

        IEnumerable<WonRewardElement> Won() =>
            view.rewardsPanelView.rewards.CreatedElements.Select(each => each.Element.Get<WonRewardElement>()!);
    }

    [Fact]
    public void Whoever_is_led_to_another_wheel_finds_it_among_those_to_choose_from()
    {
        Game.Command("Welcome.Call", ("guest", "wheel"));
        played.Until(() => Visit("wheel").IsOn);
        Open("wheel");
        var view = played.Find<WheelOfFortuneMainView>();
        // The other one is new to him.
        Assert.Equal(1, view.pickerView.Model.NotificationCounter?.GetAmountNotification());
        var other = Game.WheelOfFortuneManager.AvailableWheels[1].ChainId;
        Game.WheelOfFortuneManager.OpenWheelOfFortuneWindow(other, null);
        played.Until(() => view.Model.selectedModel.Value!.ChainId == other);
        played.Engine.Run(60);
        Assert.Equal(0, view.pickerView.Model.NotificationCounter?.GetAmountNotification());
        view.pickerView.ExpandClicked.Invoke();
        played.Engine.Run(30);
        Assert.Single(
            view.pickerView.elements.CreatedElements,
            each => each.Element.Get<PickerElement>()!.Model.Tab.IsSelected
        );
    }

    [Fact]
    public void Whoever_is_led_to_another_wheel_from_a_window_above_them_finds_it_there()
    {
        Game.Command("Welcome.Call", ("guest", "wheel"));
        played.Until(() => Visit("wheel").IsOn);
        Open("wheel");
        played.Find<WheelOfFortuneMainView>().OddsClicked.Invoke();
        played.UntilOpen<OddsWindowState>();
        var other = Game.WheelOfFortuneManager.AvailableWheels[1].ChainId;
        Game.WheelOfFortuneManager.OpenWheelOfFortuneWindow(other, null);
        played.UntilOpen<WheelOfFortuneWindowState>();
        Assert.Equal(other, played.Find<WheelOfFortuneMainView>().Model.selectedModel.Value!.ChainId);
    }

    /// <summary>After some pulls a machine can have other reels, and other prices.</summary>
    [Fact]
    public void A_machine_that_has_changed_tells_so_before_the_next_pull()
    {
        Game.Command("Welcome.Call", ("guest", "slots"));
        played.Until(() => Visit("slots").IsOn);
        var machines = Game.SlotMachineManager.AvailableMachines.SlotMachines;
        var (plain, bait) = (
            machines.Find(each => each.Type == SlotMachineType.Normal)!,
            machines.Find(each => each.Type == SlotMachineType.Bait)!
        );
        var design = new SlotMachineProto { id = plain.Id.Id };
        design.slotMachineConfigs.Add(new() { spins = 0, configId = plain.Config.Id });
        design.slotMachineConfigs.Add(new() { spins = 1, configId = bait.Config.Id });
        machines[machines.IndexOf(plain)] = new(plain.Id, new(design), () => { });
        Game.SlotMachineManager.OpenSlotMachineWindow(plain.Id.Id);
        played.UntilOpen<SlotMachineWindowState>();
        var view = played.Find<SlotMachineWindowView>();
        Assert.False(view.otherPriceButton.Node.Active);
        played.Press(() => ButtonOf("slots"), () => view.Model.Machine.Spins == 1);
        played.Until(() => view.drawButton.button.IsInteractable());
        Assert.True(view.otherPriceButton.Node.Active);
    }

    [Fact]
    public void A_bingo_that_does_not_tell_what_draws_take_can_be_left_all_the_same()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        design.Root.bingoSettings!.showCurrencyState = false;
        played.Design = design;
        ContentManager.PrepareAhead(Task.FromResult(design));
        played.Restart();
        played.ReachMainScreen();
        Game.Command("Welcome.Call", ("guest", "bingo"));
        played.Until(() => Visit("bingo").IsOn);
        Open("bingo");
        var panel = played.Find<BingoMainView>().currencyPanel;
        Assert.False(panel.currencies.Node.ActiveInTree);
        played.Press(() => panel.closeButton!, () => played.Window is MainScreenWindowState);
    }
}
