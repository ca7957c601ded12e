using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>A voucher in the list for a place, with what stands against it there.</summary>
public sealed record LicenceVoucherWindowElementModel(LicenceVoucherModel LicenceVoucherModel) : IModel
{
    public LicenceVoucherModel.LockedReason LockedReason { get; } = LicenceVoucherModel.TemporaryLockedReason;
    public bool IsAvailable => LockedReason == LicenceVoucherModel.LockedReason.None;

    /// <summary>The player only looks at what there is.</summary>
    public bool IsLookup { get; init; }

    /// <summary>Why it cannot be used; none when it can.</summary>
    public string? ReasonId =>
        LockedReason switch
        {
            LicenceVoucherModel.LockedReason.Fishery => "perk_voucher_not_released_fishery",
            LicenceVoucherModel.LockedReason.Fish => "voucher_perk_tooltip_already_max_number_of_perks_fish_ID",
            LicenceVoucherModel.LockedReason.Rarity => "voucher_perk_tooltip_already_max_number_of_perks_rarity",
            LicenceVoucherModel.LockedReason.VoucherIsNotActive => "voucher_perk_tooltip_activationTime",
            _ => null,
        };
}

/// <param name="Read">Tells which there are now.</param>
public sealed record LicenceVouchersModel(Func<IReadOnlyList<LicenceVoucherWindowElementModel>> Read) : IModel
{
    /// <summary>Those that suit the place first.</summary>
    public IReadOnlyList<LicenceVoucherWindowElementModel> Vouchers => Read();

    /// <param name="isLookup">None of them can be used from here.</param>
    public static LicenceVouchersModel For(Game game, ExtendedGearPerkSlotModel slot, bool isLookup) =>
        new(() =>
            [
                .. game
                    .LicenceVouchersManager.GetVouchersForPerkSlot(slot)
                    .Select(each => each with { IsLookup = isLookup }),
            ]
        );
}

/// <summary>
/// The player picks a voucher for a place on a licence. Whoever has opened the window adds
/// <c>.RegisterForResult&lt;LicenceVoucherModel&gt;(Use)</c>.
/// </summary>
public sealed class LicenceVouchersState
    : BaseWindowState<
        LicenceVouchersState,
        LicenceVouchersController,
        LicenceVouchersWindow,
        LicenceVouchersModel,
        TarnhookContext
    >;

