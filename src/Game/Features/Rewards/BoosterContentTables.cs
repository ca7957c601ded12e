using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

// Packs of cards.
public static partial class LiveContent
{
    static readonly ContentTable<string, BoosterParamsProto, BoosterParamsContentModel> boosterParams = new(
        32,
        "boosterParams",
        c => c.boosterParamsTable,
        r => r.id,
        r => new(r),
        lazy: true
    );

    static readonly ContentTable<string, BoosterProto, BoosterContentModel> boosters = new(
        33,
        "boosters",
        c => c.boosterTable,
        r => r.id,
        r => new(r),
        lazy: true
    );

    public static IReadOnlyCollection<string> AllBoosterIds => boosters.Ids;

    public static BoosterContentModel? GetBooster(string? id, bool canBeNull = false) => boosters.Get(id, canBeNull);

    public static BoosterParamsContentModel GetBoosterParams(string id) => boosterParams.Get(id);
}
