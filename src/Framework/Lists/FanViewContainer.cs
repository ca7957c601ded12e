using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>Where an element of a fan stands; 0 is the one in front, the others come behind it.</summary>
public abstract class FanViewContainerParameters
{
    public abstract Vector2 GetAnchoredPosition(int innerPosition);
    public abstract Vector3 GetLocalEulerAngles(int innerPosition);
    public abstract Vector3 GetLocalScale(int innerPosition);
}

/// <summary>Each element is moved, turned and shrunk by so much more than the one before it.</summary>
public sealed class DefaultFanViewContainerParameters(
    Vector2 elementShift = default,
    float elementRotation = 0,
    float elementScale = 1
) : FanViewContainerParameters
{
    public override Vector2 GetAnchoredPosition(int innerPosition) => elementShift * innerPosition;

    public override Vector3 GetLocalEulerAngles(int innerPosition) => new(0, 0, elementRotation * innerPosition);

    public override Vector3 GetLocalScale(int innerPosition) => new(MathF.Pow(elementScale, innerPosition));
}

/// <summary>How the front card goes to the back of a fan, or comes from there, while the others move up.</summary>
public sealed record FanLayoutAnimation
{
    public HideOrShowAnimationOptions HideAnimation { get; init; } = new();

    /// <summary>Only how it goes aside: it waits and comes in as one that hides.</summary>
    public HideOrShowAnimationOptions ShowAnimation { get; init; } = new();
    public MoveAnimationOptions MoveAnimation { get; init; } = new();

    /// <summary>A card first goes aside, then to its new place.</summary>
    public sealed record HideOrShowAnimationOptions
    {
        public Vector2 MoveOutShift { get; init; }
        public float MoveOutRotation { get; init; }
        public float MoveOutScale { get; init; } = 1;
        public float MoveOutDelay { get; init; }

        /// <summary>Of the way aside, and of the way to its new place.</summary>
        public float MoveOutTime { get; init; } = .2f;
        public Curve MoveOutDynamic { get; init; } = Curve.Line;
        public float MoveInDelay { get; init; }

        /// <summary>Of the turn and the other size that it takes aside.</summary>
        public float MoveInTime { get; init; } = .4f;
        public Curve MoveInDynamic { get; init; } = Curve.Line;
    }

    /// <summary>All other cards.</summary>
    public sealed record MoveAnimationOptions
    {
        public float Delay { get; init; }
        public float Time { get; init; } = .2f;
        public Curve Dynamic { get; init; } = Curve.Line;
    }
}

/// <summary>Cards in a fan: one in front, the others behind it in their order.</summary>
public class FanViewContainer : ViewContainer
{
    readonly List<ViewContainerCreatedElement> created = [];
    Sequence? moving;

    /// <summary>Another element is in front.</summary>
    public event Action<int>? selectedChanged;

    public FanViewContainerParameters Parameters { get; init; } = new DefaultFanViewContainerParameters();

    /// <summary>Without one the cards change places at once.</summary>
    public FanLayoutAnimation? Animation { get; init; }
    public int SelectedNumber { get; set; }
    public override int ElementsCount => Adapter?.Count ?? 0;
    public override List<ViewContainerCreatedElement> CreatedElements => created;

    public override Rect GetRectForElement(int position) => new(0, 0, Node.Size.X, Node.Size.Y);

    /// <param name="silent">At once, and nobody is told.</param>
    public void MoveToNext(bool immediately = false, bool silent = false) => Move(1, immediately, silent);

    public void MoveToPrevious(bool immediately = false) => Move(-1, immediately, false);

    /// <summary>0 for the one in front.</summary>
    public int ToInnerPosition(int position) => Modulo(position - SelectedNumber);

    protected override void BeforeAdapterChanged()
    {
        moving?.Kill();
        for (var i = created.Count - 1; i >= 0; i--)
            Cache.Push(created[i].Element);
        created.Clear();
    }

    protected override void OnAdapterChanged()
    {
        for (var i = 0; i < Adapter!.Count; i++)
            created.Add(new(i, Cache.Pop(i)));
        UpdateElementsPositionsImmediately();
    }

    protected override void OnReordered(List<int> reorderList, List<ViewContainerReorderElement>? moved)
    {
        BeforeAdapterChanged();
        OnAdapterChanged();
    }

    protected override void LetGo(Node element) => Cache.Push(element);

    void Move(int by, bool immediately, bool silent)
    {
        // One after another: a second press during the first is too early.
        if (ElementsCount < 2 || moving is { IsPlaying: true })
            return;
        var travelling = created[Modulo(by > 0 ? SelectedNumber : SelectedNumber - 1)].Element;
        SelectedNumber = Modulo(SelectedNumber + by);
        if (immediately || Animation is not { } way)
        {
            UpdateElementsPositionsImmediately();
            if (!silent)
                selectedChanged?.Invoke(SelectedNumber);
            return;
        }
        Animate(way, by > 0 ? way.HideAnimation : way.ShowAnimation, travelling);
        selectedChanged?.Invoke(SelectedNumber);
    }

    void Animate(FanLayoutAnimation way, FanLayoutAnimation.HideOrShowAnimationOptions own, Node travelling)
    {
        var (hide, others) = (way.HideAnimation, way.MoveAnimation);
        var aside = travelling.Euler + new Vector3(0, 0, own.MoveOutRotation);
        var size = travelling.Scale.X * own.MoveOutScale;
        List<Step> steps =
        [
            Step.Wait(hide.MoveOutDelay),
            Step.By(travelling, own.MoveOutShift, own.MoveOutTime, own.MoveOutDynamic),
            Step.Join(Step.Turn(travelling, aside, own.MoveInTime, own.MoveInDynamic)),
            Step.Join(Step.Scale(travelling, size, own.MoveInTime, own.MoveInDynamic)),
            Step.Wait(hide.MoveInDelay),
            Step.Call(Arrange),
        ];
        steps.AddRange(Travel(travelling, hide.MoveOutTime, hide.MoveOutDynamic));
        foreach (var (_, element) in created)
            if (element != travelling)
                steps.AddRange(
                    Travel(element, others.Time, others.Dynamic).Select(step => Step.Insert(others.Delay, step))
                );
        moving = Sequence.Run(this, [.. steps, Step.Call(UpdateElementsPositionsImmediately)]);
    }

    IEnumerable<Step> Travel(Node element, float seconds, Curve curve)
    {
        var to = ToInnerPosition(created.FindIndex(e => e.Element == element));
        // The short way round.
        var turn = element.Euler.Z + MathF.IEEERemainder(Parameters.GetLocalEulerAngles(to).Z - element.Euler.Z, 360);
        return
        [
            Step.Anchored(element, Parameters.GetAnchoredPosition(to), seconds, curve),
            Step.Join(Step.Turn(element, new(0, 0, turn), seconds, curve)),
            Step.Join(Step.Scale(element, Parameters.GetLocalScale(to).X, seconds, curve)),
        ];
    }

    void UpdateElementsPositionsImmediately()
    {
        foreach (var (position, element) in created)
        {
            var inner = ToInnerPosition(position);
            element.AnchoredPosition = Parameters.GetAnchoredPosition(inner);
            element.Euler = Parameters.GetLocalEulerAngles(inner);
            element.Scale = Parameters.GetLocalScale(inner);
        }
        Arrange();
    }

    void Arrange()
    {
        for (var i = 0; i < created.Count; i++)
            created[Modulo(SelectedNumber - 1 - i)].Element.SiblingIndex = i;
    }

    int Modulo(int value)
    {
        var count = Math.Max(1, ElementsCount);
        return (value % count + count) % count;
    }
}
