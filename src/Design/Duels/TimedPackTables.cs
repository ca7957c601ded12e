using Tarnhook.Design.Content;
using Tarnhook.Design.Progress;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Duels;

/// <summary>Writes the packs that are won in duels: what they hold is known, only they take their time to open.</summary>
sealed class TimedPackTables : IContentPart
{
    const int Minute = 60,
        Hour = 60 * Minute;

    static readonly (string Id, CardPack Pack, int Seconds)[] packs =
    [
        ("duel.bag", CardPacks.Small, 10 * Minute),
        ("duel.box", CardPacks.Big, 2 * Hour),
        ("duel.chest", CardPacks.Chest, 8 * Hour),
    ];

    /// <summary>In this order they are won, again and again.</summary>
    static readonly string[] order =
    [
        "duel.bag",
        "duel.bag",
        "duel.box",
        "duel.bag",
        "duel.bag",
        "duel.box",
        "duel.bag",
        "duel.bag",
        "duel.bag",
        "duel.chest",
    ];

    public void Write(ContentDraft draft)
    {
        foreach (var (id, pack, seconds) in packs)
        {
            draft.Root.timedBoosterTable.Add(
                new()
                {
                    id = id,
                    translationId = draft.Text(id, pack.Name),
                    smallIconAssetBundleEntry = Asset("packs", pack.Id),
                    modelAssetBundleEntry = Asset("packs", pack.Id),
                    paramsPack = new() { defaultParamsId = pack.Id },
                    unlockInstantCost = Pearls(pack.AtOnce),
                    unlockTime = seconds,
                }
            );
            draft.Pack(id, Reward(PackElementTypeEnumProto.TIMED_BOOSTER_PE, id, 1));
        }
        var rewards = new DuelRewardOrderProto { id = "packs" };
        rewards.duelRewards.AddRange(
            order.Select((pack, i) => new DuelAdditionalRewardProto { id = $"{i + 1}", winReward = pack })
        );
        draft.Root.duelRewardOrderTable.Add(rewards);
        draft.Root.timedBoosterSettings = new()
        {
            id = "packs",
            enabled = true,
            priceDropTime = Minute,
            waitingBoostersLimit = 4,
            queuedBoostersLimit = 1,
        };
    }
}
