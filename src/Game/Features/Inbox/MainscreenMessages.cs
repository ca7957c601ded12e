using Tarnhook.Assets;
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
                MainscreenPopupArrived.Invoke(new(new(ProtoUtils.DecodeMessage<MainscreenMessageProto>(bytes))));
        }
    }

    /// <summary>A letter that comes to the main screen by itself.</summary>
    public sealed class MainscreenPopupModel(MainscreenMessageProto proto) : IModel
    {
        /// <summary>What it says, and what is in it.</summary>
        public InboxMessageModel Letter { get; } = new(Write(proto));
        public AssetBundleEntryModel? Banner { get; } =
            proto.banner is { } banner ? AssetBundleEntryModel.Create(banner) : null;
        public string? NewInfoPopupId { get; } = proto.isNewInfoPopup ? proto.newInfoPopupId : null;
        public bool HasPack => Letter.PackId.Length > 0;

        static InboxMessageProto Write(MainscreenMessageProto proto)
        {
            var letter = new InboxMessageProto
            {
                id = proto.id,
                title = proto.title,
                text = proto.description,
                packId = proto.packId,
                link = proto.link,
                attachPlayerId = proto.attachPlayerId,
                playerIdPrefix = proto.playerIdPrefixSpecified ? proto.playerIdPrefix : null,
                playerIdSuffix = proto.playerIdSuffixSpecified ? proto.playerIdSuffix : null,
                buttonTranslation = proto.buttonTranslation,
            };
            letter.descriptionParams.AddRange(proto.descriptionParams);
            return letter;
        }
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
                game.InfoPopupManager.OpenInfoPopup(id, ChangeStateFlag.Replace, replaceIfAlreadyExist: true);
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
            if (Model.Letter.Link.Length > 0)
                Helper.OpenURL(InboxMessageController.Address(Model.Letter));
            if (Model.HasPack)
                MainThread.Forget(ClaimMainscreenReward());
            else
                Context.GoBackToPreviousState();
        }

        async Task ClaimMainscreenReward()
        {
            try
            {
                var reward = await Context.Game.InboxManager.GetInboxReward(Model.Letter.MessageId);
                Context.Game.PlayerManager.UnreadInboxMessagesNotification.Value--;
                await Context.Game.ClaimableRewardManager.ClaimRewardAsync(reward, autoClaim: false);
            }
            finally
            {
                if (Status != Status.Destroyed)
                    Context.GoBackToPreviousState();
            }
        }
    }

    /// <inheritdoc cref="MainscreenPopupModel"/>
    public sealed class MainscreenMessagePopup : TkMainView<MainscreenPopupModel>
    {
        public required Label header;
        public required Label description;
        public required TkButton okayButton;
        public required Label okayButtonText;
        public required LoadableImage banner;
        public required CompositeRewardElement messageRewards;

        [Window(typeof(MainscreenMessagePopupState), Size = WindowSize.POPUP)]
        public static readonly Template<MainscreenMessagePopup> Window = new(
            "inbox/popup",
            ui =>
            {
                var popup = ui.PopupWindow(Centre(1000, 600), "messages_tab");
                var okay = popup.FootButton(Skin.Gold);
                return new()
                {
                    closeButton = popup.Close,
                    banner = popup.Image(Spot(0, 1, 220, 220).Inset(50, 120, 0, 0)),
                    header = popup.Text(Top(56).Inset(300, 100, 60, 0), Skin.Text.Value.Sized(40).ToLeft),
                    description = popup.Text(Top(190).Inset(300, 166, 250, 0), Skin.Text.Body.Sized(32).ToLeft),
                    messageRewards = popup.Put(RewardElements.Element, Spot(1, 1, 180, 200).Inset(0, 160, 44, 0)),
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
            var letter = newModel.Letter;
            header.Text = Phrasel.GetHashedPhrasel(letter.Title);
            description.Text = Phrasel.GetParameterizedHashedPhrasel(letter.Text, letter.TextParams ?? []);
            okayButtonText.Text =
                letter.ButtonTranslation.Length > 0
                    ? Phrasel.GetHashedPhrasel(letter.ButtonTranslation)
                    : Phrasel.GetPhrasel(newModel.HasPack ? "achievements.claim" : "ok");
            banner.Setup(newModel.Banner?.ToDefaultEntry());
            var element = newModel.HasPack ? letter.Pack?.UnsortedPackElementModels.FirstOrDefault() : null;
            messageRewards.Node.Active = element is not null;
            if (element is not null)
                messageRewards.Setup(ModelHandlers.PackModelHandlerInstance.Convert(element));
        }
    }
}
