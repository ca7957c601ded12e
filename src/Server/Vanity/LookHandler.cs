/*
 * Takes the player's wishes about his looks and hands them to his Looks, or to his BadgeBook for
 * the order of statistics. The Wear methods leave the check to Looks.Wear, which throws a
 * RefusedException for a look he does not have, so a true result is sent only after the change.
 * The Sort methods put the request in order and go through Sorted where ids must be checked.
 */
using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Vanity;

/// <summary>Lets players choose what they wear and show.</summary>
public sealed class LookHandler : Handler
{
    public GetVanityItemsReply List(Player player, GetVanityItemsRequest request)
    {
        var reply = new GetVanityItemsReply();
        reply.items.AddRange(
            LookList.Of(World.Content.Root, request.type).Select(id => player.Looks.Describe(request.type, id))
        );
        return reply;
    }

    /// <summary>
    /// At most 100 at a time; zero or a negative count gives nothing.
    /// </summary>
    [ForDevelopers]
    public void AddBadges(Player player, DebugAddRandomBadges message) =>
        player.Looks.AddBadges(Math.Min(message.count, 100));

    public GetVanityItemsUnlockedReply ListOwned(Player player, GetVanityItemsUnlockedRequest request)
    {
        var reply = new GetVanityItemsUnlockedReply();
        reply.itemsIds.AddRange(Enum.GetValues<VanityItemType>().SelectMany(player.Looks.All));
        return reply;
    }

    public SetAvatarReply Wear(Player player, SetAvatarRequest request)
    {
        player.Looks.Wear(VanityItemType.AVATAR, request.id);
        return new() { result = true };
    }

    public SetAvatarFrameReply Wear(Player player, SetAvatarFrameRequest request)
    {
        player.Looks.Wear(VanityItemType.AVATAR_FRAME, request.id);
        return new() { result = true };
    }

    public SetCardBackgroundReply Wear(Player player, SetCardBackgroundRequest request)
    {
        player.Looks.Wear(VanityItemType.CARD_BACKGROUND, request.id);
        return new() { result = true };
    }

    public SetCardFrameReply Wear(Player player, SetCardFrameRequest request)
    {
        player.Looks.Wear(VanityItemType.CARD_FRAME, request.id);
        return new() { result = true };
    }

    public SetGearSkinReply Wear(Player player, SetGearSkinRequest request)
    {
        player.Looks.Wear(VanityItemType.GEAR_SKIN, request.id);
        return new() { result = true };
    }

    public SetActiveEmotesReply Sort(Player player, SetActiveEmotesRequest request)
    {
        RefusedException.Unless(request.emotes.Count > 0, "no emotes");
        // Graphical emotes are the only ones whose order is kept; another type changes nothing.
        if (request.type == EmoteType.GRAPHICAL)
            player.Looks.Emotes = Sorted(
                player,
                VanityItemType.EMOTE,
                request.emotes.OrderBy(each => each.order).Select(each => each.id)
            );
        return new() { result = true };
    }

    public SetActiveBadgesReply Sort(Player player, SetActiveBadgesRequest request)
    {
        var badges = Sorted(
            player,
            VanityItemType.BADGE,
            request.badge.OrderBy(each => each.order).Select(each => each.id)
        );
        // Counted after duplicates are gone: four entries with one repeated make three and pass.
        // Nothing is stored before this check, so a refusal leaves the old badges.
        RefusedException.Unless(badges.Count is > 0 and <= Looks.BadgesOnCard, $"{badges.Count} badges");
        player.Looks.Badges = badges;
        return new() { result = true };
    }

    public SetStatsOrderReply Sort(Player player, SetStatsOrderRequest request)
    {
        // A type that is named twice keeps its first place.
        player.BadgeBook.Order = [.. request.stats.OrderBy(each => each.order).Select(each => each.type).Distinct()];
        return new();
    }

    public void See(Player player, MaskVanityItemAsSeenRequest message) => player.Looks.See(message.type, message.id);

    static List<string> Sorted(Player player, VanityItemType kind, IEnumerable<string?> ids)
    {
        // Nulls are dropped and repeated ids keep their first place. A single look that he does
        // not have refuses the whole list; lent ones count as his.
        List<string> known = [.. ids.OfType<string>().Distinct()];
        RefusedException.Unless(known.TrueForAll(id => player.Looks.Has(kind, id)), $"{kind} of others");
        return known;
    }
}
