using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>The board: what everybody should know. Who leads the clan can write on it.</summary>
public sealed class ClanBoardPanelController : BaseController<ClanBoardPanel, ClanModel, TarnhookContext>
{
    ClanManager Clans => Context.Game.ClanManager;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Board, Show);
        ModelObserver.Observe(Model, Show);
    }

    void Show() => View.Show(Model.Board, Model.Me is { } me && ClanModelHelper.CanEditBoard(me.Role));

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.WriteOnBoard, Pin);
        Dispatcher.RegisterEvent(View.Delete, note => Clans.DeleteBoardMessage(note.Id));
    }

    async Task Pin(string text)
    {
        if (await Clans.SendBoardMessage(text) && Status != Status.Destroyed)
            View.input.Text = "";
    }
}

/// <inheritdoc cref="ClanBoardPanelController"/>
public sealed class ClanBoardPanel : BaseView<ClanModel>
{
    public required ViewContainer messages;
    public required Node noMessages;
    public required Node writing;
    public required TextField input;
    public required TkButton addButton;
    public required Label amountText;

    const int MostLetters = 200;

    internal const float NoteWidth = 916,
        NoteHeight = 306;

    public OrderedDelegate<string> WriteOnBoard { get; } = new();
    public OrderedDelegate<ClanBoardMessageModel> Delete { get; } = new();

    public void Show(ClanBoardModel board, bool canEdit)
    {
        noMessages.Active = board.Messages.Count == 0;
        writing.Active = canEdit;
        (input.Limit, input.Placeholder) = (MostLetters, Phrasel.GetPhrasel("clan.board.write"));
        amountText.Text = $"{board.Messages.Count}/{ClanBoardModel.MessageLimit}";
        addButton.Interactable = board.HasRoom;
        messages.Setup(
            new TkUniformListAdapter<ClanBoardMessageModel>(ClanBoardMessageElement.Note, board.Messages).WithAction(
                element =>
                {
                    var note = (ClanBoardMessageElement)element;
                    note.deleteButton.Node.Active = canEdit;
                    note.Deleted = Delete.Invoke;
                }
            )
        );
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(addButton.OnClick, Write);
    }

    protected override void Initialize()
    {
        base.Initialize();
        input.Changed += typed => Model.Board.Draft = typed;
    }

    protected override void OnModelChanged(ClanModel? oldModel, ClanModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        input.Text = newModel.Board.Draft;
    }

    void Write()
    {
        if (input.Text.Trim() is { Length: > 0 } text)
            WriteOnBoard.Invoke(text);
    }

    public static readonly Template<ClanBoardPanel> Page = new(
        "clans/board",
        ui =>
        {
            ui.Place(Centre(1848, 722));
            // Where other notes have hung the wood is pale; of the third row only a high window shows something.
            for (int i = 0; i < 6; i++)
            {
                var pale = ui.Box(
                    Spot(0, 1, NoteWidth - 20, NoteHeight - 30)
                        .Inset(10 + i % 2 * NoteWidth, 22 + i / 2 * NoteHeight, 0, 0),
                    Colour.Hex("#FFE9C00D")
                );
                (pale.Radius, pale.CatchesPointer) = (6, false);
                pale.Box(Top(12).Wide(12).Up(-4), Colour.Hex("#150C06D0")).Radius = 6;
            }
            var writing = ui.Panel(Bottom(88), ClanWallPanel.Line);
            var typed = writing.Child(Fill.Inset(34, 0, 340, 0), "Line");
            typed.Add(new HitBox());
            typed.Add(new Label { Style = Skin.Text.OnPaper.Sized(32).ToLeft });
            return new()
            {
                messages = ui.List(Fill.Inset(0, 0, 0, 104), Flow.Grid(NoteWidth, NoteHeight)),
                noMessages = ui.Nothing("clan.board.none").Node,
                writing = writing.Node,
                input = typed.Add(new TextField { IsMultiline = true }),
                amountText = writing.Text(Right(100).Along(-214), Skin.Text.Label.In(Skin.OnPaper)),
                addButton = writing.Button(Right(190).High(68).Along(-14), Skin.Blue, "clan.board.pin"),
            };
        }
    );
}

/// <summary>A note on the board.</summary>
public sealed class ClanBoardMessageElement : BaseElement<ClanBoardMessageModel>
{
    public required LoadableImage avatar;
    public required Label authorName;
    public required Label messageText;
    public required TkButton deleteButton;
    public required PostTime time;
    public required Node champion;

    public Action<ClanBoardMessageModel>? Deleted { get; set; }

