using System.Globalization;

namespace Tarnhook.Ui.Shared;

/// <summary>Jumps when one of several things has made progress, at once or when it comes into view.</summary>
public sealed class ProgressNotificationElement : Component
{
    readonly List<IProgressNotification> notifications = [];

    /// <summary>The jump.</summary>
    public required Sequence animator;

    public void Add(IProgressNotification notification)
    {
        notifications.Add(notification);
        if (this.Running)
            notification.progressUpdate += OnProgressUpdate;
    }

    public void Remove(IProgressNotification notification)
    {
        notifications.Remove(notification);
        notification.progressUpdate -= OnProgressUpdate;
    }

    public void Clear()
    {
        foreach (var notification in notifications.ToArray())
            Remove(notification);
    }

    public void Set(IProgressNotification notification)
    {
        Clear();
        Add(notification);
    }

    protected override void WhenEnabled()
    {
        notifications.ForEach(notification => notification.progressUpdate += OnProgressUpdate);
        OnProgressUpdate();
    }

    protected override void WhenDisabled() =>
        notifications.ForEach(notification => notification.progressUpdate -= OnProgressUpdate);

    void OnProgressUpdate()
    {
        if (!notifications.Exists(static notification => notification.HasProgress))
            return;
        animator.Play();
        notifications.ForEach(static notification => notification.ClearProgress());
    }
}

/// <summary>A number that jumps up when it grows, and shrinks for a moment when it falls.</summary>
public sealed class TextResourcePanel : Component
{
    const float Larger = 1.2f,
        Smaller = .85f;

    int lastValue;
    bool initialized;

    public required Label valueTextContent;

    public void UpdateValue(int value, bool showAnimation)
    {
        if (initialized && value == lastValue)
            return;
        if (showAnimation && this.Running)
            Sequence.Run(
                valueTextContent,
                Step.Scale(valueTextContent, value > lastValue ? Larger : Smaller, .12f, Curve.EaseOut),
                Step.Scale(valueTextContent, 1, .2f, Curve.OutBack)
            );
        (lastValue, initialized) = (value, true);
        valueTextContent.Text = value.ToString("N0", CultureInfo.CurrentCulture);
    }
}
