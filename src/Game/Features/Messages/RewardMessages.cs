using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;

namespace Tarnhook.Features.Messages;

/// <summary>The player has reached a new level.</summary>
public sealed class LevelUpAsynchronousMessage(LevelUpModel model)
    : AsynchronousPopupMessage<LevelUpWindowState, LevelUpModel>(model)
{
    public override AsynchronousMessageType Type => AsynchronousMessageType.LEVEL_UP;
}

/// <summary>A new water is open.</summary>
public sealed class FisheryUnlockedMessage(FisheryUnlockedPopupModel model)
    : AsynchronousPopupMessage<FisheryUnlockedPopupState, FisheryUnlockedPopupModel>(model)
{
    public override AsynchronousMessageType Type => AsynchronousMessageType.UNLOCK_FISHERY;

    public override void ShowMessage(Game game)
    {
        if (game.RewardManager.SilentAutoClaimMode)
            game.RewardManager.SilentAutoClaim([StateModel.Reward], End);
        else
            base.ShowMessage(game);
    }
}

/// <summary>A fish has brought more than its price. All that wait are shown together.</summary>
public sealed class FishRewardMessage(ClaimableRewardModel? reward, string? fishId) : AsynchronousMessage
{
    public override AsynchronousMessageType Type => AsynchronousMessageType.FISH_REWARD;
    public ClaimableRewardModel? Reward => reward;
    public string? FishId => fishId;

    /// <summary>The window of the catch has shown it, as it does with the cards of a new species.</summary>
    public bool WasSeen { get; internal set; } = reward?.Source is "FishReward";

    /// <summary>It needs no window of its own. What asks the player something does.</summary>
    public bool IsTaken =>
        WasSeen && reward?.Parts.Exists(part => part.IsMagicItemsPart || part.HasOpenChoice) == false;
}
