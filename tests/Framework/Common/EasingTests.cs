namespace Tarnhook.Framework.Tests.Common;

public class EasingTests
{
    [Theory]
    [InlineData(EaseType.Lerp, .25f, .25f)]
    [InlineData(EaseType.InQuart, .5f, .0625f)]
    [InlineData(EaseType.OutSine, .5f, .70710677f)]
    [InlineData(EaseType.InOutExpo, .5f, .5f)]
    [InlineData(EaseType.InOutExpo, .25f, .015625f)]
    [InlineData(EaseType.OutCirc, .5f, .8660254f)]
    [InlineData(EaseType.OutElastic, .1f, 1.25f)]
    [InlineData(EaseType.InOutElastic, .5f, .5f)]
    [InlineData(EaseType.OutBack, .5f, 1.0876975f)]
    [InlineData(EaseType.InOutBack, .25f, -.0996818f)]
    [InlineData(EaseType.OutBounce, .5f, .765625f)]
    [InlineData(EaseType.InBounce, .5f, .234375f)]
    [InlineData(EaseType.InOutBounce, .75f, .8828125f)]
    public void Courses(EaseType type, float at, float expected) =>
        Assert.Equal(expected, Easing.Ease(type, at), .00001f);

    [Fact]
    public void Every_course_leads_from_one_value_to_the_other()
    {
        foreach (var type in Enum.GetValues<EaseType>())
        {
            Assert.Equal(2, Easing.Ease(type, 2, 6, -.1f));
            Assert.Equal(2, Easing.Ease(type, 2, 6, .0001f), .1f);
            Assert.Equal(6, Easing.Ease(type, 2, 6, .9999f), .1f);
            Assert.Equal(6, Easing.Ease(type, 2, 6, 1.2f));
            Assert.Equal(3, Easing.Ease(type, 3, 3, .4f));
        }
        Assert.Equal(1.2f, Easing.Ease(EaseType.Lerp, 0, 1, 1.2f, clamp: false));
    }
}
