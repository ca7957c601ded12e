using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>The skills of the water that is shown, or why there are none.</summary>
public sealed class SkillTreePanelController : BaseController<SkillTreePanelView, SkillTreeModel, GearContext>
{
    readonly SkillTreeActiveController activeController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (Model.CurrentStatus == SkillTreeModel.Status.Active)
            SetupChild(activeController, View.SkillTreeActiveView, Model);
    }
}

/// <inheritdoc cref="SkillTreePanelController"/>
public sealed class SkillTreePanelView : BaseView<SkillTreeModel>
{
    public const string ACTIVE_STATE = "Active";
    public const string BY_LEVEL_STATE = "ByLevel";
    public const string MISSING_STATE = "Missing";

    public required SkillTreeActiveView skillTreeActiveView;

    [States(ACTIVE_STATE, BY_LEVEL_STATE, MISSING_STATE)]
    public required TarnhookStateSwitch lockStateSwitch;
    public required Label lockedText;

    public SkillTreeActiveView SkillTreeActiveView => skillTreeActiveView;

    protected override void OnModelChanged(SkillTreeModel? oldModel, SkillTreeModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        lockStateSwitch.ChangeState(
            newModel.CurrentStatus switch
            {
                SkillTreeModel.Status.Missing => MISSING_STATE,
                SkillTreeModel.Status.Locked => BY_LEVEL_STATE,
                _ => ACTIVE_STATE,
            }
        );
        lockedText.Text = newModel.Water?.WhenItOpens() ?? "";
    }

    public static SkillTreePanelView Build(Node ui)
    {
        var active = SkillTreeActiveView.Build(ui.Child(Fill, "Active"));
        var locked = ui.Panel(Centre(820, 300), Skin.Panel);
        locked.Icon(Top(110).Up(-34), "lock");
        var closed = locked.Text(Bottom(130).Inset(50, 0, 50, 0).Up(14), Skin.Text.Body.Sized(34));
        var missing = locked.Phrase(Bottom(130).Inset(50, 0, 50, 0).Up(14), Skin.Text.Body.Sized(34), "skills.missing");
        return ui.Add(
            new SkillTreePanelView
            {
                skillTreeActiveView = active,
                lockedText = closed,
                lockStateSwitch = ui.Switch(ACTIVE_STATE, BY_LEVEL_STATE, MISSING_STATE)
                    .Show(active, ACTIVE_STATE)
                    .Show(locked, BY_LEVEL_STATE, MISSING_STATE)
                    .Show(closed, BY_LEVEL_STATE)
                    .Show(missing, MISSING_STATE),
            }
        );
    }
}

/// <summary>The tree, the chosen skill, and the tokens that pay for it.</summary>
public sealed class SkillTreeActiveController : BaseController<SkillTreeActiveView, SkillTreeModel, GearContext>
{
    readonly SkillDetailsController detailsController = new();
    readonly SkillTreeController skillTreeController = new();

    SkillTreeManager Skills => Context.Game.SkillTreeManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        ShowDetails(Model.SelectedSkill ?? Model.RootSkill);
        SetupChild(skillTreeController, View.SkillTreeView, Model);
    }

    /// <summary>Another page may have chosen a skill.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        if (Model.SelectedSkill is { } skill)
            ShowDetails(skill);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.BuyTokensClicked, () => Skills.ShowSkillTokenOffers(Model.SkillToken!.Id));
        Dispatcher.RegisterEvent(skillTreeController.SelectionChanged, ShowDetails);
        Dispatcher.RegisterEvent(View.UpgradeAllClicked, () => Skills.DebugSkillTreeFillAllSkills(Model));
        Dispatcher.RegisterEvent(View.SellTokensClicked, Sell);
    }

    void ShowDetails(SkillModel skill) => SetupChild(detailsController, View.SkillDetailsView, skill);

    void Sell()
    {
        if (Model.SkillToken is { } token)
            Context.ChangeState<SellPopupState, BasePackElementModel>(new SkillTokenPackElementModel(token));
    }
}

/// <inheritdoc cref="SkillTreeActiveController"/>
public sealed class SkillTreeActiveView : BaseView<SkillTreeModel>
{
    const string SELL_LOCKED_TOOLTIP_ID = "sell_skill_tokens_locked";

    public required SkillDetailsView detailsView;
    public required SkillTreeView skillTreeView;
    public required LoadableImage tokenIcon;
    public required Label tokenAmount;
    public required TkButton buyTokensButton;
    public required TkButton sellTokensButton;

