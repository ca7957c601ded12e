/*
 * Shows the bonuses drawn for the arena rod, lets the player take one or pay for another draw, and
 * lists in a popup those that can be drawn. The controller and views share one ArenaRodModel. A
 * press on a card goes through the view to the model's options, and their change comes back to
 * mark the card. The options must be in the model before the window opens, because the cards are
 * laid out from them during setup. A redraw locks the deck, replaces the cards, rolls them and
 * then unlocks it.
 */
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Arena;

/// <summary>Bonuses on the deck: the player takes one, or has others drawn, a few or many.</summary>
public sealed class ArenaRodDrawBonusState
    : BaseWindowState<
        ArenaRodDrawBonusState,
        ArenaRodDrawBonusController,
        ArenaRodDrawBonusView,
        ArenaRodModel,
        ArenaContext
    >,
        IArenaRodState;

/// <inheritdoc cref="ArenaRodDrawBonusState"/>
public sealed class ArenaRodDrawBonusController
    : BaseMainController<ArenaRodDrawBonusView, ArenaRodModel, ArenaContext>,
        IHasCurrencies
{
    readonly PriceController redrawPrice = new();
    readonly PriceController multiRedrawPrice = new();

    ArenaManager Arena => Context.Game.ArenaManager;

    /// <summary>
    /// The model leaves MultiRedrawPrice as it was when the gear comes without that option, so the
    /// price is counted here only while HasMultiRedrawOption is true.
    /// </summary>
    public IEnumerable<ResourceModel> Currencies =>
        Model.HasMultiRedrawOption
            ? Arena.WalletFor(Model.RedrawPrice, Model.MultiRedrawPrice)
            : Arena.WalletFor(Model.RedrawPrice);

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(redrawPrice, View.redrawPriceView, Model.RedrawPrice);
        SetupChild(multiRedrawPrice, View.multiRedrawPriceView, Model.MultiRedrawPrice);
        // Zero hides the button for many. MultiRedrawBonusAmount can't serve for that by itself,
        // since it keeps its last number when the option goes away.
        View.ShowAmounts(ArenaRodModel.FewOptions, Model.HasMultiRedrawOption ? Model.MultiRedrawBonusAmount : 0);
        View.Show(Model.DrawBonusOptions.Bonuses, Model.PossibleBonusesForDraw.Count);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        // This follows a pick and also a redraw: new options clear Selected and notify, so the
        // mark and the confirm button are cleared as well.
        ModelObserver.Observe(Model.DrawBonusOptions, () => View.Select(Model.DrawBonusOptions.Selected));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        // The pick goes to the model first, and the view marks the card through the observer
        // above. Selected is thus the one source for both the mark and what Take sends.
        Dispatcher.RegisterEvent(View.OnSelectBonus, Model.DrawBonusOptions.Select);
        Dispatcher.RegisterEvent(View.confirmButton.OnClick, Take);
        Dispatcher.RegisterEvent(View.redrawButton.OnClick, () => Redraw(Model.RedrawPrice, isMultispin: false));
        Dispatcher.RegisterEvent(
            View.multiRedrawButton.OnClick,
            () => Redraw(Model.MultiRedrawPrice, isMultispin: true)
        );
        Dispatcher.RegisterEvent(
            View.infoButton.OnClick,
            () => Context.ChangeState<ArenaRodBonusInfoState, ArenaRodModel>(Model)
        );
    }

    async Task Take()
    {
        if (Model.DrawBonusOptions.Selected is not { } chosen)
            return;
        // The window is left after the answer has come. If the call throws, the player stays here
        // with the choice still in the model.
        await Arena.SelectRodBonus(chosen.Id);
        Context.GoBackToPreviousState();
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Arena.LeaveRodWhenOver();
    }

    /// <summary>Nothing can be drawn or taken until the last card lies still.</summary>
    async Task Redraw(PriceModel price, bool isMultispin)
    {
        if (!Arena.CheckPrice(price))
            return;
        // The lock comes before the request, so that a second press can't pay again while the
        // first is under way.
        View.IsResting = true;
        try
        {
            await Arena.RedrawRodBonuses(isMultispin);
            // This has to come before Roll, which turns the cards in the shown list. The new cards
            // arrive locked, because Show ends in FitDeck while IsResting is still true. A redraw
            // reply changes just the options, so the count of possible bonuses is still that of
            // the first draw.
            View.Show(Model.DrawBonusOptions.Bonuses, Model.PossibleBonusesForDraw.Count);
            Sound.PlaySoundEffect(SoundName.SWOOSH_1);
            await View.Roll(Model.PossibleBonusesForDraw);
        }
        finally
        {
            // The finally also unlocks the deck when the request or the roll fails. Where Live is
            // null after the wait, the assignment is skipped.
            View.Live?.IsResting = false;
        }
    }
}

/// <inheritdoc cref="ArenaRodDrawBonusState"/>
public sealed class ArenaRodDrawBonusView : TkMainView<ArenaRodModel>
{
    /// <summary>A few cards lie there larger.</summary>
    const float Large = 1.5f;

