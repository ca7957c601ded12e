using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>Who takes part: one after the other they come in.</summary>
public sealed class BattleRoyaleShowPlayersWindowState
    : BaseWindowState<
        BattleRoyaleShowPlayersWindowState,
        BattleRoyaleShowPlayersController,
        BattleRoyaleShowPlayersWindow,
        BattleRoyaleModel,
        DuelsContext
    >,
        IBattleRoyaleState
{
    /// <summary>The others wait.</summary>
    protected override bool CloseOnNativeBackButtonClicked =>
        Context.Game.BattleRoyaleManager.CurrentBattleRoyale is null;
}

/// <inheritdoc cref="BattleRoyaleShowPlayersWindowState"/>
public sealed class BattleRoyaleShowPlayersController
    : BaseMainController<BattleRoyaleShowPlayersWindow, BattleRoyaleModel, DuelsContext>
{
    readonly List<PlayerAvatarController> faces = [];

    protected override void SetupControllers()
    {
        base.SetupControllers();
        RoyaleBoatElement.Fit(View.boats, Model.Players.Count);
        foreach (var (player, card) in BattleRoyaleShowPlayersWindow.InOrder(Model).Zip(View.boats))
        {
            var face = new PlayerAvatarController();
            faces.Add(face);
            card.avatar.ignoreClick = true;
            SetupChild(face, card.avatar, player.Card.Profile!);
        }
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        View.AnimatePlayers(ShowFisheryWindow);
    }

    void ShowFisheryWindow()
    {
        if (Status == Status.Destroyed)
            return;
        Context.Uncover<IBattleRoyaleState>();
        Context.ChangeState<BattleRoyaleShowFisheryWindowState, BattleRoyaleModel>(Model, ChangeStateFlag.Replace);
    }
}

/// <inheritdoc cref="BattleRoyaleShowPlayersWindowState"/>
public sealed class BattleRoyaleShowPlayersWindow : BaseMainView<BattleRoyaleModel>
{
    public required GroundFace water;
    public required List<RoyaleBoatElement> boats;
    public required Label roundText;
    public required LoadableImage fish;
    public required Label stayText;
    public required Label playersCountText;

    protected override void OnModelChanged(BattleRoyaleModel? oldModel, BattleRoyaleModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var round = newModel.CurrentRound!;
        water.Show(round.Fishery.SmallIcon);
        roundText.Text = Phrasel.GetPhrasel("round").Replace("{ROUND}", $"{round.Number}");
        fish.Setup(round.CurrentLure.Fish?.AssetModel?.ToDefaultEntry());
        stayText.Text = round.WhoStays;
        playersCountText.Text = Phrasel
            .GetPhrasel("already-in-game")
            .Replace("{CURRENT_PLAYERS}", $"{newModel.FullPlayersCount}")
            .Replace("{ALL_PLAYERS}", $"{newModel.FullPlayersCount}");
        var players = InOrder(newModel).ToList();
        foreach (var (index, boat) in boats.Index())
        {
            boat.Node.Active = index < players.Count;
            if (!boat.Node.Active)
                continue;
            var who = players[index].Card.Profile!;
            var number = Phrasel.GetPhrasel("battle-royale-player-index").Replace("{X}", $"{players[index].Index + 1}");
            boat.Show(
                who,
                $"{number} {Label.Escape(who.Name)}",
                players[index].IsMe,
                LiveContent.BattleRoyaleSettings.ShowPlayerLevelOnMatching
            );
            // His number comes first, whatever his name is written in.
            boat.nameText.RightToLeft = Layouts.RightToLeft;
        }
    }

    /// <summary>The player's own boat lies in front.</summary>
    internal static IEnumerable<BattleRoyalePlayerModel> InOrder(BattleRoyaleModel match) =>
        match.Players.OrderByDescending(player => player.IsMe).ThenBy(player => player.Index);

    public void AnimatePlayers(Action onEnd)
    {
        const float Apart = .16f;
        var all = boats.Where(each => each.Node.Active).ToList();
        foreach (var (index, boat) in all.Index())
            boat.RowIn(index * Apart);
        Sound.PlaySoundEffect(SoundName.SWOOSH_1);
        Sequence.Run(this, Step.Wait(all.Count * Apart + 2), Step.Call(onEnd));
    }

