using Tarnhook.Assets;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Net;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>A round of bonanza: its cards, the ladder, and what comes next.</summary>
public sealed class BonanzaRoundWindowState
    : BaseWindowState<
        BonanzaRoundWindowState,
        BonanzaRoundController,
        BonanzaRoundWindow,
        BonanzaRoundModel,
        TarnhookContext
    >,
        IMainscreen
{
    public override void OnNativeBackButtonClicked() => Controller.Leave();
}

/// <inheritdoc cref="BonanzaRoundWindowState"/>
public sealed class BonanzaRoundController : BaseController<BonanzaRoundWindow, BonanzaRoundModel, TarnhookContext>
{
    readonly CurrencyPanelController money = new();
    bool isBusy,
        isOver;

    BonanzaManager Bonanza => Context.Game.BonanzaManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(money, View.money, new CurrencyPanelModel(Bonanza.Money, Leave));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Bonanza.Visit, FollowVisit);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        View.ShowWayOut(true);
        FollowVisit();
    }

    /// <summary>Nobody is kept at the table of a guest who has gone: what he has reached there waits on the main screen.</summary>
    void FollowVisit()
    {
        if (!isBusy && Status == Status.Active && Bonanza.CurrentRound != Model)
            TellEnd();
    }

    void TellEnd()
    {
        if (isOver)
            return;
        isOver = true;
        Context.Game.PopupsManager.OpenOkPopup("bonanza.gone", "bonanza.over", Context.GoBackToPreviousState);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.revealButton.OnClick, () => Busy(Reveal));
        Dispatcher.RegisterEvent(View.claimButton.OnClick, () => Busy(Claim));
        Dispatcher.RegisterEvent(View.nothingButton.OnClick, () => Busy(Claim));
        Dispatcher.RegisterEvent(View.giveUpButton.OnClick, GiveUp);
    }

    /// <summary>A round that ended with the visit can only be left: its reward waits on the main screen.</summary>
    async Task Busy(Func<Task> work)
    {
        if (isBusy)
            return;
        isBusy = true;
        try
        {
            if (Bonanza.CurrentRound == Model)
                await work();
            else
                TellEnd();
        }
        finally
        {
            isBusy = false;
        }
    }

    /// <summary>An ended round is paid; an open one waits until the player comes back.</summary>
    public void Leave()
    {
        if (Model.IsEnded)
            MainThread.Forget(Busy(ClaimAndClose));
        else
            Close();
    }

    /// <summary>What is refused now waits with the round: it keeps nobody here.</summary>
    async Task ClaimAndClose()
    {
        try
        {
            await Claim();
        }
        catch (UnansweredException e)
        {
            e.Tell(isPressed: true);
            if (Status != Status.Destroyed)
                Close();
        }
    }

    void Close()
    {
        isOver = true;
        Context.GoBackToPreviousState();
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        Bonanza.GoBack();
    }

    void GiveUp() =>
        Context.Game.PopupsManager.OpenLossPopup(
            "bonanza_giveup_title",
            Model.IsUntouched ? "bonanza.untouched" : "bonanza_giveup_desc",
            () =>
                MainThread.Forget(
                    Busy(async () =>
                    {
                        await Bonanza.OnCloseButtonClick();
                        Close();
                    })
                ),
            "bonanza.giveUp",
            "fight.giveUp.no"
        );

    async Task Claim()
    {
        var reward = await Bonanza.OnClaimRewardsButtonClick();
        if (reward is { IsEmpty: false })
            await Context.Game.ClaimableRewardManager.ClaimRewardAsync(reward, autoClaim: false);
        Context.GoBackToPreviousState();
    }

    /// <summary>A fish that got away is fished for again; else a card is turned.</summary>
    async Task Reveal()
    {
        await Bonanza.OnRoundDrawFishStart();
        if (Status == Status.Destroyed || Model.RedrawModel is not { } card)
            return;
        // Whoever has seen it turn already goes to its water at once.
        if (card.RedrawVisible || Model.GetCurrentBonanzaRoundFish() is not { IsStillThere: true })
        {
            Context.ChangeState<BonanzaLureRevealWindowState, BonanzaRoundModel>(Model);
            View.ShowWayOut(false);
            return;
        }
        if (await Bonanza.OnRoundRedrawFishChosen(card.OldFishId) && Status != Status.Destroyed)
            Context.ChangeState<BonanzaMainscreenWindowState, BonanzaRoundModel>(Model);
    }
}

