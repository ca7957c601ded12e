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
        Dispatcher.RegisterEvent(View.infoButton.OnClick, () => Turn("members"));
        Dispatcher.RegisterEvent(View.chestButton.OnClick, () => Turn("chest"));
        Dispatcher.RegisterEvent(View.packs.button.OnClick, () => Turn(ClanWindowController.Packs));
        Dispatcher.RegisterEvent(
            View.league.openLeagueButton.OnClick,
            () => Context.Game.ClanSeasonManager.OpenLeague()
        );
        Dispatcher.RegisterEvent(Context.Game.ClanEventManager.EventListChanged, ShowMatch);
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
        var season = Context.Game.ClanSeasonManager.ClanSeasonModel;
        ModelObserver.Observe(season, () => View.league.Show(season));
        ShowMatch();
    }

    void ShowMatch()
    {
        var match = Context.Game.ClanEventManager.MainEventModel;
        View.clanEvent.Node.Active = match is not null;
        if (match is not null)
            View.clanEvent.Setup(match);
    }

    async Task Say(string text)
    {
        await Clans.SendChatMessage(text);
        if (Status != Status.Destroyed)
            View.ClearLine(text);
    }

    async Task Give(ClanCardRequestWallMessage wish)
    {
        if (await Clans.Donate(wish) is { } coins && Status != Status.Destroyed)
            View.ShowDonationReward(wish.RequestId, coins);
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
    public required ClanAvatarView badge;
    public required Label clanName;
    public required Label members;
    public required TkButton infoButton;
    public required ClanLeagueTitleView league;
    public required ClanEventElement clanEvent;
    public required ClanChestElement chest;
    public required TkButton chestButton;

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
    public OrderedDelegate<ClanChatWallMessage> Report { get; } = new();
    public OrderedDelegate<ClanWallRewardWallMessage> Claim { get; } = new();
    public OrderedDelegate<RewardData> RewardClicked { get; } = new();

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
            var ruler = well.Text(Top(30), ClanChatBubbleElement.Style);
            ruler.Node.Active = false;
            var side = ui.Panel(Right(566), Skin.Panel);
            var about = side.Tile(Top(124).Inset(26, 22, 26, 0), Skin.Tile);
            about.Icon(Right(34).High(34).Along(-16), "right");
            var ask = side.Button(Bottom(88).Inset(36, 0, 36, 0).Up(30), Skin.Green, "clan.ask", "lure");
            var wait = side.Child(Bottom(60).Inset(36, 0, 36, 0).Up(44), "Wait");
            wait.Phrase(Left(290), Skin.Text.Small.ToLeft, "clan.askAgain");
            var chest = side.Put(ClanChestElement.Small, Top(230).Inset(26, 434, 26, 0));
            return new()
            {
                wall = list,
                guide = ClanWallGuide.Build(well, list),
                ruler = ruler,
                input = typed.Add(new TextField()),
                emoteButton = writing.RoundButton(Right(68).High(68).Along(-210), "heart"),
                sendButton = writing.Button(Right(180).High(68).Along(-14), Skin.Blue, "clan.send"),
                infoButton = about,
                badge = about.Put(ClanAvatarView.Element, Left(104).High(104).Along(14)),
                clanName = about.Text(Top(56).Inset(134, 14, 60, 0), Skin.Text.Heading.Sized(38).ToLeft),
                members = about.Text(Bottom(40).Inset(134, 0, 60, 0).Up(14), Skin.Text.Label.ToLeft),
                league = side.Put(ClanLeagueTitleView.Element, Top(104).Inset(26, 158, 26, 0)),
                clanEvent = side.Put(ClanEventElement.Tile, Top(140).Inset(26, 278, 26, 0)),
                chest = chest,
                packs = side.Put(ClanPackWidgetElement.Small, Top(230).Inset(26, 434, 26, 0)),
                chestButton = chest.Node.Button(Fill, Colour.White with { A = 0 }),
                requestDonationButton = ask,
                requestDonationWait = wait,
                requestDonationTimer = wait.Put(Countdowns.Text, Right(200).High(40)),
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

    /// <summary>What has not been sent stays where it is.</summary>
    void Send()
    {
        var text = input.Text.Trim();
        if (text.Length == 0 || !sendButton.Interactable)
            return;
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
            adapter.Reorder(shown);
        guide.Show(shown);
    }

    void Connect(ISetupableElement<ClanWallMessage> element)
    {
        if (element is ClanCardRequestElement wish)
            wish.DonateClicked = Donate.Invoke;
        else if (element is ClanLikeElement post)
            post.LikeClicked = Like.Invoke;
        else if (element is ClanDuelResultWallElement duel)
            duel.LikeClicked = Like.Invoke;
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
    public void ShowDonationReward(long requestId, int coins) =>
        wall
            .CreatedElements.Select(each => each.Element.Get<ClanCardRequestElement>())
            .FirstOrDefault(each => (each?.Model as ClanCardRequestWallMessage)?.RequestId == requestId)
            ?.ShowDonationReward(coins);

    public override void OnModelUpdated()
    {
        input.Limit = Content.LiveContent.ClanSettings.MaxChatMessageLength;
        input.Placeholder = Phrasel.GetPhrasel("clan.write");
        badge.Setup(Model.CreateBadge());
        clanName.Text = Label.Escape(Model.Name);
        members.Text = Phrasel.GetPhrasel("clan.members", Model.MembersCount, Model.MembersLimit);
        chest.Node.Active = Model.Chest.IsEnabled;
        if (Model.Chest.IsEnabled)
            chest.Setup(Model.Chest);
        requestDonationButton.Node.Active = Model.CanRequestDonation;
        requestDonationWait.Active = !Model.CanRequestDonation;
        if (Model.NextDonation is { } next)
            requestDonationTimer.Setup(next);
    }
}
