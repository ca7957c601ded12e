using Tarnhook.Features.Vanity;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A picture of a thing: loaded by its entry, or given.</summary>
public sealed class IconModel : UpdatableModel
{
    public IconModel(ILoadEntry? iconEntry, ILoadEntry? prefabEntry, bool isAnimated) =>
        Update(iconEntry, prefabEntry, isAnimated);

    public IconModel(Art sprite) => Update(sprite);

    /// <summary>A template that moves is shown, not a picture.</summary>
    public bool IsAnimated { get; private set; }
    public ILoadEntry? IconEntry { get; private set; }
    public ILoadEntry? PrefabEntry { get; private set; }
    public Art? Sprite { get; private set; }
    public bool IsOwned { get; private set; }
    public bool HasSprite => Sprite is not null;

    public void Update(ILoadEntry? iconEntry, ILoadEntry? prefabEntry, bool isAnimated)
    {
        (IconEntry, PrefabEntry, IsAnimated, Sprite, IsOwned) = (iconEntry, prefabEntry, isAnimated, null, true);
        NotifyChanged();
    }

    public void Update(Art sprite)
    {
        (IconEntry, PrefabEntry, IsAnimated, Sprite, IsOwned) = (null, null, false, sprite, true);
        NotifyChanged();
    }

    /// <summary>What moves is grey while the player does not have it.</summary>
    public void SetOwned(bool isOwned)
    {
        if (isOwned == IsOwned)
            return;
        IsOwned = isOwned;
        NotifyChanged();
    }
}

/// <summary>Shows an <see cref="IconModel"/>.</summary>
public sealed class IconElementCanvas : BaseElement<IconModel?>
{
    public required LoadableImage iconImage;
    public required LoadablePrefabImage prefabImageImage;

    /// <summary>Lets go of what moves.</summary>
    public void Release() => prefabImageImage.ForceUnload();

    protected override void OnModelChanged(IconModel? oldModel, IconModel? newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (newModel is null)
            OnUpdate();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnUpdate);
    }

    void OnUpdate()
    {
        iconImage.Node.Active = Model is { IsAnimated: false };
        prefabImageImage.Node.Active = Model is { IsAnimated: true };
        if (Model is { IsAnimated: true } animated)
        {
            LivingFrames.Know();
            prefabImageImage.Setup(animated.PrefabEntry);
            if (prefabImageImage.Component is { } picture)
                picture.Effect = animated.IsOwned ? null : PaintEffect.Grey;
            return;
        }
        prefabImageImage.ForceUnload();
        if (Model is { HasSprite: true } still)
            iconImage.Setup(still.Sprite);
        else if (Model is not null)
            iconImage.Setup(Model.IconEntry);
    }
}

/// <summary>A picture of a place, round and edged; not there without one.</summary>
public sealed class Porthole : Component
{
    public required LoadableImage Picture { get; init; }

    public void Show(ILoadEntry? entry)
    {
        Node.Active = entry?.IsValid() == true;
        if (Node.Active)
            Picture.Setup(entry);
    }
}

/// <summary>Pictures that are loaded while the window is open, for layouts.</summary>
public static class IconBuilders
{
    extension(INode ui)
    {
        /// <summary>Shows the picture of a load entry, whole and as large as the place.</summary>
        public LoadableImage Image(At at, string name = "Image")
        {
            var node = ui.Child(at, name);
            node.Add(new Picture { Mode = PictureMode.Contain, CatchesPointer = false });
            return node.Add(new LoadableImage());
        }

        /// <summary>A picture with round corners and a fine line around it.</summary>
        /// <param name="shade">Over it, for what stands there.</param>
        public LoadableImage FramedPicture(At at, float shade = 0, float radius = 26, bool hasRim = true)
        {
            var frame = ui.Child(at, "Frame");
            var inside = frame.Child(Fill, "Inside");
            inside.Add(new ClipArea { Radius = radius });
            var picture = inside.Image(Fill);
            picture.Component!.Mode = PictureMode.Cover;
            if (shade > 0)
                inside.Box(Fill, Skin.Shade with { A = shade });
            if (hasRim)
                frame.PictureRim(radius);
            return picture;
        }

        public Porthole Porthole(At at)
        {
            var edge = ui.Box(at, Skin.Ink);
            (edge.Radius, edge.CatchesPointer) = (999, false);
            return edge.Node.Add(new Porthole { Picture = edge.FramedPicture(Fill.Inset(5, 5, 5, 5), radius: 999) });
        }

        /// <summary>A figure looks and points the way one reads, as all that stands around it.</summary>
        public void LooksAhead()
        {
            if (ui.Node.IsMirrored)
                ui.Node.Scale *= new System.Numerics.Vector3(-1, 1, 1);
        }

        public void PictureRim(float radius)
        {
            var rim = ui.Box(Fill, Colour.White with { A = 0 });
            (rim.Radius, rim.Border, rim.BorderColour) = (radius, 3, Skin.Panel.Rim);
            rim.CatchesPointer = false;
        }

        /// <summary>Shows an <see cref="IconModel"/>.</summary>
        public IconElementCanvas IconElement(At at)
        {
            var node = ui.Child(at, "Icon");
            return node.Add(
                new IconElementCanvas
                {
                    iconImage = node.Image(Fill),
                    prefabImageImage = node.Child(Fill, "Animated").Add(new LoadablePrefabImage()),
                }
            );
        }

        /// <summary>A copy of an element's template: <c>panel.Put(Buttons.Text, Bottom(92))</c>.</summary>
        public T Put<T>(Template<T> element, At at)
            where T : Component => element.Make(ui, view => view.Node.Place(at));
    }
}
