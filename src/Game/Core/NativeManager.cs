using Tarnhook.Protocol;

namespace Tarnhook;

public partial class Game
{
    public NativeManager NativeManager { get; private set; } = null!;
}

/// <summary>What the game needs to know of the machine and its installation.</summary>
public sealed partial class NativeManager : AbstractGameManager
{
    const string DeviceAuthIdPlayerPrefsKey = "_AuthId_";

    public OperatingSystemType OperatingSystemType => OperatingSystemType.ANDROID;

    /// <summary>As the server calls it; content picks its rows by it.</summary>
    public string Platform => "ANDROID";

    /// <summary>By which the server knows this installation; none before the first hello.</summary>
    public static string? GetAuthId() => Prefs.Text(DeviceAuthIdPlayerPrefsKey) is { Length: > 0 } id ? id : null;

    public static void SetAuthId(string authId)
    {
        Prefs.Set(DeviceAuthIdPlayerPrefsKey, authId);
        Prefs.Flush();
    }

    /// <summary>Whoever starts the game next is new to the server.</summary>
    public static void ForgetAuthId() => Prefs.Delete(DeviceAuthIdPlayerPrefsKey);

    public void Quit() => Desktop.Quit();
}
