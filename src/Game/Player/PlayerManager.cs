using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Net;
using Tarnhook.Protocol;
using Tarnhook.States;

namespace Tarnhook.Player;

/// <summary>
/// The logged-in player, as the server tells it. Every other manager waits for <see cref="initialized"/>: from then on
/// the models are filled, and each further message reaches them before anybody else hears of it.
/// </summary>
public partial class PlayerManager : AbstractRequestGameManager
{
    const string TAG = "PlayerManager";
    const int BeforeEverybody = 1;

    /// <summary>Seconds between two writes of what is kept of the player.</summary>
    const float CachePause = 30;

    readonly PlayerInfoCache cache = new();
    float nextCacheTime;

    /// <summary>Kept until the design data is there, without which nothing in it has a meaning.</summary>
    MyProfileReply? myProfileReply;
    bool gameModelAvailable;
    bool playerInitialized;

    /// <summary>The server knows who plays: the player's id and its whole answer.</summary>
    public event Action<string, LoginReply>? login;

    /// <summary>Raised once, with the profile, just before <see cref="initialized"/>.</summary>
    public event Action<MyProfileReply>? initData;

    /// <summary>The player plays in this league of duels.</summary>
    public event Action<string>? leagueChangedEvent;

    /// <summary>Raised once, when the profile has been taken over.</summary>
    public readonly OrderedDelegate initialized = new();

    public static string? PlayerId { get; private set; }
    public virtual PlayerModel Player { get; private set; } = new();
    public int PlayerNumber { get; private set; }
    public virtual bool IsInitialized { get; protected set; }
    public SimpleAmountNotification UnreadInboxMessagesNotification { get; } = new();

    /// <summary>Everything that waits for an answer: letters, and what other features add.</summary>
    public AmountNotificationCounter InboxNotification { get; } = new();
    public bool IsPowerScoreEnabled => Player.Profile.IsPowerScoreEnabled;
    public LoginReply? LoginReply { get; set; }

    public override void OnCreated()
    {
        base.OnCreated();
        Player.requestRefresh += SendPing;
    }

    public override void OnGameStarted()
    {
        base.OnGameStarted();
        ResponseListener<PlayerInfo>.ResponseAfterPlayerInit(
            OnPushedPlayerInfo,
            this,
            Game.ConnectionManager,
            BeforeEverybody
        );
        Game.MainScreenWindowManager.AddCheck(MainScreenCheck.SetPlayerName, TryShowPendingSetPlayerNamePopup);
    }

    public override void OnGameModelAvailable()
    {
        base.OnGameModelAvailable();
        gameModelAvailable = true;
        showChangeNamePopupInterval = LiveContent.PlayerNameChangeSettings.PopupCoolDown;
        Player.Setup();
        InitPlayer();
    }

    public override void UpdateManager()
    {
        if (IsInitialized && Timer.TimeFromStart >= nextCacheTime)
        {
            nextCacheTime = Timer.TimeFromStart + CachePause;
            cache.SaveCache();
        }
        if (!playerInitialized)
            return;
        playerInitialized = false;
        SignalInitialized(myProfileReply!);
    }

    public override void OnGameStopped()
    {
        base.OnGameStopped();
        cache.SaveCache();
        Player.Dispose();
        login = null;
    }

    public void OnLoginReply(LoginReply reply) => LoginReply = reply;

    /// <summary>Takes over who plays, and asks for everything about him.</summary>
    public void ApplyLoginReply()
    {
        if (LoginReply is null)
            return;
        PlayerId = LoginReply.playerId;
        SetPlayerNumber(LoginReply.playerNumber);
        RequestMyProfile();
        CachePlayerNumber();
    }

    public void SignalLogin()
    {
        if (LoginReply is not { } reply)
            return;
        foreach (var each in Delegate.EnumerateInvocationList(login))
            Faults.Run(each, reply, static (hears, told) => hears(PlayerId ?? "", told));
    }

    public void RequestMyProfile() =>
        Game.ConnectionManager.SendDataAndRegister<MyProfileRequest, MyProfileReply>(
            cache.CreateRequest(),
            OnMyProfileReply,
            () => StartTrouble.TryAgain("No profile")
        );

    public void OnMyProfileReply(MyProfileReply reply)
    {
        if (reply.playerInfo is null)
        {
            StartTrouble.TryAgain("No profile");
            return;
        }
        cache.Complete(reply.playerInfo);
        myProfileReply = reply;
        UnreadInboxMessagesNotification.Value = (int)reply.unreadInboxMessagesCount;
        InitPlayer();
    }

    /// <summary>What the server tells about the player, at the start and whenever it changes.</summary>
    public void OnPlayerInfoReply(PlayerInfo info)
    {
        Player.Update(info);
        if (info.generalInfo is { } general)
            leagueChangedEvent?.Invoke(general.leagueId ?? "");
        if (info.nameChangeAvailability is { } names)
            (IsNameChangePossible, forceShowSetPlayerNamePopup) = (names.nameChangeAvailable, names.showPopup);
    }

    /// <summary>The player leaves nothing behind on this machine.</summary>
    public void ForgetPlayer()
    {
        ForgetCachedPlayerNumber();
        cache.DeleteCurrentCache();
        OfPlayerAttribute.Forget();
    }

    public void SetPlayerNumber(int number) => PlayerNumber = number;

    public bool IsMe(int playerId) => playerId == Player.Profile.PlayerId;

    /// <summary>Asks the server to tell what has changed.</summary>
    public void SendPing() => Game.ConnectionManager.SendRefreshRequest();

    /// <summary>Tells every manager about the player, in the order that they rely on.</summary>
    protected void SignalInitialized(MyProfileReply profile)
    {
        var first = initData;
        initData = null;
        // One who fails must not keep all others waiting: the game would never begin.
        foreach (var each in Delegate.EnumerateInvocationList(first))
            Faults.Run(each, profile, static (hears, told) => hears(told));
        IsInitialized = true;
        initialized.InvokeAndClear();
    }

    void OnPushedPlayerInfo(PlayerInfo info)
    {
        OnPlayerInfoReply(info);
        if (LiveContent.GetAbOption("cachePlayerInfo", defaultValue: true))
            cache.Update(info);
    }

    /// <summary>Once both the profile and the design data are there, whichever comes first.</summary>
    void InitPlayer()
    {
        if (!gameModelAvailable || IsInitialized || myProfileReply is not { playerInfo: { } info })
            return;
        try
        {
            OnPlayerInfoReply(info);
            playerInitialized = true;
        }
        catch (Exception e)
        {
            // Everything waits for the player: it is better to start anew than to wait for ever.
            Logger.Exception("The profile cannot be used.", e, TAG);
            StartTrouble.TryAgain("Broken profile");
        }
    }
}
