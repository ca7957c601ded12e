using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Rewards;

/// <summary>A list of rewards that shows more than a row has room for. Nothing is claimed.</summary>
public sealed class RewardsPreviewModel : UpdatableModel
{
    public IEnumerable<IPackElementModel> Rewards { get; set; } = [];

    /// <summary>As they are shown.</summary>
    public string Title { get; set; } = "";
    public string Subtitle { get; set; } = "";
}

/// <inheritdoc cref="RewardsPreviewModel"/>
public sealed class RewardsPreviewState
    : BaseWindowState<
        RewardsPreviewState,
        RewardsPreviewController,
        RewardsPreviewView,
        RewardsPreviewModel,
        RewardsContext
    >,
        IPopup;

/// <inheritdoc cref="RewardsPreviewModel"/>
public sealed class RewardsPreviewController
    : BaseMainController<RewardsPreviewView, RewardsPreviewModel, RewardsContext>
{
    RewardListController rewardsListController = null!;

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        rewardsListController = new();
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        Winnings.Fit(View.rewardsListView, Model.Rewards.Count());
        SetupChild(rewardsListController, View.rewardsListView, new RewardListModel(Model.Rewards));
    }
}

/// <inheritdoc cref="RewardsPreviewModel"/>
public sealed class RewardsPreviewView : TkMainUpdatableView<RewardsPreviewModel>
{
    public required Label title;
    public required Label subtitle;
    public required RewardListView rewardsListView;

    [Window(typeof(RewardsPreviewState), Size = WindowSize.POPUP)]
    public static readonly Template<RewardsPreviewView> Window = new(
        "rewards/preview",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1260, 620), face: Ground.Water);
            var list = popup.Child(Fill.Inset(40, 170, 40, 40), "Rewards");
            return new()
            {
                closeButton = popup.Close,
                title = popup.Title,
                subtitle = popup.Text(Top(50).Inset(60, 0, 60, 0).Up(-110), Skin.Text.Value.Edged()),
                rewardsListView = list.Add(
                    new RewardListView
                    {
                        rewardElement = RewardElements.Named,
                        rewardsContainer = list.CentredList(Fill, 26),
                    }
                ),
            };
        }
    )
    {
        Open = Examples.Window<RewardsPreviewState, RewardsPreviewModel>(game =>
            new()
            {
                Rewards = game
                    .RewardManager.Create(game.Reward())
                    .Summary.Items.Select(item => new ClaimableRewardItemModelWrapper(item)),
                Title = Localization.Phrasel.GetPhrasel("yourRewards"),
            }
        ),
    };

    protected override void OnModelChanged(RewardsPreviewModel? oldModel, RewardsPreviewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        title.Text = newModel.Title;
        subtitle.Text = newModel.Subtitle;
    }
}
