using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>Makes a rod stronger for a while: it uses up another one, or a voucher.</summary>
public sealed class RodSuperchargeState
    : BaseWindowState<
        RodSuperchargeState,
        RodSuperchargeWindowController,
        RodSuperchargeWindowView,
        SuperchargeWindowModel,
        GearContext
    >,
        IPopup;

/// <summary>A rod to charge, and what there is to charge it with.</summary>
public sealed class SuperchargeWindowModel(RodModel rod, IEnumerable<RodModel> rods) : UpdatableModel
{
    public RodModel RodToSupercharge => rod;

    /// <summary>Those that can be used up.</summary>
    public IReadOnlyList<RodModel> Resources { get; } =
        AvailableRodsModel.SortRods(
            rods.Where(other => other != rod && GearManager.CanRodBeUsedAsSuperchargeResource(other))
        );

    public UpdatableModel<SuperchargeTabElementInfo> CurrentTab { get; } = new(default);
    public UpdatableModel<RodModel?> SelectedRod { get; } = new(null);
    public UpdatableModel<SuperchargeVoucherModel?> SelectedVoucher { get; } = new(null);

    /// <summary>What the choice would give; none as long as nothing is chosen.</summary>
    public RodSuperchargeVariantContentModel? Offer =>
        SelectedVoucher.Value?.ContentModel.SuperchargeVariant
        ?? CurrentTab.Value.SuperchargeVariantContentModel?.Variant;

    /// <summary>Something is chosen that is used up.</summary>
    public bool IsReady => SelectedRod.Value is not null || SelectedVoucher.Value is not null;
}

