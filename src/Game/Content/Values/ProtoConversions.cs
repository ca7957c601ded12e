using System.Globalization;
using System.Numerics;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>Small records of the design data as the values that they mean.</summary>
public static class ProtoConversions
{
    extension(ColorProto color)
    {
        /// <summary>Always opaque.</summary>
        public Colour ToColour() => new(color.r, color.g, color.b, 1);
    }

    extension(Vector2fProto? vector)
    {
        public Vector2? Convert() => vector is null ? null : new(vector.x, vector.y);
    }

    extension(DateProto? date)
    {
        /// <summary>The least date when there is none, or none that can be read.</summary>
        public DateTime ToDateTime() =>
            DateTime.TryParse(date?.date, CultureInfo.InvariantCulture, DateTimeStyles.None, out var value)
                ? value
                : DateTime.MinValue;
    }
}
