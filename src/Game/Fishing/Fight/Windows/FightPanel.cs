using System.Reflection;
using Tarnhook.Features.BattlePass;
using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>The windows of a fight in which a panel is seen.</summary>
[Flags]
public enum FightStage
{
    Waiting = 1,
    Fighting = 2,
    Outcome = 4,
}

/// <summary>Where a panel stands. Several line up.</summary>
public enum FightPlace
{
    /// <summary>In the middle of the upper edge, side by side; once the fish hangs there, below it.</summary>
    Above,

    /// <summary>Below the button that leads back.</summary>
    Left,

    /// <summary>Above the reel.</summary>
    Right,

    /// <summary>On the deck, side by side.</summary>
    Deck,
}

/// <summary>On a <see cref="FightPanel"/>: the windows of a fight find it by this.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class FightPanelAttribute(FightPlace place, FightStage stages = FightStage.Waiting | FightStage.Fighting)
    : Attribute
{
    public FightPlace Place => place;
    public FightStage Stages => stages;
}

/// <summary>A part that a feature shows in the windows of a fight. Each window makes its own, over the same model.</summary>
public abstract class FightPanel : Component
{
    /// <returns>Whether the panel has to do with this fight.</returns>
    internal abstract bool Setup(IController window, TarnhookContext context, MinigameModel fight);
}

/// <inheritdoc/>
public abstract class FightPanel<TView, TModel, TViewModel, TController, TContext> : FightPanel
    where TView : Component, IView<TViewModel>
    where TController : class, IController<TView, TModel, TViewModel, TContext>, new()
    where TContext : BaseContext, new()
    where TModel : class
{
    TView? view;
    TController? controller;
    IController? owner;

    protected Game Game { get; private set; } = null!;

    protected abstract Template<TView> Template { get; }

    /// <summary>What the panel shows of this fight; none when it has nothing to do with it.</summary>
    protected abstract TModel? ModelOf(MinigameModel fight);

    internal override bool Setup(IController window, TarnhookContext context, MinigameModel fight)
    {
        Game = context.Game;
        if (ModelOf(fight) is not { } model)
            return false;
        if (view is null)
        {
            view = Template.Make(Node);
            Node.SetSize(view.Node.Size.X, view.Node.Size.Y);
        }
        // The view outlives its window, which is kept for the next fight; a controller does not.
        if (owner != window)
            (owner, controller) = (window, new());
        window.SetupChild(controller!, view, model, context.Of<TContext>());
        return true;
    }
}

/// <summary>Room for panels in a window of a fight.</summary>
public sealed class FightPanels : Component, IWindowPart
{
    static readonly Lazy<(Type Type, FightPanelAttribute About)[]> known = new(() =>
        [
            .. from type in Marked.Types<FightPanelAttribute>(typeof(FightPanel).Assembly)
            orderby type.Name
            select (type, type.GetCustomAttribute<FightPanelAttribute>()!),
        ]
    );

    const int MostAtOnce = 3;

    /// <summary>Of a window where a third would lie on the tail of the fish.</summary>
    const float Lowest = 1000;

    readonly List<FightPanel> panels = [];

    public required FightStage Stage { get; init; }
    public required IReadOnlyDictionary<FightPlace, Node> Places { get; init; }

    public void Setup(IController window)
    {
        var context = window.ContextOf<FightContext>();
        var fight = context.Game.FishingManager.CurrentMinigame;
        if (panels.Count == 0)
            foreach (var (type, about) in known.Value.Where(panel => panel.About.Stages.HasFlag(Stage)))
                panels.Add(
                    Places[about.Place]
                        .Child(Centre(0, 0), type.Name)
                        .Add((FightPanel)Activator.CreateInstance(type, true)!)
                );
        // More would hide the fish.
        var room =
            Stage != FightStage.Outcome ? int.MaxValue
            : Node.Size.Y < Lowest ? MostAtOnce - 1
            : MostAtOnce;
        foreach (var panel in panels.OrderBy(Turn))
        {
            var isShown = false;
            // What he has not read here he is told ashore.
            if (fight is not null && (room > 0 || panel is not PowerCatchPanel))
                Faults.Run(() => isShown = panel.Setup(window, context, fight));
            panel.Node.Active = isShown && room-- > 0;
        }
        List<WordsInTheSky> told = [];
        Node.All(told, inactive: true);
        var left =
            Places[FightPlace.Left].Children.Where(panel => panel.Active).Max(panel => (float?)panel.Size.X) ?? 0;
        foreach (var words in told)
            words.KeepClearOf(left);
    }

