using Tarnhook.Protocol;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests;

public sealed class NotDoneTest
{
    const string Words = "doesn't do";

    [Fact]
    public void Whoever_brings_another_design_reads_what_this_server_leaves_undone()
    {
        var other = OtherDesign.With(design =>
        {
            design.tabUnlocks.Add(new() { forceTabUnlock = new() { duration = 60 } });
            design.settings!.emailAcquisitionSettings!.showEmailCollectionButton = true;
        });
        using var played = new PlayedServer(content: other);
        Assert.True(SpinWait.SpinUntil(() => played.Log.Count(line => line.Contains(Words)) == 2, 10_000));
        foreach (var field in (string[])["forceTabUnlock", "showEmailCollectionButton"])
            Assert.Single(played.Log, line => line.Contains(Words) && line.Contains(field));
    }

    [Fact]
    public void Ours_asks_for_nothing_that_is_left_undone() =>
        Assert.Empty(new Server.Features([]).Make<NotDone>().SelectMany(each => each.In(PlayedServer.Content.Root)));
}
