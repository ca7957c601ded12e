using Tarnhook.Content;
using Tarnhook.Rendering.Quality;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Rendering;

/// <summary>How the quality finds its level.</summary>
public sealed class QualityAdapterTests
{
    sealed class Adapted : IAdaptable<QualityLevel>
    {
        public int Flickering { get; set; }
        public int Stability { get; set; }
        public bool LastMoveWasDown { get; set; }
        public QualityLevel Level { get; set; } = QualityLevel.GOOD;
    }

    /// <param name="moves">up, down, or = for a level that is kept</param>
    /// <param name="stableAfter">the move that settles it; 0 for none</param>
    [Theory]
    [InlineData("===", 3, QualityLevel.GOOD)]
    [InlineData("==-==", 0, QualityLevel.SIMPLE)]
    [InlineData("-+-", 3, QualityLevel.SIMPLE)]
    [InlineData("+-+-", 4, QualityLevel.GOOD)]
    [InlineData("+++++", 5, QualityLevel.FANTASTIC)]
    [InlineData("-----", 0, QualityLevel.FASTEST)]
    public void A_level_is_settled_when_it_holds_or_when_it_only_goes_to_and_fro(
        string moves,
        int stableAfter,
        QualityLevel level
    )
    {
        var adapted = new Adapted();
        var (done, stable) = (0, 0);
        var adapter = new QualityAdapter(adapted, 3, () => stable = stable == 0 ? done : stable);
        foreach (var move in moves)
        {
            done++;
            switch (move)
            {
                case '+':
                    adapter.IncreaseLevel();
                    break;
                case '-':
                    adapter.DecreaseLevel();
                    break;
                default:
                    adapter.KeepLevel();
                    break;
            }
        }
        Assert.Equal((stableAfter, level), (stable, adapted.Level));
    }

    /// <param name="memory">Megabytes of the graphics card; 0 where it does not tell.</param>
    [Theory]
    [InlineData(1000, 0, QualityLevel.GOOD)]
    [InlineData(1000, 900, QualityLevel.FASTEST)]
    [InlineData(1000, 3500, QualityLevel.SIMPLE)]
    [InlineData(1000, 16000, QualityLevel.FANTASTIC)]
    [InlineData(0, 900, QualityLevel.GOOD)]
    public void The_first_start_begins_with_what_the_card_has_memory_for(int each, int memory, QualityLevel expected)
    {
        var design = ShippedContent.Read();
        foreach (var level in design.qualityLevelTable)
            level.minimalGpuRam = each * ((int)level.level + 1);
        LiveContent.Init(design);
        Assert.Equal(expected, QualityManager.LevelFor(memory));
        LiveContent.Reset();
    }
}
