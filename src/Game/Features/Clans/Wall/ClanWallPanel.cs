using Tarnhook.Features.Vanity;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>The wall: what is said and asked for, a line to write, and beside it how the clan is doing.</summary>
public sealed class ClanWallPanelController : BaseController<ClanWallPanel, ClanModel, TarnhookContext>
{
    ClanManager Clans => Context.Game.ClanManager;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.SendChat, text => MainThread.Forget(Clans.SendChatMessage(text)));
        Dispatcher.RegisterEvent(View.emoteButton.OnClick, () => MainThread.Forget(SendEmote()));
        Dispatcher.RegisterEvent(View.Donate, wish => MainThread.Forget(Clans.Donate(wish)));
        Dispatcher.RegisterEvent(View.requestDonationButton.OnClick, () => MainThread.Forget(Ask()));
        Dispatcher.RegisterEvent(View.PreviousChunkNeeded, Clans.GetNextClanWallChunk);
        Dispatcher.RegisterEvent(View.Like, post => MainThread.Forget(Clans.LikeWallMessage(post)));
        Dispatcher.RegisterEvent(View.editButton.OnClick, Clans.OpenEdit);
        Dispatcher.RegisterEvent(Context.Game.ClanEventManager.EventListChanged, ShowMatch);
        Dispatcher.RegisterEvent(View.clanEvent.Clicked, _ => MainThread.Forget(Context.Game.ClanEventManager.Open()));
        Dispatcher.RegisterEvent(
            View.leaveButton.OnClick,
            () => Context.Game.PopupsManager.OpenLeaveClanPopup(Model.Name, () => MainThread.Forget(Clans.LeaveClan()))
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Clans.WallModel, () => View.ShowWall(Clans.WallModel));
        ShowMatch();
    }

    void ShowMatch()
    {
        var match = Context.Game.ClanEventManager.MainEventModel;
        View.clanEvent.Node.Active = match is not null;
        if (match is not null)
            View.clanEvent.Setup(match);
    }

    async Task SendEmote()
    {
        var looks = Context.Game.VanityItemManager;
        if (await looks.OpenEmotesPopup(looks.OwnedGraphicalEmotes) is { } emote)
            await Clans.SendChatEmote(emote.Id);
    }

    async Task Ask()
    {
        var lures = Context
            .Game.PlayerManager.Player.Backpack.Lures.Where(lure => lure is { Amount: > 0, IsActive: true })
            .OrderByDescending(lure => lure.Rarity)
            .ToList();
        var lure = await Context
            .ChangeState<SelectCardToRequestWindowState, SelectCardModel>(new(lures), ChangeStateFlag.Add)
            .WaitForResult<LureModel>();
        if (lure is not null)
            await Clans.RequestDonation(lure);
    }
}

/// <inheritdoc cref="ClanWallPanelController"/>
public sealed class ClanWallPanel : BaseUpdatableView<ClanModel>
{
    public required ViewContainer wall;
    public required TextField input;
    public required TkButton sendButton;
    public required TkButton emoteButton;
    public required TkButton requestDonationButton;
    public required TimerTextCanvas requestDonationTimer;
    public required Node requestDonationWait;
    public required ClanAvatarView badge;
    public required Label clanName;
    public required Label members;
    public required Label description;
    public required ClanEventElement clanEvent;
    public required ClanChestElement chest;
    public required TkButton leaveButton;
    public required TkButton editButton;

    ClanWallAdapter? adapter;

    public OrderedDelegate<string> SendChat { get; } = new();
    public OrderedDelegate<ClanCardRequestWallMessage> Donate { get; } = new();
    public OrderedDelegate<ClanLikeMessage> Like { get; } = new();

    /// <summary>The player has come to the oldest post.</summary>
    public OrderedDelegate PreviousChunkNeeded { get; } = new();

