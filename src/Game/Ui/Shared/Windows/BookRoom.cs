using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Lays a book into a window. A high screen makes no higher book: half of its pages would be bare.</summary>
public sealed class BookRoom : Component
{
    public required Node Book { get; init; }
    public required float Highest { get; init; }

    /// <summary>Room beside it, and the least above and below.</summary>
    public float Beside { get; init; }
    public float Above { get; init; }
    public float Below { get; init; }

    protected override void WhenBuilt() => Fit();

    protected override void WhenResized() => Fit();

    void Fit()
    {
        float spare = Math.Max(0, Node.Size.Y - Highest) / 2;
        Book.Place(Fill.Inset(Beside, Math.Max(Above, spare), Beside, Math.Max(Below, spare)));
    }
}
