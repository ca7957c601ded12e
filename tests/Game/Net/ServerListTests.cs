using System.Net;
using System.Text;
using Tarnhook.Net;

namespace Tarnhook.Tests.Net;

public sealed class ServerListTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-servers-").FullName;
    readonly HttpListener service;
    readonly string address;
    string answer = "";
    string asked = "";
    readonly ConfigFile before = Config.File;

    public ServerListTests()
    {
        Files.Use(folder);
        (service, address) = LocalService.Listen();
        _ = Task.Run(Answer);
    }

    public void Dispose()
    {
        Config.File = before;
        service.Close();
        Prefs.Flush();
        Directory.Delete(folder, recursive: true);
    }

    async Task Answer()
    {
        while (service.IsListening)
        {
            var call = await service.GetContextAsync();
            using (var reader = new StreamReader(call.Request.InputStream))
                asked = await reader.ReadToEndAsync() + call.Request.Headers["CF-Access-Client-Id"];
            call.Response.OutputStream.Write(Encoding.UTF8.GetBytes(answer));
            call.Response.Close();
        }
    }

    [Theory]
    [InlineData("a", "Here", "/play", "SSL", "a", "/play", ServerProtocol.SSL)]
    [InlineData(null, "Here", null, null, "Here", "/", ServerProtocol.NORMAL)]
    [InlineData("", "Here", "", "7", "Here", "/", ServerProtocol.NORMAL)]
    public void What_a_server_leaves_out_of_the_way_to_another_has_a_meaning(
        string? id,
        string name,
        string? path,
        string? protocol,
        string toldId,
        string askedPath,
        ServerProtocol spoken
    )
    {
        var server = ConfigModel.From(
            new()
            {
                serverId = id,
                serverName = name,
                tcpServerPath = path,
                tcpServerProtocol = protocol,
            }
        );
        // The next start reads it from where it was kept.
        foreach (var config in new[] { server, ConfigModel.Parse(server.ToJson())! })
            Assert.Equal(
                (toldId, askedPath, spoken),
                (config.ServerId, config.TcpServerPath, config.TcpServerProtocol)
            );
    }

    [Fact]
    public async Task Servers_that_run_for_makers_are_asked_for_and_remembered()
    {
        var servers = new ConfigManagerService($"address={address}\r\nid=me");
        answer = """
            {"jsonrpc":"2.0","id":1,"result":{"configs":[
                {"serverName":"a","tcpServerPort":7,"serverStatus":{"pid":12}},{"serverName":"b","serverStatus":null,"httpServerUrl":null},
                {"serverName":null},null]}}
            """;
        Assert.True(await servers.Refresh());
        Assert.Equal(
            """{ "method": "getAllDevelopmentClientConfigurations", "id": 1, "jsonrpc": "2.0", "params": {} }me""",
            asked
        );
        Assert.Equal(["a", "b"], ConfigManagerService.GetConfigs().Select(each => each.ServerName));
        Assert.Equal(
            (7, 12),
            (ConfigManagerService.GetConfigs()[0].TcpServerPort, ConfigManagerService.GetConfigs()[0].ServerPid)
        );

        // Those of the last time stay.
        answer = """{"jsonrpc":"2.0","id":1,"result":{"configs":[]}}""";
        Assert.False(await servers.Refresh());
        Assert.Equal(2, ConfigManagerService.GetConfigs().Count);
    }

    [Fact]
    public void A_program_for_another_server_leads_there_also_who_has_played_on_the_games_own()
    {
        var servers = new ConfigManager();
        servers.Config = servers.CustomConfigs.Single();
        servers.SaveLastConfiguration();
        Config.File = Config.Parse("production = true\nserverName =");
        Assert.Equal("Production A", servers.LoadConfig()!.ServerName);

        servers.Config = servers.Config with { ServerName = "where the server has sent him" };
        servers.SaveLastConfiguration();
        Assert.Equal(servers.Config.ServerName, servers.LoadConfig()!.ServerName);
    }
}
