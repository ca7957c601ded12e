using Tarnhook.Localization;
using Tarnhook.Net;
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

/// <param name="Variant">What a rod of one level gives; none for vouchers.</param>
public sealed record SuperchargeOption(ResourceRodSuperchargeVariantContentModel? Variant);

/// <summary>A rod to charge, and what there is to charge it with.</summary>
public sealed class SuperchargeWindowModel(RodModel rod, IEnumerable<RodModel> rods) : UpdatableModel
{
    public RodModel RodToSupercharge => rod;

    /// <summary>Those that can be used up.</summary>
    public IReadOnlyList<RodModel> Resources { get; } =
        AvailableRodsModel.SortRods(
            rods.Where(other => other != rod && GearManager.CanRodBeUsedAsSuperchargeResource(other))
        );

    /// <summary>By the level of the rod that is used up.</summary>
    public IReadOnlyList<ResourceRodSuperchargeVariantContentModel> Variants { get; } =
    [
        .. Content
            .LiveContent.RodSuperchargeSettings.Variants.Where(each => each.SuperchargedRodLevel == rod.Level)
            .OrderBy(each => each.ResourceRodLevel),
    ];

    public UpdatableModel<SuperchargeOption?> CurrentTab { get; } = new(null);
    public UpdatableModel<RodModel?> SelectedRod { get; } = new(null);
    public UpdatableModel<SuperchargeVoucherContentModel?> SelectedVoucher { get; } = new(null);

    /// <summary>What the choice would give; none as long as nothing is chosen.</summary>
    public RodSuperchargeVariantContentModel? Offer =>
        SelectedVoucher.Value?.SuperchargeVariant ?? CurrentTab.Value?.Variant?.Variant;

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

