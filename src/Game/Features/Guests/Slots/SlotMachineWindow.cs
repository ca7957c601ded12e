using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Net;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Guests;

/// <summary>What the window is opened with, and what the player chooses in it.</summary>
public sealed class SlotMachineWindowModel(SlotMachineModel machine, IReadOnlyList<SlotMachineModel> machines)
    : UpdatableModel
{
    /// <summary>All that are there, to choose among them.</summary>
    public IReadOnlyList<SlotMachineModel> Machines => machines;
    public UpdatableModel<SlotMachineModel> Selected { get; } = new(machine);
    public SlotMachineModel Machine => Selected.Value;

    /// <summary>Pulls are paid in the second way that the machine has.</summary>
    public UpdatableModel<bool> PaysOtherwise { get; } = new(false);
    public Content.SinglePriceContentModel Price =>
        PaysOtherwise.Value && Machine.AlternativePrice is { } other ? other : Machine.Price;

    /// <summary>How many tokens are bet at once.</summary>
    public UpdatableModel<int> Multiplier { get; } = new(1);
}

/// <summary>A slot machine: three reels, and a meter that every pull fills.</summary>
public sealed class SlotMachineWindowState
    : BaseWindowState<
        SlotMachineWindowState,
        SlotMachineWindowController,
        SlotMachineWindowView,
        SlotMachineWindowModel,
        TarnhookContext
    >
{
    public override void OnNativeBackButtonClicked() => Controller.ClaimAndCloseIfInputUnblocked();

    public void ForceSelectSlotMachine(SlotMachineModel machine) => Controller.Select(machine);
}

/// <summary>Chooses among the machines.</summary>
public sealed class SlotMachinePickerController : BasePickerController<SlotMachineModel>
{
    protected override PickerElementModel Describe(
        SlotMachineModel machine,
        UpdatableModel<SlotMachineModel> selected
    ) =>
        new(
            new TabButtonModel<SlotMachineModel>(
                machine,
                selected,
                Localization.Phrasel.GetPhrasel(machine.NameId)
            ).WithNotification(new AmountNotificationCounter(machine)),
            machine.Icon.ToDefaultEntry(),
            new(machine.EndTime.TimeToEnd)
        );
}

