using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>A clan of one's own: its name, its sign, and what it says of itself.</summary>
public sealed class CreateClanWindowState
    : BaseWindowState<CreateClanWindowState, CreateClanController, CreateClanWindow, CreateClanModel, TarnhookContext>;

/// <inheritdoc cref="CreateClanWindowState"/>
public sealed class CreateClanController : BaseMainController<CreateClanWindow, CreateClanModel, TarnhookContext>
{
    readonly ClanFormController form = new();
    readonly PriceController price = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(form, View.form, Model);
        if (LiveContent.ClanSettings.CreatePrice.DefaultPrice is { } cost)
            SetupChild(price, View.priceView, new PriceModel(cost));
        View.createButton.Interactable = form.IsComplete;
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(form.Changed, isComplete => View.createButton.Interactable = isComplete);
        Dispatcher.RegisterEvent(
            View.createButton.OnClick,
            () => form.Check(() => Context.Game.ClanManager.CreateClan(Model, OnCreated))
        );
    }

    void OnCreated(ClanModel clan)
    {
        if (Status != Status.Destroyed)
            Context.ChangeState<ClanCreatedWindowState, ClanModel>(clan, ChangeStateFlag.Replace);
    }
}

/// <inheritdoc cref="CreateClanWindowState"/>
public sealed class CreateClanWindow : TkMainView<CreateClanModel>
{
    public required ClanFormView form;
    public required TkButton createButton;
    public required PriceView priceView;

    [Window(typeof(CreateClanWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<CreateClanWindow> Window = new(
        "clans/create",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1120, 780), "clan.found", head: Ground.Wood, thing: "clan");
            var create = popup.FootButton(Skin.Green);
            return new()
            {
                closeButton = popup.Close,
                form = popup.Put(ClanFormView.Fields, Top(ClanFormView.Height).Inset(50, 100, 50, 0)),
                createButton = create,
                priceView = create.Put(Prices.OnButton, Fill.Inset(16, 0, 16, 0)).For("clan.found.button"),
            };
        }
    )
    {
        Open = Examples.Window<CreateClanWindowState, CreateClanModel>(_ => new()),
    };
}

/// <summary>The player has a clan: one that he has founded, or one that has thought about him.</summary>
public sealed class ClanCreatedWindowState
    : BaseWindowState<ClanCreatedWindowState, ClanCreatedController, ClanCreatedWindow, ClanModel, TarnhookContext>;

/// <inheritdoc cref="ClanCreatedWindowState"/>
public sealed class ClanCreatedController : BaseMainController<ClanCreatedWindow, ClanModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.confirmButton.OnClick, Context.Game.ClanManager.GoInside);
    }
}

/// <inheritdoc cref="ClanCreatedWindowState"/>
public sealed class ClanCreatedWindow : TkMainView<ClanModel>
{
    public required Label title;
    public required ClanAvatarView clanAvatar;
    public required Label clanName;
    public required Label text;
    public required TkButton confirmButton;

    protected override void OnModelChanged(ClanModel? oldModel, ClanModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        clanAvatar.Setup(newModel.CreateBadge());
        clanName.Text = Label.Escape(newModel.Name);
        bool isOwn = newModel.Me?.Role == RoleInClan.Leader;
        title.Text = Phrasel.GetPhrasel(isOwn ? "clan.created" : "clan.taken");
        text.Text = Phrasel.GetPhrasel(isOwn ? "clan.created.text" : "clan.taken.text");
    }

    [Window(typeof(ClanCreatedWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ClanCreatedWindow> Window = new(
        "clans/created",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(860, 720), face: Ground.Water);
            popup.Rays(Centre(700, 700).Up(110));
            return new()
            {
                closeButton = popup.Close,
                title = popup.Title,
                clanAvatar = popup.Put(ClanAvatarView.Element, Top(280).Wide(280).Up(-118)),
                clanName = popup.Text(Top(80).Inset(60, 404, 60, 0), Skin.Text.Title.Sized(64).Edged()),
                text = popup.Text(Top(110).Inset(90, 490, 90, 0), Skin.Text.Body.Edged()),
                confirmButton = popup.FootButton(Skin.Blue, "clan.created.go").AsMain(),
            };
        }
    )
    {
        Open = ClanExamples.In(game =>
        {
            game.GameStateMachine.ChangeState<ClanCreatedWindowState, ClanModel>(game.ClanManager.MyClanModel!);
            return Task.CompletedTask;
        }),
    };
}

/// <summary>A sign that can be chosen.</summary>
public sealed class ClanSignElement : BaseElement<ClanAvatarContentModel>
{
    public required TkButton button;
    public required LoadableImage icon;

    public Action<ClanAvatarContentModel>? Clicked { get; set; }

    public static readonly Template<ClanSignElement> Element = new(
        "clans/sign",
        ui =>
        {
            ui.Place(Centre(142, 142));
            var tile = ui.Tile(Fill.Inset(6, 6, 6, 6), Skin.Tile);
            return new() { button = tile, icon = tile.Image(Fill.Inset(14, 14, 14, 14)) };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked?.Invoke(Model));
    }

    protected override void OnModelChanged(ClanAvatarContentModel? oldModel, ClanAvatarContentModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Icon.ToDefaultEntry());
    }
}
