using Tarnhook.Debug;
using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Net;

public sealed class RequestTests : IDisposable
{
    readonly Headless engine = new();
    readonly FakeClient server = new();
    readonly Game game;
    readonly Asker asker = new();

    public RequestTests()
    {
        GameScenes.Start();
        Assert.True(engine.Until(() => Game.Instance is { State: GameState.Started }, 5));
        game = Game.Instance;
        var processor = new NetworkRequestProcessor();
        ((ConnectionManager)game.ConnectionManager).Setup(new() { NetworkProcessor = processor });
        processor.Setup(server);
        processor.Connect();
        asker.SetupWithGame(game);
    }

    public void Dispose() => engine.Dispose();

    [Fact]
    public void Requests_of_one_frame_travel_together_and_the_next_ones_wait_for_the_answer()
    {
        game.ConnectionManager.SendRefreshRequest();
        game.ConnectionManager.SendData(new MyProfileRequest());
        engine.Run(1);
        game.ConnectionManager.SendRefreshRequest();
        engine.Run(3);
        var first = Assert.Single(server.Sent);
        Assert.Equal(1, first.requestNo);
        var batch = ProtoMessage.Parse<MultiMessageRequest>(first.payload);
        Assert.Equal([MessageCodes.CodeOf(typeof(RefreshRequest)), 8], batch.requests.Select(r => (int)r.code));

        server.Answer(0, new ServerRestartInfoReply());
        engine.Run(2);
        Assert.Single(server.Sent);

        server.Answer(1);
        engine.Run(2);
        Assert.Equal(MessageCodes.CodeOf(typeof(RefreshRequest)), server.Sent[1].code);
    }

    [Fact]
    public void The_oldest_request_gets_the_first_reply_and_one_without_a_reply_fails()
    {
        var ended = new List<string>();
        foreach (var name in new[] { "first", "second", "third" })
            asker.ChangeName(name, () => ended.Add(name + " ok"), () => ended.Add(name + " failed"));
        Assert.True(game.LegacyWindowManager.IsBlocking);
        engine.Run(1);
        server.Answer(1, new NameChangeReply { result = false }, new NameChangeReply { result = true });
        engine.Run(1);
        Assert.Equal(["first failed", "second ok", "third failed"], ended);
        Assert.False(game.LegacyWindowManager.IsBlocking);
    }

    [Fact]
    public void A_name_without_an_answer_is_not_taken_for_one_that_nobody_wants()
    {
        var areUnwanted = new List<bool>();
        foreach (var name in new[] { "first", "second" })
            game.PlayerManager.ChangeName(name, NameChangeRequest.Source.SETTINGS, null, areUnwanted.Add);
        engine.Run(1);
        server.Answer(1, new NameChangeReply { result = false });
        engine.Run(1);
        Assert.Equal([true, false], areUnwanted);
    }

    [Fact]
    public void What_is_asked_before_there_is_a_server_waits_for_it()
    {
        var processor = new NetworkRequestProcessor();
        ((ConnectionManager)game.ConnectionManager).Setup(new() { NetworkProcessor = processor });
        game.ConnectionManager.SendRefreshRequest();
        engine.Run(3);
        processor.Setup(server);
        processor.Connect();
        engine.Run(2);
        Assert.Equal(MessageCodes.CodeOf(typeof(RefreshRequest)), Assert.Single(server.Sent).code);
    }

    sealed class StandIn : StubRequestProcessor
    {
        public List<int> Announced { get; } = [];

        public StandIn()
        {
            Answer<NameChangeRequest>(request =>
                [new NameChangeReply { result = request.newName == "good" }, new ServerRestartInfoReply { time = 1 }]
            );
            Inspect<ServerRestartInfoReply>(info =>
            {
                Announced.Add(info.time);
                return info.time < 100;
            });
        }
    }

