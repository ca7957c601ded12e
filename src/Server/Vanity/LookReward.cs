/*
 * Lets looks be given as rewards. The map from pack element to kind of look steers it all: Types
 * announces its keys, and Give and Describe look up the kind of a gift in it. Exchange works
 * before the giving: it swaps looks that the player has already, if the content has the chest for
 * it, and otherwise passes the reward on unchanged.
 */
using Tarnhook.Protocol;
using Tarnhook.Rules.Passes;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.State;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Server.Vanity;

sealed class LookReward : RewardKind
{
    /// <summary>
    /// Give and Describe index this without a fallback, so a gift of a type that is missing here
    /// throws.
    /// </summary>
    static readonly Dictionary<PackElementTypeEnumProto, VanityItemType> kinds = new()
    {
        [VANITY_AVATAR_PE] = VanityItemType.AVATAR,
        [VANITY_AVATAR_FRAME_PE] = VanityItemType.AVATAR_FRAME,
        [VANITY_EMOTE_PE] = VanityItemType.EMOTE,
        [VANITY_GEAR_SKIN_PE] = VanityItemType.GEAR_SKIN,
        [VANITY_CARD_BACKGROUND_PE] = VanityItemType.CARD_BACKGROUND,
        [VANITY_CARD_FRAME_PE] = VanityItemType.CARD_FRAME,
        [VANITY_BADGE_PE] = VanityItemType.BADGE,
        [VANITY_BOAT_SKIN_PE] = VanityItemType.BOAT_SKIN,
        [VANITY_BOAT_STICKER_PE] = VanityItemType.BOAT_STICKER,
        [VANITY_BOAT_MONSTER_TROPHY_PE] = VanityItemType.BOAT_MONSTER_TROPHY,
    };

    /// <summary>Whether it is a look that the player has already: a second one would bring him nothing.</summary>
    public static bool IsOwned(Player player, PackElementProto element) =>
        kinds.TryGetValue(element.packElementType, out var kind) && player.Looks.Has(kind, element.id);

    /// <summary>What a reward brings him, where a look that he has already is exchanged.</summary>
    public static IEnumerable<PackElementProto> Exchange(Player player, IEnumerable<PackElementProto> reward) =>
        player.World.Content.Boosters.Has(LookAgain.Chest)
            ? LookAgain.Exchange(reward, thing => IsOwned(player, thing))
            : reward;

    public override IEnumerable<PackElementTypeEnumProto> Types => kinds.Keys;

    /// <summary>
    /// Looks.Add passes over a look that he owns or that the design does not know, so such a gift
    /// leaves no trace.
    /// </summary>
    public override void Give(Player player, Gift gift) => player.Looks.Add(kinds[gift.Kind], gift.Id);

    public override void Describe(Gift gift, ClaimableRewardPart part) =>
        part.vanityItems.Add(new() { type = kinds[gift.Kind], id = gift.Id });
}
