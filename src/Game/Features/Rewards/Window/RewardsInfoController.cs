using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Rewards;

/// <summary>Lists a reward, and lets it go to the player with a jump of each thing.</summary>
public abstract class BaseRewardsInfoController<TView, TViewModel>
    : BaseController<TView, ClaimableRewardModel, TViewModel, RewardsContext>
    where TView : BaseRewardsInfoView<TViewModel>
{
    RewardListController rewardListController = null!;
    bool isClaimed;

    /// <summary>True when all packs are to be opened at once. Told once.</summary>
    public OrderedDelegate<bool> RewardClaimed { get; } = new();

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        rewardListController = new();
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(rewardListController, View.RewardListView, RewardListModel.CreateFromClaimableRewardModel(Model));
        Winnings.Fit(View.RewardListView, Model.Summary.Items.Count);
        View.Show(CreateHeaderModel());
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Claimed, OnClaim);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Context.Game.SoundManager.PlaySoundEffect(SoundName.PRICE_FANFARE_1, false);
        Winnings.Appear(View.RewardListView);
    }

    protected virtual HeaderModel CreateHeaderModel() =>
        new(
            new(
                Model.MainPart.Description is { IsSet: true } title
                    ? title.Text
                    : Phrasel.GetPhrasel("default_show_reward_text")
            ),
            new(Model.MainPart.Subtitle is { Length: > 0 } own ? own : Phrasel.GetPhrasel("yourRewards"))
        );

    void OnClaim(bool isQuickClaim)
    {
        if (isClaimed)
            return;
        isClaimed = true;
        RewardClaimed.Invoke(isQuickClaim);
        MainThread.Forget(ClaimWithAnimation());
    }

    async Task ClaimWithAnimation()
    {
        View.ControlAccess?.Overlay?.ShowBlocker(IOverlay.OverlayDisplayType.InputBlocker);
        try
        {
            await rewardListController.PlayClaimAnimation();
        }
        finally
        {
            if (Status != Status.Destroyed)
                Context.GoBackToPreviousState();
        }
    }
}

/// <summary>The panel of a reward that needs no words on where it comes from.</summary>
public sealed class RewardsInfoController : BaseRewardsInfoController<RewardsInfoView, ClaimableRewardModel>
{
    protected override ClaimableRewardModel CreateViewModel() => Model;
}

/// <summary>The parts that all panels of rewards have.</summary>
public abstract class BaseRewardsInfoView<T> : BaseView<T>
{
    public required RewardListView rewardListView;
    public required Label titleText;
    public required Label subtitleText;
    public required TkButton claimButton;

    /// <summary>Claims, and opens all packs at once.</summary>
    public required TkButton quickClaimButton;
    public required Label quickClaimButtonText;

    public OrderedDelegate<bool> Claimed { get; } = new();
    public RewardListView RewardListView => rewardListView;

    public void Show(HeaderModel header)
    {
        HeaderView.UpdateText(titleText, header.Title);
        HeaderView.UpdateText(subtitleText, header.Subtitle);
    }

    protected void OfferQuickClaim(ClaimableRewardModel reward)
    {
        var settings = LiveContent.QuickClaimSettings;
        quickClaimButton.Node.Active = settings.Enabled && reward.Boosters.Count > 0;
        if (quickClaimButton.Node.Active)
            quickClaimButtonText.Text = Phrasel.GetPhrasel(settings.ButtonTranslationId);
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

/// <inheritdoc cref="RewardsInfoController"/>
public sealed class RewardsInfoView : BaseRewardsInfoView<ClaimableRewardModel>
{
    protected override void OnModelChanged(ClaimableRewardModel? oldModel, ClaimableRewardModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        OfferQuickClaim(newModel);
    }
}
