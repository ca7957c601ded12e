using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <param name="Choice">What the server offers.</param>
public sealed record MagicItemWindowModel(
    MagicItemContentModel Item,
    MagicItemsManager.MagicItemFilteredChoiceModel Choice
) : IModel
{
    public UpdatableModel<FisheryContentModel?> SelectedFishery { get; } = new(null);
    public UpdatableModel<LureModel?> SelectedLure { get; } = new(null);

    /// <summary>None of the wanted rarity is left to choose.</summary>
    public bool IsForLowerRarity =>
        Choice.Lures.Count > 0
        && Enum.TryParse<LureRarity>(Item.MagicItemRestrictionsRarity, out var wanted)
        && !Choice.Lures.Any(lure => lure.Rarity == wanted);

    /// <summary>None of the wanted water is left to choose.</summary>
    public bool IsForLowerFishery =>
        Choice.Lures.Count > 0
        && Item.MagicItemRestrictionsFishery is { Length: > 0 } wanted
        && !Choice.Fisheries.Any(water => water.Id == wanted);

    /// <summary>It takes other lures than it is meant for.</summary>
    public bool IsForOthers => IsForLowerRarity || IsForLowerFishery;

    /// <summary>Why this lure can't be chosen: the key of a text; empty when it can.</summary>
    public string ReasonAgainst(LureModel lure) =>
        lure is { Level: 0, Amount: 0 }
        && !LiveContent.MagicItemExchangeSettings.IsEnabledOnUnobtainedLures(Item.ItemType)
            ? "magic.notYours"
        : !lure.HasNextUpgrade ? "magic.complete"
        : MustBeUpgradedFirst(lure) ? "magic.upgradeFirst"
        : "";

    /// <summary>Where nothing can be chosen, and no upgrade helps, the player still has to get on.</summary>
    public bool HasChoice =>
        Choice.Lures.Any(lure =>
            ReasonAgainst(lure) is "" || MustBeUpgradedFirst(lure) && Game.Instance.LureManager.CanUpgrade(lure)
        );

    /// <summary>A pack fills a lure up to its next level: who has the cards for that already would get nothing.</summary>
    public bool MustBeUpgradedFirst(LureModel lure) =>
        Item.ItemType != MagicItemType.MAGIC_LURE
        && lure is { UpgradeableStatus: UpgradeableStatus.UPGRADEABLE, IsMysteriousLure: false };

    /// <summary>What it does, or what it does instead; the item may have its own words for that.</summary>
    public string Description
    {
        get
        {
            var (own, usual) = (Choice.Lures.Count > 0, IsForLowerRarity, IsForLowerFishery) switch
            {
                (false, _, _) => (Item.RecompensationPhraselId, "magic.instead"),
                (_, true, true) => (Item.UnlockLowerFisheryAndRarityPhraselId, "magic.lowerBoth"),
                (_, true, _) => (Item.UnlockLowerRarityPhraselId, "magic.lower"),
                (_, _, true) => (Item.UnlockLowerFisheryPhraselId, "magic.lowerWater"),
                _ => (Item.DescriptionPhraselId, ""),
            };
            return Item.ReplaceRarityFisheryRegexInText(
                Phrasel.GetPhrasel(Or(own, usual)),
                WaterName(LiveContent.GetFishery(Item.MagicItemRestrictionsFishery, canBeNull: true)),
                WaterName(Choice.Fisheries.FirstOrDefault()),
                Phrasel.GetPhrasel("rarity." + Choice.HighestRarity)
            );
        }
    }

    /// <summary>Its name, unless the item has other words for that there is no lure it is meant for.</summary>
    public string Title =>
        Phrasel.GetPhrasel(
            Or(
                Choice.Lures.Count == 0 ? Item.RecompensationWindowTitlePhraselId
                    : IsForOthers ? Item.NoViableCardsWindowTitlePhraselId
                    : "",
                Item.NamePhraselId
            )
        );

    /// <summary>What the press does: the key of a text.</summary>
    public string ButtonPhraselId =>
        Or(
            Choice.Lures.Count == 0 ? Item.ClaimButtonPhraselId
                : Item.ItemType == MagicItemType.MAGIC_LURE ? Item.ExchangeButtonPhraselId
                : Item.ExchangeAndUpgradeButtonPhraselId,
            "magic.use"
        );

    /// <summary>Not every item has words of its own.</summary>
    public static string Or(string own, string usual) => string.IsNullOrEmpty(own) ? usual : own;

    static string? WaterName(FisheryContentModel? water) =>
        water is null ? null : Phrasel.GetPhrasel(water.NoNumberTranslationId);
}

