using Tarnhook.Features.Rewards;

namespace Tarnhook.Player;

/// <summary>A level and what came with it.</summary>
public sealed record ShowPlayerChangesModel(ClaimableRewardModel Reward, int Level) : IModel;
