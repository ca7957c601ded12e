using Tarnhook.Features.Rewards;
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
        Dispatcher.RegisterEvent(View.SendChat, Say);
        Dispatcher.RegisterEvent(View.emoteButton.OnClick, SendEmote);
        Dispatcher.RegisterEvent(View.Donate, Give);
        Dispatcher.RegisterEvent(View.requestDonationButton.OnClick, Ask);
        Dispatcher.RegisterEvent(View.PreviousChunkNeeded, Clans.GetNextClanWallChunk);
        Dispatcher.RegisterEvent(View.Like, Clans.LikeWallMessage);
        Dispatcher.RegisterEvent(View.Translate, Translate);
        Dispatcher.RegisterEvent(View.Report, post => Clans.ReportChatMessage(post));
        Dispatcher.RegisterEvent(View.Claim, Clans.OnClaimRewardClicked);
        Dispatcher.RegisterEvent(
            View.RewardClicked,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
        Dispatcher.RegisterEvent(View.chestButton.OnClick, () => Turn("chest"));
        Dispatcher.RegisterEvent(View.openChestButton.OnClick, Clans.OpenChest);
        Dispatcher.RegisterEvent(View.packs.button.OnClick, () => Turn(ClanWindowController.Packs));
        LifeTimeDispatcher.RegisterEvent(Context.Game.ClanEventManager.EventListChanged, ShowMatch);
        Dispatcher.RegisterEvent(View.clanEvent.Clicked, _ => Context.Game.ClanEventManager.Open());
    }

    /// <summary>Another page of the same window.</summary>
    void Turn(string page)
    {
        if (View.Above<TabPages>() is { } pages)
            pages.Selected.Value = page;
    }

    void Translate(ClanChatWallMessage post)
    {
        if (post.IsMessageTranslated)
            post.ResetMessage();
        else
            Clans.GetChatMessageTranslation(post);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Clans.WallModel, () => View.ShowWall(Clans.WallModel));
        View.packs.ClaimClicked = pack =>
            MainThread.Forget(Context.Game.ClanPacksManager.OpenClanPack(pack.ContentModel.PackId));
        var packs = Context.Game.ClanPacksManager.ClanPacksPanelModel;
        View.packs.Setup(packs);
        // Hidden, it would not hear of the first one.
        ModelObserver.Observe(packs, () => View.packs.Node.Active = packs.SlotModels.Count > 0);
        ShowMatch();
    }

    void ShowMatch()
    {
        var match = Context.Game.ClanEventManager.EventModelToShowInClanWindow;
        View.clanEvent.Node.Active = match is not null;
        if (match is not null)
            View.clanEvent.Setup(match);
    }

    async Task Say(string text)
    {
        if (await Clans.SendChatMessage(text) && Status != Status.Destroyed)
            View.ClearLine(text);
    }

    async Task Give(ClanCardRequestWallMessage wish)
    {
        if (await Clans.Donate(wish) is { } won && Status != Status.Destroyed)
            View.ShowDonationReward(wish.RequestId, won);
    }

    async Task SendEmote()
    {
        var looks = Context.Game.VanityItemManager;
        if (await looks.OpenEmotesPopup(looks.OwnedGraphicalEmotes) is { } emote)
            await Clans.SendChatEmote(emote.Id);
    }

    async Task Ask()
    {
        var lure = await Context
            .ChangeState<SelectCardToRequestWindowState, SelectCardModel>(
                SelectCardModel.Of(Context.Game),
                ChangeStateFlag.Add
            )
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
    public required ClanEventElement clanEvent;
    public required ClanChestElement chest;
    public required TkButton chestButton;

    /// <summary>Lies on the chest while it can be opened.</summary>
    public required TkButton openChestButton;

    /// <summary>In place of the chest, where the design has them.</summary>
    public required ClanPackWidgetElement packs;
    public required ClanWallGuide guide;

    /// <summary>Measures lines before they are shown.</summary>
    public required Label ruler;

    ClanWallAdapter? adapter;

    public OrderedDelegate<string> SendChat { get; } = new();
    public OrderedDelegate<ClanCardRequestWallMessage> Donate { get; } = new();
    public OrderedDelegate<ClanLikeMessage> Like { get; } = new();
    public OrderedDelegate<ClanChatWallMessage> Translate { get; } = new();
    public OrderedDelegate<ClanWallMessage> Report { get; } = new();
    public OrderedDelegate<ClanWallRewardWallMessage> Claim { get; } = new();
    public OrderedDelegate<RewardData> RewardClicked { get; } = new();

    /// <summary>The player has come to the oldest post.</summary>
    public OrderedDelegate PreviousChunkNeeded { get; } = new();

    const float Side = 600;

    /// <summary>Where something can be written on paper.</summary>
    internal static readonly PanelLook Line = Skin.Paper with
    {
        Top = Colour.White,
        Bottom = Colour.White,
        Radius = 36,
        Shadow = 0,
    };

    public static readonly Template<ClanWallPanel> Page = new(
        "clans/wall",
        ui =>
        {
            ui.Place(Centre(1848, 722));
            var sheet = ui.Panel(Fill.Inset(0, 0, Side + 74, 0), Skin.Sheet);
            var list = sheet.Chat(Fill.Inset(16, 12, 16, 108), Flow.Down(10, new(0, 4, 0, 8)));
            var typed = sheet
                .Panel(Bottom(72).Inset(24, 0, 286, 0).Up(20), Line)
                .Child(Fill.Inset(30, 0, 30, 0), "Line");
            typed.Add(new HitBox());
            typed.Add(new Label { Style = Skin.Text.OnPaper.Sized(32).ToLeft with { Wrap = false } });
            var ruler = sheet.Text(Top(30), ClanChatBubbleElement.Style);
            ruler.Node.Active = false;
            var side = ui.Child(Right(Side), "Side");
            var chest = side.Put(ClanChestElement.Large, Centre(500, 350).Up(-76));
            var ask = side.Button(Bottom(96).Inset(20, 0, 20, 0).Up(8), Skin.Blue, "clan.ask", "lure");
            var wait = side.Panel(Bottom(84).Inset(20, 0, 20, 0).Up(14), Skin.Well).Node;
            wait.Phrase(Left(270).Along(28), Skin.Text.Value.Sized(28).ToLeft, "clan.askAgain");
            return new()
            {
                wall = list,
                guide = ClanWallGuide.Build(list.Node.Parent!.Parent!, list),
                ruler = ruler,
                input = typed.Add(new TextField()),
                emoteButton = sheet.RoundButton(Spot(1, 0, 72, 72).Along(-200).Up(20), "heart"),
                sendButton = sheet.Button(Spot(1, 0, 172, 80).Along(-16).Up(16), Skin.Blue, "clan.send"),
                clanEvent = side.Put(ClanEventElement.OnWood, Top(212).Wide(600)),
                chest = chest,
                packs = side.Put(ClanPackWidgetElement.Small, Centre(514, 230).Up(-60)),
                chestButton = chest.Node.Button(Fill, Colour.White with { A = 0 }),
                openChestButton = chest.Node.Button(Bottom(84).Wide(300).Up(6), Skin.Gold, "clan.chest.open"),
                requestDonationButton = ask,
                requestDonationWait = wait,
                requestDonationTimer = wait.Put(Countdowns.Text, Right(220).High(40)),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(sendButton.OnClick, Send);
        input.Submitted += Submit;
    }

    protected override void UnregisterEvents()
    {
        base.UnregisterEvents();
        input.Submitted -= Submit;
    }

    protected override void Initialize()
    {
        base.Initialize();
        input.Changed += typed => Model.Draft = typed;
    }

    protected override void OnModelChanged(ClanModel? oldModel, ClanModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        input.Text = newModel.Draft;
    }

    /// <summary>Also when all that has come until now fits into the window.</summary>
    protected override void AfterFrames()
    {
        base.AfterFrames();
        if (wall.ElementsCount > 0 && !Scroll.CanScrollUp)
            PreviousChunkNeeded.Invoke();
    }

    ScrollArea Scroll => wall.Above<ScrollArea>()!;

    void Submit(string text) => Send();

    /// <summary>What has not been sent stays where it is.</summary>
    void Send()
    {
        var text = input.Text.Trim();
        if (text.Length > 0 && sendButton.Interactable)
            SendChat.Invoke(text);
        input.Select();
    }

    /// <summary>It has been said, unless somebody has gone on writing.</summary>
    public void ClearLine(string said)
    {
        if (input.Text.Trim() == said)
            input.Text = "";
    }

    public void ShowWall(ClanWallModel model)
    {
        sendButton.Interactable = emoteButton.Interactable = model.CanChatBeSend;
        List<ClanWallMessage> shown = [.. model.Messages.Where(message => message.IsVisible)];
        if (adapter is null)
        {
            adapter = new(shown, ruler);
            adapter.WithAction(Connect);
            wall.Setup(adapter);
        }
        else if (!adapter.Models.SequenceEqual(shown))
        {
            var hasSpoken =
                shown.LastOrDefault() is ClanChatWallMessage { IsPlayerTalking: true } own
                && !adapter.Models.Contains(own);
            adapter.Reorder(shown);
            // Wherever he was reading, he sees his own words.
            if (hasSpoken)
                Scroll.Normalized = default;
        }
        guide.Show(shown);
    }

    void Connect(ISetupableElement<ClanWallMessage> element)
    {
        if (element is ClanCardRequestElement wish)
            wish.DonateClicked = Donate.Invoke;
        else if (element is ClanLikeElement post)
            post.LikeClicked = Like.Invoke;
        else if (element is ClanDuelResultWallElement duel)
            (duel.LikeClicked, duel.ReportClicked) = (Like.Invoke, Report.Invoke);
        else if (element is ClanChatBubbleElement chat)
            (chat.TranslateClicked, chat.ReportClicked) = (Translate.Invoke, Report.Invoke);
        else if (element is ClanWallRewardElement gift)
            (gift.LikeClicked, gift.ClaimClicked, gift.RewardClicked) = (
                Like.Invoke,
                Claim.Invoke,
                RewardClicked.Invoke
            );
    }

    /// <summary>At the request that was helped with, if it can still be seen.</summary>
    public void ShowDonationReward(long requestId, ClaimableRewardModel won) =>
        wall
            .CreatedElements.Select(each => each.Element.Get<ClanCardRequestElement>())
            .FirstOrDefault(each => (each?.Model as ClanCardRequestWallMessage)?.RequestId == requestId)
            ?.ShowDonationReward(won);

    public override void OnModelUpdated()
    {
        input.Limit = Content.LiveContent.ClanSettings.MaxChatMessageLength;
        input.Placeholder = Phrasel.GetPhrasel("clan.write");
        chest.Node.Active = Model.Chest.IsEnabled;
        if (Model.Chest.IsEnabled)
            chest.Setup(Model.Chest);
        openChestButton.Node.Active = Model.Chest.CanBeOpened;
        chest.ShowProgress(!Model.Chest.CanBeOpened);
        requestDonationButton.Node.Active = Model.CanRequestDonation;
        requestDonationWait.Active = !Model.CanRequestDonation;
        if (Model.NextDonation is { } next)
            requestDonationTimer.Setup(next);
    }
}
