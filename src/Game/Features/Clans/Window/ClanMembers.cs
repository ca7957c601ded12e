using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>Everybody in a clan, with what he has given this week.</summary>
public sealed class ClanMembersController : BaseController<ClanMembersView, ClanModel, TarnhookContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show() =>
        View.members.Setup(
            new TkUniformListAdapter<ClanMemberController, ClanMemberView, ClanMemberModel, TarnhookContext>(
                this,
                ClanMemberView.Row,
                Model.Members
            )
        );
}

/// <inheritdoc cref="ClanMembersController"/>
public sealed class ClanMembersView : BaseView<ClanModel>
{
    public required ViewContainer members;

    public static readonly Template<ClanMembersView> Page = new(
        "clans/members",
        ui =>
        {
            ui.Place(Centre(1848, 830));
            return new() { members = ui.List(Fill, Flow.Grid(920, 112)) };
        }
    );
}

/// <summary>Somebody in a clan. Who leads it can change what he is.</summary>
public sealed class ClanMemberController : BaseController<ClanMemberView, ClanMemberModel, TarnhookContext>
{
    readonly PlayerProfileController player = new();

    ClanManager Clans => Context.Game.ClanManager;
    RoleInClan? Own => Clans.MyClanModel is { Me: { } me } clan && clan.Members.Contains(Model) ? me.Role : null;

    protected override void SetupControllers()
    {
        base.SetupControllers();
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
        Dispatcher.RegisterEvent(
            View.promoteButton.OnClick,
            () => MainThread.Forget(Clans.ChangeRole(Model, ClanModelHelper.GetHigherRole(Model.Role)))
        );
        Dispatcher.RegisterEvent(
            View.demoteButton.OnClick,
            () => MainThread.Forget(Clans.ChangeRole(Model, ClanModelHelper.GetLowerRole(Model.Role)))
        );
        Dispatcher.RegisterEvent(View.discardButton.OnClick, () => MainThread.Forget(Clans.Discard(Model)));
    }
}

/// <inheritdoc cref="ClanMemberController"/>
public sealed class ClanMemberView : BaseView<ClanMemberModel>
{
    public required TkButton button;
    public required PlayerProfileView player;
    public required Label role;
    public required Label donationsText;
    public required TkButton promoteButton;
    public required TkButton demoteButton;
    public required TkButton discardButton;

    [States("on", "off")]
    public required TarnhookStateSwitch meStateSwitch;

    public static readonly Template<ClanMemberView> Row = new(
        "clans/member",
        ui =>
        {
            ui.Place(Centre(920, 112));
            var ground = ui.Panel(Fill.Inset(4, 4, 4, 4), Skin.Well);
            var press = ui.Button(Fill.Inset(4, 4, 4, 4), Colour.White with { A = 0 });
            return new()
            {
                button = press,
                player = ui.Put(PlayerProfileView.Row, Fill.Inset(20, 12, 430, 12)),
                role = ui.Text(Spot(1, 1, 200, 40).Inset(0, 16, 220, 0), Skin.Text.Value.Sized(26).ToRight),
                donationsText = ui.Text(Spot(1, 0, 200, 36).Inset(0, 0, 220, 16), Skin.Text.Small.ToRight),
                promoteButton = ui.RoundButton(Right(56).High(56).Along(-150), "up"),
                demoteButton = ui.RoundButton(Right(56).High(56).Along(-86), "down"),
                discardButton = ui.RoundButton(Right(56).High(56).Along(-22), "exit"),
                meStateSwitch = ui.Switch("on", "off")
                    .Change(ground, g => g.Look, (g, look) => g.Look = look, null, Skin.Well, ("on", Skin.Tile)),
            };
        }
    );

    protected override void OnModelChanged(ClanMemberModel? oldModel, ClanMemberModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        role.Text = Phrasel.GetPhrasel(ClanModelHelper.GetTranslation(newModel.Role));
        donationsText.Text = Phrasel.GetPhrasel("clan.given", newModel.Donations);
        meStateSwitch.ChangeState(TarnhookStateSwitch.Get(newModel.IsMe));
    }
}
