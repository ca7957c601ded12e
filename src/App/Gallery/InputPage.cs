using System.Numerics;
using Tarnhook.Engine;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class InputPage
{
    static readonly TextStyle Field = Look.Text with { Align = new(0, 0.5f) };

    [GalleryPage("Input", 30)]
    static void Build(Node page)
    {
        var events = page.Text(
            Bottom(44),
            Look.Note with
            {
                Wrap = false,
            },
            "Press, drag, turn the wheel, type; Tab and the arrow keys move the focus, Enter presses."
        );
        void Say(string what) => events.Text = what;

        // Buttons and fields on the left.
        var left = page.Child(Left(560).Inset(0, 0, 0, 60));
        left.Add(new VerticalGroup { Spacing = 16 });
        foreach (var (name, colour) in new[] { ("Cast", Look.Red), ("Upgrade", Look.Green), ("Later", Look.Blue) })
        {
            var button = left.Box(Centre(560, 76), colour);
            button.Radius = 22;
            button.Text(Fill, Look.Text with { Size = 38, Bold = true }, name);
            button.Add(new Touchy { Say = what => Say($"{name}: {what}") });
        }
        var disabled = left.Box(Centre(560, 76), Colour.Hex("#7F9499"));
        disabled.Radius = 22;
        disabled.Add(new CanvasGroup { Interactable = false });
        disabled.Text(Fill, Look.Text with { Size = 38, Bold = true }, "Disabled");
        disabled.Add(new Touchy { Say = what => Say($"Disabled: {what}") });

        AddField(left, "Your name", TypeKind.Name, 20, Say);
        AddField(left, "A number", TypeKind.Number, 8, Say);
        AddField(left, "Password", TypeKind.Password, 0, Say);

        // A list in which rows can be drawn sideways.
        var window = page.Box(Fill.Inset(600, 0, 340, 60), Look.Well);
        window.Radius = 22;
        var list = window.Scroll(Fill.Inset(16, 16, 16, 16));
        list.Content.Add(
            new VerticalGroup
            {
                Spacing = 12,
                ControlWidth = true,
                ExpandWidth = true,
            }
        );
        list.Content.Add(new FitContent { Height = true });
        for (int i = 1; i <= 30; i++)
        {
            string name = $"Row {i}";
            if (i % 6 == 0)
            {
                AddRow(list.Content, Say);
                continue;
            }
            var row = list.Content.Box(Centre(100, 84), Look.Panel);
            row.Radius = 18;
            row.Text(Fill.Inset(24, 0, 24, 0), Field, name);
            row.Add(new Press { Pressed = () => Say(name) });
        }
        list.Moved += at => Say($"List at {at.Y:0.00}");

        // Something to carry about.
        var place = page.Box(Right(300).Inset(0, 0, 0, 60), Look.Well);
        place.Radius = 22;
        var ball = place.Box(Centre(110, 110), Look.Gold);
        ball.Radius = 55;
        ball.Text(Fill, Look.Text with { Colour = Look.Ink, Size = 24 }, "Drag me");
        ball.Add(new Carried());
    }

    static void AddField(Node parent, string placeholder, TypeKind kind, int limit, Action<string> say)
    {
        var box = parent.Box(Centre(560, 64), Look.Well);
        box.Radius = 18;
        box.Border = 3;
        box.BorderColour = Look.Blue;
        box.Text(Fill.Inset(20, 0, 20, 0), Field);
        var field = box.Node.Add(
            new TextField
            {
                Placeholder = placeholder,
                Kind = kind,
                Limit = limit,
            }
        );
        field.Selected += () => box.BorderColour = Look.Gold;
        field.Deselected += () => box.BorderColour = Look.Blue;
        field.Submitted += text => say($"{placeholder}: {(kind == TypeKind.Password ? "typed" : text)}");
    }

    static void AddRow(Node parent, Action<string> say)
    {
        var row = parent.Child(Centre(100, 110)).Scroll(Fill, horizontal: true);
        row.Content.Add(
            new HorizontalGroup
            {
                Spacing = 12,
                ControlHeight = true,
                ExpandHeight = true,
            }
        );
        row.Content.Add(new FitContent { Width = true });
        for (int n = 1; n <= 12; n++)
        {
            string name = $"Card {n}";
            var card = row.Content.Box(Centre(150, 110), Look.Blue);
            card.Radius = 18;
            card.Text(Fill, Look.Text, name);
            card.Add(new Press { Pressed = () => say(name) });
        }
    }

    /// <summary>Shows and tells everything that is done to it.</summary>
    sealed class Touchy : Component, IPointerDown, IPointerUp, IPointerEnter, IPointerExit, IPointerClick, ISubmit
    {
        public required Action<string> Say { get; init; }

        public void PointerDown(PointerEvent e)
        {
            Node.Scale = new Vector3(0.96f);
            Say("pressed");
        }

        public void PointerUp(PointerEvent e)
        {
            Node.Scale = Vector3.One;
            Say("let go");
        }

        public void PointerEnter(PointerEvent e) => Lighten(1.15f);

        public void PointerExit(PointerEvent e) => Lighten(1 / 1.15f);

        public void PointerClick(PointerEvent e) => Say("clicked");

        public void Submit(PointerEvent e) => Say("Enter");

        void Lighten(float by)
        {
            if (this.Get<Box>() is { } box)
                box.Tint *= new Colour(by, by, by);
        }
    }

    sealed class Carried : Component, IDragBegin, IDrag, IDragEnd
    {
        Vector2 held;

        public void DragBegin(PointerEvent e)
        {
            held = Node.AnchoredPosition - e.In(Node.Parent!);
            Sequence.Run(this, Step.Scale(this, 1.15f, 0.1f));
        }

        public void Drag(PointerEvent e) => Node.AnchoredPosition = held + e.In(Node.Parent!);

        public void DragEnd(PointerEvent e) =>
            Sequence.Run(
                this,
                Step.Scale(this, 1, 0.14f, Curve.OutBack),
                Step.Join(Step.Jump(this, Vector2.Zero, 120, 0.5f))
            );
    }
}
