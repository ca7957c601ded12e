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
    >
{
    public override void OnNativeBackButtonClicked() => Controller.Leave();
}

/// <inheritdoc cref="BonanzaRoundWindowState"/>
public sealed class BonanzaRoundController : BaseController<BonanzaRoundWindow, BonanzaRoundModel, TarnhookContext>
{
    readonly CurrencyPanelController money = new();
    bool isBusy;

    BonanzaManager Bonanza => Context.Game.BonanzaManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        var wallet = Context.Game.PlayerManager.Player.Resources;
        SetupChild(
            money,
            View.money,
            new CurrencyPanelModel([wallet.GetOrCreateResource("default"), wallet.HardCurrency], Leave)
        );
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
                Close();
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
        Bonanza.GoBack();
        Context.GoBackToPreviousState();
    }

    void GiveUp() =>
        Context.Game.PopupsManager.OpenOkCancelPopup(
            "bonanza_giveup_title",
            "bonanza_giveup_desc",
            () =>
                MainThread.Forget(
                    Busy(async () =>
                    {
                        await Bonanza.OnCloseButtonClick();
                        Close();
                    })
                )
        );

    async Task Claim()
    {
        var reward = await Bonanza.OnClaimRewardsButtonClick();
        if (reward is { IsEmpty: false })
            await Context.Game.ClaimableRewardManager.ClaimRewardAsync(reward, autoClaim: false);
        if (Status != Status.Destroyed)
            Close();
    }

    /// <summary>A fish that got away is fished for again; else a card is turned.</summary>
    async Task Reveal()
    {
        await Bonanza.OnRoundDrawFishStart();
        if (Status == Status.Destroyed || Model.RedrawModel is not { } card)
            return;
        if (card.RedrawVisible)
        {
            Context.ChangeState<BonanzaLureRevealWindowState, BonanzaRoundModel>(Model);
            return;
        }
        await Bonanza.OnRoundRedrawFishChosen(card.OldFishId);
        if (Status != Status.Destroyed)
            Context.ChangeState<BonanzaMainscreenWindowState, BonanzaRoundModel>(Model);
    }
}

/// <inheritdoc cref="BonanzaRoundWindowState"/>
public sealed class BonanzaRoundWindow : BaseView<BonanzaRoundModel>
{
    const float CountTime = 1.4f;

    public required CurrencyPanelView money;
    public required IReadOnlyList<BonanzaCardElement> cards;
    public required SplitProgressBarControl ladder;
    public required Label points;
    public required TkButton revealButton;
    public required TkButton claimButton;
    public required TkButton nothingButton;
    public required TkButton giveUpButton;

    [States("NORMAL", "CLAIM", "NO_REWARD")]
    public required TarnhookStateSwitch buttonsStateSwitch;

    readonly UpdatableModel<float> shown = new(0);

    protected override void Initialize()
    {
        base.Initialize();
        ladder.SetInitializer((mark, index) => mark.Get<BonanzaThresholdElement>()!.Setup(Model.Thresholds[index]));
    }

