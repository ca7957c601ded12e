using System.Text.Json;
using Microsoft.Data.Sqlite;
using Tarnhook.Protocol;
using Tarnhook.Server.Account;

namespace Tarnhook.Server.State;

/// <summary>
/// Keeps players in one file, part by part. What has been saved survives the end of the process at any moment.
/// </summary>
sealed class PlayerStore : IDisposable
{
    readonly PlayerFile players;
    readonly SqliteConnection file;
    readonly SqliteCommand load;
    readonly SqliteCommand save;

    /// <inheritdoc cref="PlayerFile(string, Action{string})"/>
    public PlayerStore(string folder, Action<string> log)
    {
        players = new(folder, log);
        file = players.Connection;
        load = file.CreateCommand();
        load.CommandText = "SELECT part, data FROM parts WHERE player = $player";
        load.Parameters.Add(new() { ParameterName = "$player" });
        load.Prepare();
        save = PlayerFile.Saving(file);
        save.Prepare();
    }

    /// <summary>The text that tells a player what a failing disk has cost him, once; mostly none.</summary>
    public string? TakeLoss(string player) => players.Losses.Remove(player, out var text) ? text : null;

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
        command.CommandText = $"SELECT player, data FROM parts WHERE part = '{nameof(Profile)}'";
        using var rows = command.ExecuteReader();
        while (rows.Read())
            try
            {
                if (PlainJson.Read<Profile>(rows.GetFieldValue<byte[]>(1)).Number == number)
                    return rows.GetString(0);
            }
            catch (JsonException)
            {
                // It hides nobody else's.
            }
        return null;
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

    /// <summary>
    /// Gives a part its new name, whoever's it is. Who has begun it anew meanwhile, as nobody had said what it was called,
    /// goes on with the old one.
    /// </summary>
    public void Rename(string from, string to)
    {
        using (var change = file.BeginTransaction())
        using (var command = file.CreateCommand())
        {
            command.Transaction = change;
            command.Parameters.AddWithValue("$from", from);
            command.Parameters.AddWithValue("$to", to);
            command.Parameters.AddWithValue("$aside", to + PlayerFile.Replaced);
            foreach (
                var text in (string[])
                    [
                        "UPDATE OR REPLACE parts SET part = $aside WHERE part = $to "
                            + "AND player IN (SELECT player FROM parts WHERE part = $from)",
                        "UPDATE parts SET part = $to WHERE part = $from",
                    ]
            )
            {
                command.CommandText = text;
                command.ExecuteNonQuery();
            }
            change.Commit();
        }
        // What is damaged is looked for in the copy by its name.
        players.Change();
        players.Copy();
    }

    /// <summary>All of it or nothing.</summary>
    public void Save(string player, IReadOnlyCollection<(string Part, byte[] Data)> parts)
    {
        using var change = parts.Count > 1 ? file.BeginTransaction() : null;
        save.Transaction = change;
        players.Change();
        foreach (var (part, data) in parts)
            PlayerFile.Save(save, player, part, data);
        change?.Commit();
        save.Transaction = null;
    }

    /// <summary>Counts up for ever: who comes after somebody that has gone does not get his number.</summary>
    public int NextNumber()
    {
        players.Change();
        using var command = file.CreateCommand();
        command.CommandText = "UPDATE numbers SET last = last + 1 RETURNING last";
        return (int)(long)command.ExecuteScalar()!;
    }

    /// <summary>Nothing of the player is left, neither in the file nor in its log nor in a copy.</summary>
    public void Erase(string player)
    {
        players.ForgetCopies();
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
        players.Copy();
    }

    public void Dispose()
    {
        load.Dispose();
        save.Dispose();
        players.Dispose();
    }
}
