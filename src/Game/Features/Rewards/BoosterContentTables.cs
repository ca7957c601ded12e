using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

// Packs of cards.
public static partial class LiveContent
{
    static readonly LazyContentTable<string, BoosterParamsProto, BoosterParamsContentModel> boosterParams = new(
        32,
        "boosterParams",
        c => c.BoosterParamsTable,
        r => r.id,
        r => new(r)
    );

    static readonly LazyContentTable<string, BoosterProto, BoosterContentModel> boosters = new(
        33,
        "boosters",
        c => c.BoosterTable,
        r => r.id,
        r => new(r)
    );

    public static IReadOnlyCollection<string> AllBoosterIds => boosters.Ids;

    public static BoosterContentModel? GetBooster(string? id, bool canBeNull = false) => boosters.Get(id, canBeNull);

    public static BoosterParamsContentModel GetBoosterParams(string id) => boosterParams.Get(id);

    public static BoosterParamsContentModel? GetBoosterParams(string? id, bool canBeNull) =>
        boosterParams.Get(id, canBeNull);
}