/// <inheritdoc cref="RodSuperchargeState"/>
public sealed class RodSuperchargeWindowController
    : BaseMainController<RodSuperchargeWindowView, SuperchargeWindowModel, GearContext>
{
    readonly RodScrollController rodScrollController = new();
    readonly EnhanceRodsModel rods = new(1);
    AvailableRodsModel available = null!;
    bool isCharging;

    IReadOnlyList<SuperchargeVoucherModel> Vouchers =>
        Context.Game.SuperchargeVouchersManager.GetVouchersFor(Model.RodToSupercharge);

    protected override void SetupControllers()
    {
        base.SetupControllers();
        rods.Update(available = new AvailableRodsModel([], null));
        SetupChild(
            rodScrollController,
            View.rodScrollView,
            new ScrollableRodThumbnailsElementModel(rods, RodThumbnailFlags.ALLOW_SELECTION)
        );
        ShowTabs();
    }

    /// <summary>It opens with the best that the player has for it.</summary>
    void ShowTabs()
    {
        var options = GetOptions().ToList();
        Model.CurrentTab.SetDataWithoutNotify(
            options.FindLast(option => Fuel(option).Any()) is { SuperchargeVariantContentModel: not null } best ? best
            : options.Exists(option => option.IsVoucherTab) && Vouchers.Any(IsUsable)
                ? options.Find(option => option.IsVoucherTab)
            : options.Find(option => !option.IsLockedTab)
        );
        View.tabsContainer.Setup(
            new TkUniformListAdapter<SuperchargeTabElementModel>(
                SuperchargeTabElement.Tab,
                options.Select(option => new SuperchargeTabElementModel(option, Model.CurrentTab))
            )
        );
    }

    /// <summary>What better rods can take is seen, too: it is something to look forward to.</summary>
    IEnumerable<SuperchargeTabElementInfo> GetOptions()
    {
        foreach (
            var same in LiveContent
                .RodSuperchargeSettings.Variants.GroupBy(each => each.ResourceRodLevel)
                .OrderBy(same => same.Key)
        )
        {
            var own = same.FirstOrDefault(each => each.SuperchargedRodLevel == Model.RodToSupercharge.Level);
            var first = same.MinBy(each => each.SuperchargedRodLevel)!;
            yield return own is not null
                ? new(false, false, own, null)
                : new(
                    true,
                    false,
                    first,
                    Phrasel.GetPhrasel("voucher_supercharge_low_rod_level", first.SuperchargedRodLevel)
                );
        }
        if (LiveContent.SuperchargeVoucherSettings.Enabled)
            yield return new(false, true, null, null);
    }

    static bool IsUsable(SuperchargeVoucherModel voucher) =>
        voucher.TemporaryLockedReason == SuperchargeVoucherModel.LockedReason.None;

    IEnumerable<RodModel> Fuel(SuperchargeTabElementInfo option) =>
        option.IsLockedTab
            ? []
            : Model.Resources.Where(rod => rod.Level == option.SuperchargeVariantContentModel?.ResourceRodLevel);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.CurrentTab, _ => ShowTab());
        ModelObserver.Observe(available, OnSelectedRodChanged);
    }

    void ShowTab()
    {
        Model.SelectedVoucher.Value = null;
        available.SetRods(Fuel(Model.CurrentTab.Value));
        available.UpdateSelectedRod(null);
        View.ShowVouchers(Model, Model.CurrentTab.Value.IsVoucherTab ? Vouchers : null, ExplainVoucher);
        View.ShowOffer(Model);
    }

    void ExplainVoucher(SuperchargeVoucherModel voucher) =>
        Context.ChangeState<SuperchargeVoucherPopupState, SuperchargeVoucherViewModel>(new(voucher));

    void OnSelectedRodChanged()
    {
        Model.SelectedRod.Value = available.SelectedRod;
        View.ShowOffer(Model);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ConfirmButtonClicked, Charge);
        // One may be over, or have come.
        Dispatcher.RegisterEvent(
            Context.Game.SuperchargeVouchersManager.VouchersUpdated,
            () =>
            {
                if (Model.CurrentTab.Value.IsVoucherTab && !isCharging)
                    ShowTab();
            }
        );
        Dispatcher.RegisterEvent(
            View.OnAddRandomVoucherDebugClicked,
            Context.Game.SuperchargeVouchersManager.DebugAddRandomSuperchargeVoucher
        );
    }

    async Task Charge()
    {
        if (isCharging || !Model.IsReady)
            return;
        isCharging = true;
        try
        {
            if (Model.RodToSupercharge.IsSupercharged)
            {
                var popup = Context.Game.PopupsManager.OpenOkCancelPopup(
                    "supercharge_overwrite_confirmation_popup_title",
                    "supercharge_overwrite_confirmation_popup_description",
                    useRedCancelButton: true
                );
                if (await popup.WaitForResult<PopupButtonType>() != PopupButtonType.Ok)
                    return;
            }
            if (Model.SelectedVoucher.Value is { } voucher)
                await Context.Game.GearManager.SuperchargeRodByVoucherAsync(
                    Model.RodToSupercharge,
                    voucher.ContentModel
                );
            else
                await Context.Game.GearManager.SuperchargeRodByRodAsync(
                    Model.RodToSupercharge,
                    Model.SelectedRod.Value!
                );
            if (Status == Status.Destroyed)
                return;
            await View.PlayConfirmSuperchargeAnimation();
            if (Status != Status.Destroyed)
                Context.GoBackToPreviousState();
        }
        finally
        {
            isCharging = false;
        }
    }
}

/// <inheritdoc cref="RodSuperchargeState"/>
public sealed class RodSuperchargeWindowView : TkMainView<SuperchargeWindowModel>
{
    public required RodCardElement rodCard;
    public required SuperchargeRodElement superchargeRodElement;
    public required ViewContainer tabsContainer;
    public required RodScrollView rodScrollView;
    public required ViewContainer vouchersContainer;

    /// <summary>What the choice would bring.</summary>
    public required Node gain;
    public required Label chanceText;
    public required Label durationText;
    public required TkButton confirmButton;
    public required Node empty;
    public required Particles sparks;

    public required TkButton addRandomVoucherButton;

