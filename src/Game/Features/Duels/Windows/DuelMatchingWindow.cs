using Tarnhook.Content;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Vanity;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>Somebody is being looked for; when he is there, both cards are seen for a moment.</summary>
public sealed class DuelMatchingWindowState
    : BaseWindowState<
        DuelMatchingWindowState,
        DuelMatchingController,
        DuelMatchingWindow,
        PlayerCardModel,
        DuelsContext
    >
{
    public override void OnNativeBackButtonClicked() => MainThread.Forget(Controller.Cancel());
}

/// <inheritdoc cref="DuelMatchingWindowState"/>
public sealed class DuelMatchingController : BaseMainController<DuelMatchingWindow, PlayerCardModel, DuelsContext>
{
    const float SecondsForBoth = 3;

    readonly PlayerCardController player = new(),
        opponent = new();
    TimerTask? next;
    bool isFound;

    DuelsManager Duels => Context.Game.DuelsManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(player, View.playerCardElement, Model);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.closeButton.OnClick, () => MainThread.Forget(Cancel()));
        LifeTimeDispatcher.RegisterEvent(Duels.KickOut, GoBack);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Sound.PlaySoundEffect(SoundName.PVP_SEARCH_LOOP, loopable: true);
        View.Search(LiveContent.DuelSettings.GetWaitingForOpponentTip());
        Duels.FishChooseStarted.Add(OnFound);
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        Duels.FishChooseStarted.Remove(OnFound);
        Sound.StopSoundEffect(SoundName.PVP_SEARCH_LOOP);
        next?.Cancel();
    }

    /// <summary>Once somebody is there the duel goes on, whoever has pressed what.</summary>
    public async Task Cancel()
    {
        if (!isFound && (!Duels.IsInMatch || await Duels.CancelMatching()))
            GoBack();
    }

    void GoBack()
    {
        if (Status is not Status.Destroyed)
            Context.GoBackToPreviousState();
    }

    void OnFound()
    {
        if (isFound || Duels.InitModel is not { } init)
            return;
        isFound = true;
        Sound.StopSoundEffect(SoundName.PVP_SEARCH_LOOP);
        Sound.PlaySoundEffect(SoundName.PVP_OPPONENT_FOUND);
        SetupChild(opponent, View.opponentCardElement, init.Opponent);
        View.ShowOpponentCard(init.FisheryModel.NoNumberTranslationId);
        next = TimerTask.Create(ChooseFish, "DuelMatchingWindowStateTimer", this);
        next.Schedule(SecondsForBoth);
    }

    void ChooseFish() =>
        Context.Game.GameStateMachine.ChangeState<DuelChooseFishState, DuelInitModel>(
            Duels.InitModel!,
            ChangeStateFlag.Replace
        );
}

/// <inheritdoc cref="DuelMatchingWindowState"/>
public sealed class DuelMatchingWindow : TkMainView<PlayerCardModel>
{
    public required PlayerCardView playerCardElement;
    public required PlayerCardView opponentCardElement;
    public required Node unknown;
    public required Sequence searchOpponentAnimator;
    public required PhraselText heading;
    public required PhraselText tip;
    public required PhraselText locationPhraselText;

    public void Search(string tipId)
    {
        (opponentCardElement.Node.Active, unknown.Active, locationPhraselText.Node.Active) = (false, true, false);
        closeButton.Node.Active = true;
        heading.Setup("duel.search");
        tip.Setup(tipId);
        searchOpponentAnimator.Play();
    }

    public void ShowOpponentCard(string fisheryNameId)
    {
        searchOpponentAnimator.Rewind();
        closeButton.Node.Active = false;
        unknown.Active = false;
        heading.Setup("duel.found");
        locationPhraselText.Node.Active = true;
        locationPhraselText.Setup(fisheryNameId);
        var card = opponentCardElement.Node;
        card.Active = true;
        var scale = playerCardElement.Node.Scale.X;
        Sequence.Run(card, Step.Scale(card, .2f, 0), Step.Scale(card, scale, .45f, Curve.OutBack));
    }

    [Window(typeof(DuelMatchingWindowState))]
    [Window(typeof(SkirmishMatchingWindowState))]
    [Window(typeof(SkirmishEncounterMatchingWindowState))]
    public static readonly Template<DuelMatchingWindow> Window = new(
        "duels/matching",
        ui =>
        {
            const float Apart = 474,
                Size = .94f;
            var picture = ui.Picture(Fill, "ui/underwater");
            (picture.Mode, picture.Keep, picture.Tint) = (PictureMode.Cover, true, Colour.Hex("#7FB4C6"));
            var stage = ui.Stage();
            PlayerCardView Card(float x)
            {
                var card = stage.Put(PlayerCardView.Card, Centre(940, 392).Along(x).Up(20));
                card.Node.Scale = new(Size, Size, 1);
                card.button.Node.Get<TkButton>()!.Interactable = false;
                return card;
            }
            var player = Card(-Apart);
            var unknown = stage.Child(Centre(940 * Size, 392 * Size).Along(Apart).Up(20), "Unknown");
            unknown.Add(new PanelFace(Skin.Well));
            var glass = unknown.Icon(Centre(170, 170), "search");
            var opponent = Card(Apart);
            return new()
            {
                closeButton = stage.Button(Bottom(92).Wide(360).Up(70), Skin.Blue, "cancel"),
                playerCardElement = player,
                opponentCardElement = opponent,
                unknown = unknown,
                searchOpponentAnimator = glass.Node.Add(
                    new Sequence(
                        Step.By(glass, new(-120, 30), .7f, Curve.EaseInOut),
                        Step.By(glass, new(240, -60), 1.2f, Curve.EaseInOut),
                        Step.By(glass, new(-120, 30), .7f, Curve.EaseInOut)
                    )
                    {
                        Loops = -1,
                    }
                ),
                heading = stage.Phrase(Top(90).Inset(200, 120, 200, 0), Skin.Text.Title.Edged()),
                locationPhraselText = stage.Phrase(
                    Top(60).Inset(200, 214, 200, 0),
                    Skin.Text.Heading.Edged().In(Skin.Sun)
                ),
                tip = stage.Phrase(Bottom(80).Inset(300, 0, 300, 0).Up(210), Skin.Text.Body.Edged()),
            };
        }
    )
    {
        Open = Examples.Window<DuelMatchingWindowState, PlayerCardModel>(game => game.VanityItemManager.PlayerCard),
    };
}
