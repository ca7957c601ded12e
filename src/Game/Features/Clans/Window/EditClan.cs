using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>Changes what a clan shows of itself, and who can come in. Its name stays.</summary>
public sealed class EditClanWindowState
    : BaseWindowState<
        EditClanWindowState,
        EditClanWindowController,
        EditClanWindowView,
        CreateClanModel,
        TarnhookContext
    >;

/// <inheritdoc cref="EditClanWindowState"/>
public sealed class EditClanWindowController : BaseMainController<EditClanWindowView, CreateClanModel, TarnhookContext>
{
    readonly ClanFormController form = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(form, View.form, Model);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(form.Changed, isComplete => View.applyButton.Interactable = isComplete);
        Dispatcher.RegisterEvent(View.applyButton.OnClick, () => form.Check(() => MainThread.Forget(Apply())));
    }

    async Task Apply()
    {
        await Context.Game.ClanManager.EditClan(Model);
        Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="EditClanWindowState"/>
public sealed class EditClanWindowView : TkMainView<CreateClanModel>
{
    public required ClanFormView form;
    public required TkButton applyButton;

    [Window(typeof(EditClanWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<EditClanWindowView> Window = new(
        "clans/edit",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1120, 680), "clan.edit", head: Ground.Wood, thing: "edit");
            return new()
            {
                closeButton = popup.Close,
                form = popup.Put(ClanFormView.FieldsOfKnown, Top(ClanFormView.Height).Inset(50, 100, 50, 0)),
                applyButton = popup.FootButton(Skin.Blue, "clan.edit.save"),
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
                row.selectedStateSwitch.Show(row.Model == newModel.Current);
                row.Selected = Selected.Invoke;
            })
        );
    }

    [Window(typeof(ChooseCountryPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<ChooseCountryPopupView> Window = new(
        "clans/choose-country",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1000, 860), "clan.country", head: Ground.Wood, thing: "map");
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
            var popup = ui.PopupWindow(Centre(960, 760), "clan.sign", head: Ground.Wood, thing: "clan");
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
