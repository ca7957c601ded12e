using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Tests.Mvc;

public sealed class ModelLoaderTests
{
    readonly List<(string Id, Action<int> Answer)> asked = [];
    readonly List<string> heard = [];

    [Theory]
    [InlineData(false, "first 1, again 1, second 2, late 1")]
    [InlineData(true, "second 2, late 1")]
    public void Each_model_is_fetched_once_for_all_who_still_want_it(bool tracksLast, string expected)
    {
        var loader = new ModelLoader<string, int>((id, answer) => asked.Add((id, answer)), tracksLast);
        loader.Load("a", Hear("first"));
        loader.Load("a", Hear("again"));
        loader.Load("b", Hear("second"));
        Assert.Equal(["a", "b"], asked.Select(each => each.Id));
        asked[0].Answer(1);
        asked[1].Answer(2);
        loader.Load("a", Hear("late"));
        Assert.Equal(2, asked.Count);
        Assert.Equal(expected, string.Join(", ", heard));
    }

    [Fact]
    public void A_released_one_tells_nobody()
    {
        var loader = new ModelLoader<string, int>((id, answer) => asked.Add((id, answer)));
        loader.Load("a", Hear("first"));
        loader.Release();
        asked[0].Answer(1);
        loader.Load("b", Hear("second"));
        Assert.Empty(heard);
        Assert.Single(asked);
    }

    Action<int> Hear(string who) => model => heard.Add($"{who} {model}");
}
