using Tarnhook.Content;
using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook.Debug;

/// <summary>One bot.</summary>
/// <param name="AuthId">The account with which it plays, and its name.</param>
/// <param name="FishingTime">Seconds for each fish; below zero it only watches.</param>
/// <param name="LureLevel">Of every lure that it takes.</param>
public sealed record BotInfo(string AuthId, int Level = 1, int FishingTime = 3, int LureLevel = 1);

/// <summary>
/// Plays the battle royale of the day on a connection of its own, until it is out: it lands whatever bites, each fish in the
/// same time. The server has to obey makers.
/// </summary>
public sealed class BattleClient : IDisposable
{
    readonly BotInfo bot;
    readonly BattleView view;
    readonly BotConnectionManager connection = new();

    /// <summary>Each new connection begins anew.</summary>
    CancellationTokenSource play = new();
    int playerId;
    bool isAlive = true;

    public BattleClient(BotInfo bot, ConnectionConfigModel server, BattleView view)
    {
        (this.bot, this.view) = (bot, view);
        view.Name = bot.AuthId;
        connection.ConnectivityChanged += OnConnectivityChanged;
        connection.Register<BattleRoyaleGameInfo>(OnGameInfo);
        connection.Register<BattleRoyaleGameEndedMessage>(_ => MainThread.Forget(OnGameEnded(play.Token)));
        connection.Connect(server);
        Say("Connecting...");
    }

    /// <summary>As the server told it last.</summary>
    public BattleRoyaleGameInfo? Info { get; private set; }

    /// <summary>In the round that it was in last.</summary>
    public int Points { get; private set; }
    public bool IsOut => view.IsDead;

    public void Update() => connection.Update();

    public void Dispose()
    {
        play.Cancel();
        connection.Dispose();
    }

    /// <summary>Whoever has as many points stands in the same place.</summary>
    public static int GetPlace(int points, BattleRoyaleGameInfo info) =>
        1 + info.players.Count(each => each.points > points);

    void Say(string text) => view.Say(bot.AuthId, text);

    void OnConnectivityChanged(bool isConnected)
    {
        Say(isConnected ? "Connected" : "Disconnected");
        play.Cancel();
        play = new();
        if (isConnected)
            MainThread.Forget(Play(play.Token));
    }

    async Task Play(CancellationToken cancel)
    {
        await LogIn(cancel);
        if (await Join(cancel) is not { } game)
            return;
        OnGameInfo(game);
        if (bot.FishingTime < 0)
            await Watch(cancel);
        else
            await Fish(game, cancel);
    }

    async Task LogIn(CancellationToken cancel)
    {
        Say("Logging...");
        var login = await connection.Ask<LoginReply>(
            new LoginRequest
            {
                authId = bot.AuthId,
                deviceInfo = new()
                {
                    modelId = "desktop",
                    processorCount = Environment.ProcessorCount,
                    screenWidth = Screen.Width,
                    screenHeight = Screen.Height,
                },
                osVersion = Environment.OSVersion.VersionString,
                facebookUserId = "",
                language = "en",
                platform = nameof(PlatformTypeEnumProto.KILN),
            },
            cancel
        );
        playerId = login.playerNumber;
        Say($"Logged plr id: {playerId}");
        // Some servers push nothing to whoever has not asked who he is.
        await connection.Ask<MyProfileReply>(new MyProfileRequest(), cancel);
        connection.SendData(new AddAllLuresRequest());
        connection.SendData(new SetLevelRequest { level = bot.Level });
    }

