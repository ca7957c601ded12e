using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BattlePass;

/// <summary>All that the gold pass brings, and its price.</summary>
public sealed class BattlePassBuyPremiumWindowState
    : BaseWindowState<
        BattlePassBuyPremiumWindowState,
        BattlePassBuyPremiumWindowController,
        BattlePassBuyPremiumWindowView,
        BattlePassModel,
        TarnhookContext
    >;

/// <inheritdoc cref="BattlePassBuyPremiumWindowState"/>
public sealed class BattlePassBuyPremiumWindowController : GoldPassController<BattlePassBuyPremiumWindowView>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.RewardClicked,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
    }
}

/// <inheritdoc cref="BattlePassBuyPremiumWindowState"/>
public sealed class BattlePassBuyPremiumWindowView : GoldPassView
{
    public required Label infoText;

    /// <summary>For how many steps the rewards below are, and how far the player is.</summary>
    public required Label reached;
    public required TimerTextCanvas timer;
    public required ViewContainer rewardsContainer;

    public OrderedDelegate<RewardData> RewardClicked { get; } = new();

    protected override void OnModelChanged(BattlePassModel? oldModel, BattlePassModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var pass = newModel.Content;
        titleText.Text = Phrasel.GetPhrasel(pass.GoldPassTitlePhrasel ?? "pass.gold");
        descriptionText.Text = Phrasel.GetPhrasel(pass.GoldPassDescriptionPhrasel);
        infoText.Text = Phrasel.GetPhrasel(pass.GoldPassAdditionalTitlePhrasel);
        var (all, here) = newModel.GoldenSteps;
        reached.Text = Phrasel.GetPhrasel("pass.gold.reached", all, here);
        timer.Node.Active = newModel.HasEndTime;
        if (newModel.EndTime is { } end)
            timer.Setup(end);
        rewardsContainer.Setup(
            new TkUniformListAdapter<IPackElementModel>(
                RewardElements.Bare,
                pass.CombinedPremiumRewards.PackElementModels.Select(each =>
                    ModelHandlers.PackModelHandlerInstance.Convert(each)
                )
            ).WithAction(
                element => ((BaseRewardElement)element).RewardClicked.Add(RewardClicked.Invoke),
                element => ((BaseRewardElement)element).RewardClicked.Remove(RewardClicked.Invoke)
            )
        );
    }

    [Window(typeof(BattlePassBuyPremiumWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<BattlePassBuyPremiumWindowView> Window = new(
        "battle-pass/buy-gold",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1260, 920), "pass.gold", thing: "rewards/gold-pass");
            var buy = popup.FootButton(Skin.Green);
            var rewards = popup.List(Fill.Inset(56, 302, 40, 156), Flow.Grid(192, 216));
            // The ribbons of the first row hang over its edge.
            rewards.Node.Above<ClipArea>()!.Padding = new(0, -30, 0, 0);
            return new()
            {
                closeButton = popup.Close,
                titleText = popup.Title,
                descriptionText = popup.Text(Top(90).Inset(150, 90, 70, 0), Skin.Text.Body.ToLeft with { Wrap = true }),
                infoText = popup.Text(Top(44).Inset(150, 180, 70, 0), Skin.Text.Value.ToLeft.In(Skin.Sun)),
                reached = popup.Text(Top(44).Inset(150, 228, 70, 0), Skin.Text.Value.ToLeft),
                timer = popup.Put(Countdowns.Edged, Spot(0, 0, 300, 44).Inset(56, 0, 0, 40)),
                rewardsContainer = rewards,
                buyButton = buy,
                priceView = buy.Put(Prices.OnButton, Fill.Inset(20, 0, 20, 6)),
            };
        }
    )
    {
        Open = Examples.In(game => game.BattlePassManager.ShowBuyGoldPassPopup("season")),
    };
}

/// <summary>So much energy at once, for pearls.</summary>
public sealed class BattlePassBuyEnergyWindowState
    : BaseWindowState<
        BattlePassBuyEnergyWindowState,
        BattlePassBuyEnergyWindowController,
        BattlePassBuyEnergyWindowView,
        BattlePassModel,
        TarnhookContext
    >;

