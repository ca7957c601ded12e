using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fisheries;

/// <inheritdoc cref="StarMeterWindowState"/>
public sealed class StarMeterWindow : TkMainView<StarMeterStateModel>
{
    public required GroundFace water;
    public required FisheryListView fisheryList;
    public required Label starsCountText;

    /// <summary>How far it is to the next reward.</summary>
    public required Label nextRewardText;
    public required StarMeterLineElement lineElement;
    public required ViewContainer fish;

    /// <summary>Why there are no fish to see.</summary>
    public required PhraselText NoFish { get; init; }

    /// <summary>What the numbers below the fish are.</summary>
    public required PhraselText AboutCards { get; init; }
    public required TkButton goFishingButton;
    public required TkButton tutorialButton;
    public required TkButton claimAllButton;

    StarMeterModel? current;

    public OrderedDelegate<StarMeterThresholdModel> claimThresholdReward => lineElement.claim;
    public OrderedDelegate<StarMeterFishModel> claimFishReward { get; } = new();
    public OrderedDelegate<FishContentModel> fishTapped { get; } = new();
    public OrderedDelegate claimAll { get; } = new();
    public OrderedDelegate goFishing { get; } = new();
    public OrderedDelegate showTutorial { get; } = new();

    /// <summary>Shows the stars of a fishery, those won since the last time one by one.</summary>
    public void SetupCurrentStarMeter(StarMeterModel meter)
    {
        current?.Unregister(Refresh);
        current = meter;
        water.Show(meter.Fishery.SmallIcon);
        lineElement.Node.Active = true;
        // Its steps may have come only now.
        lineElement.ForceSetup(meter);
        lineElement.AnimateStarsAchieved(meter.LastStarsCountSeen);
        var shown = meter
            .Fish.Where(one => one.Lure is { IsActive: true })
            .OrderByDescending(one => one.IsReadyToClaim)
            .ThenByDescending(one => one.Lure!.OrderInAlbum)
            .ToList();
        NoFish.Node.Active = shown.Count == 0;
        AboutCards.Node.Active = shown.Exists(one => one.NextReward is not null);
        NoFish.Setup(meter.Thresholds.Count > 0 ? "stars.noFish" : "stars.notLoaded");
        fish.Setup(
            new TkUniformListAdapter<StarMeterFishModel>(StarMeterFishLayout.Fish, shown).WithAction(Listen, Forget)
        );
        goFishingButton.Node.Active = meter.Fishery.IsUnlocked;
        meter.Register(Refresh);
        Refresh();
        meter.NotifyStarMeterSeen();
    }

    /// <summary>Nothing is offered before the stars are known.</summary>
    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (current is not null)
            return;
        claimAllButton.Node.Active = goFishingButton.Node.Active = false;
        NoFish.Node.Active = AboutCards.Node.Active = false;
        lineElement.Node.Active = false;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimAllButton.OnClick, claimAll.Invoke);
        Listen(goFishingButton.OnClick, goFishing.Invoke);
        Listen(tutorialButton.OnClick, showTutorial.Invoke);
    }

    /// <summary>What was taken is gone when it comes back from the reward.</summary>
    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        Refresh();
    }

    protected override void WhenDestroyed()
    {
        current?.Unregister(Refresh);
        base.WhenDestroyed();
    }

    void Listen(ISetupableElement<StarMeterFishModel> element)
    {
        ((StarMeterFishElement)element).claim.Add(claimFishReward.Invoke);
        ((StarMeterFishElement)element).goToAlbum.Add(fishTapped.Invoke);
    }

    void Forget(ISetupableElement<StarMeterFishModel> element)
    {
        ((StarMeterFishElement)element).claim.Remove(claimFishReward.Invoke);
        ((StarMeterFishElement)element).goToAlbum.Remove(fishTapped.Invoke);
    }

    void Refresh()
    {
        if (current is not { } meter)
            return;
        starsCountText.Text = $"{meter.Points}/{meter.MaxPoints}";
        var next = meter.Thresholds.FirstOrDefault(step => !step.IsAchieved);
        nextRewardText.Text = next is null
            ? ""
            : Phrasel.GetPhrasel("stars.next").Replace("{n}", $"{next.StarsRequired - meter.Points}");
        claimAllButton.Node.Active =
            LiveContent.StarMeterSettings.ClaimAllButtonEnabled
            && (meter.Thresholds.Any(step => step.NeedClaim) || meter.Fish.Any(one => one.IsReadyToClaim));
    }
}
