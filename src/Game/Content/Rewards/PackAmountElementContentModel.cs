/*
 * Pairs a kind and id of thing with an amount, fixed or drawn from a range, and makes such pairs
 * sortable for display. The constructors bring design records, server messages and plain values to
 * one primary constructor. The thing itself is not held but looked up in LiveContent by kind and
 * id.
 */
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>So much of one thing.</summary>
public sealed class PackAmountElementContentModel(
    PackElementType type,
    string elementId,
    int amount,
    MinMaxModel? amountRange,
    bool isGold,
    int priority
) : IComparable
{
    /// <summary>
    /// The cast picks the primary constructor. A bare null would fit the overload with MinMaxProto
    /// just as well, and the call would be ambiguous.
    /// </summary>
    public PackAmountElementContentModel(PackElementType type, string elementId, int amount, bool isGold, int priority)
        : this(type, elementId, amount, (MinMaxModel?)null, isGold, priority) { }

    public PackAmountElementContentModel(
        PackElementType type,
        string elementId,
        int amount,
        MinMaxProto? amountRange,
        bool isGold,
        int priority
    )
        : this(type, elementId, amount, amountRange is null ? null : new MinMaxModel(amountRange), isGold, priority) { }

    /// <summary>
    /// The kind is cast by number, so PackElementType must keep the numbers of the design data.
    /// </summary>
    public PackAmountElementContentModel(PackElementProto proto, int priority)
        : this(
            (PackElementType)proto.packElementType,
            proto.id,
            proto.amount,
            proto.amountRange,
            proto.isGold,
            priority
        ) { }

    /// <summary>
    /// A message carries a drawn amount and no range, so TotalAmount is the amount itself.
    /// </summary>
    public PackAmountElementContentModel(PackElementModel message, int priority)
        : this(
            (PackElementType)message.packElementType.Named<PackElementTypeEnumProto>(),
            message.id,
            message.amount,
            message.isGold,
            priority
        ) { }

    public string PackId => elementId;
    public PackElementType Type => type;
    public int Amount => amount;

    /// <summary>The amount is drawn when the reward is given.</summary>
    public MinMaxModel? AmountRange => amountRange;
    public bool IsRangeValid => amountRange is not null;

    /// <summary>What a player gets in any case.</summary>
    public int TotalAmount => amountRange is null ? amount : (int)amountRange.Min;

    /// <summary>Elements of a smaller one come first.</summary>
    public int Priority => priority;
    public bool IsGold => isGold;

    /// <summary>
    /// Looked up at each read and null for an unknown id, which TranslationId passes on as null.
    /// </summary>
    public PackElementContentModel? Pack => LiveContent.GetPackElement(type, elementId);
    public string? TranslationId => Pack?.TranslationId;

    public int CompareTo(object? obj)
    {
        if (obj is not PackAmountElementContentModel other)
            throw new ArgumentException("Object is not a PackAmountElementContentModel");
        int byPriority = Priority.CompareTo(other.Priority);
        // The default comparer accepts null, so an element whose thing is unknown sorts before the
        // known ones of equal priority instead of throwing.
        return byPriority != 0 ? byPriority : Comparer<PackElementContentModel>.Default.Compare(Pack, other.Pack);
    }
}
