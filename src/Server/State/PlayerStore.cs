using Microsoft.Data.Sqlite;
using Tarnhook.Server.Account;

namespace Tarnhook.Server.State;

/// <summary>
/// Keeps players in one file, part by part. What has been saved survives the end of the process at any moment.
/// </summary>
sealed class PlayerStore : IDisposable
{
    const string FileName = "players.db";

    readonly SqliteConnection file;
    readonly SqliteCommand load;
    readonly SqliteCommand save;

    /// <exception cref="IOException">Another server uses this folder.</exception>
    public PlayerStore(string folder, Action<string> log)
    {
        Directory.CreateDirectory(folder);
        var path = Path.Combine(folder, FileName);
        try
        {
            file = Open(path);
        }
        catch (SqliteException e) when (e.SqliteErrorCode is SQLitePCL.raw.SQLITE_BUSY or SQLitePCL.raw.SQLITE_LOCKED)
        {
            throw new IOException($"another game is running with the players in {folder}", e);
        }
        catch (SqliteException e)
            when (e.SqliteErrorCode is SQLitePCL.raw.SQLITE_NOTADB or SQLitePCL.raw.SQLITE_CORRUPT)
        {
            // Nobody can play with a broken file; whoever wants to mend it finds it beside the new one.
            log($"{path} is unreadable and set aside: {e.Message}");
            foreach (var ending in (string[])["", "-wal", "-shm"])
                if (File.Exists(path + ending))
                    File.Move(path + ending, $"{path}.broken{ending}", overwrite: true);
            file = Open(path);
        }
        load = Command("SELECT part, data FROM parts WHERE player = $player", "$player");
        save = Command("REPLACE INTO parts VALUES ($player, $part, $data)", "$player", "$part", "$data");
    }

    static SqliteConnection Open(string path)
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
            // Appending to a log is enough for a process that dies; waiting for the disk would cost a player's time.
            // One command each: the failure of one that stands behind a result would go unnoticed.
            foreach (
                var text in (string[])
                    [
                        "PRAGMA locking_mode = EXCLUSIVE",
                        "PRAGMA journal_mode = WAL",
                        "PRAGMA synchronous = NORMAL",
                        // What is deleted is written over.
                        "PRAGMA secure_delete = ON",
                        "BEGIN EXCLUSIVE",
                        "CREATE TABLE IF NOT EXISTS parts (player TEXT, part TEXT, data BLOB NOT NULL, "
                            + "PRIMARY KEY (player, part)) WITHOUT ROWID",
                        "CREATE TABLE IF NOT EXISTS numbers (last INTEGER NOT NULL)",
                        // Before numbers were kept, each player got the count of those before him.
                        "INSERT INTO numbers SELECT players FROM (SELECT count(DISTINCT player) AS players FROM parts) "
                            + "WHERE NOT EXISTS (SELECT 1 FROM numbers)",
                        "COMMIT",
                    ]
            )
            {
                using var command = file.CreateCommand();
                command.CommandText = text;
                command.ExecuteNonQuery();
            }
            return file;
        }
        catch
        {
            file.Dispose();
            throw;
        }
    }

    SqliteCommand Command(string text, params string[] parameters)
    {
        var command = file.CreateCommand();
        command.CommandText = text;
        foreach (var name in parameters)
            command.Parameters.Add(new() { ParameterName = name });
        command.Prepare();
        return command;
    }

    public Dictionary<string, byte[]> Load(string player)
    {
        load.Parameters[0].Value = player;
        using var rows = load.ExecuteReader();
        var parts = new Dictionary<string, byte[]>();
        while (rows.Read())
            parts[rows.GetString(0)] = rows.GetFieldValue<byte[]>(1);
        return parts;
    }

    /// <summary>Whose number this is; none when it is nobody's.</summary>
    public string? PlayerWith(int number)
    {
        using var command = file.CreateCommand();
        // A profile that cannot be read hides nobody else's.
        command.CommandText =
            $"SELECT player FROM (SELECT player, CAST(data AS TEXT) AS json FROM parts WHERE part = '{nameof(Profile)}') "
            + $"WHERE CASE WHEN json_valid(json) THEN json_extract(json, '$.{nameof(Profile.Number)}') END = $number";
        command.Parameters.AddWithValue("$number", number);
        return (string?)command.ExecuteScalar();
    }

    /// <summary>One of each part that is kept, whoever's it is.</summary>
    public List<(string Part, byte[] Data)> Samples()
    {
        using var command = file.CreateCommand();
        command.CommandText = "SELECT part, data FROM parts GROUP BY part";
        using var rows = command.ExecuteReader();
        var parts = new List<(string, byte[])>();
        while (rows.Read())
            parts.Add((rows.GetString(0), rows.GetFieldValue<byte[]>(1)));
        return parts;
    }

    /// <summary>All of it or nothing.</summary>
    public void Save(string player, IReadOnlyCollection<(string Part, byte[] Data)> parts)
    {
        using var change = parts.Count > 1 ? file.BeginTransaction() : null;
        save.Transaction = change;
        save.Parameters[0].Value = player;
        foreach (var (part, data) in parts)
        {
            save.Parameters[1].Value = part;
            save.Parameters[2].Value = data;
            save.ExecuteNonQuery();
        }
        change?.Commit();
        save.Transaction = null;
    }

    /// <summary>Counts up for ever: who comes after somebody that has gone does not get his number.</summary>
    public int NextNumber()
    {
        using var command = file.CreateCommand();
        command.CommandText = "UPDATE numbers SET last = last + 1 RETURNING last";
        return (int)(long)command.ExecuteScalar()!;
    }

    /// <summary>Nothing of the player is left, neither in the file nor in its log.</summary>
    public void Erase(string player)
    {
        using (var command = file.CreateCommand())
        {
            command.CommandText = "DELETE FROM parts WHERE player = $player";
            command.Parameters.AddWithValue("$player", player);
            command.ExecuteNonQuery();
        }
        // Older versions of his parts lie in free pages that were never written over.
        foreach (var text in (string[])["VACUUM", "PRAGMA wal_checkpoint(TRUNCATE)"])
        {
            using var command = file.CreateCommand();
            command.CommandText = text;
            command.ExecuteNonQuery();
        }
    }

    public void Dispose()
    {
        load.Dispose();
        save.Dispose();
        file.Dispose();
    }
}
