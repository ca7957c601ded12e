using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Inbox;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook
{
    public partial class Game
    {
        public MainscreenMessagesManager MainscreenMessagesManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Inbox
{
    /// <summary>Asks once whether the server has something to say on the main screen, and listens from then on.</summary>
    public sealed class MainscreenMessagesManager : AbstractRequestGameManager
    {
        public OrderedDelegate<MainscreenPopupMessage> MainscreenPopupArrived { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            MainscreenPopupArrived.Add(Game.MessagesManager.AddMessage);
            Register<GetMainscreenMessageReply>(OnMessage);
            Game.PlayerManager.initialized.Add(() =>
                MainThread.Forget(AskUntilAnswered<GetMainscreenMessageReply>(new GetMainscreenMessageRequest()))
            );
        }

        void OnMessage(GetMainscreenMessageReply reply)
        {
            if (reply.message is { Length: > 0 } bytes)
                MainscreenPopupArrived.Invoke(
                    new(
                        new(ProtoUtils.DecodeMessage<MainscreenMessageProto>(bytes))
                        {
                            PlayerId = Game.PlayerManager.PlayerNumber.ToString(),
                        }
                    )
                );
        }
    }

    /// <summary>A letter that comes to the main screen by itself: to read, with a link, or with a gift. Its texts are keys behind a "#".</summary>
    public sealed class MainscreenPopupModel(MainscreenMessageProto proto) : IModel
    {
        const string DEFAULT_TITLE = "#MainscreenMessageDefaultTitle";
        const string DEFAULT_DESCRIPTION = "#MainscreenMessageDefaultDescription";
        const string DEFAULT_BUTTON_TRANSLATION = "#ok";
        const string DEFAULT_PLAYER_ID_PREFIX = "?guid=";

        public string Id => proto.id;
        public string Title { get; } = OrDefault(proto.title, DEFAULT_TITLE);
        public string Description { get; } = OrDefault(proto.description, DEFAULT_DESCRIPTION);
        public Dictionary<string, string> DescriptionParams { get; } = InboxMessageModel.Named(proto.descriptionParams);
        public string Link => proto.link;
        public string PackId => proto.packId;
        public bool HasPack => PackId.Length > 0;
        public string ButtonTranslation { get; } = OrDefault(proto.buttonTranslation, DEFAULT_BUTTON_TRANSLATION);

        /// <summary>The link ends with the player's id, between these two.</summary>
        public bool AttachPlayerId => proto.attachPlayerId;
        public string PlayerIdPrefix { get; } =
            proto.playerIdPrefixSpecified ? proto.playerIdPrefix : DEFAULT_PLAYER_ID_PREFIX;
        public string PlayerIdSuffix => proto.playerIdSuffix;
        public string PlayerId { get; set; } = "";
        public AssetBundleEntryModel? Banner { get; set; } =
            AssetBundleEntryModel.Create(proto.banner) is { IsValid: true } banner ? banner : null;
        public string? NewInfoPopupId { get; } = proto.isNewInfoPopup ? proto.newInfoPopupId : null;

        static string OrDefault(string text, string otherwise) => text.Length > 0 ? text : otherwise;
    }

    /// <inheritdoc cref="MainscreenPopupModel"/>
    public sealed class MainscreenPopupMessage(MainscreenPopupModel model)
        : AsynchronousPopupMessage<MainscreenMessagePopupState, MainscreenPopupModel>(model)
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.MAINSCREEN_POPUP;
        public override bool RemoveAllPreviousMessages => true;

        public override void ShowMessage(Game game)
        {
            if (StateModel.NewInfoPopupId is { } id)
                game.InfoPopupManager.OpenInfoPopup(id, ChangeStateFlag.Replace);
            else
                base.ShowMessage(game);
        }
    }

    /// <inheritdoc cref="MainscreenPopupModel"/>
    public sealed class MainscreenMessagePopupState
        : BaseWindowState<
            MainscreenMessagePopupState,
            MainscreenMessagePopupController,
            MainscreenMessagePopup,
            MainscreenPopupModel,
            TarnhookContext
        >,
            IPopup;

    /// <inheritdoc cref="MainscreenPopupModel"/>
    public sealed class MainscreenMessagePopupController
        : BaseMainController<MainscreenMessagePopup, MainscreenPopupModel, TarnhookContext>
    {
        protected override void CreateDispatcher()
        {
            base.CreateDispatcher();
            Dispatcher.RegisterEvent(View.okayButton.OnClick, OnOkay);
        }

        void OnOkay()
        {
            View.okayButton.Interactable = false;
            if (Model.Link.Length > 0)
                Helper.OpenURL(
                    Model.AttachPlayerId
                        ? InboxMessageController.Address(
                            Model.Link,
                            Model.PlayerIdPrefix,
                            Model.PlayerId,
                            Model.PlayerIdSuffix
                        )
                        : InboxMessageController.Address(Model.Link)
                );
            if (Model.HasPack)
                MainThread.Forget(ClaimMainscreenReward());
            else
                Context.GoBackToPreviousState();
        }

        async Task ClaimMainscreenReward()
        {
            try
            {
                var reward = await Context.Game.InboxManager.GetInboxReward(Model.Id);
                await Context.Game.ClaimableRewardManager.ClaimRewardAsync(reward, autoClaim: false);
            }
            finally
            {
                Context.GoBackToPreviousState();
            }
        }
    }

    /// <inheritdoc cref="MainscreenPopupModel"/>
    public sealed class MainscreenMessagePopup : TkMainView<MainscreenPopupModel>
    {
        /// <summary>More of them come as a surprise.</summary>
        const int MostGifts = 2;

        public required Label header;
        public required Label description;
        public required TkButton okayButton;
        public required Label okayButtonText;
        public required LoadableImage banner;
        public required ViewContainer messageRewards;

        [Window(typeof(MainscreenMessagePopupState), Size = WindowSize.POPUP)]
        public static readonly Template<MainscreenMessagePopup> Window = new(
            "inbox/popup",
            ui =>
            {
                var popup = ui.PopupWindow(Centre(1080, 700), "messages_tab", face: Ground.Wood);
                var sheet = popup.Panel(Fill.Inset(56, 136, 56, 96), Skin.Sheet);
                sheet.Held(By.Pin, -1);
                var ink = Skin.Text.OnPaper;
                var okay = popup.FootButton(Skin.Gold);
                var gifts = sheet.Child(Right(180).High(410).Along(-36), "Gifts");
                gifts.Add(new VerticalGroup { Align = new(.5f, .5f) });
                return new()
                {
                    closeButton = popup.Close,
                    banner = sheet.Image(Spot(0, .5f, 220, 220).Inset(36, 0, 0, 0)),
                    header = sheet.Text(
                        Top(56).Inset(286, 50, 40, 0),
                        Skin.Text.Value.Sized(42).ToLeft.In(Skin.OnPaper)
                    ),
                    description = sheet.Text(Fill.Inset(286, 116, 240, 60), ink.Sized(33) with { Align = new(0, 1) }),
                    messageRewards = gifts.Add(new LayoutGroupViewContainer()),
                    okayButton = okay,
                    okayButtonText = okay.Text(Fill.Inset(14, 0, 14, 6), Skin.Text.Button.Edged(Skin.Gold.Deep)),
                };
            }
        )
        {
            Open = Examples.Window<MainscreenMessagePopupState, MainscreenPopupModel>(_ =>
                new(
                    new()
                    {
                        id = "welcome",
                        title = "#letter.welcome",
                        description = "#letter.welcome.text",
                        packId = "letter.welcome",
                        banner = new() { bundleName = "players", assetName = "old-tom" },
                    }
                )
            ),
        };

        protected override void OnModelChanged(MainscreenPopupModel? oldModel, MainscreenPopupModel newModel)
        {
            base.OnModelChanged(oldModel, newModel);
            header.Text = Phrasel.GetHashedPhrasel(newModel.Title);
            description.Text = Phrasel.GetParameterizedHashedPhrasel(newModel.Description, newModel.DescriptionParams);
            okayButtonText.Text = Phrasel.GetHashedPhrasel(newModel.ButtonTranslation);
            banner.Setup(newModel.Banner?.ToDefaultEntry());
            var gifts = InboxMessageModel.ThingsIn(newModel.PackId).Take(MostGifts);
            messageRewards.Setup(new TkUniformListAdapter<Rewards.IPackElementModel>(RewardElements.Bare, gifts));
        }
    }
}
