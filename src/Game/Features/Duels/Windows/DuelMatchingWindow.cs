using System.Numerics;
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
public sealed class DuelMatchingController : BaseController<DuelMatchingWindow, PlayerCardModel, DuelsContext>
{
    const float SecondsForBoth = 3;

    readonly PlayerCardController player = new(isInCompetitionMode: true),
        opponent = new(isInCompetitionMode: true);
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
        Dispatcher.RegisterEvent(View.CloseButtonClicked, Cancel);
        LifeTimeDispatcher.RegisterEvent(Duels.KickOut, Context.GoBackToPreviousState);
        LifeTimeDispatcher.RegisterEvent(Duels.DuelFinished, Context.GoBackToPreviousState);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Sound.PlaySoundEffect(SoundName.PVP_SEARCH_LOOP, loopable: true);
        // In the first one it has waited for him.
        View.Search(
            Context.Game.PlayerManager.Player.Profile.DuelsPlayed == 1
                ? "duel.clock"
                : LiveContent.DuelSettings.GetWaitingForOpponentTip()
        );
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
        View.ShowOpponentCard(init.Opponent, init.FisheryModel.NoNumberTranslationId);
        next = TimerTask.Create(ChooseFish, "DuelMatchingWindowStateTimer", this);
        next.Schedule(SecondsForBoth);
    }

    void ChooseFish()
    {
        // He has gone again, while the player reads something else.
        if (!Duels.IsInMatch)
            return;
        Context.Uncover<DuelMatchingWindowState>();
        Context.ChangeState<DuelChooseFishState, DuelInitModel>(Duels.InitModel!, ChangeStateFlag.Replace);
    }
}

/// <inheritdoc cref="DuelMatchingWindowState"/>
public sealed class DuelMatchingWindow : TkMainView<PlayerCardModel>
{
    const float Apart = 474,
        Size = .94f,
        Height = 30;

    public required PlayerCardView playerCardElement;
    public required PlayerCardView opponentCardElement;
    public required DuelRankElement playerRank;
    public required DuelRankElement opponentRank;

    /// <inheritdoc cref="EncounterLabel"/>
    public required LoadableImage opponentLabel;
    public required MatchFacesElement unknown;
    public required Node versus;
    public required Sequence searchOpponentAnimator;
    public required PhraselText heading;
    public required PhraselText tip;
    public required PhraselText locationPhraselText;

    /// <summary>Only for the matches of a run.</summary>
    public required SurvivalTitleElement run;

    protected override void OnModelChanged(PlayerCardModel? oldModel, PlayerCardModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        playerRank.Show(newModel.Profile);
        run.Node.Active = false;
    }

    /// <param name="fisheryNameId">Of the water, when it is known before somebody has been found.</param>
    public void Search(string tipId, string? fisheryNameId = null)
    {
        (opponentCardElement.Node.Active, unknown.Node.Active) = (false, true);
        (opponentRank.Node.Active, versus.Active, opponentLabel.Node.Active) = (false, false, false);
        locationPhraselText.Node.Active = fisheryNameId is not null;
        locationPhraselText.Setup(fisheryNameId ?? "");
        closeButton.Node.Active = true;
        heading.Setup("duel.search");
        tip.Setup(tipId);
        unknown.Run();
        searchOpponentAnimator.Play();
    }

