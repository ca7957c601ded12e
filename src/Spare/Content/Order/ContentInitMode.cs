namespace Tarnhook.Content.Order;

/// <summary>How the tables of the design come to be when the game starts.</summary>
public enum ContentInitMode
{
    /// <summary>One after another.</summary>
    Legacy = 0,

    /// <summary>One after another, while it is noted down which table needs which other.</summary>
    MultiThreadedCreateData = 1,

    /// <summary>Side by side, as the notes allow.</summary>
    MultiThreadedInitAndResolve = 2,

    /// <summary>The same, and the log names every table that was left out.</summary>
    MultiThreadedInitAndResolveWithValidation = 3,
}
