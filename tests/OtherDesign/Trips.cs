using Tarnhook.Protocol;

namespace Tarnhook.Tests;

/// <summary>
/// The trip to the palms lists its tasks the other way round, dates some of them, hands over a chest by itself, and has a
/// main reward that stands alone.
/// </summary>
sealed class Trips : IDesignChange
{
    public const string Treasure = "other.treasure",
        Frame = "frame-palms";
    public const int Pearls = 7;

    public void Change(GameModelProto design)
    {
        design.packTable.Add(
            new()
            {
                id = Treasure,
                packElements =
                {
                    new()
                    {
                        packElementType = PackElementTypeEnumProto.RESOURCE_PE,
                        id = "HARD_CURRENCY",
                        amount = Pearls,
                    },
                    new()
                    {
                        packElementType = PackElementTypeEnumProto.VANITY_AVATAR_FRAME_PE,
                        id = Frame,
                        amount = 1,
                    },
                },
            }
        );
        var trip = design.fishingTripTable.Find(each => each.id == "palms")!;
        trip.mainRewardId = Treasure;
        foreach (var (index, task) in trip.targets.Index())
            task.displayPriority = trip.targets.Count - index;
        FishingTripTargetProto Task(string id) => trip.targets.Find(each => each.id == id)!;
        Task("1").autoClaimRewards.Add("a");
        Task("3").unlockDate = new() { date = "2001-02-03 04:05:06" };
        Task("6").unlockDate = new() { date = "2101-02-03 04:05:06" };
    }
}
