using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

public sealed class ThresholdsWindowViewModel : IModel
{
    public Adapter? Thresholds { get; init; }

    /// <summary>Of the whole line, in which each of them has the same share.</summary>
    public float Progress { get; init; }

    public Tone Tone { get; init; } = Skin.Gold;

    /// <summary>Stands in the share of the next one.</summary>
    public string PointsText { get; init; } = "";

    /// <summary>When the feature ends.</summary>
    public TimeCounterModel? EndCounterModel { get; init; }

    /// <summary>The one that comes next; the list begins with it.</summary>
    public int AnchoredElement { get; init; }
}

/// <summary>All rewards along a rope: <c>new Template&lt;ThresholdsWindowView&gt;("wheel/rewards", ui => ui.ThresholdsWindow("wheel.rewards"))</c>.</summary>
public sealed class ThresholdsWindowView : TkMainView<ThresholdsWindowViewModel>
{
    /// <summary>More of them have no room side by side.</summary>
    internal const int MostInView = 5;

    /// <summary>Between two of them.</summary>
    internal const float Gap = 14;

    /// <summary>Beside the list.</summary>
    internal const float Margin = 36;

    public required ViewContainer thresholds;
    public required ViewContainerAnchor anchor;
    public required ProgressBar progressBar;
    public required Bar bar;

    /// <summary>Where the list is.</summary>
    public required Node room;
    public required Label pointsText;

    [States("normal", "looped", "max")]
    public required StateSwitchPro progressStateSwitch;
    public required TimeCounterView timeCounterView;

    /// <summary>The grand reward of a long line, which is seen however far the line is scrolled.</summary>
    public required ThresholdView LastThreshold;

    [States("on", "off")]
    public required TarnhookStateSwitch lastThresholdVisibleStateSwitch;

    protected override void OnModelChanged(ThresholdsWindowViewModel? oldModel, ThresholdsWindowViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        thresholds.Setup(newModel.Thresholds);
        progressBar.Setup(newModel.Progress);
        bar.Tone = newModel.Tone;
        pointsText.Text = newModel.PointsText;
        bar.Parts = Math.Max(1, newModel.Thresholds?.Count ?? 0);
        LayBar();
        pointsText.Node.Place(
            Fill.Between((float)newModel.AnchoredElement / bar.Parts, (newModel.AnchoredElement + 1f) / bar.Parts)
        );
        timeCounterView.Node.Active = newModel.EndCounterModel is not null;
        if (newModel.EndCounterModel is { } end)
            timeCounterView.Setup(end);
        anchor.MoveToElementImmediately(newModel.AnchoredElement);
    }

    /// <summary>Each part ends above its float. Where the list is scrolled, the bar has the whole width.</summary>
    void LayBar()
    {
        const float Step = ThresholdView.Width + Gap;
        var isWhole = bar.Parts > MostInView;
        // It begins a step before the first float, and both lie in the middle together.
        bar.Node.Place(
            (isWhole ? Top(44).Inset(150, 0, 150, 0) : Top(44).Wide(bar.Parts * Step).Along(-Step / 4)).Up(-134)
        );
        room.RoomBefore = isWhole ? Margin : Margin + Step / 2;
    }
}

/// <summary>Give the thresholds and the view model; the rest is the same for all features.</summary>
public abstract class BaseThresholdsWindowController<TModel>
    : BaseMainController<ThresholdsWindowView, TModel, ThresholdsWindowViewModel, TarnhookContext>
    where TModel : IModel
{
    readonly ThresholdController lastThreshold = new();

    protected abstract int ThresholdsCount { get; }
    protected bool AllThresholdsVisible => ThresholdsCount <= ThresholdsWindowView.MostInView;

    protected abstract ThresholdModel GetThresholdModel(int index);

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (ThresholdsCount == 0)
            return;
        var last = GetThresholdModel(ThresholdsCount - 1);
        View.progressStateSwitch.ChangeState(
            last.AllRewardsClaimed ? "max"
            : GetThresholdModel(Math.Clamp(last.CurrentIndex, 0, last.Index)).IsRepeated ? "looped"
            : "normal"
        );
        View.lastThresholdVisibleStateSwitch.ChangeStateImmediately(TarnhookStateSwitch.Get(!AllThresholdsVisible));
        if (!AllThresholdsVisible)
            SetupChild(lastThreshold, View.LastThreshold, last with { AllThresholdsVisible = true });
    }

    /// <summary>For the view model.</summary>
    protected Adapter CreateThresholdAdapter() =>
        ThresholdController.List(this, Enumerable.Range(0, ThresholdsCount).Select(GetThresholdModel));
}

/// <summary>The window of thresholds in layouts.</summary>
public static class ThresholdsWindows
{
    extension(Node ui)
    {
        /// <param name="icon">What is counted along the bar.</param>
        public ThresholdsWindowView ThresholdsWindow(string titleKey, string icon = "star")
        {
            const float last = 220;
            ui.Place(Fill);
            var popup = ui.PopupWindow(Centre(1180, 640), titleKey, closesOutside: true, face: Ground.Water);
            var bar = popup.Bar(Top(44), Skin.Gold);
            bar.Icon(Spot(0, .5f, 72, 72).Along(-30), icon);
            var points = bar.Text(Fill, Skin.Text.Small.Edged());
            var again = bar.Icon(Spot(1, .5f, 48, 48).Along(24), "refresh");
            var done = bar.Icon(Centre(40, 40), "check");
            var room = popup.Child(
                Fill.Inset(ThresholdsWindowView.Margin, 240, ThresholdsWindowView.Margin, 64),
                "Rewards"
            );
            var list = room.List(Fill, Flow.Right(ThresholdsWindowView.Gap).InMiddle());
            var grand = popup.Child(Right(last).Inset(0, 240, 30, 64), "Grand");
            return new()
            {
                closeButton = popup.Close,
                thresholds = list,
                anchor = list.Node.Add(new ViewContainerAnchor { Container = list }),
                progressBar = bar.Node.Add(new SkinProgressBar(bar)),
                bar = bar,
                room = room,
                pointsText = points,
                progressStateSwitch = bar.Child(Fill, "Progress state")
                    .Switch("normal", "looped", "max")
                    .Show(points, "normal", "looped")
                    .Show(again, "looped")
                    .Show(done, "max"),
                timeCounterView = popup.Put(TimeCounterView.Text, Bottom(40).Wide(260).Up(14)),
                LastThreshold = grand.Put(ThresholdView.Element, Centre(ThresholdView.Width, 296)),
                lastThresholdVisibleStateSwitch = ui.Switch("on", "off")
                    .Show(grand, "on")
                    .Change(
                        room,
                        r => r.RoomBehind,
                        (r, behind) => r.RoomBehind = behind,
                        null,
                        room.RoomBehind,
                        ("on", room.RoomBehind + last)
                    ),
            };
        }
    }
}
