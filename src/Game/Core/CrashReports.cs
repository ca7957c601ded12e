using Tarnhook.Analytics;
using Tarnhook.Content;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public CrashReportsManager CrashReportsManager { get; private set; } = null!;
    }

    /// <summary>Lines of the log that look like trouble and are none.</summary>
    public static class CrashBlacklist
    {
        public static IReadOnlyList<string> Fragments { get; } =
        [
            "Releasing render texture that is set as Camera.targetTexture",
            "GLES20: vprog textures are used, but not supported",
            "GLSL link error: L0100 GLSL allows exactly two attached shaders (one of each type) per program",
            "GLSL: unsupported array parameter 'kiln_LightColor'",
            "GLSL: unsupported array parameter 'kiln_LightPosition",
            "EGL_BAD_ALLOC: EGL failed to allocate resources for the requested operation",
            "UTF-16 to UTF-8",
            "GLSL link error: L0010 Uniform '_Glossiness' differ on precision",
            "differ on precision",
            "Attempting to complete future before FCM initialized.",
            "Too long loading!",
        ];

        public static bool Has(string text) =>
            Fragments.Any(fragment => text.Contains(fragment, StringComparison.Ordinal));
    }

    /// <summary>Tags by which the server sorts reports. They are kept, so that the next run has them from the start.</summary>
    public static class SentryTagHelper
    {
        const string Names = "customSentryTags";

        static string GetSentryTagKey(string name) => "sentryTag#" + name;

        static string[] Known => Prefs.Text(Names).Split(',', StringSplitOptions.RemoveEmptyEntries);

        public static IReadOnlyDictionary<string, string> GetCachedTags() =>
            Known
                .Distinct()
                .Select(name => (name, Value: Prefs.Text(GetSentryTagKey(name))))
                .Where(each => each.Value.Length > 0)
                .ToDictionary(each => each.name, each => each.Value);

        public static void SynchronizeCachedTags(IReadOnlyCollection<SentryTag> tags)
        {
            foreach (var name in Known)
                Prefs.Delete(GetSentryTagKey(name));
            foreach (var tag in tags)
                Prefs.Set(GetSentryTagKey(tag.tag ?? ""), tag.value ?? "");
            Prefs.Set(Names, string.Join(',', tags.Select(tag => tag.tag)));
            Prefs.Flush();
        }
    }

    /// <summary>
    /// Says in the log of each run who plays, where, and how the server sorts him, and puts what goes wrong into the diary:
    /// together they are the report that a service for crashes would get.
    /// </summary>
    public sealed class CrashReportsManager : AbstractGameManager
    {
        const string Tag = "Report";

        /// <summary>What comes again and again tells nothing new.</summary>
        const int MostReports = 50;

        readonly System.Threading.Lock gate = new();
        readonly HashSet<string> reported = [];

        public static void SetTag(string name, string value) => Log.Info($"{name}: {value}", Tag);

        /// <summary>Something has happened that explains what comes after it.</summary>
        public static void AddSimpleTag(string id) => SetTag(id, "True");

        public override void OnCreated()
        {
            base.OnCreated();
            EngineLog.Line += OnLogEntry;
            Net.CinderjugService.Begin();
        }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            // What goes wrong before the login has a name, too.
            if (PlayerManager.HasCachedPlayerNumber())
            {
                SetTag("user", $"{PlayerManager.GetCachedPlayerNumber()}");
                foreach (var (name, value) in SentryTagHelper.GetCachedTags())
                    SetTag(name, value);
            }
            Game.PlayerManager.login += OnLogin;
            Register<SentryTagsUpdateNotification>(told =>
            {
                foreach (var tag in told.tags)
                    SetTag(tag.tag ?? "", tag.value ?? "");
                SentryTagHelper.SynchronizeCachedTags(told.tags);
            });
        }

        public override void OnConfigConfirmed()
        {
            base.OnConfigConfirmed();
            SetTag("config", Game.ConfigManager.Config?.ServerName ?? "");
        }

        public override void OnGameStopped()
        {
            EngineLog.Line -= OnLogEntry;
            Game.PlayerManager.login -= OnLogin;
            base.OnGameStopped();
        }

        static void OnLogin(string playerId, LoginReply reply)
        {
            SetTag("user", $"{reply.playerNumber}");
            SetTag("registration", $"{reply.registration}");
            SetTag("deviceLanguage", Desktop.Language);
        }

        // On the thread that wrote the line.
        void OnLogEntry(LogKind kind, string entry, string stackTrace)
        {
            if (kind is not (LogKind.Error or LogKind.Exception) || !Diary.IsKept || CrashBlacklist.Has(entry))
                return;
            lock (gate)
                if (reported.Count >= MostReports || !reported.Add(entry))
                    return;
            Diary.Write("exception", [new("description", entry), new("fatal", kind == LogKind.Exception)]);
        }
    }
}
