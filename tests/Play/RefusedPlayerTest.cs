using System.Collections.Concurrent;
using Tarnhook.Engine;
using Tarnhook.Features.Rewards;
using Tarnhook.Gear.Packs;
using Tarnhook.Net;
using Tarnhook.Protocol;
using Tarnhook.Server;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>
/// Somebody who presses whatever there is, while the server refuses half of what is asked: he reads why nothing came, or it
/// is asked again until it comes, and nothing is celebrated that he has not got.
/// </summary>
[Trait("Speed", "Slow")]
public sealed class RefusedPlayerTest : IDisposable
{
    /// <summary>Without these there is no game that could be played.</summary>
    static readonly Type[] spared = [typeof(HelloWorld), typeof(LoginRequest), typeof(MyProfileRequest)];

    readonly ConcurrentQueue<(Type Request, bool IsRefused)> asked = new();
    readonly List<string> unheard = [];
    PlayedGame played = null!;

    /// <summary>Seed, level and refusals; more of them for a long play, such as "3/45/500 4/61/500".</summary>
    public static IEnumerable<TheoryDataRow<int, int, int>> Players =>
        (Environment.GetEnvironmentVariable("REFUSED") ?? "1/30/60 2/12/60")
            .Split(' ')
            .Select(each => each.Split('/'))
            .Select(each => new TheoryDataRow<int, int, int>(
                int.Parse(each[0]),
                int.Parse(each[1]),
                int.Parse(each[2])
            ));

    public void Dispose()
    {
        EngineLog.Line -= Hear;
        played.Dispose();
    }

    void Hear(LogKind kind, string line, string from)
    {
        if (line.Contains(UnansweredException.NotHeard))
            unheard.Add(line);
    }

    [Theory]
    [MemberData(nameof(Players))]
    public void Whoever_is_refused_reads_why(int seed, int level, int refusals)
    {
        Random random = new(seed),
            trouble = new(seed);
        played = new(new Trial(level));
        played.ReachMainScreen();
        EngineLog.Line += Hear;
        played.Server.Trouble = request =>
        {
            if (spared.Contains(request.GetType()))
                return;
            bool isRefused = trouble.Next(2) == 0;
            asked.Enqueue((request.GetType(), isRefused));
            RefusedException.Unless(!isRefused, "not now");
        };
        List<string> silent = [],
            celebrated = [];
        int sinceGiven = 0;
        while (refusals > 0)
        {
            asked.Clear();
            var open = played.Game.GameStateMachine.States.ToArray();
            var deed = $"{played.Window?.Name}: {Press(random)}";
            // Long enough for an answer, and for the window that it opens.
            for (int frame = 0; frame < (asked.IsEmpty ? 12 : 40); frame++)
            {
                played.Engine.Run();
                if (frame % 8 == 0)
                    Thread.Sleep(1);
            }
            silent.AddRange(unheard.Select(line => $"{deed}: {line}"));
            unheard.Clear();
            var requests = asked.ToArray();
            refusals -= requests.Count(each => each.IsRefused);
            // What came a moment ago may be shown only now: frames go by faster than the server answers.
            sinceGiven = requests.Any(each => Brings(each.Request) && !each.IsRefused) ? 0 : sinceGiven + 1;
            if (
                sinceGiven > 2
                && played.Window is RewardsWindowState or SingleRewardWindowState or BoosterCardsState
                && !open.Contains(played.Window)
                && requests.Any(each => Brings(each.Request))
                && requests.All(each => each.IsRefused)
            )
                celebrated.Add($"{deed}: {string.Join(", ", requests.Select(each => each.Request.Name))}");
            Assert.True(played.Engine.Faults.Count == 0, $"{deed}\n{played.Engine.Faults.FirstOrDefault()}");
        }
        Assert.True(silent.Count == 0, string.Join("\n", silent));
        Assert.True(celebrated.Count == 0, string.Join("\n", celebrated));
    }

    /// <summary>A part of a reward is the player's already: it is only kept for him.</summary>
    static bool Brings(Type request) =>
        request != typeof(ClaimRewardPartRequest)
        && ((string[])["Claim", "Buy", "Purchase", "Spin", "Draw", "Open", "Take"]).Any(request.Name.Contains);

    string Press(Random random)
    {
        List<TkButton> buttons = [];
        SceneTree.Top.All(buttons);
        buttons.RemoveAll(button => !button.Running || !button.IsInteractable());
        if (buttons.Count == 0 || random.Next(12) == 0)
        {
            played.Engine.Tap(KeyCode.Escape);
            return "back";
        }
        var button = buttons[random.Next(buttons.Count)];
        played.Engine.Tap(button);
        return $"{button.Node.Parent?.Name}/{button.Node.Name}";
    }
}
