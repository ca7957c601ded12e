using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A value on its way along marks.</summary>
/// <param name="MinValue">At the beginning of the bar.</param>
public sealed record SplitProgressBarModel(
    IReadOnlyList<SplitProgressBarParam> Positions,
    UpdatableModel<float> CurrentValue,
    float MinValue = 0
) : IModel;

/// <summary>A <see cref="SplitProgressBar"/> with something to see at each of its marks.</summary>
public sealed class SplitProgressBarControl : BaseElement<SplitProgressBarModel>
{
    public required SplitProgressBar progressBar;

    /// <summary>As long as the bar.</summary>
    public required Node thresholdsParent;
    public required ITemplate thresholdPrefab;

    readonly List<Node> marks = [];
    Action<Node, int>? initializer;

    /// <summary>Says what a mark shows; called for each, with its place among them.</summary>
    public void SetInitializer(Action<Node, int> show) => initializer = show;

    protected override void OnModelChanged(SplitProgressBarModel? oldModel, SplitProgressBarModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        progressBar.MinValue = newModel.MinValue;
        progressBar.SetPositions(newModel.Positions);
        for (; marks.Count > progressBar.Positions.Count; marks.RemoveAt(marks.Count - 1))
            marks[^1].Destroy();
        while (marks.Count < progressBar.Positions.Count)
            marks.Add(thresholdPrefab.Make(thresholdsParent).Node);
        foreach (var (i, mark) in marks.Index())
        {
            mark.Place(Spot(progressBar.Positions[i].Position, .5f, mark.Size.X, mark.Size.Y));
            initializer?.Invoke(mark, i);
        }
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.CurrentValue, value => progressBar.CurrentValue = value);
    }
}

/// <summary>Bars with marks in layouts.</summary>
public static class MarkedBars
{
    extension(INode ui)
    {
        /// <param name="mark">What stands at each mark.</param>
        public SplitProgressBarControl MarkedBar(At at, Tone tone, ITemplate mark)
        {
            var bar = ui.Bar(at, tone);
            return bar.Node.Add(
                new SplitProgressBarControl
                {
                    progressBar = bar.Node.Add(new SplitProgressBar { bar = bar.Node.Add(new SkinProgressBar(bar)) }),
                    thresholdsParent = bar.Child("Marks"),
                    thresholdPrefab = mark,
                }
            );
        }
    }
}