    public static readonly Template<ClanBoardMessageElement> Note = new(
        "clans/note",
        ui =>
        {
            ui.Place(Centre(ClanBoardPanel.NoteWidth, ClanBoardPanel.NoteHeight));
            var paper = ui.Panel(Fill.Inset(10, 22, 10, 8), Skin.Sheet);
            paper.Held(By.Pin);
            return new()
            {
                avatar = paper.Image(Spot(0, 1, 64, 64).Inset(20, 16, 0, 0)),
                authorName = paper.Text(
                    Top(44).Inset(100, 24, 90, 0),
                    Skin.Text.OnPaper.Sized(26).ToLeft.In(Skin.Blue.Deep)
                ),
                messageText = paper.Text(
                    Fill.Inset(30, 86, 30, 40),
                    Skin.Text.OnPaper.Sized(36).ToLeft with
                    {
                        Wrap = true,
                    }
                ),
                deleteButton = paper.RoundButton(Spot(1, 1, 56, 56).Inset(0, 16, 16, 0), "close").Once(),
                champion = paper.Icon(Spot(0, 1, 32, 32).Inset(14, 6, 0, 0), "crown").Node,
                time = paper.Node.Add(
                    new PostTime
                    {
                        Text = paper.Text(
                            Spot(1, 0, 120, 32).Inset(0, 0, 22, 12),
                            Skin.Text.OnPaper.Sized(22).ToRight with
                            {
                                Colour = Skin.Text.OnPaper.Colour with { A = .6f },
                            }
                        ),
                    }
                ),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(deleteButton.OnClick, () => Deleted?.Invoke(Model));
    }

    protected override void OnModelChanged(ClanBoardMessageModel? oldModel, ClanBoardMessageModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        avatar.Setup(newModel.Author.Avatar);
        authorName.Text = Label.Escape(newModel.Author.Name);
        messageText.Text = Label.Escape(newModel.Message);
        time.Setup(newModel.MessageTime);
        champion.Active = newModel.IsChampion;
    }
}

/// <summary>Who waits to be let in.</summary>
public sealed class ClanApplicationPanelController : BaseController<ClanApplicationPanel, ClanModel, TarnhookContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        View.noNewApplications.Active = Model.Applications.Count == 0;
        View.applications.Setup(
            new TkUniformListAdapter<
                ClanApplicationController,
                ClanApplicationElement,
                ClanApplicationModel,
                TarnhookContext
            >(this, ClanApplicationElement.Row, Model.Applications)
        );
    }
}

/// <inheritdoc cref="ClanApplicationPanelController"/>
public sealed class ClanApplicationPanel : BaseView<ClanModel>
{
    public required ViewContainer applications;
    public required Node noNewApplications;

    public static readonly Template<ClanApplicationPanel> Page = new(
        "clans/applications",
        ui =>
        {
            ui.Place(Centre(1848, 722));
            return new()
            {
                applications = ui.List(Fill, Flow.Down(10)),
                noNewApplications = ui.Nothing("clan.applications.none").Node,
            };
        }
    );
}

/// <summary>Somebody who waits.</summary>
public sealed class ClanApplicationController
    : BaseController<ClanApplicationElement, ClanApplicationModel, TarnhookContext>
{
    readonly PlayerProfileController player = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(player, View.player, Model.Player);
        View.time.Setup(Model.ExpireTime);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.acceptButton.OnClick, () => Consider(true));
        Dispatcher.RegisterEvent(View.rejectButton.OnClick, () => Consider(false));
        Dispatcher.RegisterEvent(View.button.OnClick, () => Context.Game.PlayerManager.OpenPlayerCard(Model.Player));
    }

    void Consider(bool isAccepted) =>
        MainThread.Forget(Context.Game.ClanManager.ConsiderApplication(Model.Id, isAccepted));
}

/// <inheritdoc cref="ClanApplicationController"/>
public sealed class ClanApplicationElement : BaseView<ClanApplicationModel>
{
    public required TkButton button;
    public required PlayerProfileView player;
    public required TkButton acceptButton;
    public required TkButton rejectButton;

    /// <summary>Since when he waits.</summary>
    public required PostTime time;

    public static readonly Template<ClanApplicationElement> Row = new(
        "clans/application",
        ui =>
        {
            ui.Place(Centre(1400, 110));
            ui.Panel(Fill, Skin.Well);
            return new()
            {
                button = ui.Button(Fill, Colour.White with { A = 0 }),
                player = ui.Put(PlayerProfileView.Row, Fill.Inset(24, 8, 760, 8)),
                time = ui.Add(
                    new PostTime { Text = ui.Text(Right(190).High(40).Along(-510), Skin.Text.Label.ToRight) }
                ),
                acceptButton = ui.Button(Right(260).High(80).Along(-220), Skin.Green, "clan.accept").Once(),
                rejectButton = ui.Button(Right(180).High(80).Along(-20), Skin.Blue, "clan.reject").Once(),
            };
        }
    );
}
