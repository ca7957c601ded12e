/*
 * Swaps the content of a panel in stages: Setup lets the current group's parts leave, Init hands
 * the next model to the prepare action of its group, and Show brings the new parts in once that
 * action reports that it is done. AnimationState holds the stage, and goes back to Idle when the
 * last part has arrived. The first Setup goes through Initialize instead, which notes where the
 * parts rest and shows or hides them without motion. Prepare actions have to be registered before
 * that first call, or the first model never reaches them.
 */
using System.Numerics;

namespace Tarnhook.Ui.Shared;

/// <summary>
/// Lets the old content of a panel leave before the new one comes: <c>swap.Setup("fish", model)</c>. Contents are groups
/// of parts that slide, fade or move in a way of their own; a part may belong to several.
/// </summary>
public sealed class ContentStateAnimation : Component
{
    public enum State
    {
        Idle = 0,
        Hiding = 1,
        /// <summary>
        /// Lasts until the prepare action calls back, maybe much later; without such an action it
        /// passes within the same call.
        /// </summary>
        Init = 2,
        Showing = 3,
    }

    public enum AnimationType
    {
        Move = 0,
        Color = 1,
        Code = 2,
    }

    /// <summary>How one part comes and goes.</summary>
    public sealed class AnimatedProperty(INode target, AnimationType type = AnimationType.Color)
    {
        public Node Target => target.Node;
        public AnimationType Type => type;

        /// <summary>Null for that of the whole animation.</summary>
        public Vector2? MoveDirection { get; init; }
        public float? MoveDistance { get; init; }
        public string CustomName { get; init; } = "";

        /// <summary>For the type <see cref="AnimationType.Code"/>.</summary>
        public CustomData Custom { get; } = new();
    }

    public sealed class CustomData
    {
        /// <summary>Puts the part where it is while it can be seen, or not.</summary>
        public Action<Node, bool>? Init { get; set; }
        /// <summary>
        /// Without steps of its own a part still counts as finished, so it does not hold up the
        /// others.
        /// </summary>
        public Func<Node, IEnumerable<Step>>? Show { get; set; }
        public Func<Node, IEnumerable<Step>>? Hide { get; set; }
    }

    public sealed record PropertyGroup(string Name, params AnimatedProperty[] Properties);

    readonly Dictionary<string, Action<object?, Action>> init = [];
    readonly Dictionary<Node, Vector2> initPositions = [];
    /// <summary>
    /// Finished ones stay in here until the next CancelAllTweens, which passes over those no longer
    /// live.
    /// </summary>
    readonly List<Sequence> runningTweens = [];
    /// <summary>
    /// Values are boxed anew for each call, so the number 5 set up twice counts as two contents
    /// until SetupComparasion gives another rule. That rule serves all groups and casts both models
    /// to its one type: a group with models of another type would throw.
    /// </summary>
    Func<object?, object?, bool> comparasion = ReferenceEquals;
    string currentGroup = "";
    string nextGroup = "";
    object? currentModel;
    object? nextModel;
    bool wasInitialized;

    public required IReadOnlyList<PropertyGroup> propertyGroups;
    public Vector2 moveDirection = new(-1, 0);
    public float moveDistance = 400;

    /// <summary>Seconds.</summary>
    public float hideTime = .16f;
    public float showTime = .2f;
    public Curve hideDynamic = Curve.EaseIn;
    public Curve showDynamic = Curve.EaseOut;
    public bool canInterruptHide = true;

    public State AnimationState { get; private set; }

    /// <summary>The new content is there.</summary>
    public OrderedDelegate<ContentStateAnimation> Shown { get; } = new();

    /// <summary>The old one begins to leave.</summary>
    public OrderedDelegate<ContentStateAnimation> StopBeShown { get; } = new();

    /// <summary>The first content is there at once; an equal one stays.</summary>
    public void Setup<T>(string groupName, T model, bool forceAnimation = false)
    {
        if (!wasInitialized)
        {
            Initialize(groupName, model);
            return;
        }
        if (!forceAnimation && !ShouldChangeContent(groupName, model))
        {
            if (AnimationState is State.Idle or State.Showing)
                return;
            if (AnimationState == State.Init || canInterruptHide)
            {
                CancelAllTweens();
                Show();
            }
        }
        (nextGroup, nextModel) = (groupName, model);
        // The old content is leaving already. The end of that reads nextGroup and nextModel
        // afresh, so of several new contents set meanwhile only the last is shown, and StopBeShown
        // is not raised again.
        if (AnimationState == State.Hiding)
            return;
        CancelAllTweens();
        StopBeShown.Invoke(this);
        Hide();
    }

    public void Initialize<T>(string groupName, T model)
    {
        // Collected by part, not by property: a part that the shown group shares with another must
        // stay visible when the other group's turn comes in the loop.
        var shown = Find(groupName).Properties.Select(property => property.Target).ToHashSet();
        foreach (var property in propertyGroups.SelectMany(group => group.Properties))
        {
            // Only the first place counts. A shared part may have been moved to its hidden place
            // by an earlier pass, and that must not become its resting place.
            initPositions.TryAdd(property.Target, property.Target.AnchoredPosition);
            InitProperty(property, shown.Contains(property.Target));
        }
        wasInitialized = true;
        Init(groupName, model, playShow: false);
    }

