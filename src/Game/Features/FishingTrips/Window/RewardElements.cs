/*
 * Lays out the contents of a reward pack in a row, each with a tick once claimed. The row looks up
 * the pack by its id, turns it into element models and spreads them over a fixed set of slots that
 * Setup fills or hides. Clicks on any slot come out through the row's own RewardClicked, and its
 * claim animation starts those of the visible slots one after another.
 */
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.FishingTrips;

public sealed record FishingTripRewardElementModel(IPackElementModel PackElementModel, bool IsClaimed) : IModel;

/// <summary>A thing that a trip brings, with a tick when it has been fetched.</summary>
public sealed class FishingTripRewardElement : BaseElement<FishingTripRewardElementModel>
{
    public required CompositeRewardElement rewardElement;

    [States("on", "off")]
    public required TarnhookStateSwitch claimedStateSwitch;

    public OrderedDelegate<RewardData> RewardClicked => rewardElement.RewardClicked;

    protected override void OnModelChanged(
        FishingTripRewardElementModel? oldModel,
        FishingTripRewardElementModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        rewardElement.Setup(newModel.PackElementModel);
        claimedStateSwitch.ChangeState(TarnhookStateSwitch.Get(newModel.IsClaimed));
    }

    /// <summary>
    /// Turns the tick on directly and leaves the model's IsClaimed as it was; the next setup
    /// decides again from its own model.
    /// </summary>
    public async Task PlayClaimAnimation()
    {
        Sound.PlaySoundEffect(SoundName.CLAIM_REWARD);
        await rewardElement.PlayClaimAnimation();
        if (!IsDestroyed)
            claimedStateSwitch.ChangeState(TarnhookStateSwitch.On);
    }

    public static readonly Template<FishingTripRewardElement> Element = new(
        "trips/reward-element",
        ui =>
        {
            ui.Place(Centre(130, 144));
            var thing = ui.Put(Tarnhook.Ui.Shared.RewardElements.Bare, Centre(180, 200));
            // 180 by 200 at .72 comes to about 130 by 144, the size of the element's place.
            thing.Node.Scale = new(.72f);
            var tick = ui.Icon(Spot(1, 1, 44, 44).Inset(0, 6, 2, 0), "check");
            return new() { rewardElement = thing, claimedStateSwitch = ui.Switch("on", "off").Show(tick, "on") };
        }
    );
}

/// <summary>Up to five things side by side, in the middle of their place.</summary>
public sealed class FishingTripRewardRow : Component
{
    const int Most = 5;

    /// <summary>Seconds between the claims of two neighbours.</summary>
    const float claimAnimationInterval = .2f;

    public required FishingTripRewardElement[] rewardElements;

    public OrderedDelegate<RewardData> RewardClicked { get; } = new();

    /// <summary>
    /// Hooked up here and not in Setup, which can run many times and would add the handler again
    /// each time.
    /// </summary>
    protected override void WhenBuilt()
    {
        foreach (var element in rewardElements)
            element.RewardClicked.Add(RewardClicked.Invoke);
    }

    /// <summary>What has no place is not shown.</summary>
    public void Setup(string packId, bool isClaimed)
    {
        var reward = LiveContent.GetReward(packId);
        // A claimed pack is converted as it is, an unclaimed one through its Present. If no reward
        // is found, Convert is given null in both cases.
        var things = ModelHandlers.PackModelHandlerInstance.Convert(isClaimed ? reward : reward?.Present);
        foreach (var (i, element) in rewardElements.Index())
        {
            // With three things slots 0 to 2 are shown and 3 and 4 hidden; with seven, the last
            // two are left out. A hidden slot keeps its earlier model.
            element.Node.Active = i < things.Count;
            if (i < things.Count)
                element.ForceSetup(new(things[i], isClaimed));
        }
    }

    public async Task PlayClaimAnimation()
    {
        List<Task> playing = [];
        foreach (var element in rewardElements.Where(element => element.Node.Active))
        {
            // Started without waiting for its end, so neighbours overlap: three things start at
            // about 0, .2 and .4 seconds. The pause follows the last one too, and WhenAll then
            // waits for whatever is still playing.
            playing.Add(element.PlayClaimAnimation());
            await Frames.Seconds(claimAnimationInterval);
        }
        await Task.WhenAll(playing);
    }

    public static FishingTripRewardRow Make(INode ui, At at)
    {
        var row = ui.Child(at, "Rewards");
        row.Add(new HorizontalGroup { Spacing = 2, Align = new(.5f, .5f) });
        return row.Add(
            new FishingTripRewardRow
            {
                rewardElements =
                [
                    .. Enumerable
                        .Range(0, Most)
                        .Select(_ => row.Put(FishingTripRewardElement.Element, Centre(130, 144))),
                ],
            }
        );
    }
}