    public OrderedDelegate ConfirmButtonClicked { get; } = new();
    public OrderedDelegate OnAddRandomVoucherDebugClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(confirmButton.OnClick, ConfirmButtonClicked.Invoke);
        Listen(addRandomVoucherButton.OnClick, OnAddRandomVoucherDebugClicked.Invoke);
    }

    protected override void OnModelChanged(SuperchargeWindowModel? oldModel, SuperchargeWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        rodCard.Setup(newModel.RodToSupercharge);
        superchargeRodElement.Setup(newModel.RodToSupercharge);
        addRandomVoucherButton.Node.Active = Config.DebugControlsEnabled;
    }

    /// <param name="vouchers">None where rods are shown.</param>
    /// <param name="explain">What a press on the picture does.</param>
    public void ShowVouchers(
        SuperchargeWindowModel model,
        IReadOnlyList<SuperchargeVoucherModel>? vouchers,
        Action<SuperchargeVoucherModel> explain
    )
    {
        rodScrollView.Node.Active = vouchers is null;
        vouchersContainer.Above<ScrollArea>()!.Node.Active = vouchers is not null;
        if (vouchers is null)
            return;
        var groups = vouchers.ToLookup(voucher =>
            voucher.TemporaryLockedReason == SuperchargeVoucherModel.LockedReason.None
        );
        vouchersContainer.Setup(
            CompoundAdapter.Concatenate(
                Rows(groups[true]),
                new TkUniformListAdapter<string>(
                    GearLayout.ChargeVouchersTitle,
                    groups[false].Any() ? ["voucher_supercharge_unavailable"] : []
                ),
                Rows(groups[false])
            )
        );

        // Equal ones lie on one pile.
        TkUniformListAdapter<SuperchargeVoucherRowModel> Rows(IEnumerable<SuperchargeVoucherModel> some) =>
            new TkUniformListAdapter<SuperchargeVoucherRowModel>(
                SuperchargeVoucherRow.Row,
                some.GroupBy(voucher => (voucher.Id, Keeps: voucher.SecondsToExpire is null))
                    .SelectMany(same =>
                        same.Key.Keeps
                            ? [new SuperchargeVoucherRowModel(same.First(), same.Count(), model.SelectedVoucher)]
                            : same.Select(each => new SuperchargeVoucherRowModel(each, 1, model.SelectedVoucher))
                    )
            ).WithAction(element =>
            {
                var row = (SuperchargeVoucherRow)element;
                (row.Clicked, row.Explain) = (() => ShowOffer(model), explain);
            });
    }

    public void ShowOffer(SuperchargeWindowModel model)
    {
        gain.Active = model.Offer is not null;
        chanceText.Text = SuperchargeVoucherUtils.ChanceText(model.Offer);
        durationText.Text = SuperchargeVoucherUtils.DurationText(model.Offer);
        confirmButton.Interactable = model.IsReady;
        empty.Active =
            model.CurrentTab.Value.SuperchargeVariantContentModel is { ResourceRodLevel: var level }
            && !model.Resources.Any(rod => rod.Level == level);
    }

    public Task PlayConfirmSuperchargeAnimation()
    {
        Sound.PlaySoundEffect(SoundName.FUSION);
        sparks.Play();
        superchargeRodElement.Setup(Model.RodToSupercharge);
        confirmButton.Interactable = false;
        var end = new TaskCompletionSource();
        Sequence.Run(
            rodCard,
            Step.Scale(rodCard, 1.12f, .2f, Curve.EaseOut),
            Step.Scale(rodCard, 1, .3f, Curve.OutBack),
            Step.Wait(1.1f),
            Step.Call(end.SetResult)
        );
        return end.Task.WaitAsync(Node.Lifetime);
    }

    [Window(typeof(RodSuperchargeState), Size = WindowSize.POPUP)]
    public static readonly Template<RodSuperchargeWindowView> Window = new(
        "gear/supercharge",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1400, 900), "supercharge.title");
            var card = popup.Put(RodCards.Normal, Spot(0, 1, 260, 310).Inset(110, 84, 0, 0));
            popup.Phrase(Spot(0, 0, 400, 190).Inset(40, 0, 0, 250), Skin.Text.Body.Sized(27), "supercharge.about");
            var gain = popup.Panel(Spot(0, 0, 400, 190).Inset(40, 0, 0, 40), Skin.Well);
            gain.Icon(Left(56).High(56).Along(20).Up(40), "fish");
            gain.Icon(Left(56).High(56).Along(20).Up(-40), "timer");
            var room = Fill.Inset(480, 180, 40, 150);
            var well = popup.Panel(room, Skin.Well);
            var rods = well.List(Fill.Inset(30, 14, 14, 12), Flow.Grid(222, 54));
            GearLayout.Widen(rods);
            var vouchers = well.List(Fill.Inset(24, 10, 24, 10), Flow.Down(12, new(0, 8, 0, 8)));
            return new()
            {
                closeButton = popup.Close,
                rodCard = card,
                superchargeRodElement = popup.Put(
                    SuperchargeRodElement.Strip,
                    Spot(0, 1, 400, 56).Inset(40, 402, 0, 0)
                ),
                tabsContainer = popup.Put(TabButtons.Row, Top(102).Inset(480, 62, 40, 0)),
                rodScrollView = rods.Above<ScrollArea>()!
                    .Node.Add(
                        new RodScrollView
                        {
                            rodsContainer = rods,
                            RodElement = RodCards.Thumbnail,
                            GroupTitle = GearLayout.GroupTitle,
                        }
                    ),
                vouchersContainer = vouchers,
                empty = well.Phrase(Fill.Inset(80, 40, 80, 40), Skin.Text.Body.Sized(34), "supercharge.noRods").Node,
                gain = gain.Node,
                chanceText = gain.Text(Left(300).High(60).Along(92).Up(40), Skin.Text.Value.Sized(32).ToLeft),
                durationText = gain.Text(Left(300).High(60).Along(92).Up(-40), Skin.Text.Value.Sized(32).ToLeft),
                confirmButton = popup.Button(
                    Bottom(92).Inset(700, 0, 260, 0).Up(34),
                    Skin.Green,
                    "supercharge.go",
                    "energy"
                ),
                addRandomVoucherButton = popup.Button(
                    Spot(1, 0, 120, 56).Inset(0, 0, 40, 50),
                    Skin.Grey,
                    "skills.debug"
                ),
                sparks = card.Node.Child(Centre(10, 10), "Sparks").Add(CardUpgradeLayout.Sparks()),
            };
        }
    )
    {
        Open = Examples.Window<RodSuperchargeState, SuperchargeWindowModel>(game =>
        {
            var rods = game.PlayerManager.Player.Backpack.Rods;
            var best = rods.MaxBy(rod => rod.Level)!;
            return new(best, rods.Where(rod => rod.ExtendedGearId == best.ExtendedGearId));
        }),
    };
}

