using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>The clan as it presents itself, and everybody in it.</summary>
public sealed class ClanInfoPanelController : BaseController<ClanInfoPanel, ClanModel, TarnhookContext>
{
    ClanManager Clans => Context.Game.ClanManager;
    ClanEventManager Matches => Context.Game.ClanEventManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        View.inviteButton.Node.Active = false;
        MainThread.Forget(OfferLink());
    }

    async Task OfferLink()
    {
        var isAllowed = Content.LiveContent.ViralitySettings.Enabled && await Clans.CanInviteByLink();
        if (Status != Status.Destroyed)
            View.inviteButton.Node.Active = isAllowed;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        View.summary.Setup(Model);
        View.settingsButton.Node.Active = Model.Me is { } me && ClanModelHelper.CanEditClan(me.Role);
        View.members.Setup(
            CompoundAdapter.Concatenate(
                new TkUniformListAdapter<ClanEventModel>(
                    ClanEventInClanWindowElement.Card,
                    Matches.EventModelToShowInClanWindow is { } match ? [match] : []
                ).WithAction(element =>
                {
                    var card = (ClanEventInClanWindowElement)element;
                    card.Clicked = _ => MainThread.Forget(Matches.Open());
                    card.PlayerClicked = Context.Game.PlayerManager.OpenPlayerCard;
                }),
                ClanMemberController.List(this, Model.Members)
            )
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        LifeTimeDispatcher.RegisterEvent(Matches.EventListChanged, Show);
        Dispatcher.RegisterEvent(View.settingsButton.OnClick, Clans.OpenEdit);
        Dispatcher.RegisterEvent(
            View.inviteButton.OnClick,
            () => Context.Game.FriendsManager.ShareInviteLink(isToClan: true)
        );
        Dispatcher.RegisterEvent(
            View.leaveButton.OnClick,
            () => Context.Game.PopupsManager.OpenLeaveClanPopup(Model.Name, () => MainThread.Forget(Leave()))
        );
    }

    async Task Leave()
    {
        await Clans.LeaveClan();
        Context.Game.GameStateMachine.BackToMainscreen();
    }
}

/// <inheritdoc cref="ClanInfoPanelController"/>
public sealed class ClanInfoPanel : BaseView<ClanModel>
{
    public required ClanSummaryView summary;
    public required ViewContainer members;
    public required TkButton settingsButton;
    public required TkButton leaveButton;

    /// <summary>Sends somebody a link that leads here.</summary>
    public required TkButton inviteButton;

    public static readonly Template<ClanInfoPanel> Page = new(
        "clans/members",
        ui =>
        {
            ui.Place(Centre(1848, 722));
            var about = ui.Panel(Left(566), Skin.Sheet);
            return new()
            {
                summary = about.Put(ClanSummaryView.Facts, Top(ClanSummaryView.Height).Inset(26, 26, 26, 0)),
                settingsButton = about.Button(
                    Spot(0, 0, 250, 72).Inset(26, 0, 0, 22),
                    Skin.Blue,
                    "clan.change",
                    "edit"
                ),
                inviteButton = about.Button(
                    Bottom(74).Inset(26, 0, 26, 0).Up(122),
                    Skin.Blue,
                    "clan.sendLink",
                    "share"
                ),
                leaveButton = about.Button(Spot(1, 0, 240, 72).Inset(0, 0, 26, 22), Skin.Blue, "clan.leave"),
                members = ui.List(Fill.Inset(590, 0, 0, 0), Flow.Down(8)),
            };
        }
    );
}

/// <summary>Somebody in a clan. Who leads it can change what he is.</summary>
public sealed class ClanMemberController : BaseController<ClanMemberView, ClanMemberModel, TarnhookContext>
{
    readonly ActivityPlayerAvatarController avatar = new();
    readonly PlayerProfileController player = new();

    ClanManager Clans => Context.Game.ClanManager;
    RoleInClan? Own => Clans.MyClanModel is { Me: { } me } clan && clan.Members.Contains(Model) ? me.Role : null;

    /// <param name="row">None for <see cref="ClanMemberView.Row"/>.</param>
    public static Adapter List(
        IController window,
        IEnumerable<ClanMemberModel> members,
        Template<ClanMemberView>? row = null
    ) =>
        new TkUniformListAdapter<ClanMemberController, ClanMemberView, ClanMemberModel, TarnhookContext>(
            window,
            row ?? ClanMemberView.Row,
            members
        );

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(avatar, View.avatar, Model.Profile);
        SetupChild(player, View.player, Model.Profile);
        var own = Model.IsMe ? null : Own;
        View.promoteButton.Node.Active = own is { } up && ClanModelHelper.CanPromote(up, Model.Role);
        View.demoteButton.Node.Active = own is { } down && ClanModelHelper.CanDemote(down, Model.Role);
        View.discardButton.Node.Active = own is { } out_ && ClanModelHelper.CanDiscard(out_, Model.Role);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.button.OnClick, () => Context.Game.PlayerManager.OpenPlayerCard(Model.Profile));
        Dispatcher.RegisterEvent(View.promoteButton.OnClick, Promote);
        Dispatcher.RegisterEvent(
            View.demoteButton.OnClick,
            () => MainThread.Forget(Clans.ChangeRole(Model, ClanModelHelper.GetLowerRole(Model.Role)))
        );
        Dispatcher.RegisterEvent(View.discardButton.OnClick, Discard);
    }

    /// <summary>A clan has one leader: whoever makes another one hands it over.</summary>
    void Promote()
    {
        var role = ClanModelHelper.GetHigherRole(Model.Role);
        if (role == RoleInClan.Leader)
            Context.Game.PopupsManager.OpenLossPopup("clan.handOver", "clan.handOver.text", () => Change(role));
        else
            Change(role);
    }

    /// <summary>The button is small, and whoever was removed has to ask to come back.</summary>
    void Discard() =>
        Context.Game.PopupsManager.OpenPopup(
            BasePopupModel.CreateLossPopupModel(
                Phrasel.GetPhrasel("clan.discard"),
                Phrasel.GetPhrasel("clan.discard.text", Label.Escape(Model.Profile.Name)),
                () => MainThread.Forget(Clans.Discard(Model))
            )
        );

    void Change(RoleInClan role) => MainThread.Forget(Clans.ChangeRole(Model, role));
}

