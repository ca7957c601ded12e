using Tarnhook.Localization;
using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A flag, and whose it is. A player who has told no country has only the flag of nowhere.</summary>
public sealed class CountryNameElement : BaseElement<PlayerProfileModel>
{
    const string Anywhere = "--";

    public required LoadableImage flag;
    public required PhraselText countryName;

    [States("on", "off")]
    public required TarnhookStateSwitch hasCountryNameStateSwitch;

    public static readonly Template<CountryNameElement> Element = new(
        "profile/country-name",
        ui =>
        {
            ui.Place(Centre(320, 44));
            var name = ui.Phrase(Fill.Inset(66, 0, 0, 0), Skin.Text.Label.Sized(26).ToLeft);
            return new()
            {
                flag = ui.Image(Left(54).High(38), "Flag"),
                countryName = name,
                hasCountryNameStateSwitch = ui.Switch("on", "off").Show(name.Node, "on"),
            };
        }
    );

    protected override void OnModelChanged(PlayerProfileModel? oldModel, PlayerProfileModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        flag.Setup(newModel.FlagBundle?.ToDefaultEntry());
        var country = newModel.CountryModel is { } known && known.CountryCode != Anywhere ? known : null;
        hasCountryNameStateSwitch.ChangeState(TarnhookStateSwitch.Get(country is not null));
        if (country is not null)
            countryName.Setup(country.TranslationId);
    }
}
