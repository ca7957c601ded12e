using System.Numerics;
using System.Text.Json;
using Microsoft.Data.Sqlite;
using Tarnhook.Rules.Progress;

namespace Tarnhook.Server.State;

/// <summary>
/// The file of the players. It is checked at each start, and what a disk has damaged comes back from a spare copy: one is
/// made when the game ends, and at a start that follows no such end.
/// </summary>
sealed class PlayerFile : IDisposable
{
    /// <summary>Behind the name of a part that nobody can read; it is kept for whoever can mend it.</summary>
    public const string Unreadable = ".unreadable";

    /// <summary>Behind the name of a part that one from before it was renamed has taken the place of.</summary>
    public const string Replaced = ".replaced";

    const string Fine = "ok";

    /// <summary>Raised with each release that keeps something new: those before it would drop that, and leave the file alone.</summary>
    public const int Version = 1;

    /// <summary>Of what belongs to the file: the log of its last changes goes first, since it must never meet another one.</summary>
    static readonly string[] endings = ["-wal", "-shm", ""];

    readonly string path;
    readonly Action<string> log;

    // Two games that mend one file would take it away from each other.
    readonly FileStream owner;

    /// <summary>The copy has all that the file has.</summary>
    bool isCopied;

    /// <exception cref="IOException">Another server uses this folder.</exception>
    /// <exception cref="NewerVersionException">This program is too old for the file, which stays as it is.</exception>
    public PlayerFile(string folder, Action<string> log)
    {
        Directory.CreateDirectory(folder);
        (path, this.log) = (Path.Combine(folder, "players.db"), log);
        owner = new(path + ".lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        try
        {
            isCopied =
                File.Exists(Spare)
                && !File.Exists(path + "-wal")
                && File.GetLastWriteTimeUtc(Spare) >= File.GetLastWriteTimeUtc(path);
            Connection = OpenWhole() ?? OpenCopy() ?? Open();
            Copy();
        }
        catch
        {
            Connection?.Dispose();
            owner.Dispose();
            throw;
        }
    }

    public SqliteConnection Connection { get; }

    /// <summary>Who has lost something, and the text that tells him.</summary>
    public Dictionary<string, string> Losses { get; } = [];

    string Spare => path + ".spare";
    string Broken => path + ".broken";

    /// <summary>Something has been saved that the copy does not have.</summary>
    public void Change() => isCopied = false;

    /// <summary>None when the file is damaged, or has gone while there is a copy. Then it is out of the way.</summary>
    SqliteConnection? OpenWhole()
    {
        if (File.Exists(Spare) && new FileInfo(path) is not { Exists: true, Length: > 0 })
            return SetAside("it has gone");
        SqliteConnection? file = null;
        try
        {
            file = Open();
            if (Check(file) is var problem && problem != Fine)
                throw new SqliteException(problem, SQLitePCL.raw.SQLITE_CORRUPT);
            Mend(file);
            return file;
        }
        catch (SqliteException e)
            when (e.SqliteErrorCode is SQLitePCL.raw.SQLITE_NOTADB or SQLitePCL.raw.SQLITE_CORRUPT
                || e.SqliteExtendedErrorCode == SQLitePCL.raw.SQLITE_IOERR_READ
            )
        {
            file?.Dispose();
            return SetAside(e.Message);
        }
        catch
        {
            file?.Dispose();
            throw;
        }
    }

    /// <summary>Nobody can play with a broken file; whoever wants to mend it finds it beside the new one.</summary>
    SqliteConnection? SetAside(string problem)
    {
        log($"{path} is unreadable and set aside: {problem}");
        foreach (var ending in endings)
            if (File.Exists(path + ending))
                File.Move(path + ending, Broken + ending, overwrite: true);
        return null;
    }

    SqliteConnection? OpenCopy()
    {
        if (!File.Exists(Spare))
            return null;
        log($"{path} comes back as it was at {File.GetLastWriteTimeUtc(Spare):u}");
        File.Copy(Spare, path);
        if (OpenWhole() is { } file)
        {
            if (!isCopied)
                foreach (var part in Read(file))
                    Losses[part.Player] = "#restored.older";
            return file;
        }
        // Else it would be taken for the truth at each start.
        File.Delete(Spare);
        return null;
    }

    SqliteConnection Open()
    {
        var settings = new SqliteConnectionStringBuilder
        {
            DataSource = path,
            Pooling = false,
            DefaultTimeout = 1,
        };
        var file = new SqliteConnection(settings.ToString());
        try
        {
            file.Open();
            Do(file, "PRAGMA locking_mode = EXCLUSIVE");
            Prepare(file);
            return file;
        }
        catch (SqliteException e) when (e.SqliteErrorCode is SQLitePCL.raw.SQLITE_BUSY or SQLitePCL.raw.SQLITE_LOCKED)
        {
            file.Dispose();
            throw new IOException($"another program is using {path}", e);
        }
        catch
        {
            file.Dispose();
            throw;
        }
    }

    /// <summary>Brings a file to the present version, a new one as well.</summary>
    void Prepare(SqliteConnection file)
    {
        long saved = (long)Do(file, "PRAGMA user_version")!;
        if (saved > Version)
            throw new NewerVersionException($"{path} was saved by version {saved}, and this is {Version}");
        // Appending to a log is enough for a process that dies; waiting for the disk would cost a player's time.
        // One command each: the failure of one that stands behind a result would go unnoticed.
        Do(file, "PRAGMA journal_mode = WAL");
        Do(file, "PRAGMA synchronous = NORMAL");
        // What is deleted is written over.
        Do(file, "PRAGMA secure_delete = ON");
        Do(file, "BEGIN EXCLUSIVE");
        Do(
            file,
            "CREATE TABLE IF NOT EXISTS parts (player TEXT, part TEXT, data BLOB NOT NULL, "
                + "PRIMARY KEY (player, part)) WITHOUT ROWID"
        );
        Do(file, "CREATE TABLE IF NOT EXISTS numbers (last INTEGER NOT NULL)");
        // Before numbers were kept, each player got the count of those before him.
        Do(
            file,
            "INSERT INTO numbers SELECT players FROM (SELECT count(DISTINCT player) AS players FROM parts) "
                + "WHERE NOT EXISTS (SELECT 1 FROM numbers)"
        );
        // Before files had versions, parts had no sums.
        if (saved == 0)
            Do(file, "ALTER TABLE parts ADD COLUMN sum INTEGER");
        if (saved < Version)
            Do(file, $"PRAGMA user_version = {Version}");
        Do(file, "COMMIT");
    }

    /// <returns>The first value of its result.</returns>
    static object? Do(SqliteConnection file, string text)
    {
        using var command = file.CreateCommand();
        command.CommandText = text;
        return command.ExecuteScalar();
    }

    /// <summary>What is wrong with its pages.</summary>
    static string Check(SqliteConnection file) => (string)Do(file, "PRAGMA quick_check(1)")!;

    /// <summary>Pages can be in order while a disk has changed what stands in them.</summary>
    sealed record Part(string Player, string Name, byte[] Data, long? Sum)
    {
        public bool IsWhole => Sum is null ? IsReadable : Sum == SumOf(Data);

        bool IsReadable
        {
            get
            {
                try
                {
                    JsonDocument.Parse(Data).Dispose();
                    return true;
                }
                catch (JsonException)
                {
                    return Name.EndsWith(Unreadable, StringComparison.Ordinal);
                }
            }
        }
    }

    public static long SumOf(byte[] data)
    {
        uint sum = uint.MaxValue;
        foreach (byte each in data)
            sum = BitOperations.Crc32C(sum, each);
        return sum;
    }

    static List<Part> Read(SqliteConnection file)
    {
        using var command = file.CreateCommand();
        command.CommandText = "SELECT player, part, data, sum FROM parts";
        using var rows = command.ExecuteReader();
        var parts = new List<Part>();
        while (rows.Read())
            parts.Add(
                new(
                    rows.GetString(0),
                    rows.GetString(1),
                    rows.GetFieldValue<byte[]>(2),
                    rows.IsDBNull(3) ? null : rows.GetInt64(3)
                )
            );
        return parts;
    }

    /// <summary>One part that is damaged must not cost the player the others.</summary>
    void Mend(SqliteConnection file)
    {
        List<Part>? copies = null;
        foreach (var part in Read(file))
        {
            if (part is { Sum: not null, IsWhole: true })
                continue;
            var data = part.Data;
            if (!part.IsWhole)
            {
                copies ??= ReadCopy();
                var copy = copies.Find(each => (each.Player, each.Name) == (part.Player, part.Name));
                log(
                    $"{part.Name} of a player is damaged; {(copy is null ? "there is no copy" : "the copy takes its place")}"
                );
                if (copy is null)
                    Losses[part.Player] = "#restored.lost";
                else if (!isCopied)
                    Losses.TryAdd(part.Player, "#restored.older");
                data = copy?.Data ?? data;
            }
            using var saving = Saving(file);
            Save(saving, part.Player, part.Name, data);
        }
    }

    List<Part> ReadCopy()
    {
        if (!File.Exists(Spare))
            return [];
        try
        {
            using var copy = new SqliteConnection($"Data Source={Spare};Mode=ReadOnly;Pooling=False");
            copy.Open();
            return Read(copy).FindAll(part => part.IsWhole);
        }
        catch (SqliteException e)
        {
            log($"{Spare} is unreadable: {e.Message}");
            return [];
        }
    }

    /// <summary>For <see cref="Save"/>.</summary>
    public static SqliteCommand Saving(SqliteConnection file)
    {
        var command = file.CreateCommand();
        command.CommandText = "REPLACE INTO parts VALUES ($player, $part, $data, $sum)";
        foreach (var name in (string[])["$player", "$part", "$data", "$sum"])
            command.Parameters.Add(new() { ParameterName = name });
        return command;
    }

    public static void Save(SqliteCommand saving, string player, string part, byte[] data)
    {
        object[] values = [player, part, data, SumOf(data)];
        for (int i = 0; i < values.Length; i++)
            saving.Parameters[i].Value = values[i];
        saving.ExecuteNonQuery();
    }

    /// <summary>What has been damaged meanwhile never takes the place of what is whole: the next start mends it from there.</summary>
    public void Copy()
    {
        if (isCopied)
            return;
        var next = Spare + ".new";
        try
        {
            if (Check(Connection) != Fine || Read(Connection).Exists(part => !part.IsWhole))
            {
                log($"{path} has been damaged, and the copy before is kept");
                return;
            }
            // From now on only the copy is younger.
            Do(Connection, "PRAGMA wal_checkpoint(TRUNCATE)");
            File.Delete(next);
            using (var command = Connection.CreateCommand())
            {
                command.CommandText = "VACUUM INTO $next";
                command.Parameters.AddWithValue("$next", next);
                command.ExecuteNonQuery();
            }
            using (var written = File.OpenHandle(next, access: FileAccess.ReadWrite))
                RandomAccess.FlushToDisk(written);
            File.Move(next, Spare, overwrite: true);
            isCopied = true;
        }
        catch (Exception e) when (e is SqliteException or IOException or UnauthorizedAccessException)
        {
            log($"No spare copy of {path}: {e.Message}");
        }
    }

    /// <summary>Somebody is erased, and must be in no copy. The others get a new one by <see cref="Copy"/>.</summary>
    public void ForgetCopies()
    {
        File.Delete(Spare);
        foreach (var ending in endings)
            File.Delete(Broken + ending);
        isCopied = false;
    }

    public void Dispose()
    {
        if (Connection.State != System.Data.ConnectionState.Open)
            return;
        Copy();
        Connection.Dispose();
        owner.Dispose();
    }
}