/// <summary>Shows a magic item, and asks which lure it is for. Where there is none, it says what comes instead.</summary>
public sealed class MagicItemExchangeWindowState
    : BaseWindowState<
        MagicItemExchangeWindowState,
        MagicItemExchangeController,
        MagicItemExchangeWindow,
        MagicItemWindowModel,
        GearContext
    >,
        IPopup,
        IHandsOut
{
    /// <summary>None when the player left it to chance.</summary>
    public LureModel? Chosen { get; internal set; }

    public override void OnNativeBackButtonClicked() => Controller.Suggest();
}

/// <inheritdoc cref="MagicItemExchangeWindowState"/>
public sealed class MagicItemExchangeController
    : BaseMainController<MagicItemExchangeWindow, MagicItemWindowModel, GearContext>
{
    /// <summary>Until then he reads what was suggested.</summary>
    float readAt;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        Model.SelectedFishery.SetDataWithoutNotify(
            Model.Choice.Fisheries.FirstOrDefault(water =>
                water.Id == Context.Game.FisheryManager.CurrentFisheryModel?.Id
            ) ?? Model.Choice.Fisheries.LastOrDefault()
        );
        View.fisheriesContainer.Setup(
            new TkUniformListAdapter<TabButtonModel>(
                TabButtons.Tab,
                // The newest first: most need it there, and not all of them have room.
                Enumerable
                    .Reverse(Model.Choice.Fisheries)
                    .Select(water => new TabButtonModel<FisheryContentModel?>(
                        water,
                        Model.SelectedFishery,
                        Phrasel.GetPhrasel(water.NoNumberTranslationId)
                    ))
            )
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model.SelectedFishery,
            _ =>
            {
                ShowLures();
                View.luresContainer.GoToInitialPosition();
            }
        );
        ModelObserver.Observe(Model.SelectedLure, lure => View.ShowChoice(Model, lure));
    }

    void ShowLures()
    {
        if (Status == Status.Destroyed)
            return;
        Model.SelectedLure.Value = null;
        View.ShowLures(Model);
        View.ShowChoice(Model, null);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ExchangeClicked, Exchange);
        Dispatcher.RegisterEvent<LureModel>(
            View.LureUpgradeClicked,
            lure => Context.Game.LureManager.UpgradeLure(lure, ShowLures)
        );
    }

    /// <summary>
    /// Whoever wants to leave sees first on what it would be used. That is for good, and who presses on has not read it yet.
    /// </summary>
    public void Suggest()
    {
        const float Reading = 1.5f;
        if (!Model.HasChoice || Model.SelectedLure.Value is not null && Clock.Now >= readAt)
            return;
        if (Model.SelectedLure.Value is null)
        {
            // Of the page that he sees; else of the newest water, where he needs it most.
            var best = Model
                .Choice.Lures.Where(lure => Model.ReasonAgainst(lure) is "")
                .MaxBy(lure => (lure.Fishery == Model.SelectedFishery.Value, lure.Fishery?.MinimalLevel, lure.Rarity));
            if (best is null)
                return;
            Model.SelectedFishery.Value = best.Fishery;
            Model.SelectedLure.Value = best;
        }
        readAt = Clock.Now + Reading;
        var use = View.exchangeButton;
        use.BeginAnew(Reading);
        // Whoever takes the mouse has looked.
        Pointer.NextPress += () => use.BeginAnew(calm: 0);
    }

    void Exchange()
    {
        if (Model.HasChoice && Model.SelectedLure.Value is null)
            return;
        Sound.PlaySoundEffect(SoundName.FUSION);
        if (Context.Game.GameStateMachine.CurrentState is MagicItemExchangeWindowState state)
            state.Chosen = Model.SelectedLure.Value;
        Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="MagicItemExchangeWindowState"/>
public sealed class MagicItemExchangeWindow : TkMainView<MagicItemWindowModel>
{
    public required LoadableImage itemIcon;

    /// <summary>Of the only lures that it is good for.</summary>
    public required Porthole sign;
    public required Label itemName;
    public required Label description;
    public required ViewContainer fisheriesContainer;
    public required ViewContainer luresContainer;
    public required TkButton exchangeButton;
    public required CompositeRewardElement recompensation;
    public required Particles sparks;

    /// <summary>"lures" to choose, or "instead" when there are none.</summary>
    [States("lures", "instead")]
    public required TarnhookStateSwitch hasLuresStateSwitch;

    public OrderedDelegate ExchangeClicked { get; } = new();

    /// <summary>Of a lure that has to become better before it can be chosen.</summary>
    public OrderedDelegate<LureModel> LureUpgradeClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(exchangeButton.OnClick, ExchangeClicked.Invoke);
    }

    protected override void OnModelChanged(MagicItemWindowModel? oldModel, MagicItemWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        itemIcon.Setup(newModel.Item.ItemIcon.ToDefaultEntry());
        sign.Show(newModel.Item.CardSmallFisheryCircleIcon.ToDefaultEntry());
        itemName.Text = newModel.Title;
        exchangeButton.Below<PhraselText>()!.Setup(newModel.ButtonPhraselId);
        var hasLures = newModel.Choice.Lures.Count > 0;
        description.Text = newModel.Description;
        hasLuresStateSwitch.ChangeState(hasLures ? "lures" : "instead");
        if (!hasLures && newModel.Item.RecompensationItems?.FirstPackElement is { } instead)
            recompensation.Setup(new PackAmountElementWrapper(instead, Game.Instance.PlayerManager.Player.Backpack));
        // What is not used now would not come back.
        CanClose = false;
        // It has just come out of its wrapping.
        sparks.Play();
        Sequence.Run(itemIcon, Step.Scale(itemIcon, .3f, 0), Step.Scale(itemIcon, 1, .5f, Curve.OutBack));
    }

    public void ShowLures(MagicItemWindowModel model) =>
        luresContainer.Setup(
            new TkUniformListAdapter<MagicItemLureModel>(
                MagicItemLureElement.Tile,
                model
                    .Choice.Lures.Where(lure => lure.Fishery == model.SelectedFishery.Value)
                    .OrderByDescending(lure => lure.Rarity)
                    .Select(lure => new MagicItemLureModel(lure, model.SelectedLure, CopiesFor(model, lure))
                    {
                        ReasonAgainst = model.ReasonAgainst(lure),
                        MustBeUpgradedFirst = model.MustBeUpgradedFirst(lure),
                    })
            ).WithAction(tile => ((MagicItemLureElement)tile).UpgradeClicked = LureUpgradeClicked.Invoke)
        );

    /// <summary>One copy is the lure itself, so a pack brings one more than the level takes.</summary>
    static int CopiesFor(MagicItemWindowModel model, LureModel lure) =>
        model.Item.ItemType == MagicItemType.MAGIC_LURE
            ? model.Choice.NewAmount
            : Math.Max(0, (lure.NextUpgrade?.FusionQuantity ?? 0) + 1 - lure.Amount);

    public void ShowChoice(MagicItemWindowModel model, LureModel? lure) =>
        exchangeButton.Interactable = lure is not null || !model.HasChoice;

    [Window(typeof(MagicItemExchangeWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<MagicItemExchangeWindow> Window = new(
        "gear/magic-item",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1560, 960), face: Ground.Bench);
            popup.Face!.Line = .4f;
            popup.Rays(Spot(0, 1, 560, 560).Inset(-34, -16, 0, 0));
            var icon = popup.Image(Spot(0, 1, 340, 340).Inset(76, 90, 0, 0));
            icon.Get<Picture>()!.Effect = PaintEffect.Raised;
            var right = popup.Child(Fill.Inset(500, 40, 40, 40), "Choice");
            var well = right.Panel(Fill.Inset(0, 92, 0, 0), Skin.Well);
            var lures = well.List(Fill.Inset(24, 12, 10, 12), Flow.Grid(228, 250));
            var instead = popup.Child(Fill.Inset(500, 40, 40, 40), "Instead");
            return new()
            {
                closeButton = popup.Close,
                itemIcon = icon,
                sign = icon.Porthole(Spot(1, 1, 112, 112)),
                sparks = icon.Node.Child(Centre(10, 10), "Sparks").Add(CardUpgradeLayout.Sparks()),
                itemName = popup.Text(Spot(0, 1, 420, 64).Inset(36, 452, 0, 0), Skin.Text.Title.Sized(50).Edged()),
                description = popup.Text(Spot(0, 1, 420, 240).Inset(36, 522, 0, 0), Skin.Text.Body.Sized(32)),
                exchangeButton = popup
                    .Button(Spot(0, 0, 380, 96).Inset(56, 0, 0, 44), Skin.Green, "magic.use", "check")
                    .AsMain(),
                fisheriesContainer = right.List(Top(80), Flow.Right(4, new(4, 4, 4, 4))),
                luresContainer = lures,
                recompensation = instead.Put(RewardElements.Element, Centre(230, 250)),
                hasLuresStateSwitch = ui.Switch("lures", "instead").Show(right, "lures").Show(instead, "instead"),
            };
        }
    )
    {
        Open = Examples.Window<MagicItemExchangeWindowState, MagicItemWindowModel>(game =>
            new(
                LiveContent.GetMagicItem("magic.lure")!,
                new(
                    [
                        .. game.PlayerManager.Player.Backpack.Lures.Where(lure =>
                            lure is { Amount: > 0, HasNextUpgrade: true, Fish: not null }
                        ),
                    ],
                    5
                )
            )
        ),
    };
}