/// <inheritdoc cref="ClanMemberController"/>
public sealed class ClanMemberView : BaseView<ClanMemberModel>
{
    public required TkButton button;
    public required RankingPlaceElement rankingElement;
    public required ActivityPlayerAvatarView avatar;
    public required PlayerProfileView player;
    public required Label role;
    public required Label activityText;
    public required Label donationsText;
    public required TkButton promoteButton;
    public required TkButton demoteButton;
    public required TkButton discardButton;

    [States("on", "off")]
    public required TarnhookStateSwitch meStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch isChampionSwitch;

    static readonly Template<PlayerProfileView> profile = new(
        "clans/member-profile",
        ui => Profile(ui, Skin.Text.Value)
    );

    static readonly Template<PlayerProfileView> profileOnPaper = new(
        "clans/member-profile-on-paper",
        ui => Profile(ui, Skin.Text.Value.In(Skin.OnPaper))
    );

    /// <summary>Name, flag, level and strength: his clan is known.</summary>
    static PlayerProfileView Profile(Node ui, TextStyle name)
    {
        ui.Place(Centre(400, 84));
        return new()
        {
            name = ui.Text(Top(46), name.Sized(34).ToLeft),
            level = ui.Level(Spot(0, 0, 36, 40).Inset(0, 0, 0, 0)),
            flag = ui.Image(Spot(0, 0, 42, 28).Inset(46, 0, 0, 5), "Flag"),
            powerScore = ui.Put(PowerScoreView.Element, Spot(0, 0, 130, 38).Inset(102, 0, 0, 0)),
        };
    }

    /// <summary>A slip of paper; the player's own is golden.</summary>
    public static readonly Template<ClanMemberView> Row = new(
        "clans/member",
        ui => Build(ui, width: 1236, name: 384, role: 620, given: 816, isOnPaper: true)
    );

    /// <summary>In another clan, where nobody has to be promoted.</summary>
    public static readonly Template<ClanMemberView> Stranger = new(
        "clans/stranger",
        ui => Build(ui, width: 866, name: 276, role: 508, given: 646)
    );

    /// <param name="name">Room for it.</param>
    /// <param name="role">Where it stands, and below it when he was there.</param>
    /// <param name="given">Where his gifts stand.</param>
    static ClanMemberView Build(Node ui, float width, float name, float role, float given, bool isOnPaper = false)
    {
        TextStyle Ink(TextStyle style) => isOnPaper ? style.In(Skin.OnPaper) : style;
        var usual = isOnPaper ? ClanPostElement.Plate : Skin.Well;
        var own = isOnPaper
            ? Skin.Tile with
            {
                Top = Colour.Hex("#FFE08A"),
                Bottom = Colour.Hex("#F2B233"),
            }
            : Skin.Tile;
        ui.Place(Centre(width, 104));
        var ground = ui.Panel(Fill.Inset(2, 2, 2, 2), usual);
        var press = ui.Button(Fill.Inset(2, 2, 2, 2), Colour.White with { A = 0 });
        var crown = ui.Icon(Left(40).High(40).Along(170).Up(28), "crown");
        return new()
        {
            button = press,
            rankingElement = ui.Put(RankingPlaceElement.Template, Left(60).High(60).Along(16)),
            avatar = ui.Put(ActivityPlayerAvatarView.Element, Left(86).High(86).Along(92)),
            player = ui.Put(isOnPaper ? profileOnPaper : profile, Left(name).High(84).Along(212)),
            role = ui.Text(
                Spot(0, 1, given - role - 14, 44).Inset(role, 12, 0, 0),
                Ink(Skin.Text.Value.Sized(28).ToLeft)
            ),
            activityText = ui.Text(Spot(0, 0, given - role, 36).Inset(role, 0, 0, 14), Ink(Skin.Text.Small.ToLeft)),
            donationsText = ui.Text(Left(200).Along(given), Ink(Skin.Text.Label.ToRight)),
            promoteButton = ui.RoundButton(Right(56).High(56).Along(-142), "up").Once(),
            demoteButton = ui.RoundButton(Right(56).High(56).Along(-80), "down").Once(),
            discardButton = ui.RoundButton(Right(56).High(56).Along(-18), "exit"),
            isChampionSwitch = ui.Switch("on", "off").Show(crown, "on"),
            meStateSwitch = ui.Switch("on", "off")
                .Change(ground, g => g.Look, (g, look) => g.Look = look, null, usual, ("on", own)),
        };
    }

    protected override void OnModelChanged(ClanMemberModel? oldModel, ClanMemberModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        rankingElement.Setup(new(newModel.Place));
        role.Text = Phrasel.GetPhrasel(ClanModelHelper.GetTranslation(newModel.Role));
        activityText.Text = newModel.IsMe ? "" : ClanActivity.TextOf(newModel.Profile.LastActivityModel);
        donationsText.Text = Phrasel.GetPhrasel("clan.given", newModel.Donations);
        meStateSwitch.Show(newModel.IsMe);
        isChampionSwitch.Show(newModel.IsChampion);
    }
}