    protected override void OnModelChanged(BonanzaRoundModel? oldModel, BonanzaRoundModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        shown.Value = newModel.FishingScoreSum.Previous;
        ladder.ForceSetup(
            new(
                [
                    .. newModel.Thresholds.Select(step => new SplitProgressBarParam(
                        step.DistanceParameter,
                        step.MinFishingScore
                    )),
                ],
                shown
            )
        );
    }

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
        foreach (var (index, card) in cards.Index())
        {
            card.Node.Active = index < Model.Fishes.Count;
            if (card.Node.Active)
                card.Setup(Model.Fishes[index]);
        }
        buttonsStateSwitch.ChangeState(
            !Model.IsEnded ? "NORMAL"
            : Model.ReachedAnyThreshold ? "CLAIM"
            : "NO_REWARD"
        );
        giveUpButton.Node.Active = !Model.IsEnded;
        revealButton
            .Below<PhraselText>()!
            .Setup(Model.GetCurrentBonanzaRoundFish() is { GotAway: true } ? "bonanza.fish" : "bonanza.turn");
        if (this.Running)
            AnimateProgress();
    }

    void AnimateProgress()
    {
        int from = Model.FishingScoreSum.GetPreviousAndForget(),
            to = Model.FishingScoreSum.Value;
        if (from == to)
            ShowPoints(to);
        else
            Sequence.Run(this, Step.Wait(.4f), Step.Value(from, to, CountTime, ShowPoints, Curve.EaseInOut));
    }

    void ShowPoints(float sum)
    {
        shown.Value = sum;
        points.Text = BonanzaCardElement.PointsText((int)sum);
        foreach (var mark in ladder.thresholdsParent.Children)
            mark.Get<BonanzaThresholdElement>()?.Reach((int)sum);
    }

    [Window(typeof(BonanzaRoundWindowState))]
    public static readonly Template<BonanzaRoundWindow> Window = new(
        "guests/bonanza",
        ui =>
        {
            var frame = ui.GuestWindow("bonanza.title");
            var room = frame.Room;
            var table = room.Child(Spot(.5f, 1, 1500, 380).Up(-10), "Cards");
            var cards = new BonanzaCardElement[5];
            for (int i = 0; i < cards.Length; i++)
                cards[i] = table.Put(
                    BonanzaCardElement.Card,
                    Centre(CardParts.Width, CardParts.Height).Along((i - 2) * (CardParts.Width + 42))
                );
            var ladder = room.MarkedBar(Spot(.5f, 0, 1480, 44).Up(412), Skin.Gold, BonanzaThresholdElement.Step);
            var keeper = room.Image(Spot(0, 0, 230, 230).Up(-16), "Keeper");
            keeper.Setup(LoadEntry.CreateFromResource("players/seal"));
            var below = Bottom(100).Wide(460).Up(6);
            var reveal = room.Button(below, Skin.Red, "bonanza.turn", "bonanza");
            var claim = room.Button(below, Skin.Gold, "guests.take");
            var nothing = room.Button(below, Skin.Blue, "bonanza.nothing");
            return new()
            {
                money = frame.Money,
                cards = cards,
                ladder = ladder,
                points = room.Text(Spot(.5f, 0, 500, 60).Up(118), Skin.Text.Heading.In(Skin.Sun).Edged()),
                revealButton = reveal.AsMain(),
                claimButton = claim,
                nothingButton = nothing,
                giveUpButton = room.Button(Spot(1, 0, 260, 72).Up(10), Skin.Blue, "bonanza.giveUp"),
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

/// <summary>A step of the ladder: what it brings, and from how many points on.</summary>
public sealed class BonanzaThresholdElement : BaseElement<BonanzaRoundThresholdModel>
{
    public required SimpleRewardElement reward;
    public required Label points;
    public required Node tick;
    public required Sequence reached;

    protected override void OnModelChanged(BonanzaRoundThresholdModel? oldModel, BonanzaRoundThresholdModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        points.Text = $"{newModel.MinFishingScore:N0}";
        if (newModel.PackElement is { } element)
            reward.Setup(element);
    }

    /// <summary>Jumps once, when the points get there before the player's eyes.</summary>
    public void Reach(int sum)
    {
        bool isReached = sum >= Model.MinFishingScore;
        tick.Active = isReached;
        if (!isReached || Model.TresholdAchieved)
            return;
        Model.TresholdAchieved = true;
        Sound.PlaySoundEffect(SoundName.CLAIM_REWARD);
        reached.Play();
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            reward.button!.OnClick,
            () => Game.Instance.RewardManager.OnRewardClick(new(reward, reward.Model), ControlAccess)
        );
    }

    public static readonly Template<BonanzaThresholdElement> Step = new(
        "guests/bonanza-step",
        ui =>
        {
            ui.Place(Centre(150, 60));
            ui.Box(Centre(6, 58), Skin.Ink);
            var tile = ui.Tile(Centre(138, 138).Up(-104), Skin.Tile);
            tile.ClickSound = null;
            var tick = tile.Icon(Spot(1, 1, 50, 50).Up(12).Along(12), "check");
            return new()
            {
                reward = tile.Node.Add(
                    new WheelRewardElement
                    {
                        icon = tile.IconElement(Fill.Inset(14, 12, 14, 22)),
                        amountText = tile.Text(Bottom(40).Up(2), Skin.Text.Value.Sized(32).Edged()),
                        button = tile,
                    }
                ),
                points = ui.Text(Centre(150, 40).Up(48), Skin.Text.Value.Sized(30).Edged()),
                tick = tick,
                reached = ui.Sequence(
                    Engine.Step.Scale(tile, 1.25f, .14f, Curve.EaseOut),
                    Engine.Step.Scale(tile, 1, .3f, Curve.OutBack)
                ),
            };
        }
    );
}
