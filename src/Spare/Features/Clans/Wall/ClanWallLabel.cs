using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <param name="IsClanLabel">It is for the whole clan, not for the player alone.</param>
public sealed record ClanWallLabelModel(bool IsClanLabel) : IModel;

/// <summary>For whom something is: the player, or with him all of his clan.</summary>
public sealed class ClanWallLabelView : BaseView<ClanWallLabelModel>
{
    public required PlayerAvatarView playerAvatar;

    [States("on", "off")]
    public required TarnhookStateSwitch isClanLabelStateSwitch;

    public static readonly Template<ClanWallLabelView> Element = new(
        "clans/for-whom",
        ui =>
        {
            ui.Place(Centre(132, 76));
            var ground = ui.Panel(Fill, Skin.Small);
            var clan = ground.Icon(Right(52).High(52).Along(-10), "clan");
            return new()
            {
                playerAvatar = ground.Put(PlayerAvatarView.Element, Left(64).High(64).Along(6)),
                isClanLabelStateSwitch = ui.Switch("on", "off").Show(clan, "on"),
            };
        }
    );

    protected override void OnModelChanged(ClanWallLabelModel? oldModel, ClanWallLabelModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        isClanLabelStateSwitch.Show(newModel.IsClanLabel);
    }
}

/// <inheritdoc cref="ClanWallLabelView"/>
public sealed class ClanWallLabelController
    : BaseController<ClanWallLabelView, ClanWallLabelModel, PlayerProfileContext>
{
    readonly PlayerAvatarController playerAvatarController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(playerAvatarController, View.playerAvatar, Context.Game.PlayerManager.Player.Profile);
    }
}
