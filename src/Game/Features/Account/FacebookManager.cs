using Tarnhook.Features.Account;
using Tarnhook.Features.Vanity;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public FacebookManager FacebookManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Account
{
    /// <summary>The social network, as far as the game needs it.</summary>
    public interface IFacebookAdapter
    {
        /// <summary>Empty for who is not connected.</summary>
        string UserId { get; }
        bool Connected { get; }

        /// <param name="onInitialized">Never called where there is no such service.</param>
        void Initialize(Action onInitialized);
        void GetAvatar(string userId, Action<string, Art> onGetAvatarCallback);
        void Connect(Action onOk, Action onFail);
        void Disconnect(Action onOk, Action onFail);

        /// <summary>The link of the network that has led to the game; none for who came by himself.</summary>
        void GetAppLink(Action<string?> callback) => callback(null);
    }

    /// <summary>For computers, on which nobody vouches for a player: he is never connected, and there are no pictures.</summary>
    public sealed class FacebookAdapter : IFacebookAdapter
    {
        public string UserId => "";
        public bool Connected => false;

        public void Initialize(Action onInitialized) { }

        public void GetAvatar(string userId, Action<string, Art> onGetAvatarCallback) { }

        public void Connect(Action onOk, Action onFail) => onFail();

        public void Disconnect(Action onOk, Action onFail) => onOk();
    }

    /// <summary>Connects the player with the social network, and keeps the pictures that people have there.</summary>
    public sealed class FacebookManager : AbstractRequestGameManager
    {
        readonly Dictionary<string, IconModel> avatars = [];

        /// <summary>The oldest first.</summary>
        readonly Queue<string> queue = [];
        IconModel? localPlayerAvatar;

        public IFacebookAdapter Adapter { get; set; } = new FacebookAdapter();

        /// <summary>So many pictures of others are kept.</summary>
        public int MaxAvatarsNumber { get; init; } = 20;

        /// <summary>Once; who asks later is told at once.</summary>
        public OrderedDelegate OnInitialized { get; } =
            new OrderedDelegate().WithMode(OrderedDelegateMode.SavedStateAndClear);

        /// <summary>There is something to connect with.</summary>
        public bool IsAvailable => Adapter is not FacebookAdapter;
        public string UserId => Adapter.UserId;
        public bool Connected => Adapter.Connected;

        static IconModel DefaultIcon =>
            new(Content.LiveContent.DefaultAvatar?.Graphic?.ToDefaultEntry(), null, isAnimated: false);

        public override void OnCreated()
        {
            base.OnCreated();
            Adapter.Initialize(OnInitialized.Invoke);
        }

        /// <summary>The picture of somebody. It may come later: the model tells.</summary>
        /// <param name="onLoaded">Called with the model when the picture is in it.</param>
        public IconModel GetAvatar(string userId, bool isLocalPlayer, Action<string, IconModel>? onLoaded = null)
        {
            if (userId.Length == 0)
                return Loaded(DefaultIcon);
            if (isLocalPlayer)
            {
                if (localPlayerAvatar is not null)
                    return Loaded(localPlayerAvatar);
                var own = localPlayerAvatar = DefaultIcon;
                Adapter.GetAvatar(userId, (_, picture) => Take(own, picture));
                return own;
            }
            if (avatars.TryGetValue(userId, out var known))
                return Loaded(known);
            if (queue.Count >= MaxAvatarsNumber)
                avatars.Remove(queue.Dequeue());
            var avatar = avatars[userId] = DefaultIcon;
            queue.Enqueue(userId);
            Adapter.GetAvatar(
                userId,
                (id, picture) =>
                {
                    // Others may have taken its place meanwhile.
                    if (avatars.GetValueOrDefault(id) == avatar)
                        Take(avatar, picture);
                }
            );
            return avatar;

            IconModel Loaded(IconModel icon)
            {
                onLoaded?.Invoke(userId, icon);
                return icon;
            }

            void Take(IconModel icon, Art picture)
            {
                icon.Update(picture);
                onLoaded?.Invoke(userId, icon);
            }
        }

        public void Connect(Action onOk, Action onFail) => Adapter.Connect(() => TellServer(onOk, onFail), onFail);

        public void Disconnect(Action onOk, Action onFail) =>
            Adapter.Disconnect(() => TellServer(onOk, onFail), onFail);

        void TellServer(Action onOk, Action onFail) =>
            SendGeneralRequest<ConnectWithFacebookRequest, ConnectWithFacebookReply>(
                new() { facebookUserId = UserId },
                reply => OnGeneralReply<ConnectWithFacebookReply>(reply.result),
                onOk,
                onFail
            );
    }
}
