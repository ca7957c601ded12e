using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>Draws another perk for a place, and asks which one is to stay.</summary>
public sealed class ExtendedGearWindowConfirmPopupState
    : BaseWindowState<
        ExtendedGearWindowConfirmPopupState,
        ExtendedGearWindowConfirmPopupController,
        ExtendedGearWindowConfirmPopup,
        ExtendedGearPerkSlotModel,
        GearContext
    >,
        IPopup
{
    /// <summary>Nobody leaves while it rolls.</summary>
    public override void OnNativeBackButtonClicked()
    {
        if (!Controller.IsRolling)
            base.OnNativeBackButtonClicked();
    }
}

/// <inheritdoc cref="ExtendedGearWindowConfirmPopupState"/>
public sealed class ExtendedGearWindowConfirmPopupController
    : BaseMainController<ExtendedGearWindowConfirmPopup, ExtendedGearPerkSlotModel, GearContext>
{
    const int RANDOM_MODEL_COUNT = 30;

    ShuffledPerkModel? drawn;
    ExtendedGearPerkSlotModel? place;
    bool hadPerk;

    ExtendedGearManager Gears => Context.Game.ExtendedGearManager;

    /// <summary>A draw is under way, or its answer.</summary>
    public bool IsRolling { get; private set; }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        Gears.VerifyPerks(Model);
        var upgrade = Model.ContentItem.Upgrade;
        View.lottery.Setup([
            .. Enumerable
                .Range(0, RANDOM_MODEL_COUNT)
                .Select(_ => upgrade.RandomPerk)
                .OfType<ExtendedGearPerkContentModel>()
                .Select(BasePerkModel.Random),
        ]);
        Begin();
        ShowDraws();
    }

    /// <summary>The first perk of a place is in it as soon as it is drawn: that must not be seen before it comes to rest.</summary>
    void Begin()
    {
        hadPerk = Model.PerkModel.HasPerk;
        View.ShowOld(hadPerk ? Model.PerkModel : new());
        place = null;
    }

    /// <summary>Any open place can take it, once there is a choice at all.</summary>
    void ShowPlaces()
    {
        List<ExtendedGearPerkSlotModel> open = hadPerk ? Model.ExtendedGear.UnlockedPerkSlots : [];
        View.ShowPlaces(open.Count > 1 ? open : [], place ?? Model);
    }

    void Aim(ExtendedGearPerkSlotModel at)
    {
        place = at;
        View.ShowOld(at.PerkModel);
        ShowPlaces();
    }

    void ShowDraws() =>
        View.ShowDraws(
            Model.ExtendedGear.ContentItem.PerksShuffle.Shuffles.OrderBy(each => each.Amount),
            each => ExtendedGearManager.IsFree(Model, each),
            [
                .. Context
                    .Game.LicenceVouchersManager.GetVouchersForPerkSlot(Model)
                    .Where(each => each.IsAvailable)
                    .Select(each => each.LicenceVoucherModel),
            ]
        );

    /// <summary>All that the player has; the one that he picks is drawn with.</summary>
    void OpenVouchers()
    {
        if (!IsRolling)
            Context
                .ChangeState<LicenceVouchersState, LicenceVouchersModel>(
                    LicenceVouchersModel.For(Context.Game, Model, isLookup: false)
                )
                .RegisterForResult<LicenceVoucherModel>(voucher => MainThread.Forget(Draw(voucher)));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Shuffle, Draw);
        Dispatcher.RegisterEvent(View.LicenceVouchersButtonClicked, OpenVouchers);
        Dispatcher.RegisterEvent(Context.Game.LicenceVouchersManager.VouchersUpdated, ShowDraws);
        Dispatcher.RegisterEvent(View.PerkSelected, Take);
        Dispatcher.RegisterEvent(View.PlaceChosen, Aim);
        Dispatcher.RegisterEvent(
            View.DroppedAt,
            at =>
            {
                Aim(at);
                MainThread.Forget(Choose(drawn));
            }
        );
        Dispatcher.RegisterEvent(View.Confirm, () => Choose(drawn));
        Dispatcher.RegisterEvent(View.Cancel, () => Choose(null));
        Dispatcher.RegisterEvent(View.DebugShuffleMaxPerksClicked, DrawBest);
        Dispatcher.RegisterEvent(
            View.DebugAddRandomVoucherClicked,
            Context.Game.LicenceVouchersManager.DebugAddRandomLicenceVoucher
        );
        Dispatcher.RegisterEvent<string>(
            View.DebugAddVoucherClicked,
            Context.Game.LicenceVouchersManager.DebugAddLicenceVoucher
        );
    }

    async Task Draw(ExtendedGearShuffleContentModel way)
    {
        if (IsRolling)
            return;
        Lock(true);
        Show(
            await Gears.ShufflePerk(
                Model,
                way,
                () =>
                {
                    // Who can't pay keeps what is on the table.
                    Begin();
                    View.lottery.StartAnimation();
                }
            )
        );
    }

    async Task Draw(LicenceVoucherModel voucher)
    {
        if (IsRolling)
            return;
        Lock(true);
        Begin();
        View.lottery.StartAnimation();
        Show(await Gears.ShufflePerk(Model, voucher));
    }

    async Task DrawBest()
    {
        if (IsRolling)
            return;
        Lock(true);
        View.lottery.StartAnimation();
        Show(await Gears.DebugShuffleMaxPerks(Model));
    }

    void Lock(bool isLocked)
    {
        IsRolling = isLocked;
        if (Status != Status.Destroyed)
            View.Lock(isLocked);
    }

    void Show(List<ShuffledPerkModel> perks) => MainThread.Forget(Roll(perks));

    async Task Roll(List<ShuffledPerkModel> perks)
    {
        if (Status == Status.Destroyed)
            return;
        if (perks is [var only])
        {
            await View.lottery.FinishAnimation(only);
            Take(only);
        }
        else
        {
            bool isRefused = perks.Count == 0 && View.lottery.IsRolling;
            await View.lottery.StopAnimation();
            if (Status == Status.Destroyed)
                return;
            if (perks.Count > 0)
                View.ShowChoice(perks);
            else if (isRefused)
            {
                // Else what has run past last would look like his.
                View.lottery.Rest(drawn);
                Context.Game.PopupsManager.OpenOkPopup("upgrade.failed.title", "perks.failed");
            }
        }
        Lock(false);
    }

    /// <summary>It lies in the window now, beside the old one.</summary>
    void Take(ShuffledPerkModel perk)
    {
        if (Status == Status.Destroyed)
            return;
        drawn = perk;
        View.lottery.SetupShuffledPerk(perk);
        View.ShowNew(hasOld: hadPerk);
        ShowPlaces();
        ShowDraws();
        Sound.PlaySmall("booster-card-reveal");
    }

    async Task Choose(ShuffledPerkModel? perk)
    {
        if (IsRolling)
            return;
        Lock(true);
        try
        {
            await Gears.ConfirmPerk(Model, perk, place ?? Model);
        }
        finally
        {
            Lock(false);
        }
        if (Status != Status.Destroyed)
            Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="ExtendedGearWindowConfirmPopupState"/>
public sealed class ExtendedGearWindowConfirmPopup : TkMainView<ExtendedGearPerkSlotModel>
{
    public required PerkSlotElement oldPerk;
    public required ExtendedGearPerkLotteryElement lottery;
    public required ViewContainer shuffleButtons;
    public required ViewContainer multiplePerkPanel;

    /// <summary>Where else it could go.</summary>
    public required ViewContainer places;
    public required Node placesTitle;
    public required GearWindowDraggableElement newPerk;
    public required TkButton newPerkButton;
    public required TkButton oldPerkButton;

    /// <summary>For developers: the best perks, and vouchers by chance or by their id.</summary>
    public required Node debugElementsContainer;
    public required TkButton debugShuffleMaxPerksButton;
    public required TkButton debugAddRandomVoucherButton;
    public required TkButton debugAddVoucherButton;
    public required TextField debugAddVoucherInputField;

    /// <summary>"roll" before the draw, "confirm" when a perk waits, "choose" among several.</summary>
    [States("roll", "confirm", "choose")]
    public required TarnhookStateSwitch perkToConfirmStateSwitch;

    const string VoucherOfDesign = "voucher.perk";

    public OrderedDelegate<ExtendedGearShuffleContentModel> Shuffle { get; } = new();
    public OrderedDelegate LicenceVouchersButtonClicked { get; } = new();
    public OrderedDelegate<ShuffledPerkModel> PerkSelected { get; } = new();
    public OrderedDelegate<ExtendedGearPerkSlotModel> PlaceChosen { get; } = new();
    public OrderedDelegate<ExtendedGearPerkSlotModel> DroppedAt { get; } = new();
    public OrderedDelegate Confirm { get; } = new();
    public OrderedDelegate Cancel { get; } = new();
    public OrderedDelegate DebugShuffleMaxPerksClicked { get; } = new();
    public OrderedDelegate DebugAddRandomVoucherClicked { get; } = new();
    public OrderedDelegate<string> DebugAddVoucherClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        newPerk.onElementChosen = DroppedAt.Invoke;
        Listen(newPerkButton.OnClick, Confirm.Invoke);
        Listen(oldPerkButton.OnClick, Cancel.Invoke);
        Listen(debugShuffleMaxPerksButton.OnClick, DebugShuffleMaxPerksClicked.Invoke);
        Listen(debugAddRandomVoucherButton.OnClick, DebugAddRandomVoucherClicked.Invoke);
        Listen(debugAddVoucherButton.OnClick, () => DebugAddVoucherClicked.Invoke(debugAddVoucherInputField.Text));
    }

    protected override void OnModelChanged(ExtendedGearPerkSlotModel? oldModel, ExtendedGearPerkSlotModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        perkToConfirmStateSwitch.ChangeState("roll");
        debugElementsContainer.Active = Config.DebugControlsEnabled;
    }

    public void ShowOld(BasePerkModel perk) => oldPerk.Setup(perk);

    public void ShowDraws(
        IEnumerable<ExtendedGearShuffleContentModel> ways,
        Func<ExtendedGearShuffleContentModel, bool> isFree,
        IReadOnlyList<LicenceVoucherModel> vouchers
    ) =>
        shuffleButtons.Setup(
            CompoundAdapter.Concatenate([
                new TkUniformListAdapter<PerkShufflePanel.SetupModel>(
                    PerkShufflePanel.Button,
                    ways.Select(way => new PerkShufflePanel.SetupModel(way, isFree(way)))
                ).WithAction(button => ((PerkShufflePanel)button).shuffle = Shuffle.Invoke),
                new TkUniformListAdapter<PerkVoucherPanel.SetupModel>(
                    PerkVoucherPanel.Button,
                    vouchers.Take(1).Select(voucher => new PerkVoucherPanel.SetupModel(voucher, vouchers.Count))
                ).WithAction(button => ((PerkVoucherPanel)button).clicked = LicenceVouchersButtonClicked.Invoke),
            ])
        );

    public void ShowNew(bool hasOld)
    {
        perkToConfirmStateSwitch.ChangeState("confirm");
        oldPerkButton.Node.Active = hasOld;
    }

    public void ShowPlaces(IReadOnlyList<ExtendedGearPerkSlotModel> open, ExtendedGearPerkSlotModel chosen)
    {
        placesTitle.Active = open.Count > 0;
        newPerk.IsLocked = open.Count == 0;
        places.Setup(
            new TkUniformListAdapter<ExtendedGearPerkSlotModel>(GearWindowPerkSlotElement.Place, open).WithAction(row =>
            {
                var place = (GearWindowPerkSlotElement)row;
                place.Clicked = PlaceChosen.Invoke;
                place.SetHighlight(place.Model == chosen);
            })
        );
    }

    public void ShowChoice(IReadOnlyList<ShuffledPerkModel> perks)
    {
        perkToConfirmStateSwitch.ChangeState("choose");
        multiplePerkPanel.Setup(
            new TkUniformListAdapter<ShuffledPerkModel>(ShuffledExtendedGearPerkSlotElement.Card, perks).WithAction(
                card => ((ShuffledExtendedGearPerkSlotElement)card).Clicked = PerkSelected.Invoke
            )
        );
    }

    public void Lock(bool isLocked)
    {
        newPerkButton.Interactable = oldPerkButton.Interactable = closeButton!.Interactable = !isLocked;
        shuffleButtons.Node.Get<CanvasGroup>()!.Interactable = !isLocked;
        if (isLocked)
            newPerk.IsLocked = true;
    }

    [Window(typeof(ExtendedGearWindowConfirmPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<ExtendedGearWindowConfirmPopup> Window = new(
        "perks/draw",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1240, 860), "perks.draw");
            var old = popup.Child(Spot(.5f, 1, 320, 470).Inset(0, 66, 0, 0).Along(-270), "Old");
            old.Phrase(Top(50), Skin.Text.Value, "perks.now");
            var rolled = popup.Child(Spot(.5f, 1, 320, 470).Inset(0, 66, 0, 0).Along(270), "New");
            rolled.Phrase(Top(50), Skin.Text.Value, "perks.next");
            var arrow = popup.Icon(Spot(.5f, 1, 90, 90).Up(-290), "right");
            var card = rolled.Panel(Fill.Inset(0, 56, 0, 0), Skin.Well);
            var view = card.Clip(Fill.Inset(6, 6, 6, 6));
            var where = popup.Child(Spot(.5f, 1, 150, 470).Inset(0, 66, 0, 0).Along(-525), "Places");
            var places = where.List(Fill.Inset(0, 56, 0, 0), Flow.Down(14, new(12, 8, 0, 8)));
            var choice = popup.Child(Fill.Inset(60, 66, 60, 200), "Choice");
            choice.Phrase(Top(50), Skin.Text.Value, "perks.choose");
            var cards = choice.Child(Fill.Inset(0, 56, 0, 0), "Cards");
            cards.Add(new HorizontalGroup { Spacing = 40, Align = new(.5f, .5f) });
            var draws = popup.Child(Bottom(150).Inset(40, 0, 40, 0).Up(34), "Draws");
            draws.Add(new HorizontalGroup { Spacing = 40, Align = new(.5f, .5f) });
            draws.Add(new CanvasGroup());
            var answer = popup.Child(Bottom(110).Inset(40, 0, 40, 0).Up(190), "Answer");
            var keep = answer.Button(Spot(.5f, .5f, 320, 88).Along(-270), Skin.Blue, "perks.keep");
            var take = answer.Button(Spot(.5f, .5f, 320, 88).Along(270), Skin.Gold, "perks.take");
            var debug = popup.Child(Bottom(52).Up(-64), "Debug");
            var typed = debug.Panel(Left(380).Along(424), Skin.Well).Child(Fill.Inset(16, 0, 16, 0), "Id");
            typed.Add(new HitBox());
            typed.Add(new Label { Style = Skin.Text.Value.Sized(26).ToLeft });
            // What developers read is in no other language, so it has no keys.
            TkButton Debug(int place, string text)
            {
                var button = debug.Button(Left(196).Along(16 + place * 204), Skin.Grey);
                button.Text(Fill.Inset(10, 0, 10, 4), Skin.Text.Button.Sized(26).Edged(Skin.Grey.Deep), text);
                return button;
            }
            return new()
            {
                closeButton = popup.Close,
                oldPerk = old.Put(PerkSlotElement.Card, Bottom(400).Wide(300).Up(6)),
                lottery = view.Node.Add(
                    new ExtendedGearPerkLotteryElement
                    {
                        strip = view.Child(Fill, "Strip"),
                        unknown = view.Text(Fill, Skin.Text.Hero.Sized(190), "?").Node,
                    }
                ),
                shuffleButtons = draws.Add(new LayoutGroupViewContainer()),
                multiplePerkPanel = cards.Add(new LayoutGroupViewContainer()),
                places = places,
                placesTitle = where.Phrase(Top(50), Skin.Text.Label, "perks.where").Node,
                newPerk = card.Node.Add(new GearWindowDraggableElement { perkSlots = places }),
                newPerkButton = take,
                oldPerkButton = keep,
                debugElementsContainer = debug,
                debugShuffleMaxPerksButton = Debug(0, "Best"),
                debugAddRandomVoucherButton = Debug(1, "Any voucher"),
                debugAddVoucherInputField = typed.Add(new TextField { Text = VoucherOfDesign }),
                debugAddVoucherButton = Debug(4, "Add"),
                perkToConfirmStateSwitch = ui.Switch("roll", "confirm", "choose")
                    .Show(old, "roll", "confirm")
                    .Show(rolled, "roll", "confirm")
                    .Show(arrow, "roll", "confirm")
                    .Show(answer, "confirm")
                    .Show(where, "confirm")
                    .Show(choice, "choose"),
            };
        }
    )
    {
        Open = Examples.In(game => MainThread.Forget(Draw(game))),
    };

    static async Task Draw(Game game)
    {
        var slot = game.FisheryManager.GetFishery("lake")!.ExtendedGearModel!.PerkSlots[0];
        await game.ExtendedGearManager.DrawAvailablePerks(slot);
        game.GameStateMachine.ChangeState<ExtendedGearWindowConfirmPopupState, ExtendedGearPerkSlotModel>(slot);
    }
}

