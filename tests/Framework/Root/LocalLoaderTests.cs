namespace Tarnhook.Framework.Tests.Root;

public sealed class LocalLoaderTests
{
    [Fact]
    public void A_missing_picture_is_a_failure_and_no_grey_patch()
    {
        using var engine = new Headless();
        var loader = new LocalLoader();
        var nowhere = LoadEntry.CreateFromResource("fish/of-nobody");
        var loading = loader.LoadAsync<Art>(nowhere);
        engine.Await(loading);
        Assert.Equal((false, LoadingErrorType.MissingAsset), (loading.Result.Success, loading.Result.ErrorType));
        Assert.Equal("Resource fish/of-nobody not found", loading.Result.Error);
        Assert.Null(loader.Load<Art>(nowhere));
    }
}
