using Tarnhook.Content;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Inbox;

/// <summary>The player's letters, fetched anew each time he looks. One of them lies open.</summary>
public sealed class InboxMessagesModel : UpdatableModel
{
    /// <summary>None until the first answer.</summary>
    public IReadOnlyList<InboxMessageModel>? Letters { get; set; }
    public UpdatableModel<InboxMessageModel?> Open { get; } = new(null);
}

/// <inheritdoc cref="InboxMessagesModel"/>
public sealed class InboxMessagesView : BaseUpdatableView<InboxMessagesModel>
{
    public required InboxMessageView openLetter;
    public required ViewContainer messagesContainer;

    /// <summary>The open letter slides off, and the next one comes onto its place.</summary>
    public required Sequence nextLetter;

    [States("on", "off")]
    public required TarnhookStateSwitch noMessagesStateSwitch;

    public static readonly Template<InboxMessagesView> Page = new(
        "inbox/page",
        ui =>
        {
            ui.Place(Centre(1848, 836));
            var place = ui.Child(Left(920), "Open");
            var letter = place.Put(InboxMessageView.Letter, Fill.Inset(20, 20, 24, 20));
            var home = letter.Node.AnchoredPosition;
            var list = ui.List(Right(850), Flow.Down(4, new(0, 10, 0, 10)));
            // Nothing but the table, and where somebody's cup has stood.
            var none = ui.Child(Fill, "Nothing");
            var ring = none.Box(Centre(210, 210).Along(330).Up(-190), Colour.White with { A = 0 });
            (ring.Radius, ring.Border, ring.BorderColour) = (999, 14, Colour.Hex("#1E0F0866"));
            none.Nothing("inbox.none");
            return new()
            {
                openLetter = letter,
                messagesContainer = list,
                nextLetter = place.Sequence(
                    Step.Anchored(
                        letter,
                        home + new System.Numerics.Vector2(letter.Node.IsMirrored ? 1100 : -1100, 0),
                        0
                    ),
                    Step.Anchored(letter, home, .28f, Curve.OutBack)
                ),
                noMessagesStateSwitch = ui.Switch("on", "off").Show(none, "on"),
            };
        }
    );

    // Until the first answer there is neither a letter nor the word that there is none.
    public override void OnModelUpdated() => noMessagesStateSwitch.Show(Model.Letters is { Count: 0 });
}

/// <inheritdoc cref="InboxMessagesModel"/>
public sealed class InboxMessagesController
    : BaseViewModelController<InboxMessagesView, PlayerProfileModel, InboxMessagesModel, ProfileContext>
{
    readonly InboxMessageController openLetter = new();
    bool isOpenLetterSetup;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(ViewModel.Open, ShowOpen);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Context.Game.InboxManager.Changed, () => MainThread.Forget(RefreshMessages()));
        Dispatcher.RegisterEvent(Context.Game.FriendsManager.PostCame, () => MainThread.Forget(RefreshMessages()));
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        MainThread.Forget(RefreshMessages());
        // What friends write may come only to who asks.
        MainThread.Forget(Context.Game.FriendsManager.GetFriendsMessagesAsync());
    }

    public async Task RefreshMessages()
    {
        var inbox = Context.Game.InboxManager;
        var messages = await inbox.GetInboxMessages();
        if (Status != Status.Active)
            return;
        // What has been read counts no more; a gift does until it is taken.
        Context.Game.PlayerManager.UnreadInboxMessagesNotification.Value = messages.Count(letter =>
            letter.RewardFor(Model.Level) is not null
        );
        Context.Game.FriendsManager.MarkLettersRead();
        List<InboxMessageModel> letters =
        [
            .. messages
                .Concat(Context.Game.FriendsManager.Letters)
                .Concat(inbox.Questions)
                .OrderByDescending(letter => letter.IsNewInfoPopup)
                .ThenByDescending(letter => letter.RewardFor(Model.Level) is not null)
                .ThenByDescending(letter => letter.PostTime),
        ];
        var before = inbox.TakeWantedLetter() ?? ViewModel.Open.Value;
        ViewModel.Letters = letters;
        ViewModel.NotifyChanged();
        View.messagesContainer.Setup(
            new TkUniformListAdapter<InboxMessageController, InboxMessageView, InboxMessageModel, ProfileContext>(
                this,
                InboxMessageView.Row,
                letters
            ).WithControllerGenerator(() => new() { Open = ViewModel.Open })
        );
        ViewModel.Open.Value = letters.Find(letter => letter.IsSameAs(before)) ?? letters.FirstOrDefault();
        if (before is not null && !letters.Exists(letter => letter.IsSameAs(before)))
            View.nextLetter.Play();
    }

    void ShowOpen(InboxMessageModel? letter)
    {
        View.openLetter.Node.Active = letter is not null;
        if (letter is null)
            return;
        if (isOpenLetterSetup)
            openLetter.Setup(letter);
        else
            SetupChild(openLetter, View.openLetter, letter);
        isOpenLetterSetup = true;
    }
}

/// <inheritdoc cref="InboxMessageView"/>
public sealed class InboxMessageController : BaseController<InboxMessageView, InboxMessageModel, ProfileContext>
{
    readonly ActivityPlayerAvatarController avatarController = new();

    /// <summary>Which of all lies open; none for the one that does.</summary>
    public UpdatableModel<InboxMessageModel?>? Open { get; init; }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(avatarController, View.avatarView, Model.Sender);
        ShowContent();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        if (Open is not null)
            ModelObserver.Observe(Open, letter => View.ShowOpen(Model.IsSameAs(letter)));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.claimButton.OnClick, ClaimInboxReward);
        Dispatcher.RegisterEvent(View.linkButton.OnClick, OnInfo);
        Dispatcher.RegisterEvent(View.openButton.OnClick, () => Open?.Value = Model);
    }

    void ShowContent()
    {
        var pack = Model.RewardFor(Context.Game.PlayerManager.Player.Profile.Level);
        View.contentStateSwitch.ChangeState(
            pack is not null ? "reward"
            : Model.Opens is not null || Model.InfoPopupId.Length > 0 || Model.Link.Length > 0 ? "link"
            : "none"
        );
        View.Show(InboxMessageModel.ThingsIn(pack));
    }

    void OnInfo()
    {
        if (Model.Opens is { } open)
            open(Context.Game);
        else if (Model.InfoPopupId.Length > 0)
            Context.Game.InfoPopupManager.OpenInfoPopup(Model.InfoPopupId);
        else
            Helper.OpenURL(Address(Model));
    }

    /// <summary>With the player's number behind it, when the page wants to know who comes.</summary>
    internal static string Address(InboxMessageModel letter) =>
        letter.AttachPlayerId
            ? Address(letter.Link, letter.PlayerIdPrefix, letter.PlayerId, letter.PlayerIdSuffix)
            : Address(letter.Link);

    internal static string Address(params ReadOnlySpan<string> parts)
    {
        var address = "";
        foreach (var part in parts)
            address += Localization.Phrasel.GetHashedPhrasel(part);
        return address.TrimStart('#');
    }

    async Task ClaimInboxReward()
    {
        View.claimButton.Interactable = false;
        try
        {
            var place = View.PlaceOfReward;
            var reward = await Context.Game.InboxManager.GetInboxReward(Model.MessageId);
            await Context.Game.ClaimableRewardManager.ClaimSeen(reward, place);
        }
        finally
        {
            if (Status != Status.Destroyed)
                View.claimButton.Interactable = true;
        }
        Context.Game.InboxManager.Changed.Invoke();
    }
}
