/*
 * Answers who somebody is by his number: card, profile or looks. A number is first sought among
 * the players, whose own parts give the answer, and then in the crowd, where an AnglerFace makes
 * one up. An unknown number is no error: the card is null, the profile comes with a false result,
 * and the list of looks is empty.
 */
using Tarnhook.Protocol;
using Tarnhook.Server.Boats;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Vanity;

/// <summary>Shows players to each other, and nothing of them but what is meant for everybody.</summary>
public sealed class CardHandler : Handler
{
    public PlayerCardReply Card(Player player, PlayerCardRequest request)
    {
        if (FindPlayer(request.id) is { } other)
            return new()
            {
                info = new()
                {
                    generalInfo = other.Profile.Describe(),
                    vanityItemsPublicInfo = other.Looks.DescribeCard(),
                    boatInfo = BoatShow.Of(other, request.fisheryId),
                },
            };
        var card = FindAngler(request.id)?.DescribeCard(request.fisheryId);
        // The general info of an angler goes through the membership of the player who asks, which
        // the answers about real players do not need here.
        if (card != null)
            player.Membership.WithClan(card.generalInfo!);
        return new() { info = card };
    }

    public PlayerProfileReply Profile(Player player, PlayerProfileRequest request)
    {
        if (FindPlayer(request.id) is { } other)
        {
            var info = new PlayerInfo();
            // The parts fill one PlayerInfo in turn. What is not for others must be cleared after
            // this loop, not before, since Looks.Tell sets activeEmotes.
            foreach (
                var part in (PlayerPart[])
                    [
                        other.Profile,
                        other.Travels,
                        other.Catches,
                        other.Stars,
                        other.RodRack,
                        other.Looks,
                        other.BadgeBook,
                    ]
            )
                part.Tell(info);
            (info.nameChangeAvailability, info.activeEmotes, info.equipment) = (null, null, null);
            return new() { result = true, profile = info };
        }
        var profile = FindAngler(request.id)?.DescribeProfile();
        if (profile != null)
            player.Membership.WithClan(profile.generalInfo!);
        return new() { result = profile != null, profile = profile };
    }

    public VanityItemsReply Looks(Player player, VanityItemsRequest request)
    {
        var reply = new VanityItemsReply { type = request.type };
        if (FindPlayer(request.playerId) is { } other)
            reply.itemIds.AddRange(other.Looks.All(request.type));
        else if (FindAngler(request.playerId) is { } face)
            reply.itemIds.AddRange(face.Looks(request.type));
        return reply;
    }

    /// <summary>
    /// A number that is null, not numeric or too big for an int finds nobody.
    /// </summary>
    Player? FindPlayer(string? number) => int.TryParse(number, out int known) ? World.PlayerWith(known) : null;

    AnglerFace? FindAngler(string? number) =>
        int.TryParse(number, out int known) && World.Crowd.Find(known) is { } angler ? new(World, angler) : null;
}