    [Fact]
    public void A_stand_in_answers_what_it_takes_and_decides_what_the_game_hears()
    {
        var standIn = new StandIn();
        game.ConnectionManager.Add(standIn);
        var (ended, heard) = (new List<string>(), new List<int>());
        game.ConnectionManager.Register<ServerRestartInfoReply>(info => heard.Add(info.time), false);
        foreach (var name in new[] { "good", "bad" })
            asker.ChangeName(name, () => ended.Add(name + " ok"), () => ended.Add(name + " failed"));
        game.ConnectionManager.SendRefreshRequest();
        engine.Run(1);
        // What it does not take goes on to the server, which may be quicker.
        Assert.Equal(MessageCodes.CodeOf(typeof(RefreshRequest)), Assert.Single(server.Sent).code);
        server.Answer(1, new ServerRestartInfoReply { time = 300 }, new ServerRestartInfoReply { time = 50 });
        Assert.True(engine.Until(() => ended.Count == 2, 1));
        Assert.Equal(["good ok", "bad failed"], ended);

        standIn.GenerateAsynchronousResponse(new ServerRestartInfoReply { time = 500 });
        // It does not ask itself.
        Assert.Equal([300, 50], standIn.Announced);
        Assert.Equal([50, 1, 1, 500], heard);
    }

    [Fact]
    public void An_awaited_request_ends_even_when_the_server_has_nothing_to_say()
    {
        var answered = asker.Profile();
        var ignored = asker.Profile("other");
        engine.Run(1);
        server.Answer(1, new MyProfileReply());
        Assert.True(engine.Until(() => answered.IsCompleted && ignored.IsCompleted, 1));
        Assert.True(answered.IsCompletedSuccessfully);
        Assert.IsType<UnansweredException>(ignored.Exception?.InnerException);
        Assert.False(game.LegacyWindowManager.IsBlocking);
    }

    [Fact]
    public void A_refusal_goes_to_whoever_has_asked_first_and_the_reply_to_the_other()
    {
        var refused = asker.Profile();
        var answered = asker.Profile("other");
        engine.Run(1);
        server.Answer(1, FakeClient.Refusal<MyProfileReply>(), new MyProfileReply());
        Assert.True(engine.Until(() => answered.IsCompleted && refused.IsCompleted, 1));
        Assert.IsType<UnansweredException>(refused.Exception?.InnerException);
        Assert.True(answered.IsCompletedSuccessfully);
    }

    [Fact]
    public void A_reply_that_refuses_is_no_yes_unless_its_asker_reads_it_himself()
    {
        var (refused, bought, stays) = (asker.Buy("lure"), asker.Buy("rod"), asker.LeaveSearch());
        engine.Run(1);
        server.Answer(1, new BuyReply(), new BuyReply { result = true }, new ExitDuelReply { result = false });
        Assert.True(engine.Until(() => refused.IsCompleted && bought.IsCompleted && stays.IsCompleted, 1));
        Assert.IsType<UnansweredException>(refused.Exception?.InnerException);
        Assert.True(bought.IsCompletedSuccessfully && stays.IsCompletedSuccessfully);
    }

    [Fact]
    public void What_nobody_has_pressed_is_asked_until_there_is_an_answer()
    {
        asker.OnGameStarted();
        var asked = asker.ProfileInAnyCase();
        for (var batch = 1; batch <= 3; batch++)
        {
            Assert.True(engine.Until(() => server.Sent.Count == batch, 10));
            server.Answer(batch, batch < 3 ? FakeClient.Refusal<MyProfileReply>() : new MyProfileReply());
        }
        Assert.True(engine.Until(() => asked.IsCompletedSuccessfully, 1));
    }

    /// <summary>Each time that it is asked again may bring a reward twice.</summary>
    [Fact]
    public void What_the_server_sends_on_its_own_is_an_answer_too()
    {
        asker.OnGameStarted();
        var asked = asker.ProfileInAnyCase();
        engine.Run(1);
        server.Answer(1);
        engine.Run(5);
        server.Answer(0, new MyProfileReply());
        Assert.True(engine.Until(() => asked.IsCompletedSuccessfully, 1));
        Assert.Single(server.Sent);

        // Unless it answers the same about something else.
        var scores = asker.ScoresOf("lake");
        engine.Run(1);
        server.Answer(2);
        engine.Run(5);
        foreach (var water in new[] { "reef", "lake" })
        {
            Assert.False(scores.IsCompleted);
            server.Answer(0, new FishingGearManagerFisheryDataNotification { fisheryId = water });
            engine.Run(5);
        }
        Assert.True(engine.Until(() => scores.IsCompletedSuccessfully, 1));
        Assert.Equal(2, server.Sent.Count);
    }