    /// <summary>From one card to the next.</summary>
    const float Wide = 400,
        High = 372;

    public required GroundFace background;
    public required Node cards;

    /// <summary>Moves them where there are more than the deck has room for.</summary>
    public required ScrollArea deck;
    public required TkButton confirmButton;
    public required TkButton redrawButton;
    public required PriceView redrawPriceView;
    public required Label redrawAmount;
    public required TkButton multiRedrawButton;
    public required PriceView multiRedrawPriceView;
    public required Label multiRedrawAmount;
    public required TkButton infoButton;

    /// <summary>
    /// In the order of the bonuses, so the index of a card is also the place handed to its
    /// animation.
    /// </summary>
    readonly List<ArenaRodBonusCardView> shown = [];
    /// <summary>
    /// Kept from the last Show, because FitDeck needs it again when the lock ends and has no
    /// bonuses at hand then.
    /// </summary>
    bool hasOthers;

    /// <summary>While cards roll nothing here can be pressed.</summary>
    public bool IsResting
    {
        get;
        set
        {
            field = value;
            FitDeck();
        }
    }

    /// <summary>
    /// It belongs to the window and not to a card, so one registration lasts although Show destroys
    /// the cards and makes others.
    /// </summary>
    public OrderedDelegate<ArenaRodBonusModel> OnSelectBonus { get; } = new();

    protected override void OnModelChanged(ArenaRodModel? oldModel, ArenaRodModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        background.Show(Content.LiveContent.ArenaGlobalSettings.DashboardBackground);
    }

    /// <param name="many">None where that is not offered.</param>
    public void ShowAmounts(int few, int many)
    {
        redrawAmount.Text = $"×{few}";
        multiRedrawAmount.Text = $"×{many}";
        multiRedrawButton.Node.Active = many > 0;
    }

    /// <param name="all">That can be drawn. Where they lie there already, nobody pays for others.</param>
    public void Show(IReadOnlyList<ArenaRodBonusModel> bonuses, int all)
    {
        // Three shown of three possible leaves nothing to redraw; three of twenty does. Just the
        // counts are compared.
        hasOthers = bonuses.Count != all;
        foreach (var old in shown)
            old.Node.Destroy();
        shown.Clear();
        // A deck that was scrolled goes back to its beginning, which is at the other end when the
        // layout is mirrored.
        deck.MoveTo(new(Node.IsMirrored ? 1 : 0, 0), 0);
        cards.Scale = bonuses.Count <= ArenaRodModel.FewOptions ? new(Large, Large, 1) : new(1, 1, 1);
        // Up to three cards lie in one row. More are split over two, with the odd one in the
        // first: seven give inRow 4 and rows (7 + 3) / 4 = 2. With no cards inRow is 0, so rows
        // skips the division, and the loop below, which divides by inRow too, does not run.
        int inRow = bonuses.Count <= ArenaRodModel.FewOptions ? bonuses.Count : (bonuses.Count + 1) / 2,
            rows = inRow == 0 ? 0 : (bonuses.Count + inRow - 1) / inRow;
        foreach (var (index, bonus) in bonuses.Index())
        {
            var card = ArenaRodBonusCardView.Element.Make(cards);
            // Positions are counted from the middle. Three cards get x of -400, 0 and 400 with y
            // 0. Of seven, index 5 is second in the second row: x is (1 - 1.5) * 400 = -200 and y
            // is (0.5 - 1) * 372 = -186. A shorter second row begins under the first card and is
            // not centred by itself.
            card.Node.AnchoredPosition = new(
                (index % inRow - (inRow - 1) / 2f) * Wide,
                ((rows - 1) / 2f - index / inRow) * High
            );
            card.Setup(bonus);
            card.SelectButtonClicked.Add(OnSelectBonus.Invoke);
            shown.Add(card);
        }
        // The cards' scale counts, so it must be set before this: three large ones need 3 * 400 *
        // 1.5 = 1800, seven small ones 4 * 400 = 1600. The content is at least as wide as the
        // viewport, which keeps a few cards in its middle.
        deck.Content.SetSize(Math.Max(deck.Viewport.Size.X, inRow * Wide * cards.Scale.X), null);
        FitDeck();
        Select(null);
    }

    /// <summary>
    /// Works out the state afresh from IsResting and hasOthers, so it can be called after either
    /// changes. It must also run after cards are added, or they would miss a lock that is in force.
    /// </summary>
    void FitDeck()
    {
        deck.On = !IsResting;
        redrawButton.Interactable = multiRedrawButton.Interactable = !IsResting && hasOthers;
        foreach (var card in shown)
            card.selectButton.Interactable = !IsResting;
    }

    /// <summary>
    /// Null unmarks all cards and turns the confirm button off. A redraw makes new models, so a
    /// bonus from the earlier draw matches none of the new cards.
    /// </summary>
    public void Select(ArenaRodBonusModel? chosen)
    {
        foreach (var card in shown)
            card.Select(chosen is not null && card.Model == chosen);
        confirmButton.Interactable = chosen is not null;
    }

