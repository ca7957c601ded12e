using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Guests;

/// <summary>Rounds of bonanza, from the first card to the reward.</summary>
public sealed class BonanzaHandler : Handler
{
    public void Refresh(Player player, BonanzaEventRefreshAvailabilityNotification _) => player.Bonanza.Greet();

    public BonanzaRoundStartReply Start(Player player, BonanzaRoundStartRequest request) =>
        new() { round = player.Bonanza.Start(request.eventId) };

    public BonanzaRoundDrawFishReply Turn(Player player, BonanzaRoundDrawFishRequest request) =>
        new() { redrawState = player.Bonanza.Turn(request.roundId) };

    public BonanzaRoundRedrawFishReply Exchange(Player player, BonanzaRoundRedrawFishRequest request) =>
        new() { redrawState = player.Bonanza.Exchange(request.roundId) };

    public void Choose(Player player, BonanzaRoundRedrawFishChosenNotification request) =>
        player.Bonanza.Choose(request.roundId, request.chosenFishId);

    public BonanzaFishingStartReply GoFishing(Player player, BonanzaFishingStartRequest request)
    {
        player.Bonanza.GoFishing(request.roundId);
        return new();
    }

    public BonanzaFishingForceEndReply Skip(Player player, BonanzaFishingForceEndRequest request)
    {
        player.Bonanza.Skip(request.roundId);
        return new();
    }

    public BonanzaRoundGiveUpReply GiveUp(Player player, BonanzaRoundGiveUpRequest request)
    {
        player.Bonanza.GiveUp(request.roundId);
        return new();
    }

    public BonanzaRoundClaimRewardsReply Claim(Player player, BonanzaRoundClaimRewardsRequest request) =>
        new() { rewards = player.Bonanza.Claim(request.roundId) };
}
