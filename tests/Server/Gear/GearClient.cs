using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests.Gear;

/// <summary>What a player has heard of himself.</summary>
static class GearClient
{
    static IEnumerable<PlayerInfo> News(BareClient client) =>
        client
            .Heard.Select(message => (message as MyProfileReply)?.playerInfo ?? message as PlayerInfo)
            .OfType<PlayerInfo>();

    public static int Own(this BareClient client, string resource) =>
        (int)News(client).SelectMany(info => info.resources).Last(each => each.type!.id == resource).value;

    public static SkillTreeInfo Skills(this BareClient client, string water) =>
        News(client).SelectMany(info => info.skillTrees).LastOrDefault(tree => tree.fisheryId == water) ?? new();

    public static List<Rod> Rods(this BareClient client, string water)
    {
        client.Send(new GetAllRodsAtFisheryRequest { fisheryId = water });
        return client.Last<GetAllRodsAtFisheryReply>().rods;
    }
}
