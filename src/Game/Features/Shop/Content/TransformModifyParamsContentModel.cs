using System.Numerics;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Shop;

/// <summary>How the design moves, scales and turns a picture in a window, from where the layout has put it.</summary>
public sealed class TransformModifyParamsContentModel(TransformModifyParamsProto proto)
{
    public Vector3 PositionOffsets { get; } = new(proto.offsetX, proto.offsetY, proto.offsetZ);
    public Vector3 ScaleMultipliers { get; } =
        new(proto.scaleMultiplierX, proto.scaleMultiplierY, proto.scaleMultiplierZ);

    /// <summary>In degrees.</summary>
    public Vector3 RotationOffsets { get; } = new(proto.offsetRotationX, proto.offsetRotationY, proto.offsetRotationZ);

    public void ApplyTo(Node element)
    {
        element.Position += PositionOffsets;
        element.Scale *= ScaleMultipliers;
        element.Euler += RotationOffsets;
    }
}
