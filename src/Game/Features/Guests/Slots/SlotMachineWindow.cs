using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Net;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Guests;

/// <summary>What the window is opened with, and what the player chooses in it.</summary>
public sealed class SlotMachineWindowModel(SlotMachineModel machine) : UpdatableModel
{
    public SlotMachineModel Machine => machine;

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
}

/// <inheritdoc cref="SlotMachineWindowState"/>
public sealed class SlotMachineWindowController
    : BaseController<SlotMachineWindowView, SlotMachineWindowModel, TarnhookContext>
{
    const float BetweenPulls = .35f;

    readonly CurrencyPanelController currencyPanelController = new();
    readonly WonRewardsController rewardPanelController = new();
    bool isSpinning;
    bool isClosing;
    bool autoSpinEnabled;

    SlotMachineModel Machine => Model.Machine;
    Player.ResourcesModel Wallet => Context.Game.PlayerManager.Player.Resources;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(
            currencyPanelController,
            View.currencyPanel,
            new CurrencyPanelModel(
                Machine.TopBarResources.Select(Wallet.GetOrCreateResource),
                ClaimAndCloseIfInputUnblocked
            )
        );
        // Where more spins come from, if the machine knows.
        SetupChild(new ShortcutButtonController(), View.shortcut, new(Machine.ShortcutButton));
        SetupChild(
            rewardPanelController,
            View.rewardPanel,
            new WonRewardsModel(() => MainThread.Forget(rewardPanelController.Claim()))
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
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
            View.infoButton.OnClick,
            () => Context.ChangeState<SlotMachinePayTableState, SlotMachineModel>(Machine)
        );
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Sound.PlaySoundEffect(SoundName.SPIN_WHEEL_SHOW_WINDOW);
        if (Machine.WasSeen)
            return;
        Context.Game.SlotMachineManager.NotifySlotMachineSeen(Machine);
        if (Machine.ShowPayTableAtEntrance)
            Context.ChangeState<SlotMachinePayTableState, SlotMachineModel>(Machine);
    }

    /// <summary>The next larger bet that the player can pay, and then the smallest again.</summary>
    void ChangeMultiplier()
    {
        var bets = Machine.GetAvailableMultipliers(Wallet);
        Model.Multiplier.Value = bets.Find(bet => bet > Model.Multiplier.Value) is > 0 and var larger
            ? larger
            : bets[0];
    }

    void StartAutoSpin()
    {
        if (isSpinning)
            return;
        autoSpinEnabled = true;
        View.ShowAutoSpin(true);
        MainThread.Forget(Play());
    }

    void DisableAutoSpin()
    {
        autoSpinEnabled = false;
        View.ShowAutoSpin(false);
    }

    /// <summary>One pull, or many until the player says stop or has no more tokens.</summary>
    async Task Play()
    {
        if (isSpinning || isClosing)
            return;
        isSpinning = true;
        View.BlockInput(true);
        try
        {
            do
            {
                if (SlotMachineModel.GetPossibleDraws(Wallet, Machine.Price) < Model.Multiplier.Value)
                {
                    TellMissing();
                    break;
                }
                await Spin();
                await Frames.Seconds(autoSpinEnabled ? BetweenPulls : 0, ct: GetCancellationTokenOnRelease());
            } while (autoSpinEnabled);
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
            }
        }
    }

    /// <summary>A bet that has become too dear gets smaller first.</summary>
    void TellMissing()
    {
        if (SlotMachineModel.GetPossibleDraws(Wallet, Machine.Price) > 0)
            Model.Multiplier.Value = Machine.GetAvailableMultipliers(Wallet)[^1];
        else
            Context.Game.ShopManager.CheckResources(new(Machine.Price), null, null);
    }

    async Task Spin()
    {
        var token = GetCancellationTokenOnRelease();
        var draw = Context.Game.SlotMachineManager.Draw(Machine, Model.Multiplier.Value, autoSpinEnabled);
        await View.Turn(draw, token);
        var result = await draw;
        if (result.ResourceReward is { } money)
            Context.Game.RewardManager.SilentAutoClaim(money);
        if (result.NonResourceReward is { } won)
        {
            View.Cheer(result);
            await Collect(won, View.ShowDrawn(won), token);
        }
        else
            View.character.Feel(Mood.Sorry, 2);
        await FillMeter(result, token);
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
                return;
            if (rewards.TryDequeue(out var reward))
                await Collect(reward, View.meter.RewardElement, token);
            meter = meter.GoOn();
            View.meter.Show(meter);
        }
    }

    /// <summary>One after the other, so that each is seen.</summary>
    async Task Collect(ClaimableRewardModel reward, BaseRewardElement from, CancellationToken token)
    {
        rewardPanelController.Add(reward);
        var flight = View.rewardMover.Run([from], token);
        rewardPanelController.NotifyRewardsAdded();
        View.HideDrawn();
        await flight;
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
            if (Status != Status.Destroyed)
                Context.GoBackToPreviousState();
        }
    }
}
