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
    >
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
        foreach (var (player, card) in Model.Players.OrderBy(player => player.Index).Zip(View.cards))
        {
            var face = new PlayerAvatarController().OverrideOnClickAction(_ => { });
            faces.Add(face);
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
        if (Status != Status.Destroyed)
            Context.Game.GameStateMachine.ChangeState<BattleRoyaleShowFisheryWindowState, BattleRoyaleModel>(
                Model,
                ChangeStateFlag.Replace
            );
    }
}

/// <summary>One of those who take part, or how he has done.</summary>
public sealed class BattleRoyalePlayerCardElement : Component
{
    public required PlayerAvatarView avatar;
    public required Label playerName;
    public required Label level;
    public required Label indexText;

    [States("BASIC", "ME", "WINNER")]
    public required TarnhookStateSwitch isMe;

    public static BattleRoyalePlayerCardElement Build(INode ui, At at)
    {
        var card = ui.Panel(at, Skin.Panel with { Nets = false });
        var rim = card.Box(Top(12).Inset(24, 14, 24, 0), Skin.Sun);
        (rim.Radius, rim.CatchesPointer) = (6, false);
        return card.Node.Add(
            new BattleRoyalePlayerCardElement
            {
                avatar = card.Put(PlayerAvatarView.Element, Centre(140, 140).Up(46)),
                playerName = card.Text(Bottom(46).Inset(12, 0, 12, 0).Up(66), Skin.Text.Value.Sized(29)),
                level = card.Text(Bottom(34).Inset(12, 0, 12, 0).Up(34), Skin.Text.Small.Sized(24)),
                indexText = card.Text(Spot(0, 1, 90, 50).Inset(16, 30, 0, 0), Skin.Text.Value.ToLeft.In(Skin.Quiet)),
                isMe = card
                    .Node.Switch("BASIC", "ME", "WINNER")
                    .Change(
                        rim,
                        r => r.Tint,
                        (r, colour) => r.Tint = colour,
                        null,
                        Colour.White with
                        {
                            A = .1f,
                        },
                        ("ME", Colour.Hex("#2596BA")),
                        ("WINNER", Skin.Sun)
                    ),
            }
        );
    }

    public void Show(PlayerProfileModel player, string state, string index, string below)
    {
        playerName.Text = Label.Escape(player.Name);
        isMe.ChangeState(state);
        (indexText.Text, level.Text) = (index, below);
    }
}

/// <inheritdoc cref="BattleRoyaleShowPlayersWindowState"/>
public sealed class BattleRoyaleShowPlayersWindow : BaseMainView<BattleRoyaleModel>
{
    internal const int Most = 10;

    public required IReadOnlyList<BattleRoyalePlayerCardElement> cards;
    public required Label playersCountText;

    /// <summary>Rows of four or five.</summary>
    internal static IReadOnlyList<BattleRoyalePlayerCardElement> Cards(INode stage)
    {
        var cards = new BattleRoyalePlayerCardElement[Most];
        for (int i = 0; i < Most; i++)
            cards[i] = BattleRoyalePlayerCardElement.Build(stage, Centre(290, 300));
        return cards;
    }

    internal static void Arrange(IReadOnlyList<BattleRoyalePlayerCardElement> cards, int count, float up)
    {
        const float Wide = 316,
            High = 326;
        int inRow = (count + 1) / 2;
        foreach (var (index, card) in cards.Index())
        {
            card.Node.Active = index < count;
            card.Node.AnchoredPosition = new(
                (index % inRow - (inRow - 1) / 2f) * Wide,
                up + (index < inRow ? High / 2 : -High / 2)
            );
        }
    }

