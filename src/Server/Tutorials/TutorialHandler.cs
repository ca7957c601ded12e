using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Tutorials;

/// <summary>Remembers what the player has learnt, and rewards it once.</summary>
public sealed class TutorialHandler : Handler
{
    public void FinishBlock(Player player, FtueBlockFinishedNotification message)
    {
        var block = World.Content.Root.ftueBlocksTable.Find(each => each.id == message.blockId);
        if (block == null || player.Lessons.Finished.Contains(block.id!))
            return;
        player.Lessons.Finished.Add(block.id!);
        if (World.Content.Packs.Find(block.rewardId) is { } pack)
            player.Send(new GivenFishRewardMessage { rewards = player.RewardBook.Make(pack.packElements, "Tutorial") });
    }

    public void StartStep(Player player, FtueStepStartedNotification message) { }

    public void FinishStep(Player player, FtueStepFinishedNotification message) { }
}
