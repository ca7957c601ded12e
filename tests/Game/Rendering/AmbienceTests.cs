using Tarnhook.Rendering;

namespace Tarnhook.Tests.Rendering;

public sealed class AmbienceTests
{
    [Fact]
    public void Each_tap_brings_the_next_answer_whether_or_not_the_last_one_came()
    {
        var played = new List<int>();
        var answers = new FisheryEvent
        {
            Actions = [new(() => played.Add(0)), new(() => played.Add(1), Probability: -1), new(() => played.Add(2))],
        };
        for (int i = 0; i < 5; i++)
            answers.Play();
        Assert.Equal([0, 2, 0], played);
    }
}
