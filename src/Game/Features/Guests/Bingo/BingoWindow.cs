using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Net;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>A bingo: draws mark the fields of a card, full lines pay, and the whole card most of all.</summary>
public sealed class BingoWindowState
    : BaseWindowState<BingoWindowState, BingoMainViewController, BingoMainView, BingoModel, TarnhookContext>
{
    public override void OnNativeBackButtonClicked() => Controller.ClaimAndClose();
}

/// <summary>Chooses among the bingos.</summary>
public sealed class BingoSelectionController : BasePickerController<BingoModel>
{
    protected override PickerElementModel Describe(BingoModel bingo, UpdatableModel<BingoModel> selected) =>
        new(
            new TabButtonModel<BingoModel>(bingo, selected, Phrasel.GetPhrasel(bingo.NamePhraselId)),
            bingo.Icon.ToDefaultEntry(),
            new(bingo.End.TimeToEnd)
        );

    protected override string TextOf(BingoModel bingo) =>
        Phrasel.GetPhrasel("bingo.card.short", bingo.CurrentCardModel.CardNumber, bingo.MaxCardNumber);

    /// <summary>Its own card lies there already.</summary>
    protected override string SelectedTextOf(BingoModel bingo) => "";
}

/// <inheritdoc cref="BingoWindowState"/>
public sealed class BingoMainViewController : BaseController<BingoMainView, BingoModel, TarnhookContext>
{
    readonly CurrencyPanelController currencyPanelController = new();
    readonly WonRewardsController rewardPanelController = new();
    readonly BingoSelectionController selectionController = new();
    IReadOnlyList<BingoModel> choice = [];
    bool isDrawing;
    bool isClosing;

