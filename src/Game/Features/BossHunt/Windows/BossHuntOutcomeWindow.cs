using System.Globalization;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Toolkit;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

/// <summary>How a fight with a boss has ended. The space bar goes on, too.</summary>
public abstract class BossHuntResultState<TState>
    : OutcomeWindowState<
        TState,
        BossHuntOutcomeController,
        BossHuntOutcomeWindow,
        BossHuntMinigameOutcomeModel,
        FightContext
    >
    where TState : BossHuntResultState<TState>
{
    public override void OnNativeBackButtonClicked() => Controller.Leave();

    protected override void OnUpdateState()
    {
        if (Keyboard.Down(KeyCode.Space))
            Controller.Leave();
    }
}

/// <summary>The boss hangs on the line.</summary>
public sealed class BossHuntOutcomeWindowState : BossHuntResultState<BossHuntOutcomeWindowState>;

/// <summary>The boss has got away, and what was taken from it counts a little.</summary>
public sealed class BossHuntOutcomeFailureWindowState : BossHuntResultState<BossHuntOutcomeFailureWindowState>;

/// <summary>A new boss leads on to its place in the album.</summary>
public sealed class BossHuntOutcomeController
    : BaseController<BossHuntOutcomeWindow, BossHuntMinigameOutcomeModel, FightContext>
{
    float shownAt;
    LastTaps taps = null!;
    bool isLeaving;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CloseButtonClicked, Leave);
        Dispatcher.RegisterEvent(View.FishTapped, OnFishTapped);
        Dispatcher.RegisterEvent(View.FishTurned, degrees => Context.Game.FishingManager.Scene.TurnCatch(degrees));
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        shownAt = Clock.Now;
        taps = new(shownAt);
        if (Model.Success)
            Sound.PlaySmall("boss-won");
        else
            Sound.PlaySoundEffect(SoundName.FAIL_WINDOW);
        View.PlayWindowAnimation();
    }

    void OnFishTapped()
    {
        if (!Model.Success)
            return;
        Sound.PlaySoundEffect(SoundName.FISH_SPLASH);
        Context.Game.FishingManager.Scene.WiggleCatch();
    }

    public void Leave()
    {
        if (isLeaving || !taps.IsMeant(Clock.Now - shownAt, IMinigameOutcomeState.Standing))
            return;
        isLeaving = true;
        if (Model is { IsNewBoss: true, Collection: { } collection })
            Context.Game.GameStateMachine.ChangeState<
                BossCollectionsNewBossCaughtWindowState,
                BossCollectionsNewBossCaughtWindowModel
            >(new(collection, Model.Boss), ChangeStateFlag.Replace);
        else
            Context.GoBackToPreviousState();
    }
}

/// <summary>What the fight has brought, counted before the player's eyes.</summary>
public sealed class BossHuntOutcomeWindow : TkMainView<BossHuntMinigameOutcomeModel>
{
    const float DegreesForUnit = .35f;

    public required PhraselText nameText;
    public required Label weightText;
    public required BossHuntPointsElement baseScore;
    public required BossHuntPointsElement bossPassMultiplier;
    public required BossHuntPointsElement ticketsSpent;
    public required BossHuntPointsElement totalScore;
    public required ViewContainer medalElementsLayout;
    public required BossHuntNewBossMedalElement newBossMedalElement;
    public required Node panel;

    /// <summary>On the hanging fish; none after a failure.</summary>
    public GestureHandlers? fishTouchListener;

    /// <summary>Only after a failure: the one that is still out there.</summary>
    public BossDisplay? fishModelRenderer;
    public GroundFace? background;
    public Label? reason;

    public OrderedDelegate FishTapped { get; } = new();
    public OrderedDelegate<float> FishTurned { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        fishTouchListener?.tap.Add(OnTapped);
        fishTouchListener?.move.Add(OnDragged);
    }

    protected override void UnregisterEvents()
    {
        fishTouchListener?.tap.Remove(OnTapped);
        fishTouchListener?.move.Remove(OnDragged);
        base.UnregisterEvents();
    }

    bool OnTapped(TouchInfo touch)
    {
        FishTapped.Invoke();
        return true;
    }

    bool OnDragged(PanInfo pan)
    {
        FishTurned.Invoke(-pan.Delta.X * DegreesForUnit);
        return true;
    }

