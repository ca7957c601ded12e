/*
 * Holds the player's choices in memory for the game and writes them back whole whenever they tell
 * of a change. OnCreated takes the result of ReadAhead if that was called before, else reads the
 * file itself. A failed write starts one waiting loop that tries again, and stopping the game
 * makes a last attempt while that loop is open.
 */
using System.Text.Json;
using Tarnhook.Protocol;

namespace Tarnhook;

public partial class Game
{
    public PlayerPreferencesManager PlayerPreferencesManager { get; private set; } = null!;
}

/// <summary>Keeps the player's choices in a file of this machine.</summary>
public partial class PlayerPreferencesManager : AbstractGameManager
{
    const string FILE_PATH = "config";

    /// <summary>Seconds after which a file that another program has held is written again.</summary>
    const float Again = 5;

    static Task<PlayerPreferences?>? ahead;
    bool isLate;

    public PromiseDelegate<PlayerPreferences> OnPlayerPreferencesInitialized { get; } = new();
    public OrderedDelegate<PlayerPreferences> OnPlayerPreferencesUpdated { get; } = new();
    public PlayerPreferences Preferences { get; private set; } = null!;

    public override void OnCreated()
    {
        base.OnCreated();
        // Waits here until the read ahead is done; an exception in it other than the JsonException
        // that Load catches comes out at this point.
        var kept = ahead is { } read ? read.GetAwaiter().GetResult() : Load();
        ahead = null;
        Preferences = kept ?? new();
        // Null stands for a missing file as well as for broken JSON, so in both cases the defaults
        // are written at once.
        if (kept is null)
            Save();
        OnPlayerPreferencesInitialized.Resolve(Preferences);
        Preferences.Register(() =>
        {
            Save();
            OnPlayerPreferencesUpdated.Invoke(Preferences);
        });
        // Comes after Register, so that what a patch changes is saved by the callback above.
        Preferences.ApplyPatches();
    }

    /// <summary>Reads them on another core, before the manager wants them.</summary>
    public static void ReadAhead() => ahead = Task.Run(Load);

    public override void OnGameStopped()
    {
        base.OnGameStopped();
        if (isLate)
            Write();
    }

    void Save()
    {
        // SaveLater sets isLate before its first await, so further failing saves start no second
        // loop.
        if (!Write() && !isLate)
            MainThread.Forget(SaveLater());
    }

    async Task SaveLater()
    {
        isLate = true;
        do await Frames.Seconds(Again);
        while (!IsReleased && !Write());
        isLate = false;
    }

    bool Write() => Files.Write(FILE_PATH, PlainJson.Write(Preferences));

    static PlayerPreferences? Load()
    {
        try
        {
            return Files.Read(FILE_PATH) is { } file ? PlainJson.Read<PlayerPreferences>(file) : null;
        }
        catch (JsonException e)
        {
            Log.Exception("Cannot read the file " + FILE_PATH, e);
            return null;
        }
    }
}
