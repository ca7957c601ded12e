using Tarnhook.Server.Balance;

namespace Tarnhook.Server.Tests;

public class CatchScoreTest
{
    [Theory]
    [InlineData(0.04f, 0, "SMALL")]
    [InlineData(0.5f, 0, "HUGE")]
    [InlineData(1, 0, "LEGENDARY_2")]
    [InlineData(1, 1, "LEGENDARY_5")]
    [InlineData(1, 1.3f, "LEGENDARY_5")]
    public void Size_follows_weight_and_combo(float share, float combo, string size)
    {
        var content = PlayedServer.Content;
        var fish = content.Fish["pike"];
        var score = CatchScore.Of(content, fish, share, combo);
        Assert.Equal(size, content.Root.fishSizeCategoriesTable[score.Size].id);
        Assert.Equal(fish.maxPoints * share * (1 + combo / 2), score.Total, 1f);
    }
}
