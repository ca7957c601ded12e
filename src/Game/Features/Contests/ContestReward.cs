using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Contests;

/// <summary>A contest is over, and the player has won something.</summary>
/// <param name="TitleKey">Which one it was.</param>
public sealed record ContestRewardModel(string TitleKey, int Place, ClaimableRewardModel Reward) : IModel;

/// <inheritdoc cref="ContestRewardModel"/>
public sealed class ContestRewardMessage(AsynchronousMessageType type, ContestRewardModel model)
    : AsynchronousPopupMessage<ContestRewardState, ContestRewardModel>(model)
{
    public override AsynchronousMessageType Type => type;
}

/// <inheritdoc cref="ContestRewardModel"/>
public sealed class ContestRewardState
    : BaseWindowState<
        ContestRewardState,
        ContestRewardController,
        ContestRewardView,
        ContestRewardModel,
        TarnhookContext
    >,
        IPopup;

/// <summary>However it is closed, the reward comes, and only once.</summary>
public sealed class ContestRewardController : BaseMainController<ContestRewardView, ContestRewardModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.claimButton.OnClick, Context.GoBackToPreviousState);
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        Context.Game.ClaimableRewardManager.ClaimReward(Model.Reward);
    }
}

/// <inheritdoc cref="ContestRewardModel"/>
public sealed class ContestRewardView : TkMainView<ContestRewardModel>
{
    public required Label title;
    public required Label text;
    public required RankingPlaceElement place;
    public required TkButton claimButton;

    protected override void OnModelChanged(ContestRewardModel? oldModel, ContestRewardModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        title.Text = Phrasel.GetPhrasel(newModel.TitleKey);
        text.Text = Phrasel.GetPhrasel("contests.won", newModel.Place);
        place.Setup(new(newModel.Place));
    }

    [Window(typeof(ContestRewardState), Size = WindowSize.POPUP)]
    public static readonly Template<ContestRewardView> Window = new(
        "contests/reward",
        ui =>
        {
            ui.Place(Fill);
            var popup = ui.PopupWindow(Centre(860, 560));
            var place = popup.Put(RankingPlaceElement.Template, Top(64).Wide(64).Up(-160));
            place.Node.Scale = new(2.6f, 2.6f, 1);
            return new()
            {
                closeButton = popup.Close,
                title = popup.Title,
                place = place,
                text = popup.Text(Top(80).Inset(50, 0, 50, 0).Up(-300), Skin.Text.Heading),
                claimButton = popup.Button(Bottom(92).Wide(360).Up(44), Skin.Gold, "contests.claim"),
            };
        }
    )
    {
        Example = view => view.Setup(new("championship.title", 3, null!)),
    };
}
