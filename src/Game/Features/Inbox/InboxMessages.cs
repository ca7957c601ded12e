using Tarnhook.Content;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Inbox;

/// <summary>The player's letters, fetched anew each time he looks.</summary>
public sealed class InboxMessagesModel : UpdatableModel
{
    public Adapter? MessagesAdapter { get; set; }
}

/// <inheritdoc cref="InboxMessagesModel"/>
public sealed class InboxMessagesView : BaseUpdatableView<InboxMessagesModel>
{
    public required ViewContainer messagesContainer;

    [States("on", "off")]
    public required TarnhookStateSwitch noMessagesStateSwitch;

    public static readonly Template<InboxMessagesView> Page = new(
        "inbox/page",
        ui =>
        {
            ui.Place(Centre(1848, 836));
            var list = ui.List(Fill, Flow.Down(12));
            var none = ui.Nothing("inbox.none");
            return new() { messagesContainer = list, noMessagesStateSwitch = ui.Switch("on", "off").Show(none, "on") };
        }
    );

    public override void OnModelUpdated()
    {
        // Until the first answer there is neither a letter nor the word that there is none.
        noMessagesStateSwitch.Show(Model.MessagesAdapter is { Count: 0 });
        messagesContainer.Setup(Model.MessagesAdapter);
    }
}

/// <inheritdoc cref="InboxMessagesModel"/>
public sealed class InboxMessagesController
    : BaseViewModelController<InboxMessagesView, PlayerProfileModel, InboxMessagesModel, ProfileContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Context.Game.InboxManager.Changed, () => MainThread.Forget(RefreshMessages()));
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        MainThread.Forget(RefreshMessages());
    }

    public async Task RefreshMessages()
    {
        var messages = await Context.Game.InboxManager.GetInboxMessages();
        var fromFriends = await Context.Game.FriendsManager.GetFriendsMessagesAsync();
        if (Status != Status.Active)
            return;
        // What has been read counts no more; a gift does until it is taken.
        Context.Game.PlayerManager.UnreadInboxMessagesNotification.Value = messages.Count(letter =>
            letter.RewardFor(Model.Level) is not null
        );
        ViewModel.MessagesAdapter = new TkUniformListAdapter<
            InboxMessageController,
            InboxMessageView,
            InboxMessageModel,
            ProfileContext
        >(this, InboxMessageView.Row, [.. messages.OrderByDescending(letter => letter.IsNewInfoPopup), .. fromFriends]);
        ViewModel.NotifyChanged();
    }
}

/// <summary>One letter: who has sent it, when, and what is in it.</summary>
public sealed class InboxMessageView : BaseView<InboxMessageModel>
{
    const float RewardSize = .7f;

    /// <summary>Beside the text there is room for so many things.</summary>
    const int RewardsLimit = 3;

    public required ActivityPlayerAvatarView avatarView;

    /// <summary>In place of a face, for what the game itself has to tell.</summary>
    public required LoadableImage image;
    public required Node text;
    public required Label titleText;
    public required Label messageText;
    public required Label timeText;
    public required ViewContainer rewardsContainer;

    /// <summary>Until then it can be taken.</summary>
    public required TimerTextCanvas rewardTimerText;
    public required TkButton claimButton;
    public required Label claimButtonText;
    public required TkButton linkButton;
    public required Label linkText;

    [States("reward", "link", "none")]
    public required TarnhookStateSwitch contentStateSwitch;

    public static readonly Template<InboxMessageView> Row = new(
        "inbox/message",
        ui =>
        {
            ui.Place(Centre(1836, 200));
            var plate = ui.Panel(Fill.Inset(4, 4, 4, 4), Skin.Panel with { Nets = false, Shadow = 4 });
            var text = plate.Child(Fill.Inset(176, 16, 470, 16), "Text");
            var rewards = plate.Child(Right(RewardsLimit * 180).High(200).Along(-208), "Rewards");
            rewards.Add(new HorizontalGroup { Align = new(1, .5f) });
            rewards.Scale = new(RewardSize, RewardSize, 1);
            var until = plate.Child(Spot(1, 0, 200, 36).Inset(0, 0, 40, 14), "Until");
            var claim = plate.Button(Right(220).High(84).Along(-30), Skin.Gold);
            var link = plate.Button(Right(220).High(84).Along(-30), Skin.Blue);
            return new()
            {
                avatarView = plate.Put(ActivityPlayerAvatarView.Element, Left(124).High(124).Along(26)),
                titleText = text.Text(Top(46).Inset(0, 0, 180, 0), Skin.Text.Value.Sized(34).ToLeft),
                timeText = text.Text(Spot(1, 1, 170, 40), Skin.Text.Label.ToRight),
                messageText = text.Text(Fill.Inset(0, 50, 0, 0), Skin.Text.Body.Sized(29).ToLeft),
                image = plate.Image(Left(124).High(124).Along(26)),
                text = text,
                rewardsContainer = rewards.Add(new LayoutGroupViewContainer()),
                rewardTimerText = until.Put(Countdowns.Text, Fill),
                claimButton = claim,
                claimButtonText = claim.Text(Fill.Inset(14, 0, 14, 6), Skin.Text.Button.Edged(Skin.Gold.Deep)),
                linkButton = link,
                linkText = link.Text(Fill.Inset(14, 0, 14, 6), Skin.Text.Button.Edged(Skin.Blue.Deep)),
                contentStateSwitch = ui.Switch("reward", "link", "none")
                    .Show(rewards, "reward")
                    .Show(until, "reward")
                    .Show(claim, "reward")
                    .Show(link, "link"),
            };
        }
    );