    /// <summary>Else it is asked each minute as long as the game runs.</summary>
    [Fact]
    public void What_is_always_refused_is_given_up()
    {
        asker.OnGameStarted();
        var asked = asker.ProfileInAnyCase();
        var answered = 0;
        Assert.True(
            engine.Until(
                () =>
                {
                    while (answered < server.Sent.Count)
                        server.Answer(++answered, FakeClient.Refusal<MyProfileReply>());
                    return asked.IsCompleted;
                },
                3600
            )
        );
        Assert.IsType<UnansweredException>(asked.Exception?.InnerException);
        Assert.InRange(answered, 5, 20);
    }

    [Fact]
    public void One_message_that_nobody_understands_costs_no_other()
    {
        var heard = 0;
        game.ConnectionManager.Register<SeasonsInfoNotification>(_ => throw new InvalidOperationException(), false);
        game.ConnectionManager.Register<SeasonsInfoNotification>(_ => heard++, false);
        server.Incoming.Enqueue(new(4000, 1, 0, []));
        server.Incoming.Enqueue(new(MessageCodes.CodeOf(typeof(PlayerInfo)), 2, 0, [0xff]));
        server.Answer(0, new SerializedMessage { code = 4000, refusal = "not now" }, new SeasonsInfoNotification());
        // Nor does one that cannot be written, as its source is missing.
        game.ConnectionManager.SendData(new NameChangeRequest { newName = "x" });
        game.ConnectionManager.SendRefreshRequest();
        engine.Run(1);
        Assert.Equal(1, heard);
        Assert.Equal(MessageCodes.CodeOf(typeof(RefreshRequest)), Assert.Single(server.Sent).code);
        Assert.Equal(5, engine.Faults.Count);
        engine.Faults.Clear();
    }

    sealed class Asker : AbstractRequestGameManager
    {
        public void ChangeName(string name, Action onOk, Action onFail) =>
            SendGeneralRequest<NameChangeRequest, NameChangeReply>(
                new() { newName = name, source = NameChangeRequest.Source.SETTINGS },
                reply => OnGeneralReply<NameChangeReply>(reply.result),
                onOk,
                onFail
            );

        public Task<MyProfileReply> Profile(string? hash = null) =>
            SendRequest<MyProfileReply>(new MyProfileRequest { backpackHash = hash });

        public Task<BuyReply> Buy(string what) => SendRequest<BuyReply>(new BuyRequest { packId = what, amount = 1 });

        public Task<ExitDuelReply> LeaveSearch() => SendRequest<ExitDuelReply>(new ExitDuelRequest());

        public Task<MyProfileReply> ProfileInAnyCase() => AskUntilAnswered<MyProfileReply>(new MyProfileRequest());

        public Task<FishingGearManagerFisheryDataNotification> ScoresOf(string water) =>
            AskUntilAnswered<FishingGearManagerFisheryDataNotification>(
                new FishingGearManagerFisheryDataRequest { fisheryId = water },
                isAnswer: told => told.fisheryId == water
            );
    }

    sealed class FakeClient : Client
    {
        public List<Frame> Sent { get; } = [];
        public Queue<Frame> Incoming { get; } = [];
        ClientState state;

        public void Start() => state = ClientState.CONNECTED;

        public ClientState GetState() => state;

        public bool AwaitsReply => false;

        public VessikState GetVessikState() => new(state, null);

        public void SendRequest(int code, int requestNo, byte[] payload) =>
            Sent.Add(new(code, Sent.Count + 1, requestNo, payload));

        public Frame? PollNextFrame() => Incoming.TryDequeue(out var frame) ? frame : null;

        public static SerializedMessage Refusal<T>() =>
            new()
            {
                code = (uint)MessageCodes.CodeOf(typeof(T)),
                data = [],
                refusal = "not now",
            };

        public void Answer(int requestNo, params ProtoMessage[] replies)
        {
            var all = new MultiMessageReply();
            foreach (var reply in replies)
                all.replies.Add(
                    reply as SerializedMessage
                        ?? new() { code = (uint)MessageCodes.CodeOf(reply), data = reply.ToBytes() }
                );
            Incoming.Enqueue(new(MessageCodes.CodeOf(all), 1, requestNo, all.ToBytes()));
        }

        public void Dispose() { }
    }
}