/// <inheritdoc cref="BattlePassBuyEnergyWindowState"/>
public sealed class BattlePassBuyEnergyWindowController
    : BaseMainController<BattlePassBuyEnergyWindowView, BattlePassModel, TarnhookContext>
{
    readonly PriceController priceController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (Model.BuyEnergyPrice?.DefaultPrice is { } price)
            SetupChild(priceController, View.priceView, new PriceModel(price));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.buyButton.OnClick,
            () => Context.Game.BattlePassManager.BuyEnergy(Model.Id, Context.GoBackToPreviousState)
        );
        Dispatcher.RegisterEvent(Context.Game.BattlePassManager.PassEnded, CloseWithPass);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        CloseWithPass();
    }

    void CloseWithPass()
    {
        if (Context.Game.BattlePassManager.HasGivenWayToOthers(Model))
            Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="BattlePassBuyEnergyWindowState"/>
public sealed class BattlePassBuyEnergyWindowView : TkMainView<BattlePassModel>
{
    public required Label energyAmountText;
    public required LoadableImage energyIconImage;
    public required Label about;
    public required TkButton buyButton;
    public required PriceView priceView;

    protected override void OnModelChanged(BattlePassModel? oldModel, BattlePassModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        energyAmountText.Text = $"+{newModel.Content.EnergyAmountToBuy}";
        energyIconImage.Setup(newModel.Content.EnergyIcon.ToDefaultEntry());
        about.Text = newModel is { IsInBonusPrize: true, BonusPrizeThreshold: { } prize }
            ? Phrasel.GetPhrasel("pass.energy.beyond", prize.RequiredPoints)
            : Phrasel.GetPhrasel("pass.energy.text");
    }

    [Window(typeof(BattlePassBuyEnergyWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<BattlePassBuyEnergyWindowView> Window = new(
        "battle-pass/buy-energy",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(800, 620), "pass.energy", face: Ground.Water);
            popup.Rays(Centre(620, 620).Up(30));
            var buy = popup.FootButton(Skin.Green);
            return new()
            {
                about = popup.Text(Bottom(80).Inset(60, 0, 60, 0).Up(104), Skin.Text.Body.Edged()),
                closeButton = popup.Close,
                energyIconImage = popup.Image(Centre(240, 240).Along(-110).Up(40)),
                energyAmountText = popup.Text(
                    Centre(260, 140).Along(150).Up(34),
                    Skin.Text.Title.Sized(110).ToLeft.Edged()
                ),
                buyButton = buy,
                priceView = buy.Put(Prices.OnButton, Fill.Inset(20, 0, 20, 6)),
            };
        }
    )
    {
        Open = Examples.Window<BattlePassBuyEnergyWindowState, BattlePassModel>(game =>
            game.BattlePassManager.BattlePassModels[0]
        ),
    };
}

/// <summary>How a pass works.</summary>
public sealed class BattlePassInfoWindowState
    : BaseWindowState<
        BattlePassInfoWindowState,
        BattlePassInfoWindowController,
        BattlePassInfoWindowView,
        BattlePassModel,
        TarnhookContext
    >;

/// <inheritdoc cref="BattlePassInfoWindowState"/>
public sealed class BattlePassInfoWindowController : PassInfoController<BattlePassInfoWindowView>;

/// <inheritdoc cref="BattlePassInfoWindowState"/>
public sealed class BattlePassInfoWindowView : PassInfoView
{
    public required LoadableImage firstIcon;

    public override void OnModelUpdated() => firstIcon.Setup(Model.Content.EnergyIcon.ToDefaultEntry());

    [Window(typeof(BattlePassInfoWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<BattlePassInfoWindowView> Window = new(
        "battle-pass/info",
        ui =>
        {
            const float Row = 150;
            var popup = ui.PopupWindow(Centre(980, 720), "pass.info", thing: "energy");
            popup.Picture(Spot(0, 1, 104, 104).Inset(60, 112 + Row, 0, 0), "packs/pack.big");
            popup.Picture(Spot(0, 1, 104, 104).Inset(60, 112 + 2 * Row, 0, 0), "rewards/gold-pass");
            var line = Skin.Text.Body.ToLeft with { Wrap = true };
            popup.Phrase(Top(120).Inset(200, 104, 60, 0), line, "pass.info.first");
            popup.Phrase(Top(120).Inset(200, 104 + Row, 60, 0), line, "pass.info.second");
            popup.Phrase(Top(120).Inset(200, 104 + 2 * Row, 60, 0), line, "pass.info.third");
            return new()
            {
                closeButton = popup.Close,
                firstIcon = popup.Image(Spot(0, 1, 104, 104).Inset(60, 112, 0, 0)),
                okButton = popup.FootButton(Skin.Blue, "info_popup_last_button_text").AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<BattlePassInfoWindowState, BattlePassModel>(game =>
            game.BattlePassManager.BattlePassModels[0]
        ),
    };
}

/// <summary>Thanks for buying the gold pass.</summary>
public sealed class BattlePassPremiumBoughtWindowState
    : BaseWindowState<
        BattlePassPremiumBoughtWindowState,
        BattlePassPremiumBoughtWindowController,
        BattlePassPremiumBoughtWindowView,
        BattlePassModel,
        TarnhookContext
    >;

/// <inheritdoc cref="BattlePassPremiumBoughtWindowState"/>
public sealed class BattlePassPremiumBoughtWindowController
    : BaseMainController<BattlePassPremiumBoughtWindowView, BattlePassModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.okButton.OnClick, Context.GoBackToPreviousState);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        if (Model.AutoShowPremiumBoughtWindow)
            Context.Game.BattlePassManager.NotifyPremiumBoughtWindowShown(Model);
    }
}

/// <inheritdoc cref="BattlePassPremiumBoughtWindowState"/>
public sealed class BattlePassPremiumBoughtWindowView : TkMainView<BattlePassModel>
{
    public required PhraselText titleText;
    public required Label descriptionText;
    public required Label infoText;
    public required LoadableImage goldPassImage;
    public required TkButton okButton;

    protected override void OnModelChanged(BattlePassModel? oldModel, BattlePassModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var texts = newModel.Content.BattlePassPremiumBoughtWindow;
        if (texts.TitleId is { Length: > 0 } title)
            titleText.Setup(title);
        descriptionText.Text = Phrasel.GetPhrasel(texts.SubTitleId);
        // Who has reached nothing yet hears what else it brings.
        infoText.Text = Phrasel.GetPhrasel(
            newModel.HasRewardToClaim ? texts.DescriptionId : newModel.Content.GoldPassAdditionalTitlePhrasel
        );
        goldPassImage.Setup(newModel.Content.GoldPassIcon.ToDefaultEntry());
    }

    [Window(typeof(BattlePassPremiumBoughtWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<BattlePassPremiumBoughtWindowView> Window = new(
        "battle-pass/gold-bought",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(860, 760), "pass.gold", face: Ground.Water);
            popup.Rays(Centre(760, 760).Up(90));
            var ticket = popup.Image(Spot(.5f, 1, 330, 330).Up(-120));
            ticket.Node.Euler = new(0, 0, -6);
            return new()
            {
                closeButton = popup.Close,
                titleText = popup.Title.Node.Get<PhraselText>()!,
                goldPassImage = ticket,
                descriptionText = popup.Text(Top(90).Inset(60, 470, 60, 0), Skin.Text.Body.Edged()),
                infoText = popup.Text(Top(80).Inset(60, 566, 60, 0), Skin.Text.Label with { Wrap = true }),
                okButton = popup.FootButton(Skin.Blue, "ok").AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<BattlePassPremiumBoughtWindowState, BattlePassModel>(game =>
            game.BattlePassManager.BattlePassModels[0]
        ),
    };
}
