using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Offers;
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
    bool isOpen;

    BattlePassManager Passes => Context.Game.BattlePassManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        selected.Value = Model;
        ListPasses();
        SetupChild(progressbar, View.progressbarView, Model);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.buyGoldPassButton.OnClick, () => Passes.ShowBuyGoldPassPopup(selected.Value.Id));
        Dispatcher.RegisterEvent(View.buyEnergyButton.OnClick, () => Open<BattlePassBuyEnergyWindowState>());
        Dispatcher.RegisterEvent(View.infoButton.OnClick, Explain);
        Dispatcher.RegisterEvent(View.missionListView.ShortcutClicked, Go);
        Dispatcher.RegisterEvent(View.missionListView.DebugClicked, Passes.FinishMission);
        Dispatcher.RegisterEvent(
            View.fishingPassView.FeaturedRewardClicked,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
        // Also below the window of another one.
        LifeTimeDispatcher.RegisterEvent(Passes.PassEnded, ShowOther);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(selected, Show);
    }

    void ListPasses()
    {
        var all = Passes.BattlePassModels;
        View.pickerView.Node.Active = all.Count > 1;
        if (all.Count > 1)
            SetupChild(picker, View.pickerView, new PickerModel<BattlePassModel>(all, selected));
    }

    /// <summary>One is over: whoever looks at it sees the next.</summary>
    void ShowOther()
    {
        if (Passes.CurrentBattlePass is not { } other)
            return;
        // The picker names it, where there is still one.
        ListPasses();
        if (Passes.BattlePassModels.Contains(selected.Value))
            View.Refresh();
        else
            selected.Value = other;
    }

    void Show(BattlePassModel pass)
    {
        View.Show(pass);
        progressbar.Setup(pass);
        if (pass.GetPriceModel() is { } price)
            SetupChild(goldPassPrice, View.goldPassPriceView, price);
        if (isOpen)
            Introduce();
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        if (Passes.CurrentBattlePass is null)
        {
            Context.GoBackToPreviousState();
            return;
        }
        isOpen = true;
        Introduce();
    }

    protected override void OnPauseState()
    {
        base.OnPauseState();
        isOpen = false;
    }

    /// <summary>What a pass has to say for itself it says once.</summary>
    void Introduce()
    {
        if (selected.Value.AutoShowPremiumBoughtWindow)
            Open<BattlePassPremiumBoughtWindowState>();
        else if (selected.Value.AutoShowGoldPassWindow && selected.Value.GetPriceModel() is not null)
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
    public required GroundFace water;
    public required PickerView pickerView;
    public required MissionListView missionListView;
    public required FishingPassView fishingPassView;
    public required BattlePassProgressbarView progressbarView;

    /// <summary>Of the only one; where there are several, their picker names it.</summary>
    public required Label titleText;
    public required TimerTextCanvas timer;
    public required TkButton infoButton;
    public required TkButton buyGoldPassButton;
    public required PriceView goldPassPriceView;

    /// <summary>How much more it is worth than it costs.</summary>
    public required Label valuePercentText;
    public required LoadableImage energyIcon;
    public required LoadableImage goldPassIcon;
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
        water.Show(pass.Content.Background);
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

    public void Refresh()
    {
        if (shown is not { } pass || IsDestroyed)
            return;
        titleText.Text = Phrasel.GetPhrasel(pass.TitleId);
        titleText.Node.Active = !pickerView.Node.Active;
        // The picker has its own.
        timer.Node.Active = pass.HasEndTime && !pickerView.Node.Active;
        if (pass.EndTime is { } end)
            timer.Setup(end);
        var hasGold = pass.GetPriceModel() is not null;
        buyGoldPassButton.Node.Active = hasGold && !pass.IsPremiumUnlocked;
        premiumStateSwitch.Show(pass.IsPremiumUnlocked);
        var worth = pass.Content.GoldPassValuePercent;
        valuePercentText.Node.Parent!.Active = worth.Type == OfferValueMultiplierType.Percent;
        valuePercentText.Text = Phrasel
            .GetPhrasel("added_offer_value")
            .Replace("{value}", worth.FormattedValue, StringComparison.Ordinal);
        energyIcon.Setup(pass.Content.EnergyIcon.ToDefaultEntry());
        goldPassIcon.Setup(pass.Content.GoldPassIcon.ToDefaultEntry());
        buyEnergyButton.Node.Active = pass.IsBuyEnergyAvailable;
        energyAmountText.Text = Phrasel.Values.BiggerAmountConverter.Convert(pass.Content.EnergyAmountToBuy);
        energyBoughtAnimationHelper.Setup(pass.Content.EnergyIcon.ToDefaultEntry(), pass.Content.EnergyAmountToBuy);
    }

    [Window(typeof(BattlePassWindowState))]
    public static readonly Template<BattlePassWindowView> Window = new(
        "battle-pass/window",
        ui =>
        {
            const float board = 318;
            var frame = ui.FullWindow("pass.title", Ground.Water);
            frame.Title.Node.Active = false;
            var stage = frame.Stage;
            var bar = stage.Put(
                BattlePassProgressbarView.Element,
                Bottom(BattlePassThresholdWithRewardsView.Height).Up(board)
            );
            frame.Ground.Add(new ShoreKeeper { Ground = frame.Ground, Room = stage });
            stage.Ground(Bottom(board), Ground.Wood);
            stage.Panel(Bottom(20).Inset(-30, 0, -30, 0).Up(board - 6), Skin.Timber with { Radius = 6 });
            var lower = Bottom(MissionView.Height).Up(18);
            var missions = stage.Put(MissionListView.List, lower);
            var stars = stage.Put(FishingPassView.Panel, lower);
            var row = stage.Child(Spot(1, 1, 900, 66).Inset(0, 114, 40, 0), "Buy");
            row.Add(new HorizontalGroup { Spacing = 16, Align = new(1, .5f) });
            var gold = row.Button(Centre(430, 66), Skin.Green);
            gold.Phrase(
                Fill.Inset(88, 0, 142, 6),
                Skin.Text.Button.Sized(34).ToLeft.Edged(Skin.Green.Deep),
                "pass.gold"
            );
            var worth = gold.Chip(Spot(0, 1, 260, 40).Up(-66).Along(20), Skin.Gold);
            var owned = row.Panel(Centre(430, 64), Skin.Small);
            owned.Picture(Left(58).High(58).Along(16), "rewards/gold-pass");
            owned.Phrase(Fill.Inset(88, 0, 20, 0), Skin.Text.Value.Sized(30).ToLeft, "pass.gold.yours");
            var energy = row.Button(Centre(220, 66), Skin.Blue);
            return new()
            {
                closeButton = frame.Close,
                water = frame.Ground,
                missionListView = missions,
                fishingPassView = stars,
                progressbarView = bar,
                titleText = stage.Text(Spot(0, 1, 470, 80).Inset(134, 26, 0, 0), Skin.Text.Title.ToLeft.Edged()),
                infoButton = stage.RoundButton(Spot(0, 1, 64, 64).Inset(622, 34, 0, 0), "info"),
                timer = stage.Put(Countdowns.Edged, Spot(0, 1, 220, 40).Inset(706, 46, 0, 0)),
                buyGoldPassButton = gold,
                goldPassIcon = gold.Image(Left(56).High(56).Along(18).Up(4)),
                goldPassPriceView = gold.Put(Prices.OnButton, Right(132).Along(-16)),
                valuePercentText = worth,
                buyEnergyButton = energy,
                energyIcon = energy.Image(Left(50).High(50).Along(24).Up(4)),
                energyAmountText = energy.Text(
                    Fill.Inset(88, 0, 20, 6),
                    Skin.Text.Button.Sized(36).ToLeft.Edged(Skin.Blue.Deep)
                ),
                premiumStateSwitch = ui.Switch("on", "off").Show(owned, "on"),
                energyBoughtAnimationHelper = stage.Put(BuyEnergyAnimationHelper.Element, Centre(360, 150)),
                // Above the steps: its list folds out over them.
                pickerView = stage.Put(PickerView.Element, Spot(0, 1, 470, 84).Inset(130, 24, 0, 0)),
            };
        }
    )
    {
        Open = Examples.In(game =>
        {
            game.Command("SeasonPasses.AddEnergy", ("energy", 104));
            game.BattlePassManager.NotifyInfoWindowShown(game.BattlePassManager.CurrentBattlePass!);
            game.BattlePassManager.Open();
        }),
    };

    /// <summary>The steps float at the same distance from the board below them, however high the screen is.</summary>
    sealed class ShoreKeeper : Component
    {
        const float Shore = 686;

        public required GroundFace Ground { get; init; }
        public required Node Room { get; init; }

        protected override void WhenEnabled() => Keep();

        protected override void WhenResized() => Keep();

        void Keep() => Ground.Line = 1 - Shore / Math.Max(1080, Room.Size.Y);
    }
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
