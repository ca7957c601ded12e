using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Arena;

/// <summary>The fish hangs on the line, and can be turned.</summary>
public sealed class ArenaMinigameOutcomeSuccessWindowState
    : OutcomeWindowState<
        ArenaMinigameOutcomeSuccessWindowState,
        ArenaMinigameOutcomeSuccessController,
        ArenaMinigameOutcomeSuccessView,
        ArenaMinigameOutcomeModel,
        ArenaContext
    >
{
    protected override void OnUpdateState()
    {
        if (Keyboard.Down(KeyCode.Space) || Keyboard.Down(KeyCode.Return))
            Controller.Leave();
    }
}

/// <summary>A catch of the arena.</summary>
public sealed class ArenaMinigameOutcomeModel(ArenaFishPreviewModel fish) : IModel
{
    public ArenaFishModelContentModel FishContentModel { get; } = Content.LiveContent.GetArenaFishModel(fish.Id);
    public string NamePhrasel => FishContentModel.Name;
    public Colour RarityColor => FishContentModel.Rarity?.RarityColor ?? Colour.White;
    public string RarityPhrasel => FishContentModel.Rarity?.RarityName ?? "";

    /// <summary>"on" for a fish that never runs out.</summary>
    public string IsInfiniteState => fish.Total < 0 ? "on" : "off";
    public int Amount => fish.Left;
    public int TotalAmount => fish.Total;
    public string TotalScoreText => fish.CaughtFishPoints.ToString(CultureInfo.CurrentCulture);
}

/// <inheritdoc cref="ArenaMinigameOutcomeSuccessWindowState"/>
public sealed class ArenaMinigameOutcomeSuccessController
    : BaseMainController<ArenaMinigameOutcomeSuccessView, ArenaMinigameOutcomeModel, ArenaContext>
{
    float shownAt;
    LastTaps taps = null!;

    public void Leave()
    {
        if (taps.IsMeant(Clock.Now - shownAt, IMinigameOutcomeState.Standing))
            Context.GoBackToPreviousState();
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        shownAt = Clock.Now;
        taps = new(shownAt);
        Sound.PlaySoundEffect(SoundName.FISH_OUT_BONUS);
        View.SetupFishTarget(Context.Game.FishingManager.Scene.TurnCatch);
    }
}

/// <inheritdoc cref="ArenaMinigameOutcomeSuccessWindowState"/>
public sealed class ArenaMinigameOutcomeSuccessView : TkMainView<ArenaMinigameOutcomeModel>
{
    public required PhraselText fishName;
    public required PhraselText rarityName;
    public required Label rarityText;
    public required Label leftText;
    public required Label totalScoreText;
    public required LoadableImage pointsIcon;
    public required TarnhookStateSwitch infiniteState;
    public required FishRotationDragHandler dragHandler;

    public void SetupFishTarget(Action<float> turn) => dragHandler.Setup(turn);

    protected override void OnModelChanged(ArenaMinigameOutcomeModel? oldModel, ArenaMinigameOutcomeModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        fishName.Setup(newModel.NamePhrasel);
        rarityName.Setup(newModel.RarityPhrasel);
        rarityText.Tint = newModel.RarityColor;
        // Others land them, too: the last one can have been counted twice.
        leftText.Text = $"{Math.Max(0, newModel.Amount)}/{newModel.TotalAmount}";
        totalScoreText.Text = newModel.TotalScoreText;
        infiniteState.ChangeState(newModel.IsInfiniteState);
        pointsIcon.Setup(LiveContent.ArenaGlobalSettings.PointsLargeIcon.ToDefaultEntry("icons/trophy"));
    }

