namespace Tarnhook.Framework.Common;

/// <summary>What to call when a request has succeeded or failed. Either is called at most once.</summary>
public struct RequestCallbacks(Action? onOkCallback, Action? onFailedCallback)
{
    public void SignalResult(bool result)
    {
        var callback = result ? onOkCallback : onFailedCallback;
        ClearCallbacks();
        callback?.Invoke();
    }

    public void SignalOk() => SignalResult(true);

    public void SignalFailed() => SignalResult(false);

    public void ClearCallbacks() => (onOkCallback, onFailedCallback) = (null, null);
}
