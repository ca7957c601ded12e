using System.Numerics;
using Tarnhook.Features.Village;

namespace Tarnhook.Ui.Shared;

/// <summary>What flies to the wallet.</summary>
/// <param name="percentClaimed">Of all that can fly at once.</param>
public readonly record struct ResourceAnimationData(string resourceId, float percentClaimed, Vector2 start, Art? icon);

/// <summary>Lets icons fly from where the player has won something to where the window shows how much he has.</summary>
public sealed class ResourceParticleAnimation : Component
{
    public required UITargetParticleAnimation particleAnimation;

    /// <summary>Seconds in which the player sees first what he has won.</summary>
    public float delay = 0.5f;

    /// <summary>From a picture of the thing.</summary>
    public Task Run(string resourceId, int amount, Picture image, CancellationToken token = default) =>
        Run(resourceId, PlaceOf(image), 1, image.Art, token);

    public Task Run(ResourceAnimationData data, CancellationToken token = default) =>
        Run(data.resourceId, data.start, data.percentClaimed, data.icon, token);

    /// <summary>Ends when all have arrived, or at once where nothing shows the resource.</summary>
    public async Task Run(
        string resourceId,
        Vector2 start,
        float percentClaimed,
        Art? icon,
        CancellationToken token = default
    )
    {
        await Frames.Seconds(delay, ct: token);
        if (IsDestroyed || !ResourceParticleAnimationHelper.TryGetAnimationTarget(resourceId, out var target))
            return;
        await particleAnimation
            .GetBuilder(start, target.GetPosition(), particleAnimation.GetParticlesAmount(percentClaimed))
            .SetIcon(icon)
            .Build()
            .Start()
            .WaitForComplete(token);
    }

    internal static Vector2 PlaceOf(INode image) => new(image.Node.WorldPosition.X, image.Node.WorldPosition.Y);
}

public static class ResourceParticleAnimationHelper
{
    /// <summary>Where a resource is counted on the screen.</summary>
    public static bool TryGetAnimationTarget(
        string resourceId,
        [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out ResourceAnimationTarget? target
    )
    {
        List<ResourceAnimationTarget> all = [];
        SceneTree.Top.All(all);
        target = all.Find(one => one.IsActive && one.Ids.Contains(resourceId));
        return target is not null;
    }
}

/// <summary>What flies from a price that was paid, or from what was sold.</summary>
public static class ResourceAnimationDataHelper
{
    public static ResourceAnimationData GetResourceAnimationData(PriceButtonElement button) =>
        GetResourceAnimationData(button.PriceElement);

    public static ResourceAnimationData GetResourceAnimationData(GenericPriceElement price) =>
        new(
            price.ResourceId ?? "",
            1,
            ResourceParticleAnimation.PlaceOf(price),
            price.resourceIcon.Live?.Component?.Art
        );
}
