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
        model.PowerScoreModel.Points.Value = PowerScoreUtils.More(
            (Rules?.SkillTreePointWeight ?? 0)
                * (Model.SkillLevelContentModel?.TokensToUnlock ?? 0)
                * (Rules?.SkillTokenValue ?? 0)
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
                () => Context.Game.ShopManager.OpenShop(ShopEnterModel.FromSC(), ShopItemType.SKILL_TOKEN)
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
        if (answer == ConfirmBuyPopupResult.Buy)
            Context.Game.ShopManager.CheckResources(
                content,
                _ => Skills.BuySupplyOfferAndUpgrade(skill, AfterUpgrade),
                ShopEnterModel.FromMainscreenButton()
            );
    }

    void AfterUpgrade() => Context.Game.PowerScoreManager.ShowPendingNotifications();
}

/// <inheritdoc cref="SkillDetailsController"/>
public sealed class SkillDetailsView : BaseView<SkillDetailsViewModel>
{
    public required SkillElement skillElement;

    /// <summary>In its place for the skill of a species.</summary>
    public required SkillElement fishElement;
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
        (skillElement.Node.Active, fishElement.Node.Active) = (Skill.Fish is null, Skill.Fish is not null);
        (Skill.Fish is null ? skillElement : fishElement).Setup(Skill);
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
            // Who pays in pearls lacks nothing.
            costAmount.Text = Skill.SupplyTokensOfferHcPrice is null
                ? Phrasel.GetPhrasel("skills.cost", next.TokensToUnlock)
                : Phrasel.GetPhrasel("skills.costInPearls", Skill.MissingTokens);
            costStateSwitch.Show(Skill.SupplyTokensOfferHcPrice is not null || Skill.IsLevelBuyable(next));
        }
        var action = Skill.IsUnlocked ? "ST_upgrade_button" : "ST_unlock_button";
        buyText.Setup(action);
        supplyOfferBuyText.Setup(action);
        bool isOpen = Skill is { IsReachable: true, IsHeld: false },
            hasOffer = Skill.SupplyTokensOfferHcPrice is not null;
        buyButton.Interactable = isOpen;
        buyButton.Node.Active = !hasOffer && !Skill.HasMaximumLevel;
        supplyOfferBuyButton.Node.Active = hasOffer && !Skill.IsLockedByFisheryPower && !Skill.HasMaximumLevel;
        supplyOfferBuyButton.Interactable = isOpen;
        lockButton.Node.Active = Skill.IsHeld;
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
        var text =
            Skill.SkillLockedInfoText is { Length: > 0 } needed ? Phrasel.GetPhrasel("skills.lureNeeds", needed)
            : Skill.TimeToUnlock is { IsFinished: false } opens
                ? Phrasel.GetPhrasel("skills.opensIn", Timer.RemainingTimeToString(opens.TimeToEnd, false))
            : Model.BoatUnlockText is { Length: > 0 } power ? power
            : Phrasel.GetPhrasel("event_tab_locked");
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(lockButton, text, false, TooltipPosition.Left),
            nonBlocking: true
        );
    }

    public static SkillDetailsView Build(Node ui)
    {
        var panel = ui.Panel(Fill.Inset(0, 10, 0, 196), Skin.Sheet);
        panel.Held(By.Pin);
        var dark = Skin.OnPaper;
        var skill = panel.Child(Top(SkillElement.Height).Wide(SkillElement.Width).Up(-34), "Skill");
        skill.Scale = new(1.2f, 1.2f, 1);
        var (stone, fish) = (skill.Put(SkillElement.Stone, Fill), skill.Put(SkillElement.Fish, Fill));
        stone.button.Interactable = fish.button.Interactable = false;
        var values = panel.Child(Top(80).Inset(40, 382, 40, 0), "Values");
        // The best value stands alone, and in the middle.
        values.Add(
            new HorizontalGroup
            {
                Spacing = 26,
                Align = new(.5f, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        var current = values.Text(Fill, Skin.Text.Title.Sized(54).In(Skin.Pencil));
        var arrow = values.Text(Fill, Skin.Text.Title.Sized(54).In(dark), "→");
        var next = values.Text(Fill, Skin.Text.Title.Sized(58).In(StrengthElement.Good));
        var below = panel.Child(Bottom(64).Inset(36, 0, 36, 14), "Power");
        GearLayout.Rule(below, 0);
        var cost = ui.Child(Bottom(46).Up(8), "Cost");
        var amount = cost.Text(Fill, Skin.Text.Value.Sized(29).Edged());
        var buy = ui.Button(Bottom(100).Up(72), Skin.Green);
        var icon = buy.Image(Spot(.5f, .5f, 64, 64).Along(-130).Up(2));
        var offer = ui.Button(Bottom(108).Up(64), Skin.Green);
        var done = ui.Phrase(Bottom(92).Up(70), Skin.Text.Value.In(Skin.Sun).Edged(), "skills.max");
        var hint = Skin.Text.Value.Sized(27).In(Skin.Pencil);
        return ui.Add(
            new SkillDetailsView
            {
                skillElement = stone,
                fishElement = fish,
                skillName = panel.Phrase(Top(64).Inset(24, 238, 24, 0), Skin.Text.Title.Sized(50).In(dark)),
                skillDescription = panel.Phrase(Top(72).Inset(34, 304, 34, 0), Skin.Text.OnPaper.Sized(29)),
                powerScoreSkill = below.Put(PowerScoreView.Element, Bottom(44).Wide(220).Up(4)),
                currentValue = current,
                nextValue = next,
                infoButton = panel.RoundButton(Spot(1, 1, 56, 56).Inset(0, 18, 18, 0), "info"),
                buyButton = buy.AsMain().Once(),
                buyText = buy.Phrase(
                    Fill.Inset(206, 0, 18, 4),
                    Skin.Text.Button.Sized(46).ToLeft.Edged(Skin.Green.Deep)
                ),
                supplyOfferBuyButton = offer,
                supplyOfferBuyText = offer.Phrase(
                    Top(52).Inset(18, 4, 18, 0),
                    Skin.Text.Button.Sized(34).Edged(Skin.Green.Deep)
                ),
                supplyOfferPriceView = offer.Put(Prices.OnButton, Bottom(52).Inset(14, 0, 14, 8)),
                costIcon = icon,
                costAmount = amount,
                costStateSwitch = ui.Switch("on", "off").Tint(amount, Colour.White, ("off", Colour.Hex("#FF8A70"))),
                lockButton = panel.RoundButton(Spot(0, 1, 56, 56).Inset(18, 18, 0, 0), "lock"),
                boatUnlockText = panel.Text(Top(40).Inset(30, 464, 30, 0), hint),
                unreachable = panel.Phrase(Top(40).Inset(30, 464, 30, 0), hint, "skills.unreachable").Node,
                detailsStateSwitch = ui.Switch("blue", "green", "red", "max")
                    .Show(arrow, "blue", "green", "red")
                    .Show(next, "blue", "green", "red")
                    .Show(cost, "blue", "green", "red")
                    .Show(below, "blue", "green", "red")
                    .Show(done, "max"),
            }
        );
    }
}
