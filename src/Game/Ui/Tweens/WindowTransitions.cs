using System.Numerics;

namespace Tarnhook.Ui.Tweens;

/// <summary>On the root of a window: which parts its transitions move.</summary>
public sealed class TransitionParts : Component
{
    /// <summary>Grows and shrinks in a popup transition.</summary>
    public Node? ResizeRoot { get; init; }

    /// <summary>The dimmed ground behind a popup.</summary>
    public Node? Blende { get; init; }
    public IReadOnlyList<MoveInElementDefinition> MoveInElements { get; init; } = [];
}

/// <summary>A part that comes from the side when its window opens, and leaves by the same way.</summary>
/// <param name="Shift">From its place to where it comes from.</param>
public sealed record MoveInElementDefinition(INode Element, Vector2 Shift, float Delay = 0, float Time = .3f);

/// <summary>
/// Ways for windows to come and go that a change asks for by name:
/// <c>Context.ChangeState&lt;T&gt;(oldStateAnimation: "explode", newStateAnimation: "moveIn")</c>.
/// </summary>
public static class WindowTransitions
{
    /// <summary>Units from the middle of the screen.</summary>
    const float FarAway = 1000;
    const float Short = .22f,
        Long = .5f;

    public static IEnumerable<IStateAnimation> All =>
        [
            new Transition("alphaIn", isLeaving: false, window => [Fade(window)]),
            new Transition("alphaOut", isLeaving: true, window => [Fade(window)]),
            new Transition("slideIn", isLeaving: false, window => [Shift(window, new(2 * FarAway, 0), Short)]),
            new Transition("slideOut", isLeaving: true, window => [Shift(window, new(-2 * FarAway, 0), Short)]),
            new Transition("popupIn", isLeaving: false, Popup),
            new Transition("popupOut", isLeaving: true, Popup),
            new Transition("moveIn", isLeaving: false, Elements),
            new Transition("moveOut", isLeaving: true, Elements),
            new Transition("implode", isLeaving: false, Outwards),
            new Transition("explode", isLeaving: true, Outwards),
        ];

    static IEnumerable<Movement> Popup(Node window)
    {
        var parts = window.Below<TransitionParts>();
        yield return Fade(parts?.Blende ?? window);
        if (parts?.ResizeRoot is { } root)
            yield return new(at => root.Scale = new(at, at, 1), Short);
    }

    static IEnumerable<Movement> Elements(Node window) =>
        (window.Below<TransitionParts>()?.MoveInElements ?? []).Select(each =>
            Shift(each.Element.Node, each.Shift, each.Time, each.Delay)
        );

    /// <summary>Each part straight away from the middle; what stands there goes to the right.</summary>
    static IEnumerable<Movement> Outwards(Node window) =>
        (window.Below<TransitionParts>()?.Node ?? window).Children.Select(part =>
        {
            var way = part.RectIn(window).At(.5f, .5f) - window.Rect.At(.5f, .5f);
            return Shift(part, way.Length() < 1 ? new(FarAway, 0) : Vector2.Normalize(way) * FarAway, Long);
        });

    static Movement Fade(Node part)
    {
        var group = part.Get<CanvasGroup>() ?? part.Add(new CanvasGroup());
        return new(at => group.Alpha = at, Short);
    }

    static Movement Shift(Node part, Vector2 shift, float time, float delay = 0)
    {
        var home = part.AnchoredPosition;
        return new(at => part.AnchoredPosition = home + shift * (1 - at), time, delay);
    }

    /// <param name="Show">0 where the part comes from or goes to, 1 as it stands in the window.</param>
    sealed record Movement(Action<float> Show, float Time, float Delay = 0);

    /// <summary>What has left is back in its place when its window is seen again.</summary>
    sealed class Transition(string name, bool isLeaving, Func<Node, IEnumerable<Movement>> begin) : IStateAnimation
    {
        CancellationTokenSource? cancelling;

        public string Name => name;
        public WindowOrder WindowOrder => WindowOrder.MeOnTop;
        public AnimationOrder AnimationOrder => AnimationOrder.Concurrent;

        public void Run(IAnimated state, bool isMainAnimation, Action? onFinish)
        {
            if (state.WindowRoot.Live is { } window)
                MainThread.Forget(Play(window, (cancelling = new()).Token, onFinish));
            else
                onFinish?.Invoke();
        }

        public void Cancel() => cancelling?.Cancel();

        async Task Play(Node window, CancellationToken ct, Action? onFinish)
        {
            var movements = begin(window).ToArray();
            var (from, to) = isLeaving ? (1, 0) : (0, 1);
            foreach (var each in movements)
                each.Show(from);
            await Sequence.RunAsync(
                window,
                ct,
                [.. movements.Select(each => Step.Insert(each.Delay, Step.Value(from, to, each.Time, each.Show)))]
            );
            onFinish?.Invoke();
            await Frames.Until(() => window.IsDestroyed || !isLeaving || !window.ActiveInTree);
            if (!window.IsDestroyed)
                foreach (var each in movements)
                    each.Show(1);
        }
    }
}
