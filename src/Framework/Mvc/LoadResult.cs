namespace Tarnhook.Framework.Mvc;

/// <summary>Why there is no asset.</summary>
public enum LoadingErrorType
{
    None = 0,
    TooLong = 1,
    MissingAsset = 2,
    ConnectionError = 3,
    Canceled = 4,
    UnhandledError = 5,
}

/// <summary>How a load has ended.</summary>
public interface ILoadResult
{
    bool Success { get; }
    string Error { get; }
    LoadingErrorType ErrorType { get; }
}

/// <summary>The asset, or why there is none.</summary>
public interface ILoadResult<T> : ILoadResult
{
    string Path { get; }
    T? Asset { get; }
    ILoadEntry? LoadEntry { get; }
    void SetResult(T? result);
}

/// <inheritdoc/>
public struct LoadResult<T> : ILoadResult<T>
{
    public LoadResult(T? result, ILoadEntry? loadEntry)
    {
        LoadEntry = loadEntry;
        Error = "";
        SetResult(result);
    }

    public LoadResult(LoadingErrorType type, string message, ILoadEntry? loadEntry)
    {
        Error = message;
        ErrorType = type;
        LoadEntry = loadEntry;
    }

    public LoadResult(T? result, bool success, string message, ILoadEntry? loadEntry)
    {
        Asset = result;
        Success = success;
        Error = message;
        LoadEntry = loadEntry;
    }

    public T? Asset { get; private set; }
    public bool Success { get; private set; }
    public string Error { get; private set; }
    public LoadingErrorType ErrorType { get; private set; }
    public ILoadEntry? LoadEntry { get; }
    public readonly string Path => LoadEntry?.Path ?? "";

    public void SetResult(T? result)
    {
        Asset = result;
        Success = result is not null;
        if (Success)
            return;
        Error = $"Asset is missing {LoadEntry?.BundleName}/{LoadEntry?.AssetName}";
        ErrorType = LoadingErrorType.MissingAsset;
    }
}