/// <param name="Amount">How many of them the player has.</param>
public sealed record SuperchargeVoucherRowModel(
    SuperchargeVoucherModel Voucher,
    int Amount,
    UpdatableModel<SuperchargeVoucherModel?> Selected
) : IModel;

/// <summary>A voucher to choose, or one that says why it can't be chosen.</summary>
public sealed class SuperchargeVoucherRow : BaseElement<SuperchargeVoucherRowModel>
{
    public required LoadableImage icon;
    public required Label nameText;
    public required Label effectText;
    public required TkButton button;

    [States("on", "off")]
    public required TarnhookStateSwitch isSelectedStateSwitch;

    public required TkButton infoButton;
    public required Node expiringIcon;

    public Action? Clicked { get; set; }
    public Action<SuperchargeVoucherModel>? Explain { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            button.OnClick,
            () =>
            {
                Model.Selected.Value = Model.Selected.Value == Model.Voucher ? null : Model.Voucher;
                Clicked?.Invoke();
            }
        );
        Listen(infoButton.OnClick, () => Explain?.Invoke(Model.Voucher));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Selected, selected => isSelectedStateSwitch.Show(selected == Model.Voucher));
    }

    protected override void OnModelChanged(SuperchargeVoucherRowModel? oldModel, SuperchargeVoucherRowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var (voucher, design) = (newModel.Voucher, newModel.Voucher.ContentModel);
        icon.Setup(design.SmallIcon.ToDefaultEntry());
        nameText.Text = Phrasel.GetPhrasel(design.TranslationId) + (newModel.Amount > 1 ? $" ×{newModel.Amount}" : "");
        effectText.Text = voucher.ReasonText is { Length: > 0 } reason
            ? reason
            : $"{SuperchargeVoucherUtils.ChanceText(design.SuperchargeVariant)} · {SuperchargeVoucherUtils.DurationText(design.SuperchargeVariant)}";
        button.Interactable = voucher.TemporaryLockedReason == SuperchargeVoucherModel.LockedReason.None;
        expiringIcon.Active = voucher.IsExpiring;
    }

    public static readonly Template<SuperchargeVoucherRow> Row = new(
        "gear/charge-voucher",
        ui =>
        {
            ui.Place(Centre(800, 124));
            var tile = ui.Tile(Fill, Skin.Tile);
            var chosen = tile.ChosenRim();
            return new()
            {
                icon = tile.Image(Left(100).High(100).Along(18)),
                expiringIcon = tile.Icon(Spot(0, 1, 40, 40).Inset(92, 8, 0, 0), "timer").Node,
                infoButton = tile.RoundButton(Right(60).High(60).Along(-20), "info"),
                nameText = tile.Text(Top(52).Inset(140, 14, 96, 0), Skin.Text.Value.Sized(34).ToLeft),
                effectText = tile.Text(Bottom(44).Inset(140, 0, 96, 0).Up(14), Skin.Text.Label.Sized(28).ToLeft),
                button = tile,
                isSelectedStateSwitch = ui.Switch("on", "off").Show(chosen, "on"),
            };
        }
    );
}

