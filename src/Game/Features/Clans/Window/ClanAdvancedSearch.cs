using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>What a clan shall be like, apart from its name: that is the window's result.</summary>
public sealed class ClanAdvancedSearchWindowState
    : BaseWindowState<
        ClanAdvancedSearchWindowState,
        ClanAdvancedSearchController,
        ClanAdvancedSearchWindow,
        SearchClanRequestModel,
        TarnhookContext
    >;

/// <inheritdoc cref="ClanAdvancedSearchWindowState"/>
public sealed class ClanAdvancedSearchController
    : BaseMainController<ClanAdvancedSearchWindow, SearchClanRequestModel, TarnhookContext>
{
    readonly ComboBoxController<int> minMembers = new(),
        maxMembers = new();
    readonly ComboBoxController<long> minPowerScore = new(),
        maxPowerScore = new(),
        requiredPowerScore = new();

    static ClanSettingsContentModel Rules => LiveContent.ClanSettings;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        var members = ComboBoxItems.Numbers(1, 1, Rules.MaxClanSize);
        // The last step reaches the most that there can be, also where that is no multiple of it.
        long most = Rules.MaxPowerScorePoints,
            step = Rules.PowerScorePointsStep is > 0 and var told ? told : Math.Max(1, most);
        var points = ComboBoxItems.Numbers(0L, step, (int)((most + step - 1) / step) + 1);
        SetupChild(minMembers, View.minMembersComboBox, members);
        SetupChild(maxMembers, View.maxMembersComboBox, members);
        SetupChild(minPowerScore, View.minPowerScoreComboBox, points);
        SetupChild(maxPowerScore, View.maxPowerScoreComboBox, points);
        SetupChild(requiredPowerScore, View.requiredPowerScoreComboBox, ClanFormController.PowerScoreItems);
        minMembers.Select(Model.MinNumberOfPlayers);
        maxMembers.Select(Model.MaxNumberOfPlayers);
        minPowerScore.Select(Model.MinPowerScorePoints);
        Model.MaxPowerScorePoints = Math.Min(points[^1].Data, (Model.MaxPowerScorePoints + step - 1) / step * step);
        maxPowerScore.Select(Model.MaxPowerScorePoints);
        if (Rules.RequiredPowerScoreThreshold.Count > 0)
            requiredPowerScore.Select(Model.RequiredPowerScorePoints);
        View.powerScoreStateSwitch.Show(Context.Game.PlayerManager.Player.Profile.IsPowerScoreEnabled);
        ShowCountry();
    }

    void ShowCountry() =>
        View.countryText.Text = Model.Country is { } country ? Phrasel.GetPhrasel(country.TranslationId) : "";

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        // Neither bound passes the other one.
        Dispatcher.RegisterEvent(
            minMembers.SelectionChanged,
            value => minMembers.Select(Model.MinNumberOfPlayers = Math.Min(value, Model.MaxNumberOfPlayers))
        );
        Dispatcher.RegisterEvent(
            maxMembers.SelectionChanged,
            value => maxMembers.Select(Model.MaxNumberOfPlayers = Math.Max(value, Model.MinNumberOfPlayers))
        );
        Dispatcher.RegisterEvent(
            minPowerScore.SelectionChanged,
            value => minPowerScore.Select(Model.MinPowerScorePoints = Math.Min(value, Model.MaxPowerScorePoints))
        );
        Dispatcher.RegisterEvent(
            maxPowerScore.SelectionChanged,
            value => maxPowerScore.Select(Model.MaxPowerScorePoints = Math.Max(value, Model.MinPowerScorePoints))
        );
        Dispatcher.RegisterEvent(requiredPowerScore.SelectionChanged, value => Model.RequiredPowerScorePoints = value);
        Dispatcher.RegisterEvent(View.countryButton.OnClick, ChooseCountry);
        Dispatcher.RegisterEvent(View.claimButton.OnClick, Apply);
    }

    async Task ChooseCountry()
    {
        if (
            await Context.Game.ClanManager.OpenChooseCountryPopup(Model.Country) is not { } chosen
            || Status == Status.Destroyed
        )
            return;
        Model.Country = chosen;
        ShowCountry();
    }

    void Apply()
    {
        Model.AdvancedSearch = true;
        Result = Model;
        Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="ClanAdvancedSearchWindowState"/>
public sealed class ClanAdvancedSearchWindow : TkMainView<SearchClanRequestModel>
{
    public required ComboBoxView minMembersComboBox;
    public required ComboBoxView maxMembersComboBox;
    public required ComboBoxView minPowerScoreComboBox;
    public required ComboBoxView maxPowerScoreComboBox;
    public required ComboBoxView requiredPowerScoreComboBox;
    public required TkButton countryButton;
    public required Label countryText;
    public required TkButton claimButton;

    [States("on", "off")]
    public required TarnhookStateSwitch powerScoreStateSwitch;

    [Window(typeof(ClanAdvancedSearchWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ClanAdvancedSearchWindow> Window = new(
        "clans/advanced-search",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1300, 740), "clan.filter", thing: "search");
            var power = popup.Child(Fill, "Power");
            var country = popup.Button(Place(popup, 3, 0, "clan.edit.where"), Skin.Blue);
            return new()
            {
                closeButton = popup.Close,
                minMembersComboBox = popup.Put(ComboBoxView.Element, Place(popup, 0, 0, "clan.filter.people")),
                maxMembersComboBox = popup.Put(ComboBoxView.Element, Place(popup, 0, 1, "clan.filter.to")),
                minPowerScoreComboBox = power.Put(ComboBoxView.Element, Place(power, 1, 0, "powerscore_power_name")),
                maxPowerScoreComboBox = power.Put(ComboBoxView.Element, Place(power, 1, 1, "clan.filter.to")),
                requiredPowerScoreComboBox = power.Put(ComboBoxView.Element, Place(power, 2, 0, "clan.filter.needs")),
                powerScoreStateSwitch = ui.Switch("on", "off").Show(power, "on"),
                countryButton = country,
                countryText = country.Text(Fill.Inset(16, 0, 16, 6), Skin.Text.Button.Sized(32).Edged(Skin.Blue.Deep)),
                claimButton = popup.FootButton(Skin.Blue, "clan.search"),
            };
        }
    )
    {
        Open = Examples.Window<ClanAdvancedSearchWindowState, SearchClanRequestModel>(_ => new()),
    };

    /// <summary>A label, and room for a choice or two behind it.</summary>
    static At Place(INode ui, int row, int column, string key)
    {
        const float Step = 106,
            First = 110;
        float top = First + row * Step;
        if (column == 0)
            ui.Phrase(Spot(0, 1, 310, 76).Inset(54, top, 0, 0), Skin.Text.Label.ToLeft, key);
        else
            ui.Phrase(Spot(0, 1, 64, 76).Inset(784, top, 0, 0), Skin.Text.Label, key);
        return Spot(0, 1, 400, 76).Inset(column == 0 ? 380 : 852, top, 0, 0);
    }
}
