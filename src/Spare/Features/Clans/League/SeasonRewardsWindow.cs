using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>What a season has brought, in a window of its own.</summary>
/// <param name="State">Whether the clan has risen.</param>
public sealed record ClanSeasonClaimRewardsModel(
    string SeasonNameId,
    ClanSeasonLeagueBucketClanState State,
    RewardContentModel RewardContent,
    ClaimableRewardModel ClaimableReward
) : IModel;

/// <inheritdoc cref="ClanSeasonClaimRewardsModel"/>
public sealed class ClanSeasonClaimRewardsWindowState
    : BaseWindowState<
        ClanSeasonClaimRewardsWindowState,
        ClanSeasonClaimRewardsController,
        ClanSeasonClaimRewardsWindow,
        ClanSeasonClaimRewardsModel,
        TarnhookContext
    >
{
    /// <summary>Escape presses the button, too: nobody misses his reward.</summary>
    protected override bool CloseOnNativeBackButtonClicked => false;
}

/// <inheritdoc cref="ClanSeasonClaimRewardsModel"/>
public sealed class ClanSeasonClaimRewardsController
    : BaseMainController<ClanSeasonClaimRewardsWindow, ClanSeasonClaimRewardsModel, TarnhookContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(
            new RewardListController(),
            View.rewardsGroup,
            RewardListModel.CreateFromRewardContentModel(Model.RewardContent)
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.claimButton.OnClick, Claim);
    }

    void Claim()
    {
        var reward = Model.ClaimableReward;
        Context.Game.GameStateMachine.BackToMainscreen();
        Context.Game.ClaimableRewardManager.ClaimReward(reward);
    }
}

/// <inheritdoc cref="ClanSeasonClaimRewardsModel"/>
public sealed class ClanSeasonClaimRewardsWindow : TkMainView<ClanSeasonClaimRewardsModel>
{
    public required Label headerText;
    public required Label stateText;
    public required RewardListView rewardsGroup;
    public required TkButton claimButton;

    protected override void OnModelChanged(ClanSeasonClaimRewardsModel? oldModel, ClanSeasonClaimRewardsModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        headerText.Text = Phrasel.GetPhrasel(newModel.SeasonNameId);
        stateText.Text = Phrasel.GetPhrasel(
            newModel.State switch
            {
                ClanSeasonLeagueBucketClanState.PROMOTED => "league.up",
                ClanSeasonLeagueBucketClanState.RELEGATED => "league.down",
                _ => "league.stay",
            }
        );
        // It is left by its button alone, so that nobody misses his reward.
        CanClose = false;
    }

    [Window(typeof(ClanSeasonClaimRewardsWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ClanSeasonClaimRewardsWindow> Window = new(
        "clans/season-rewards",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(940, 700), "league.ended", face: Ground.Water);
            popup.Rays(Centre(740, 740).Up(-10));
            return new()
            {
                closeButton = popup.Close,
                headerText = popup.Text(Top(44).Inset(60, 108, 60, 0), Skin.Text.Value.Edged()),
                stateText = popup.Text(Top(70).Inset(60, 156, 60, 0), Skin.Text.Title.In(Skin.Sun).Edged()),
                rewardsGroup = popup.Rewards(Top(330).Inset(40, 240, 40, 0), 1.4f),
                claimButton = popup.FootButton(Skin.Gold, "claim").AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<ClanSeasonClaimRewardsWindowState, ClanSeasonClaimRewardsModel>(game =>
            new(
                "league.season.tides",
                ClanSeasonLeagueBucketClanState.PROMOTED,
                LiveContent.GetReward("match.won")!,
                game.RewardManager.Create(game.Reward())
            )
        ),
    };
}
