using System.Text.Json;
using Tarnhook.Framework.Common;
using Tarnhook.Net;

namespace Tarnhook.Tests.Net;

public sealed class DeviceHealthTests : IDisposable
{
    public void Dispose() => Config.File.Modify("deviceHealth", "");

    [Fact]
    public async Task Without_a_service_the_usual_stands() =>
        Assert.Equal(new GraphicsSettings(), await CinderjugService.RequestRecommendedGraphicsSettings());

    [Theory]
    [InlineData("""{"result":{"fps":30,"Scaling":0.75}}""", 30, .75f)]
    [InlineData("""{"result":null}""", 0, 1)]
    [InlineData("nonsense", 0, 1)]
    public async Task A_service_may_leave_out_what_it_does_not_know(string answer, int fps, float scaling)
    {
        var (service, address) = LocalService.Listen();
        Config.File.Modify("deviceHealth", address);
        var asked = service.GetContextAsync();
        var settings = CinderjugService.RequestRecommendedGraphicsSettings();
        var call = await asked;
        var packet = (await JsonDocument.ParseAsync(call.Request.InputStream)).RootElement;
        call.Response.OutputStream.Write(System.Text.Encoding.UTF8.GetBytes(answer));
        call.Response.Close();
        Assert.Equal("getQuality", packet.GetProperty("method").GetString());
        Assert.Equal(new GraphicsSettings { FpsCap = fps, ResolutionScaling = scaling }, await settings);
        service.Close();
    }
}
