namespace Tarnhook.Localization;

/// <summary>How a loading operation ended.</summary>
public enum Result
{
    InProgress = 0,
    Success = 1,

    /// <summary>The other side had nothing to send: what is there is current.</summary>
    SuccessNoContent = 2,

    /// <summary>Loading failed, and the data is what was kept from before.</summary>
    FallbackToCachedVersion = 3,
    WebRequestError = 4,
    DeserializationError = 5,
    PatchingError = 6,
    FailedToInitializeService = 7,
    UserCancelled = 8,
}

/// <summary>What a loading operation brought.</summary>
public record struct LocalizationResult<T>(T Data, Result Result, string? Error = null);
