using Tarnhook.Engine;

namespace Tarnhook.Framework.Common;

/// <summary>What this build is and how it is set, read from the text file "config" beside the program.</summary>
public static class Config
{
    public const string SERVER_NAME = "serverName";
    public const string VERSION_CODE = "versionCode";
    public const string SERVER_INDEX = "serverIndex";

    const string WithoutFile = """
        variant = desktop
        serverName = local
        serverIndex = 0
        versionCode = 100
        """;

    static readonly EnvironmentParam<bool> fpsCounterEnabled = new(production: false, develop: true);
    static ConfigFile? file;

    /// <summary>The file behind the settings; another one may be put in before the game starts.</summary>
    public static ConfigFile File
    {
        get => file ??= Read();
        set => file = value;
    }

    public static bool ProductionEnvironment => File.GetBool("production");
    public static int VersionCode => File.GetInt(VERSION_CODE);
    public static int ConfigIndex => File.GetInt(SERVER_INDEX);
    public static string? ConfigName => File.GetString(SERVER_NAME);
    public static string? ProductionId =>
        ConfigIndex switch
        {
            0 => "production_a",
            1 => "production_b",
            _ => null,
        };
    public static string? BundleLogFilter => File.GetString("bundleLogFilter");
    public static bool DebugControlsEnabled => !ProductionEnvironment && File.GetBool("debugControlsEnabled");

    /// <summary>Buttons for makers stand in the windows, over what players see there: only once a maker asks for them.</summary>
    public static bool DebugButtonsShown
    {
        get => DebugControlsEnabled && field;
        set;
    }

    /// <summary>Goods for money are on offer, in a store that takes none: for makers, with "store = trial".</summary>
    public static bool HasTrialStore => !ProductionEnvironment && File.GetString("store") == "trial";

    /// <summary>
    /// Who paints: with "graphicsCard = false" always the processor, with "true" also an imitation of a card; else a real
    /// card where there is one.
    /// </summary>
    public static bool? GraphicsCard => bool.TryParse(File.GetString("graphicsCard"), out bool uses) ? uses : null;
    public static bool LogResponseRequestBody => File.GetBool("logResponseRequestBody");
    public static string? HelpshiftFeedbackEmailAddress => File.GetString("supportMailHS");
    public static string HelpshiftFaqUrl => File.GetString("faqUrl") ?? "";
    public static string UpdateAppUrl => File.GetString("updateUrl") ?? "";

    /// <summary>By which services beside the game know it.</summary>
    public static string ApplicationId => "hookvale2-mobile";
    public static string VersionName => Desktop.Version;
    public static int MaxLogFileCount => 5;

    /// <summary>Goes into the check of framed messages, so that frames of other programs are refused. No secret.</summary>
    public static ReadOnlySpan<byte> ProtobufSign => "tarn"u8;

    /// <summary>Frame rate and memory stand in a corner, in development only and once a maker asks for them.</summary>
    public static bool FpsCounterEnabled
    {
        get => fpsCounterEnabled.Value && field;
        set;
    }

    static ConfigFile Read()
    {
        var path = Path.Combine(AppContext.BaseDirectory, "config");
        return Parse(System.IO.File.Exists(path) ? System.IO.File.ReadAllText(path) : "");
    }

    /// <summary>Players write only the lines that they want to have otherwise.</summary>
    public static ConfigFile Parse(string text)
    {
        var lines = text.TrimStart().Split('\n');
        if (lines is [var first, var second, ..] && Sets(first, "production") && Sets(second, "variant"))
            return new(string.Join('\n', lines));
        // The first line chooses the entries of the others.
        var environment = lines.LastOrDefault(line => Sets(line, "production")) ?? "production = false";
        return new($"{environment}\n{WithoutFile}\n{text}");
    }

    static bool Sets(string line, string key) => line.Split('=') is { Length: > 1 } parts && parts[0].Trim() == key;
}

/// <summary>A setting with one value for production and another for development.</summary>
public sealed class EnvironmentParam<T>(T production, T develop)
{
    public T Value => Config.ProductionEnvironment ? production : develop;
}

/// <summary>A setting with a value for each platform.</summary>
public sealed class PlatformParam<T>
{
    readonly Dictionary<Platform, T> parameters = [];
    T? defaultValue;

    public T? Value => parameters.TryGetValue(PlatformHelper.Main, out var value) ? value : defaultValue;

    /// <summary>The first value of a platform counts.</summary>
    public PlatformParam<T> Add(Platform platform, T value)
    {
        parameters.TryAdd(platform, value);
        return this;
    }

    public PlatformParam<T> AddDefault(T value)
    {
        defaultValue = value;
        return this;
    }
}
