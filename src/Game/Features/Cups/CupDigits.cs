using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Cups;

/// <summary>A number on a board, each figure on a card of its own. Cards turn over when it changes.</summary>
public sealed class CupDigits : Component
{
    const int Most = 10;
    const float Widest = 98,
        Gap = 6,
        HalfTurn = .11f;

    public required IReadOnlyList<Label> figures;

    string shown = "";

    public static CupDigits Build(INode board, At at)
    {
        var room = board.Child(at, "Figures");
        var figures = new Label[Most];
        for (int i = 0; i < Most; i++)
        {
            var card = room.Panel(Centre(Widest, room.Size.Y), Skin.Paper with { Radius = 14, Shadow = 5 });
            figures[i] = card.Text(Fill.Inset(4, 0, 4, 8), Skin.Text.Hero.Sized(150));
            // There it folds.
            card.Box(Centre(Widest, 3), Skin.Ink with { A = .3f }).CatchesPointer = false;
        }
        return room.Add(new CupDigits { figures = figures });
    }

    public Colour Tint
    {
        set
        {
            foreach (var figure in figures)
                figure.Tint = value;
        }
    }

    /// <param name="cards">So many are there at least: both sides have the same.</param>
    public void Show(int? number, int cards)
    {
        var text = number is { } value ? $"{value}".PadLeft(cards, '0') : new string('–', cards);
        // The first number of a match is no news.
        var turns = shown.Length == text.Length;
        var width = Math.Min(Widest, (Node.Size.X + Gap) / text.Length - Gap);
        foreach (var (index, figure) in figures.Index())
        {
            var card = figure.Node.Parent!;
            card.Active = index < text.Length;
            if (!card.Active)
                continue;
            card.SetSize(width, null);
            card.AnchoredPosition = new((index - (text.Length - 1) / 2f) * (width + Gap), 0);
            var next = $"{text[index]}";
            if (!turns || figure.Text == next)
                figure.Text = next;
            else
                Sequence.Run(
                    card,
                    Step.Wait(index * .05f),
                    Fold(1, .02f, HalfTurn, Curve.EaseIn),
                    Step.Call(() => figure.Text = next),
                    Fold(.02f, 1, HalfTurn * 2, Curve.OutBack)
                );

            Step Fold(float from, float to, float seconds, Curve ease) =>
                Step.Value(from, to, seconds, height => card.Scale = new(1, height, 1), ease);
        }
        shown = text;
    }
}
