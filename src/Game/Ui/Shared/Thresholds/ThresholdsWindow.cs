using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

public sealed class ThresholdsWindowViewModel : IModel
{
    public Adapter? Thresholds { get; init; }

    /// <summary>On the way to the next one, from 0 to 1.</summary>
    public float Progress { get; init; }
    public string PointsText { get; init; } = "";

    /// <summary>When the feature ends.</summary>
    public TimeCounterModel? EndCounterModel { get; init; }

    /// <summary>The one that the list begins with.</summary>
    public int AnchoredElement { get; init; }
}

/// <summary>All rewards along a bar: <c>new Template&lt;ThresholdsWindowView&gt;("wheel/rewards", ui => ui.ThresholdsWindow("wheel.rewards"))</c>.</summary>
public sealed class ThresholdsWindowView : TkMainView<ThresholdsWindowViewModel>
{
    public required ViewContainer thresholds;
    public required ViewContainerAnchor anchor;
    public required ProgressBar progressBar;
    public required Label pointsText;
    public required TimeCounterView timeCounterView;

    protected override void OnModelChanged(ThresholdsWindowViewModel? oldModel, ThresholdsWindowViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        thresholds.Setup(newModel.Thresholds);
        progressBar.Setup(newModel.Progress);
        pointsText.Text = newModel.PointsText;
        timeCounterView.Node.Active = newModel.EndCounterModel is not null;
        if (newModel.EndCounterModel is { } end)
            timeCounterView.Setup(end);
        anchor.MoveToElementImmediately(newModel.AnchoredElement);
    }
}

/// <summary>Give the thresholds and the view model; the rest is the same for all features.</summary>
public abstract class BaseThresholdsWindowController<TModel>
    : BaseMainController<ThresholdsWindowView, TModel, ThresholdsWindowViewModel, TarnhookContext>
    where TModel : IModel
{
    protected abstract int ThresholdsCount { get; }
    protected bool AllThresholdsVisible => ThresholdsCount < 6;

    protected abstract ThresholdModel GetThresholdModel(int index);

    /// <summary>For the view model.</summary>
    protected Adapter CreateThresholdAdapter() =>
        ThresholdController.List(this, Enumerable.Range(0, ThresholdsCount).Select(GetThresholdModel));
}

/// <summary>The window of thresholds in layouts.</summary>
public static class ThresholdsWindows
{
    extension(Node ui)
    {
        public ThresholdsWindowView ThresholdsWindow(string titleKey)
        {
            ui.Place(Fill);
            var popup = ui.PopupWindow(Centre(1180, 560), titleKey);
            var bar = popup.Bar(Top(44).Inset(150, 0, 150, 0).Up(-84), Skin.Gold);
            var list = popup.List(Fill.Inset(36, 150, 36, 60), Flow.Right(14).InMiddle());
            return new()
            {
                closeButton = popup.Close,
                thresholds = list,
                anchor = list.Node.Add(new ViewContainerAnchor { Container = list }),
                progressBar = bar.Node.Add(new SkinProgressBar(bar)),
                pointsText = bar.Text(Fill, Skin.Text.Small.Edged()),
                timeCounterView = popup.Put(TimeCounterView.Text, Bottom(40).Wide(260).Up(14)),
            };
        }
    }
}
