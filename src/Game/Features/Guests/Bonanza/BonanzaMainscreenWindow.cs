using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>At the water of the chosen fish: helpers, the cast, and how the round stands.</summary>
public sealed class BonanzaMainscreenWindowState
    : BaseWindowState<
        BonanzaMainscreenWindowState,
        BonanzaMainscreenController,
        BonanzaMainscreenWindow,
        BonanzaRoundModel,
        TarnhookContext
    >,
        IContestMainscreen;

/// <inheritdoc cref="BonanzaMainscreenWindowState"/>
public sealed class BonanzaMainscreenController
    : BaseController<BonanzaMainscreenWindow, BonanzaRoundModel, TarnhookContext>
{
    readonly BucketController bucket = new();
    readonly LureCardController lureCard = new();
    readonly PriceController upgradePrice = new();
    BonanzaRoundFishModel? card;

    /// <summary>What the fish is fished for with.</summary>
    LureModel? lure;
    bool hasFished;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(bucket, View.bucket, new TrayModel(GameModeType.FREE_FISHING) { HasTackle = false });
        if (Model.GetCurrentBonanzaRoundFish() is { FishId: { Length: > 0 } fish })
            lure = Context.Game.BonanzaManager.LureFor(fish);
        View.lurePlace.Active = lure is not null;
        if (lure is null)
            return;
        lureCard.ChangeLureWindowContext(LureWindowContext.BONANZA);
        SetupChild(lureCard, View.lureCard, lure);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        if (lure is not null)
            ModelObserver.Observe(lure, SetupFuseButton);
    }

    /// <summary>It is there while the lure has the copies for its next level.</summary>
    void SetupFuseButton()
    {
        var next = Context.Game.LureManager.GetOffer(lure);
        View.fuseButton.Node.Active = next is not null;
        if (next is not null)
            SetupChild(upgradePrice, View.fusePrice, new PriceModel(next));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.backButton.OnClick, Context.GoBackToPreviousState);
        Dispatcher.RegisterEvent(View.castButton.OnClick, StartFishing);
        Dispatcher.RegisterEvent(Context.Game.KeyboardManager.MainClicked, StartFishing);
        Dispatcher.RegisterEvent(View.letGoButton.OnClick, LetGo);
        Dispatcher.RegisterEvent(View.fuseButton.OnClick, lureCard.ShowDetailWindow);
        Dispatcher.RegisterEvent(lureCard.LureCardClicked, _ => lureCard.ShowDetailWindow());
    }

    /// <summary>The fish can be fished for. Once the visit has ended it would count for nothing.</summary>
    bool IsThere => card is { IsLureUnused: true } && Context.Game.BonanzaManager.CurrentRound == Model;

    protected override void OnResumeState()
    {
        base.OnResumeState();
        card ??= Model.GetCurrentBonanzaRoundFish();
        if (!IsThere)
        {
            Context.GoBackToPreviousState();
            return;
        }
        View.Show(Context.Game.PlayerManager.Player);
        if (hasFished)
            MainThread.Forget(GoOn());
    }

    /// <summary>After a fight the round goes on, unless the fish is still there.</summary>
    async Task GoOn()
    {
        await Context.Game.FishingManager.Judged;
        if (Status != Status.Active)
            return;
        hasFished = false;
        if (!IsThere)
            Context.GoBackToPreviousState();
        else if (card!.GotAway)
            Context.Game.ToastManager.ShowTextToast("bonanza.stillThere");
    }

    void StartFishing()
    {
        if (
            Context.Game.LegacyWindowManager.IsBlocking
            || Context.Game.GameStateMachine.IsChanging
            || !Context.Game.FishingManager.Judged.IsCompleted
            || Context.Game.FisheryManager.CurrentFisheryModel is not { } fishery
        )
            return;
        if (!IsThere)
        {
            Context.GoBackToPreviousState();
            return;
        }
        hasFished = true;
        Context.Game.FishingManager.StartMinigame(MinigameInitModel.FromContest(fishery, Model));
    }

    void LetGo() =>
        Context.Game.PopupsManager.OpenLossPopup(
            "bonanza_fishing_giveup_title",
            "bonanza_fishing_giveup_desc",
            () => MainThread.Forget(ForceEnd()),
            "bonanza.letGo",
            "fight.giveUp.no"
        );

    async Task ForceEnd()
    {
        await Context.Game.BonanzaManager.OnBonanzaFishingForceEnd();
        Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="BonanzaMainscreenWindowState"/>
public sealed class BonanzaMainscreenWindow : BaseView<BonanzaRoundModel>
{
    public required BonanzaCardElement fish;
    public required Node lurePlace;
    public required LureCardMainView lureCard;
    public required TkButton fuseButton;
    public required PriceView fusePrice;
    public required BonanzaPointsWidget pointsWidget;
    public required BucketView bucket;
    public required TkButton castButton;
    public required TkButton backButton;
    public required TkButton letGoButton;

    /// <summary>The lure's card is smaller: the fish is what it is about.</summary>
    const float LureScale = .8f,
        FuseHeight = 108,
        LureWidth = CardParts.Width * LureScale,
        LureHeight = CardParts.Height * LureScale;

    public static Engine.At CardPlace => Spot(0, 0, CardParts.Width, CardParts.Height).Inset(50, 0, 0, 46);

    public void Show(Player.PlayerModel player)
    {
        pointsWidget.ForceSetup(BonanzaPointsWidgetModel.FromBonanzaModel(Model));
        if (Model.GetCurrentBonanzaRoundFish() is not { FishId: { Length: > 0 } id })
            return;
        fish.ShowsHidden = true;
        fish.ForceSetup(new(id, player.Backpack));
        fish.ShowRecord(player);
    }

    [Window(typeof(BonanzaMainscreenWindowState), ShowFishery = true)]
    public static readonly Template<BonanzaMainscreenWindow> Window = new(
        "guests/bonanza-water",
        ui =>
        {
            ui.Place(Fill);
            var stage = ui.Stage();
            var card = stage.Child(CardPlace, "Fish");
            var lure = stage.Child(
                Spot(0, 0, LureWidth, LureHeight + FuseHeight + 26).Inset(70 + CardParts.Width, 0, 0, 46),
                "Lure"
            );
            var small = lure.Child(Bottom(LureHeight)).Child(Centre(CardParts.Width, CardParts.Height), "Card");
            small.Scale = new(LureScale);
            var fuse = lure.Button(Top(FuseHeight), Skin.Green);
            fuse.Phrase(
                Top(48).Inset(12, 6, 12, 0),
                Skin.Text.Button.Sized(32).Edged(Skin.Green.Deep),
                "upgrade.button"
            );
            return new()
            {
                fish = card.Put(BonanzaCardElement.Card, Fill),
                lurePlace = lure,
                lureCard = small.Put(LureCards.Card, Fill),
                fuseButton = fuse,
                fusePrice = fuse.Put(Prices.OnButton, Bottom(50).Inset(10, 0, 10, 8)),
                pointsWidget = stage.Put(BonanzaPointsWidget.Element, Spot(.5f, 1, 900, 120).Up(-24)),
                bucket = stage.Put(BucketView.InMatches, Spot(1, 0, 190, 230).Inset(0, 0, 590, 30)),
                castButton = stage.CastButton(Spot(1, 0, 284, 284).Inset(0, 0, 88, 58), "mainScreen.cast"),
                backButton = stage.RoundButton(Spot(0, 1, 80, 80).Inset(28, 26, 0, 0), "back"),
                letGoButton = stage.Button(Spot(0, 1, 250, 68).Inset(130, 32, 0, 0), Skin.Blue, "bonanza.letGo"),
            };
        }
    )
    {
        Open = GuestVisit.Example(
            game => game.BonanzaManager.Visit,
            game => MainThread.Forget(BonanzaExamples.Water(game))
        ),
    };
}

/// <summary>The ways to the windows of a round, for pictures of them.</summary>
static class BonanzaExamples
{
    public static async Task Round(Game game)
    {
        await Begin(game);
        game.Command("Bonanza.Land", ("points", "1200"));
        game.Command("Bonanza.Land", ("points", "0"));
        await Frames.Until(() => game.BonanzaManager.CurrentRound!.Fishes[1].Status == BonanzaFishRoundStatus.Used);
        game.GameStateMachine.ChangeState<BonanzaRoundWindowState, BonanzaRoundModel>(
            game.BonanzaManager.CurrentRound!
        );
    }

    public static async Task Reveal(Game game)
    {
        await Begin(game);
        await game.BonanzaManager.OnRoundDrawFishStart();
        if (game.BonanzaManager.CurrentRound!.RedrawModel!.RedrawInteractable)
            await game.BonanzaManager.OnRoundRedrawFishRequest();
        game.GameStateMachine.ChangeState<BonanzaLureRevealWindowState, BonanzaRoundModel>(
            game.BonanzaManager.CurrentRound!
        );
    }

    public static async Task Water(Game game)
    {
        await Begin(game);
        await game.BonanzaManager.OnRoundDrawFishStart();
        string fish = game.BonanzaManager.CurrentRound!.RedrawModel!.OldFishId;
        await game.BonanzaManager.OnRoundRedrawFishChosen(fish);
        // So that the way to the next level is seen.
        game.Command("LureBox.Give", ("lure", game.BonanzaManager.LureFor(fish)!.Id), ("cards", 500));
        game.GameStateMachine.ChangeState<BonanzaMainscreenWindowState, BonanzaRoundModel>(
            game.BonanzaManager.CurrentRound!
        );
    }

    static Task Begin(Game game) => game.BonanzaManager.Start();
}
