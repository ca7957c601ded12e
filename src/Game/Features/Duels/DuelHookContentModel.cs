using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels
{
    /// <summary>A hook, which pays for a duel.</summary>
    public sealed class DuelHookContentModel(DuelHookProto proto)
        : IconItemContentModel(proto.id, proto.translationId, proto.iconAssetBundleEntry, proto.iconAssetBundleEntry);
}

namespace Tarnhook.Content
{
    /// <summary>Hooks for duels, as rewards show them.</summary>
    public sealed class DuelHookPackElementContentModel(DuelHookContentModel hook) : PackElementContentModel(hook)
    {
        public override PackElementType Type => PackElementType.DUEL_HOOK;
    }

    public static partial class LiveContent
    {
        const string DuelHook = "duel.hook";

        static readonly LazyContentTable<string, DuelHookProto, DuelHookContentModel> duelHooks = new(
            102,
            "duelHooks",
            c => c.DuelHooks,
            r => r.id,
            r => new(r)
        );

        static readonly RewardKind duelHookElements = new(
            PackElementType.DUEL_HOOK,
            id => duelHooks.Get(id, canBeNull: true) is { } hook ? new DuelHookPackElementContentModel(hook) : null
        )
        {
            Title = "rewardKind.duelHook",
            Icon = "rewards/duel-hook",
            Read = static (part, _) =>
                part.duelHooks > 0
                    ?
                    [
                        new ClaimableRewardDuelHookModel(
                            new() { id = DuelHook, amount = part.duelHooks },
                            GetPackElement(PackElementType.DUEL_HOOK, DuelHook)
                        ),
                    ]
                    : [],
        };
    }
}
