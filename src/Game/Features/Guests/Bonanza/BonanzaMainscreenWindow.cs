using Tarnhook.Content;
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
    BonanzaRoundFishModel? card;
    bool hasFished;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(bucket, View.bucket, new TrayModel(GameModeType.FREE_FISHING) { HasTackle = false });
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.backButton.OnClick, Context.GoBackToPreviousState);
        Dispatcher.RegisterEvent(View.castButton.OnClick, StartFishing);
        Dispatcher.RegisterEvent(Context.Game.KeyboardManager.onClicked((int)KeyCode.Space), StartFishing);
        Dispatcher.RegisterEvent(View.letGoButton.OnClick, LetGo);
    }

    /// <summary>After a fight the round goes on, unless the fish is still there.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        card ??= Model.GetCurrentBonanzaRoundFish();
        if (card is not { IsLureUnused: true } || Context.Game.BonanzaManager.CurrentRound != Model)
        {
            Context.GoBackToPreviousState();
            return;
        }
        if (hasFished)
        {
            Context.Game.ToastManager.ShowTextToast("bonanza.stillThere");
            // The server lets it bite once more.
            MainThread.Forget(Context.Game.BonanzaManager.OnRoundRedrawFishChosen(card.FishId));
        }
        hasFished = false;
        View.Show(Context.Game.PlayerManager.Player);
    }

    void StartFishing()
    {
        if (
            Context.Game.LegacyWindowManager.IsBlocking
            || Context.Game.GameStateMachine.IsChanging
            || Context.Game.FisheryManager.CurrentFisheryModel is not { } fishery
        )
            return;
        hasFished = true;
        Context.Game.FishingManager.StartMinigame(MinigameInitModel.FromContest(fishery, Model));
    }

    void LetGo() =>
        Context.Game.PopupsManager.OpenOkCancelPopup(
            "bonanza_fishing_giveup_title",
            "bonanza_fishing_giveup_desc",
            () => MainThread.Forget(ForceEnd())
        );

    async Task ForceEnd()
    {
        await Context.Game.BonanzaManager.OnBonanzaFishingForceEnd();
        if (Status != Status.Destroyed)
            Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="BonanzaMainscreenWindowState"/>
public sealed class BonanzaMainscreenWindow : BaseView<BonanzaRoundModel>
{
    public required BonanzaCardElement fish;
    public required BonanzaPointsWidget pointsWidget;
    public required BucketView bucket;
    public required TkButton castButton;
    public required TkButton backButton;
    public required TkButton letGoButton;

    public static Engine.At CardPlace => Spot(0, 0, CardParts.Width, CardParts.Height).Inset(50, 0, 0, 46);

    public void Show(Player.PlayerModel player)
    {
        pointsWidget.ForceSetup(BonanzaPointsWidgetModel.FromBonanzaModel(Model));
        if (Model.GetCurrentBonanzaRoundFish() is not { FishId: { Length: > 0 } id })
            return;
        fish.ShowsHidden = true;
        fish.ForceSetup(new(id, player.Backpack));
        fish.SetRecordPoints(player.Profile.GetFishRecord(id)?.Points ?? 0);
    }

    [Window(typeof(BonanzaMainscreenWindowState), ShowFishery = true)]
    public static readonly Template<BonanzaMainscreenWindow> Window = new(
        "guests/bonanza-water",
        ui =>
        {
            ui.Place(Fill);
            var stage = ui.Stage();
            var card = stage.Child(CardPlace, "Fish");
            return new()
            {
                fish = card.Put(BonanzaCardElement.Card, Fill),
                pointsWidget = stage.Put(BonanzaPointsWidget.Element, Spot(.5f, 1, 900, 120).Up(-24)),
                bucket = stage.Put(BucketView.InMatches, Spot(1, 0, 190, 230).Inset(0, 0, 400, 40)),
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
        await game.BonanzaManager.OnRoundRedrawFishChosen(game.BonanzaManager.CurrentRound!.RedrawModel!.OldFishId);
        game.GameStateMachine.ChangeState<BonanzaMainscreenWindowState, BonanzaRoundModel>(
            game.BonanzaManager.CurrentRound!
        );
    }

    static Task Begin(Game game) => game.BonanzaManager.Start();
}
