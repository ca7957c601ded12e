using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public GiftCodeManager GiftCodeManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Shop
{
    /// <summary>Codes that came before the player was there, in their order.</summary>
    public sealed record GiftCodesData(List<string> Data)
    {
        /// <summary>The one that is under way: when the program ends now, nobody knows whether the server has it.</summary>
        public string? Sent { get; set; }
    }

    /// <summary>Sends codes to the server, which alone knows what they are worth.</summary>
    public sealed class GiftCodeManager : AbstractRequestGameManager
    {
        const string GIFT_CODE_REWARD_TITLE = "giftCodeRewardTitle";
        const string GIFT_CODE_REWARD_SUBTITLE = "giftCodeRewardSubtitle";
        const string TAG = "GiftCodeManager";
        const string QUEUED_GIFT_CODES = "queuedGiftCodes";

        /// <summary>Why the server takes a code no more.</summary>
        const uint Used = 2;

        // Links may bring codes at any time, from any thread.
        static readonly System.Threading.Lock thisLock = new();
        static GiftCodesData? queuedGiftCodes;

        bool isGiftCodeAvailable;
        bool initialized;
        bool isSending;

        /// <summary>Sent without a window in which the player could read what became of them.</summary>
        readonly HashSet<string> queuedHere = [];

        /// <summary>Under way when the program ended: used now, it was used then, and its goods are there.</summary>
        string? sentBefore;

        public OrderedDelegate<GiftCodeInvalid> giftCodeInvalid { get; } = new();
        public OrderedDelegate<GiftCodeMessage> onRewardReceived { get; } = new();

        /// <summary>With the seconds for which the shop still has a place for codes, 0 when it has none.</summary>
        public OrderedDelegate<int> giftCodeChanged { get; } = new();

        /// <summary>Redeems a code as soon as the player is there, maybe only after the next start.</summary>
        public static void QueueGiftCode(string code) => Keep(codes => codes.Data.Add(code));

        static void Keep(Action<GiftCodesData> change)
        {
            lock (thisLock)
            {
                change(GetOrCreateGiftCodesData());
                PersistGiftCodesData();
            }
        }

        static GiftCodesData GetOrCreateGiftCodesData()
        {
            lock (thisLock)
                return queuedGiftCodes ??= (
                    FileUtils.FileExists(QUEUED_GIFT_CODES)
                        ? FileUtils.LoadFromFile<GiftCodesData>(QUEUED_GIFT_CODES)
                        : null
                )
                    is { Data: not null } kept
                    ? kept
                    : new([]);
        }

        static void PersistGiftCodesData() => FileUtils.SaveToFile(GetOrCreateGiftCodesData(), QUEUED_GIFT_CODES);

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<GivenRewardMessage>(OnGiftCodeClaimed);
            Register<GiftCodeInvalid>(OnInvalidGiftCode);
            Game.DeeplinkManager.GiftCodeOpened.Add(QueueGiftCode);
            onRewardReceived.Add(Game.MessagesManager.AddMessage);
            Game.PlayerManager.initialized.Add(() => initialized = true);
            Game.MainScreenWindowManager.AddPlank(() =>
                LiveContent.Settings.GiftCodeButtonVisible
                    ? new(Door.Menu, "codes", "ticket", () => Open()) { Lock = LockFeatureType.OFFER_PACK }
                    : null
            );
        }

        public void Open(string? code = null) =>
            Game.GameStateMachine.ChangeState<GiftCodeWindowState, GiftCodeModel>(new(code), ChangeStateFlag.Add);

        public void ClaimGiftCode(string code) =>
            SendGeneralRequest<GiftCodeClaimRequest, GiftCodeClaimReply>(
                new() { code = code },
                _ => Log.Info("Gift Code Claim Reply", TAG)
            );

        public override void UpdateManager()
        {
            base.UpdateManager();
            if (!initialized || isSending || First is null)
                return;
            isSending = true;
            MainThread.Forget(SendQueued());
        }

        /// <summary>One after the other. Each is kept until the server has it, also over the end of the program.</summary>
        async Task SendQueued()
        {
            try
            {
                while (First is { } code)
                {
                    sentBefore = GetOrCreateGiftCodesData().Sent;
                    queuedHere.Add(code);
                    Keep(codes => codes.Sent = code);
                    await AskUntilAnswered<GiftCodeClaimReply>(new GiftCodeClaimRequest { code = code });
                    Keep(codes =>
                    {
                        codes.Data.Remove(code);
                        codes.Sent = null;
                    });
                }
            }
            finally
            {
                isSending = false;
            }
        }

        static string? First
        {
            get
            {
                lock (thisLock)
                    return GetOrCreateGiftCodesData().Data.FirstOrDefault();
            }
        }

        /// <summary>Whoever came by a link sees the code, and can mend it.</summary>
        void OnInvalidGiftCode(GiftCodeInvalid message)
        {
            giftCodeInvalid.Invoke(message);
            if (!queuedHere.Remove(message.code ?? "") || (message.reason == Used && message.code == sentBefore))
                return;
            Game.ToastManager.ShowTextToast("giftCode.worthless");
            Game.MessagesManager.AddMessage(new DeeplinkGiftCodeMessage(new(message.code)));
        }

        protected override void OnPlayerInfo(PlayerInfo playerInfo)
        {
            base.OnPlayerInfo(playerInfo);
            var secondsLeft = playerInfo.giftCodeSecondsLeft;
            if (isGiftCodeAvailable == secondsLeft > 0)
                return;
            isGiftCodeAvailable = secondsLeft > 0;
            giftCodeChanged.Invoke(secondsLeft);
            if (isGiftCodeAvailable)
                TimerTask.CreateAndSchedule(
                    () => SendNotification(new GiftCodeRefreshRequest()),
                    secondsLeft,
                    "GiftCodeManagerTimer",
                    this
                );
        }

        void OnGiftCodeClaimed(GivenRewardMessage message)
        {
            foreach (var reward in message.rewards)
            {
                var model = Game.RewardManager.Create(reward);
                model.OverrideTitle(
                    ProcessMessage(GIFT_CODE_REWARD_TITLE, message.message ?? ""),
                    Phrasel.GetPhrasel(GIFT_CODE_REWARD_SUBTITLE)
                );
                onRewardReceived.Invoke(new(model));
            }
        }

        /// <summary>The server names a text by its key, with "#" in front or without, or writes a sentence of its own.</summary>
        public static string ProcessMessage(string title, string message) =>
            message.Length == 0 ? Texts.Get(title)
            : message[0] == '#' ? Texts.Get(message[1..])
            : Texts.GetOr(message, message)!;
    }

    /// <summary>What a code has brought.</summary>
    public sealed class GiftCodeMessage(ClaimableRewardModel? reward) : AsynchronousClaimableMessage(reward)
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.GIFT_CODE;
    }

    /// <summary>A link has brought a code that is worth nothing: the player sees it, and sends a better one himself.</summary>
    public sealed class DeeplinkGiftCodeMessage(GiftCodeModel code)
        : AsynchronousPopupMessage<GiftCodeWindowState, GiftCodeModel>(code)
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.DEEPLINK_GIFT_CODE;
    }
}
