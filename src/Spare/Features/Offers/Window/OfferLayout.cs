namespace Tarnhook.Features.Offers;

/// <summary>What stands in a slot of an offer's layout.</summary>
public enum OfferLayoutElementType
{
    Text = 0,
    Reward = 1,
    Price = 2,
}

/// <summary>Marks a node as a slot of the <see cref="OfferLayout"/> above it.</summary>
public sealed class OfferLayoutElement : Component
{
    public OfferLayoutElementType Type { get; set; }
    public int Index { get; set; }

    /// <summary>As designs name it: "Reward_2".</summary>
    public string Id => $"{Type}_{Index}";
}

/// <summary>Knows the slots of an offer, wherever below it they have been put.</summary>
public sealed class OfferLayout : Component
{
    public OfferLayoutElement[] Elements { get; private set; } = [];

    /// <summary>Looks for the slots anew; those that are switched off don't count.</summary>
    public void Fetch()
    {
        var found = new List<OfferLayoutElement>();
        this.All(found);
        Elements = [.. found];
    }
}
