namespace Tarnhook.Debug;

/// <summary>Brings values to another number: several become their average, few are joined by straight lines.</summary>
public static class DataResampler
{
    /// <returns>false, with the output as it was, when there is nothing to fill it with</returns>
    public static bool Resample(IReadOnlyList<float>? input, int count, List<float> output)
    {
        if (input is not { Count: > 0 and var n } || count < 1)
            return false;
        output.Clear();
        for (int i = 0; i < count; i++)
            output.Add(count < n ? Average(input, i, (float)n / count) : Between(input, i, count));
        return true;
    }

    static float Average(IReadOnlyList<float> input, int at, float ratio)
    {
        int start = (int)(ratio * at),
            end = Math.Min((int)(ratio * (at + 1)), input.Count);
        float sum = 0;
        for (int i = start; i < end; i++)
            sum += input[i];
        return sum / (end - start);
    }

    static float Between(IReadOnlyList<float> input, int at, int count)
    {
        var place = count > 1 ? (float)at / (count - 1) * (input.Count - 1) : 0;
        int from = (int)place,
            to = Math.Min(from + 1, input.Count - 1);
        return float.Lerp(input[from], input[to], place - from);
    }
}
