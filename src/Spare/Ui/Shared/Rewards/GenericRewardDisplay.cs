using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>One thing of the design by itself: <c>ui.Put(GenericRewardDisplayView.Element, at)</c>.</summary>
public sealed class GenericRewardDisplayView : BaseView<IPackElementModel>
{
    public required CompositeRewardElement reward;

    public static readonly Template<GenericRewardDisplayView> Element = new(
        "shared/reward-display",
        ui =>
        {
            ui.Place(Centre(180, 200));
            return new() { reward = ui.Put(RewardElements.Element, Fill) };
        }
    );

    protected override void OnModelChanged(IPackElementModel? oldModel, IPackElementModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        reward.Setup(newModel);
    }
}

/// <summary>Shows it, and tells more about it when it is tapped.</summary>
public sealed class GenericRewardDisplayController
    : BaseController<GenericRewardDisplayView, PackAmountElementContentModel, IPackElementModel, TarnhookContext>
{
    /// <summary>The first thing of a reward.</summary>
    public void SetupWithDefaultItem(RewardContentModel reward)
    {
        if (reward.FirstPackElement is not { } first)
            return;
        Setup(first);
        ResumeState();
    }

    protected override IPackElementModel CreateViewModel() => ModelHandlers.PackModelHandlerInstance.Convert(Model);

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.reward.RewardClicked, Explain);
    }

    void Explain(RewardData tapped)
    {
        if (tapped.Model.Lure is { } lure)
            Context.ChangeState<LureCardPopupState, LureCardPopupWindowModel>(new(lure, tapped.Model.Amount));
        else
            Context.Game.RewardManager.OnRewardClick(tapped, View.ControlAccess);
    }
}
