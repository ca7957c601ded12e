namespace Tarnhook.Engine.Tests;

public sealed class LinkTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-links-").FullName;

    public void Dispose()
    {
        Links.StopListening();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void A_link_reaches_the_program_that_runs_and_else_starts_one()
    {
        List<string> opened = [];
        Files.Use(folder);
        Assert.False(Links.HandOver("name://first"));
        Links.Listen(opened.Add);
        Assert.False(Links.Look(0));
        Assert.True(Links.HandOver("name://second"));
        Assert.True(Links.Look(10));
        Assert.False(Links.Look(20));
        Links.StopListening();
        Assert.False(Links.HandOver("name://third"));
        Assert.Equal(["name://second"], opened);
    }

    [Theory]
    [InlineData("/opt/Name", "Exec=/opt/Name %u")]
    [InlineData("/my games/100% \"$1\"/Name", "Exec=\"/my games/100%% \\\\\"\\\\$1\\\\\"/Name\" %u")]
    public void The_desktop_finds_the_program_wherever_it_lies(string program, string line) =>
        Assert.Contains(line, LinkOwner.EntryFor("name", "Name", program).Split('\n'));
}
