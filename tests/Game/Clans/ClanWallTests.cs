using Tarnhook.Features.Clans;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Clans;

public sealed class ClanWallTests
{
    /// <summary>One post of a newer version must not cost all the others.</summary>
    [Fact]
    public void What_this_version_does_not_know_is_left_out_of_the_wall()
    {
        using var played = new PlayedGame();
        var author = new PlayerGeneralInfo
        {
            playerId = 7,
            id = "7",
            name = "Ada",
        };
        ClanDuelResultPlayer Side(string fish)
        {
            var side = new ClanDuelResultPlayer { playerProfile = author };
            side.scores.Add(new() { fishId = fish, score = 5 });
            return side;
        }
        var update = new ClanWallUpdateMessage
        {
            players = { author },
            chats =
            {
                new ClanChatInfo
                {
                    orderNo = 1,
                    authorId = 7,
                    message = "Hello",
                },
            },
            duels =
            {
                new ClanDuelResult
                {
                    orderNo = 2,
                    player = Side("perch"),
                    opponent = Side("moonfish"),
                },
                new ClanDuelResult
                {
                    orderNo = 3,
                    fisheryId = "lake",
                    player = Side("perch"),
                    opponent = Side("perch"),
                },
            },
            announcements =
            {
                new ClanAnnouncement
                {
                    orderNo = 4,
                    authorId = 7,
                    type = (ClanAnnouncement.Type)99,
                },
            },
            achievements =
            {
                new ClanMembersAchievements
                {
                    orderNo = 5,
                    authorId = 7,
                    type = (ClanMembersAchievements.Type)99,
                },
            },
        };
        var wall = new ClanWallModel();
        wall.Update(update, played.Player.Backpack.Lures);
        Assert.Equal([1, 3], wall.Messages.Select(post => post.Order));
    }
}