    [Window(typeof(ArenaMinigameOutcomeSuccessWindowState), ShowFishery = true, Toasts = ToastMode.BLOCK)]
    public static readonly Template<ArenaMinigameOutcomeSuccessView> Window = new(
        "arena/won",
        ui =>
        {
            ui.Place(Fill);
            var fish = ui.Child(Left(960), "Fish");
            fish.Add(new HitBox());
            var panel = ui.Stage().Panel(Centre(780, 590).Along(450), Skin.Panel with { Radius = 38 });
            panel.Ribbon(Top(76).Wide(520).Up(40), "arena.won");
            var rarity = panel.Phrase(Top(44).Inset(40, 0, 40, 0).Up(-136), Skin.Text.Value);
            var points = panel.Panel(Top(92).Inset(60, 0, 60, 0).Up(-204), Skin.Well);
            var sign = points.Image(Left(58).High(58).Along(18));
            points.Phrase(Fill.Inset(92, 0, 220, 0), Skin.Text.Value.ToLeft, "arena.points");
            var left = panel.Panel(Top(70).Inset(60, 0, 60, 0).Up(-308), Skin.Well);
            left.Icon(Left(46).High(46).Along(24), "fish");
            left.Phrase(Fill.Inset(92, 0, 220, 0), Skin.Text.Value.Sized(32).ToLeft, "arena.left");
            panel.Phrase(Bottom(40).Inset(40, 0, 40, 0).Up(148), Skin.Text.Small.Sized(30), "arena.won.paid");
            return new()
            {
                closeButton = panel.Button(Bottom(96).Wide(420).Up(36), Skin.Gold, "hunt.on", "right"),
                fishName = panel.Phrase(Top(80).Inset(40, 0, 40, 0).Up(-56), Skin.Text.Title),
                rarityName = rarity,
                rarityText = rarity.Get<Label>()!,
                pointsIcon = sign,
                totalScoreText = points.Text(Right(190).Along(-24), Skin.Text.Title.Sized(58).In(Skin.Sun).ToRight),
                leftText = left.Text(Right(190).Along(-24), Skin.Text.Value.ToRight),
                infiniteState = ui.Switch("off", "on").Show(left.Node, "off"),
                dragHandler = fish.Add(new FishRotationDragHandler()),
            };
        }
    )
    {
        Open = ArenaExamples.Fight(wins: true),
    };
}

/// <summary>The fish has got away: why, and what it has left. It closes by itself.</summary>
public sealed class ArenaMinigameOutcomeFailWindowState
    : OutcomeWindowState<
        ArenaMinigameOutcomeFailWindowState,
        ArenaMinigameOutcomeFailController,
        ArenaMinigameOutcomeFailView,
        ArenaMinigameOutcomeFailModel,
        ArenaContext
    >;

/// <summary>What is left of a fish that has got away.</summary>
public sealed class ArenaMinigameOutcomeFailModel(SimpleMinigameModel fight, MinigameResult result) : IModel
{
    /// <summary>The rules call it a broken line, too.</summary>
    internal const string Slack = "line_slack";

    readonly FishMinigameModel fish = fight.Fish!;

    public float CurrentHpProgress => fish.NormalizedHp;
    public float PreviousHpProgress => fish.MaxHp > 0 ? fish.InitialHp / fish.MaxHp : 0;
    public string CurrentHpText =>
        string.Format(CultureInfo.CurrentCulture, "{0:N0} {1}", fish.CurrentHp, Phrasel.GetPhrasel("arena.hp"));
    public string EndReason =>
        fight.EndReason == MinigameEndReason.LINE_BREAK && result == MinigameResult.FAILURE_LINE_TENSION_TOO_LOW
            ? Slack
            : fight.EndReason ?? MinigameEndReason.FISH_ESCAPED;
    public ILoadEntry? Fish => fish.Asset;
}

/// <inheritdoc cref="ArenaMinigameOutcomeFailWindowState"/>
public sealed class ArenaMinigameOutcomeFailController
    : BaseMainController<ArenaMinigameOutcomeFailView, ArenaMinigameOutcomeFailModel, ArenaContext>
{
    const float duration = 5;

    Sequence? closing;
    float shownAt;
    LastTaps taps = null!;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnClick, Leave);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        shownAt = Clock.Now;
        taps = new(shownAt);
        Sound.PlaySoundEffect(SoundName.FAIL_WINDOW);
    }

    /// <summary>Whoever comes back from another window has the whole time again.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        closing = Sequence.Run(View, Step.Wait(duration), Step.Call(Close));
    }

    protected override void OnPauseState()
    {
        base.OnPauseState();
        closing?.Kill();
    }

    void Leave()
    {
        if (taps.IsMeant(Clock.Now - shownAt, IMinigameOutcomeState.Standing))
            Close();
    }

    void Close() => Context.GoBackToPreviousState();
}

