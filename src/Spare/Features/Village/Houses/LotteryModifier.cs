namespace Tarnhook.Features.Village;

/// <summary>Lets what lies further from the line of a list be smaller, or larger, as on a drum that turns.</summary>
public sealed class LotteryModifier : ViewContainerExtension
{
    /// <summary>Up to here an element keeps its size.</summary>
    public float minDistance;

    /// <summary>From here on it has the other one.</summary>
    public float maxDistance;
    public float targetSize = 1;
    public Curve sizeDynamic = Curve.Line;

    public override bool SupportElementUpdate => true;

    public override void OnElementUpdate(int position, Node element)
    {
        base.OnElementUpdate(position, element);
        float away = MathF.Abs(element.WorldPosition.Y - Node.WorldPosition.Y),
            way = maxDistance - minDistance,
            share = way == 0 ? 0 : Math.Clamp((away - minDistance) / way, 0, 1);
        element.Scale = new(1 + (targetSize - 1) * Math.Clamp(sizeDynamic.At(share), 0, 1));
    }

    /// <summary>The next list that uses the element finds it as it was.</summary>
    public override void OnElementDisabled(int position, Node element)
    {
        base.OnElementDisabled(position, element);
        element.Scale = new(1);
    }
}
