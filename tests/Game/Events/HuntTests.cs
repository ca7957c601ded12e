using Tarnhook.Content;
using Tarnhook.Features.BossHunt;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Events;

public sealed class HuntTests : IDisposable
{
    readonly Headless engine = new();

    public HuntTests() => LiveContent.Init(ShippedContent.Read());

    public void Dispose()
    {
        engine.Dispose();
        LiveContent.Reset();
    }

    /// <summary>The server tells of the stretches in their order, also of one whose design it has not sent.</summary>
    [Theory]
    [InlineData("abc", "123")]
    [InlineData("bc", "23")]
    [InlineData("ac", "13")]
    public void A_stretch_without_a_design_leaves_the_others_where_they_are(string designed, string times)
    {
        var design = new BossHuntDynamicModel
        {
            id = "hunt",
            segment = new() { sectionIds = { "a", "b", "c" } },
        };
        var content = new BossHuntContentModel(design);
        var info = new BossHuntInfo { bossHuntId = "hunt" };
        foreach (var time in (int[])[1, 2, 3])
            info.sections.Add(new() { repetitionNo = time });
        var hunt = new BossHuntModel(
            content,
            content.Segment,
            new(new()),
            [
                .. designed.Select(id => new BossHuntSectionContentModel(
                    new() { id = $"{id}", milestones = { new BossHuntSectionMilestoneDynamicModel() } }
                )),
            ],
            [],
            [],
            new("TICKET"),
            null,
            null,
            info
        );
        Assert.Equal(times, string.Concat(hunt.SectionModels.Select(section => section.RepetitionNo)));
    }
}
