using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>A league that is reached by prestige, with the points that lead into it.</summary>
public sealed class ClanEventLeagueSimpleElement : BaseElement<ClanLeagueContentModel>
{
    public required LoadableImage icon;
    public required Label nameText;
    public required Label minPrestigePointsText;

    public static readonly Template<ClanEventLeagueSimpleElement> Line = new(
        "clans/prestige-league",
        ui =>
        {
            ui.Place(Centre(350, 44));
            return new()
            {
                icon = ui.Image(Left(44)),
                nameText = ui.Text(Fill.Inset(56, 0, 100, 0), Skin.Text.Label.ToLeft),
                minPrestigePointsText = ui.Text(Right(96), Skin.Text.Small.ToRight),
            };
        }
    )
    {
        Example = view =>
        {
            var icon = new AssetBundleEntryProto { bundleName = "clan-leagues", assetName = "gold" };
            var league = new ClanLeagueProto
            {
                id = "example",
                name = "league.gold",
                min = 4000,
                icon = icon,
            };
            view.Setup(new(league, null));
        },
    };

    protected override void OnModelChanged(ClanLeagueContentModel? oldModel, ClanLeagueContentModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Icon.ToDefaultEntry());
        nameText.Text = Phrasel.GetPhrasel(newModel.Name);
        minPrestigePointsText.Text = $"{newModel.PrestigePointsRange.Min:N0}";
    }
}