    BingoCardModel Card => Model.CurrentCardModel;
    BingoManager Manager => Context.Game.BingoManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        ShowSelection();
        SetupChild(
            currencyPanelController,
            View.currencyPanel,
            new CurrencyPanelModel(
                [.. Currencies.Select(Context.Game.PlayerManager.Player.Resources.GetOrCreateResource)],
                ClaimAndClose
            )
        );
        SetupChild(
            rewardPanelController,
            View.rewardPanel,
            new WonRewardsModel(() => MainThread.Forget(rewardPanelController.Claim()))
        );
    }

    /// <summary>Whatever draws take, and pearls, which buy all of it.</summary>
    IEnumerable<string> Currencies =>
        new[] { Card.SingleDrawPrice, Card.MultiDrawPrice, Card.JokerSingleDrawPrice }
            .OfType<SinglePriceContentModel>()
            .Select(price => price.ResourceType.Id)
            .Append(ResourceTypes.HARD_CURRENCY)
            .Distinct();

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Manager.Model, FollowBingos);
    }

    /// <summary>Another one may have come or gone. When it is this one, nobody is kept here.</summary>
    void FollowBingos()
    {
        var left = Manager.Model.AvailableModels;
        if (isDrawing)
            return;
        if (!left.Contains(Model))
            GoTo(left.FirstOrDefault());
        else if (!left.SequenceEqual(choice))
            ShowSelection();
    }

    void ShowSelection()
    {
        choice = Manager.Model.AvailableModels;
        View.selection.Node.Active = choice.Count > 1;
        View.timer.Node.Active = choice.Count <= 1;
        if (choice.Count <= 1)
            return;
        var selected = new UpdatableModel<BingoModel>(Model);
        SetupChild(selectionController, View.selection, new PickerModel<BingoModel>(choice, selected));
        ModelObserver.Observe(
            selected,
            bingo =>
            {
                if (bingo != Model)
                    GoTo(bingo);
            }
        );
    }

    /// <summary>With what has been won.</summary>
    void GoTo(BingoModel? next)
    {
        if (isDrawing || isClosing)
            return;
        isClosing = true;
        MainThread.Forget(Close(next));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.singleDrawButton.button.OnClick, () => Draw(Card.SingleDrawPrice!));
        Dispatcher.RegisterEvent(
            View.multiDrawButton.button.OnClick,
            () => Draw(Card.MultiDrawPrice!, BingoDrawType.Multi)
        );
        View.helpButton.Node.Active = HelpFor(Model) is not null;
        Dispatcher.RegisterEvent(View.helpButton.OnClick, Explain);
        Dispatcher.RegisterEvent(View.jokerBallView.jokerButtonView.button.OnClick, AskForJoker);
        Dispatcher.RegisterEvent(
            View.main.reward.RewardClicked,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
        Dispatcher.RegisterEvent(
            View.infoButton.OnClick,
            () =>
            {
                if (Card.Odds is { } odds)
                    Context.ChangeState<OddsWindowState, OddsModel>(odds);
            }
        );
    }

    /// <summary>None where the design has nothing to say.</summary>
    static FeatureTutorialWindowContentModel? HelpFor(BingoModel bingo) =>
        bingo.TooltipPhraselId is { Length: > 0 } id ? LiveContent.GetFeatureTutorialWindowContentModel(id) : null;

    void Explain()
    {
        if (HelpFor(Model) is { } help)
            Context.ChangeState<FeatureTutorialWindowState, FeatureTutorialWindowContentModel>(help);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Sound.PlaySoundEffect(SoundName.BINGO_OPEN_WINDOW);
    }

    void AskForJoker()
    {
        var price = Card.JokerSingleDrawPrice!;
        if (
            !Context.Game.ShopManager.HasResources(price)
            || Prefs.Text(BingoJokerElement.PLAYER_PREFS_KEY) == BingoJokerElement.ACTIVE_STATE
        )
            Draw(price, isJoker: true);
        else
            Context.Game.PopupsManager.OpenPopup(
                BasePopupModel.CreateBingoJokerPopupModel(() => Draw(price, isJoker: true))
            );
    }

    void Draw(SinglePriceContentModel price, BingoDrawType type = BingoDrawType.Single, bool isJoker = false)
    {
        if (!isDrawing && !isClosing)
            Context.Game.ShopManager.CheckResources(
                new(price),
                _ => MainThread.Forget(Play(type, isJoker)),
                ShopEnterModel.FromBingo()
            );
    }

    async Task Play(BingoDrawType type, bool isJoker)
    {
        if (isDrawing)
            return;
        isDrawing = true;
        View.BlockInput(true);
        View.character.Feel(Mood.Plays, 1.2f);
        try
        {
            await Show(Ask(type, isJoker), GetCancellationTokenOnRelease());
        }
        catch (OperationCanceledException)
        {
            // The window has closed: what was won comes by itself.
        }
        catch (UnansweredException)
        {
            View.character.Feel(Mood.Sorry, 2.5f);
            Context.Game.ToastManager.ShowTextToast("bingo.failed");
        }
        finally
        {
            isDrawing = false;
            Manager.FinishDraw();
            if (Status != Status.Destroyed)
                View.BlockInput(false);
        }
    }

    async Task<BingoDraw> Ask(BingoDrawType type, bool isJoker)
    {
        var drawn = await Manager.Draw(Model, type, isJoker);
        rewardPanelController.Expect([drawn.FieldsReward, drawn.LinesReward, drawn.MainReward]);
        return drawn;
    }

    /// <summary>The fields, then the lines that they fill, then the whole card.</summary>
    async Task Show(Task<BingoDraw> asked, CancellationToken token)
    {
        await View.card.Search(asked, token);
        var draw = await asked;
        foreach (var field in draw.Fields)
        {
            await View.card.Mark(field, token);
            View.ShowProgress();
        }
        await Collect(draw.FieldsReward, draw.Fields.Select(field => View.card.ViewOf(field).reward), token);
        foreach (var line in draw.Lines)
            await View.card.FinishLine(line, token);
        await Collect(draw.LinesReward, draw.Lines.Select(line => View.card.ViewOf(line).reward), token);
        if (draw.MainReward is not { } main)
            return;
        await View.card.Finish(token);
        await Collect(main, [View.main.reward], token);
    }

    async Task Collect(ClaimableRewardModel? reward, IEnumerable<BaseRewardElement> from, CancellationToken token)
    {
        if (reward is null)
            return;
        View.character.Feel(Mood.Cheers, 1.4f);
        // Who has left has taken it along.
        token.ThrowIfCancellationRequested();
        rewardPanelController.Add(reward);
        var flight = View.rewardMover.Run([.. from], token);
        rewardPanelController.NotifyRewardsAdded();
        await flight;
    }

    public void ClaimAndClose()
    {
        if (isDrawing || isClosing)
            return;
        isClosing = true;
        MainThread.Forget(Close(null));
    }

    /// <param name="next">Another bingo to go to; none for back.</param>
    async Task Close(BingoModel? next)
    {
        try
        {
            await rewardPanelController.Claim();
        }
        finally
        {
            isClosing = false;
            if (next is null)
                Context.GoBackToPreviousState();
            else if (await IsBackOnTop())
                Manager.OpenBingoWindow(next.Id);
        }
    }
}

/// <inheritdoc cref="BingoWindowState"/>
public sealed class BingoMainView : BaseView<BingoModel>
{
    const float Side = 410;

    public required CurrencyPanelView currencyPanel;
    public required WonRewardsView rewardPanel;
    public required RewardMover rewardMover;
    public required BingoCardView card;
    public required SurePanel main;
    public required Label cardText;
    public required PriceButtonElement singleDrawButton;
    public required PriceButtonElement multiDrawButton;
    public required Label multiDrawText;
    public required BingoJokerBallView jokerBallView;
    public required TkButton infoButton;
    public required TkButton helpButton;
    public required PhraselText title;
    public required TimerTextCanvas timer;
    public required GuestFigure character;
    public required CanvasGroup[] blockable;
    public required PickerView selection;
    public required GroundFace water;