    /// <summary>He comes in from the side, and the two meet in the middle.</summary>
    public void ShowOpponentCard(PlayerCardModel opponent, string fisheryNameId)
    {
        const float Push = 34,
            Outside = 1500;
        searchOpponentAnimator.Rewind();
        closeButton.Node.Active = unknown.Node.Active = false;
        heading.Setup("duel.found");
        locationPhraselText.Node.Active = true;
        locationPhraselText.Setup(fisheryNameId);
        opponentRank.Show(opponent.Profile);
        opponentLabel.ShowLabelOf(opponent);
        Node own = playerCardElement.Node,
            card = opponentCardElement.Node;
        // His side is where one stops reading.
        float ahead = Node.IsMirrored ? -1 : 1;
        Vector2 home = new(ahead * -Apart, Height),
            place = new(ahead * Apart, Height),
            push = new(ahead * Push, 0);
        (card.Active, opponentRank.Node.Active, versus.Active) = (true, true, true);
        Sequence.Run(
            card,
            Step.Anchored(card, new(ahead * Outside, Height), 0),
            Step.Scale(opponentRank, .001f, 0),
            Step.Scale(versus, .001f, 0),
            Step.Call(() => Sound.PlaySoundEffect(SoundName.SWOOSH_1)),
            Step.Anchored(card, place - push, .28f, Curve.EaseIn),
            Step.Call(() => Sound.PlaySoundEffect(SoundName.FISH_OUT_STAMP)),
            Step.Anchored(card, place, .3f, Curve.OutBack),
            Step.Join(Step.Anchored(own, home - push, .08f, Curve.EaseOut)),
            Step.Join(Step.Scale(versus, 1, .3f, Curve.OutBack)),
            Step.Anchored(own, home, .25f, Curve.OutBack),
            Step.Join(Step.Scale(opponentRank, 1, .25f, Curve.OutBack))
        );
    }

    [Window(typeof(DuelMatchingWindowState))]
    [Window(typeof(SkirmishMatchingWindowState))]
    [Window(typeof(SkirmishEncounterMatchingWindowState))]
    public static readonly Template<DuelMatchingWindow> Window = new(
        "duels/matching",
        ui =>
        {
            ui.Ground(Fill, Ground.Water).Line = .4f;
            var stage = ui.Stage();
            PlayerCardView Card(float x)
            {
                var card = stage.Put(PlayerCardView.Card, Centre(940, 392).Along(x).Up(Height));
                card.Node.Scale = new(Size, Size, 1);
                // His trophies stand below it, with his league.
                card.playerView.elo!.Node.Parent!.Active = false;
                card.playerView.elo = null;
                // Whoever looks at a player meanwhile would miss the match.
                card.Node.Child(Fill, "Glass").Add(new HitBox());
                return card;
            }
            var player = Card(-Apart);
            var opponent = Card(Apart);
            var unknown = MatchFacesElement.Build(stage, Centre(940 * Size, 392 * Size).Along(Apart).Up(Height));
            var glass = unknown.Node.Icon(Centre(190, 190), "search");
            return new()
            {
                closeButton = stage.Button(Bottom(92).Wide(360).Up(50), Skin.Blue, "cancel"),
                playerCardElement = player,
                unknown = unknown,
                opponentCardElement = opponent,
                opponentLabel = opponent.Node.Image(Spot(0, 1, 130, 130).Along(-24).Up(28)),
                playerRank = DuelRankElement.Build(stage, Centre(460, 92).Along(-Apart).Up(Height - 256)),
                opponentRank = DuelRankElement.Build(stage, Centre(460, 92).Along(Apart).Up(Height - 256)),
                versus = stage.Icon(Centre(150, 150).Up(Height), "duel").Node,
                searchOpponentAnimator = glass.Node.Add(
                    new Sequence(
                        Step.By(glass, new(-150, 40), .7f, Curve.EaseInOut),
                        Step.By(glass, new(300, -80), 1.2f, Curve.EaseInOut),
                        Step.By(glass, new(-150, 40), .7f, Curve.EaseInOut)
                    )
                    {
                        Loops = -1,
                    }
                ),
                run = SurvivalTitleElement.Build(stage, Top(62).Wide(520).Up(-30)),
                heading = stage.Phrase(Top(90).Inset(200, 100, 200, 0), Skin.Text.Title.Sized(76).Edged()).Waiting(),
                locationPhraselText = stage.Phrase(
                    Top(60).Inset(200, 204, 200, 0),
                    Skin.Text.Heading.Edged().In(Skin.Sun)
                ),
                tip = stage.Phrase(Bottom(70).Inset(300, 0, 300, 0).Up(164), Skin.Text.Body.Edged()),
            };
        }
    )
    {
        Open = Examples.Window<DuelMatchingWindowState, PlayerCardModel>(game => game.VanityItemManager.PlayerCard),
    };
}
