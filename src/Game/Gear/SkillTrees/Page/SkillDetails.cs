using Tarnhook.Content;
using Tarnhook.Features.PowerScore;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

public sealed class SkillDetailsViewModel : IModel
{
    public required SkillModel SkillModel { get; init; }
    public required PowerScoreViewModel PowerScoreModel { get; init; }

    /// <summary>"blue" before the first level, "green" when the next one can be paid, "red" when not, "max" after the last.</summary>
    public UpdatableModel<string> DetailsState { get; } = new("");
    public string BoatUnlockText { get; set; } = "";
}

/// <summary>The chosen skill: what it does, what more of it would do, and what that costs.</summary>
public sealed class SkillDetailsController
    : BaseController<SkillDetailsView, SkillModel, SkillDetailsViewModel, GearContext>
{
    readonly PriceController priceController = new();

    SkillTreeManager Skills => Context.Game.SkillTreeManager;

    static PowerScoreSettingsContentModel? Rules => LiveContent.PowerScoreGlobalSettings.PowerScoreSettings;

    protected override SkillDetailsViewModel CreateViewModel()
    {
        var model = new SkillDetailsViewModel
        {
            SkillModel = Model,
            PowerScoreModel = new()
            {
                EnabledState = TarnhookStateSwitch.Get(
                    Context.Game.PlayerManager.IsPowerScoreEnabled && Rules is { SkillTreeEnabled: true }
                ),
            },
        };
        Fill(model);
        return model;
    }

    void Fill(SkillDetailsViewModel model)
    {
        model.PowerScoreModel.Points.Value = PowerScoreUtils.FormatPointsWithSign(
            (Rules?.SkillTreePointWeight ?? 0)
                * (Model.SkillLevelContentModel?.TokensToUnlock ?? 0)
                * (Rules?.SkillTokenValue ?? 0),
            PowerScoreFormat.SCORE,
            shorten: false
        );
        model.DetailsState.Value =
            Model.CurrentLevelModel is null ? "blue"
            : Model.NextLevelModel is not { } next ? "max"
            : Model.IsLevelBuyable(next) ? "green"
            : "red";
        model.BoatUnlockText = Model is { IsLockedByFisheryPower: true, FisheryPowerNextLevel: { } power }
            ? $"{Phrasel.GetPhrasel("fishery_power_boat_skill_level_prefix")} {power}"
            : "";
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        ShowOffer();
    }

    void ShowOffer()
    {
        if (Model.SupplyTokensOfferHcPrice is { } price)
            SetupChild(priceController, View.SupplyOfferPriceView, price);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
            {
                Fill(ViewModel);
                ShowOffer();
            }
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.BuyClicked, Buy);
        Dispatcher.RegisterEvent(View.SupplyOfferBuyClicked, BuyWithTokens);
        Dispatcher.RegisterEvent(
            View.InfoClicked,
            () =>
                Context.Game.GameStateMachine.ChangeState<SkillTreeInfoWindowState, SkillTreeInfoModel>(
                    new(),
                    ChangeStateFlag.Add
                )
        );
    }

    void Buy(SkillModel skill)
    {
        if (skill.NextLevelModel is not { } next)
            return;
        if (skill.IsLevelBuyable(next))
            Skills.Upgrade(skill, AfterUpgrade);
        else if (
            LiveContent.Settings.BuySkillTokensRedirectToShop
            && skill.Fishery?.SkillTree?.SkillToken.SupplyOfferHcTokenPrice is not null
        )
            Context.Game.PopupsManager.OpenOkCancelPopup(
                "ST_goToShopTitle",
                "ST_goToShopDescription",
                () => Context.Game.ShopManager.OpenShop(ShopEnterModel.FromSC())
            );
        else if (skill.Fishery is { } fishery)
            MainThread.Forget(Skills.ShowSkillTokenOffers(fishery.Id));
    }

    /// <summary>The next level at once; pearls stand for the tokens that lack.</summary>
    async Task BuyWithTokens(SkillModel skill)
    {
        if (skill is not { SupplyTokensOfferHcPrice: { } price, SupplyTokensOfferHcPriceContentModel: { } content })
            return;
        var answer = await Context
            .ChangeState<ConfirmBuyPopupState, ConfirmBuyPopupModel>(
                new(
                    price,
                    Phrasel.GetPhrasel("ST_confirm_supply_offer_title"),
                    Phrasel.GetPhrasel("ST_confirm_supply_offer_description")
                )
            )
            .WaitForResult<ConfirmBuyPopupResult>();
        if (answer != ConfirmBuyPopupResult.Cancel)
            Context.Game.ShopManager.CheckResources(
                content,
                _ => Skills.BuySupplyOfferAndUpgrade(skill, AfterUpgrade),
                ShopEnterModel.FromSC()
            );
    }

    void AfterUpgrade() => Context.Game.PowerScoreManager.ShowPendingNotifications();
}

