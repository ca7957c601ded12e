using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Common;

/// <summary>Sizes as a camera sees them.</summary>
public static class CameraUtils
{
    /// <summary>As high as the camera's view is there: what is scaled by it in each frame keeps its size on the screen.</summary>
    public static float GetScaleForFixedSizeWorldCanvas(Eye camera, Vector3 position) =>
        2
        * Vector3.Distance(camera.Node.WorldPosition, position)
        * MathF.Tan(camera.FieldOfView * .5f * MathF.PI / 180);
}
