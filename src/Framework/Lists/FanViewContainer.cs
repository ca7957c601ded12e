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
    /// <summary>First it goes so far aside.</summary>
    public Vector2 MoveOutShift { get; init; }
    public float MoveOutRotation { get; init; }
    public float MoveOutScale { get; init; } = 1;
    public float MoveOutTime { get; init; } = .2f;

    /// <summary>Then to its new place.</summary>
    public float MoveInTime { get; init; } = .4f;
    public float OthersTime { get; init; } = .2f;
    public Curve Dynamic { get; init; } = Curve.EaseInOut;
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

    public void MoveToNext(bool immediately = false) => Move(1, immediately);

    public void MoveToPrevious(bool immediately = false) => Move(-1, immediately);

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

    void Move(int by, bool immediately)
    {
        // One after another: a second press during the first is too early.
        if (ElementsCount < 2 || moving is { IsPlaying: true })
            return;
        var travelling = created[Modulo(by > 0 ? SelectedNumber : SelectedNumber - 1)].Element;
        SelectedNumber = Modulo(SelectedNumber + by);
        if (immediately || Animation is not { } way)
            UpdateElementsPositionsImmediately();
        else
            Animate(way, travelling);
        selectedChanged?.Invoke(SelectedNumber);
    }

    void Animate(FanLayoutAnimation way, Node travelling)
    {
        List<Step> steps =
        [
            Step.By(travelling, way.MoveOutShift, way.MoveOutTime, way.Dynamic),
            Step.Join(
                Step.Turn(
                    travelling,
                    travelling.Euler + new Vector3(0, 0, way.MoveOutRotation),
                    way.MoveOutTime,
                    way.Dynamic
                )
            ),
            Step.Join(Step.Scale(travelling, travelling.Scale.X * way.MoveOutScale, way.MoveOutTime, way.Dynamic)),
            Step.Call(Arrange),
        ];
        steps.AddRange(Travel(travelling, way.MoveInTime, way.Dynamic));
        foreach (var (_, element) in created)
            if (element != travelling)
                steps.AddRange(Travel(element, way.OthersTime, way.Dynamic).Select(step => Step.Insert(0, step)));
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
