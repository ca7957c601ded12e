using System.Numerics;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Monsters;

/// <summary>A fight with a monster, from the cast until it is decided.</summary>
public sealed class MonstersMinigameState
    : LineWindowState<
        MonstersMinigameState,
        MonstersMinigameController,
        MonstersMinigameView,
        SimpleMinigameModel,
        BaseMinigameViewModel,
        MonstersContext
    >,
        IMinigameWindowState;

/// <inheritdoc cref="MonstersMinigameState"/>
public sealed class MonstersMinigameController : BaseMinigameController<MonstersMinigameView, MonstersContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        var fishing = Context.Game.FishingManager;
        if (fishing.CurrentMinigame is { } fight)
            View.Show(fight, Context.Game.MonstersManager.CurrentHunt);
        Dispatcher.RegisterEvent(View.steering.Steered, fishing.TensionChanged);
        Dispatcher.RegisterEvent(View.blende.OnClick, fishing.SkipOutcome);
    }
}

/// <inheritdoc cref="MonstersMinigameState"/>
public sealed class MonstersMinigameView : BaseMinigameView
{
    public required SteeringElement steering;
    public required IReadOnlyList<BaseView<MinigameModel>> parts;

    /// <summary>How much was bet.</summary>
    public required Node bet;
    public required Label betText;

    [States(MonstersMinigameModel.NoBet, "small", "medium", "high", "max")]
    public required TarnhookStateSwitch betStateSwitch;

    /// <summary>Once it is beaten, a tap hurries the lift along.</summary>
    public required TkButton blende;

    public void Show(MinigameModel fight, MonstersMinigameModel? hunt)
    {
        steering.Setup(fight);
        foreach (var part in parts)
            part.Setup(fight);
        betStateSwitch.ChangeState(hunt?.BetState ?? MonstersMinigameModel.NoBet);
        betText.Text = Phrasel.GetPhrasel("monsters.times", hunt?.VouchersAmount ?? 1);
        // While the line flies.
        Sequence.Run(bet, Step.Wait(.5f), Step.Punch(bet, .3f, .5f));
    }

    [Window(typeof(MonstersMinigameState), ShowFishery = true, Toasts = ToastMode.BLOCK)]
    public static readonly Template<MonstersMinigameView> Window = new(
        "monsters/fight",
        ui =>
        {
            ui.Place(Fill);
            var edges = ui.Child("Edges");
            var feedback = edges.Add(
                new GameplayFeedbackView
                {
                    left = Edge(edges.Child(Left(320)), 0),
                    right = Edge(edges.Child(Right(320)), 180),
                }
            );
            var blende = ui.Button(Fill, Colour.White with { A = 0 });
            blende.ClickSound = null;
            var steer = ui.Child("Steering");
            var pool = steer.Child(Centre(360, 90), "Pool").Add(new PoolView());
            var message = MinigameWindowLayout.Praise(ui.Child("Praise"));
            ui.FightPanels(FightStage.Fighting);
            var bet = ui.Panel(Spot(1, 1, 210, 84).Inset(0, 36, 36, 0), Skin.Small);
            bet.Icon(Left(64).High(64).Along(16), "ticket");
            // In the sky: below the water it would lie on the name of the boat.
            var hint = ui.Child(Top(90).Wide(1100).Up(-250), "Hint");
            hint.Phrase(Fill, Skin.Text.Title.Sized(46).Edged(), "monsters.follow");
            return new()
            {
                minigameStage = ui.Switch(
                        MinigameStage.PREPARATION,
                        MinigameStage.INIT,
                        MinigameStage.THROW,
                        MinigameStage.WAIT_FOR_ACTION,
                        MinigameStage.FIGHTING,
                        MinigameStage.AFTER_FIGHTING,
                        MinigameStage.FINISHED
                    )
                    .Show(blende, MinigameStage.AFTER_FIGHTING),
                steering = steer.Add(new SteeringElement { pool = pool, hint = hint }),
                parts =
                [
                    feedback,
                    Progress(ui.Child("Progress")),
                    message.Node.Add(new GameplayPriseView { message = message }),
                    MinigameWindowLayout.Damage(ui),
                    MinigameWindowLayout.Bite(ui),
                    MinigameWindowLayout.CriticalStrike(ui),
                ],
                bet = bet.Node,
                betStateSwitch = ui.Child()
                    .Switch(MonstersMinigameModel.NoBet, "small", "medium", "high", "max")
                    .Show(bet.Node, "small", "medium", "high", "max")
                    .Change(
                        bet,
                        panel => panel.Look,
                        (panel, look) => panel.Look = look,
                        null,
                        Skin.Small,
                        ("medium", Edged(Skin.Green.Light)),
                        ("high", Edged(Skin.Sun)),
                        ("max", Edged(Skin.Hot))
                    ),
                betText = bet.Text(Fill.Inset(84, 0, 16, 0), Skin.Text.Value.Sized(46)),
                blende = blende,
            };
        }
    )
    {
        Open = MonsterExamples.Fight(wins: true),
        PicturedAfter = 6,
    };

    static PanelLook Edged(Colour colour) => Skin.Small with { Edge = 5, EdgeColour = colour };

    static CanvasGroup Edge(Node node, float angle)
    {
        node.Add(
            new Box
            {
                Ramp = new Ramp(
                    (0, Skin.Hot with { A = .85f }),
                    (.4f, Skin.Hot with { A = .3f }),
                    (1, Skin.Hot with { A = 0 })
                ),
                RampAngle = node.IsMirrored ? 180 - angle : angle,
                CatchesPointer = false,
                Keep = true,
            }
        );
        return node.Add(new CanvasGroup());
    }

    static FishingProgressView Progress(Node part)
    {
        var panel = part.Child(Centre(400, 74), "Distance");
        var bar = panel.Bar(Top(42), Skin.Red, 1);
        return part.Add(
            new FishingProgressView
            {
                panel = panel,
                bar = bar,
                strike = panel.Bar(Bottom(22).Inset(30, 0, 30, 0), Skin.Gold),
                valueText = bar.Text(Fill, Skin.Text.Value.Sized(32).Edged()),
            }
        );
    }
}