    [Window(typeof(BattleRoyaleShowPlayersWindowState))]
    public static readonly Template<BattleRoyaleShowPlayersWindow> Window = new(
        "duels/royale-players",
        ui =>
        {
            ui.Place(Fill);
            var water = ui.Ground(Fill, Ground.Water);
            water.Line = .24f;
            var stage = ui.Stage();
            stage.Phrase(Top(100).Inset(200, 20, 200, 0), Skin.Text.Title.Sized(76).Edged(), "royale.players");
            return new()
            {
                water = water,
                boats = RoyaleBoatElement.BuildAll(stage),
                playersCountText = stage.Text(
                    Top(50).Inset(200, 112, 200, 0),
                    Skin.Text.Value.Sized(34).Edged().In(Skin.Sun)
                ),
                roundText = stage.Text(Centre(500, 56).Up(92), Skin.Text.Heading.In(Skin.Sun).Edged()),
                fish = stage.Image(Centre(360, 130).Up(6)),
                stayText = stage.Text(Centre(500, 44).Up(-72), Skin.Text.Value.Sized(32).Edged()),
            };
        }
    )
    {
        Open = Examples.Window<BattleRoyaleShowPlayersWindowState, BattleRoyaleModel>(MatchExamples.Royale),
    };
}

/// <summary>Where it takes place; meanwhile the player is taken there.</summary>
public sealed class BattleRoyaleShowFisheryWindowState
    : BaseWindowState<
        BattleRoyaleShowFisheryWindowState,
        BattleRoyaleShowFisheryMainController,
        BattleRoyaleShowFisheryWindowMainView,
        BattleRoyaleModel,
        DuelsContext
    >,
        IBattleRoyaleState
{
    protected override bool CloseOnNativeBackButtonClicked =>
        Context.Game.BattleRoyaleManager.CurrentBattleRoyale is null;
}

/// <inheritdoc cref="BattleRoyaleShowFisheryWindowState"/>
public sealed class BattleRoyaleShowFisheryMainController
    : BaseMainController<BattleRoyaleShowFisheryWindowMainView, BattleRoyaleModel, DuelsContext>
{
    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        View.Appear(OnAnimationFinished);
    }

    void OnAnimationFinished()
    {
        if (Status != Status.Destroyed)
            Context.Game.BattleRoyaleManager.Travel(Model, OnFisheryChanged);
    }

    void OnFisheryChanged()
    {
        if (Status == Status.Destroyed)
            return;
        Model.NotifyFisheryChanged();
        Context.Uncover<IBattleRoyaleState>();
        Context.ChangeState<BattleRoyaleMainscreenWindowState, BattleRoyaleModel>(Model, ChangeStateFlag.Replace);
    }
}

/// <inheritdoc cref="BattleRoyaleShowFisheryWindowState"/>
public sealed class BattleRoyaleShowFisheryWindowMainView : BaseMainView<BattleRoyaleModel>
{
    public required GroundFace picture;
    public required PhraselText fisheryNameText;
    public required Node card;

    protected override void OnModelChanged(BattleRoyaleModel? oldModel, BattleRoyaleModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var water = newModel.CurrentRound!.Fishery;
        picture.Show(water.SmallIcon);
        fisheryNameText.Setup(water.NoNumberTranslationId);
    }

    public void Appear(Action onEnd)
    {
        card.Scale = new(.3f, .3f, 1);
        Sequence.Run(card, Step.Scale(card, 1, .45f, Curve.OutBack), Step.Wait(1.1f), Step.Call(onEnd));
    }

    [Window(typeof(BattleRoyaleShowFisheryWindowState))]
    public static readonly Template<BattleRoyaleShowFisheryWindowMainView> Window = new(
        "duels/royale-water",
        ui =>
        {
            ui.Place(Fill);
            var water = ui.Ground(Fill, Ground.Water);
            var name = ui.Stage().Phrase(Centre(1600, 180).Up(230), Skin.Text.Praise.Sized(120));
            return new()
            {
                picture = water,
                card = name.Node,
                fisheryNameText = name,
            };
        }
    )
    {
        Open = Examples.Window<BattleRoyaleShowFisheryWindowState, BattleRoyaleModel>(MatchExamples.Royale),
    };
}
