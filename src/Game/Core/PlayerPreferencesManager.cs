using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Tarnhook;

public partial class Game
{
    public PlayerPreferencesManager PlayerPreferencesManager { get; private set; } = null!;
}

/// <summary>Keeps the player's choices in a file of this machine.</summary>
public partial class PlayerPreferencesManager : AbstractGameManager
{
    const string FILE_PATH = "config";

    /// <summary>Only the choices themselves, none of what every model has.</summary>
    static readonly JsonSerializerOptions options = new()
    {
        TypeInfoResolver = new DefaultJsonTypeInfoResolver
        {
            Modifiers =
            {
                static type =>
                {
                    for (var i = type.Properties.Count - 1; i >= 0; i--)
                        if (
                            type.Properties[i].Set is null
                            || typeof(UpdatableModel).GetProperty(type.Properties[i].Name) is not null
                        )
                            type.Properties.RemoveAt(i);
                },
            },
        },
    };

    public PromiseDelegate<PlayerPreferences> OnPlayerPreferencesInitialized { get; } = new();
    public OrderedDelegate<PlayerPreferences> OnPlayerPreferencesUpdated { get; } = new();
    public PlayerPreferences Preferences { get; private set; } = null!;

    public override void OnCreated()
    {
        base.OnCreated();
        var kept = Load();
        Preferences = kept ?? new();
        if (kept is null)
            Save();
        OnPlayerPreferencesInitialized.Resolve(Preferences);
        Preferences.Register(() =>
        {
            Save();
            OnPlayerPreferencesUpdated.Invoke(Preferences);
        });
        Preferences.ApplyPatches();
    }

    void Save() => FileUtils.SaveToFile(Preferences, FILE_PATH, options);

    static PlayerPreferences? Load() =>
        FileUtils.FileExists(FILE_PATH) ? FileUtils.LoadFromFile<PlayerPreferences>(FILE_PATH, options) : null;
}