/// <inheritdoc cref="LicenceVouchersState"/>
public sealed class LicenceVouchersController
    : BaseMainController<LicenceVouchersWindow, LicenceVouchersModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent<LicenceVoucherModel>(View.VoucherUsed, Take);
        Dispatcher.RegisterEvent<LicenceVoucherModel>(
            View.VoucherClicked,
            voucher =>
                Context
                    .ChangeState<LicenceVoucherPopupState, LicenceVoucherViewModel>(
                        new(voucher) { IsLookup = Model.Vouchers.Any(each => each.IsLookup) }
                    )
                    .RegisterForResult<LicenceVoucherModel>(Take)
        );
        LifeTimeDispatcher.RegisterEvent(Context.Game.LicenceVouchersManager.VouchersUpdated, View.Show);
    }

    void Take(LicenceVoucherModel voucher)
    {
        // It may have run out while he looked at it.
        if (!Model.Vouchers.Any(each => each.IsAvailable && each.LicenceVoucherModel.Id == voucher.Id))
            return;
        Result = voucher;
        Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="LicenceVouchersState"/>
public sealed class LicenceVouchersWindow : TkMainView<LicenceVouchersModel>
{
    public required ViewContainer vouchers;
    public required PhraselText none;

    /// <summary>Says where they come from.</summary>
    public required HintBubbleElement tooltipButton;

    public OrderedDelegate<LicenceVoucherModel> VoucherUsed { get; } = new();
    public OrderedDelegate<LicenceVoucherModel> VoucherClicked { get; } = new();

    [Window(typeof(LicenceVouchersState), Size = WindowSize.POPUP)]
    public static readonly Template<LicenceVouchersWindow> Window = new(
        "gear/vouchers",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1080, 820), "licenceVouchers.title", face: Ground.Wood);
            return new()
            {
                closeButton = popup.Close,
                vouchers = popup.List(Fill.Inset(40, 140, 40, 40), Flow.Down(14)),
                tooltipButton = popup.Hint(Spot(1, 1, 52, 52).Inset(0, 42, 48, 0), "perk_voucher_inbox_desc"),
                none = popup.Nothing("licenceVouchers.none"),
            };
        }
    )
    {
        Open = Examples.Window<LicenceVouchersState, LicenceVouchersModel>(_ =>
            new(() =>
                [
                    new(VoucherExamples.Mine(LicenceVoucherModel.LockedReason.None)),
                    new(VoucherExamples.Mine(LicenceVoucherModel.LockedReason.Fish)),
                ]
            )
        ),
    };

    protected override void OnModelChanged(LicenceVouchersModel? oldModel, LicenceVouchersModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Show();
    }

    /// <summary>They come and run out while one looks at them.</summary>
    public void Show()
    {
        var all = Model.Vouchers;
        none.Node.Active = all.Count == 0;
        var groups = all.ToLookup(each => each.IsAvailable);
        vouchers.Setup(
            CompoundAdapter.Concatenate(
                Title("licenceVouchers.here", groups[true]),
                Rows(groups[true]),
                Title("licenceVouchers.elsewhere", groups[false]),
                Rows(groups[false])
            )
        );
    }

    static TkUniformListAdapter<string> Title(string key, IEnumerable<LicenceVoucherWindowElementModel> group) =>
        new(GearLayout.VouchersTitle, group.Any() ? [key] : []);

    TkUniformListAdapter<LicenceVoucherWindowElementModel> Rows(IEnumerable<LicenceVoucherWindowElementModel> group) =>
        new TkUniformListAdapter<LicenceVoucherWindowElementModel>(LicenceVoucherWindowElement.Row, group).WithAction(
            element =>
            {
                var row = (LicenceVoucherWindowElement)element;
                (row.Used, row.Clicked) = (VoucherUsed.Invoke, VoucherClicked.Invoke);
            }
        );
}

/// <summary>A voucher with what can be done with it.</summary>
public sealed class LicenceVoucherWindowElement : BaseElement<LicenceVoucherWindowElementModel>
{
    public required VoucherCard card;
    public required Label voucherNameText;
    public required PhraselText reason;
    public required TkButton cardButton;
    public required TkButton useButton;
    public required Node expiringIcon;

    public Action<LicenceVoucherModel>? Used { get; set; }
    public Action<LicenceVoucherModel>? Clicked { get; set; }

