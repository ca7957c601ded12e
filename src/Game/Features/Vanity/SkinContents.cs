using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Vanity;

/// <summary>A part of the screen that changes with the style of the game.</summary>
/// <param name="id">Of its <see cref="SkinVariants"/>.</param>
public abstract class BaseSkinContent(string id) : Component
{
    public SkinVariants? Skin { get; private set; }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        UpdateContent(null);
        Setup(Game.Instance?.SkinsManager.SkinContainer.Find(id));
    }

    protected override void WhenDestroyed()
    {
        Setup(null);
        base.WhenDestroyed();
    }

    /// <summary>From now on it follows another one. Without any it stays as it is.</summary>
    public void Setup(SkinVariants? newSkin)
    {
        if (newSkin == Skin)
            return;
        Skin?.SkinUpdated -= UpdateContent;
        Skin = newSkin;
        Skin?.SkinUpdated += UpdateContent;
        if (Skin is not null)
            UpdateContent(Skin.GetCurrentSkin);
    }

    /// <param name="entry">None before anything is known of a style.</param>
    protected abstract void UpdateContent(SkinEntry? entry);
}

/// <summary>Decoration that comes and goes with the style of the game; without one for it nothing is there.</summary>
/// <inheritdoc/>
public sealed class SkinPicture(string id) : BaseSkinContent(id)
{
    public required Picture Picture { get; init; }

    protected override void UpdateContent(SkinEntry? entry)
    {
        Picture.Node.Active = entry?.Image is not null;
        (Picture.Art, Picture.Tint) = (entry?.Image, entry?.Color ?? Colour.White);
    }
}