    protected override void OnModelChanged(
        BossHuntMinigameOutcomeModel? oldModel,
        BossHuntMinigameOutcomeModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        nameText.Setup(newModel.Boss.NameId);
        weightText.Text = newModel.Success ? Phrasel.Values.WeightConverter.Convert(newModel.Weight) : "";
        reason?.Text = newModel.Reason;
        background?.Show(newModel.Boss.Background);
        fishModelRenderer?.Show(newModel.Boss);
        baseScore.Setup(new(newModel.TotalScore, true, true));
        bossPassMultiplier.Setup(new(newModel.BossPassMultiplier, false, newModel.BossPassMultiplier > 1));
        ticketsSpent.Setup(new(newModel.BetMultiplier, false, newModel.BetMultiplier > 0));
        totalScore.Setup(new(newModel.ProgressionScore, true, true));
        medalElementsLayout.Setup(
            new TkUniformListAdapter<BossHuntMinigameMedalModel>(BossHuntMedalElement.Element, newModel.Medals)
        );
        newBossMedalElement.Node.Active = newModel.IsNewBoss;
        if (newModel.IsNewBoss)
            newBossMedalElement.Setup(newModel.NewBossMedalModel);
    }

    public void PlayWindowAnimation() =>
        Sequence.Run(
            panel,
            Step.Scale(panel, .86f, 0),
            Step.Fade(panel, 0, 0),
            Step.Scale(panel, 1, .3f, Curve.OutBack),
            Step.Join(Step.Fade(panel, 1, .2f)),
            Step.Call(() =>
            {
                baseScore.Count();
                totalScore.Count();
            })
        );

    [Window(typeof(BossHuntOutcomeWindowState), ShowFishery = true, Toasts = ToastMode.BLOCK)]
    public static readonly Template<BossHuntOutcomeWindow> Won = new(
        "hunt/won",
        ui =>
        {
            ui.Place(Fill);
            var fish = ui.Child(Left(860), "Fish");
            fish.Add(new HitBox());
            var window = Build(ui.Stage(), Centre(860, 800).Along(430), isWon: true);
            window.fishTouchListener = fish.Add(new GestureHandlers());
            return window;
        }
    )
    {
        Open = BossHuntExamples.Fight(wins: true),
    };

    [Window(typeof(BossHuntOutcomeFailureWindowState), Toasts = ToastMode.BLOCK)]
    public static readonly Template<BossHuntOutcomeWindow> Lost = new(
        "hunt/lost",
        ui =>
        {
            ui.Place(Fill);
            var water = ui.Ground(Fill, Ground.CutWater);
            var stage = ui.Stage();
            var boss = stage.Boss(Centre(900, 560).Along(-470).Up(-40));
            var window = Build(stage, Centre(860, 780).Along(430), isWon: false);
            (window.background, window.fishModelRenderer) = (water, boss);
            window.reason = window.panel.Text(Top(196).Inset(50, 0, 50, 0).Up(-128), Skin.Text.Body.Sized(32));
            return window;
        }
    )
    {
        Open = BossHuntExamples.Fight(wins: false),
    };

    static BossHuntOutcomeWindow Build(Node ui, At at, bool isWon)
    {
        var panel = ui.Panel(at, Skin.Panel with { Radius = 38 });
        var title = Top(76).Wide(520).Up(40);
        _ = isWon ? panel.Ribbon(title, "hunt.won") : panel.GreyRibbon(title, "hunt.lost");
        var medals = panel.List(Top(150).Inset(40, 0, 40, 0).Up(-246), Flow.Right(14).InMiddle());
        // One that got away has neither weight nor medals.
        var points = panel.Child(Top(250).Inset(50, 0, 50, 0).Up(isWon ? -402 : -334), "Points");
        points.Add(new VerticalGroup { Spacing = 6, Align = new(.5f, 1) });
        return new()
        {
            panel = panel.Node,
            // Clear of the sign for a new one.
            nameText = panel.Phrase(Top(76).Inset(160, 0, 160, 0).Up(-46), Skin.Text.Title),
            weightText = panel.Text(Top(124).Inset(40, 0, 40, 0).Up(-118), Skin.Text.Hero.Sized(98).Edged()),
            medalElementsLayout = medals,
            newBossMedalElement = panel.Put(BossHuntNewBossMedalElement.Element, Spot(1, 1, 210, 210).Along(56).Up(84)),
            baseScore = points.Put(BossHuntPointsElement.Of("hunt.score", "hunt.score.hint", "fish"), Centre(760, 58)),
            ticketsSpent = points.Put(
                BossHuntPointsElement.Of("hunt.score.bet", "hunt.score.bet.hint", "ticket"),
                Centre(760, 58)
            ),
            bossPassMultiplier = points.Put(
                BossHuntPointsElement.Of("hunt.score.pass", "hunt.score.pass.hint", "medal"),
                Centre(760, 58)
            ),
            totalScore = points.Put(
                BossHuntPointsElement.Of("hunt.score.all", "hunt.score.all.hint", "star"),
                Centre(760, 64)
            ),
            closeButton = panel
                .Button(Bottom(96).Wide(420).Up(36), isWon ? Skin.Gold : Skin.Blue, "hunt.on", "right")
                .AsMain(),
        };
    }
}

/// <param name="Value">Points, or by how much they are multiplied.</param>
public sealed record BossHuntPointsElementModel(float Value, bool IsValueAnimated, bool IsEnabled) : IModel;

