using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Inbox;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly LazyContentTable<string, InboxMessageProto, InboxMessageModel> inboxMessages = new(
            18,
            "inbox",
            c => c.InboxMessageTable,
            r => r.id,
            r => new(r)
        );

        public static IEnumerable<InboxMessageModel> AllInboxMessages => inboxMessages.Ids.Select(inboxMessages.Get);

        public static InboxMessageModel? GetInboxMessage(string id) => inboxMessages.Get(id, canBeNull: true);
    }
}

namespace Tarnhook.Features.Inbox
{
    /// <summary>A letter, from the design data, from the server, or from a friend. Its texts are keys behind a "#".</summary>
    public sealed class InboxMessageModel : IModel
    {
        const string INBOX_GIFT_REWARD_TITLE = "inboxGiftRewardTitle";
        const string INBOX_GIFT_REWARD_MESSAGE = "inboxGiftRewardMessage";
        const string DEFAULT_PLAYER_ID_PREFIX = "?guid=";
        const string DEFAULT_PLAYER_ID_SUFFIX = "";

        public InboxMessageModel(InboxMessageProto proto)
        {
            Text = proto.text is { Length: > 0 } text ? text : "#" + INBOX_GIFT_REWARD_MESSAGE;
            Title = proto.title is { Length: > 0 } title ? title : "#" + INBOX_GIFT_REWARD_TITLE;
            TextParams = Named(proto.descriptionParams);
            if (proto.tutor is { } tutor && (tutor.bundleNameSpecified || tutor.referenceSpecified))
                Tutor = AssetBundleEntryModel.Create(tutor);
            Sender = Tutor is null ? new() : new(Tutor);
            PostTime = proto.postTime;
            (Link, HasLink) = (proto.link, proto.linkSpecified);
            PackId = proto.packId;
            RewardsPerLevel = proto.rewardsPerLevel.Select(each => new RewardPerLevelModel(each));
            (MessageId, MessageIdSpecified) = (proto.id, proto.idSpecified);
            (TTL, TTLSpecified) = (proto.ttl, proto.ttlSpecified);
            AttachPlayerId = proto.attachPlayerId;
            PlayerIdPrefix = proto.playerIdPrefixSpecified ? proto.playerIdPrefix : DEFAULT_PLAYER_ID_PREFIX;
            PlayerIdSuffix = proto.playerIdSuffixSpecified ? proto.playerIdSuffix : DEFAULT_PLAYER_ID_SUFFIX;
            ButtonTranslation = proto.buttonTranslation;
            IsNewInfoPopup = proto.isNewInfoPopup;
            InfoPopupId = proto.isNewInfoPopupSpecified ? proto.newInfoPopupId : "";
            InfoPopupImage = proto.newInfoPopupImage is { } image ? AssetBundleEntryModel.Create(image) : null;
            Levels = proto.playerLevelRange is { } levels ? new(levels) : null;
        }

        /// <summary>What to put into a text. Of two values for one name the first counts.</summary>
        internal static Dictionary<string, string> Named(List<ParametrizedTranslationParameterProto> parameters) =>
            parameters.DistinctBy(each => each.key).ToDictionary(each => each.key ?? "", each => each.value ?? "");

        /// <summary>What a friend has written.</summary>
        public InboxMessageModel(FriendMessageInfo info)
        {
            Sender = new(info.friendInfo ?? new());
            HasWords = info.messageSpecified;
            Text = info.messageSpecified
                ? Said.Read(info.message)
                : Phrasel.GetPhrasel("friendInvitationAcceptedMessage").Replace("{friendName}", Sender.Name);
            PostTime = (int)DateTimeOffset.UtcNow.ToUnixTimeSeconds() - info.secondsSinceCreation;
            Fish = Said.Words(info.message)
                .Select(word => LiveContent.GetFish(word, canBeNull: true))
                .FirstOrDefault(fish => fish is not null);
            IsAboutFish = Fish is not null;
        }

        /// <summary>A question of the game: no server keeps it, and a press opens a window.</summary>
        public Action<Game>? Opens { get; init; }