    /// <summary>
    /// First what the fish has brought. Power counts on by itself, and so do the stars of a pass: an event says what to do.
    /// </summary>
    static int Turn(FightPanel panel) =>
        panel switch
        {
            GiftCatchPanel => 0,
            PowerCatchPanel or BattlePassCatchPanel => 2,
            _ => 1,
        };
}

/// <summary>
/// Where warnings and moves are told: in the empty half of the sky, away from the rod and from the fish, below what a match
/// shows there and beside what it shows at the left.
/// </summary>
sealed class WordsInTheSky : Component
{
    /// <summary>Of a card, which is what stands there most of the time.</summary>
    const float Usual = 208;

    /// <param name="panels">How wide they are.</param>
    public void KeepClearOf(float panels)
    {
        // They make way for a camera in the edge of the display.
        var covered = (1 - TKSafeArea.Free.YMax) * (Node.Parent?.Size.Y ?? 0);
        Node.Place(Spot(0, 1, 760, 200).Inset(Math.Max(Usual, FightPanelsBuilder.Edge + panels), 226 + covered, 0, 0));
    }
}

/// <summary>Lays things on the bow. In a flat window it lies too deep for that: they would hide the name of the boat.</summary>
sealed class OnDeck : Component
{
    static readonly At before = Bottom(100).Wide(560).Up(69),
        beside = Bottom(100).Wide(560).Along(-640).Up(4);

    /// <summary>Of a window where the name still lies above them.</summary>
    const float Lowest = 1000;

    public required Node Things { get; init; }

    protected override void WhenEnabled() => Lay();

    protected override void WhenResized() => Lay();

    void Lay() => Things.Place(Node.Size.Y < Lowest ? beside : before);
}

/// <summary>Panels in layouts.</summary>
public static class FightPanelsBuilder
{
    const float Gap = 14;

    /// <summary>From the edge of the window to the panels.</summary>
    public const float Edge = 30;

    extension(INode ui)
    {
        /// <summary>All of the window but what a camera covers in the upper edge of the display.</summary>
        internal Node Sky(string name)
        {
            var sky = ui.Child(Fill, name);
            sky.Add(new TKSafeArea { ApplyToSides = TKSafeArea.Sides.Top });
            return sky;
        }

        /// <summary>The layout line is all it takes: features bring the panels.</summary>
        /// <param name="isLost">Nothing hangs there, so the sky is free.</param>
        public void FightPanels(FightStage stage, bool isLost = false)
        {
            var above = stage == FightStage.Outcome && !isLost ? BelowTheCatch(ui) : InTheSky(ui);
            var left = ui.Child(Left(420).Inset(Edge, 130, 0, 260), "Panels left");
            left.Add(new VerticalGroup { Spacing = Gap, Align = new(0, 1) });
            var right = ui.Child(Right(420).Inset(0, 130, Edge, 400), "Panels right");
            right.Add(new VerticalGroup { Spacing = Gap, Align = new(1, 1) });
            var deck = ui.Child(Bottom(90), "Panels on deck");
            deck.Add(new HorizontalGroup { Spacing = Gap, Align = new(.5f, .5f) });
            ui.Child(Fill, "Bow").Add(new OnDeck { Things = deck });
            ui.Node.Add(
                new FightPanels
                {
                    Stage = stage,
                    Places = new Dictionary<FightPlace, Node>
                    {
                        [FightPlace.Above] = above,
                        [FightPlace.Left] = left,
                        [FightPlace.Right] = right,
                        [FightPlace.Deck] = deck,
                    },
                }
            );
        }
    }

    static Node InTheSky(INode ui)
    {
        var row = ui.Sky("Sky").Child(Top(120).Inset(140, 24, 140, 0), "Panels above");
        row.Add(new HorizontalGroup { Spacing = Gap, Align = new(.5f, 1) });
        return row;
    }

    /// <summary>Above hang the fish and the ribbon of a record.</summary>
    static Node BelowTheCatch(INode ui)
    {
        var pile = ui.Child(Spot(0, 0, 840, 260).Inset(30, 0, 0, 16).Turn(0, 0), "Panels below");
        pile.Scale = new(.8f);
        pile.Add(new VerticalGroup { Spacing = 9, Align = new(0, 0) });
        return pile;
    }
}
