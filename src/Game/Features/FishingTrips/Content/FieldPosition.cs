namespace Tarnhook.Features.FishingTrips;

/// <summary>A field of the map as it is shown: row and column, counted with the border around what the server knows.</summary>
public readonly record struct FieldPosition(int X, int Y, int Offset)
{
    /// <summary>As the server has it. Whatever is sent goes through this.</summary>
    public FieldPosition WithoutOffset() => new(X - Offset, Y - Offset, 0);
}
