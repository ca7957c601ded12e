using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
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
    public override void OnNativeBackButtonClicked() => Controller.Close();
}

/// <inheritdoc cref="ExtendedGearWindowConfirmPopupState"/>
public sealed class ExtendedGearWindowConfirmPopupController
    : BaseController<ExtendedGearWindowConfirmPopup, ExtendedGearPerkSlotModel, GearContext>
{
    ExtendedGearPerkSlotModel? place;
    bool hadPerk;

    /// <summary>What lies there to choose from, the best first.</summary>
    List<ShuffledPerkModel> drawn = [];

    /// <summary>A choice of several, or what a voucher has brought: nothing may sweep that away unasked.</summary>
    bool isDear;

    ExtendedGearManager Gears => Context.Game.ExtendedGearManager;

    /// <summary>A draw is under way, or its answer.</summary>
    bool isRolling;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        Gears.VerifyPerks(Model);
        Begin();
        ShowDraws();
    }

    /// <summary>The first perk of a place is in it as soon as it is drawn: that must not be seen before it comes to rest.</summary>
    void Begin()
    {
        hadPerk = Model.PerkModel.HasPerk;
        ShowOld(Model, hadPerk ? Model.PerkModel : new());
        place = null;
    }

    /// <summary>An empty place says whose it is: there may be a perk in another one already.</summary>
    void ShowOld(ExtendedGearPerkSlotModel at, BasePerkModel perk) =>
        View.ShowOld(perk, GearWindowPerkBaseModel.Of(at, Context.Game)?.Lender ?? "");

    /// <summary>Any open place can take it, once there is a choice at all.</summary>
    void ShowPlaces()
    {
        List<ExtendedGearPerkSlotModel> open = hadPerk ? Model.ExtendedGear.UnlockedPerkSlots : [];
        View.ShowPlaces(open.Count > 1 ? open : [], place ?? Model);
    }

    void Aim(ExtendedGearPerkSlotModel at)
    {
        place = at;
        ShowOld(at, at.PerkModel);
        View.Compare(at.PerkModel);
        ShowPlaces();
    }

    void ShowDraws() =>
        View.ShowDraws(
            Model.ExtendedGear.ContentItem.PerksShuffle.Shuffles.OrderBy(each => each.Amount),
            each => ExtendedGearManager.IsFree(Model, each),
            // Those that can't be used here are to be seen, too: behind the button stands why.
            LicenceVouchersManager.TakesVouchers(Model)
                ? Context.Game.LicenceVouchersManager.GetVouchersForPerkSlot(Model)
                : []
        );

    /// <summary>All that the player has; the one that he picks is drawn with.</summary>
    void OpenVouchers()
    {
        if (!isRolling)
            Context
                .ChangeState<LicenceVouchersState, LicenceVouchersModel>(
                    LicenceVouchersModel.For(Context.Game, Model, isLookup: false)
                )
                .RegisterForResult<LicenceVoucherModel>(voucher => MainThread.Forget(Draw(voucher)));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CloseButtonClicked, Close);
        Dispatcher.RegisterEvent(View.Shuffle, Draw);
        Dispatcher.RegisterEvent(View.LicenceVouchersButtonClicked, OpenVouchers);
        LifeTimeDispatcher.RegisterEvent(Context.Game.LicenceVouchersManager.VouchersUpdated, ShowDraws);
        Dispatcher.RegisterEvent<ShuffledPerkModel>(View.PerkSelected, perk => MainThread.Forget(Choose(perk)));
        Dispatcher.RegisterEvent(View.PlaceChosen, Aim);
        Dispatcher.RegisterEvent<ShuffledPerkModel, ExtendedGearPerkSlotModel>(
            View.DroppedAt,
            (perk, at) =>
            {
                Aim(at);
                MainThread.Forget(Choose(perk));
            }
        );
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

    Task Draw(ExtendedGearShuffleContentModel way) =>
        Draw(way.Amount > 1, onPaid => Gears.ShufflePerk(Model, way, onPaid));

    Task Draw(LicenceVoucherModel voucher) => Draw(true, onPaid => Gears.ShufflePerk(Model, voucher, onPaid));

    async Task Draw(bool bringsDear, Func<Action, Task<List<ShuffledPerkModel>>> draw)
    {
        if (isRolling)
            return;
        Lock(true);
        var perks = await draw(() =>
        {
            if (Status == Status.Destroyed)
                return;
            // Who can't pay keeps what is on the table.
            Begin();
            View.StartRolling();
        });
        if (perks.Count > 0)
            isDear = bringsDear;
        Show(perks);
    }

    async Task DrawBest()
    {
        if (isRolling)
            return;
        Lock(true);
        View.StartRolling();
        List<ShuffledPerkModel> best = [];
        try
        {
            best = await Gears.DebugShuffleMaxPerks(Model);
        }
        finally
        {
            // Without an answer the lottery stops, too.
            Show(best);
        }
    }

    void Lock(bool isLocked)
    {
        isRolling = isLocked;
        if (Status != Status.Destroyed)
            View.Lock(isLocked);
    }

    void Show(List<ShuffledPerkModel> perks) => MainThread.Forget(Roll(perks));

    async Task Roll(List<ShuffledPerkModel> perks)
    {
        if (Status == Status.Destroyed)
            return;
        bool isRefused = perks.Count == 0 && View.lottery.IsRolling;
        await View.lottery.StopAnimation();
        if (Status == Status.Destroyed)
            return;
        if (perks.Count > 0)
        {
            drawn = perks;
            // The dearest one turns last.
            await View.ShowDrawn([.. perks.AsEnumerable().Reverse()], hadPerk ? Model.PerkModel : null, isDear);
            if (Status == Status.Destroyed)
                return;
            ShowPlaces();
            ShowDraws();
        }
        else if (isRefused)
        {
            // Those of the last draw are still to be had.
            if (drawn.Count > 0)
                View.Uncover(drawn.Count, hadPerk);
            Context.Game.PopupsManager.OpenOkPopup("upgrade.failed.title", "perks.failed");
        }
        Lock(false);
    }

    /// <summary>Nobody leaves while it rolls, nor gives up by mistake what he has paid for.</summary>
    public void Close()
    {
        if (isRolling)
            return;
        if (isDear && (drawn.Count > 1 || (drawn.Count > 0 && hadPerk)))
            Context.Game.PopupsManager.OpenLossPopup(
                "perks.leave",
                hadPerk ? "perks.leave.old" : "perks.leave.best",
                Context.GoBackToPreviousState
            );
        else
            Context.GoBackToPreviousState();
    }

    /// <summary>Whoever just goes keeps what he has; an empty place gets the best one, as it is paid for.</summary>
    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        if (drawn.Count > 0 && !Context.Game.GameStateMachine.IsReleased)
            MainThread.Forget(Gears.ConfirmPerk(Model, Model.PerkModel.HasPerk ? null : drawn[0], Model));
    }

    async Task Choose(ShuffledPerkModel? perk)
    {
        if (isRolling)
            return;
        Lock(true);
        var waiting = drawn;
        drawn = [];
        try
        {
            await Gears.ConfirmPerk(Model, perk, place ?? Model);
        }
        catch
        {
            drawn = waiting;
            throw;
        }
        finally
        {
            Lock(false);
        }
        Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="ExtendedGearWindowConfirmPopupState"/>
public sealed class ExtendedGearWindowConfirmPopup : TkMainView<ExtendedGearPerkSlotModel>
{
    public required PerkSlotElement oldPerk;
    public required Label oldTitle;
    public required ExtendedGearPerkLotteryElement lottery;
    public required ViewContainer shuffleButtons;

    /// <summary>What was drawn, face up.</summary>
    public required ViewContainer multiplePerkPanel;

    /// <summary>Where else it could go.</summary>
    public required ViewContainer places;
    public required Node placesTitle;
    public required TkButton oldPerkButton;
    public required PhraselText heading;

    /// <summary>The player's money, where the design wants it beside the prices.</summary>
    public required Node purse;

    /// <summary>For developers: the best perks, and vouchers by chance or by their id.</summary>
    public required Node debugElementsContainer;
    public required TkButton debugShuffleMaxPerksButton;
    public required TkButton debugAddRandomVoucherButton;
    public required TkButton debugAddVoucherButton;
    public required TextField debugAddVoucherInputField;

    /// <summary>"roll" while all lie face down.</summary>
    [States("roll", "choose")]
    public required TarnhookStateSwitch perkToConfirmStateSwitch;

    const string VoucherOfDesign = "voucher.perk";

    public OrderedDelegate<ExtendedGearShuffleContentModel> Shuffle { get; } = new();
    public OrderedDelegate LicenceVouchersButtonClicked { get; } = new();
    public OrderedDelegate<ShuffledPerkModel> PerkSelected { get; } = new();
    public OrderedDelegate<ExtendedGearPerkSlotModel> PlaceChosen { get; } = new();
    public OrderedDelegate<ShuffledPerkModel, ExtendedGearPerkSlotModel> DroppedAt { get; } = new();
    public OrderedDelegate Cancel { get; } = new();
    public OrderedDelegate DebugShuffleMaxPerksClicked { get; } = new();
    public OrderedDelegate DebugAddRandomVoucherClicked { get; } = new();
    public OrderedDelegate<string> DebugAddVoucherClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(oldPerkButton.OnClick, Cancel.Invoke);
        Listen(debugShuffleMaxPerksButton.OnClick, DebugShuffleMaxPerksClicked.Invoke);
        Listen(debugAddRandomVoucherButton.OnClick, DebugAddRandomVoucherClicked.Invoke);
        Listen(debugAddVoucherButton.OnClick, () => DebugAddVoucherClicked.Invoke(debugAddVoucherInputField.Text));
    }

    protected override void OnModelChanged(ExtendedGearPerkSlotModel? oldModel, ExtendedGearPerkSlotModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        perkToConfirmStateSwitch.ChangeState("roll");
        heading.Setup("perks.faceDown");
        oldPerkButton.Node.Active = false;
        shuffleButtons.Node.Active = true;
        ShowPlaces([], newModel);
        debugElementsContainer.Active = Config.DebugButtonsShown;
        purse.Active =
            LiveContent.Settings.TopBarVisibility
                is TopBarHideEnumProto.SHOW_ALL_TOP_BARS
                    or TopBarHideEnumProto.SHOW_LICENSES_TOP_BAR;
    }

    public void ShowOld(BasePerkModel perk, string lender)
    {
        oldPerk.Setup(perk);
        oldTitle.Text = perk.HasPerk || lender.Length == 0 ? Phrasel.GetPhrasel("perks.now") : lender;
    }

    public void ShowDraws(
        IEnumerable<ExtendedGearShuffleContentModel> ways,
        Func<ExtendedGearShuffleContentModel, bool> isFree,
        IReadOnlyList<LicenceVoucherWindowElementModel> vouchers
    )
    {
        List<PerkShufflePanel.SetupModel> offers =
        [
            .. ways.Select(way => new PerkShufflePanel.SetupModel(way, isFree(way))),
        ];
        Fit(shuffleButtons, offers.Count * PerkShufflePanel.Width + vouchers.Take(1).Count() * PerkVoucherPanel.Width);
        shuffleButtons.Setup(
            CompoundAdapter.Concatenate([
                new TkUniformListAdapter<PerkShufflePanel.SetupModel>(PerkShufflePanel.Button, offers).WithAction(
                    button => ((PerkShufflePanel)button).shuffle = Shuffle.Invoke
                ),
                new TkUniformListAdapter<PerkVoucherPanel.SetupModel>(
                    PerkVoucherPanel.Button,
                    vouchers
                        .Take(1)
                        .Select(best => new PerkVoucherPanel.SetupModel(
                            best.LicenceVoucherModel,
                            vouchers.Count(each => each.IsAvailable)
                        ))
                ).WithAction(button => ((PerkVoucherPanel)button).clicked = LicenceVouchersButtonClicked.Invoke),
            ])
        );
    }

    /// <summary>More than have room side by side get smaller.</summary>
    static void Fit(ViewContainer row, float width) => row.Node.Scale = new(Math.Min(1, row.Node.Size.X / width));

    public void StartRolling()
    {
        perkToConfirmStateSwitch.ChangeState("roll");
        oldPerkButton.Node.Active = false;
        lottery.StartAnimation();
    }

    IEnumerable<ShuffledExtendedGearPerkSlotElement> Cards =>
        multiplePerkPanel
            .CreatedElements.Select(each => each.Element.Get<ShuffledExtendedGearPerkSlotElement>())
            .OfType<ShuffledExtendedGearPerkSlotElement>();

    public void Uncover(int perks, bool canKeepOld)
    {
        perkToConfirmStateSwitch.ChangeState("choose");
        heading.Setup(perks > 1 ? "perks.choose" : "perks.next");
        oldPerkButton.Node.Active = canKeepOld;
    }

    /// <summary>They are turned one after another; ends with the last one.</summary>
    /// <param name="old">None where there is nothing to keep.</param>
    /// <param name="isDear">One is to be taken before the next draw, unless the design wants it otherwise.</param>
    public async Task ShowDrawn(IReadOnlyList<ShuffledPerkModel> perks, BasePerkModel? old, bool isDear)
    {
        Uncover(perks.Count, old is not null);
        shuffleButtons.Node.Active = !isDear || LiveContent.Settings.MultipleDrawButtonInChooseBonusPopupEnabled;
        Fit(multiplePerkPanel, perks.Count * ExtendedGearPerkLotteryElement.Apart);
        multiplePerkPanel.Setup(
            new TkUniformListAdapter<ShuffledPerkModel>(ShuffledExtendedGearPerkSlotElement.Card, perks).WithAction(
                row =>
                {
                    var card = (ShuffledExtendedGearPerkSlotElement)row;
                    card.Clicked = PerkSelected.Invoke;
                    // Until all are turned none is taken.
                    card.button.Interactable = false;
                    card.drag.perkSlots = places;
                    card.drag.onElementChosen = at => DroppedAt.Invoke(card.Model, at);
                    card.slotElement.CompareWith(old ?? new());
                }
            )
        );
        foreach (var (i, card) in Cards.ToList().Index())
            MainThread.Forget(card.Turn(.15f + i * ShuffledExtendedGearPerkSlotElement.TurnSeconds));
        await Frames.Seconds(.15f + (perks.Count + .5f) * ShuffledExtendedGearPerkSlotElement.TurnSeconds);
    }

    public void Compare(BasePerkModel old)
    {
        foreach (var card in Cards)
            card.slotElement.CompareWith(old);
    }

    public void ShowPlaces(IReadOnlyList<ExtendedGearPerkSlotModel> open, ExtendedGearPerkSlotModel chosen)
    {
        placesTitle.Active = open.Count > 0;
        foreach (var card in Cards)
            card.drag.IsLocked = open.Count == 0;
        places.Setup(
            new TkUniformListAdapter<ExtendedGearPerkSlotModel>(GearWindowPerkSlotElement.Place, open).WithAction(row =>
            {
                var place = (GearWindowPerkSlotElement)row;
                place.Clicked = PlaceChosen.Invoke;
                place.SetHighlight(place.Model == chosen);
            })
        );
    }

    public void Lock(bool isLocked)
    {
        oldPerkButton.Interactable = closeButton!.Interactable = !isLocked;
        shuffleButtons.Node.Get<CanvasGroup>()!.Interactable = !isLocked;
        foreach (var card in Cards)
            card.button.Interactable = !isLocked;
    }

    [Window(typeof(ExtendedGearWindowConfirmPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<ExtendedGearWindowConfirmPopup> Window = new(
        "perks/draw",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1700, 936), "perks.draw", face: Ground.Wood);
            const float Aside = -600;
            var title = Skin.Text.Value.Sized(38).Edged();
            var heading = popup.Phrase(Top(48).Wide(900).Up(-112).Along(240), title, "perks.faceDown");
            var card = Top(486).Up(-170);
            var old = popup.Put(PerkSlotElement.Card, card.Wide(344).Along(Aside));
            var stitches = popup.Box(card.Wide(4).Along(Aside + 222), Colour.Hex("#E8B98850"));
            stitches.CatchesPointer = false;
            var backs = popup.Child(card.Wide(1100).Along(240), "Backs");
            var choice = popup.Child(card.Wide(1100).Along(240), "Choice");
            choice.Add(new HorizontalGroup { Spacing = 22, Align = new(.5f, .5f) });
            var where = popup.Child(Bottom(140).Wide(380).Up(40).Along(Aside), "Places");
            var places = where.List(Bottom(104), Flow.Right(10, new(4, 4, 4, 4)).InMiddle());
            var draws = popup.Child(Bottom(112).Wide(1120).Up(34).Along(240), "Draws");
            draws.Add(new HorizontalGroup { Spacing = 22, Align = new(.5f, .5f) });
            draws.Add(new CanvasGroup());
            var keep = popup.Button(Top(84).Wide(300).Up(-618).Along(Aside), Skin.Blue, "perks.keep");
            var purse = popup.Child(Spot(1, 1, 800, 56).Inset(0, -64, 110, 0), "Purse");
            purse.Money(Fill);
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
                oldPerk = old,
                oldTitle = popup.Text(Top(48).Wide(360).Up(-112).Along(Aside), title),
                heading = heading,
                purse = purse,
                lottery = ExtendedGearPerkLotteryElement.Build(backs),
                shuffleButtons = draws.Add(new LayoutGroupViewContainer()),
                multiplePerkPanel = choice.Add(new LayoutGroupViewContainer()),
                places = places,
                placesTitle = where.Phrase(Top(36), Skin.Text.Value.Sized(28).Edged(), "perks.where").Node,
                oldPerkButton = keep,
                debugElementsContainer = debug,
                debugShuffleMaxPerksButton = Debug(0, "Best"),
                debugAddRandomVoucherButton = Debug(1, "Any voucher"),
                debugAddVoucherInputField = typed.Add(new TextField { Text = VoucherOfDesign }),
                debugAddVoucherButton = Debug(4, "Add"),
                perkToConfirmStateSwitch = ui.Switch("roll", "choose").Show(backs, "roll").Show(choice, "choose"),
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
