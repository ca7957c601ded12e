using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>Changes what a clan shows of itself, and who can come in. Its name stays.</summary>
public sealed class EditClanWindowState
    : BaseWindowState<EditClanWindowState, EditClanWindowController, EditClanWindowView, ClanModel, TarnhookContext>;

/// <inheritdoc cref="EditClanWindowState"/>
public sealed class EditClanWindowController : BaseMainController<EditClanWindowView, ClanModel, TarnhookContext>
{
    readonly ComboBoxController<TypeOfClan> clanType = new();
    ClanAvatarContentModel? avatar;
    CountryContentModel? country;

    ClanManager Clans => Context.Game.ClanManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(
            clanType,
            View.clanTypeComboBox,
            [
                .. Enum.GetValues<TypeOfClan>()
                    .Select(type => new ComboBoxItem<TypeOfClan>(
                        Phrasel.GetPhrasel(ClanModelHelper.GetTranslation(type)),
                        type
                    )),
            ]
        );
        clanType.Select(Model.Type);
        View.description.Limit = (int)LiveContent.ClanSettings.ClanDescriptionLength.Max;
        View.description.Text = Model.Description;
        View.description.Placeholder = Phrasel.GetPhrasel("clan.about");
        Show(Model.Avatar, Model.Country ?? LiveContent.GetCountry(0));
    }

    void Show(ClanAvatarContentModel? newAvatar, CountryContentModel? newCountry)
    {
        (avatar, country) = (newAvatar, newCountry);
        View.avatar.Setup(avatar?.Icon.ToDefaultEntry());
        View.countryText.Text = country is null ? "" : Phrasel.GetPhrasel(country.TranslationId);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.chooseAvatarButton.OnClick, () => MainThread.Forget(ChooseAvatar()));
        Dispatcher.RegisterEvent(View.chooseCountryButton.OnClick, () => MainThread.Forget(ChooseCountry()));
        Dispatcher.RegisterEvent(
            View.applyButton.OnClick,
            () => Context.Game.CensorshipManager.Accept(View.description.Text, OnChecked)
        );
    }

    async Task ChooseAvatar()
    {
        if (await Clans.OpenChooseClanAvatarPopup() is { } chosen && Status != Status.Destroyed)
            Show(chosen, country);
    }

    async Task ChooseCountry()
    {
        if (await Clans.OpenChooseCountryPopup(country) is { } chosen && Status != Status.Destroyed)
            Show(avatar, chosen);
    }

    void OnChecked(bool isAcceptable)
    {
        if (isAcceptable)
            MainThread.Forget(Apply());
        else
            Context.Game.ToastManager.ShowTextToast("messageCensored");
    }

    async Task Apply()
    {
        var request = new EditClanRequest
        {
            badge = avatar?.Id ?? 1,
            location = country?.Id ?? 0,
            description = View.description.Text.Trim(),
            type = (ClanType)clanType.Selected,
            requiredPowerScore = Model.PowerScoreRequiredToJoinClan,
        };
        if (await Clans.EditClan(request) && Status != Status.Destroyed)
            Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="EditClanWindowState"/>
public sealed class EditClanWindowView : TkMainView<ClanModel>
{
    public required TextField description;
    public required ComboBoxView clanTypeComboBox;
    public required TkButton chooseAvatarButton;
    public required LoadableImage avatar;
    public required TkButton chooseCountryButton;
    public required Label countryText;
    public required TkButton applyButton;

    [Window(typeof(EditClanWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<EditClanWindowView> Window = new(
        "clans/edit",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1100, 700), "clan.edit");
            var sign = popup.Tile(Spot(0, 1, 220, 220).Inset(50, 100, 0, 0), Skin.Tile);
            var typed = popup.Panel(Top(84).Inset(300, 100, 50, 0), Skin.Well).Child(Fill.Inset(28, 0, 28, 0), "Line");
            typed.Add(new HitBox());
            typed.Add(new Label { Style = Skin.Text.Value.Sized(32).ToLeft });
            popup.Phrase(Spot(0, 1, 260, 76).Inset(300, 214, 0, 0), Skin.Text.Label.ToLeft, "clan.edit.who");
            popup.Phrase(Spot(0, 1, 260, 76).Inset(300, 318, 0, 0), Skin.Text.Label.ToLeft, "clan.edit.where");
            var country = popup.Button(Spot(1, 1, 440, 76).Inset(0, 318, 50, 0), Skin.Blue);
            return new()
            {
                closeButton = popup.Close,
                chooseAvatarButton = sign,
                avatar = sign.Image(Fill.Inset(20, 20, 20, 20)),
                description = typed.Add(new TextField { Kind = TypeKind.Name }),
                clanTypeComboBox = popup.Put(ComboBoxView.Element, Spot(1, 1, 440, 76).Inset(0, 214, 50, 0)),
                chooseCountryButton = country,
                countryText = country.Text(Fill.Inset(16, 0, 16, 6), Skin.Text.Button.Sized(32).Edged(Skin.Blue.Deep)),
                applyButton = popup.Button(Bottom(96).Wide(400).Up(40), Skin.Green, "clan.edit.save"),
            };
        }
    )
    {
        Open = ClanExamples.In(game =>
        {
            game.ClanManager.OpenEdit();
            return Task.CompletedTask;
        }),
    };
}

/// <param name="Current">None for nowhere yet.</param>
public sealed record ChooseCountryModel(CountryContentModel? Current) : IModel;

/// <summary>Where a clan is at home: that is the window's result.</summary>
public sealed class ChooseCountryPopupState
    : BaseWindowState<
        ChooseCountryPopupState,
        ChooseCountryPopupController,
        ChooseCountryPopupView,
        ChooseCountryModel,
        TarnhookContext
    >;

/// <inheritdoc cref="ChooseCountryPopupState"/>
public sealed class ChooseCountryPopupController
    : BaseMainController<ChooseCountryPopupView, ChooseCountryModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.Selected,
            country =>
            {
                Result = country;
                Context.GoBackToPreviousState();
            }
        );
    }
}