/// <inheritdoc cref="SkillDetailsController"/>
public sealed class SkillDetailsView : BaseView<SkillDetailsViewModel>
{
    public required SkillElement skillElement;
    public required PhraselText skillName;
    public required PhraselText skillDescription;
    public required PowerScoreView powerScoreSkill;
    public required Label currentValue;
    public required Label nextValue;

    [States("blue", "green", "red", "max")]
    public required TarnhookStateSwitch detailsStateSwitch;
    public required TkButton infoButton;
    public required TkButton buyButton;
    public required PhraselText buyText;
    public required TkButton supplyOfferBuyButton;
    public required PriceView supplyOfferPriceView;
    public required PhraselText supplyOfferBuyText;
    public required LoadableImage costIcon;
    public required Label costAmount;

    [States("on", "off")]
    public required TarnhookStateSwitch costStateSwitch;

    /// <summary>Says until when the lure of its fish is closed.</summary>
    public required TkButton lockButton;
    public required Label boatUnlockText;

    /// <summary>Another skill opens this one.</summary>
    public required Node unreachable;

    public OrderedDelegate<SkillModel> BuyClicked { get; } = new();
    public OrderedDelegate<SkillModel> SupplyOfferBuyClicked { get; } = new();
    public OrderedDelegate InfoClicked { get; } = new();
    public PriceView SupplyOfferPriceView => supplyOfferPriceView;