    protected override void OnModelChanged(BingoModel? oldModel, BingoModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        water.Show(newModel.Background);
        // Its close button stays.
        currencyPanel.currencies.Node.Active = LiveContent.BingoSettings.ShowCurrencyState;
        title.Setup(newModel.NamePhraselId);
        character.Setup(newModel.Icon);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Refresh);
    }

    /// <summary>Also when the next card lies there.</summary>
    void Refresh()
    {
        var shown = Model.CurrentCardModel;
        timer.Timestamp = Model.End.Timestamp;
        cardText.Text = Phrasel.GetPhrasel("bingo.card", shown.CardNumber, Model.MaxCardNumber);
        infoButton.Node.Active = shown.Content is not null;
        card.Show(shown);
        if (shown.MainReward?.FirstPackElement is { } whole)
        {
            main.reward.Setup(ModelHandlers.PackModelHandlerInstance.Convert(whole));
            main.title.Text = Phrasel.GetPhrasel(main.reward.Model.TranslationId ?? "");
        }
        ShowProgress();
        Price(singleDrawButton, shown.SingleDrawPrice);
        Price(multiDrawButton, shown.IsMultiDrawUnlocked ? shown.MultiDrawPrice : null);
        multiDrawText.Text = Phrasel.GetPhrasel("bingo.drawMany", shown.MultiDrawPrice?.Redraws ?? 0);
        jokerBallView.Node.Active = shown.JokerSingleDrawPrice is not null;
        jokerBallView.Setup(shown);
    }

    /// <param name="price">None for what cannot be done.</param>
    static void Price(PriceButtonElement button, SinglePriceContentModel? price)
    {
        button.Node.Active = price is not null;
        if (price is not null)
            button.Setup(PriceButtonModel.GetPriceButton(new PriceElementUpdatableModel(price), null));
    }

    public void ShowProgress()
    {
        var shown = Model.CurrentCardModel;
        main.Tell(shown.Marked, shown.MatrixFields.Count);
        main.left.Text = Phrasel.GetPhrasel("bingo.left", shown.MatrixFields.Count - shown.Marked);
    }

    public void BlockInput(bool block)
    {
        foreach (var group in blockable)
            group.Interactable = !block;
    }

    [Window(typeof(BingoWindowState))]
    public static readonly Template<BingoMainView> Window = new(
        "guests/bingo",
        ui =>
        {
            var frame = ui.GuestWindow();
            var room = frame.Room;
            var keeper = room.Guest(Spot(0, 0, 554, 802).Along(30).Up(8));
            var board = room.Panel(Centre(780, 912).Along(96).Up(8), Skin.Sheet);
            board.Phrase(
                Top(36).Inset(40, 98, 200, 0),
                Skin.Text.Label.ToLeft.In(Skin.OnPaper with { A = .8f }),
                "bingo.lines"
            );
            var left = room.Group(Left(Side));
            var right = room.Child(Right(Side), "Right");
            var sure = right.Child(Top(290), "Main").SurePanel("bingo.main");
            sure.all.Node.Active = false;
            var won = right.Put(WonRewardsView.Panel, Top(290).Up(-300));
            var buttons = right.Group(Bottom(320));
            var draw = WheelOfFortuneLayout.Play(buttons, Bottom(120), Skin.Green, "bingo.draw", 52);
            draw.button.AsMain();
            var many = WheelOfFortuneLayout.Play(buttons, Bottom(86).Up(134), Skin.Green, "", 36);
            var joker = buttons.Put(BingoJokerBallView.Element, Bottom(86).Up(232));
            var selection = left.Put(PickerView.Element, Top(84));
            // What folds out lies over it.
            selection.Node.SiblingIndex = int.MaxValue;
            // A long name ends before the arrow.
            selection.selected.tabButton.text!.Node.Place(Fill.Inset(88, 4, 62, 34));
            return new()
            {
                selection = selection,
                water = frame.Ground,
                currencyPanel = frame.Money,
                rewardPanel = won,
                rewardMover = ui.Add(
                    new RewardMover
                    {
                        targetRewards = won,
                        above = frame.Above,
                        money = frame.Money.Node,
                    }
                ),
                card = board.Node.Add(new BingoCardView { grid = board.Child(Fill, "Grid") }),
                cardText = board.Text(Spot(0, 1, 600, 84).Inset(40, 18, 0, 0), Skin.Text.Title.ToLeft.In(Skin.OnPaper)),
                main = sure,
                singleDrawButton = draw,
                multiDrawButton = many,
                multiDrawText = many.Below<Label>()!,
                jokerBallView = joker,
                infoButton = left.RoundButton(Spot(0, 0, 76, 76).Inset(0, 0, 0, 26), "info", "guests.odds"),
                helpButton = left.RoundButton(Spot(0, 0, 76, 76).Inset(96, 0, 0, 26), "help"),
                title = frame.Title.Node.Get<PhraselText>() ?? frame.Title.Node.Add(new PhraselText()),
                timer = left.Put(Countdowns.Edged, Spot(0, 1, 300, 40).Inset(96, 4, 0, 0)),
                character = keeper,
                blockable = [left, buttons],
            };
        }
    )
    {
        Open = GuestVisit.Example(game => game.BingoManager.Visit),
    };
}
