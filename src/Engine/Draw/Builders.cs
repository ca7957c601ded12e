namespace Tarnhook.Engine;

/// <summary>Shortcuts for layouts: each makes a child at a place and returns what is on it.</summary>
public static class Builders
{
    extension(INode ui)
    {
        public Box Box(At at, Colour colour) => ui.Child(at).Add(new Box { Tint = colour });

        /// <summary>Shows art by its path, which is released with the node.</summary>
        public Picture Picture(At at, string art = "")
        {
            var picture = ui.Child(at).Add(new Picture());
            if (art.Length > 0)
                picture.Art = picture.Borrow(art);
            return picture;
        }

        /// <summary>Art for as long as the node lives.</summary>
        public Art? Borrow(string path)
        {
            var art = AssetFiles.Load<Art>(path);
            if (art is not null)
                ui.Node.Lifetime.Register(() => AssetFiles.Release(art));
            return art;
        }

        public Label Text(At at, TextStyle style, string text = "") =>
            ui.Child(at).Add(new Label { Style = style, Text = text });

        public CanvasGroup Group(At at) => ui.Child(at).Add(new CanvasGroup());

        public ClipArea Clip(At at) => ui.Child(at).Add(new ClipArea());

        public Sequence Sequence(params Step[] steps) => ui.Add(new Sequence(steps));

        /// <summary>Build into its content, which grows down, or to the right.</summary>
        public ScrollArea Scroll(At at, bool horizontal = false)
        {
            var window = ui.Child(at, "Viewport");
            window.Add(new HitBox());
            window.Add(new ClipArea());
            var content = window.Child(horizontal ? At.Left(0).Turn(0, 0.5f) : At.Top(0).Turn(0.5f, 1), "Content");
            return window.Add(
                new ScrollArea
                {
                    Content = content,
                    Viewport = window,
                    Horizontal = horizontal,
                    Vertical = !horizontal,
                }
            );
        }
    }
}