/// <summary>A line of the reckoning.</summary>
public sealed class BossHuntPointsElement : BaseView<BossHuntPointsElementModel>
{
    const float CountTime = .7f;

    public required Label text;

    protected override void OnModelChanged(BossHuntPointsElementModel? oldModel, BossHuntPointsElementModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Node.Active = newModel.IsEnabled;
        Show(newModel.IsValueAnimated ? 0 : newModel.Value);
    }

    void Show(float value) =>
        text.Text = Model.IsValueAnimated
            ? $"{(int)value:N0}"
            : Phrasel.Values.MultiplicationSignConverter.Convert(value.ToString("0.##", CultureInfo.CurrentCulture));

    /// <summary>From nothing up to its value.</summary>
    public void Count()
    {
        if (Model.IsValueAnimated)
            Sequence.Run(text, Step.Value(0, Model.Value, CountTime, Show, Curve.EaseOut));
    }

    public static Template<BossHuntPointsElement> Of(string titleKey, string tooltipKey, string icon) =>
        new(
            $"hunt/points/{icon}",
            ui =>
            {
                ui.Place(Centre(760, 58));
                var line = ui.Panel(Fill.Inset(0, 3, 0, 3), Skin.Well);
                line.Icon(Left(42).High(42).Along(14), icon);
                line.Phrase(Fill.Inset(74, 0, 230, 0), Skin.Text.Value.Sized(32).ToLeft, titleKey);
                line.Hint(Right(40).High(40).Along(-12), tooltipKey);
                return new() { text = line.Text(Right(170).Along(-66), Skin.Text.Value.Sized(38).ToRight) };
            }
        );
}

/// <summary>An honour.</summary>
public sealed class BossHuntMedalElement : BaseElement<BossHuntMinigameMedalModel>
{
    public required LoadableImage iconContent;
    public required PhraselText titleContent;
    public required PhraselText subtitleContent;
    public required Label title;

    protected override void OnModelChanged(BossHuntMinigameMedalModel? oldModel, BossHuntMinigameMedalModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        iconContent.Setup(newModel.Icon.ToDefaultEntry());
        titleContent.Node.Active = newModel.TitleId.Length > 0;
        titleContent.Setup(newModel.TitleId);
        title.Style = title.Style with
        {
            Colour = newModel.TextColor,
            Bottom = newModel.TextGradientColor,
            ShadowColour = newModel.ShadowColor,
        };
        subtitleContent.Node.Active = newModel.SubtitleId.Length > 0;
        subtitleContent.Setup(newModel.SubtitleId);
    }

    public static readonly Template<BossHuntMedalElement> Element = new(
        "hunt/medal",
        ui =>
        {
            ui.Place(Centre(240, 146));
            var plate = ui.Panel(Fill.Inset(2, 4, 2, 4), Skin.Tile with { Shadow = 4 });
            var title = plate.Phrase(Top(38).Inset(10, 0, 10, 0).Up(-70), Skin.Text.Small.Sized(28));
            return new()
            {
                iconContent = plate.Image(Top(58).Wide(58).Up(-10)),
                titleContent = title,
                title = title.Get<Label>()!,
                subtitleContent = plate.Phrase(Top(30).Inset(10, 0, 10, 0).Up(-104), Skin.Text.Label.Sized(23)),
            };
        }
    );
}

/// <summary>For the first of its kind.</summary>
public sealed class BossHuntNewBossMedalElement : BaseView<BossHuntNewBossMedalModel>
{
    public required LoadableImage trophyIconContent;
    public required PhraselText ribbonTextContent;
    public required PhraselText mainTextContent;

    protected override void OnModelChanged(BossHuntNewBossMedalModel? oldModel, BossHuntNewBossMedalModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        trophyIconContent.Setup(newModel.TrophyIcon.ToDefaultEntry());
        ribbonTextContent.Setup(newModel.RibbonTextId);
        mainTextContent.Setup(newModel.MainTextId);
    }

    public static readonly Template<BossHuntNewBossMedalElement> Element = new(
        "hunt/new-boss",
        ui =>
        {
            ui.Place(Centre(210, 210));
            var plate = ui.Panel(
                Centre(190, 190),
                Skin.Tile with
                {
                    Top = Skin.Gold.Light,
                    Bottom = Skin.Gold.Body,
                    Radius = 999,
                }
            );
            var ribbon = ui.Panel(Bottom(50).Inset(-16, 0, -16, 0).Up(24), Skin.Label);
            return new()
            {
                trophyIconContent = plate.Image(Top(100).Wide(100).Up(-14)),
                ribbonTextContent = ribbon.Phrase(Fill.Inset(10, 0, 10, 0), Skin.Text.Small.Sized(28)),
                mainTextContent = ui.Phrase(Bottom(32).Wide(242).Up(-12), Skin.Text.Small.Edged()),
            };
        }
    );
}
