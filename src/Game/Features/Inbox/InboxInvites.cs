using Tarnhook.Features.Clans;
using Tarnhook.Features.Profile;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Inbox;

public sealed class InboxInvitesModel : IModel
{
    /// <summary>None until the first answer.</summary>
    public UpdatableModel<Adapter?> InvitesAdapter { get; } = new(null);
}

/// <summary>Clans that want the player, among his post.</summary>
public sealed class InboxInvitesView : BaseView<InboxInvitesModel>
{
    public required ViewContainer invitesContainer;

    [States("on", "off")]
    public required TarnhookStateSwitch noMessagesStateSwitch;

    public static readonly Template<InboxInvitesView> Page = new(
        "inbox/invites",
        ui =>
        {
            ui.Place(Centre(1848, 744));
            var list = ui.List(Fill, Flow.Down(12));
            var none = ui.Nothing("invites.none");
            return new() { invitesContainer = list, noMessagesStateSwitch = ui.Switch("on", "off").Show(none, "on") };
        }
    );

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.InvitesAdapter, OnUpdate);
    }

    void OnUpdate(Adapter? invites)
    {
        invitesContainer.Setup(invites);
        noMessagesStateSwitch.Show(invites is { Count: 0 });
    }
}

/// <inheritdoc cref="InboxInvitesView"/>
public sealed class InboxInvitesController
    : BaseController<InboxInvitesView, ClanInvitationModel, InboxInvitesModel, ProfileContext>
{
    protected override InboxInvitesModel CreateViewModel() => new();

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnUpdate);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        MainThread.Forget(Context.Game.ClanManager.GetClanInvitationsAsync());
    }

    void OnUpdate() =>
        ViewModel.InvitesAdapter.Value = Model.Invitations is { } invitations
            ? new TkUniformListAdapter<
                InboxInviteMessageController,
                InboxInviteMessageView,
                ClanSingleInvitationModel,
                ProfileContext
            >(this, InboxInviteMessageView.Row, invitations)
            : null;
}

/// <summary>Who asks, and into which clan.</summary>
public sealed class InboxInviteMessageView : BaseView<ClanSingleInvitationModel>
{
    public required ActivityPlayerAvatarView avatarView;
    public required Label messageText;
    public required Label timerTextContent;
    public required TkButton acceptButton;
    public required TkButton goToClanButton;
    public required TkButton ignoreButton;

    public OrderedDelegate Accept { get; } = new();
    public OrderedDelegate GoToClan { get; } = new();
    public OrderedDelegate Ignore { get; } = new();

    public bool IsClanFull => Model.ClanModel.IsFull;
    public bool IsAcceptable => !IsClanFull && !Model.IsPlayerInClan;

    public static readonly Template<InboxInviteMessageView> Row = new(
        "inbox/invite",
        ui =>
        {
            ui.Place(Centre(1836, 176));
            var plate = ui.Panel(Fill.Inset(4, 4, 4, 4), Skin.Panel with { Nets = false, Shadow = 4 });
            return new()
            {
                avatarView = plate.Put(ActivityPlayerAvatarView.Element, Left(124).High(124).Along(26)),
                messageText = plate.Text(
                    Fill.Inset(176, 20, 830, 20),
                    Skin.Text.Body.Sized(31).ToLeft with
                    {
                        Wrap = true,
                    }
                ),
                timerTextContent = plate.Text(Right(120).High(40).Along(-700), Skin.Text.Label.ToRight),
                goToClanButton = plate.Button(Right(240).High(84).Along(-430), Skin.Blue, "invites.look"),
                acceptButton = plate.Button(Right(270).High(84).Along(-134), Skin.Green, "invites.accept").Once(),
                ignoreButton = plate.RoundButton(Right(70).High(70).Along(-34), "close").Once(),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(acceptButton.OnClick, Accept.Invoke);
        Listen(goToClanButton.OnClick, GoToClan.Invoke);
        Listen(ignoreButton.OnClick, Ignore.Invoke);
    }

    protected override void OnModelChanged(ClanSingleInvitationModel? oldModel, ClanSingleInvitationModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        acceptButton.Interactable = IsAcceptable;
        messageText.Text = IsClanFull ? Phrasel.GetPhrasel("clanFullMessage") : Label.Escape(newModel.Message);
        timerTextContent.Text = Phrasel.GetPhrasel(
            "inbox.age",
            Timer.RemainingTimeToStringShorten(Math.Max(60, newModel.LifeTime))
        );
    }
}

/// <inheritdoc cref="InboxInviteMessageView"/>
public sealed class InboxInviteMessageController
    : BaseController<InboxInviteMessageView, ClanSingleInvitationModel, ProfileContext>
{
    readonly ActivityPlayerAvatarController avatarController = new();

    ClanManager Clans => Context.Game.ClanManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(avatarController, View.avatarView, Model.InvitingPlayerModel);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Accept, OnAccept);
        Dispatcher.RegisterEvent(View.GoToClan, OnGoToClan);
        Dispatcher.RegisterEvent(View.Ignore, () => Clans.ConsiderClanInvitation(Model, false));
    }

    async Task OnAccept()
    {
        if (await Clans.ConsiderClanInvitation(Model, true))
            await Clans.Open();
    }

    async Task OnGoToClan()
    {
        if (await Clans.GetClanInfo(Model.ClanId) is { } clan)
            Context.ChangeState<ClanDetailWindowState, ClanModel>(clan, ChangeStateFlag.Add);
        else
            Context.Game.PopupsManager.OpenClanRequestRejectedPopup(
                new(Model.ClanModel.Name, Phrasel.GetPhrasel("errorClanDoesntExist"))
            );
    }
}
