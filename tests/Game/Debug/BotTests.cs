using Tarnhook.Debug;
using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Debug;

public sealed class BotTests
{
    [Theory]
    [InlineData(10, 1)]
    [InlineData(5, 3)]
    [InlineData(0, 4)]
    public void Equal_points_share_a_place(int points, int place)
    {
        var game = new BattleRoyaleGameInfo();
        game.players.AddRange(new[] { 10, 10, 5 }.Select(each => new BattleRoyaleGamePlayerInfo { points = each }));
        Assert.Equal(place, BattleClient.GetPlace(points, game));
    }

    [Theory]
    [InlineData("dev1", 1234, 7, "https://bots/br/start?server_name=dev1&path=/ws&master_id=1234&player_level=7")]
    [InlineData("", null, null, "https://bots/br/start?server_name=&path=/ws")]
    [InlineData(
        "a&master_id=1",
        null,
        7,
        "https://bots/br/start?server_name=a%26master_id%3D1&path=/ws&player_level=7"
    )]
    public void The_service_for_bots_is_told_which_server_and_whose_room(
        string server,
        int? master,
        int? level,
        string address
    ) =>
        Assert.Equal(
            address,
            BotServiceConnectionManager.AddressOf(
                "https://bots/",
                "br/start",
                new() { ServerName = server, TcpServerPath = "/ws" },
                master,
                level
            )
        );
}
