using System.Numerics;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Arena;

/// <summary>A fight of the arena, from the cast until it is decided.</summary>
public sealed class ArenaMinigameState
    : LineWindowState<
        ArenaMinigameState,
        ArenaMinigameMainController,
        ArenaMinigameMainView,
        SimpleMinigameModel,
        BaseMinigameViewModel,
        ArenaContext
    >,
        IMinigameWindowState;

/// <inheritdoc cref="ArenaMinigameState"/>
public sealed class ArenaMinigameMainController : BaseMinigameController<ArenaMinigameMainView, ArenaContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        var fishing = Context.Game.FishingManager;
        if (fishing.CurrentMinigame is { } fight)
            View.Show(fight, Context.Game.ArenaManager.MinigameMainModel.FishContentModel);
        Dispatcher.RegisterEvent(View.OnReelTensionChanged, fishing.TensionChanged);
        Dispatcher.RegisterEvent(View.OnSkipOutcome, fishing.SkipOutcome);
    }
}

/// <inheritdoc cref="ArenaMinigameState"/>
public sealed class ArenaMinigameMainView : BaseMinigameView
{
    public required MinigameTensionElement reel;
    public required IReadOnlyList<BaseView<MinigameModel>> parts;

    public required LoadableImage fishIcon;
    public required PhraselText fishName;
    public required PhraselText rarity;
    public required Label rarityText;

    /// <summary>Once the fish is beaten, a tap hurries the lift along.</summary>
    public required TkButton blende;

    public OrderedDelegate<Vector2> OnReelTensionChanged => reel.reelTensionChangedEvent;
    public OrderedDelegate OnSkipOutcome { get; } = new();

    public void Show(MinigameModel fight, ArenaFishModelContentModel fish)
    {
        reel.Setup(fight);
        foreach (var part in parts)
            part.Setup(fight);
        fishIcon.Setup(fish.Assets.SmallIcon.ToDefaultEntry());
        fishName.Setup(fish.Name);
        rarity.Setup(fish.Rarity?.RarityName ?? "");
        rarityText.Tint = fish.Rarity?.RarityColor ?? Colour.White;
        // The strike is no moment to paint its button.
        ReelFace.PaintAhead(
            MinigameWindowLayout.ReelWidth,
            Vector2.Distance(Node.ToScreen(Vector3.Zero), Node.ToScreen(Vector3.UnitX))
        );
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(blende.OnClick, OnSkipOutcome.Invoke);
    }

    [Window(typeof(ArenaMinigameState), ShowFishery = true, Toasts = ToastMode.BLOCK)]
    public static readonly Template<ArenaMinigameMainView> Window = new(
        "arena/fight",
        ui =>
        {
            ui.Place(Fill);
            var blende = ui.Button(Fill, Colour.White with { A = 0 });
            blende.ClickSound = null;
            var message = MinigameWindowLayout.Praise(ui.Sky("Praise"));
            var warnings = MinigameWindowLayout.Warnings(ui, message);
            // The edges glow behind everything.
            warnings.Node.SiblingIndex = 0;
            var water = ui.Button(Fill, Colour.White with { A = 0 });
            water.ClickSound = null;
            var energy = MinigameWindowLayout.Energy(ui);
            ui.FightPanels(FightStage.Fighting);
            var fish = ui.Sky("Fish").Panel(Top(104).Wide(560).Up(-24), Skin.Panel);
            fish.Add(new FaintBeforeLeap());
            // It falls often here, and must cover neither the fish nor its strength: it stands above where it has gathered.
            var critical = MinigameWindowLayout.CriticalStrike(ui, "arena.strike.falls");
            critical.word.Node.Place(Spot(0, 0, 280, 80).Inset(23, 0, 0, 224));
            critical.word.Style = critical.word.Style.Sized(56);
            var rarity = fish.Phrase(Bottom(34).Inset(200, 0, 20, 0).Up(10), Skin.Text.Small.ToLeft);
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
                    .Show(water, MinigameStage.WAIT_FOR_ACTION, MinigameStage.FIGHTING)
                    .Show(blende, MinigameStage.AFTER_FIGHTING)
                    .Show(
                        fish.Node,
                        MinigameStage.THROW,
                        MinigameStage.PREPARATION,
                        MinigameStage.WAIT_FOR_ACTION,
                        MinigameStage.FIGHTING
                    ),
                fishIcon = fish.Image(Left(170).High(84).Along(14)),
                fishName = fish.Phrase(Top(56).Inset(200, 0, 20, 0).Up(-8), Skin.Text.Title.Sized(44).ToLeft),
                rarity = rarity,
                rarityText = rarity.Get<Label>()!,
                reel = MinigameWindowLayout.Reel(ui, water),
                parts =
                [
                    warnings,
                    message,
                    energy,
                    MinigameWindowLayout.Move(energy.Node),
                    MinigameWindowLayout.Damage(ui, energy),
                    MinigameWindowLayout.Bite(ui),
                    critical,
                    MinigameWindowLayout.Tension(ui.Child("Tension")),
                    Strike(ui.Child("Strike")),
                    Timer(ui.Sky("Timer")),
                ],
                blende = blende,
            };
        }
    )
    {
        Open = ArenaExamples.Fight(wins: true),
        PicturedAfter = 6,
    };

    /// <summary>Where the combo stands in other fights.</summary>
    static CriticalStrikeView Strike(Node part)
    {
        var panel = part.Panel(Spot(0, 0, 246, 158).Inset(40, 0, 0, 50), Skin.Panel);
        var glow = panel.Box(Fill.Inset(6, 6, 6, 6), Skin.Sun with { A = 0 });
        (glow.Radius, glow.CatchesPointer) = (20, false);
        panel.Phrase(Top(46).Inset(16, 20, 16, 0), Skin.Text.Value.Sized(36), "arena.strike");
        panel.Phrase(Top(30).Inset(16, 66, 16, 0), Skin.Text.Label.Sized(24), "arena.strike.gathers");
        return part.Add(
            new CriticalStrikeView
            {
                panel = panel.Node,
                glow = glow,
                progress = panel.Bar(Bottom(26).Inset(22, 0, 22, 18), Skin.Gold),
                effect = panel.Node.Sequence(Step.Punch(panel, .25f, .5f)),
            }
        );
    }

    static MinigameTimerView Timer(Node part)
    {
        var panel = part.Panel(Top(72).Wide(190).Up(-40).Along(400), Skin.Small);
        panel.Icon(Left(46).High(46).Along(16), "timer");
        return part.Add(
            new MinigameTimerView
            {
                panel = panel.Node,
                text = panel.Text(Fill.Inset(76, 0, 16, 0), Skin.Text.Value.Sized(42).ToLeft),
            }
        );
    }
}
