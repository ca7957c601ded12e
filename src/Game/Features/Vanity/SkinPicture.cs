using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Vanity;

/// <summary>Decoration that comes and goes with the style of the game; without one for it nothing is there.</summary>
/// <param name="id">Of its <see cref="SkinVariants"/>.</param>
public sealed class SkinPicture(string id) : Component
{
    SkinVariants? skin;

    public required Picture Picture { get; init; }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        skin = Game.Instance?.SkinsManager.SkinContainer.Find(id);
        skin?.SkinUpdated += Show;
        Show(skin?.GetCurrentSkin);
    }

    protected override void WhenDestroyed()
    {
        skin?.SkinUpdated -= Show;
        base.WhenDestroyed();
    }

    void Show(SkinEntry? entry)
    {
        Picture.Node.Active = entry?.Image is not null;
        (Picture.Art, Picture.Tint) = (entry?.Image, entry?.Color ?? Colour.White);
    }
}