/// <inheritdoc cref="ArenaMinigameOutcomeFailWindowState"/>
public sealed class ArenaMinigameOutcomeFailView : BaseMainView<ArenaMinigameOutcomeFailModel>
{
    public required Bar currentHpBar;

    /// <summary>Behind it: what the fight has begun with.</summary>
    public required Bar startHpBar;
    public required Label hpText;
    public required ModelDisplay fish;
    public required TkButton fullScreenButton;
    public required TarnhookStateSwitch endReason;

    /// <summary>Comforts whoever has hurt it.</summary>
    public required Node wounds;

    public OrderedDelegate OnClick { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(fullScreenButton.OnClick, OnClick.Invoke);
    }

    protected override void OnModelChanged(
        ArenaMinigameOutcomeFailModel? oldModel,
        ArenaMinigameOutcomeFailModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        hpText.Text = newModel.CurrentHpText;
        startHpBar.Value = newModel.PreviousHpProgress;
        currentHpBar.Value = newModel.CurrentHpProgress;
        endReason.ChangeState(newModel.EndReason);
        wounds.Active = newModel.CurrentHpProgress < 1;
        if (newModel.Fish is { } lost)
            MainThread.Forget(fish.Show(lost));
        fish.Ambient = Colour.Hex("#7FA4B8");
        fish.Play("idle");
    }

    [Window(typeof(ArenaMinigameOutcomeFailWindowState), ShowFishery = true, Toasts = ToastMode.BLOCK)]
    public static readonly Template<ArenaMinigameOutcomeFailView> Window = new(
        "arena/lost",
        ui =>
        {
            ui.Place(Fill);
            var everywhere = ui.Button(Fill, Colour.White with { A = 0 });
            everywhere.AsMain();
            var popup = ui.Stage().Popup(Centre(1120, 820), "arena.lost", Ground.CutWater);
            popup.Close.Node.Active = false;
            popup.Node.Add(new CanvasGroup { BlocksPointer = false });
            var fish = popup.Model(Centre(760, 330).Up(20));
            var why = popup.Phrase(
                Top(60).Inset(40, 104, 40, 0),
                Skin.Text.Value.Sized(36).Edged(),
                "arena.lost.escaped"
            );
            var start = popup.Bar(Bottom(58).Inset(190, 0, 190, 0).Up(140), Skin.Gold, 1);
            var current = start.Node.Child().Add(new Bar(Skin.Red) { HasWell = false });
            var wounds = popup.Phrase(
                Bottom(70).Inset(60, 0, 60, 0).Up(40),
                Skin.Text.Value.Sized(32).Edged(),
                "arena.lost.about"
            );
            return new()
            {
                fullScreenButton = everywhere,
                wounds = wounds.Node,
                fish = fish,
                startHpBar = start,
                currentHpBar = current,
                hpText = current.Text(Fill, Skin.Text.Value.Sized(36).Edged()),
                endReason = ui.Switch(
                        MinigameEndReason.FISH_ESCAPED,
                        MinigameEndReason.FAILED_TO_HOOK,
                        MinigameEndReason.TIME,
                        MinigameEndReason.LINE_BREAK,
                        ArenaMinigameOutcomeFailModel.Slack,
                        MinigameEndReason.FISH_DEAD
                    )
                    .Change(
                        why,
                        t => t.TranslationId,
                        (t, key) => t.TranslationId = key,
                        null,
                        "arena.lost.escaped",
                        (MinigameEndReason.FAILED_TO_HOOK, "arena.lost.hook"),
                        (MinigameEndReason.TIME, "arena.lost.time"),
                        (MinigameEndReason.LINE_BREAK, "arena.lost.line"),
                        (ArenaMinigameOutcomeFailModel.Slack, "arena.lost.slack")
                    ),
            };
        }
    )
    {
        Open = ArenaExamples.Fight(wins: false),
    };
}