    /// <summary>
    /// Done when the last card has finished, which is what holds the lock in Redraw until then.
    /// </summary>
    public Task Roll(IReadOnlyList<ArenaRodBonusModel> others) =>
        Task.WhenAll(shown.Select((card, place) => card.PlayRotationAnimation(others, place)));

    [Window(typeof(ArenaRodDrawBonusState))]
    public static readonly Template<ArenaRodDrawBonusView> Window = new(
        "arena/draw",
        ui =>
        {
            var frame = ui.FullWindow("arena.bonus.choose", Ground.Deck);
            frame.Ground.Line = .2f;
            var deck = frame.Room.Scroll(Fill.Inset(-36, -40, -36, 0), horizontal: true);
            frame.Stage.Phrase(
                Top(60).Inset(700, 0, 330, 0).Up(-36),
                Skin.Text.Value.Sized(42).In(Skin.Sun).Edged(),
                "arena.bonus.hint"
            );
            var foot = frame.Room.Child(Bottom(110), "Foot");
            var few = foot.Button(Spot(0, .5f, 530, 92), Skin.Green, "");
            var many = foot.Button(Spot(0, .5f, 530, 92).Along(550), Skin.Green, "");
            var fewPrice = few.Put(Prices.OnButton, Fill.Inset(16, 0, 16, 0));
            var manyPrice = many.Put(Prices.OnButton, Fill.Inset(16, 0, 16, 0));
            return new()
            {
                closeButton = frame.Close,
                background = frame.Ground,
                deck = deck,
                cards = deck.Content.Child(Centre(0, 0).Up(42), "Cards"),
                confirmButton = foot.Button(Spot(1, .5f, 440, 104), Skin.Gold, "arena.bonus.take").AsMain(),
                redrawButton = few,
                redrawAmount = Prices.Word(fewPrice, fewPrice.amountText.Style),
                redrawPriceView = fewPrice.For("arena.bonus.again"),
                multiRedrawButton = many,
                multiRedrawAmount = Prices.Word(manyPrice, manyPrice.amountText.Style),
                multiRedrawPriceView = manyPrice.For("arena.bonus.again"),
                infoButton = frame.Stage.RoundButton(Spot(0, 1, 60, 60).Inset(620, 36, 0, 0), "info"),
            };
        }
    )
    {
        Open = ArenaExamples.Draw,
    };
}

/// <summary>All that can be drawn, by what it is good for.</summary>
public sealed class ArenaRodBonusInfoState
    : BaseWindowState<
        ArenaRodBonusInfoState,
        ArenaRodBonusInfoController,
        ArenaRodBonusInfoView,
        ArenaRodModel,
        ArenaContext
    >,
        IArenaRodState;

/// <inheritdoc cref="ArenaRodBonusInfoState"/>
public sealed class ArenaRodBonusInfoController
    : BaseMainController<ArenaRodBonusInfoView, ArenaRodModel, ArenaContext>;

/// <inheritdoc cref="ArenaRodBonusInfoState"/>
public sealed class ArenaRodBonusInfoView : TkMainView<ArenaRodModel>
{
    /// <summary>Of one kind.</summary>
    const int Most = 18;

    /// <summary>Than where one is chosen: three of each kind are seen at once.</summary>
    const float Smaller = .7f;

    /// <summary>One for each kind.</summary>
    public required IReadOnlyList<ViewContainer> columns;

    protected override void OnModelChanged(ArenaRodModel? oldModel, ArenaRodModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // The place of a column is cast to BonusType, so their order must follow the numbers of
        // that enum: 0 damage, 1 critical, 2 time. Cards here are for reading, hence the select
        // button is switched off.
        foreach (var (type, column) in columns.Index())
            column.Setup(
                new TkUniformListAdapter<ArenaRodBonusModel>(
                    ArenaRodBonusCardView.Element,
                    newModel.PossibleBonusesForDraw.Where(bonus => bonus.BonusType == (BonusType)type).Take(Most)
                ).WithAction(card => ((ArenaRodBonusCardView)card).selectButton.On = false)
            );
    }

    [Window(typeof(ArenaRodBonusInfoState), Size = WindowSize.POPUP)]
    public static readonly Template<ArenaRodBonusInfoView> Window = new(
        "arena/bonuses",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1060, 940), "arena.bonus.all", closesOutside: true);
            var cards = popup.Child(Centre(1220, 1160).Up(-24), "Cards");
            // At 0.7 the 1220 by 1160 area takes 854 by 812 and fits the popup of 1060 by 940. The
            // three columns fill its width: the last begins at 830 and is 390 wide.
            cards.Scale = new(Smaller, Smaller, 1);
            return new()
            {
                closeButton = popup.Close,
                columns =
                [
                    .. Enumerable
                        .Range(0, 3)
                        .Select(column =>
                            (ViewContainer)cards.List(Left(390).Along(column * 415), Flow.Down(24, new(0, 16, 0, 16)))
                        ),
                ],
            };
        }
    )
    {
        Open = ArenaExamples.Bonuses,
    };
}