    /// <summary>
    /// Compares with the content that is current, not with the one waiting in nextModel. A null
    /// model on either side counts as a change, so the comparer never gets null.
    /// </summary>
    public bool ShouldChangeContent<T>(string groupName, T model) =>
        wasInitialized
        && (groupName != currentGroup || model is null || currentModel is null || !comparasion(currentModel, model));

    /// <summary>Says which models are the same content; without it only the same object is.</summary>
    public void SetupComparasion<T>(Func<T, T, bool> comparer) =>
        comparasion = (one, other) => comparer((T)one!, (T)other!);

    /// <summary>Prepares the content of a group, and calls the action when it can be shown.</summary>
    public void SetupInitDelegate<T>(string groupName, Action<T, Action> prepare) =>
        init[groupName] = (model, done) => prepare((T)model!, done);

    public void SetupInitDelegate<T>(string groupName, Action<T> prepare) =>
        SetupInitDelegate<T>(
            groupName,
            (model, done) =>
            {
                prepare(model);
                done();
            }
        );

    /// <summary>
    /// Takes the first match within each group, then the last of these: if two groups have a match,
    /// the later group's is returned. Without a name any part of type Code matches, and without a
    /// match the result is null.
    /// </summary>
    public CustomData? GetCustomProperty(string? customName = null) =>
        propertyGroups
            .Select(group =>
                Array.Find(
                    group.Properties,
                    property =>
                        property.Type == AnimationType.Code && (customName is null || property.CustomName == customName)
                )
            )
            .LastOrDefault(property => property is not null)
            ?.Custom;

    public void CancelAllTweens()
    {
        foreach (var tween in runningTweens)
            tween.Live?.Kill();
        runningTweens.Clear();
    }

    protected override void WhenDestroyed() => CancelAllTweens();

    void Hide()
    {
        AnimationState = State.Hiding;
        Run(GenerateHideTween, () => Init(nextGroup, nextModel, playShow: true));
    }

    void Init(string group, object? model, bool playShow)
    {
        (currentGroup, currentModel, AnimationState) = (group, model, State.Init);
        // The first content goes straight to Idle, so Shown is not raised for it.
        Action done = playShow ? Show : () => AnimationState = State.Idle;
        if (init.TryGetValue(group, out var prepare))
            prepare(model, done);
        else
            done();
    }

    void Show()
    {
        AnimationState = State.Showing;
        Run(
            GenerateShowTween,
            () =>
            {
                AnimationState = State.Idle;
                Shown.Invoke(this);
            }
        );
    }

    void Run(Func<AnimatedProperty, IEnumerable<Step>> steps, Action done)
    {
        // While hiding this is still the old group; Init changes currentGroup before Show gets
        // here.
        var properties = Find(currentGroup).Properties;
        var left = properties.Length;
        // The loop has nothing to run for an empty group, so nobody else would call done and the
        // swap would stop here.
        if (left == 0)
            done();
        foreach (var property in properties)
            runningTweens.Add(
                Sequence.Run(
                    property.Target,
                    [
                        .. steps(property),
                        Step.Call(() =>
                        {
                            // The parts run side by side and the slowest decides: with three of
                            // them left goes 2, 1, 0, and only the third goes on to the next
                            // stage.
                            if (--left == 0)
                                done();
                        }),
                    ]
                )
            );
    }

    IEnumerable<Step> GenerateHideTween(AnimatedProperty property) =>
        property.Type switch
        {
            AnimationType.Move => [Step.Anchored(property.Target, HiddenPlace(property), hideTime, hideDynamic)],
            AnimationType.Color => [Step.Fade(property.Target, 0, hideTime, hideDynamic)],
            _ => property.Custom.Hide?.Invoke(property.Target) ?? [],
        };

    IEnumerable<Step> GenerateShowTween(AnimatedProperty property) =>
        property.Type switch
        {
            AnimationType.Move =>
            [
                Step.Anchored(property.Target, initPositions[property.Target], showTime, showDynamic),
            ],
            AnimationType.Color => [Step.Fade(property.Target, 1, showTime, showDynamic)],
            _ => property.Custom.Show?.Invoke(property.Target) ?? [],
        };

    void InitProperty(AnimatedProperty property, bool isVisible)
    {
        if (property.Type == AnimationType.Code)
            property.Custom.Init?.Invoke(property.Target, isVisible);
        else if (property.Type == AnimationType.Move)
            property.Target.AnchoredPosition = isVisible ? initPositions[property.Target] : HiddenPlace(property);
        else
            (property.Target.Get<CanvasGroup>() ?? property.Target.Add(new CanvasGroup())).Alpha = isVisible ? 1 : 0;
    }

    /// <summary>
    /// Counts from the resting place, not from where the part is now, so interrupted moves do not
    /// add up. With the defaults a part resting at (100, 50) hides at (-300, 50).
    /// </summary>
    Vector2 HiddenPlace(AnimatedProperty property)
    {
        var way = property.MoveDirection ?? moveDirection;
        // Only the direction matters, not its length: (0, -3) becomes (0, -1). Normalizing a zero
        // vector would give NaN, so without a direction the part stays where it is.
        var to = way.Length() > .00001f ? Vector2.Normalize(way) : Vector2.Zero;
        return initPositions[property.Target] + to * (property.MoveDistance ?? moveDistance);
    }

    /// <summary>
    /// Throws for an unknown name. On a later Setup that happens only when the new content is to be
    /// shown, after the old one has left.
    /// </summary>
    PropertyGroup Find(string name) => propertyGroups.First(group => group.Name == name);
}