    IEnumerable<SuperchargeVoucherContentModel> Vouchers =>
        Context.Game.GearManager.Vouchers.Where(voucher => voucher.CanBeUsedOn(Model.RodToSupercharge));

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
        List<SuperchargeOption> options = [.. Model.Variants.Select(variant => new SuperchargeOption(variant))];
        if (Content.LiveContent.SuperchargeVoucherSettings.Enabled && Vouchers.Any())
            options.Add(new(null));
        Model.CurrentTab.SetDataWithoutNotify(
            options.FindLast(option => Fuel(option).Any())
                ?? options.FindLast(option => option.Variant is null)
                ?? options.FirstOrDefault()
        );
        View.tabsContainer.Setup(
            new TkUniformListAdapter<TabButtonModel>(
                TabButtons.Tab,
                options.Select(option => new TabButtonModel<SuperchargeOption?>(
                    option,
                    Model.CurrentTab,
                    option.Variant is { } variant
                        ? Phrasel.GetPhrasel("supercharge.rod", variant.ResourceRodLevel)
                        : Phrasel.GetPhrasel("supercharge.vouchers")
                ))
            )
        );
    }

    IEnumerable<RodModel> Fuel(SuperchargeOption? option) =>
        Model.Resources.Where(rod => rod.Level == option?.Variant?.ResourceRodLevel);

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
        View.ShowVouchers(
            Model,
            Model.CurrentTab.Value is { Variant: null } ? [.. Vouchers.OrderBy(voucher => voucher.Id)] : null
        );
        View.ShowOffer(Model);
    }

    void OnSelectedRodChanged()
    {
        Model.SelectedRod.Value = available.SelectedRod;
        View.ShowOffer(Model);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ConfirmButtonClicked, () => MainThread.Forget(Charge()));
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
                await Context.Game.GearManager.SuperchargeRodByVoucherAsync(Model.RodToSupercharge, voucher);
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
        catch (UnansweredException)
        {
            Context.Game.PopupsManager.OpenOkPopup("rodUpgrade.failed.title", "rodUpgrade.failed.text");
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
    public required Label chanceText;
    public required Label durationText;
    public required TkButton confirmButton;
    public required Node empty;
    public required Particles sparks;

    public OrderedDelegate ConfirmButtonClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(confirmButton.OnClick, ConfirmButtonClicked.Invoke);
    }

    protected override void OnModelChanged(SuperchargeWindowModel? oldModel, SuperchargeWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        rodCard.Setup(newModel.RodToSupercharge);
        superchargeRodElement.Setup(newModel.RodToSupercharge);
    }

    /// <param name="vouchers">None where rods are shown.</param>
    public void ShowVouchers(SuperchargeWindowModel model, IReadOnlyList<SuperchargeVoucherContentModel>? vouchers)
    {
        rodScrollView.Node.Active = vouchers is null;
        vouchersContainer.Above<ScrollArea>()!.Node.Active = vouchers is not null;
        if (vouchers is not null)
            vouchersContainer.Setup(
                new TkUniformListAdapter<SuperchargeVoucherRowModel>(
                    SuperchargeVoucherRow.Row,
                    vouchers
                        .GroupBy(voucher => voucher)
                        .Select(same => new SuperchargeVoucherRowModel(same.Key, same.Count(), model.SelectedVoucher))
                ).WithAction(row => ((SuperchargeVoucherRow)row).Clicked = () => ShowOffer(model))
            );
    }

    public void ShowOffer(SuperchargeWindowModel model)
    {
        var offer = model.Offer;
        chanceText.Text = Phrasel.GetPhrasel(
            "rods_dream_fishing_percentage_value",
            $"{(offer?.DreamFishingChanceBonus ?? 0) * 100:0.#}"
        );
        durationText.Text = Timer.RemainingTimeToString(offer?.SuperchargeTime ?? 0, false);
        confirmButton.Interactable = model.IsReady;
        empty.Active =
            model.CurrentTab.Value?.Variant is { ResourceRodLevel: var level }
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
            var room = Fill.Inset(480, 166, 40, 150);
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
                tabsContainer = popup.Put(TabButtons.Row, Top(76).Inset(480, 76, 40, 0)),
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
                chanceText = gain.Text(Left(300).High(60).Along(92).Up(40), Skin.Text.Value.Sized(32).ToLeft),
                durationText = gain.Text(Left(300).High(60).Along(92).Up(-40), Skin.Text.Value.Sized(32).ToLeft),
                confirmButton = popup.Button(
                    Bottom(92).Inset(700, 0, 260, 0).Up(34),
                    Skin.Green,
                    "supercharge.go",
                    "energy"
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
    SuperchargeVoucherContentModel Voucher,
    int Amount,
    UpdatableModel<SuperchargeVoucherContentModel?> Selected
) : IModel;

/// <summary>A voucher to choose.</summary>
public sealed class SuperchargeVoucherRow : BaseElement<SuperchargeVoucherRowModel>
{
    public required LoadableImage icon;
    public required Label nameText;
    public required Label effectText;
    public required TkButton button;

    [States("on", "off")]
    public required TarnhookStateSwitch isSelectedStateSwitch;

    public Action? Clicked { get; set; }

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
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model.Selected,
            selected => isSelectedStateSwitch.ChangeState(TarnhookStateSwitch.Get(selected == Model.Voucher))
        );
    }

    protected override void OnModelChanged(SuperchargeVoucherRowModel? oldModel, SuperchargeVoucherRowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var strength = newModel.Voucher.SuperchargeVariant;
        icon.Setup(newModel.Voucher.SmallIcon.ToDefaultEntry());
        nameText.Text =
            Phrasel.GetPhrasel(newModel.Voucher.TranslationId) + (newModel.Amount > 1 ? $" ×{newModel.Amount}" : "");
        effectText.Text =
            $"{Phrasel.GetPhrasel("rods_dream_fishing_percentage_value", $"{strength.DreamFishingChanceBonus * 100:0.#}")} · {Timer.RemainingTimeToString(strength.SuperchargeTime, false)}";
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
                nameText = tile.Text(Top(52).Inset(140, 14, 20, 0), Skin.Text.Value.Sized(34).ToLeft),
                effectText = tile.Text(Bottom(44).Inset(140, 0, 20, 0).Up(14), Skin.Text.Label.Sized(28).ToLeft),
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
    }

    public static readonly Template<SuperchargeRodElement> Strip = new(
        "gear/supercharged",
        ui =>
        {
            ui.Place(Centre(400, 56));
            var strip = ui.Panel(Fill, Skin.Label);
            strip.Icon(Left(40).High(40).Along(8), "energy");
            return new()
            {
                running = strip.Node,
                dreamFishingChance = strip.Text(Fill.Inset(56, 0, 130, 0), Skin.Text.Small.Sized(26).ToLeft),
                timer = strip.Put(Countdowns.Text, Right(120).High(40).Along(-10)),
            };
        }
    );
}
