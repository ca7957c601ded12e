using Tarnhook.Content;
using Tarnhook.Features.TimedBoosters;
using Tarnhook.Player;

namespace Tarnhook.Features.Rewards;

/// <summary>Turns what can be won or bought into what slots show, for the player as he is now.</summary>
public sealed class PackElementModelHandler(Func<PlayerModel> player)
{
    /// <summary>Whether the player has a thing already of which he needs only one; set by the feature that knows.</summary>
    public Func<string, bool> IsOwned { get; set; } = _ => false;

    /// <summary>So much more of a thing the player gets than its pack holds, as a share; set by the feature that knows.</summary>
    public Func<PackAmountElementContentModel, float> BonusFor { get; set; } = _ => 0;

    /// <param name="withBonus">Not where a label of its own tells of the bonus.</param>
    public PackAmountElementWrapper Convert(
        PackAmountElementContentModel? pack,
        bool skipDuplicate = false,
        bool withBonus = true
    ) =>
        Setup(
            new PackAmountElementWrapper(pack, player().Backpack) { BonusFor = withBonus ? BonusFor : null },
            skipDuplicate
        );

    public ClaimableRewardItemModelWrapper Convert(ClaimableRewardItemModel item) =>
        Setup(new ClaimableRewardItemModelWrapper(item), false);

    public TimedBoosterContentModelWrapper Convert(TimedBoosterContentModel? booster) =>
        Setup(new TimedBoosterContentModelWrapper(booster), false);

    /// <summary>Trophies.</summary>
    public IPackElementModel Convert(int prestigeAmount) => FixedRewardModel.PrestigePoints(prestigeAmount);

    public List<IPackElementModel> Convert(RewardContentModel? reward) =>
        reward switch
        {
            null => [],
            { PackElementModels: [] } => reward.FirstPackElement is { } only ? [Convert(only)] : [],
            _ => [.. reward.PackElementModels.Select(pack => Convert(pack))],
        };

    public T Setup<T>(T model, bool skipDuplicate)
        where T : IPackElementModel
    {
        var profile = player().Profile;
        model.SetDuplicate(!skipDuplicate && model.ItemId is { } id && IsOwned(id));
        model.SetBoosterParams(profile.LeagueId, profile.LastUnlockedFishery?.Id, profile.Level);
        return model;
    }
}