/// <summary>How strong a charged rod is, and how long it still is; hidden for any other.</summary>
public sealed class SuperchargeRodElement : BaseElement<RodModel>
{
    const string SUPERCHARGE_PERCENTAGE = "rods_dream_fishing_percentage_value";

    public required Label dreamFishingChance;
    public required TimerTextCanvas timer;
    public required Node running;

    /// <summary>What is left of it.</summary>
    public required Bar progressBar;

    /// <summary>At its end: the part that a subscription has added.</summary>
    public required Box additionalProgress;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        running.Active = Model.IsSupercharged;
        if (Model.SuperchargedRodModel is not { } charge)
            return;
        timer.Setup(charge.EndTime);
        dreamFishingChance.Text = Phrasel.GetPhrasel(
            SUPERCHARGE_PERCENTAGE,
            $"{charge.DreamFishingChanceBonus * 100:0.#}"
        );
        float left = Math.Clamp(charge.EndTime.TimeToEnd / charge.Duration, 0, 1),
            added = Game.Instance.SubscriptionsManager.SuperchargeTimeIncrease;
        progressBar.Value = left;
        additionalProgress.Node.Active = added > 0;
        additionalProgress.Node.AnchorMin = new(left * (1 - added), 0);
        additionalProgress.Node.AnchorMax = new(left, 1);
    }

    public static readonly Template<SuperchargeRodElement> Strip = new(
        "gear/supercharged",
        ui =>
        {
            ui.Place(Centre(400, 56));
            var strip = ui.Panel(Fill, Skin.Label);
            strip.Icon(Left(40).High(40).Along(8), "energy");
            var bar = strip.Bar(Bottom(10).Inset(56, 0, 20, 0).Up(5), Skin.Blue);
            return new()
            {
                running = strip.Node,
                progressBar = bar,
                additionalProgress = bar.Box(Fill.Inset(0, 2, 0, 2), Skin.Gold.Body),
                dreamFishingChance = strip.Text(Fill.Inset(56, 0, 130, 12), Skin.Text.Small.Sized(26).ToLeft),
                timer = strip.Put(Countdowns.Text, Right(120).High(36).Along(-10).Up(6)),
            };
        }
    );
}