        /// <summary>The water that it comes from. What people of the harbour write comes from the first one.</summary>
        public AssetBundleEntryModel? Stamp => (Water ?? Fish?.Fishery ?? LiveContent.AllFisheries.First()).SmallIcon;

        FisheryContentModel? Water => LiveContent.GetFishery(MessageId, canBeNull: true);

        /// <summary>The one that it tells of, else the greatest of its water.</summary>
        public FishContentModel? Fish
        {
            get => field ?? Water?.Fish.Where(fish => !fish.IsBoss).MaxBy(fish => fish.MaxPoints);
            private init;
        }

        /// <summary>Somebody has landed it.</summary>
        public bool IsAboutFish { get; }

        /// <summary>A friend has written more than that he is one.</summary>
        public bool HasWords { get; }

        /// <summary>Also when it was fetched anew.</summary>
        public bool IsSameAs(InboxMessageModel? other) =>
            other is not null
            && (MessageId, Sender.Id, Text) == (other.MessageId, other.Sender.Id, other.Text)
            && Math.Abs(PostTime - other.PostTime) <= 2;

        public string Text { get; }
        public Dictionary<string, string>? TextParams { get; }
        public string Title { get; } = "";

        /// <summary>In seconds since 1970.</summary>
        public int PostTime { get; set; }
        public bool TTLSpecified { get; }

        /// <summary>Seconds until it goes by itself.</summary>
        public int TTL { get; }
        public string Link { get; } = "";
        public bool HasLink { get; }
        public string PackId { get; } = "";
        public RewardContentModel? Pack => LiveContent.GetReward(PackId);
        public PlayerProfileModel Sender { get; }
        public string MessageId { get; } = "";
        public bool MessageIdSpecified { get; }

        /// <summary>The face of a sender who is no player.</summary>
        public AssetBundleEntryModel? Tutor { get; }
        public bool HasTutor => Tutor is not null;
        public bool AttachPlayerId { get; }
        public string PlayerIdPrefix { get; } = "";
        public string PlayerIdSuffix { get; } = "";
        public string PlayerId { get; set; } = "";
        public string ButtonTranslation { get; set; } = "";

        /// <summary>When it names no reward for everybody.</summary>
        public IEnumerable<RewardPerLevelModel> RewardsPerLevel { get; } = [];
        public bool IsNewInfoPopup { get; }
        public string InfoPopupId { get; } = "";
        public AssetBundleEntryModel? InfoPopupImage { get; }
        public bool HasInfoPopupImage => InfoPopupImage is not null;

        /// <summary>Who gets it; none when the server alone decides.</summary>
        public LevelRangeModel? Levels { get; }

        /// <summary>What is in it for a player of this level; none when it is only a letter.</summary>
        public string? RewardFor(int level)
        {
            var pack =
                PackId.Length > 0
                    ? PackId
                    : RewardsPerLevel.FirstOrDefault(each => each.LevelRange.ContainsLevel(level))?.PackId;
            return string.IsNullOrEmpty(pack) ? null : pack;
        }

        /// <summary>
        /// What is known of it: a newer server may give what this game does not know. The letter can be read all the same,
        /// and taken.
        /// </summary>
        internal static List<IPackElementModel> ThingsIn(string? pack)
        {
            List<IPackElementModel> things = [];
            foreach (var element in LiveContent.GetReward(pack)?.UnsortedPackElementModels ?? [])
                Faults.Run(() => things.Add(ModelHandlers.PackModelHandlerInstance.Convert(element)));
            return things;
        }

        public sealed class RewardPerLevelModel(InboxRewardProto proto)
        {
            public string PackId { get; } = proto.packId;
            public LevelRangeModel LevelRange { get; } = new(proto.levelRange ?? new());
        }

        /// <summary>Both ends belong to it.</summary>
        public sealed class LevelRangeModel(PlayerLevelRangeProto proto)
        {
            public int Min { get; } = proto.min;
            public int Max { get; } = proto.max;

            public bool ContainsLevel(int level) => Min <= level && level <= Max;
        }
    }
}