    protected override void OnModelChanged(InboxMessageModel? oldModel, InboxMessageModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        avatarView.Node.Active = !newModel.HasInfoPopupImage;
        image.Node.Active = newModel.HasInfoPopupImage;
        image.Setup(newModel.InfoPopupImage?.ToDefaultEntry());
        titleText.Text = Hashed(newModel.Title);
        // Friends write themselves; what the game writes may be marked up.
        messageText.Text = newModel.TextParams is { } words
            ? Phrasel.GetParameterizedHashedPhrasel(newModel.Text, words)
            : Label.Escape(newModel.Text);
        rewardTimerText.Node.Active = newModel.TTLSpecified;
        rewardTimerText.Setup(TimeModel.FromSecondsFromNow(newModel.PostTime + newModel.TTL - Now));
        var age = Now - newModel.PostTime;
        timeText.Text = Phrasel.GetPhrasel("inbox.age", Timer.RemainingTimeToStringShorten(Math.Max(60, age)));
        var button = Hashed(newModel.ButtonTranslation);
        claimButtonText.Text = button.Length > 0 ? button : Phrasel.GetPhrasel("achievements.claim");
        linkText.Text = button.Length > 0 ? button : Phrasel.GetPhrasel("inbox.more");
    }

    /// <param name="rewards">The first of them are seen; the others come as a surprise.</param>
    public void Show(IEnumerable<IPackElementModel> rewards)
    {
        List<IPackElementModel> shown = [.. rewards.Take(RewardsLimit)];
        rewardsContainer.Setup(new TkUniformListAdapter<IPackElementModel>(RewardElements.Element, shown));
        text.OffsetMax = text.OffsetMax with { X = -(344 + Math.Max(1, shown.Count) * 180 * RewardSize) };
    }

    static long Now => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    static string Hashed(string text) => text.Length == 0 ? "" : Phrasel.GetHashedPhrasel(text);
}

/// <inheritdoc cref="InboxMessageView"/>
public sealed class InboxMessageController : BaseController<InboxMessageView, InboxMessageModel, ProfileContext>
{
    readonly ActivityPlayerAvatarController avatarController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(avatarController, View.avatarView, Model.Sender);
        ShowContent();
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.claimButton.OnClick, ClaimInboxReward);
        Dispatcher.RegisterEvent(View.linkButton.OnClick, OnInfo);
    }

    void ShowContent()
    {
        var pack = Model.RewardFor(Context.Game.PlayerManager.Player.Profile.Level);
        View.contentStateSwitch.ChangeState(
            pack is not null ? "reward"
            : Model.InfoPopupId.Length > 0 || Model.Link.Length > 0 ? "link"
            : "none"
        );
        if (LiveContent.GetReward(pack) is { } reward)
            View.Show(
                reward.UnsortedPackElementModels.Select(each => ModelHandlers.PackModelHandlerInstance.Convert(each))
            );
    }

    void OnInfo()
    {
        if (Model.InfoPopupId.Length > 0)
            Context.Game.InfoPopupManager.OpenInfoPopup(Model.InfoPopupId, replaceIfAlreadyExist: true);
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
            address += Phrasel.GetHashedPhrasel(part);
        return address.TrimStart('#');
    }

    async Task ClaimInboxReward()
    {
        View.claimButton.Interactable = false;
        try
        {
            var reward = await Context.Game.InboxManager.GetInboxReward(Model.MessageId);
            await Context.Game.ClaimableRewardManager.ClaimRewardAsync(reward, autoClaim: false);
        }
        finally
        {
            if (Status != Status.Destroyed)
                View.claimButton.Interactable = true;
        }
        Context.Game.InboxManager.Changed.Invoke();
    }
}
