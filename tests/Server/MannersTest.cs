using Tarnhook.Server.Account;

namespace Tarnhook.Server.Tests;

public sealed class MannersTest
{
    [Theory]
    [InlineData("", true)]
    [InlineData("Greetings from Scunthorpe: shiitake, classic, Hurrikan!", true)]
    [InlineData("You SH1T!", false)]
    [InlineData("so eine Scheiße", false)]
    [InlineData("fuuucking luck", false)]
    [InlineData("Fück, fu\u0301ck", false)]
    public void Rude_words_are_found_however_they_are_written(string text, bool isAcceptable) =>
        Assert.Equal(isAcceptable, Manners.IsAcceptable(text));
}
