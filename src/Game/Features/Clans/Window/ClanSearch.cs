using Tarnhook.Content;
using Tarnhook.Features.PowerScore;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>What a clan shall be like that somebody looks for.</summary>
public sealed class SearchClanRequestModel : IModel
{
    public SearchClanRequestModel() => ResetAdvanced();

    public string Name { get; set; } = "";

    /// <summary>More than the name counts.</summary>
    public bool AdvancedSearch { get; set; }
    public CountryContentModel? Country { get; set; }
    public int MinNumberOfPlayers { get; set; }
    public int MaxNumberOfPlayers { get; set; }
    public long MinPowerScorePoints { get; set; }
    public long MaxPowerScorePoints { get; set; }

    /// <summary>It takes nobody who is weaker.</summary>
    public long RequiredPowerScorePoints { get; set; }

    public void ResetAdvanced()
    {
        var rules = LiveContent.ClanSettings;
        (AdvancedSearch, Country) = (false, LiveContent.AllCountries.FirstOrDefault(country => country.IsAnyCountry));
        (MinNumberOfPlayers, MaxNumberOfPlayers) = (1, rules.MaxClanSize);
        (MinPowerScorePoints, MaxPowerScorePoints) = (0, rules.MaxPowerScorePoints);
        RequiredPowerScorePoints = rules.RequiredPowerScoreThreshold.FirstOrDefault();
    }

    public SearchClanRequestModel Clone() => (SearchClanRequestModel)MemberwiseClone();

    internal SearchForClanRequest ToRequest()
    {
        var request = new SearchForClanRequest
        {
            name = Name.Trim(),
            minNumberOfPlayers = MinNumberOfPlayers,
            maxNumberOfPlayers = MaxNumberOfPlayers,
            minPowerScore = MinPowerScorePoints,
            // The last step stands for all that is beyond it.
            maxPowerScore =
                MaxPowerScorePoints < LiveContent.ClanSettings.MaxPowerScorePoints
                    ? MaxPowerScorePoints
                    : long.MaxValue,
            minRequiredPowerScore = RequiredPowerScorePoints,
        };
        if (Country is { IsAnyCountry: false })
            request.location = Country.Id;
        return request;
    }
}

/// <summary>Clans that were found.</summary>
public sealed class ClanSearchModel : UpdatableModel
{
    public IReadOnlyList<ClanModel> Clans { get; private set; } = [];

    /// <summary>There has been an answer.</summary>
    public bool HasSearched { get; private set; }
    public SearchClanRequestModel SearchRequest { get; private set; } = new();

    public void Update(IReadOnlyList<ClanModel> clans)
    {
        (Clans, HasSearched) = (clans, true);
        NotifyChanged();
    }

    public void Update(SearchClanRequestModel request)
    {
        SearchRequest = request;
        NotifyChanged();
    }

    /// <summary>It is gone.</summary>
    public void RemoveClan(long id) => Update([.. Clans.Where(clan => clan.Id != id)]);
}

/// <summary>Looks for a clan by name and by what it is like, or shows some that suit.</summary>
public sealed class SearchClanController : BaseController<SearchClanPanel, ClanSearchModel, TarnhookContext>
{
    ClanManager Clans => Context.Game.ClanManager;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Search, Search);
        Dispatcher.RegisterEvent(View.DetailsClicked, ShowDetails);
        Dispatcher.RegisterEvent(View.advancedButton.OnClick, ChooseCriteria);
        Dispatcher.RegisterEvent(View.clearButton.OnClick, Clear);
        Dispatcher.RegisterEvent(
            View.createButton.OnClick,
            () => Context.ChangeState<CreateClanWindowState, CreateClanModel>(new(), ChangeStateFlag.Add)
        );
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        MainThread.Forget(Show(Clans.GetInitClanListForPlayer()));
    }

    void Search(string name)
    {
        Model.SearchRequest.Name = name;
        MainThread.Forget(Show(Clans.Search(Model.SearchRequest)));
    }

    async Task Show(Task<IReadOnlyList<ClanModel>> search)
    {
        var found = await search;
        if (Status == Status.Destroyed)
            return;
        Model.Update(found);
        View.clans.GoToInitialPosition();
    }

    async Task ChooseCriteria()
    {
        var chosen = await Context
            .ChangeState<ClanAdvancedSearchWindowState, SearchClanRequestModel>(
                Model.SearchRequest.Clone(),
                ChangeStateFlag.Add
            )
            .WaitForResult<SearchClanRequestModel>();
        if (chosen is null || Status == Status.Destroyed)
            return;
        Model.Update(chosen);
        Search(View.input.Text);
    }

    void Clear()
    {
        Model.SearchRequest.ResetAdvanced();
        Search(View.input.Text);
    }

    async Task ShowDetails(ClanModel clan)
    {
        if (!await Clans.OpenDetails(clan.Id, clan.Name) && Status != Status.Destroyed)
            Model.RemoveClan(clan.Id);
    }
}

/// <inheritdoc cref="SearchClanController"/>
public sealed class SearchClanPanel : BaseUpdatableView<ClanSearchModel>
{
    public required TextField input;
    public required TkButton searchButton;
    public required TkButton advancedButton;
    public required TkButton clearButton;
    public required ViewContainer clans;
    public required TkButton createButton;
    public required Label none;

    public OrderedDelegate<string> Search { get; } = new();
    public OrderedDelegate<ClanModel> DetailsClicked { get; } = new();

