using Tarnhook.Content;
using Tarnhook.Features.Shop;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

public sealed class InfoPopupRewardPanelViewModel : IModel
{
    public Adapter? Adapter { get; init; }

    /// <summary>"1", "2" or "4" for so many, which have room to be larger.</summary>
    public string RewardCountState { get; init; } = "normal";
}

/// <summary>What a page has to claim.</summary>
public sealed class InfoPopupRewardPanelView : BaseView<InfoPopupRewardPanelViewModel>
{
    public required ViewContainer viewContainer;

    [States("1", "2", "4", "normal")]
    public required TarnhookStateSwitch rewardCount;

    public static readonly Template<InfoPopupRewardPanelView> Panel = new(
        "popups/info-rewards",
        ui =>
        {
            ui.Place(Centre(1080, 400));
            var row = ui.Child(Fill, "Rewards");
            row.Add(new HorizontalGroup { Spacing = 24, Align = new(.5f, .5f) });
            return new()
            {
                viewContainer = row.Add(new LayoutGroupViewContainer()),
                rewardCount = ui.Switch("1", "2", "4", "normal").Scale(row, 1, ("1", 1.6f), ("2", 1.4f), ("4", 1.15f)),
            };
        }
    );

    protected override void OnModelChanged(
        InfoPopupRewardPanelViewModel? oldModel,
        InfoPopupRewardPanelViewModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        viewContainer.Setup(newModel.Adapter);
        rewardCount.ChangeState(newModel.RewardCountState);
    }
}

/// <inheritdoc cref="InfoPopupRewardPanelView"/>
public sealed class InfoPopupRewardPanelController
    : BaseViewModelController<
        InfoPopupRewardPanelView,
        InfoPopupRewardPanelModel,
        InfoPopupRewardPanelViewModel,
        InfoPopupContext
    >
{
    /// <summary>Nothing for a reward that the design data does not have.</summary>
    public static InfoPopupRewardPanelModel RewardsOf(string? rewardId, bool isClaimed) =>
        new(
            LiveContent.GetReward(rewardId) is { } reward
                ?
                [
                    .. ModelHandlers
                        .PackModelHandlerInstance.Convert(reward)
                        .Select(item => new InfoPopupRewardModel(item, isClaimed)),
                ]
                : []
        );

    protected override InfoPopupRewardPanelViewModel CreateViewModel() =>
        Model is null
            ? new()
            : new()
            {
                Adapter = new TkUniformListAdapter<
                    InfoPopupRewardController,
                    InfoPopupRewardView,
                    InfoPopupRewardModel,
                    InfoPopupContext
                >(this, InfoPopupRewardView.Element, Model.Rewards),
                RewardCountState = Model.Rewards.Count is 1 or 2 or 4 ? $"{Model.Rewards.Count}" : "normal",
            };
}

/// <summary>A reward, ticked when it is claimed.</summary>
public sealed class InfoPopupRewardView : BaseView<InfoPopupRewardModel>
{
    public required CompositeRewardElement rewardElement;

    [States("on", "off")]
    public required TarnhookStateSwitch claimStateSwitch;

    public static readonly Template<InfoPopupRewardView> Element = new(
        "popups/info-reward",
        ui =>
        {
            ui.Place(Centre(180, 200));
            var reward = ui.Put(RewardElements.Named, Top(RewardElements.SizeOf(isNamed: true).Y));
            var tick = ui.Box(Fill, Skin.Locked);
            (tick.Radius, tick.CatchesPointer) = (28, false);
            tick.Icon(Centre(96, 96), "check");
            return new() { rewardElement = reward, claimStateSwitch = ui.Switch("on", "off").Show(tick, "on") };
        }
    );

    protected override void OnModelChanged(InfoPopupRewardModel? oldModel, InfoPopupRewardModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        rewardElement.Setup(newModel.PackElementModel);
        claimStateSwitch.ChangeState(TarnhookStateSwitch.Get(newModel.IsClaimed));
    }
}

/// <inheritdoc cref="InfoPopupRewardView"/>
public sealed class InfoPopupRewardController
    : BaseController<InfoPopupRewardView, InfoPopupRewardModel, InfoPopupContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.rewardElement.RewardClicked,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
    }
}
