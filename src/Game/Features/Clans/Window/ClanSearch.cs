using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>Clans that were found.</summary>
public sealed class ClanSearchModel : UpdatableModel
{
    public IReadOnlyList<ClanModel> Clans { get; private set; } = [];

    public void Update(IReadOnlyList<ClanModel> clans)
    {
        Clans = clans;
        NotifyChanged();
    }
}

/// <summary>Looks for a clan by name, or shows some that suit.</summary>
public sealed class SearchClanController : BaseController<SearchClanPanel, ClanSearchModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Search, name => MainThread.Forget(Search(name)));
        Dispatcher.RegisterEvent(
            View.DetailsClicked,
            clan => MainThread.Forget(Context.Game.ClanManager.OpenDetails(clan.Id))
        );
        Dispatcher.RegisterEvent(
            View.createButton.OnClick,
            () => Context.ChangeState<CreateClanWindowState, ClanWindowModel>(new(), ChangeStateFlag.Add)
        );
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        MainThread.Forget(Search(""));
    }

    async Task Search(string name)
    {
        var found = await Context.Game.ClanManager.Search(name);
        if (Status != Status.Destroyed)
            Model.Update(found);
    }
}

/// <inheritdoc cref="SearchClanController"/>
public sealed class SearchClanPanel : BaseUpdatableView<ClanSearchModel>
{
    public required TextField input;
    public required TkButton searchButton;
    public required ViewContainer clans;
    public required TkButton createButton;
    public required Node createPanel;
    public required Node none;

    public OrderedDelegate<string> Search { get; } = new();
    public OrderedDelegate<ClanModel> DetailsClicked { get; } = new();