/// <summary>One way to draw: how many perks to choose from, and what that costs.</summary>
public sealed class PerkShufflePanel : BaseElement<PerkShufflePanel.SetupModel>
{
    /// <param name="IsFree">The first perk of a place can be.</param>
    public sealed record SetupModel(ExtendedGearShuffleContentModel Shuffle, bool IsFree) : IModel;

    public required TkButton shuffleButton;
    public required GenericPriceElement price;
    public required Localization.PhraselText free;
    public required Label shuffleCount;

    public Action<ExtendedGearShuffleContentModel>? shuffle;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(shuffleButton.OnClick, () => shuffle?.Invoke(Model.Shuffle));
    }

    protected override void OnModelChanged(SetupModel? oldModel, SetupModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        free.Node.Active = newModel.IsFree;
        price.Node.Active = !newModel.IsFree;
        if (!newModel.IsFree)
            price.Setup(new(newModel.Shuffle.ShufflePrice.DefaultPrice));
        shuffleCount.Text = Localization.Phrasel.GetPhrasel(
            newModel.Shuffle.Amount == 1 ? "perks.draw.one" : "perks.draw.some",
            newModel.Shuffle.Amount
        );
    }

    public static readonly Template<PerkShufflePanel> Button = new(
        "perks/draw-button",
        ui =>
        {
            ui.Place(Centre(380, 130));
            var button = ui.Button(Fill.Inset(0, 4, 0, 8), Skin.Green);
            return new()
            {
                shuffleButton = button,
                shuffleCount = button.Text(
                    Top(50).Inset(16, 8, 16, 0),
                    Skin.Text.Button.Sized(32).Edged(Skin.Green.Deep)
                ),
                price = button.Put(Prices.Tag, Bottom(56).Inset(14, 0, 14, 14)),
                free = button.Phrase(
                    Bottom(56).Inset(14, 0, 14, 14),
                    Skin.Text.Button.Edged(Skin.Green.Deep),
                    "perks.free"
                ),
            };
        }
    );
}

