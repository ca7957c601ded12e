using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Somebody in a list whose rows have no controllers: it takes a profile and does the rest by itself.</summary>
public sealed class PlayerElement : BaseElement<PlayerProfileModel>
{
    public required PlayerProfileView view;
    public TkButton? button;

    /// <summary>A press on the row opens his card.</summary>
    public bool showPlayerProfileOnClick = true;

    /// <summary>A press on the row does nothing at all.</summary>
    public bool blockShowProfile;

    PlayerProfileController? controller;
    bool isFromCompetitionMode;

    public OrderedDelegate<PlayerProfileModel> clicked { get; } = new();

    /// <summary><c>ui.Put(PlayerElement.Row, at).Setup(profile)</c></summary>
    public static readonly Template<PlayerElement> Row = new(
        "profile/player",
        ui =>
        {
            ui.Place(Centre(520, 84));
            var view = ui.Put(PlayerProfileView.Row, Fill);
            view.avatar!.ignoreClick = true;
            // One button for all of it.
            return new() { view = view, button = ui.Button(Fill, Colour.White with { A = 0 }) };
        }
    );

    public void Setup(PlayerProfileModel model, bool isFromCompetitionMode)
    {
        this.isFromCompetitionMode |= isFromCompetitionMode;
        Setup(model);
    }

    public void AllowTapPlayer(bool allow) => showPlayerProfileOnClick = allow;

    public void SetLevelActive(bool isActive) => view.SetLevelActive(isActive);

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.Live?.OnClick, ShowPlayerProfile);
    }

    protected override void OnModelChanged(PlayerProfileModel? oldModel, PlayerProfileModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (controller is null)
        {
            var context = new PlayerProfileContext();
            context.Resolve(Game.Instance.Resolver);
            controller = new(isFromCompetitionMode);
            controller.Initialize(context);
            controller.Setup(view, newModel);
        }
        else
            controller.Setup(newModel);
        controller.ResumeState();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        controller?.ReleaseState();
    }

    void ShowPlayerProfile()
    {
        if (blockShowProfile || Model is null)
            return;
        clicked.Invoke(Model);
        if (showPlayerProfileOnClick)
            Game.Instance.PlayerManager.OpenPlayerCard(Model);
    }
}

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
