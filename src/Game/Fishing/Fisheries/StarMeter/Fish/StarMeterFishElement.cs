using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Switches;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>A species with its best size, and the cards that the next size brings.</summary>
public sealed class StarMeterFishElement : BaseElement<StarMeterFishModel>
{
    public required LoadableImage fishIcon;
    public required Label fishName;
    public required Label starsText;

    /// <summary>Whether it was caught in gold, too.</summary>
    public required GoldenPlaces colours;
    public required RewardSlot rewardElement;
    public required TkButton claimButton;
    public required Sequence ClaimAnimation { get; init; }

    [States("BASIC", "CLAIM", "FULL", "EMPTY")]
    public required TarnhookStateSwitch claimStateSwitch;

    /// <summary>A shape until the first catch, whoever has its lure already.</summary>
    public required ToggleStateSwitch uncaughtStateSwitch;

    /// <summary>There is no lure to catch it with either.</summary>
    public required ToggleStateSwitch fishLockedStateSwitch;

    FishContentModel? coloursOf;

    public OrderedDelegate<StarMeterFishModel> claim { get; } = new();
    public OrderedDelegate<FishContentModel> goToAlbum { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton.OnClick, OnClicked);
    }

    protected override void UnregisterEvents()
    {
        ClaimAnimation.Rewind();
        base.UnregisterEvents();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
        // Its first card lights the species up.
        if (Model.Lure is { } lure)
            ModelObserver.Observe(lure, Show);
    }

    /// <summary>All that a press brings, or else what the next size does.</summary>
    IPackElementModel? Reward =>
        (Model.Waiting ?? Model.NextReward) is { } reward
            ? ModelHandlers.PackModelHandlerInstance.Convert(reward).FirstOrDefault()
            : null;

    void Show()
    {
        fishName.Text = Model.Fish.NameText;
        fishIcon.Setup(Model.Fish.AssetModel?.ToDefaultEntry());
        if (coloursOf != Model.Fish)
            colours.Show(coloursOf = Model.Fish);
        // Where not each star brings something, it says which one does.
        var goal = Model.IsReadyToClaim ? 0 : Model.NextRewardSizeCategory?.StarsCount ?? 0;
        starsText.Text =
            goal > Model.StarsCount + 1
                ? $"{Model.StarsCount}/{goal}"
                : Model.StarsCount.ToString(CultureInfo.CurrentCulture);
        uncaughtStateSwitch.Switch(Model.SizeCategory is null);
        fishLockedStateSwitch.Switch(Model.Lure is { WasCaught: false, IsAvailable: false });
        claimStateSwitch.ChangeState(
            Model.IsReadyToClaim ? "CLAIM"
            : Model.SizeCategory == LiveContent.BiggestFishSize ? "FULL"
            : Model.NextReward is null ? "EMPTY"
            : "BASIC"
        );
        rewardElement.Show(Reward);
        rewardElement.Amount.Text = Phrasel.GetPhrasel("events.won", rewardElement.Amount.Text);
    }

    void OnClicked()
    {
        if (!Model.IsReadyToClaim)
        {
            goToAlbum.Invoke(Model.Fish);
            return;
        }
        Sound.PlaySoundEffect(SoundName.CLAIM_REWARD);
        ClaimAnimation.Play();
        // In its place there soon stands what the next size brings.
        if (Reward is { } cards)
            MainThread.Forget(
                EventGoalRewardMoveAnimator.CopyAndMoveRewardToTargetPosition(
                    cards,
                    rewardElement.Node.WorldPosition,
                    fishIcon,
                    Node
                )
            );
        claim.Invoke(Model);
    }
}