    SkillModel Skill => Model.SkillModel;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(buyButton.OnClick, () => BuyClicked.Invoke(Skill));
        Listen(supplyOfferBuyButton.OnClick, () => SupplyOfferBuyClicked.Invoke(Skill));
        Listen(infoButton.OnClick, InfoClicked.Invoke);
        Listen(lockButton.OnClick, ExplainLock);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Skill, Show);
        ModelObserver.Observe(Model.DetailsState, state => detailsStateSwitch.ChangeState(state));
    }

    protected override void OnModelChanged(SkillDetailsViewModel? oldModel, SkillDetailsViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        skillElement.Setup(Skill);
        skillName.Setup(Skill.Name);
        skillDescription.Setup(Skill.Description);
        powerScoreSkill.Setup(newModel.PowerScoreModel);
    }

    void Show()
    {
        currentValue.Text = ToText(Skill.CurrentLevelModel?.Value ?? 0);
        if (Skill.NextLevelModel is { } next)
        {
            nextValue.Text = ToText(next.Value);
            costIcon.Setup(next.SkillTokenIcon.ToDefaultEntry());
            costAmount.Text = $"{next.TokensToUnlock}";
            costStateSwitch.Show(Skill.IsLevelBuyable(next));
        }
        var action = Skill.IsUnlocked ? "ST_upgrade_button" : "ST_unlock_button";
        buyText.Setup(action);
        supplyOfferBuyText.Setup(action);
        bool isOpen = Skill is { IsReachable: true, IsSkillForLockedLure: false, IsLockedByFisheryPower: false },
            hasOffer = Skill.SupplyTokensOfferHcPrice is not null;
        buyButton.Interactable = isOpen;
        buyButton.Node.Active = !hasOffer && !Skill.HasMaximumLevel;
        supplyOfferBuyButton.Node.Active = hasOffer && !Skill.IsLockedByFisheryPower && !Skill.HasMaximumLevel;
        supplyOfferBuyButton.Interactable = isOpen;
        lockButton.Node.Active = Skill.IsSkillForLockedLure || Skill.IsLockedByFisheryPower;
        boatUnlockText.Text = Model.BoatUnlockText;
        unreachable.Active = !Skill.IsReachable;
    }

    string ToText(float value) =>
        Skill.HasIntegerValue
            ? $"{value:0}"
            : Phrasel.Values.PercentConverter.Convert(
                (value * 100).ToString("0.#", System.Globalization.CultureInfo.CurrentCulture)
            );

    void ExplainLock()
    {
        if (!Skill.IsSkillForLockedLure)
            return;
        var text = Skill.SkillLockedInfoText;
        if (int.TryParse(text, out _))
            text = Phrasel.GetPhrasel("event_tab_locked");
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(lockButton, text, false, TooltipPosition.Left),
            nonBlocking: true
        );
    }

    public static SkillDetailsView Build(PanelFace panel)
    {
        var skill = panel.Put(SkillElement.Round, Top(96).Wide(96).Up(-64));
        skill.Node.Scale = new(1.7f, 1.7f, 1);
        skill.button.Interactable = false;
        var values = panel.Panel(Top(110).Inset(30, 0, 30, 0).Up(-420), Skin.Well);
        var arrow = values.Icon(Centre(44, 44), "right");
        var next = values.Text(Right(170), Skin.Text.Title.Sized(48).In(Colour.Hex("#B6EE6A")));
        var cost = panel.Child(Top(60).Inset(30, 0, 30, 0).Up(-546), "Cost");
        var amount = cost.Text(Spot(.5f, .5f, 90, 56).Along(40), Skin.Text.Title.Sized(44).ToLeft);
        var buy = panel.Button(Bottom(92).Inset(40, 0, 40, 0).Up(110), Skin.Green);
        var offer = panel.Button(Bottom(104).Inset(40, 0, 40, 0).Up(104), Skin.Green);
        var done = panel.Phrase(Bottom(92).Inset(30, 0, 30, 0).Up(110), Skin.Text.Value.In(Skin.Sun), "skills.max");
        return panel.Node.Add(
            new SkillDetailsView
            {
                skillElement = skill,
                skillName = panel.Phrase(Top(64).Inset(24, 0, 24, 0).Up(-232), Skin.Text.Title.Sized(46)),
                skillDescription = panel.Phrase(Top(100).Inset(34, 0, 34, 0).Up(-302), Skin.Text.Body.Sized(30)),
                powerScoreSkill = panel.Put(PowerScoreView.Element, Bottom(40).Wide(150).Up(46)),
                currentValue = values.Text(Left(170), Skin.Text.Title.Sized(48)),
                nextValue = next,
                infoButton = panel.RoundButton(Spot(1, 1, 60, 60).Inset(0, 18, 18, 0), "info"),
                buyButton = buy,
                buyText = buy.Phrase(Fill.Inset(18, 0, 18, 4), Skin.Text.Button.Edged(Skin.Green.Deep)),
                supplyOfferBuyButton = offer,
                supplyOfferBuyText = offer.Phrase(
                    Top(50).Inset(18, 4, 18, 0),
                    Skin.Text.Button.Sized(32).Edged(Skin.Green.Deep)
                ),
                supplyOfferPriceView = offer.Put(Prices.OnButton, Bottom(50).Inset(14, 0, 14, 10)),
                costIcon = cost.Image(Spot(.5f, .5f, 60, 60).Along(-44)),
                costAmount = amount,
                costStateSwitch = panel
                    .Node.Switch("on", "off")
                    .Change(
                        amount,
                        l => l.Tint,
                        (l, v) => l.Tint = v,
                        null,
                        Colour.White,
                        ("off", Colour.Hex("#FF8A70"))
                    ),
                lockButton = panel.RoundButton(Spot(0, 1, 60, 60).Inset(18, 18, 0, 0), "lock"),
                boatUnlockText = panel.Text(Top(40).Inset(30, 0, 30, 0).Up(-612), Skin.Text.Label),
                unreachable = panel
                    .Phrase(Top(40).Inset(30, 0, 30, 0).Up(-612), Skin.Text.Label, "skills.unreachable")
                    .Node,
                detailsStateSwitch = panel
                    .Node.Switch("blue", "green", "red", "max")
                    .Show(arrow, "blue", "green", "red")
                    .Show(next, "blue", "green", "red")
                    .Show(cost, "blue", "green", "red")
                    .Show(done, "max"),
            }
        );
    }
}
