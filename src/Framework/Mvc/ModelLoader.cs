namespace Tarnhook.Framework.Mvc;

/// <summary>How far a model is that has to be fetched.</summary>
public enum RefreshState
{
    NotRequested = 0,
    WaitingForResponse = 1,
    Actual = 2,
}

/// <summary>
/// Fetches each model once, for a window that shows one of many: whoever asks while it is on its way waits, and later it
/// is there at once. The window releases it at its end.
/// </summary>
/// <param name="refreshAlgorithm">Asks for the model of a key, and passes it on.</param>
/// <param name="trackLastRequested">Who has turned to another key is no longer told of the one before.</param>
/// <param name="onLoaded">Told of every model that comes.</param>
public sealed class ModelLoader<TId, TModel>(
    Action<TId, Action<TModel>> refreshAlgorithm,
    bool trackLastRequested = false,
    Action<TId, TModel>? onLoaded = null
)
    where TId : notnull
{
    sealed class Entry
    {
        public RefreshState State;
        public TModel? Model;
        public readonly List<Action<TModel>> Callbacks = [];
    }

    readonly Dictionary<TId, Entry> entries = [];
    TId? lastModelId;
    bool isReleased;

    public void Load(TId id, Action<TModel>? onSuccess = null)
    {
        if (isReleased)
            return;
        if (!entries.TryGetValue(id, out var entry))
            entries[id] = entry = new();
        if (trackLastRequested && !EqualityComparer<TId?>.Default.Equals(id, lastModelId))
            foreach (var each in entries.Values)
                each.Callbacks.Clear();
        lastModelId = id;
        if (entry.State == RefreshState.Actual)
        {
            onSuccess?.Invoke(entry.Model!);
            return;
        }
        if (onSuccess is not null)
            entry.Callbacks.Add(onSuccess);
        if (entry.State == RefreshState.WaitingForResponse)
            return;
        entry.State = RefreshState.WaitingForResponse;
        refreshAlgorithm(id, model => OnModelLoaded(id, entry, model));
    }

    /// <summary>What is still on its way reaches nobody.</summary>
    public void Release()
    {
        isReleased = true;
        entries.Clear();
    }

    void OnModelLoaded(TId id, Entry entry, TModel model)
    {
        if (isReleased)
            return;
        (entry.State, entry.Model) = (RefreshState.Actual, model);
        onLoaded?.Invoke(id, model);
        // Somebody who is told may ask for more.
        foreach (var callback in entry.Callbacks.ToArray())
            callback(model);
    }
}
