using System.Globalization;
using System.Text.Json;
using Tarnhook.Net;

namespace Tarnhook.Analytics;

public enum QuarnellOperation
{
    INSERT = 0,
    LOOKUP = 1,
    ENSURE = 2,
}

/// <summary>A row of the same transaction, for columns of later ones.</summary>
public sealed record QuarnellIdRef(int Idx);

/// <summary>
/// Facts as rows of tables. Each transaction is kept on this machine until it has arrived at the address; without one it
/// goes nowhere.
/// </summary>
public sealed class Quarnell(string homeUrl)
{
    const string Tag = "Quarnell";

    int nextId = FirstFree();

    internal static string KeyOf(int slot) => $"stats.quarnell.{slot.ToString(CultureInfo.InvariantCulture)}";

    static int FirstFree()
    {
        int slot = 1;
        while (Prefs.Has(KeyOf(slot)))
            slot++;
        return slot;
    }

    public QuarnellTransaction Transaction() => new(this);

    public void Add(string rows)
    {
        Prefs.Set(KeyOf(nextId++), rows);
        Prefs.Flush();
    }

    /// <summary>Hands over all that is kept, the oldest first, and forgets it when it has arrived.</summary>
    /// <returns>False when nothing has: it is kept for the next time.</returns>
    public async Task<bool> Send()
    {
        if (homeUrl.Length == 0 || nextId == 1)
            return false;
        int until = nextId;
        var all = JsonSerializer.Serialize(Enumerable.Range(1, until - 1).Select(slot => Prefs.Text(KeyOf(slot))));
        Log.Info("Event Data sending: " + all, Tag);
        using var form = new FormUrlEncodedContent([new("data", all)]);
        var answer = await NetworkRequest
            .Post(homeUrl.TrimEnd('/') + "/event/track", await form.ReadAsByteArrayAsync())
            .SetHeader("Content-Type", "application/x-www-form-urlencoded")
            .SendRequest();
        if (answer.Result is not (RequestResult.Code.Success or RequestResult.Code.SuccessNoContent))
            return false;
        Log.Info("Event Data Sent", Tag);
        Forget(until);
        return true;
    }

    /// <summary>What was added meanwhile moves to the front.</summary>
    void Forget(int until)
    {
        int kept = nextId - until;
        for (int i = 1; i <= kept; i++)
            Prefs.Set(KeyOf(i), Prefs.Text(KeyOf(until + i - 1)));
        for (int slot = kept + 1; slot < nextId; slot++)
            Prefs.Delete(KeyOf(slot));
        nextId = kept + 1;
        Prefs.Flush();
    }
}

/// <summary>Rows that belong together.</summary>
public sealed class QuarnellTransaction(Quarnell quarnell)
{
    readonly List<Dictionary<string, object>> rows = [];

    /// <param name="columns">In this order; a value may be a row that was added before.</param>
    public QuarnellIdRef Insert(string schema, string table, params IEnumerable<(string Name, object Value)> columns) =>
        Add(QuarnellOperation.INSERT, schema, table, columns);

    /// <summary>Only when there is none like it yet.</summary>
    public QuarnellIdRef Ensure(string schema, string table, params IEnumerable<(string Name, object Value)> columns) =>
        Add(QuarnellOperation.ENSURE, schema, table, columns);

    public void Commit() => quarnell.Add(JsonSerializer.Serialize(rows));

    QuarnellIdRef Add(
        QuarnellOperation operation,
        string schema,
        string table,
        IEnumerable<(string Name, object Value)> columns
    )
    {
        rows.Add(
            new()
            {
                ["ts"] = DateTimeOffset.UtcNow.ToUnixTimeSeconds(),
                ["sch"] = schema,
                ["tbl"] = table,
                ["op"] = operation.ToString().ToLowerInvariant(),
                ["col"] = columns
                    .Select(each => new Dictionary<string, object>
                    {
                        ["n"] = each.Name,
                        [each.Value is QuarnellIdRef ? "ref" : "v"] = each.Value is QuarnellIdRef row
                            ? row.Idx
                            : each.Value,
                    })
                    .ToList(),
            }
        );
        return new(rows.Count - 1);
    }
}
