using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BattlePass;

/// <summary>The passes: steps with rewards, and what brings the player further.</summary>
public sealed class BattlePassWindowState
    : BaseWindowState<
        BattlePassWindowState,
        BattlePassWindowController,
        BattlePassWindowView,
        BattlePassModel,
        TarnhookContext
    >;

/// <inheritdoc cref="BattlePassWindowState"/>
public sealed class BattlePassWindowController
    : BaseMainController<BattlePassWindowView, BattlePassModel, TarnhookContext>
{
    readonly UpdatableModel<BattlePassModel> selected = new(null!);
    readonly BattlePassPickerController picker = new();
    readonly BattlePassProgressbarController progressbar = new();
    readonly PriceController goldPassPrice = new();

    BattlePassManager Passes => Context.Game.BattlePassManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        selected.Value = Model;
        var all = Passes.BattlePassModels;
        View.pickerView.Node.Active = all.Count > 1;
        if (all.Count > 1)
            SetupChild(picker, View.pickerView, new PickerModel<BattlePassModel>(all, selected));
        SetupChild(progressbar, View.progressbarView, Model);
        if (Model.GetPriceModel() is { } price)
            SetupChild(goldPassPrice, View.goldPassPriceView, price);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.buyGoldPassButton.OnClick, () => Passes.ShowBuyGoldPassPopup(selected.Value.Id));
        Dispatcher.RegisterEvent(View.buyEnergyButton.OnClick, () => Open<BattlePassBuyEnergyWindowState>());
        Dispatcher.RegisterEvent(View.infoButton.OnClick, Explain);
        Dispatcher.RegisterEvent(View.missionListView.ShortcutClicked, Go);
        Dispatcher.RegisterEvent(View.missionListView.DebugClicked, Passes.FinishMission);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(selected, Show);
    }

    void Show(BattlePassModel pass)
    {
        View.Show(pass);
        progressbar.Setup(pass);
        if (pass.GetPriceModel() is { } price && goldPassPrice.Status != Status.Invalid)
            goldPassPrice.Setup(price);
    }

    /// <summary>What a pass has to say for itself it says once.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        if (selected.Value.AutoShowPremiumBoughtWindow)
            Open<BattlePassPremiumBoughtWindowState>();
        else if (selected.Value.AutoShowGoldPassWindow)
            Passes.ShowBuyGoldPassPopup(selected.Value.Id);
        else if (selected.Value.AutoShowInfoWindow)
            Explain();
        if (!selected.Value.ShowBuyEnergyAnimation)
            return;
        selected.Value.NotifyBuyEnergyAnimationShow();
        View.energyBoughtAnimationHelper.PlayAnimation();
    }

    void Explain()
    {
        if (selected.Value.IsFishingPass)
            Open<FishingPassInfoWindowState>();
        else
            Open<BattlePassInfoWindowState>();
    }

    void Open<TState>()
        where TState : class, IWindowState<TState, BattlePassModel>, new() =>
        Context.ChangeState<TState, BattlePassModel>(selected.Value, ChangeStateFlag.Add);

    void Go(BattlePassMissionModel mission) => Context.Game.ShortcutManager.Open(mission.Shortcut);
}

/// <summary>Chooses among passes that run side by side.</summary>
public sealed class BattlePassPickerController : BasePickerController<BattlePassModel>
{
    protected override PickerElementModel Describe(BattlePassModel pass, UpdatableModel<BattlePassModel> selected) =>
        new(
            new TabButtonModel<BattlePassModel>(pass, selected, Phrasel.GetPhrasel(pass.TitleId)).WithNotification(
                pass.UnclaimedThresholdsNotification
            ),
            pass.Content.DropdownIcon.ToDefaultEntry(),
            pass.EndTime is { } end ? new TimeCounterModel(end.TimeToEnd) : null
        );
}

