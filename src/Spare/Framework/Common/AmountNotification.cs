namespace Tarnhook.Framework.Common;

/// <inheritdoc/>
public sealed class SimpleProgressNotification : IProgressNotification
{
    bool hasProgress;

    public event Action? progressUpdate;

    public bool HasProgress
    {
        get => hasProgress;
        set
        {
            if (hasProgress == value)
                return;
            hasProgress = value;
            progressUpdate?.Invoke();
        }
    }

    public void SetupProgress() => HasProgress = true;

    public void ClearProgress() => HasProgress = false;
}