/// <summary>Leads to the vouchers that can be drawn with in place of a price.</summary>
public sealed class PerkVoucherPanel : BaseElement<PerkVoucherPanel.SetupModel>
{
    /// <param name="Voucher">The best.</param>
    /// <param name="Amount">Of all that fit here.</param>
    public sealed record SetupModel(LicenceVoucherModel Voucher, int Amount) : IModel;

    public required TkButton useButton;
    public required LoadableImage icon;
    public required Label nameText;
    public required Label amountText;

    public Action? clicked;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(useButton.OnClick, () => clicked?.Invoke());
    }

    protected override void OnModelChanged(SetupModel? oldModel, SetupModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Voucher.ContentModel.Icon.ToDefaultEntry());
        nameText.Text = Localization.Phrasel.GetPhrasel("perks.vouchers");
        amountText.Text = $"×{newModel.Amount}";
    }

    public static readonly Template<PerkVoucherPanel> Button = new(
        "perks/voucher-button",
        ui =>
        {
            ui.Place(Centre(330, 130));
            var button = ui.Button(Fill.Inset(0, 4, 0, 8), Skin.Blue);
            return new()
            {
                useButton = button,
                icon = button.Image(Left(92).High(92).Along(14).Up(4)),
                nameText = button.Text(Fill.Inset(112, 10, 16, 44), Skin.Text.Small.Sized(24) with { Wrap = true }),
                amountText = button.Text(Bottom(44).Inset(112, 0, 16, 0).Up(8), Skin.Text.Value.Sized(32)),
            };
        }
    );
}

/// <summary>A perk among several that were drawn.</summary>
public sealed class ShuffledExtendedGearPerkSlotElement : BaseElement<ShuffledPerkModel>
{
    public required PerkSlotElement slotElement;
    public required TkButton button;

    public Action<ShuffledPerkModel>? Clicked { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked?.Invoke(Model));
    }

    protected override void OnModelChanged(ShuffledPerkModel? oldModel, ShuffledPerkModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        slotElement.Setup(newModel);
    }

    public static readonly Template<ShuffledExtendedGearPerkSlotElement> Card = new(
        "perks/drawn",
        ui =>
        {
            ui.Place(Centre(300, 400));
            var card = ui.Put(PerkSlotElement.Card, Fill);
            return new() { slotElement = card, button = ui.Button(Fill, Colour.White with { A = 0 }) };
        }
    );
}
