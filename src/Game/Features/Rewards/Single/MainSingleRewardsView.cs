using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Rewards;

/// <inheritdoc cref="SingleRewardWindowState"/>
public sealed class MainSingleRewardsView : BaseMainView<SingleRewardViewModel>
{
    public required Template<SingleRewardGroupView> EntryTemplate { get; init; }

    /// <summary>For the only entry, which has the whole window.</summary>
    public required Template<SingleRewardGroupView> OnlyEntryTemplate { get; init; }
    public required ViewContainer rewardGroupContainer;
    public required TkButton claimButton;

    /// <summary>Claims, and opens all packs at once.</summary>
    public required TkButton quickClaimButton;
    public required PhraselText quickClaimButtonText;
    public required Node Everything { get; init; }

    public OrderedDelegate<bool> Claimed { get; } = new();

    /// <summary>All entries side by side.</summary>
    public Task PlayClaimAnimation() =>
        Task.WhenAll(
            rewardGroupContainer
                .CreatedElements.Select(each => each.Element.Get<SingleRewardGroupView>())
                .OfType<SingleRewardGroupView>()
                .Select(entry => entry.rewardListView.PlayClaimAnimation())
                .ToArray()
        );

    /// <summary>Makes room for the packs.</summary>
    public void FadeOut() => Sequence.Run(Everything, Step.Fade(Everything, 0, .2f));

    protected override void OnModelChanged(SingleRewardViewModel? oldModel, SingleRewardViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        rewardGroupContainer.Setup(newModel.RewardGroupsAdapter);
        quickClaimButton.Node.Active = LiveContent.QuickClaimSettings.Enabled;
        if (quickClaimButton.Node.Active)
            quickClaimButtonText.Setup(LiveContent.QuickClaimSettings.ButtonTranslationId);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton.OnClick, Claim);
        Listen(quickClaimButton.OnClick, QuickClaim);
    }

    void Claim() => Claimed.Invoke(false);

    void QuickClaim() => Claimed.Invoke(true);
}

/// <inheritdoc cref="SingleRewardGroupModel"/>
public sealed class SingleRewardGroupView : BaseView<SingleRewardGroupModel>
{
    public required Label titleText;
    public required Label subtitleText;
    public required RewardListView rewardListView;
    public bool IsAlone { get; init; }

    protected override void OnModelChanged(SingleRewardGroupModel? oldModel, SingleRewardGroupModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        titleText.Text = newModel.Entry.Title;
        subtitleText.Text = newModel.Entry.SubTitle ?? "";
    }
}
