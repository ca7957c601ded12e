using System.Globalization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>Somebody who has earned it to be seen large: face, name, flag, level and strength.</summary>
public sealed class ClanGamesPlayerInfoElement : BaseElement<PlayerProfileModel>
{
    public required LoadableImage avatar;
    public required Label playerName;
    public required Label level;
    public required LoadableImage flag;
    public required Label powerScore;

    public static readonly Template<ClanGamesPlayerInfoElement> Element = new(
        "clans/champion",
        ui =>
        {
            ui.Place(Centre(820, 170));
            ui.Panel(Fill, Skin.Tile);
            ui.Icon(Spot(0, 1, 62, 62).Inset(14, -14, 0, 0), "crown");
            ui.Icon(Spot(0, 0, 40, 40).Inset(360, 0, 0, 28), "energy");
            return new()
            {
                avatar = ui.Image(Left(134).High(134).Along(30)),
                playerName = ui.Text(Top(70).Inset(190, 26, 30, 0), Skin.Text.Heading.Sized(46).ToLeft),
                level = ui.Level(Spot(0, 0, 36, 40).Inset(189, 0, 0, 29)),
                flag = ui.Image(Spot(0, 0, 60, 40).Inset(274, 0, 0, 28)),
                powerScore = ui.Text(Spot(0, 0, 200, 40).Inset(406, 0, 0, 28), Skin.Text.Value.Sized(32).ToLeft),
            };
        }
    );

    protected override void OnModelChanged(PlayerProfileModel? oldModel, PlayerProfileModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        avatar.Setup(newModel.Avatar);
        playerName.Text = Label.Escape(newModel.Name);
        level.Text = newModel.Level.ToString(CultureInfo.InvariantCulture);
        flag.Setup(newModel.FlagBundle?.ToDefaultEntry());
        powerScore.Text = newModel.PowerScoreModel.FormattedPoints;
    }
}
