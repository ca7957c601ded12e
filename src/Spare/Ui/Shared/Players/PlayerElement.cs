using Tarnhook.Content;
using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A country to choose.</summary>
public sealed class CountryElement : BaseElement<CountryContentModel>
{
    public required PhraselText nameText;
    public required LoadableImage flag;
    public required TkButton button;

    [States("on", "off")]
    public required TarnhookStateSwitch chosenStateSwitch;

    CountryContentModel? selected;

    public OrderedDelegate<CountryContentModel> clicked { get; } = new();

    public static readonly Template<CountryElement> Row = new(
        "profile/country",
        ui =>
        {
            ui.Place(Centre(420, 66));
            var plate = ui.Tile(Fill, Skin.Tile);
            return new()
            {
                button = plate,
                flag = plate.Image(Left(56).High(38).Along(18), "Flag"),
                nameText = plate.Phrase(Fill.Inset(90, 0, 62, 0), Skin.Text.Value.Sized(30).ToLeft),
                chosenStateSwitch = ui.Switch("on", "off")
                    .Show(plate.Icon(Right(40).High(40).Along(-14), "check"), "on"),
            };
        }
    );

    public void SetupSelected(CountryContentModel? country)
    {
        selected = country;
        ShowChosen();
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => clicked.Invoke(Model));
    }

    protected override void OnModelChanged(CountryContentModel? oldModel, CountryContentModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        nameText.Setup(newModel.TranslationId);
        flag.Setup(newModel.FlagBundle?.ToDefaultEntry());
        ShowChosen();
    }

    void ShowChosen() => chosenStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model is not null && Model == selected));
}