/// <inheritdoc cref="BattlePassWindowState"/>
public sealed class BattlePassWindowView : TkMainView<BattlePassModel>
{
    public required PickerView pickerView;
    public required MissionListView missionListView;
    public required FishingPassView fishingPassView;
    public required BattlePassProgressbarView progressbarView;
    public required LoadableImage energyIcon;
    public required Label titleText;
    public required Label pointsText;
    public required TimerTextCanvas timer;
    public required TkButton infoButton;
    public required TkButton buyGoldPassButton;
    public required PriceView goldPassPriceView;
    public required TkButton buyEnergyButton;
    public required Label energyAmountText;
    public required BuyEnergyAnimationHelper energyBoughtAnimationHelper;

    [States("on", "off")]
    public required TarnhookStateSwitch premiumStateSwitch;

    BattlePassModel? shown;

    /// <summary>Follows this pass from now on.</summary>
    public void Show(BattlePassModel pass)
    {
        shown?.Unregister(Refresh);
        shown = pass;
        missionListView.Node.Active = !pass.IsFishingPass;
        fishingPassView.Node.Active = pass.IsFishingPass;
        if (pass.IsFishingPass)
            fishingPassView.Setup(pass);
        else
            missionListView.Setup(pass);
        pass.Register(Refresh);
        Node.Lifetime.Register(() => pass.Unregister(Refresh));
        Refresh();
    }

    void Refresh()
    {
        if (shown is not { } pass || IsDestroyed)
            return;
        energyIcon.Setup(pass.Content.EnergyIcon.ToDefaultEntry());
        titleText.Text = Phrasel.GetPhrasel(
            pass.IsFishingPass ? pass.Content.FishingPassDescriptionPhrasel : pass.TitleId
        );
        pointsText.Text =
            pass.LocalTargetEnergy > 0
                ? Phrasel.GetPhrasel("pass.next", pass.LocalEnergyAmount, pass.LocalTargetEnergy)
                : Phrasel.GetPhrasel("pass.done");
        timer.Node.Active = pass.HasEndTime;
        if (pass.EndTime is { } end)
            timer.Setup(end);
        var hasGold = pass.GetPriceModel() is not null;
        buyGoldPassButton.Node.Active = hasGold && !pass.IsPremiumUnlocked;
        premiumStateSwitch.Show(pass.IsPremiumUnlocked);
        buyEnergyButton.Node.Active = pass.IsBuyEnergyAvailable;
        energyAmountText.Text = Phrasel.Values.BiggerAmountConverter.Convert(pass.Content.EnergyAmountToBuy);
        energyBoughtAnimationHelper.Setup(pass.Content.EnergyIcon.ToDefaultEntry(), pass.Content.EnergyAmountToBuy);
    }

