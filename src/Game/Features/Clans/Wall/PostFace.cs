using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>When somebody was last here.</summary>
static class ClanActivity
{
    /// <summary>Nobody needs to know how long somebody has been away when it is very long.</summary>
    public static string TextOf(PlayerLastActivityModel? activity)
    {
        if (activity is null)
            return "";
        float seconds = Timer.TimeFromStart - activity.ReferenceTime + activity.SecondsAgo,
            most = LiveContent.Settings.LastActivityLevelNotActive.MaxRange;
        return activity.State == "ONLINE" ? Phrasel.GetPhrasel("clan.isHere")
            : seconds > most
                ? Phrasel
                    .GetPhrasel("maxInactivityTime")
                    .Replace("{inactivityTime}", Short(most), StringComparison.Ordinal)
            : Phrasel.GetPhrasel("clan.seen", Short(seconds));
    }

    static string Short(float seconds) =>
        Timer.GetTimeStringInPeriod(
            seconds,
            seconds < Timer.HOUR ? Timer.MINUTE
                : seconds < Timer.DAY ? Timer.HOUR
                : Timer.DAY
        );
}

/// <summary>Who has put something on the wall. His picture opens his card; the light on it tells when he was last here.</summary>
public sealed class PostFace : BaseUpdatableView<PlayerProfileModel>
{
    public required LoadableImage avatar;
    public required TkButton button;

    /// <summary>For the best of the week.</summary>
    public required Node champion;
    public required TkButton activityButton;

    [States("Undefined", "Offline", "Online", "Last_Hour", "Last_Day")]
    public required TarnhookStateSwitch activityStateSwitch;

    public static readonly Template<PostFace> Left = new("clans/face", ui => Build(ui, isMine: false));
    public static readonly Template<PostFace> Right = new("clans/own-face", ui => Build(ui, isMine: true));

    /// <summary>On its side of a post.</summary>
    internal static PostFace Of(INode post, bool isMine = false) =>
        post.Put(
            isMine ? Right : Left,
            isMine ? Spot(1, 1, 84, 84).Inset(0, 4, 8, 0) : Spot(0, 1, 84, 84).Inset(8, 4, 0, 0)
        );

    static PostFace Build(Node ui, bool isMine)
    {
        ui.Place(Centre(84, 84));
        var button = ui.Button(Fill, Colour.White with { A = 0 });
        var press = ui.Button(isMine ? Spot(0, 0, 40, 40) : Spot(1, 0, 40, 40), Colour.White with { A = 0 });
        var light = press.Panel(Centre(20, 20), Skin.Tile with { Radius = 10, Shadow = 0 });
        PanelLook In(Tone tone) => light.Look with { Top = tone.Light, Bottom = tone.Body };
        return new()
        {
            button = button,
            avatar = button.Image(Fill.Inset(4, 4, 4, 4)),
            champion = button.Icon(Spot(0, 1, 34, 34).Up(8).Along(-6), "crown").Node,
            activityButton = press,
            activityStateSwitch = ui.Switch("Undefined", "Offline", "Online", "Last_Hour", "Last_Day")
                .Show(press, "Online", "Last_Hour", "Last_Day")
                .Change(
                    light,
                    l => l.Look,
                    (l, look) => l.Look = look,
                    null,
                    In(Skin.Grey),
                    ("Online", In(Skin.Green)),
                    ("Last_Hour", In(Skin.Gold))
                ),
        };
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Game.Instance.PlayerManager.OpenPlayerCard(Model));
        Listen(
            activityButton.OnClick,
            () =>
                ControlAccess?.Overlay?.ShowTooltip(
                    TooltipModel.CreateWithText(
                        activityButton,
                        ClanActivity.TextOf(Model.LastActivityModel),
                        false,
                        TooltipPosition.AboveMiddle
                    ),
                    true
                )
        );
    }

    public override void OnModelUpdated()
    {
        avatar.Setup(Model.Avatar);
        // He knows that he is here himself.
        activityStateSwitch.ChangeState(
            Model.IsCurrentPlayer ? "Undefined" : ActivityPlayerAvatarView.ConvertState(Model.LastActivityModel)
        );
    }
}
