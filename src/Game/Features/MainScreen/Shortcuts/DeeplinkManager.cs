using System.Collections.Concurrent;
using Tarnhook.Analytics;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public DeeplinkManager DeeplinkManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.MainScreen
{
    /// <summary>
    /// Follows a link that was opened outside the game: <c>tarnhook://open?deep_link_shortcut_type=shop</c> leads into
    /// the shop, <c>?deep_link_code=…</c> brings a gift, <c>?playerId=…</c> a friend, and what only the server knows, it is
    /// asked for.
    /// </summary>
    public sealed class DeeplinkManager : AbstractRequestGameManager
    {
        const string LOG_TAG = "Deeplinks";
        const string Scheme = "tarnhook";
        const string Start = Scheme + ":";
        const string AllowedKey = "links.allowed";
        const string ValueKey = "deep_link_value";
        const string ShortcutKey = "deep_link_shortcut_type";
        const string HashKey = "deep_link_hash";
        const string CodeKey = "deep_link_code";
        const string GiftKey = "giftCode";
        const string InviterKey = "playerId";
        const string ClanKey = "clanId";
        const string ReferralKey = "referralCode";

        static readonly System.Threading.Lock telling = new();

        /// <summary>Each is followed once, as soon as a player is on the main screen.</summary>
        static readonly ConcurrentQueue<string> opened = [];

        public OrderedDelegate<string> GiftCodeOpened { get; } = new();

        /// <summary>
        /// Somebody has sent the player a link that makes them friends: his number, his clan if he asks into it, and whether
        /// a code comes with it, which counts also where nobody has this number.
        /// </summary>
        public OrderedDelegate<string, string?, bool> InvitationOpened { get; } = new();

        /// <summary>The code of somebody who has brought the player here.</summary>
        public OrderedDelegate<string> ReferralCodeRead { get; } = new();

        public static bool IsLink(string text) => text.StartsWith(Start, StringComparison.OrdinalIgnoreCase);

        /// <summary>It was pressed outside: the program was started with it, or runs already.</summary>
        public static void Open(string link)
        {
            if (!IsLink(link))
                return;
            opened.Enqueue(link);
            Game.Instance?.MainScreenWindowManager.OpenSoon();
        }

        /// <summary>
        /// Whether the system starts this game for its links. It is told so only once the player agrees: here, or by sharing
        /// one himself.
        /// </summary>
        public static bool IsAllowed
        {
            get => Prefs.Int(AllowedKey) == 1;
            set
            {
                Prefs.Set(AllowedKey, value ? 1 : 0);
                TellSystem();
            }
        }

        /// <summary>It may take a while, and what was chosen last counts.</summary>
        static void TellSystem() =>
            Task.Run(static () =>
            {
                lock (telling)
                    LinkOwner.Set(Scheme, IsAllowed);
            });

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            // The game may lie elsewhere by now.
            if (IsAllowed)
                TellSystem();
            Game.MainScreenWindowManager.AddCheck(
                MainScreenCheck.DeeplinkMessage,
                () =>
                {
                    // Whoever has just begun learns to fish first.
                    if (Game.PlayerManager.Player.Profile.Level < 2)
                        return false;
                    // Its message is shown as soon as it is there.
                    while (opened.TryDequeue(out var link))
                        if (Follow(Read(link)))
                            return true;
                    var message = Game.MessagesManager.DequeueMessage(static waiting =>
                        waiting is DeeplinkShortcutMessage
                    );
                    message?.ShowMessage(Game);
                    return message is not null;
                }
            );
        }

        /// <summary>A link for others, which does the same there.</summary>
        public static string LinkTo(params IEnumerable<(string Name, string Value)> data) =>
            $"{Start}//open?"
            + string.Join('&', data.Select(each => $"{each.Name}={Uri.EscapeDataString(each.Value)}"));

        public static string LinkToFriend(string playerId, string? clanId, string referralCode) =>
            Invite(
                clanId is null ? "friend" : "clan",
                clanId is null
                    ? [(InviterKey, playerId), (ReferralKey, referralCode)]
                    : [(InviterKey, playerId), (ClanKey, clanId), (ReferralKey, referralCode)]
            );

        public static string LinkWithCode(string referralCode) => Invite("referral", [(ReferralKey, referralCode)]);

        static string Invite(string context, (string Name, string Value)[] data)
        {
            if (!Prefs.Has(AllowedKey))
                IsAllowed = true;
            new ViralityInvitationLinkGeneratedEvent().Send();
            UserAcquisitionEvents.ReportInvite(context);
            return LinkTo(data);
        }

        /// <summary>What stands behind the question mark.</summary>
        public static IReadOnlyDictionary<string, string> Read(string link)
        {
            var data = new Dictionary<string, string>();
            var question = link.IndexOf('?');
            if (question >= 0)
                foreach (var pair in link[(question + 1)..].Split('&', StringSplitOptions.RemoveEmptyEntries))
                {
                    var parts = pair.Split('=', 2);
                    data[Uri.UnescapeDataString(parts[0])] = parts.Length > 1 ? Uri.UnescapeDataString(parts[1]) : "";
                }
            return data;
        }

        /// <returns>False when no window opens, or not at once.</returns>
        public bool Follow(IReadOnlyDictionary<string, string> data)
        {
            // Whoever brings a player may have a code besides, and a gift.
            var inviter = data.GetValueOrDefault(InviterKey);
            var referral = data.GetValueOrDefault(ReferralKey);
            if (!string.IsNullOrEmpty(inviter))
            {
                var clan = data.GetValueOrDefault(ClanKey);
                Log.Info($"Read invite link data with playerId: {inviter} and clanId: {clan}", "Invite");
                InvitationOpened.Invoke(inviter, clan, !string.IsNullOrEmpty(referral));
            }
            if (!string.IsNullOrEmpty(referral))
            {
                Log.Info($"Read referralCode {referral}", LOG_TAG);
                ReferralCodeRead.Invoke(referral);
            }
            if (data.GetValueOrDefault(ShortcutKey) is { Length: > 0 } type)
            {
                var way = new ShortcutContentModel(type.ToUpperInvariant().Named<ShortcutType>());
                if (way.IsEmpty)
                    Log.Warning($"Deeplink leads to '{type}', which is not there", LOG_TAG);
                else
                    Game.MessagesManager.AddMessage(new DeeplinkShortcutMessage(way));
                return !way.IsEmpty;
            }
            if ((data.GetValueOrDefault(CodeKey) ?? data.GetValueOrDefault(GiftKey)) is { Length: > 0 } code)
                GiftCodeOpened.Invoke(code);
            else if (data.GetValueOrDefault(ValueKey) is { Length: > 0 } value)
                MainThread.Forget(AskServer(value, data.GetValueOrDefault(HashKey)));
            else if (string.IsNullOrEmpty(inviter) && string.IsNullOrEmpty(referral))
                Log.Warning($"Deeplink has no '{ValueKey}'! Skipping...", LOG_TAG);
            return false;
        }

        async Task AskServer(string value, string? hash)
        {
            var request = new ExternalHandleLinkRequest { linkValue = value };
            if (hash is not null)
                request.linkHash = hash;
            var reply = await SendRequest<ExternalHandleLinkReply>(request);
            if (Helper.CheckURLValid(reply.redirectUrl))
                Helper.OpenURL(reply.redirectUrl);
            if (reply.showConfirmationWindow)
                Game.PopupsManager.OpenExternalLinkAccountPopup(reload: false);
        }
    }

    /// <summary>Leads where a link has pointed to, as soon as the player is on the main screen.</summary>
    public sealed class DeeplinkShortcutMessage(ShortcutContentModel shortcut) : AsynchronousMessage
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.DEEPLINK_SHORTCUT;
        public ShortcutContentModel Shortcut => shortcut;

        /// <summary>Nobody loses a match that somebody else's link has begun: for those it leads to the contests.</summary>
        public override void ShowMessage(Game game)
        {
            if (shortcut.Type is ShortcutType.DUEL or ShortcutType.BATTLE_ROYALE)
                (game.GameStateMachine.CurrentState as MainScreenWindowState)?.OpenDoor(Door.Contests);
            else
                game.ShortcutManager.Open(
                    shortcut,
                    () =>
                    {
                        game.ShortcutManager.Explain(shortcut);
                        // No window comes back from which what else waits would follow.
                        game.MainScreenWindowManager.OpenSoon();
                    }
                );
        }
    }
}