    public static readonly Template<ClanWallPanel> Page = new(
        "clans/wall",
        ui =>
        {
            ui.Place(Centre(1848, 830));
            var well = ui.Panel(Fill.Inset(0, 0, 590, 104), Skin.Well);
            var list = well.Chat(Fill.Inset(16, 12, 16, 12), Flow.Down(10));
            var writing = ui.Panel(Bottom(88).Inset(0, 0, 590, 0), Skin.Small);
            var typed = writing.Child(Fill.Inset(34, 0, 300, 0), "Line");
            typed.Add(new HitBox());
            typed.Add(new Label { Style = Skin.Text.Value.Sized(32).ToLeft });
            var side = ui.Panel(Right(566), Skin.Panel);
            var ask = side.Button(Bottom(92).Inset(36, 0, 36, 0).Up(118), Skin.Green, "clan.ask", "lure");
            var wait = side.Child(Bottom(60).Inset(36, 0, 36, 0).Up(132), "Wait");
            wait.Phrase(Left(290), Skin.Text.Small.ToLeft, "clan.askAgain");
            return new()
            {
                wall = list,
                input = typed.Add(new TextField()),
                emoteButton = writing.RoundButton(Right(68).High(68).Along(-210), "heart"),
                sendButton = writing.Button(Right(180).High(68).Along(-14), Skin.Blue, "clan.send"),
                badge = side.Put(ClanAvatarView.Element, Spot(0, 1, 124, 124).Inset(30, 24, 0, 0)),
                clanName = side.Text(Top(60).Inset(172, 32, 20, 0), Skin.Text.Heading.Sized(40).ToLeft),
                members = side.Text(Top(40).Inset(172, 92, 20, 0), Skin.Text.Label.ToLeft),
                description = side.Text(
                    Top(76).Inset(32, 156, 32, 0),
                    Skin.Text.Body.Sized(26).ToLeft with
                    {
                        Wrap = true,
                    }
                ),
                clanEvent = side.Put(ClanEventElement.Tile, Top(132).Inset(26, 240, 26, 0)),
                chest = side.Put(ClanChestElement.Small, Top(230).Inset(26, 380, 26, 0)),
                requestDonationButton = ask,
                requestDonationWait = wait,
                requestDonationTimer = wait.Put(Countdowns.Text, Right(200).High(40)),
                editButton = side.RoundButton(Spot(1, 1, 64, 64).Inset(0, 20, 20, 0), "edit"),
                leaveButton = side.Button(Bottom(70).Inset(130, 0, 130, 0).Up(26), Skin.Grey, "clan.leave"),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(sendButton.OnClick, Send);
        input.Submitted += Submit;
        if (wall.Above<ScrollArea>() is { } scroll)
            scroll.Moved += OnMoved;
    }

    protected override void UnregisterEvents()
    {
        base.UnregisterEvents();
        input.Submitted -= Submit;
        if (wall.Above<ScrollArea>() is { } scroll)
            scroll.Moved -= OnMoved;
    }

    void OnMoved(System.Numerics.Vector2 at)
    {
        if (at.Y <= 0.01f)
            PreviousChunkNeeded.Invoke();
    }

    void Submit(string text) => Send();

    /// <summary>What cannot be sent yet stays where it is.</summary>
    void Send()
    {
        var text = input.Text.Trim();
        if (text.Length == 0 || !sendButton.Interactable)
            return;
        SendChat.Invoke(text);
        input.Text = "";
        input.Select();
    }

    public void ShowWall(ClanWallModel model)
    {
        sendButton.Interactable = emoteButton.Interactable = model.CanChatBeSend;
        List<ClanWallMessage> shown = [.. model.Messages.Where(message => message.IsVisible)];
        if (adapter is null)
        {
            adapter = new(shown);
            adapter.WithAction(element =>
            {
                if (element is ClanCardRequestElement wish)
                    wish.DonateClicked = Donate.Invoke;
                else if (element is ClanLikeElement post)
                    post.LikeClicked = Like.Invoke;
            });
            wall.Setup(adapter);
        }
        else if (!adapter.Models.SequenceEqual(shown))
            adapter.Reorder(shown);
    }

    public override void OnModelUpdated()
    {
        input.Limit = Content.LiveContent.ClanSettings.MaxChatMessageLength;
        input.Placeholder = Phrasel.GetPhrasel("clan.write");
        badge.Setup(Model.CreateBadge());
        clanName.Text = Label.Escape(Model.Name);
        members.Text = Phrasel.GetPhrasel("clan.members", Model.MembersCount, Model.MembersLimit);
        description.Text = Label.Escape(Model.Description);
        editButton.Node.Active = Model.Me is { } me && ClanModelHelper.CanEditClan(me.Role);
        chest.Node.Active = Model.Chest.IsEnabled;
        if (Model.Chest.IsEnabled)
            chest.Setup(Model.Chest);
        requestDonationButton.Node.Active = Model.CanRequestDonation;
        requestDonationWait.Active = !Model.CanRequestDonation;
        if (Model.NextDonation is { } next)
            requestDonationTimer.Setup(next);
    }
}

/// <param name="Lures">Those that can still be made better, the rarest first.</param>
public sealed record SelectCardModel(IReadOnlyList<LureModel> Lures) : IModel;

/// <summary>For which lure the clan shall give cards: that is the window's result.</summary>
public sealed class SelectCardToRequestWindowState
    : BaseWindowState<
        SelectCardToRequestWindowState,
        SelectCardToRequestController,
        SelectCardToRequestWindow,
        SelectCardModel,
        TarnhookContext
    >;

/// <inheritdoc cref="SelectCardToRequestWindowState"/>
public sealed class SelectCardToRequestController
    : BaseMainController<SelectCardToRequestWindow, SelectCardModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.LureSelected, Choose);
    }

    void Choose(LureModel lure)
    {
        Result = lure;
        Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="SelectCardToRequestWindowState"/>
public sealed class SelectCardToRequestWindow : TkMainView<SelectCardModel>
{
    public required ViewContainer lures;

    public OrderedDelegate<LureModel> LureSelected { get; } = new();

    protected override void OnModelChanged(SelectCardModel? oldModel, SelectCardModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        lures.Setup(
            new TkUniformListAdapter<LureModel>(LureChoiceElement.Element, newModel.Lures).WithAction(element =>
                ((LureChoiceElement)element).Clicked = LureSelected.Invoke
            )
        );
    }

    [Window(typeof(SelectCardToRequestWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<SelectCardToRequestWindow> Window = new(
        "clans/choose-lure",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1300, 900), "clan.which");
            popup.Phrase(Top(50).Inset(60, 74, 60, 0), Skin.Text.Label, "clan.which.text");
            return new()
            {
                closeButton = popup.Close,
                lures = popup.List(Fill.Inset(48, 136, 30, 30), Flow.Grid(240, 214)),
            };
        }
    )
    {
        Open = Examples.Window<SelectCardToRequestWindowState, SelectCardModel>(game =>
            new([.. game.PlayerManager.Player.Backpack.Lures.Where(lure => lure.Amount > 0)])
        ),
    };
}

/// <summary>A lure that can be pressed, with the cards that the player has.</summary>
public sealed class LureChoiceElement : BaseElement<LureModel>
{
    public required TkButton button;
    public required LureCardThumbnailElement lure;
    public required Label nameText;
    public required Label amount;

    public Action<LureModel>? Clicked { get; set; }

    public static readonly Template<LureChoiceElement> Element = new(
        "clans/lure",
        ui =>
        {
            ui.Place(Centre(240, 214));
            var tile = ui.Tile(Fill.Inset(6, 6, 6, 6), Skin.Tile);
            return new()
            {
                button = tile,
                lure = tile.Put(LureCardThumbnailElement.Element, Top(96).Wide(96).Up(-14)),
                nameText = tile.Text(Bottom(40).Inset(10, 0, 10, 0).Up(44), Skin.Text.Small),
                amount = tile.Text(Bottom(34).Inset(10, 0, 10, 0).Up(12), Skin.Text.Value.Sized(26)),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked?.Invoke(Model));
    }

    protected override void OnModelChanged(LureModel? oldModel, LureModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        lure.Setup(newModel.Content);
        nameText.Text = newModel.NameText;
        amount.Text = $"×{newModel.Amount}";
    }
}