    /// <summary>Says why nothing can be sold yet.</summary>
    public required TkButton sellLockedButton;
    public required Label skillCountText;

    [States("on", "off")]
    public required TarnhookStateSwitch anyUnlockedStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch sellUnlockedStateSwitch;
    public required TkButton debugFillAllButton;

    public OrderedDelegate BuyTokensClicked { get; } = new();
    public OrderedDelegate UpgradeAllClicked { get; } = new();
    public OrderedDelegate SellTokensClicked { get; } = new();
    public SkillDetailsView SkillDetailsView => detailsView;
    public SkillTreeView SkillTreeView => skillTreeView;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(buyTokensButton.OnClick, BuyTokensClicked.Invoke);
        Listen(debugFillAllButton.OnClick, UpgradeAllClicked.Invoke);
        Listen(sellTokensButton.OnClick, SellTokensClicked.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    protected override void OnModelChanged(SkillTreeModel? oldModel, SkillTreeModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        debugFillAllButton.Node.Active = Config.DebugButtonsShown;
    }

    void Show()
    {
        if (Model.SkillToken is not { } token)
            return;
        tokenIcon.Setup(token.Icon.ToDefaultEntry());
        tokenAmount.Text = $"{token.Amount}";
        buyTokensButton.Node.Active = !token.HasMaxedSkills;
        int unlocked = Model.UnlockedSkills.Count();
        skillCountText.Text = Phrasel.GetPhrasel("skills.learnt", unlocked, Model.AllSkills.Count);
        anyUnlockedStateSwitch.Show(unlocked == 0);
        sellUnlockedStateSwitch.Show(token.IsSellable);
        // Until they can be sold, the other button there tells when.
        sellTokensButton.Node.Parent!.Active = token.Amount > 0 && LiveContent.SellSettings.SellSkillTokensEnabled;
    }

    public static SkillTreeActiveView Build(Node ui)
    {
        const float Aside = 620;
        var list = ui.List(Fill.Inset(-36, GearWaters.Height + 4, Aside + 26, -34), Flow.Manual());
        var river = list.Above<ScrollArea>()!.Viewport.Child(Top(10).Turn(.5f, 1), "River");
        river.SiblingIndex = 0;
        // Its source is where the first skills are.
        river.Scale = new(river.IsMirrored ? -1 : 1, 1, 1);
        var tokens = ui.Child(Spot(1, 1, Aside, 60).Inset(0, 8, 0, 0), "Tokens");
        var pill = tokens.Pill(Left(190).High(56).Along(8), "");
        tokens.Phrase(
            Fill.Inset(222, 0, 214, 0),
            Skin.Text.Value.Sized(27).ToLeft.Edged() with
            {
                Wrap = true,
            },
            "skills.tokensHere"
        );
        var selling = tokens.Child(Right(200).High(60), "Selling");
        var sell = selling.Button(Fill, Skin.Gold, "gear.sell");
        var sellLocked = selling.Button(Fill, Skin.Grey, "gear.sell");
        sellLocked.Explains(SELL_LOCKED_TOOLTIP_ID);
        var first = ui.Phrase(
            Spot(0, 1, 800, 40).Inset(20, GearWaters.Height + 8, 0, 0),
            Skin.Text.Value.Sized(29).ToLeft.Edged(),
            "skills.first"
        );
        var fill = ui.Button(Spot(0, 0, 120, 50), Skin.Grey, "skills.debug");
        return ui.Add(
            new SkillTreeActiveView
            {
                tokenIcon = pill.Icon.Node.Add(new LoadableImage()),
                tokenAmount = pill.Value,
                buyTokensButton = pill.Plus!,
                skillCountText = ui.Text(
                    Spot(1, 1, 300, 40).Inset(0, GearWaters.Height + 8, Aside + 50, 0),
                    Skin.Text.Value.Sized(29).ToRight.Edged()
                ),
                anyUnlockedStateSwitch = ui.Switch("on", "off").Show(first, "on"),
                sellTokensButton = sell,
                sellLockedButton = sellLocked,
                sellUnlockedStateSwitch = ui.Switch("on", "off").Show(sell, "on").Show(sellLocked, "off"),
                debugFillAllButton = fill,
                skillTreeView = ui.Add(
                    new SkillTreeView { container = list, river = river.Add(new RiverFace { Content = list.Node }) }
                ),
                detailsView = SkillDetailsView.Build(ui.Child(Right(Aside).Inset(0, 92, 0, 0), "Details")),
            }
        );
    }
}