    public static readonly Template<LicenceVoucherWindowElement> Row = new(
        "gear/voucher-row",
        ui =>
        {
            ui.Place(Centre(980, 168));
            var tile = ui.Tile(Fill.Inset(0, 4, 0, 8), Skin.Sheet);
            var card = tile.Put(VoucherCard.Card, Left(132).High(140).Along(16));
            return new()
            {
                card = card,
                cardButton = tile,
                expiringIcon = card.Icon(Spot(1, 1, 44, 44).Inset(0, -8, -8, 0), "timer").Node,
                voucherNameText = tile.Text(
                    Top(60).Inset(180, 22, 270, 0),
                    Skin.Text.Heading.Sized(36).ToLeft.In(Skin.OnPaper)
                ),
                reason = tile.Phrase(Bottom(66).Inset(180, 0, 40, 0).Up(14), Skin.Text.Label.ToLeft.In(Skin.Pencil)),
                useButton = tile.Button(Right(220).High(88).Along(-24), Skin.Green, "licenceVouchers.use"),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(cardButton.OnClick, () => Clicked?.Invoke(Model.LicenceVoucherModel));
        Listen(useButton.OnClick, () => Used?.Invoke(Model.LicenceVoucherModel));
    }

    protected override void OnModelChanged(
        LicenceVoucherWindowElementModel? oldModel,
        LicenceVoucherWindowElementModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        var voucher = newModel.LicenceVoucherModel;
        card.Setup(voucher.ContentModel);
        voucherNameText.Text = voucher.ContentModel.Translation;
        reason.Node.Active = newModel.ReasonId is not null;
        reason.Setup(newModel.ReasonId ?? "");
        useButton.Node.Active = newModel is { IsAvailable: true, IsLookup: false };
        expiringIcon.Active = voucher is { NotificationEnabled: true, IsExpiring: true };
    }
}

/// <summary>The picture of a voucher: its rarity, its fish or water, and the weight that it is sure to bring.</summary>
public sealed class VoucherCard : BaseElement<LicenceVoucherContentModel>
{
    public required PanelFace ground;
    public required LoadableImage picture;
    public required Label weightText;
    public required Node questionMark;

    public static readonly Template<VoucherCard> Card = new(
        "gear/voucher-card",
        ui =>
        {
            ui.Place(Centre(132, 140));
            return new()
            {
                ground = ui.Panel(Fill, Skin.Well),
                picture = ui.Image(Fill.Inset(14, 12, 14, 36)),
                questionMark = ui.Icon(Centre(70, 70).Up(12), "help").Node,
                weightText = ui.Text(Bottom(38), Skin.Text.Small.Edged()),
            };
        }
    )
    {
        Example = card => card.Setup(VoucherExamples.Design()),
    };

    protected override void OnModelChanged(LicenceVoucherContentModel? oldModel, LicenceVoucherContentModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var tone = Vouchers.LookOf(newModel.Rarity).Tone;
        ground.Look = Skin.Well with { Top = tone.Body, Bottom = tone.Deep };
        // Without a fish or water of its own it is any perk: its own picture says so.
        var shown = newModel.Fish?.LargeIcon ?? newModel.Fishery?.SmallIcon ?? newModel.Icon;
        picture.Node.Active = shown is { IsValid: true };
        if (shown is { IsValid: true })
            picture.Setup(shown.ToDefaultEntry());
        var weight = newModel.MinWeight ?? 0;
        weightText.Node.Active = weight > 0;
        weightText.Text = Phrasel.Values.PercentConverter.Convert((int)MathF.Round(weight));
        questionMark.Active = shown is not { IsValid: true } && weight <= 0;
    }
}

/// <summary>A voucher that the player has, or one that he could win.</summary>
public sealed class LicenceVoucherViewModel : IModel
{
    public LicenceVoucherViewModel(LicenceVoucherModel model) => (Model, ContentModel) = (model, model.ContentModel);

    public LicenceVoucherViewModel(LicenceVoucherContentModel content) => ContentModel = content;

    public LicenceVoucherModel? Model { get; }
    public bool HasModel => Model is not null;

    /// <inheritdoc cref="LicenceVoucherWindowElementModel.IsLookup"/>
    public bool IsLookup { get; init; }
    public LicenceVoucherContentModel ContentModel { get; }
}

/// <summary>All that a voucher is good for. One that suits can be used from here: it is the result then.</summary>
public sealed class LicenceVoucherPopupState
    : BaseWindowState<
        LicenceVoucherPopupState,
        LicenceVoucherMainController,
        LicenceVoucherPopupMainView,
        LicenceVoucherViewModel,
        TarnhookContext
    >;

/// <inheritdoc cref="LicenceVoucherPopupState"/>
public sealed class LicenceVoucherMainController
    : BaseMainController<LicenceVoucherPopupMainView, LicenceVoucherViewModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.useVoucherButton.OnClick,
            () =>
            {
                if (Model.Model is not { } voucher)
                    return;
                Result = voucher;
                Context.GoBackToPreviousState();
            }
        );
    }
}

/// <inheritdoc cref="LicenceVoucherPopupState"/>
public sealed class LicenceVoucherPopupMainView : TkMainView<LicenceVoucherViewModel>
{
    public required Label titleText;
    public required VoucherCard voucherElement;
    public required Label fisheryNameText;
    public required Label fishNameText;
    public required Label rarityText;
    public required Label rangeText;
    public required Label durationText;
    public required TimerTextCanvas timerText;
    public required TkButton useVoucherButton;

