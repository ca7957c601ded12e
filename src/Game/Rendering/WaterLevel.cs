namespace Tarnhook.Rendering;

/// <summary>How the water of a fishery is painted.</summary>
public enum WaterLevel
{
    /// <summary>A painted water that moves, for machines without a graphics card.</summary>
    Plain,

    /// <summary>The living water at half its size.</summary>
    Half,
    Full,
}
