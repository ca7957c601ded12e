using Tarnhook.Protocol;

namespace Tarnhook.Tests.Core;

public sealed class RequestsProfilerTests
{
    /// <param name="expected">Of two batches with the same requests, asked one after the other, those that are told of.</param>
    [Theory]
    [InlineData(true, 1, 1)]
    [InlineData(true, 0, 0)]
    [InlineData(false, 1, 0)]
    public void Requests_are_told_of_once_in_a_while_if_the_design_wants_that(bool isWanted, float share, int expected)
    {
        var profiler = new RequestsProfilerProcessor
        {
            UseTransactions = isWanted,
            RequestsTransactionsSampleRate = share,
        };
        var told = 0;
        for (int batch = 0; batch < 2; batch++)
        {
            profiler.OnRequestActionStarted(batch, [new MyProfileRequest()]);
            profiler.OnRequestActionFinished(batch);
            told += profiler.LastRequestName == nameof(MyProfileRequest) ? 1 : 0;
        }
        Assert.Equal(expected, told);
    }
}
