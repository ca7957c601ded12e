using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Guests;

/// <summary>The wheels of fortune: which there are, and what they bring.</summary>
public sealed class WheelHandler : Handler
{
    public FortuneWheelStatusReply Status(Player player, FortuneWheelStatusRequest _) => player.Wheels.Status();

    public FortuneWheelReply List(Player player, FortuneWheelRequest _)
    {
        var reply = new FortuneWheelReply();
        reply.wheel.AddRange(player.Wheels.Offered());
        return reply;
    }

    public SpinWheelReply Spin(Player player, SpinWheelRequest request)
    {
        if (player.Wheels.Play(request.chainId, request.wheelId) is not [var spin])
            return new()
            {
                result = player.Wheels.IsKnown(request.chainId, request.wheelId)
                    ? SpinWheelReply.Result.NO_WHEEL
                    : SpinWheelReply.Result.WRONG_WHEEL,
            };
        var result = new SpinResult
        {
            chainId = request.chainId,
            wheelId = request.wheelId,
            fieldId = spin.Field,
            reward = spin.Reward,
        };
        result.guaranteedReward.AddRange(spin.Sure);
        return new()
        {
            result = SpinWheelReply.Result.OK,
            spinResult = result,
            wheel = player.Wheels.Tell(request.chainId),
        };
    }

    public MultiSpinWheelReply SpinMany(Player player, MultiSpinWheelRequest request)
    {
        if (player.Wheels.Play(request.chainId, request.wheelId, request.multiSpinId ?? "") is not { } spins)
            return new()
            {
                result = player.Wheels.IsKnown(request.chainId, request.wheelId)
                    ? MultiSpinWheelReply.Result.NO_WHEEL
                    : MultiSpinWheelReply.Result.WRONG_WHEEL,
            };
        var reply = new MultiSpinWheelReply
        {
            result = MultiSpinWheelReply.Result.OK,
            chainId = request.chainId,
            wheelId = request.wheelId,
            wheel = player.Wheels.Tell(request.chainId),
        };
        reply.fieldIds.AddRange(spins.Select(spin => spin.Field));
        reply.reward.AddRange(spins.Select(spin => spin.Reward));
        reply.guaranteedRewards.AddRange(spins.SelectMany(spin => spin.Sure));
        return reply;
    }

    [ForDevelopers]
    public DebugGetAllFortuneWheelRewardsReply TakeAll(Player player, DebugGetAllFortuneWheelRewardsRequest request)
    {
        if (player.Wheels.TakeAll(request.chainId, request.wheelId) is not { } all)
            return new() { result = DebugGetAllFortuneWheelRewardsReply.Result.NO_WHEEL };
        var reply = new DebugGetAllFortuneWheelRewardsReply
        {
            result = DebugGetAllFortuneWheelRewardsReply.Result.OK,
            chainId = request.chainId,
            wheelId = request.wheelId,
            wheel = player.Wheels.Tell(request.chainId),
        };
        reply.fieldIds.AddRange(all.Select(spin => spin.Field));
        reply.reward.AddRange(all.Select(spin => spin.Reward));
        return reply;
    }

    public FortuneWheelSeenReply See(Player player, FortuneWheelSeenRequest request)
    {
        player.Wheels.See(request.chainId, request.wheelId);
        return new();
    }

    public OpenScheduleWindowReply Open(Player player, OpenScheduleWindowRequest request) => new();

    public CloseWheelWindowReply Close(Player player, CloseWheelWindowRequest request) =>
        new()
        {
            result = player.World.Content.Root.fortuneWheelTable.Exists(chain => chain.id == request.chainId)
                ? CloseWheelWindowReply.Result.OK
                : CloseWheelWindowReply.Result.WRONG_ID,
        };
}
