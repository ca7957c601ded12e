using System.Globalization;

namespace Tarnhook.Engine.Tests;

public sealed class FirstFramesTests : IDisposable
{
    readonly CultureInfo before = CultureInfo.CurrentCulture;

    public void Dispose() => CultureInfo.CurrentCulture = before;

    /// <summary>Texts may have come before the window is there.</summary>
    [Fact]
    public void How_numbers_are_written_holds_on_in_the_window()
    {
        var german = new CultureInfo("") { NumberFormat = { NumberGroupSeparator = "." } };
        Assert.True(new FirstFrames(() => CultureInfo.CurrentCulture = german, goesOn: false).HandOver());
        Assert.Equal("31.524", 31_524.ToString("N0", CultureInfo.CurrentCulture));
    }
}