    [Window(typeof(LicenceVoucherPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<LicenceVoucherPopupMainView> Window = new(
        "gear/voucher",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(960, 700), face: Ground.Wood);
            popup.Panel(Fill.Inset(44, 136, 44, 70), Skin.Sheet);
            var card = popup.Put(VoucherCard.Card, Spot(0, 1, 132, 140).Inset(136, 226, 0, 0));
            card.Node.Scale = new(1.7f, 1.7f, 1);
            Label Line(int place, string key)
            {
                var line = popup.Child(Top(66).Inset(370, 158 + 76 * place, 70, 0), "Line");
                GearLayout.Rule(line, 66);
                line.Phrase(Fill.Inset(22, 0, 300, 0), Skin.Text.Label.ToLeft.In(Skin.Pencil), key);
                return line.Text(Fill.Inset(150, 0, 22, 0), Skin.Text.Value.Sized(32).ToRight.In(Skin.OnPaper));
            }
            return new()
            {
                closeButton = popup.Close,
                titleText = popup.Title,
                voucherElement = card,
                fisheryNameText = Line(0, "licenceVouchers.water"),
                fishNameText = Line(1, "licenceVouchers.fish"),
                rarityText = Line(2, "licenceVouchers.rarity"),
                rangeText = Line(3, "licenceVouchers.weight"),
                durationText = popup.Text(Spot(0, 0, 300, 44).Inset(70, 0, 0, 96), Skin.Text.Label.In(Skin.Pencil)),
                timerText = popup.Put(GearLayout.Countdown, Spot(0, 0, 300, 44).Inset(70, 0, 0, 96)),
                useVoucherButton = popup.FootButton(Skin.Green, "licenceVouchers.use"),
            };
        }
    )
    {
        Open = Examples.Window<LicenceVoucherPopupState, LicenceVoucherViewModel>(_ =>
            new(VoucherExamples.Mine(LicenceVoucherModel.LockedReason.None))
        ),
    };

    protected override void OnModelChanged(LicenceVoucherViewModel? oldModel, LicenceVoucherViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var voucher = newModel.ContentModel;
        titleText.Text = voucher.Translation;
        voucherElement.Setup(voucher);
        fisheryNameText.Text = Phrasel.GetPhrasel(voucher.Fishery?.TranslationId ?? "perk_voucher_fishery_any");
        fishNameText.Text = Phrasel.GetPhrasel(voucher.Fish?.TranslationId ?? "perk_voucher_fish_random_desc");
        rarityText.Text = Phrasel.GetPhrasel(
            voucher.GetRarityState() is var rarity and not "RANDOM" ? $"rarity.{rarity}" : "perk_voucher_random"
        );
        rangeText.Text =
            voucher.MinWeight > 0
                ? Phrasel.Values.PercentConverter.Convert((int)MathF.Round(voucher.MinWeight.Value))
                : Phrasel.GetPhrasel("perk_voucher_random");
        useVoucherButton.Node.Active =
            newModel is { IsLookup: false, Model.TemporaryLockedReason: LicenceVoucherModel.LockedReason.None };
        var end = newModel.Model is { } mine ? (mine.IsActive ? mine.SecondsToExpire : mine.SecondsToActivation) : null;
        timerText.Node.Active = end is not null;
        durationText.Node.Active = !newModel.HasModel;
        var keeps = voucher.Duration.AsText();
        durationText.Text = $"{Phrasel.GetPhrasel("voucher_supercharge_expires_in")} {keeps}";
        if (end is not null)
            timerText.CountTo(end, isEnd: newModel.Model!.IsActive);
    }
}

static class VoucherTimes
{
    extension(TimerTextCanvas timer)
    {
        /// <param name="isEnd">Until then it is good; otherwise from then on.</param>
        public void CountTo(TimeModel time, bool isEnd)
        {
            timer.prefix.normal = new()
            {
                phraselId = isEnd ? "voucher_supercharge_expires_in" : "events.beginsIn",
                appendixSpaces = 1,
            };
            timer.Setup(time);
        }
    }
}

/// <summary>For pictures.</summary>
static class VoucherExamples
{
    public static LicenceVoucherContentModel Design() =>
        new(
            new()
            {
                id = "example",
                translationId = "license_voucher",
                rarity = Protocol.RarityEnumProto.EPIC,
                alteredEffects = new(),
                icon = new() { bundleName = "rewards", assetName = "licence-voucher" },
            }
        );

    public static LicenceVoucherModel Mine(LicenceVoucherModel.LockedReason reason) =>
        new(Design(), new() { secondsToExpire = 100_000 }, []) { TemporaryLockedReason = reason };
}
