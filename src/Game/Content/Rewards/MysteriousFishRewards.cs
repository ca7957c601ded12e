/*
 * Lets a window show the possible rewards of a mysterious fish. A lookup by fish id gives the
 * model, whose entries each pair the id of a title with a set of pack elements. Both levels wrap
 * the design records and convert their contents only when they are first read.
 */
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>What a mysterious fish may bring once it is known, in groups with titles.</summary>
public sealed class MysteriousFishDisplayRewardContentModel(MysteriousFishDisplayRewardProto proto)
{
    public string FishId => proto.id;
    /// <summary>
    /// Converted once and kept in the backing field, so later reads give the same list and the same
    /// entries, with the pack elements these have already built.
    /// </summary>
    public IReadOnlyList<MysteriousFishDisplayRewardEntryContentModel> RewardEntries =>
        field ??= proto.entries.ConvertAll(entry => new MysteriousFishDisplayRewardEntryContentModel(entry));
}

/// <inheritdoc cref="MysteriousFishDisplayRewardContentModel"/>
public sealed class MysteriousFishDisplayRewardEntryContentModel(MysteriousFishDisplayRewardEntryProto proto)
{
    public string TranslationId => proto.translationId;
    /// <summary>
    /// Built on first read and then kept. Priority 0 is given to the whole set.
    /// </summary>
    public PackElementsContentModel PackElements => field ??= new(proto.packElements, priority: 0);
}

public static partial class LiveContent
{
    static readonly ContentTable<
        string,
        MysteriousFishDisplayRewardProto,
        MysteriousFishDisplayRewardContentModel
    > mysteriousFishDisplayRewardTable = new(
        135,
        "mysteriousFishDisplayRewardTable",
        c => c.mysteriousFishDisplayRewardTable,
        r => r.id,
        r => new(r)
    );

    /// <summary>None for a fish that is no mystery.</summary>
    public static MysteriousFishDisplayRewardContentModel? GetMysteriousFishDisplayReward(string? id) =>
        mysteriousFishDisplayRewardTable.Get(id, canBeNull: true);
}
