using Microsoft.Data.Sqlite;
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
