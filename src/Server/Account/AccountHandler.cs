using System.Security.Cryptography;
using System.Text.RegularExpressions;
using Tarnhook.Protocol;
using Tarnhook.Rules.Progress;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Inbox;
using Tarnhook.Server.State;
using Tarnhook.Server.Wire;

namespace Tarnhook.Server.Account;

/// <summary>Lets players in and tells them who they are.</summary>
public sealed partial class AccountHandler : Handler
{
    const int LongestAuthId = 100;

    /// <summary>Who starts the game twice at his first start is one player, not two.</summary>
    static readonly TimeSpan together = TimeSpan.FromSeconds(10);

    (string AuthId, DateTimeOffset Came) newcomer = ("", DateTimeOffset.MinValue);

    /// <summary>The game keeps every account that it is told, so whoever names one hears of none.</summary>
    public HelloWorldReply Hello(Session session, HelloWorld hello) =>
        new() { isVersionCurrent = true, authId = string.IsNullOrEmpty(hello.authId) ? Welcome() : null };

    string Welcome()
    {
        if ((World.Now - newcomer.Came).Duration() > together)
            newcomer = (RandomNumberGenerator.GetHexString(32, lowercase: true), World.Now);
        return newcomer.AuthId;
    }

    public LoginReply Login(Session session, LoginRequest login)
    {
        RefusedException.Unless(login.authId is { Length: > 0 and <= LongestAuthId }, "no account is named");
        var player = World.PlayerOf(login.authId!);
        if (player.Session is { } other && other != session)
        {
            other.Owner = null;
            World.Push(other, new SessionSupersededReply());
        }
        if (session.Owner is Player before && before != player)
            before.Session = null;
        (player.Session, session.Owner, player.KnowsProfile) = (session, player, false);
        if (player.IsNew && World.Trial is { Level: > 1 } trial)
            player.Part<Maker>().Become(trial.Level);
        if (World.TakeLoss(player) is { } loss)
            player.Part<Announcements>().Say("#restored.title", loss);
        return new()
        {
            playerId = player.Profile.Number.ToString(),
            playerNumber = player.Profile.Number,
            registration = player.IsNew,
            modelMD5 = World.Content.Hash,
            modelPatchingInfo = new(),
        };
    }

    public MyProfileReply Profile(Player player, MyProfileRequest request)
    {
        var info = player.TellAll();
        if (info.backpack is { } backpack && ProfileDigest.Of(backpack) == request.backpackHash)
            info.backpack = null;
        if (ProfileDigest.Of(info.fisheries) == request.fisheriesHash)
            info.fisheries.Clear();
        var profile = new MyProfileReply { playerInfo = info };
        FeatureLocks.Describe(player, profile);
        player.Tell(profile);
        return profile;
    }

    public RefreshReply Refresh(Player player, RefreshRequest request)
    {
        player.Send(player.TellAll());
        return new();
    }

    public AppsflyerEvents Events(Player player, RequestAppsflyerEvents request) => new();

    public NameChangeReply ChangeName(Player player, NameChangeRequest request)
    {
        var profile = player.Profile;
        RefusedException.Unless(profile.CanChangeName, "the name has been changed often enough");
        var length = World.Content.Root.playerNameChangeSettings!.nameLength!;
        var name = Spaces().Replace(request.newName ?? "", " ").Trim();
        // The client tells him to think of another one.
        RefusedException.Unless(
            name.Length >= length.min && name.Length <= length.max && !name.Any(char.IsControl),
            "nobody could be called that",
            new NameChangeReply { result = false }
        );
        profile.Name = name;
        bool isAsked = profile.NameChanges++ == 0 && request.source == NameChangeRequest.Source.POPUP;
        return new()
        {
            result = true,
            reward = isAsked
                ? player.RewardBook.Make(World.Content.Root.playerNameChangeSettings!.rewardId, "NameChange")
                : null,
        };
    }

    /// <summary>Asked for by the player himself, who has typed that he means it.</summary>
    public void Delete(Player player, DeleteAccountNotification message)
    {
        World.Erase(player);
        // He comes back as somebody else.
        newcomer.Came = DateTimeOffset.MinValue;
    }

    /// <summary>He plays alone: there is nothing to keep.</summary>
    public ClaimRodoReply Agree(Player player, ClaimRodoRequest request) => new();

    /// <inheritdoc cref="Agree"/>
    public ReportLoadingTimeReply Hear(Session session, ReportLoadingTimeRequest request) => new();

    /// <summary>What he looks at and how he sets his game is for statistics, which nobody keeps here.</summary>
    public void Note(Player player, PlayerPreferenceUpdateNotification message) { }

    /// <inheritdoc cref="Note(Player, PlayerPreferenceUpdateNotification)"/>
    public void Note(Player player, NotifyGearClicked message) { }

    /// <inheritdoc cref="Note(Player, PlayerPreferenceUpdateNotification)"/>
    public void Note(Player player, PlayerProfiledOpenedRequest message) { }

    [GeneratedRegex(@"\s+")]
    private static partial Regex Spaces();
}
