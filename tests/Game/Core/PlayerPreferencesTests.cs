namespace Tarnhook.Tests.Core;

public sealed class PlayerPreferencesTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-choices-").FullName;
    readonly Headless engine = new();

    public PlayerPreferencesTests() => Files.Use(folder);

    public void Dispose()
    {
        engine.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    static PlayerPreferencesManager Begin()
    {
        var manager = new PlayerPreferencesManager();
        manager.OnCreated();
        return manager;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_choice_is_kept_once_another_program_lets_the_file_go(bool isOver)
    {
        var manager = Begin();
        // What nobody can replace, as on Windows a file that is being read.
        var file = Path.Combine(Files.Persistent, "config");
        File.Delete(file);
        Directory.CreateDirectory(Path.Combine(file, "held"));
        manager.Preferences.MusicEnabled = false;
        engine.Run(60);
        Directory.Delete(file, recursive: true);
        if (isOver)
            manager.OnGameStopped();
        else
            engine.Run(6 * 60);
        Assert.False(Begin().Preferences.MusicEnabled);
    }

    /// <summary>Else a folder from a fast machine would make a slow one paint more than it can, for ever.</summary>
    [Fact]
    public void What_is_right_for_one_graphics_card_is_sought_anew_on_another()
    {
        var manager = Begin();
        manager.MeetCard("fast");
        manager.QualityLevel = QualityLevel.FANTASTIC;
        manager.Preferences.QualityAdaptationStability = 9;

        manager = Begin();
        manager.MeetCard("fast");
        Assert.Equal(
            (QualityLevel.FANTASTIC, 9),
            (manager.QualityLevel, manager.Preferences.QualityAdaptationStability)
        );
        manager.MeetCard("slow");
        Assert.Equal((QualityLevel.NONE, 0), (manager.QualityLevel, manager.Preferences.QualityAdaptationStability));
    }

    /// <summary>A driver that has been renewed may call the same card by another name.</summary>
    [Fact]
    public void What_the_player_has_chosen_outlasts_another_graphics_card()
    {
        var manager = Begin();
        manager.MeetCard("fast");
        manager.ChooseQuality(QualityLevel.FASTEST);

        manager = Begin();
        manager.MeetCard("fast, renewed");
        Assert.Equal(QualityLevel.FASTEST, manager.ChosenQuality);
        manager.ChooseQuality(QualityLevel.NONE);
        Assert.Equal(QualityLevel.NONE, Begin().QualityLevel);
    }
}
