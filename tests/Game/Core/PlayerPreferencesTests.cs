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
}