    public static readonly Template<SearchClanPanel> Page = new(
        "clans/search",
        ui =>
        {
            ui.Place(Centre(1848, 722));
            var all = ui.Panel(Fill.Inset(0, 0, 590, 0), Skin.Sheet);
            var line = all.Panel(Top(84).Inset(16, 16, 16, 0), ClanWallPanel.Line);
            var typed = line.Child(Fill.Inset(34, 0, 430, 0), "Name");
            typed.Add(new HitBox());
            typed.Add(new Label { Style = Skin.Text.OnPaper.Sized(32).ToLeft with { Wrap = false } });
            var found = ui.Panel(Right(566), Skin.Sheet);
            found.Icon(Top(150).Wide(150).Up(-50), "clan");
            found.Phrase(Top(60).Inset(30, 220, 30, 0), Skin.Text.Heading.In(Skin.OnPaper), "clan.found");
            found.Phrase(
                Top(190).Inset(50, 294, 50, 0),
                Skin.Text.Body.In(Skin.OnPaper) with
                {
                    Wrap = true,
                },
                "clan.found.text"
            );
            return new()
            {
                input = typed.Add(new TextField { Kind = TypeKind.Name }),
                searchButton = line.Button(Right(210).High(66).Along(-12), Skin.Blue, "clan.search"),
                advancedButton = line.RoundButton(Right(66).High(66).Along(-236), "settings"),
                clearButton = line.RoundButton(Right(66).High(66).Along(-314), "close"),
                clans = all.List(Fill.Inset(8, 112, 8, 10), Flow.Down(2)),
                none = all.Text(Fill.Inset(100, 200, 100, 200), Skin.Text.Value.In(Skin.OnPaper)),
                createButton = found.Button(Bottom(100).Wide(420).Up(50), Skin.Green, "clan.found.button"),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(searchButton.OnClick, () => Search.Invoke(input.Text));
        input.Submitted += Search.Invoke;
    }

    protected override void UnregisterEvents()
    {
        base.UnregisterEvents();
        input.Submitted -= Search.Invoke;
    }

    public override void OnModelUpdated()
    {
        input.Placeholder = Phrasel.GetPhrasel("clan.name");
        createButton.Interactable = !Game.Instance.ClanManager.IsInClan;
        clearButton.Node.Active = Model.SearchRequest.AdvancedSearch;
        none.Node.Active = Model is { HasSearched: true, Clans.Count: 0 };
        none.Text = Phrasel.GetPhrasel(Model.SearchRequest.AdvancedSearch ? "clan.noneSuch" : "clan.none");
        clans.Setup(
            new TkUniformListAdapter<ClanModel>(ClanElement.Row, Model.Clans).WithAction(element =>
                ((ClanElement)element).InfoClicked = DetailsClicked.Invoke
            )
        );
    }
}

/// <summary>A clan in one row.</summary>
public sealed class ClanElement : BaseElement<ClanModel>
{
    public required TkButton button;
    public required ClanAvatarView badge;
    public required Label clanName;
    public required LoadableImage countryFlag;
    public required Label description;
    public required Label powerScore;
    public required Label membersText;
    public required Label clanTypeText;

    public Action<ClanModel>? InfoClicked { get; set; }

    public static readonly Template<ClanElement> Row = new(
        "clans/clan",
        ui =>
        {
            ui.Place(Centre(1230, 124));
            var tile = ui.Tile(Fill.Inset(6, 4, 6, 4), ClanPostElement.Plate);
            tile.Icon(Spot(1, 1, 40, 40).Inset(0, 16, 410, 0), "energy");
            tile.Phrase(
                Spot(1, 0, 170, 40).Inset(0, 0, 278, 12),
                Skin.Text.Small.In(Skin.OnPaper).ToLeft,
                "powerscore_power_name"
            );
            return new()
            {
                button = tile,
                badge = tile.Put(ClanAvatarView.Element, Left(98).High(98).Along(16)),
                clanName = tile.Text(Top(50).Inset(132, 12, 520, 0), Skin.Text.Value.Sized(36).In(Skin.OnPaper).ToLeft),
                countryFlag = tile.Image(Right(56).High(38).Along(-476).Up(22)),
                description = tile.Text(
                    Bottom(46).Inset(132, 0, 480, 0).Up(10),
                    Skin.Text.Label.Sized(26).In(Skin.OnPaper).ToLeft
                ),
                powerScore = tile.Text(
                    Spot(1, 1, 124, 46).Inset(0, 14, 278, 0),
                    Skin.Text.Value.Sized(30).In(Skin.OnPaper).ToLeft
                ),
                membersText = tile.Text(
                    Spot(1, 1, 240, 46).Inset(0, 14, 28, 0),
                    Skin.Text.Value.Sized(30).In(Skin.OnPaper).ToRight
                ),
                clanTypeText = tile.Text(
                    Spot(1, 0, 240, 40).Inset(0, 0, 28, 12),
                    Skin.Text.Small.In(Skin.OnPaper).ToRight
                ),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => InfoClicked?.Invoke(Model));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        badge.Setup(Model.CreateBadge());
        clanName.Text = Label.Escape(Model.Name);
        bool hasCountry = Model.Country is { IsAnyCountry: false };
        countryFlag.Node.Active = hasCountry;
        countryFlag.Setup(hasCountry ? Model.Country!.FlagBundle?.ToDefaultEntry() : null);
        description.Text = Label.Escape(Model.Description);
        powerScore.Text = PowerScoreUtils.FormatPowerScorePoints(Model.PowerScore, shorten: true);
        membersText.Text = Phrasel.GetPhrasel("clan.members", Model.MembersCount, Model.MembersLimit);
        clanTypeText.Text = Phrasel.GetPhrasel(
            Model.IsFull ? "clan.full"
            : Model is { ApplicationSend: true, Type: not TypeOfClan.Open } ? "clan.asked"
            : ClanModelHelper.GetTranslation(Model.Type)
        );
    }
}