/// <inheritdoc cref="BonanzaRoundWindowState"/>
public sealed class BonanzaRoundWindow : BaseView<BonanzaRoundModel>
{
    const float CountTime = 1.4f;

    /// <summary>So many cards lie on the table as large as they are; more are smaller.</summary>
    const int Roomy = 5;

    /// <summary>Of a longer round one sees the part around the next card.</summary>
    const int MostCards = 8;

    public required PhraselText title;
    public required CurrencyPanelView money;
    public required IReadOnlyList<BonanzaCardElement> cards;

    /// <summary>Over each card.</summary>
    public required IReadOnlyList<TkButton> cardButtons;
    public required BonanzaLadder ladder;
    public required GuestFigure keeper;
    public required Label points;
    public required TkButton revealButton;
    public required TkButton claimButton;
    public required TkButton nothingButton;
    public required TkButton giveUpButton;

    [States("NORMAL", "CLAIM", "NO_REWARD")]
    public required TarnhookStateSwitch buttonsStateSwitch;

    /// <summary>Fish that got away, as far as the guest has heard of them.</summary>
    int lost;

    bool hasWayOut = true;

    /// <summary>His points climb.</summary>
    Sequence? counting;

    protected override void OnModelChanged(BonanzaRoundModel? oldModel, BonanzaRoundModel newModel)
    {
        Deal(newModel.Fishes.Count);
        base.OnModelChanged(oldModel, newModel);
        if (newModel.Title.Length > 0)
            title.Setup(newModel.Title);
        ladder.Setup(newModel.Thresholds);
        ShowPoints(newModel.FishingScoreSum.Previous);
        keeper.Setup(AssetBundleEntryModel.Create("players", "seal"));
        lost = Lost(newModel);
    }

    void Deal(int count)
    {
        float room = Math.Clamp(count, Roomy, MostCards),
            scale = Roomy / room;
        foreach (var (i, card) in cards.Index())
        {
            card.Node.Place(
                Centre(CardParts.Width, CardParts.Height).Along((i - (room - 1) / 2) * (CardParts.Width + 26) * scale)
            );
            card.Node.Scale = new(scale, scale, 1);
        }
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        foreach (var (card, button) in cards.Zip(cardButtons))
            Listen(button.OnClick, () => Press(card.Model, button));
    }

    /// <summary>The next card is turned, or fished for; of the others he hears what they are.</summary>
    void Press(BonanzaRoundFishModel fish, TkButton button)
    {
        if (fish == Model.GetCurrentBonanzaRoundFish())
            revealButton.OnClick.Invoke();
        else
            ControlAccess?.Overlay?.ShowTooltip(
                TooltipModel.CreateWithText(
                    button,
                    fish.IsLureUnused ? "bonanza_tap_unused_lure" : "bonanza_tap_used_lure",
                    isPhraselText: true
                ),
                true
            );
    }

