using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

public sealed record ClanInviteButtonModel(PlayerProfileModel PlayerProfile) : IModel;

public sealed class ClanInviteButtonViewModel : IModel
{
    /// <summary>"on" while the player can be invited.</summary>
    public UpdatableModel<string> InviteButtonState { get; } = new(TarnhookStateSwitch.Off);
}

/// <summary>Invites the player whom one looks at into the own clan; there only while the clan may.</summary>
public sealed class ClanInviteButtonView : BaseView<ClanInviteButtonViewModel>
{
    public required TkButton inviteButton;

    [States("on", "off")]
    public required TarnhookStateSwitch inviteButtonStateSwitch;

    public OrderedDelegate InviteButtonClicked { get; } = new();

    public static readonly Template<ClanInviteButtonView> Element = new(
        "clans/invite",
        ui =>
        {
            ui.Place(Centre(420, 92));
            var button = ui.Button(Fill, Skin.Green, "clan.invite", "clan");
            return new() { inviteButton = button, inviteButtonStateSwitch = ui.Switch("on", "off").Show(button, "on") };
        }
    )
    {
        Example = view =>
        {
            var model = new ClanInviteButtonViewModel();
            model.InviteButtonState.Value = TarnhookStateSwitch.On;
            view.Setup(model);
        },
    };

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(inviteButton.OnClick, InviteButtonClicked.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.InviteButtonState, state => inviteButtonStateSwitch.ChangeState(state));
    }
}

/// <inheritdoc cref="ClanInviteButtonView"/>
public sealed class ClanInviteButtonController
    : BaseController<ClanInviteButtonView, ClanInviteButtonModel, ClanInviteButtonViewModel, ClanContext>
{
    protected override ClanInviteButtonViewModel CreateViewModel()
    {
        var model = new ClanInviteButtonViewModel();
        if (!Model.PlayerProfile.IsCurrentPlayer)
            MainThread.Forget(ChangeInviteButtonState(model));
        return model;
    }

    async Task ChangeInviteButtonState(ClanInviteButtonViewModel model)
    {
        if (await Context.Game.ClanManager.CanInvitePlayerToClan(Model.PlayerProfile.Id))
            model.InviteButtonState.Value = TarnhookStateSwitch.On;
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.InviteButtonClicked, Invite);
    }

    async Task Invite()
    {
        if (await Context.Game.ClanManager.InvitePlayerToClan(Model.PlayerProfile.Id))
            ViewModel.InviteButtonState.Value = TarnhookStateSwitch.Off;
    }
}