    /// <summary>Waits until the room is full. None when there is no game today.</summary>
    async Task<BattleRoyaleGameInfo?> Join(CancellationToken cancel)
    {
        var current = await connection.Ask<CurrentBattleRoyale>(new CurrentBattleRoyaleRequest(), cancel);
        if (current.timeToEnd < 0 || string.IsNullOrEmpty(current.id))
        {
            Say("No active BR");
            return null;
        }
        Say("BR: " + current.id);
        await connection.Ask<BattleRoyaleJoinRoomReply>(new BattleRoyaleJoinRoomRequest(), cancel);
        while (true)
        {
            var room = await connection.Ask<BattleRoyaleRoomStateReply>(new BattleRoyaleRoomStateRequest(), cancel);
            if (room is not { stateSpecified: true, state: BattleRoyaleRoomStateReply.State.LOBBY })
                return room.gameInfo;
            await Frames.Seconds(1, ct: cancel);
        }
    }

    async Task Fish(BattleRoyaleGameInfo game, CancellationToken cancel)
    {
        var moved = await connection.Ask<ChangeFisheryReply>(
            new ChangeFisheryRequest { fisheryId = game.fisheryId },
            cancel
        );
        if (moved.result)
            Say("Fishery changed to " + game.fisheryId);
        string? fish = null;
        while (isAlive)
            try
            {
                // Each round asks for another one.
                if (fish != Info?.fishId)
                    await EquipLure(fish = Info?.fishId, cancel);
                await Catch(cancel);
                connection.SendData(new BattleRoyaleGameInfoRequest());
            }
            catch (UnansweredException)
            {
                // Between two rounds nobody fishes.
                await Frames.Seconds(1, ct: cancel);
            }
    }

    async Task EquipLure(string? fish, CancellationToken cancel)
    {
        if (LiveContent.AllLures.FirstOrDefault(each => each.Fish?.Id == fish)?.Id is not { } lure)
            return;
        connection.SendData(new SetLureLevelRequest { id = lure, level = bot.LureLevel });
        var reply = await connection.Ask<EquipLureReply>(new EquipLureRequest { lureId = lure }, cancel);
        if (reply.result)
            Say("Lure equipped");
    }

    async Task Catch(CancellationToken cancel)
    {
        Say("Casting...");
        connection.SendData(new AddInstantCatchRequest { amount = 1 });
        var bite = await connection.Ask<StartFishingReply>(new StartFishingRequest(), cancel);
        Say($"Id:{bite.mainFish?.id}");
        Say($"Fishing for {bot.FishingTime} seconds");
        if (bot.FishingTime > 0)
            await Frames.Seconds(bot.FishingTime, ct: cancel);
        var end = await connection.Ask<FinishFishingReply>(
            new FinishFishingRequest
            {
                result = FinishFishingRequest.FishingResult.SUCCESS,
                comboBonus = 1,
                recordCombo = 1,
                meanFPS = 60,
                lineTensionTooLowWarningsNumber = 0,
                lineTensionTooHighWarningNumber = 0,
                qualityLevel = 1,
                reservedMemory = 0,
                fishHP = 0,
                instantCatchUsed = true,
            },
            cancel
        );
        if (end.successInfo?.mainFish is { } caught)
            Say($"Points:{caught.basePoints + caught.bonusComboPoints}");
    }

    async Task Watch(CancellationToken cancel)
    {
        while (isAlive)
        {
            await Frames.Seconds(1, ct: cancel);
            connection.SendData(new BattleRoyaleGameInfoRequest());
        }
    }

    void OnGameInfo(BattleRoyaleGameInfo info)
    {
        Info = info;
        view.Game = $"Game id: {info.gameId}";
        if (info.players.Find(each => each.playerId == playerId) is not { } own)
            return;
        (isAlive, Points) = (own.alive, own.points);
        if (isAlive)
            view.Stand(info.round, GetPlace(own.points, info), own.points, info.timeToEndRound);
        else
            Die();
    }

    async Task OnGameEnded(CancellationToken cancel)
    {
        isAlive = false;
        var end = await connection.Ask<BattleRoyaleRewardReply>(new BattleRoyaleRewardRequest(), cancel);
        Info = end.gameInfo ?? Info;
        Die();
    }

    void Die()
    {
        if (view.IsDead)
            return;
        view.IsDead = true;
        Say("DEAD");
    }
}
