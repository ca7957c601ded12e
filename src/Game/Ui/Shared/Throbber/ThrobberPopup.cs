namespace Tarnhook.Ui.Shared;

/// <summary>Something that several callers show and close independently: it stays until the last has closed it.</summary>
public abstract class ThrobberPopup : Component
{
    readonly List<Action<ThrobberPopup>> onClosedDelegates = [];
    int throbberReferenceCounter;

    /// <summary>All that is seen, and what catches the pointer.</summary>
    public required Node Content { get; init; }
    public bool IsShown => throbberReferenceCounter > 0;

    public void Show()
    {
        if (throbberReferenceCounter++ > 0)
            return;
        Content.Active = true;
        OnThrobberOpen();
    }

    /// <param name="onClosed">When nobody needs it any more.</param>
    public void Close(Action<ThrobberPopup>? onClosed = null)
    {
        if (throbberReferenceCounter == 0)
        {
            onClosed?.Invoke(this);
            return;
        }
        OnBeforeHide();
        if (onClosed is not null)
            onClosedDelegates.Add(onClosed);
        if (--throbberReferenceCounter > 0)
            return;
        OnCloseThrobber();
        Content.Active = false;
        var waiting = onClosedDelegates.ToArray();
        onClosedDelegates.Clear();
        foreach (var each in waiting)
            Faults.Run(each, this, static (closed, popup) => closed(popup));
    }

    protected virtual void OnBeforeHide() { }

    protected abstract void OnThrobberOpen();

    protected abstract void OnCloseThrobber();
}