    [Window(typeof(BattlePassWindowState))]
    public static readonly Template<BattlePassWindowView> Window = new(
        "battle-pass/window",
        ui =>
        {
            const float Left = 560;
            var frame = ui.FullWindow("pass.title");
            var room = frame.Room;
            var missions = room.Put(MissionListView.List, At.Left(530).Inset(0, 104, 0, 0));
            var stars = room.Put(FishingPassView.Panel, At.Left(530).Inset(0, 104, 0, 0));
            var top = room.Panel(Top(88).Inset(Left, 0, 0, 0), Skin.Panel with { Nets = false });
            var bar = room.Put(BattlePassProgressbarView.Element, Top(640).Inset(Left, 104, 0, 0));
            var gold = room.Button(Spot(0, 0, 470, 92).Along(Left).Up(60), Skin.Gold);
            gold.Picture(At.Left(76).High(76).Along(16).Up(4), "rewards/gold-pass");
            gold.Phrase(
                Fill.Inset(100, 0, 160, 6),
                Skin.Text.Button.Sized(34).ToLeft.Edged(Skin.Gold.Deep),
                "pass.gold"
            );
            var owned = room.Panel(Spot(0, 0, 470, 80).Along(Left).Up(66), Skin.Small);
            owned.Picture(At.Left(66).High(66).Along(16), "rewards/gold-pass");
            owned.Phrase(Fill.Inset(100, 0, 20, 0), Skin.Text.Value.Sized(32).ToLeft, "pass.gold.yours");
            var energy = room.Button(Spot(0, 0, 250, 92).Along(Left + 490).Up(60), Skin.Blue);
            energy.Picture(At.Left(62).High(62).Along(26).Up(4), "rewards/pass-energy");
            return new()
            {
                closeButton = frame.Close,
                missionListView = missions,
                fishingPassView = stars,
                progressbarView = bar,
                energyIcon = top.Image(At.Left(66).High(66).Along(18)),
                titleText = top.Text(Fill.Inset(100, 0, 720, 0), Skin.Text.Heading.Sized(36).ToLeft),
                pointsText = top.Text(Right(380).Along(-320), Skin.Text.Value.Sized(32).ToRight.In(Skin.Sun)),
                timer = top.Put(Countdowns.Text, Right(200).High(40).Along(-100)),
                infoButton = top.RoundButton(Right(64).High(64).Along(-16), "info"),
                buyGoldPassButton = gold,
                goldPassPriceView = gold.Put(Prices.OnButton, Right(150).Along(-16)),
                buyEnergyButton = energy,
                energyAmountText = energy.Text(
                    Fill.Inset(96, 0, 20, 6),
                    Skin.Text.Button.Sized(38).ToLeft.Edged(Skin.Blue.Deep)
                ),
                premiumStateSwitch = ui.Switch("on", "off").Show(owned, "on"),
                energyBoughtAnimationHelper = room.Put(
                    BuyEnergyAnimationHelper.Element,
                    Centre(360, 150).Along(Left / 2)
                ),
                // Above the missions: its list folds out over them.
                pickerView = room.Put(PickerView.Element, Spot(0, 1, 530, 88)),
            };
        }
    )
    {
        Open = Examples.In(game => game.BattlePassManager.Open()),
    };
}

/// <summary>Energy that has just been bought pops up over the bar, and goes into it.</summary>
public sealed class BuyEnergyAnimationHelper : Component
{
    public required LoadableImage energyIcon;
    public required Label bonusCountText;
    public required Sequence animation;

    public static readonly Template<BuyEnergyAnimationHelper> Element = new(
        "battle-pass/energy-bought",
        ui =>
        {
            ui.Place(Centre(360, 150));
            var plate = ui.Panel(Fill, Skin.Small);
            var group = plate.Node.Add(new CanvasGroup { Alpha = 0, BlocksPointer = false });
            return new()
            {
                energyIcon = plate.Image(Left(110).High(110).Along(26)),
                bonusCountText = plate.Text(Fill.Inset(150, 0, 20, 0), Skin.Text.Title.Sized(72).ToLeft.In(Skin.Sun)),
                animation = ui.Sequence(
                    Step.Anchored(plate, default, 0),
                    Step.Scale(plate, .5f, 0),
                    Step.Fade(group, 1, .12f),
                    Step.Join(Step.Scale(plate, 1, .3f, Curve.OutBack)),
                    Step.Wait(.5f),
                    Step.Anchored(plate, new(0, 90), .35f, Curve.EaseIn),
                    Step.Join(Step.Fade(group, 0, .35f))
                ),
            };
        }
    )
    {
        Example = shown =>
        {
            shown.Setup(LoadEntry.CreateFromResource("rewards/pass-energy"), 40);
            shown.energyIcon.Node.Above<CanvasGroup>()!.Alpha = 1;
        },
    };

    public void Setup(ILoadEntry icon, int amount)
    {
        energyIcon.Setup(icon);
        bonusCountText.Text = $"+{amount}";
    }

    public void PlayAnimation() => animation.Play();
}