    static int Lost(BonanzaRoundModel round) =>
        round.Fishes.Count(fish => fish.GotAway || (!fish.IsLureUnused && fish.FishingScore == 0));

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdated);
    }

    /// <summary>Also when the player comes back from a fight: then he sees his points climb.</summary>
    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        if (Model is not null)
            OnModelUpdated();
    }

    void OnModelUpdated()
    {
        int next = Model.IsEnded ? Model.Fishes.Count : Model.GetUnusedLureIndex(),
            first = Math.Clamp(next - MostCards / 2, 0, Math.Max(0, Model.Fishes.Count - MostCards));
        foreach (var (index, card) in cards.Index())
        {
            card.Node.Active = first + index < Model.Fishes.Count;
            if (card.Node.Active)
                card.Setup(Model.Fishes[first + index]);
            // The next one lies a little higher, and the guest looks at it.
            bool isNext = first + index == next && card.Node.Active;
            card.Node.AnchoredPosition = card.Node.AnchoredPosition with { Y = isNext ? 26 : 0 };
            if (isNext)
                keeper.Watched = card;
        }
        if (Model.IsEnded)
            keeper.Watched = null;
        if (lost < (lost = Lost(Model)))
            keeper.Feel(Mood.Sorry, 2.6f);
        buttonsStateSwitch.ChangeState(
            !Model.IsEnded ? "NORMAL"
            : Model.ReachedAnyThreshold ? "CLAIM"
            : "NO_REWARD"
        );
        giveUpButton.Node.Active = hasWayOut && !Model.IsEnded;
        revealButton
            .Below<PhraselText>()!
            .Setup(Model.GetCurrentBonanzaRoundFish() is { IsStillThere: true } ? "bonanza.fish" : "bonanza.turn");
        if (this.Running)
            AnimateProgress();
    }

    /// <summary>Not while a card lies open: what else it could be is offered in the same place.</summary>
    public void ShowWayOut(bool isShown)
    {
        hasWayOut = isShown;
        giveUpButton.Node.Active = isShown && !Model.IsEnded;
    }

    void AnimateProgress()
    {
        int from = Model.FishingScoreSum.GetPreviousAndForget(),
            to = Model.FishingScoreSum.Value;
        if (from != to)
        {
            keeper.Feel(Mood.Cheers, .4f + CountTime);
            counting?.Kill();
            counting = Sequence.Run(this, Step.Wait(.4f), Step.Value(from, to, CountTime, ShowPoints, Curve.EaseInOut));
        }
        // Other news meanwhile don't take them to their end and back.
        else if (counting is not { IsPlaying: true })
            ShowPoints(to);
    }

    void ShowPoints(float sum)
    {
        ladder.Show(sum);
        points.Text = BonanzaCardElement.PointsText((int)sum);
    }

    [Window(typeof(BonanzaRoundWindowState))]
    public static readonly Template<BonanzaRoundWindow> Window = new(
        "guests/bonanza",
        ui =>
        {
            var frame = ui.GuestWindow("bonanza.title");
            const float Rail = .52f;
            frame.Ground.Line = Rail;
            var room = frame.Room;
            // He looks over the rail, wherever the screen has it.
            var keeper = frame.Stage.Guest(Spot(0, 1 - Rail, 660, 566).Along(461).Up(200));
            keeper.Node.SiblingIndex = 0;
            var told = room.Panel(Spot(0, 1, 360, 200).Inset(30, 100, 0, 0), Skin.Sheet);
            told.Phrase(Fill.Inset(22, 14, 22, 14), Skin.Text.OnPaper, "bonanza.rules");
            var table = room.Child(Spot(0, 0, 1410, CardParts.Height).Up(84), "Cards");
            var cards = new BonanzaCardElement[MostCards];
            for (int i = 0; i < cards.Length; i++)
                cards[i] = table.Put(BonanzaCardElement.Card, Centre(CardParts.Width, CardParts.Height));
            var below = Spot(0, 0, 440, 92).Along(485).Up(-18);
            var reveal = room.Button(below, Skin.Red, "bonanza.turn");
            var claim = room.Button(below, Skin.Gold, "guests.take");
            var nothing = room.Button(below, Skin.Blue, "bonanza.nothing");
            var cardButtons = Array.ConvertAll(cards, card => card.Node.Button(Fill, Colour.White with { A = 0 }));
            return new()
            {
                title = frame.Title.Node.Get<PhraselText>()!,
                money = frame.Money,
                cards = cards,
                cardButtons = cardButtons,
                ladder = room.Put(BonanzaLadder.Ladder, Right(BonanzaLadder.Width).Along(16)),
                keeper = keeper,
                points = room.Text(Spot(1, 0, 270, 50).Along(22).Up(-18), Skin.Text.Value.In(Skin.Sun).Edged()),
                revealButton = reveal.AsMain(),
                claimButton = claim,
                nothingButton = nothing,
                giveUpButton = room.Button(Spot(0, 0, 290, 72).Along(1120).Up(-10), Skin.Blue, "bonanza.giveUp"),
                buttonsStateSwitch = ui.Switch("NORMAL", "CLAIM", "NO_REWARD")
                    .Show(reveal, "NORMAL")
                    .Show(claim, "CLAIM")
                    .Show(nothing, "NO_REWARD"),
            };
        }
    )
    {
        Open = GuestVisit.Example(
            game => game.BonanzaManager.Visit,
            game => MainThread.Forget(BonanzaExamples.Round(game))
        ),
    };
}