/// <param name="Copies">What the item would bring for it.</param>
public sealed record MagicItemLureModel(LureModel Lure, UpdatableModel<LureModel?> Selected, int Copies) : IModel
{
    /// <summary>The key of a text; empty where nothing stands against it.</summary>
    public string ReasonAgainst { get; init; } = "";
    public bool MustBeUpgradedFirst { get; init; }
}

/// <summary>A lure to choose, with its copies and those that would come.</summary>
public sealed class MagicItemLureElement : BaseElement<MagicItemLureModel>
{
    public required LoadableImage icon;
    public required Box ground;
    public required Label nameText;
    public required Label levelText;
    public required Label amountText;
    public required TkButton button;
    public required Node locked;
    public required TkButton upgradeButton;
    public required GenericPriceElement upgradePrice;

    [States("on", "off")]
    public required TarnhookStateSwitch isSelectedStateSwitch;

    public Action<LureModel>? UpgradeClicked { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, Choose);
        Listen(upgradeButton.OnClick, () => UpgradeClicked?.Invoke(Model.Lure));
    }

    void Choose()
    {
        if (Model.ReasonAgainst.Length == 0)
            Model.Selected.Value = Model.Lure;
        else
            ControlAccess?.Overlay?.ShowTooltip(
                TooltipModel.CreateWithText(button, Model.ReasonAgainst, true, TooltipPosition.AboveMiddle),
                true
            );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Selected, selected => isSelectedStateSwitch.Show(selected == Model.Lure));
    }

    protected override void OnModelChanged(MagicItemLureModel? oldModel, MagicItemLureModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var lure = newModel.Lure;
        icon.Setup(lure.LargeIcon?.ToDefaultEntry());
        ground.Ramp = LurePreviewElement.Ground(Skin.Rarity(lure.Content).Tone);
        nameText.Text = lure.NameText;
        levelText.Text = $"{lure.Level + 1}";
        locked.Active = newModel.ReasonAgainst.Length > 0;
        upgradeButton.Node.Active = newModel.MustBeUpgradedFirst;
        if (newModel.MustBeUpgradedFirst)
            upgradePrice.Setup(new(lure.NextUpgrade!.UpgradePrice));
        amountText.Node.Active = newModel.Copies > 0 && !locked.Active;
        amountText.Text = $"+{newModel.Copies}";
    }

    public static readonly Template<MagicItemLureElement> Tile = new(
        "gear/magic-lure",
        ui =>
        {
            ui.Place(Centre(214, 236));
            var tile = ui.Tile(Fill, Skin.Tile);
            var ground = tile.Box(Fill.Inset(8, 8, 8, 58), Colour.White);
            (ground.Radius, ground.RampAngle, ground.CatchesPointer) = (20, 90, false);
            var chosen = tile.ChosenRim();
            var stars = tile.Panel(Spot(0, 1, 84, 42).Inset(2, 2, 0, 0), Skin.Small);
            stars.Icon(Left(34).High(34).Along(5), "star");
            var locked = tile.Box(Fill, Skin.Locked);
            (locked.Radius, locked.CatchesPointer) = (28, false);
            var upgrade = tile.Button(Bottom(56).Inset(14, 0, 14, 0).Up(56), Skin.Green);
            return new()
            {
                button = tile,
                locked = locked.Node,
                upgradeButton = upgrade,
                upgradePrice = upgrade.Put(Prices.Tag, Fill.Inset(8, 0, 8, 4)),
                ground = ground,
                icon = tile.Image(Fill.Inset(18, 36, 18, 66)),
                levelText = stars.Text(Fill.Inset(42, 0, 10, 0), Skin.Text.Small.Sized(28)),
                nameText = tile.Text(Bottom(46).Inset(10, 0, 10, 0).Up(8), Skin.Text.Value.Sized(26)),
                amountText = tile.Text(
                    Bottom(44).Inset(20, 0, 16, 0).Up(58),
                    Skin.Text.Value.Sized(32).ToRight.In(Colour.White).Edged()
                ),
                isSelectedStateSwitch = ui.Switch("on", "off").Show(chosen, "on"),
            };
        }
    );
}
