namespace Tarnhook.Framework.Common;

/// <summary>What to call when a request has succeeded or failed. Either is called at most once.</summary>
public struct RequestCallbacks(Action? onOkCallback, Action? onFailedCallback)
{
    public void SignalResult(bool result)
    {
        var callback = result ? onOkCallback : onFailedCallback;
        (onOkCallback, onFailedCallback) = (null, null);
        callback?.Invoke();
    }
}
