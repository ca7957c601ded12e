namespace Tarnhook.App.Gallery;

/// <summary>On a static method that takes the node to build on: the method becomes a page of the gallery. Nothing else is needed.</summary>
[AttributeUsage(AttributeTargets.Method)]
sealed class GalleryPageAttribute(string name, int place = 100) : Attribute
{
    public string Name => name;

    /// <summary>Lower ones stand further up in the list.</summary>
    public int Place => place;
}
