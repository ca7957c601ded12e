using Tarnhook.Features.Inbox;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Profile;

/// <summary>Who would like to be the player's friend.</summary>
public sealed class FriendAsksModel : SimpleAmountNotification
{
    public IReadOnlyList<InboxMessageModel> Letters { get; private set; } = [];

    internal void Update(IEnumerable<InboxMessageModel> letters)
    {
        Letters = [.. letters];
        Value = Letters.Count;
        NotifyChanged();
    }
}

/// <inheritdoc cref="FriendAsksModel"/>
public sealed class FriendAsksView : BaseView<FriendAsksModel>
{
    public required ViewContainer asksContainer;

    public static readonly Template<FriendAsksView> Page = new(
        "friends/asks",
        ui =>
        {
            ui.Place(Centre(1848, 836));
            return new() { asksContainer = ui.List(Fill, Flow.Down(12)) };
        }
    );
}

/// <inheritdoc cref="FriendAsksModel"/>
public sealed class FriendAsksController : BaseController<FriendAsksView, FriendAsksModel, ProfileContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show() =>
        View.asksContainer.Setup(
            new TkUniformListAdapter<FriendAskController, FriendAskView, InboxMessageModel, ProfileContext>(
                this,
                FriendAskView.Row,
                Model.Letters
            )
        );
}

/// <summary>One who asks.</summary>
public sealed class FriendAskView : BaseView<InboxMessageModel>
{
    public required ActivityPlayerAvatarView avatarView;
    public required Label messageText;
    public required TkButton acceptButton;

    public static readonly Template<FriendAskView> Row = new(
        "friends/ask",
        ui =>
        {
            ui.Place(Centre(1836, 190));
            var plate = ui.Panel(Fill.Inset(10, 8, 10, 8), Skin.Sheet);
            return new()
            {
                avatarView = plate.Put(ActivityPlayerAvatarView.Element, Left(124).High(124).Along(26)),
                messageText = plate.Text(Fill.Inset(176, 20, 340, 20), Skin.Text.OnPaper.Sized(31).ToLeft),
                acceptButton = plate
                    .Button(Right(270).High(84).Along(-34), Skin.Green, "friends.accept")
                    .AsMain()
                    .Once(),
            };
        }
    );

    protected override void OnModelChanged(InboxMessageModel? oldModel, InboxMessageModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var asks = Phrasel.GetPhrasel("friends.asks", Label.Escape(newModel.Sender.Name));
        messageText.Text = newModel.HasWords ? $"{Label.Escape(newModel.Text)}\n{asks}" : asks;
    }
}

/// <inheritdoc cref="FriendAskView"/>
public sealed class FriendAskController : BaseController<FriendAskView, InboxMessageModel, ProfileContext>
{
    readonly ActivityPlayerAvatarController avatarController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(avatarController, View.avatarView, Model.Sender);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.acceptButton.OnClick, () => Context.Game.FriendsManager.Accept(Model.Sender.Id));
    }
}