/// <inheritdoc cref="ChooseCountryPopupState"/>
public sealed class ChooseCountryPopupView : TkMainView<ChooseCountryModel>
{
    public required ViewContainer countries;

    public OrderedDelegate<CountryContentModel> Selected { get; } = new();

    protected override void OnModelChanged(ChooseCountryModel? oldModel, ChooseCountryModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // Anywhere comes first, whatever it is called.
        var all = LiveContent
            .AllCountries.OrderBy(country => country.CountryCode != "--")
            .ThenBy(country => Phrasel.GetPhrasel(country.TranslationId), StringComparer.CurrentCulture)
            .ToList();
        countries.Setup(
            new TkUniformListAdapter<CountryContentModel>(CountryElementCanvas.Row, all).WithAction(element =>
            {
                var row = (CountryElementCanvas)element;
                row.selectedStateSwitch.ChangeState(TarnhookStateSwitch.Get(row.Model == newModel.Current));
                row.Selected = Selected.Invoke;
            })
        );
    }

    [Window(typeof(ChooseCountryPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<ChooseCountryPopupView> Window = new(
        "clans/choose-country",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1000, 860), "clan.country");
            return new()
            {
                closeButton = popup.Close,
                countries = popup.List(Fill.Inset(40, 80, 30, 30), Flow.Grid(456, 92)),
            };
        }
    )
    {
        Open = Examples.Window<ChooseCountryPopupState, ChooseCountryModel>(_ => new(LiveContent.GetCountry(1))),
    };
}

/// <summary>A country with its flag.</summary>
public sealed class CountryElementCanvas : BaseElement<CountryContentModel>
{
    public required TkButton button;
    public required LoadableImage flag;
    public required Label countryName;

    [States("on", "off")]
    public required TarnhookStateSwitch selectedStateSwitch;

    public Action<CountryContentModel>? Selected { get; set; }

    public static readonly Template<CountryElementCanvas> Row = new(
        "clans/country",
        ui =>
        {
            ui.Place(Centre(456, 92));
            var tile = ui.Tile(Fill.Inset(6, 6, 6, 6), Skin.Tile);
            var tick = tile.Icon(Right(44).High(44).Along(-16), "check");
            return new()
            {
                button = tile,
                flag = tile.Image(Left(60).High(42).Along(20)),
                countryName = tile.Text(Fill.Inset(100, 0, 70, 0), Skin.Text.Value.Sized(30).ToLeft),
                selectedStateSwitch = ui.Switch("on", "off").Show(tick, "on"),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Selected?.Invoke(Model));
    }

    protected override void OnModelChanged(CountryContentModel? oldModel, CountryContentModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        flag.Setup(newModel.FlagBundle?.ToDefaultEntry());
        countryName.Text = Phrasel.GetPhrasel(newModel.TranslationId);
    }
}

/// <summary>A new sign for a clan: that is the window's result.</summary>
public sealed class ChooseClanAvatarPopupState
    : BaseWindowState<
        ChooseClanAvatarPopupState,
        ChooseClanAvatarPopupController,
        ChooseClanAvatarPopupView,
        ClanWindowModel,
        TarnhookContext
    >;

/// <inheritdoc cref="ChooseClanAvatarPopupState"/>
public sealed class ChooseClanAvatarPopupController
    : BaseMainController<ChooseClanAvatarPopupView, ClanWindowModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.Clicked,
            avatar =>
            {
                Result = avatar;
                Context.GoBackToPreviousState();
            }
        );
    }
}

/// <inheritdoc cref="ChooseClanAvatarPopupState"/>
public sealed class ChooseClanAvatarPopupView : TkMainView<ClanWindowModel>
{
    public required ViewContainer avatars;

    public OrderedDelegate<ClanAvatarContentModel> Clicked { get; } = new();

    protected override void OnModelChanged(ClanWindowModel? oldModel, ClanWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        avatars.Setup(
            new TkUniformListAdapter<ClanAvatarContentModel>(
                ClanSignElement.Element,
                LiveContent.AllClanAvatars
            ).WithAction(element => ((ClanSignElement)element).Clicked = Clicked.Invoke)
        );
    }

    [Window(typeof(ChooseClanAvatarPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<ChooseClanAvatarPopupView> Window = new(
        "clans/choose-sign",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(960, 760), "clan.sign");
            return new()
            {
                closeButton = popup.Close,
                avatars = popup.List(Fill.Inset(50, 90, 40, 40), Flow.Grid(142, 142)),
            };
        }
    )
    {
        Open = Examples.Window<ChooseClanAvatarPopupState, ClanWindowModel>(_ => new()),
    };
}
