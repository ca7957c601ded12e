/*
 * Names resources by string id and wraps such an id in a small value type that can be compared,
 * hashed and sorted. ResourceTypes holds the raw ids for places that need constants, and
 * ResourceType holds a ready instance of each. One private table of places drives both the sort
 * order and the test for event currencies, so a change to it touches both.
 */
namespace Tarnhook.Content;

/// <summary>The ids of the resources that the code itself knows.</summary>
public static class ResourceTypes
{
    public const string SOFT_CURRENCY = "SOFT_CURRENCY";
    public const string HARD_CURRENCY = "HARD_CURRENCY";
    public const string EXPERIENCE = "EXPERIENCE";
    public const string PEAK_BUFF = "PEAK_BUFF";
    public const string FISH_PROBABILITY_BUFF = "FISH_PROBABILITY_BUFF";
    public const string DAMAGE_BUFF = "DAMAGE_BUFF";
    public const string SONAR_BUFF = "SONAR_BUFF";
    public const string LUCK_BUFF = "LUCK_BUFF";
    public const string MULTI_HOOK_BUFF = "MULTI_HOOK_BUFF";
    public const string PLAIN_BAIT = "plain_bait";
}

/// <summary>A currency, experience, a buff or whatever an event counts. Two of one id are the same.</summary>
public sealed class ResourceType(string id) : IEquatable<ResourceType>, IComparable<ResourceType>
{
    public static readonly ResourceType SOFT_CURRENCY = new(ResourceTypes.SOFT_CURRENCY);
    public static readonly ResourceType HARD_CURRENCY = new(ResourceTypes.HARD_CURRENCY);
    public static readonly ResourceType EXPERIENCE = new(ResourceTypes.EXPERIENCE);
    public static readonly ResourceType PEAK_BUFF = new(ResourceTypes.PEAK_BUFF);
    public static readonly ResourceType FISH_PROBABILITY_BUFF = new(ResourceTypes.FISH_PROBABILITY_BUFF);
    public static readonly ResourceType DAMAGE_BUFF = new(ResourceTypes.DAMAGE_BUFF);
    public static readonly ResourceType SONAR_BUFF = new(ResourceTypes.SONAR_BUFF);
    public static readonly ResourceType LUCK_BUFF = new(ResourceTypes.LUCK_BUFF);
    public static readonly ResourceType MULTI_HOOK_BUFF = new(ResourceTypes.MULTI_HOOK_BUFF);
    public static readonly ResourceType PLAIN_BAIT = new(ResourceTypes.PLAIN_BAIT);

    /// <summary>In a price the highest comes first: buffs, coins, pearls, experience, then everything else.</summary>
    static readonly Dictionary<string, int> basicResourcesOrder = new()
    {
        [ResourceTypes.PEAK_BUFF] = 4,
        [ResourceTypes.FISH_PROBABILITY_BUFF] = 4,
        [ResourceTypes.DAMAGE_BUFF] = 4,
        [ResourceTypes.SONAR_BUFF] = 4,
        [ResourceTypes.LUCK_BUFF] = 4,
        [ResourceTypes.MULTI_HOOK_BUFF] = 4,
        [ResourceTypes.SOFT_CURRENCY] = 3,
        [ResourceTypes.HARD_CURRENCY] = 2,
        [ResourceTypes.EXPERIENCE] = 1,
    };

    public string Id => id;
    /// <summary>
    /// Decided by absence from the order table, so giving a resource a place there also ends its
    /// being an event currency.
    /// </summary>
    public bool IsEventCurrency => !basicResourcesOrder.ContainsKey(id);

    /// <summary>
    /// Resolves to the static object.Equals, which accepts null on either side and then calls the
    /// override below.
    /// </summary>
    public static bool operator ==(ResourceType? a, ResourceType? b) => Equals(a, b);

    public static bool operator !=(ResourceType? a, ResourceType? b) => !Equals(a, b);

    /// <summary>
    /// The pattern "is not null" does not call the overloaded operator, which would lead back here
    /// without end. Ids are compared ordinally, so case counts.
    /// </summary>
    public bool Equals(ResourceType? other) => other is not null && other.Id == id;

    public override bool Equals(object? obj) => Equals(obj as ResourceType);

    /// <summary>
    /// Built from the id alone, as equality is, so two instances of one id find the same dictionary
    /// entry.
    /// </summary>
    public override int GetHashCode() => id.GetHashCode();

    /// <summary>
    /// Sorts by place, then by id. Unlike many comparers it throws on null instead of putting it
    /// first.
    /// </summary>
    public int CompareTo(ResourceType? other)
    {
        ArgumentNullException.ThrowIfNull(other);
        // The other side's place is compared with this one's, which turns the order round: for
        // SOFT_CURRENCY (3) against HARD_CURRENCY (2) it is 2 against 3, a negative result, and
        // SOFT_CURRENCY comes first. An id without a place counts as 0.
        var byPlace = basicResourcesOrder
            .GetValueOrDefault(other.Id)
            .CompareTo(basicResourcesOrder.GetValueOrDefault(id));
        // Ordinal order breaks ties such as two buffs at 4, and gives 0 for equal ids alone, in
        // step with Equals.
        return byPlace != 0 ? byPlace : string.CompareOrdinal(id, other.Id);
    }

    public override string ToString() => id;
}
