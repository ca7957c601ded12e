using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Profile;
using Tarnhook.Framework.Root;
using Tarnhook.Gear;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;
using Tarnhook.Tests.Play.Fishing;

namespace Tarnhook.Tests.Play;

/// <summary>A design that leaves out what it can do without: the game is whole, and nothing leads to what isn't there.</summary>
public sealed class LeftOutTests : IDisposable
{
    readonly List<string> faults = [];

    public LeftOutTests() => EngineLog.Line += Hear;

    public void Dispose() => EngineLog.Line -= Hear;

    void Hear(LogKind kind, string line, string from)
    {
        if (kind is LogKind.Error or LogKind.Exception or LogKind.Assert)
            lock (faults)
                faults.Add($"{line} {from}");
    }

    [Fact]
    public void Its_signs_are_gone_with_it() =>
        Assert.Equal(
            "settings.title duel.button fishery_collection_title events.board codes clan.find ranks.title",
            string.Join(" ", Play(LeftOut.All))
        );

    [Theory]
    [Trait("Speed", "Slow")]
    [MemberData(nameof(LeftOut.Halves), MemberType = typeof(LeftOut))]
    public void The_game_goes_on_without_half_of_it(int number) => Play(LeftOut.Half(number));

    /// <returns>The planks behind all doors.</returns>
    List<string> Play(GameContent design)
    {
        using var played = new PlayedGame(new Trial(Level: 30));
        played.ReachMainScreen();
        played.Design = design;
        ContentManager.PrepareAhead(Task.FromResult(design));
        // What was on is over by then.
        played.Restart(later: TimeSpan.FromDays(9));
        played.ReachMainScreen();
        played.Engine.Run(200);
        played.Shoot("left-out");
        if (!design.Root.Has("hunt"))
            Assert.Null(Player.FirstTimes.Of(14));
        List<string> planks = [.. played.Game.MainScreenWindowManager.GetPlanks().Select(plank => plank.Key)];

        var game = played.Game;
        Look<LuresAlbumWindowState>(() => game.ShortcutManager.Open(new(ShortcutType.CARD_ALBUM)));
        Look<GearWindowState>(() => game.ShortcutManager.Open(new(ShortcutType.GEAR_WINDOW)));
        Look<ProfileWindowState>(() => game.PlayerManager.OpenPlayerProfile(game.PlayerManager.Player.Profile.Id));
        new Angler(played).Catch();
        lock (faults)
            Assert.True(faults.Count == 0, string.Join('\n', faults));
        return planks;

        void Look<T>(Action open)
            where T : IState
        {
            open();
            played.UntilOpen<T>();
            played.Engine.Run(60);
            played.Shoot("left-out-" + typeof(T).Name);
            game.GameStateMachine.BackToMainscreen();
            played.UntilOpen<MainScreenWindowState>();
        }
    }
}
