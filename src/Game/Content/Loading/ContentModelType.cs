using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>Which of the contents that come with the game is meant.</summary>
public enum ContentModelType
{
    FULL = 0,
    PUBLIC = 1,
    FTUE = 2,
}

public static class ContentModelTypeExtensions
{
    extension(ContentModelType type)
    {
        /// <summary>A live patch that finds nothing to change is an error.</summary>
        public bool IsStrictPatching => type == ContentModelType.FULL;

        // The two enums count from different numbers.
        public GameModelType ToMessage() => Enum.Parse<GameModelType>(type.ToString());
    }

    public static ContentModelType ToContentModelType(this GameModelType type) =>
        Enum.Parse<ContentModelType>(type.ToString());
}
