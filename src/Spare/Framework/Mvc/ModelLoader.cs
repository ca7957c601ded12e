namespace Tarnhook.Framework.Mvc;

/// <summary>Loads one model when somebody asks for it, and tells all who wait, as <see cref="ModelLoader{TId,TModel}"/> does for many.</summary>
public sealed class SingleModelLoader<TModel>(Action<Action<TModel>> refreshAlgorithm, Action<TModel>? onLoaded = null)
{
    readonly List<Action<TModel>> callbacks = [];
    RefreshState state;
    TModel? cachedModel;
    bool ignoreNextLoad;
    bool isReleased;

    public void Load(Action<TModel>? onSuccess = null)
    {
        if (isReleased)
            return;
        if (state == RefreshState.Actual)
        {
            onSuccess?.Invoke(cachedModel!);
            return;
        }
        if (onSuccess is not null)
            callbacks.Add(onSuccess);
        if (state == RefreshState.WaitingForResponse)
            return;
        (state, ignoreNextLoad) = (RefreshState.WaitingForResponse, false);
        refreshAlgorithm(OnModelLoaded);
    }

    /// <summary>Somebody knows better than the answer that may still be on its way.</summary>
    public void UpdateValue(TModel model)
    {
        ignoreNextLoad = false;
        OnModelLoaded(model);
        ignoreNextLoad = true;
    }

    public void Release()
    {
        isReleased = true;
        callbacks.Clear();
    }

    void OnModelLoaded(TModel model)
    {
        if (isReleased || ignoreNextLoad)
            return;
        (state, cachedModel) = (RefreshState.Actual, model);
        onLoaded?.Invoke(model);
        foreach (var callback in callbacks.ToArray())
            callback(model);
    }
}

/// <summary>What a fetch has brought, or why it has brought nothing.</summary>
public readonly record struct LoadDataResult<T>(bool isSuccess, T data, string path, string error);
