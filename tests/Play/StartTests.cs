using System.Collections.Concurrent;
using Tarnhook.Content;
using Tarnhook.Debug;
using Tarnhook.Engine;
using Tarnhook.Features.Consent;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Root;
using Tarnhook.Loading;
using Tarnhook.Net;
using Tarnhook.Options;
using Tarnhook.Protocol;
using Tarnhook.Server;
using Tarnhook.States;
using Tarnhook.Tests.Play.Fishing;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

public sealed class StartTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_fresh_player_reaches_the_main_screen()
    {
        played.ReachMainScreen();
        Assert.Equal("lake", played.Game.FisheryManager.CurrentFisheryModel!.Id);
        Assert.NotNull(played.Game.FisheryManager.Tackle!.Rod.Art);
        foreach (var (width, height) in ((int, int)[])[(1920, 1080), (1000, 750), (1800, 700)])
        {
            played.Engine.Resize(width, height);
            played.Engine.Run(2);
            Assert.Null(played.Find<MainScreenElementsContainer>().FindOverlap());
        }
    }

    [Fact]
    public void Another_start_of_the_same_installation_finds_the_same_player()
    {
        played.ReachMainScreen();
        var (game, number) = (played.Game, played.Game.PlayerManager.PlayerNumber);
        game.Restart("test");
        played.Until(() => game.IsDestroyed);
        // Whatever goes wrong before the server has answered has a name in the log.
        var log = new ConcurrentQueue<string>();
        void Keep(LogKind kind, string line, string from) => log.Enqueue(line);
        EngineLog.Line += Keep;
        played.ReachMainScreen();
        EngineLog.Line -= Keep;
        Assert.Equal(number, played.Game.PlayerManager.PlayerNumber);
        var lines = log.ToList();
        Assert.InRange(
            lines.FindIndex(line => line.Contains($"user: {number}")),
            0,
            lines.FindIndex(line => line.Contains(nameof(LoginReply)))
        );
    }

    /// <summary>Somebody has started the game once more while a fish is on its way.</summary>
    [Fact]
    public void Whoever_plays_elsewhere_reads_nothing_else_here()
    {
        played.ReachMainScreen();
        new Angler(played).Cast();
        played.UntilOpen<DefaultMinigameWaitForCatchState>();
        played.Server.Trouble = _ => throw new RefusedException("somebody else plays");
        played.Server.Tell(new SessionSupersededReply());
        played.UntilOpen<SessionSupersededWindowState>();
        for (int second = 0; second < 90; second++)
        {
            played.Engine.Run(60);
            Assert.IsType<SessionSupersededWindowState>(played.Window);
        }
    }

    /// <summary>The first of the two is still loading when the second one takes its player.</summary>
    [Theory]
    [InlineData(typeof(LoginRequest))]
    [InlineData(typeof(MyProfileRequest))]
    public void Whoever_starts_the_game_twice_plays_in_the_second_one(Type last)
    {
        bool isTaken = false;
        played.Server.Trouble = request =>
        {
            RefusedException.Unless(!isTaken, "somebody else plays");
            if (request.GetType() != last)
                return;
            isTaken = true;
            Task.Run(() => played.Server.Tell(new SessionSupersededReply()));
        };
        played.Until(() => isTaken);
        var first = played.Game;
        played.UntilOpen<SessionSupersededWindowState>();
        played.Engine.Run(1200);
        played.UntilOpen<SessionSupersededWindowState>();
        Assert.Same(first, played.Game);
        Assert.Null(SceneTree.Top.Below<LoadingScreenView>());
    }

    public static TheoryDataRow<ProtoMessage>[] Farewells =>
        [new(new SessionSupersededReply()), new(new PlayerBanInfo { banDuration = 3600 })];

    /// <summary>A new start would take the player from whoever plays with him now, and tell nothing to one who is shut out.</summary>
    [Theory]
    [MemberData(nameof(Farewells))]
    public void Whom_the_server_sends_away_and_leaves_reads_why_until_he_presses(ProtoMessage farewell)
    {
        using var wire = new Wire(played.Server.Port);
        ConfigManager.StartLocalServer = () => wire.Port;
        played.ReachMainScreen();
        new Angler(played).Cast();
        played.UntilOpen<DefaultMinigameWaitForCatchState>();
        var (game, connections) = (played.Game, wire.Connections);
        played.Server.Tell(farewell);
        played.Until(() => played.Window is ILastState { IsActive: true });
        wire.Refuses = true;
        wire.Cut();
        played.Until(() => wire.Connections > connections);
        played.Engine.Run(1200);
        Assert.Same(game, played.Game);
        Assert.False(game.FishingManager.IsMinigameRunning);
        Assert.True(played.Window is ILastState { IsActive: true });
        Assert.False(game.WindowManager.IsBlocking);
        Assert.False(game.LegacyWindowManager.Throbber.Content.Active);
    }

    [Fact]
    public void The_language_chosen_in_the_settings_is_spoken_from_the_next_start_on()
    {
        played.ReachMainScreen();
        var game = played.Game;
        played.Choose("settings.title");
        played.UntilOpen<PlayerSettingsWindowState>();
        played.Engine.Tap(played.Find<PlayerSettingsView>().languageButton);
        played.UntilOpen<ChooseLanguageWindowState>();
        var german = LiveContent.AllLanguages.ToList().FindIndex(language => language.Code == "de");
        AskForGerman();
        played.Engine.Tap(played.Find<ReloadPopupMainView>().stayButton);
        played.UntilOpen<ChooseLanguageWindowState>();
        Assert.NotEqual("de", game.PlayerPreferencesManager.Preferences.Language);

        AskForGerman();
        var told = new ConcurrentQueue<string?>();
        played.Server.Trouble = request =>
        {
            if (request is PlayerPreferenceUpdateNotification { playerPref: Protocol.PlayerPreference.LANGUAGE } choice)
                told.Enqueue(choice.newValue);
        };
        played.Engine.Tap(played.Find<ReloadPopupMainView>().reloadButton);
        played.Until(() => game.IsDestroyed);
        Assert.Equal(["de"], told);
        played.ReachMainScreen();
        Assert.Equal("Sprache", Texts.Get("settings.language"));

        played.Restart();
        played.ReachMainScreen();
        Assert.Equal("Sprache", Texts.Get("settings.language"));

        void AskForGerman()
        {
            played.Engine.Tap(played.Find<ChooseLanguageWindow>().languageSelection.Content.Children[german]);
            played.UntilOpen<ReloadPopupWindowState>();
        }
    }

    /// <summary>It is busy with something else when he presses the last button.</summary>
    [Fact]
    public void Who_deletes_his_account_is_forgotten_by_a_slow_server_too()
    {
        played.ReachMainScreen();
        var (game, isForgotten) = (played.Game, false);
        game.VillageManager.NotifyEntranceWindowShown();
        played.Server.Trouble = request =>
        {
            if (request is RefreshRequest)
                Thread.Sleep(1000);
            isForgotten |= request is DeleteAccountNotification;
        };
        game.AccountManager.AskToDelete();
        Press("delete_account_proceed_button");
        played.Until(() => SceneTree.Top.Below<DeleteAccountConfirmationElement>() is not null);
        played.Engine.Run(60);
        played.Engine.Type(Texts.Get("delete"));
        game.PlayerManager.SendPing();
        Press("delete_account_proceed_button");
        Press("delete_account_reload_button");
        played.Until(() => game.IsDestroyed);
        Assert.True(isForgotten);
        played.ReachMainScreen();
        // Whoever begins anew has seen nothing yet.
        Assert.False(played.Game.VillageManager.WasEntranceWindowShown);

        void Press(string key)
        {
            TkButton? button = null;
            played.Until(() =>
            {
                List<TkButton> buttons = [];
                SceneTree.Top.All(buttons);
                button = buttons.Find(each =>
                    each.Running && each.IsInteractable() && each.Below<Label>()?.Text == Texts.Get(key)
                );
                return button is not null && !game.GameStateMachine.IsChanging;
            });
            played.Engine.Tap(button!);
        }
    }

    [Fact]
    public void A_player_whose_catches_are_lost_is_told_so_once()
    {
        played.ReachMainScreen();
        played.Game.VillageManager.NotifyEntranceWindowShown();
        // Also the spare copy, which is made at its end.
        played.Server.Dispose();
        foreach (var file in Directory.EnumerateFiles(Path.Combine(Files.Persistent, "..", "server"), "players*"))
            File.Delete(file);
        played.Restart();
        played.UntilOpen<SimplePopupState>();
        Assert.Equal(Texts.Get("lostCatches.title"), played.Find<SimpleMainPopupView>().Below<Label>()!.Text);

        played.Restart();
        played.ReachMainScreen();
        Assert.False(played.Game.VillageManager.WasEntranceWindowShown);
    }

    [Fact]
    public void When_the_server_has_gone_the_game_goes_on_with_another_one()
    {
        played.ReachMainScreen();
        // The start itself asks once more.
        played.Engine.Run(120);
        var (game, start, tries) = (played.Game, ConfigManager.StartLocalServer!, 0);
        // The game that had it is still saving.
        ConfigManager.StartLocalServer = () => ++tries > 1 ? start() : throw new IOException("another server is here");
        played.ReplaceServer();
        played.Until(() => game.IsDestroyed);
        played.ReachMainScreen();
    }

    /// <summary>Both end the connection at once, and the next one as well.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_server_that_refuses_or_repeats_itself_is_tried_a_few_times(bool refuses)
    {
        using var wire = new Wire(played.Server.Port) { Refuses = refuses, RepeatsProfile = !refuses };
        var start = ConfigManager.StartLocalServer;
        ConfigManager.StartLocalServer = () => wire.Port;
        played.Until(() => SceneTree.Top.Below<CrashPopupView>() is not null);
        Assert.Equal(Texts.Get("start.trouble.refused"), played.Find<CrashPopupView>().Description.Text);
        Assert.InRange(wire.Connections, 2, 10);

        // Long enough for every other sign that there might be.
        played.Engine.Run(600);
        ConfigManager.StartLocalServer = start;
        // By then the game may have begun after all, and the sign is gone.
        if (SceneTree.Top.Below<CrashPopupView>() is not { } sign)
            Assert.False(refuses);
        else if (refuses)
            played.Engine.Tap(sign.Restart);
        else
            played.Engine.Tap(KeyCode.Escape);
        Assert.Null(SceneTree.Top.Below<CrashPopupView>());
        played.ReachMainScreen();
    }

    [Fact]
    public void A_sign_that_the_game_cannot_begin_goes_when_it_has_begun()
    {
        StartTrouble.Show("start.trouble.title", "start.trouble.server");
        played.ReachMainScreen();
        Assert.Null(SceneTree.Top.Below<CrashPopupView>());
    }

    [Theory]
    [InlineData(typeof(InvalidDataException), "start.trouble.damaged")]
    [InlineData(typeof(UnauthorizedAccessException), "start.trouble.closed")]
    public void A_server_that_does_not_start_is_explained_and_tried_again(Type cause, string text)
    {
        played.ReachMainScreen();
        var (game, start) = (played.Game, ConfigManager.StartLocalServer);
        ConfigManager.StartLocalServer = () => throw (Exception)Activator.CreateInstance(cause)!;
        game.Restart("test");
        played.Until(() => SceneTree.Top.Below<CrashPopupView>() is not null);
        Assert.Equal(Texts.Get(text), played.Find<CrashPopupView>().Description.Text);
        ConfigManager.StartLocalServer = start;
        played.Engine.Tap(played.Find<CrashPopupView>().Restart);
        played.ReachMainScreen();
        played.Engine.Faults.Clear();
    }

    [Fact]
    public void A_server_with_content_that_nobody_can_get_is_named_as_the_cause()
    {
        played.ReachMainScreen();
        played.Game.ContentManager.LoadContent(new() { modelMD5 = "another" }, null);
        played.Until(() => SceneTree.Top.Below<CrashPopupView>() is not null);
        Assert.Equal(Texts.Get("start.trouble.elsewhere"), played.Find<CrashPopupView>().Description.Text);
        played.Engine.Tap(played.Find<CrashPopupView>().Restart);
        played.ReachMainScreen();
        played.Engine.Faults.Clear();
    }

    /// <summary>It has gone from the design since he was there, or the server names none.</summary>
    [Theory]
    [InlineData("gone")]
    [InlineData(null)]
    public void Whose_water_is_no_more_begins_at_another_one(string? water)
    {
        Hear<MyProfileReply>(reply => reply.playerInfo!.currentFishery = water);
        played.ReachMainScreen();
        Assert.Equal("lake", played.Game.FisheryManager.CurrentFisheryModel!.Id);
    }

    [Fact]
    public void A_server_that_names_itself_leads_nowhere_else()
    {
        Hear<HelloWorldReply>(reply =>
            reply.configuration = new() { tcpServerUrl = "127.0.0.1", tcpServerPort = played.Server.Port }
        );
        var game = played.Game;
        played.ReachMainScreen();
        Assert.Same(game, played.Game);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_has_to_agree_first_plays_as_soon_as_the_server_knows(bool isToldLater)
    {
        Hear<LoginReply>(reply => reply.rodo = new());
        if (isToldLater)
            played.Refuse<ClaimRodoRequest>();
        played.UntilOpen<GDPRState>();
        played.Engine.Run(40);
        played.Engine.Tap(played.Find<GDPRView>().playButton);
        if (isToldLater)
        {
            played.Engine.Run(40);
            Assert.IsType<GDPRState>(played.Window);
            played.Server.Tell(new ClaimRodoReply());
        }
        played.UntilOpen<MainScreenWindowState>();
        Assert.Null(SceneTree.Top.Below<ToastElement>());
    }

    /// <summary>Another server says it otherwise.</summary>
    void Hear<T>(Action<T> change)
        where T : ProtoMessage
    {
        played.Until(() => played.Game is not null);
        played.Game.ConnectionManager.Add(new OtherWords<T>(change));
    }

    sealed class OtherWords<T> : StubRequestProcessor
        where T : ProtoMessage
    {
        public OtherWords(Action<T> change) =>
            Inspect<T>(reply =>
            {
                change(reply);
                return true;
            });
    }

    [Fact]
    public void Who_has_an_old_version_is_told_so_until_he_has_a_new_one()
    {
        foreach (var isCurrent in (bool[])[false, false, true])
        {
            Game? before = played.Game;
            played.Until(() => played.Game is { } next && next != before);
            played.Game.ConnectionManager.Add(new Judge { IsCurrent = isCurrent });
            if (isCurrent)
                break;
            played.Until(() => SceneTree.Top.Below<CrashPopupView>() is not null);
            var sign = played.Find<CrashPopupView>();
            Assert.Equal(Texts.Get("update_version_title"), sign.Title.Text);
            // The program names no page where the new one is.
            Assert.Equal(Texts.Get("crash_popup_restart"), sign.RestartText.Text);
            // He reads it each time.
            played.Engine.Run(30);
            played.Engine.Tap(sign.Restart);
        }
        played.ReachMainScreen();
    }

    /// <summary>Says in the server's place whether this version may play.</summary>
    sealed class Judge : RequestProcessor
    {
        public bool IsCurrent { get; init; }

        public override AcceptResponseMode AcceptResponse(ProtoMessage response) =>
            response is HelloWorldReply ? AcceptResponseMode.Accept : AcceptResponseMode.NoAccept;

        public override bool ProcessResponse(ProtoMessage response)
        {
            ((HelloWorldReply)response).isVersionCurrent = IsCurrent;
            return true;
        }
    }
}