    public static readonly Template<SearchClanPanel> Page = new(
        "clans/search",
        ui =>
        {
            ui.Place(Centre(1848, 830));
            var line = ui.Panel(Top(84).Inset(0, 0, 590, 0), Skin.Small);
            var typed = line.Child(Fill.Inset(34, 0, 240, 0), "Name");
            typed.Add(new HitBox());
            typed.Add(new Label { Style = Skin.Text.Value.Sized(32).ToLeft });
            var found = ui.Panel(Right(566), Skin.Panel);
            found.Icon(Top(150).Wide(150).Up(-50), "clan");
            found.Phrase(Top(60).Inset(30, 220, 30, 0), Skin.Text.Heading, "clan.found");
            found.Phrase(Top(190).Inset(50, 294, 50, 0), Skin.Text.Body with { Wrap = true }, "clan.found.text");
            return new()
            {
                input = typed.Add(new TextField { Kind = TypeKind.Name }),
                searchButton = line.Button(Right(210).High(66).Along(-12), Skin.Blue, "clan.search"),
                clans = ui.List(Fill.Inset(0, 100, 590, 0), Flow.Down(8)),
                none = ui.Phrase(Fill.Inset(100, 200, 690, 200), Skin.Text.Body, "clan.none").Node,
                createPanel = found.Node,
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
        none.Active = Model.Clans.Count == 0;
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
    public required LoadableImage badge;
    public required Label clanName;
    public required Label description;
    public required Label membersText;
    public required Label clanTypeText;

    public Action<ClanModel>? InfoClicked { get; set; }

    public static readonly Template<ClanElement> Row = new(
        "clans/clan",
        ui =>
        {
            ui.Place(Centre(1230, 124));
            var tile = ui.Tile(Fill.Inset(6, 4, 6, 4), Skin.Tile);
            return new()
            {
                button = tile,
                badge = tile.Image(Left(92).High(92).Along(20)),
                clanName = tile.Text(Top(50).Inset(132, 12, 340, 0), Skin.Text.Value.Sized(36).ToLeft),
                description = tile.Text(Bottom(46).Inset(132, 0, 340, 0).Up(10), Skin.Text.Label.Sized(26).ToLeft),
                membersText = tile.Text(Spot(1, 1, 300, 46).Inset(0, 14, 28, 0), Skin.Text.Value.Sized(32).ToRight),
                clanTypeText = tile.Text(Spot(1, 0, 300, 40).Inset(0, 0, 28, 12), Skin.Text.Small.ToRight),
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
        badge.Setup(Model.Avatar?.Icon.ToDefaultEntry());
        clanName.Text = Label.Escape(Model.Name);
        description.Text = Label.Escape(Model.Description);
        membersText.Text = $"{Model.MembersCount}/{Model.MembersLimit}";
        clanTypeText.Text = Phrasel.GetPhrasel(
            Model.IsFull ? "clan.full"
            : Model.ApplicationSend ? "clan.asked"
            : ClanModelHelper.GetTranslation(Model.Type)
        );
    }
}

/// <summary>A clan that the player might join.</summary>
public sealed class ClanDetailWindowState
    : BaseWindowState<ClanDetailWindowState, ClanDetailController, ClanDetailWindow, ClanModel, TarnhookContext>;

/// <inheritdoc cref="ClanDetailWindowState"/>
public sealed class ClanDetailController : BaseMainController<ClanDetailWindow, ClanModel, TarnhookContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        View.Show(Model, !Context.Game.ClanManager.IsInClan);
        View.members.Setup(
            RankingRowController.List(
                this,
                Model.Members.Select(member => new RankingRowModel(
                    member.Place,
                    member.Profile,
                    Phrasel.GetPhrasel(ClanModelHelper.GetTranslation(member.Role))
                ))
            )
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.joinButton.OnClick, () => MainThread.Forget(Join()));
    }

    async Task Join()
    {
        var result = await Context.Game.ClanManager.ApplyToClan(Model);
        if (Status == Status.Destroyed)
            return;
        if (result == ApplyToClanResult.Joined)
            Context.GoBackToPreviousState();
        else if (result == ApplyToClanResult.Ok)
            Context.Game.PopupsManager.OpenClanRequestConfirmedPopup(Model.Name);
        else
            Context.Game.PopupsManager.OpenClanRequestRejectedPopup(
                new(Model.Name, Phrasel.GetPhrasel(ApplyToClanResultHelper.GetTranslation(result)))
            );
    }
}

/// <summary>Why a clan has not taken somebody.</summary>
public static class ApplyToClanResultHelper
{
    public static string GetTranslation(ApplyToClanResult result) =>
        result switch
        {
            ApplyToClanResult.ErrorClanFull => "errorClanFull",
            ApplyToClanResult.ErrornotEnoughPoints => "errornotEnoughPoints",
            ApplyToClanResult.ErrornotEnoughPowerScorePoints => "errornotEnoughPowerScore",
            ApplyToClanResult.ErrorClanDoesntExist => "errorClanDoesntExist",
            ApplyToClanResult.ErrorAlreadyInClan => "errorAlreadyInClan",
            ApplyToClanResult.ErrorClanClosed => "errorClanClosed",
            ApplyToClanResult.ErrorRequestAlreadySend => "errorRequestAlreadySend",
            _ => "ok",
        };
}

/// <inheritdoc cref="ClanDetailWindowState"/>
public sealed class ClanDetailWindow : TkMainView<ClanModel>
{
    public required LoadableImage badge;
    public required Label titleText;
    public required Label description;
    public required Label membersText;
    public required ViewContainer members;
    public required TkButton joinButton;
    public required Label joinText;

    public void Show(ClanModel clan, bool canJoin)
    {
        badge.Setup(clan.Avatar?.Icon.ToDefaultEntry());
        titleText.Text = Label.Escape(clan.Name);
        description.Text = Label.Escape(clan.Description);
        membersText.Text = Phrasel.GetPhrasel("clan.members", clan.MembersCount, clan.MembersLimit);
        joinButton.Node.Active = canJoin;
        joinButton.Interactable = !clan.IsFull && !clan.ApplicationSend;
        joinText.Text = Phrasel.GetPhrasel(
            clan.IsFull ? "clan.full"
            : clan.ApplicationSend ? "clan.asked"
            : clan.Type == TypeOfClan.Open ? "clan.join"
            : "clan.apply"
        );
    }

    [Window(typeof(ClanDetailWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ClanDetailWindow> Window = new(
        "clans/details",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1000, 960));
            var join = popup.Button(Bottom(96).Wide(420).Up(30), Skin.Green);
            return new()
            {
                closeButton = popup.Close,
                titleText = popup.Title,
                badge = popup.Image(Spot(0, 1, 130, 130).Inset(50, 90, 0, 0)),
                description = popup.Text(Top(80).Inset(210, 92, 50, 0), Skin.Text.Body.ToLeft with { Wrap = true }),
                membersText = popup.Text(Top(40).Inset(210, 180, 50, 0), Skin.Text.Label.ToLeft),
                members = popup.List(Fill.Inset(70, 240, 70, 146), Flow.Down(8)),
                joinButton = join,
                joinText = join.Text(Fill.Inset(20, 0, 20, 8), Skin.Text.Button.Edged(Skin.Green.Deep)),
            };
        }
    )
    {
        Open = Examples.In(game => MainThread.Forget(game.ClanManager.OpenDetails(2))),
    };
}
