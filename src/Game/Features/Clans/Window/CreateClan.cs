using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>A clan of one's own: its name, its sign, and what it says of itself.</summary>
public sealed class CreateClanWindowState
    : BaseWindowState<CreateClanWindowState, CreateClanController, CreateClanWindow, ClanWindowModel, TarnhookContext>;

/// <inheritdoc cref="CreateClanWindowState"/>
public sealed class CreateClanController : BaseMainController<CreateClanWindow, ClanWindowModel, TarnhookContext>
{
    readonly PriceController price = new();
    ClanAvatarContentModel sign = LiveContent.AllClanAvatars.First();

    static ClanSettingsContentModel Rules => LiveContent.ClanSettings;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (Rules.CreatePrice.DefaultPrice is { } cost)
            SetupChild(price, View.priceView, new PriceModel(cost));
        View.nameInput.Limit = (int)Rules.ClanNameLength.Max;
        View.aboutInput.Limit = (int)Rules.ClanDescriptionLength.Max;
        View.nameInput.Placeholder = Phrasel.GetPhrasel("clan.name");
        View.aboutInput.Placeholder = Phrasel.GetPhrasel("clan.about");
        Choose(sign);
        CheckLength("");
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        View.nameInput.Changed += CheckLength;
        Dispatcher.RegisterEvent(View.SignChosen, Choose);
        Dispatcher.RegisterEvent(View.createButton.OnClick, Create);
    }

    void Choose(ClanAvatarContentModel chosen)
    {
        sign = chosen;
        View.sign.Setup(chosen.Icon.ToDefaultEntry());
    }

    void CheckLength(string name) =>
        View.createButton.Interactable = name.Trim().Length >= Math.Max(1, (int)Rules.ClanNameLength.Min);

    void Create() =>
        Context.Game.ClanManager.CreateClan(
            View.nameInput.Text,
            sign.Id,
            View.aboutInput.Text,
            TypeOfClan.Open,
            () =>
            {
                if (Status != Status.Destroyed)
                    Context.GoBackToPreviousState();
            }
        );
}

/// <inheritdoc cref="CreateClanWindowState"/>
public sealed class CreateClanWindow : TkMainView<ClanWindowModel>
{
    public required TextField nameInput;
    public required TextField aboutInput;
    public required LoadableImage sign;
    public required ViewContainer signs;
    public required TkButton createButton;
    public required PriceView priceView;

    public OrderedDelegate<ClanAvatarContentModel> SignChosen { get; } = new();

    protected override void OnModelChanged(ClanWindowModel? oldModel, ClanWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        signs.Setup(
            new TkUniformListAdapter<ClanAvatarContentModel>(
                ClanSignElement.Element,
                LiveContent.AllClanAvatars
            ).WithAction(element => ((ClanSignElement)element).Clicked = SignChosen.Invoke)
        );
    }

    [Window(typeof(CreateClanWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<CreateClanWindow> Window = new(
        "clans/create",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1120, 900), "clan.found");
            var create = popup.Button(Bottom(100).Wide(460).Up(34), Skin.Green);
            create.Phrase(Left(250).Inset(30, 0, 0, 6), Skin.Text.Button.Edged(Skin.Green.Deep), "clan.found.button");
            return new()
            {
                closeButton = popup.Close,
                sign = popup.Image(Spot(0, 1, 190, 190).Inset(60, 96, 0, 0)),
                nameInput = Line(popup, Top(84).Inset(290, 100, 60, 0)),
                aboutInput = Line(popup, Top(84).Inset(290, 200, 60, 0)),
                signs = popup.List(Fill.Inset(60, 320, 40, 156), Flow.Grid(142, 142)),
                createButton = create,
                priceView = create.Put(Prices.OnButton, Right(190).Along(-16)),
            };
        }
    )
    {
        Open = Examples.Window<CreateClanWindowState, ClanWindowModel>(_ => new()),
    };

    static TextField Line(INode ui, At at)
    {
        var typed = ui.Panel(at, Skin.Well).Child(Fill.Inset(28, 0, 28, 0), "Line");
        typed.Add(new HitBox());
        typed.Add(new Label { Style = Skin.Text.Value.Sized(34).ToLeft });
        return typed.Add(new TextField { Kind = TypeKind.Name });
    }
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
