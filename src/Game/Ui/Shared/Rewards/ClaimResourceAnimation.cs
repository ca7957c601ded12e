using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Features.Village;

namespace Tarnhook.Ui.Shared;

/// <summary>How so much of a resource flies.</summary>
/// <param name="MinimalAmount">From this amount on.</param>
/// <param name="ElementsAmount">So many pictures.</param>
public sealed record ResourceAnimationDefinition(int MinimalAmount, int ElementsAmount);

/// <summary>
/// What was won flies from where it is shown to the player's money, which counts it up. Stands on the stage of a window
/// that has <c>ui.Money(at)</c>.
/// </summary>
public sealed class ClaimResourceAnimation : Component
{
    static readonly ResourceAnimationDefinition[] coins = [new(0, 4), new(50, 7), new(500, 10), new(5000, 14)];
    static readonly ResourceAnimationDefinition[] others = [new(0, 1), new(2, 3), new(10, 6), new(50, 9)];

    public required UITargetParticleAnimation particleAnimation;

    /// <summary>What the money shows, by resource. It may be ahead of the server or behind it.</summary>
    readonly Dictionary<string, int> shown = [];

    /// <summary>The last one whose least amount is reached.</summary>
    public static ResourceAnimationDefinition GetOptions(ResourceType resource, int amount)
    {
        var options = resource == ResourceType.SOFT_CURRENCY ? coins : others;
        return Array.FindLast(options, each => each.MinimalAmount <= amount) ?? options[0];
    }

    /// <summary>The money stands still at what the player had, until the rewards on this stage arrive there.</summary>
    /// <param name="before">What he had of a resource; null for as much as he has now.</param>
    public async Task Hold(Func<string, int?> before)
    {
        // The money comes with the window, and has its amounts a little later.
        await Frames.Next(FramePoint.End);
        if (IsDestroyed)
            return;
        shown.Clear();
        List<BaseRewardElement> rewards = [];
        Node.All(rewards);
        foreach (var resource in rewards.Select(each => each.Model?.ResourceId).Distinct())
            if (TargetOf(resource) is { } money)
                money.Hold(shown[resource!] = before(resource!) ?? money.Model.Amount.Value);
    }

    /// <summary>Ends when the last picture has arrived; at once where nothing shows this resource.</summary>
    public async Task Animate(ResourceType resource, int amount, Picture start)
    {
        if (TargetOf(resource.Id) is not { animationTarget: { } target } money || amount <= 0)
            return;
        shown[resource.Id] = shown.GetValueOrDefault(resource.Id, money.Model.Amount.Value) + amount;
        var count = GetOptions(resource, amount).ElementsAmount;
        var flight = particleAnimation
            .GetBuilder(PlaceOf(start), PlaceOf(target), count)
            .SetIcon(start.Art)
            .SetSpawningTime(.04f * count)
            .SetDuration(.5f + .04f * count)
            .Build();
        var isFirst = true;
        flight.onParticleReachedTarget = _ =>
        {
            Sequence.Run(target, Step.Scale(target, 1.25f, .05f), Step.Scale(target, 1, .1f));
            if (isFirst)
            {
                Sound.PlaySoundEffect(SoundOf(resource));
                money.CountTo(shown[resource.Id]);
            }
            isFirst = false;
        };
        await flight.Start().WaitForComplete();
    }

    WalletElementView? TargetOf(string? resource)
    {
        List<WalletElementView> all = [];
        if (resource is not null)
            Node.All(all);
        return all.Find(each => each is { animationTarget.IsActive: true } && each.ResourceId == resource);
    }

    /// <summary>Its middle.</summary>
    static Vector2 PlaceOf(INode part)
    {
        var middle = part.Node.ToWorld(new(part.Node.Rect.At(.5f, .5f), 0));
        return new(middle.X, middle.Y);
    }

    static SoundName SoundOf(ResourceType resource) =>
        resource == ResourceType.SOFT_CURRENCY ? SoundName.GAIN_SC
        : resource == ResourceType.HARD_CURRENCY ? SoundName.GAIN_HC
        : SoundName.GAIN_EC;
}
