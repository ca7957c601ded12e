using System.Globalization;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>What opens a lock, and at which value of it.</summary>
public sealed class LockStrategyContentModel(LockTypeEnumProto type, int unlockValue)
{
    public LockStrategyContentModel(LockStrategyProto proto)
        : this(proto.type, proto.unlockValue) { }

    public LockTypeEnumProto Type => type;
    public int UnlockValue => unlockValue;
}

/// <summary>The lock of one feature.</summary>
public sealed class LockFeatureContentModel
{
    public LockFeatureContentModel(LockFeatureProto proto)
    {
        Type = GetType(proto.id);
        LockStrategy = new(
            proto.lockStrategy ?? throw new ContentLookupException($"Nothing opens the lock {proto.id}")
        );
        Hint = proto.hint;
        AdditionalHints = proto.additionalHints;
        Id = proto.id;
    }

    /// <summary>A lock that belongs to a thing, not to a feature.</summary>
    public LockFeatureContentModel(LockStrategyContentModel lockStrategy, string hint)
    {
        Type = LockFeatureType.CUSTOM;
        LockStrategy = lockStrategy;
        Hint = hint;
        Id = string.Create(CultureInfo.InvariantCulture, $"unlock_{lockStrategy.Type}_{lockStrategy.UnlockValue}");
    }

    /// <summary>No lock.</summary>
    public LockFeatureContentModel() => LockStrategy = new(LockTypeEnumProto.LVL, 0);

    public LockFeatureType Type { get; }
    public LockStrategyContentModel LockStrategy { get; }

    /// <summary>The key of the text that says what to do.</summary>
    public string Hint { get; } = "";
    public IReadOnlyList<DictStringItemProto> AdditionalHints { get; } = [];
    public string Id { get; } = "";

    public static LockFeatureType GetType(string id) => Enum.Parse<LockFeatureType>(id.ToUpperInvariant());
}
