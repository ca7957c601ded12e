/*
 * Records a memory reading at each state change of Game.GameStateMachine and hands the readings
 * out as comma-separated text. OnGameModelAvailable reads the settings, picks the counters and how
 * many readings to keep, then subscribes; from there AfterStateChanged fills the queue, the two
 * maxima and a low-memory log entry. GetMemoryDump turns the queue into text for the log and for
 * the two cheats, which refuse to run before that setup. OnGameStopped ends the subscription, but
 * the readings and maxima stay.
 */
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
        /// <summary>
        /// A missing record becomes an empty proto, so the settings can be read without a null
        /// check and then give the proto's defaults.
        /// </summary>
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

        /// <summary>The last ones are always noted.</summary>
        static readonly (string Name, Func<long> Bytes)[] counters =
        [
            // How a thing is painted takes no memory of its own.
            ("Material Memory", static () => 0),
            ("Texture Memory", static () => AssetFiles.PictureBytes),
            ("GC Used Memory", static () => GC.GetTotalMemory(false)),
            ("GC Reserved Memory", static () => GC.GetGCMemoryInfo().TotalCommittedBytes),
            ("Total Reserved Memory", static () => TotalReserved),
            ("Total Used Memory", static () => TotalUsed),
            ("System Used Memory", static () => Environment.WorkingSet),
        ];
        /// <summary>
        /// Counted from the end of counters, so the order there matters: the last three are
        /// reserved, used and system memory, and one appended below them would push the first of
        /// these out of the short list.
        /// </summary>
        const int Always = 3;

        /// <summary>
        /// Oldest first. Each array holds its values in the order of noted, which is also the order
        /// of the column titles in the dump.
        /// </summary>
        readonly Queue<(string State, long[] Bytes)> footprints = [];
        (string Name, Func<long> Bytes)[] noted = [];
        int size;
        bool outOfMemoryLogSent;

        public bool IsInitialized { get; private set; }

        // The most so far, in bytes.
        public long TotalMaxUsedMemory { get; private set; }
        public long TotalMaxReservedMemory { get; private set; }

        static long TotalReserved => GC.GetGCMemoryInfo().TotalCommittedBytes + AssetFiles.PictureBytes;
        static long TotalUsed => GC.GetTotalMemory(false) + AssetFiles.PictureBytes;

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            var settings = LiveContent.MemoryFootprintSettings;
            // Either the settings or the debug controls are enough to start. The IsInitialized
            // check keeps a second call from subscribing again, which would enter each state
            // twice.
            if (IsInitialized || !settings.LoggingEnabled && !Config.DebugControlsEnabled)
                return;
            noted = settings.VerboseLogging || Config.DebugControlsEnabled ? counters : counters[^Always..];
            // Debug controls win over the settings and keep 500. Otherwise verbose logging with a
            // count of 20 keeps 20, with 0 or less it keeps 1, and without verbose logging just
            // the latest reading stays.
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
            // Removing a handler that was not added does nothing, so this also holds when
            // measuring never began.
            Game.GameStateMachine.AfterStateChanged -= AfterStateChanged;
            IsInitialized = false;
        }

        /// <summary>A line for each state that was entered, in whole megabytes.</summary>
        public string GetMemoryDump()
        {
            if (!IsInitialized)
            {
                Log.Info($"{nameof(MemoryFootprintCollectorManager)} is not initialized.", TAG);
                return $"{nameof(MemoryFootprintCollectorManager)} not yet initialized.";
            }
            if (footprints.Count == 0)
                return "";
            // The empty first title stands above the column of state names, so titles and values
            // line up.
            var text = new StringBuilder().AppendJoin(',', ["", .. noted.Select(counter => counter.Name)]);
            foreach (var (state, bytes) in footprints)
                text.AppendLine().AppendJoin(',', [state, .. bytes.Select(Megabytes)]);
            return text.ToString();
        }

        public string GetCachedMaxMemoryUsage() =>
            $"Max memory footprint (used/reserved): {TotalMaxUsedMemory}/{TotalMaxReservedMemory}";

        /// <returns>where it is</returns>
        [Cheat(CheatTab.MISC, 4, "Save memory dump")]
        public string DumpDataToDevice()
        {
            // Without this check the file would get the "not yet initialized" sentence that
            // GetMemoryDump returns. An earlier dump is overwritten.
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
            footprints.Enqueue((state?.Name ?? "", [.. noted.Select(counter => counter.Bytes())]));
            if (footprints.Count > size)
                footprints.Dequeue();
            TotalMaxUsedMemory = Math.Max(TotalMaxUsedMemory, TotalUsed);
            TotalMaxReservedMemory = Math.Max(TotalMaxReservedMemory, TotalReserved);
            var machine = GC.GetGCMemoryInfo();
            // Logged once per manager, at the first state change where the machine's load reaches
            // the runtime's high-load threshold; stopping the game does not clear the flag. The
            // figures are those of the last garbage collection, not of this moment.
            if (outOfMemoryLogSent || machine.MemoryLoadBytes < machine.HighMemoryLoadThresholdBytes)
                return;
            outOfMemoryLogSent = true;
            Log.Info($"Low device memory footprint:\n{GetMemoryDump()}", TAG);
            Log.Warning($"Low device memory: usage --> {Environment.WorkingSet}", TAG);
        }

        /// <summary>The next whole one: what is there at all is no 0.</summary>
        static string Megabytes(long bytes) => $"{(long)Math.Ceiling(bytes / 1e6)}";
    }
}
