using System.Text;
using Tarnhook.Content;
using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public MemoryFootprintCollectorManager MemoryFootprintCollectorManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly ContentRecord<
            MemoryFootprintSettingsProto,
            MemoryFootprintSettingsContentModel
        > memoryFootprintSettings = new(
            113,
            "MemoryFootprintSettings",
            c => c.memoryFootprintSettings,
            r => new(r ?? new())
        );

        public static MemoryFootprintSettingsContentModel MemoryFootprintSettings => memoryFootprintSettings.Value;
    }

    /// <summary>Whether memory is measured, and how much of it is kept.</summary>
    public sealed class MemoryFootprintSettingsContentModel(MemoryFootprintSettingsProto proto)
    {
        public bool LoggingEnabled => proto.loggingEnabled;
        public bool VerboseLogging => proto.verboseLogging;
        public int VerboseLoggingEntriesCount => proto.verboseLoggingEntriesCount;
    }
}

namespace Tarnhook.Debug
{
    /// <summary>
    /// Notes how much memory the game uses after each change of windows: when the design data asks for it, and always for
    /// makers.
    /// </summary>
    public sealed class MemoryFootprintCollectorManager : AbstractGameManager
    {
        const string TAG = "Memory",
            FileName = "MemoryFootprint.csv";
        const int KeptForMakers = 500;

        static readonly (string Name, Func<long> Bytes)[] counters =
        [
            ("Texture Memory", static () => AssetFiles.PictureBytes),
            ("GC Used Memory", static () => GC.GetTotalMemory(false)),
            ("GC Reserved Memory", static () => GC.GetGCMemoryInfo().TotalCommittedBytes),
            ("System Used Memory", static () => Environment.WorkingSet),
        ];

        readonly Queue<(string State, long[] Bytes)> footprints = [];
        int size;
        bool outOfMemoryLogSent;

        public bool IsInitialized { get; private set; }
        public long TotalMaxUsedMemory { get; private set; }

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            var settings = LiveContent.MemoryFootprintSettings;
            if (IsInitialized || !settings.LoggingEnabled && !Config.DebugControlsEnabled)
                return;
            size =
                Config.DebugControlsEnabled ? KeptForMakers
                : settings.VerboseLogging ? Math.Max(1, settings.VerboseLoggingEntriesCount)
                : 1;
            IsInitialized = true;
            Game.GameStateMachine.AfterStateChanged += AfterStateChanged;
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            Game.GameStateMachine.AfterStateChanged -= AfterStateChanged;
            IsInitialized = false;
        }

        /// <summary>A line for each state that was entered, in whole megabytes.</summary>
        public string GetMemoryDump()
        {
            var text = new StringBuilder().AppendJoin(',', ["", .. counters.Select(counter => counter.Name)]);
            foreach (var (state, bytes) in footprints)
                text.AppendLine().AppendJoin(',', [state, .. bytes.Select(Megabytes)]);
            return text.ToString();
        }

        public string GetCachedMaxMemoryUsage() => $"Max memory footprint: {Megabytes(TotalMaxUsedMemory)} MB";

        /// <returns>where it is</returns>
        [Cheat(CheatTab.MISC, 4, "Save memory dump")]
        public string DumpDataToDevice()
        {
            Need();
            var path = Path.Combine(Files.Notes, FileName);
            File.WriteAllText(path, GetMemoryDump());
            Log.Info($"[memory_file_path]:{path}", TAG);
            return path;
        }

        [Cheat(CheatTab.MISC, 5, "Low memory warning")]
        public string LowMemoryWarning()
        {
            Need();
            Log.Error($"Low device memory footprint.\n{GetMemoryDump()}");
            return GetMemoryDump();
        }

        void Need()
        {
            if (!IsInitialized)
                throw new CheatException("Memory is not measured before the design data is there");
        }

        internal void AfterStateChanged(IState? state)
        {
            footprints.Enqueue((state?.Name ?? "", [.. counters.Select(counter => counter.Bytes())]));
            if (footprints.Count > size)
                footprints.Dequeue();
            TotalMaxUsedMemory = Math.Max(TotalMaxUsedMemory, Environment.WorkingSet);
            var machine = GC.GetGCMemoryInfo();
            if (outOfMemoryLogSent || machine.MemoryLoadBytes < machine.HighMemoryLoadThresholdBytes)
                return;
            outOfMemoryLogSent = true;
            Log.Warning($"Little memory is left on this machine. {GetCachedMaxMemoryUsage()}\n{GetMemoryDump()}", TAG);
        }

        /// <summary>The next whole one: what is there at all is no 0.</summary>
        static string Megabytes(long bytes) => $"{(long)Math.Ceiling(bytes / 1e6)}";
    }
}
