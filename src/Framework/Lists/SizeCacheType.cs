namespace Tarnhook.Framework.Lists;

/// <summary>For how long the size of a list's element is known.</summary>
public enum SizeCacheType
{
    Never,
    PerItem,
    PerType,
    Custom,
}
