using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Tutorials;

/// <summary>The windows that explain a feature, where the player has taken what their pages hold.</summary>
public sealed class Leaflets : PlayerPart
{
    public List<string> Claimed { get; set; } = [];
}

/// <summary>Gives the rewards of all pages at once, and only once.</summary>
public sealed class LeafletHandler : Handler
{
    public GetInfoPopupRewardClaimedReply Ask(Player player, GetInfoPopupRewardClaimedRequest request) =>
        new() { claimed = player.Leaflets.Claimed.Contains(request.infoPopupId ?? "") };

    public ClaimInfoPopupWindowRewardsReply Claim(Player player, ClaimInfoPopupWindowRewardsRequest request)
    {
        var leaflet =
            World.Content.Root.infoPopupTable.Find(each => each.id == request.infoPopupId)
            ?? throw new RefusedException($"no info popup \"{request.infoPopupId}\"");
        var reply = new ClaimInfoPopupWindowRewardsReply();
        if (player.Leaflets.Claimed.Contains(leaflet.id!))
            return reply;
        player.Leaflets.Claimed.Add(leaflet.id!);
        foreach (var page in leaflet.infoPopups)
            if (player.RewardBook.Make(page.rewardId, "InfoPopup") is { } reward)
                reply.rewards.Add(reward);
        return reply;
    }
}