    protected override void OnModelChanged(BattleRoyaleModel? oldModel, BattleRoyaleModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        playersCountText.Text = Phrasel
            .GetPhrasel("already-in-game")
            .Replace("{CURRENT_PLAYERS}", $"{newModel.FullPlayersCount}")
            .Replace("{ALL_PLAYERS}", $"{newModel.FullPlayersCount}");
        Arrange(cards, newModel.Players.Count, -40);
        foreach (var (player, card) in newModel.Players.OrderBy(player => player.Index).Zip(cards))
            card.Show(
                player.Card.Profile!,
                player.IsMe ? "ME" : "BASIC",
                Phrasel.GetPhrasel("battle-royale-player-index").Replace("{X}", $"{player.Index + 1}"),
                LiveContent.BattleRoyaleSettings.ShowPlayerLevelOnMatching
                    ? Phrasel.GetPhrasel("royale.level", player.Card.Profile!.Level)
                    : ""
            );
    }

    public void AnimatePlayers(Action onEnd)
    {
        List<Step> steps = [];
        foreach (var card in cards.Where(each => each.Node.Active))
        {
            card.Node.Scale = new(.001f, .001f, 1);
            steps.AddRange(
                Step.Call(() => Sound.PlaySoundEffect(SoundName.BOOSTER_CARD_REVEAL)),
                Step.Scale(card, 1, .22f, Curve.OutBack)
            );
        }
        Sequence.Run(this, [.. steps, Step.Wait(1.2f), Step.Call(onEnd)]);
    }

    [Window(typeof(BattleRoyaleShowPlayersWindowState))]
    public static readonly Template<BattleRoyaleShowPlayersWindow> Window = new(
        "duels/royale-players",
        ui =>
        {
            var picture = ui.Picture(Fill, "ui/underwater");
            (picture.Mode, picture.Keep, picture.Tint) = (PictureMode.Cover, true, Colour.Hex("#8A86C4"));
            var stage = ui.Stage();
            stage.Phrase(Top(90).Inset(200, 56, 200, 0), Skin.Text.Title.Edged(), "royale.players");
            return new()
            {
                cards = Cards(stage),
                playersCountText = stage.Text(Top(50).Inset(200, 142, 200, 0), Skin.Text.Value.Edged()),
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
    >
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

    /// <summary>When the journey fails the match begins all the same.</summary>
    void OnAnimationFinished()
    {
        if (Status == Status.Destroyed)
            return;
        Context.Game.OwnLureManager.Keep();
        if (Model.CurrentRound?.EquippedLure is { } lure)
            Context.Game.LureManager.EquipLureAndChangeFishery(lure, OnFisheryChanged, OnFisheryChanged);
        else
            OnFisheryChanged();
    }

    void OnFisheryChanged()
    {
        if (Status == Status.Destroyed)
            return;
        Model.NotifyFisheryChanged();
        Context.Game.GameStateMachine.ChangeState<BattleRoyaleMainscreenWindowState, BattleRoyaleModel>(
            Model,
            ChangeStateFlag.Replace
        );
    }
}

/// <inheritdoc cref="BattleRoyaleShowFisheryWindowState"/>
public sealed class BattleRoyaleShowFisheryWindowMainView : BaseMainView<BattleRoyaleModel>
{
    public required LoadableImage fisheryImage;
    public required PhraselText fisheryNameText;
    public required Node card;

    protected override void OnModelChanged(BattleRoyaleModel? oldModel, BattleRoyaleModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var water = newModel.CurrentRound!.Fishery;
        fisheryImage.Setup(water.SmallIcon?.ToDefaultEntry());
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
            var picture = ui.Picture(Fill, "ui/underwater");
            (picture.Mode, picture.Keep, picture.Tint) = (PictureMode.Cover, true, Colour.Hex("#8A86C4"));
            var stage = ui.Stage();
            var card = stage.Panel(Centre(800, 460), Skin.Panel with { Nets = false, Radius = 38 });
            return new()
            {
                card = card.Node,
                fisheryImage = card.Image(Top(300).Inset(30, 30, 30, 0)),
                fisheryNameText = card.Phrase(Bottom(100).Inset(20, 0, 20, 0).Up(12), Skin.Text.Title.In(Skin.Sun)),
            };
        }
    )
    {
        Open = Examples.Window<BattleRoyaleShowFisheryWindowState, BattleRoyaleModel>(MatchExamples.Royale),
    };
}
