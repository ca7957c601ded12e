using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Clans;
using Tarnhook.Framework.Root;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

/// <summary>A design for clans of real people: what they say can be reported.</summary>
[Trait("Speed", "Slow")]
public sealed class ClanReportTest : IDisposable
{
    readonly PlayedGame played;

    public ClanReportTest()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var rules = design.Root.clanSettings!;
        (rules.reportClanChatButtonEnabled, rules.reportClanChatCooldownSeconds) = (true, 60);
        ContentManager.PrepareAhead(Task.FromResult(design));
        played = new(new Trial(Level: 26), design: design);
        played.ReachMainScreen();
    }

    public void Dispose() => played.Dispose();

    [Fact]
    public void What_somebody_says_to_his_duel_can_be_reported_once_in_a_while()
    {
        played.Game.Command("Membership.Join", ("clan", "2"));
        MainThread.Forget(played.Game.ClanManager.Open());
        played.Until(() => SceneTree.Top.Below<ClanChatBubbleElement>() is not null);
        var author = new PlayerGeneralInfo
        {
            playerId = 7,
            id = "7",
            name = "Ada",
        };
        played.Game.KilnReporter.Pretend(
            new ClanWallUpdateMessage
            {
                players = { author },
                duels = { Duel(900_001, ""), Duel(900_002, "You all fish like a wet sock") },
            }
        );
        played.Until(() => Duels().Count == 2);
        played.Engine.Run(60);
        played.Shoot("clan-duel-report");
        Assert.Equal([false, true], Duels().Select(duel => duel.reportButton.Node.Active));
        played.Engine.Tap(Duels()[1].reportButton);
        played.Until(() => !Duels()[1].reportButton.Interactable);
        // Nor anything else, for a minute.
        Assert.All(
            played.Game.ClanManager.WallModel.Messages.OfType<ClanChatWallMessage>(),
            chat => Assert.True(chat.IsReportBlocked || chat.IsPlayerTalking)
        );

        ClanDuelResult Duel(long order, string said)
        {
            var side = new ClanDuelResultPlayer { playerProfile = author };
            side.scores.Add(new() { fishId = "perch", score = 5 });
            return new()
            {
                orderNo = order,
                fisheryId = "lake",
                message = said,
                player = side,
                opponent = side,
            };
        }

        List<ClanDuelResultWallElement> Duels()
        {
            List<ClanDuelResultWallElement> all = [];
            SceneTree.Top.All(all);
            return [.. all.OrderBy(duel => (duel.Model as ClanWallMessage)?.Order)];
        }
    }
}