/// <inheritdoc cref="SlotMachineWindowState"/>
public sealed class SlotMachineWindowController
    : BaseController<SlotMachineWindowView, SlotMachineWindowModel, TarnhookContext>
{
    const float BetweenPulls = .35f;

    readonly CurrencyPanelController currencyPanelController = new();
    readonly WonRewardsController rewardPanelController = new();
    readonly SlotMachinePickerController pickerController = new();
    readonly ShortcutButtonController shortcutController = new();
    bool isSpinning;
    bool isClosing;
    bool autoSpinEnabled;

    /// <summary>The player would rather pay in the second way.</summary>
    bool prefersOtherPrice;
    SlotMachineModel? shown;

    SlotMachineModel Machine => Model.Machine;
    Player.ResourcesModel Wallet => Context.Game.PlayerManager.Player.Resources;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        View.picker.Node.Active = Model.Machines.Count > 1;
        View.timer.Node.Active = !View.picker.Node.Active;
        if (Model.Machines.Count > 1)
            SetupChild(
                pickerController,
                View.picker,
                new PickerModel<SlotMachineModel>(Model.Machines, Model.Selected)
            );
        SetupMachine();
        SetupChild(
            rewardPanelController,
            View.rewardPanel,
            new WonRewardsModel(() => MainThread.Forget(rewardPanelController.Claim()))
        );
    }

    /// <summary>What belongs to the machine that is shown.</summary>
    void SetupMachine()
    {
        shown = Machine;
        SetupChild(
            currencyPanelController,
            View.currencyPanel,
            new CurrencyPanelModel(
                Machine.TopBarResources.Select(Wallet.GetOrCreateResource),
                ClaimAndCloseIfInputUnblocked
            )
        );
        // Where more spins come from, if the machine knows.
        SetupChild(shortcutController, View.shortcut, new(Machine.ShortcutButton));
        FollowWallet();
    }

    /// <summary>Where one kind of money has run out the other one pays, and a bet that is too dear gets smaller.</summary>
    void FollowWallet()
    {
        if (Machine.AlternativePrice is { } other)
        {
            bool canPayOther = Machine.CanPull(Wallet, other),
                canPay = Machine.CanPull(Wallet, Machine.Price);
            Model.PaysOtherwise.Value = canPay == canPayOther ? prefersOtherPrice : canPayOther;
        }
        var bets = Machine.GetAvailableMultipliers(Wallet, Model.Price);
        if (!bets.Contains(Model.Multiplier.Value))
            Model.Multiplier.Value = bets[^1];
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model.Selected,
            machine =>
            {
                if (machine != shown)
                    MainThread.Forget(ChangeMachine());
            }
        );
        ModelObserver.Observe(
            Wallet,
            () =>
            {
                // While the reels turn they show what has been bet.
                if (!isSpinning)
                    FollowWallet();
            }
        );
        ModelObserver.Observe(Context.Game.SlotMachineManager.AvailableMachines, FollowMachine);
    }

    /// <summary>Nobody is kept at a machine whose time is over: he turns to one that is still there, or leaves.</summary>
    void FollowMachine()
    {
        if (isSpinning)
            return;
        var there = Context.Game.SlotMachineManager.AvailableMachines.SlotMachines;
        if (there.Contains(Machine))
        {
            View.meter.Show(Machine.Meter);
            FollowWallet();
            View.ShowBet();
        }
        else if (Model.Machines.FirstOrDefault(there.Contains) is { } other)
            Select(other);
        else
            ClaimAndCloseIfInputUnblocked();
    }

    public void Select(SlotMachineModel machine)
    {
        if (!isSpinning && !isClosing)
            Model.Selected.Value = machine;
    }

    /// <summary>The old one is rolled away, and the new one comes.</summary>
    async Task ChangeMachine()
    {
        isSpinning = true;
        View.BlockInput(true);
        try
        {
            await View.Leave(GetCancellationTokenOnRelease());
            Model.PaysOtherwise.Value = prefersOtherPrice = false;
            SetupMachine();
            View.ShowMachine();
            await View.Come(GetCancellationTokenOnRelease());
            ExplainOnce();
        }
        catch (OperationCanceledException)
        {
            // The window has closed.
        }
        finally
        {
            isSpinning = false;
            if (Status != Status.Destroyed)
            {
                View.BlockInput(false);
                FollowMachine();
            }
        }
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.otherPriceButton.OnClick,
            () => Model.PaysOtherwise.Value = prefersOtherPrice = !Model.PaysOtherwise.Value
        );
        Dispatcher.RegisterEvent(View.drawButton.button.OnClick, Play);
        Dispatcher.RegisterEvent(View.lever.OnClick, Play);
        Dispatcher.RegisterEvent(View.drawButton.button.OnLongpressOn, StartAutoSpin);
        Dispatcher.RegisterEvent(View.disableAutoSpinButton.OnClick, DisableAutoSpin);
        Dispatcher.RegisterEvent(View.multiplierButton.OnClick, ChangeMultiplier);
        Dispatcher.RegisterEvent(
            View.meter.AllButton.OnClick,
            () => Context.ChangeState<SlotMachineMeterWindowState, SlotMachineModel>(Machine)
        );
        Dispatcher.RegisterEvent(
            View.meter.panel.reward.RewardClicked,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
        Dispatcher.RegisterEvent(
            View.infoButton.OnClick,
            () => Context.ChangeState<SlotMachinePayTableState, SlotMachineModel>(Machine)
        );
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Sound.PlaySoundEffect(SoundName.SPIN_WHEEL_SHOW_WINDOW);
        ExplainOnce();
    }

    /// <summary>Nothing is spent behind another window, least of all what the player is just buying there.</summary>
    protected override void OnPauseState()
    {
        base.OnPauseState();
        DisableAutoSpin();
    }

    void ExplainOnce()
    {
        if (Machine.WasSeen)
            return;
        Context.Game.SlotMachineManager.NotifySlotMachineSeen(Machine);
        if (Machine.ShowPayTableAtEntrance)
            Context.ChangeState<SlotMachinePayTableState, SlotMachineModel>(Machine);
    }

    /// <summary>The next larger bet that the player can pay, and then the smallest again.</summary>
    void ChangeMultiplier()
    {
        var bets = Machine.GetAvailableMultipliers(Wallet, Model.Price);
        Model.Multiplier.Value = bets.Find(bet => bet > Model.Multiplier.Value) is > 0 and var larger
            ? larger
            : bets[0];
    }

    void StartAutoSpin()
    {
        if (isSpinning)
            return;
        autoSpinEnabled = true;
        prefersOtherPrice = Model.PaysOtherwise.Value;
        View.ShowAutoSpin(true);
        MainThread.Forget(Play());
    }

    void DisableAutoSpin()
    {
        autoSpinEnabled = false;
        View.ShowAutoSpin(false);
    }

    bool CanPay =>
        Machine.CanPull(Wallet, Model.Price)
        && SlotMachineModel.GetPossibleDraws(Wallet, Model.Price) >= Model.Multiplier.Value;

    /// <summary>One pull, or many until the player says stop or has no more of the money that he began with.</summary>
    async Task Play()
    {
        if (isSpinning || isClosing)
            return;
        isSpinning = true;
        View.BlockInput(true);
        try
        {
            if (!CanPay)
            {
                Context.Game.ShopManager.CheckResources(new(Model.Price.Multiple(Machine.LeastDraws)), null, null);
                return;
            }
            bool paysOtherwise = Model.PaysOtherwise.Value;
            do
            {
                await Spin();
                FollowWallet();
                View.ShowBet();
                await Frames.Seconds(autoSpinEnabled ? BetweenPulls : 0, ct: GetCancellationTokenOnRelease());
            } while (autoSpinEnabled && CanPay && Model.PaysOtherwise.Value == paysOtherwise);
        }
        catch (OperationCanceledException)
        {
            // The window has closed: what was won comes by itself.
        }
        catch (UnansweredException)
        {
            Context.Game.ToastManager.ShowTextToast("slots.failed");
        }
        finally
        {
            isSpinning = false;
            if (Status != Status.Destroyed)
            {
                DisableAutoSpin();
                View.BlockInput(false);
                FollowMachine();
            }
        }
    }

    async Task Spin()
    {
        var token = GetCancellationTokenOnRelease();
        var draw = Draw();
        await View.Turn(draw, token);
        var result = await draw;
        if (result.ResourceReward is null && result.NonResourceReward is null)
            View.character.Feel(result.ScoreReward.Count > 0 ? Mood.Cheers : Mood.Sorry, 2);
        else
            await View.Cheer(result, token);
        foreach (var won in (ClaimableRewardModel?[])[result.ResourceReward, result.NonResourceReward])
            if (won is { Summary.Items.Count: > 0 })
                await Collect(
                    won,
                    result.Outcome.Jackpot ? [await View.jackpot.Celebrate(won, token)] : View.ShowDrawn(won),
                    token
                );
        if (result.Points > 0)
            await Task.WhenAll(View.FlyPoints(result.Points, token), FillMeter(result, token));
    }

    async Task<SlotMachineDrawModel> Draw()
    {
        var drawn = await Context.Game.SlotMachineManager.Draw(
            Machine,
            Model.Multiplier.Value,
            autoSpinEnabled,
            Model.Price
        );
        rewardPanelController.Expect([drawn.ResourceReward, drawn.NonResourceReward, .. drawn.ScoreReward]);
        return drawn;
    }

    async Task FillMeter(SlotMachineDrawModel result, CancellationToken token)
    {
        var rewards = new Queue<ClaimableRewardModel>(result.ScoreReward);
        var meter = result.Before;
        int left = result.Points;
        while (true)
        {
            meter = meter.Fill(left, out left);
            await View.meter.Climb(meter, token);
            if (meter.Next is null || meter.Points < meter.Required)
                break;
            View.effects.Raise(SlotMachineHook.BeforeSlotRewardClaimed, token);
            if (rewards.TryDequeue(out var reward))
                await Collect(reward, [View.meter.RewardElement], token);
            View.effects.Raise(SlotMachineHook.AfterSlotRewardClaimed, token);
            meter = meter.GoOn();
            View.meter.Show(meter);
        }
        View.effects.Raise(SlotMachineHook.AfterStarMeterFill, token);
        // The server may have counted otherwise.
        foreach (var reward in rewards)
            await Collect(reward, [View.meter.RewardElement], token);
    }

    /// <summary>One after the other, so that each is seen. Money is the player's at once; all else waits in the panel.</summary>
    async Task Collect(ClaimableRewardModel reward, IEnumerable<BaseRewardElement> from, CancellationToken token)
    {
        // Who has left has taken it along.
        token.ThrowIfCancellationRequested();
        bool isMoney = reward.Summary.Items.TrueForAll(item => item.Type == ClaimableRewardItemType.Resource);
        if (!isMoney)
            rewardPanelController.Add(reward);
        var flight = View.Bring(from, isMoney, token);
        rewardPanelController.NotifyRewardsAdded();
        View.HideDrawn();
        await flight;
        if (isMoney)
            rewardPanelController.TakeMoney(reward);
    }

    public void ClaimAndCloseIfInputUnblocked()
    {
        if (isSpinning || isClosing)
        {
            DisableAutoSpin();
            return;
        }
        isClosing = true;
        MainThread.Forget(ClaimAndClose());
    }

    async Task ClaimAndClose()
    {
        try
        {
            await rewardPanelController.Claim();
        }
        finally
        {
            isClosing = false;
            Context.GoBackToPreviousState();
        }
    }
}
