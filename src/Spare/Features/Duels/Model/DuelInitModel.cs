using Tarnhook.Player;

namespace Tarnhook.Features.Duels;

/// <summary>A player, and the duel that he is about to begin.</summary>
public sealed record PvPModel(PlayerProfileModel PlayerModel, DuelInitModel DuelModel) : IModel;
