namespace Tarnhook.Engine;

/// <summary>
/// A graphics card whose driver fails can end the whole program before the player has seen anything. That must not happen at
/// each start, so a file says from before the card is asked until it has shown its first pictures that it is on trial.
/// </summary>
sealed class CardTrial : IDisposable
{
    internal const string FileName = "card-on-trial";

    /// <summary>Half a second: by then it has had all kinds of work.</summary>
    const int Enough = 30;

    /// <summary>After that it is tried again, as drivers are mended.</summary>
    static readonly TimeSpan rest = TimeSpan.FromDays(7);

    int shown;
    bool isOver;

    public CardTrial() => Files.Write(FileName, []);

    /// <summary>The program has ended in the middle of a trial.</summary>
    public static bool HasFailed => (DateTime.UtcNow - Files.WrittenAt(FileName)).Duration() < rest;

    /// <summary>The card has shown a picture.</summary>
    public void Pass()
    {
        if (!isOver && ++shown == Enough)
            Dispose();
    }

    /// <summary>Nothing has happened to the program.</summary>
    public void Dispose()
    {
        if (!isOver)
            Files.Delete(FileName);
        isOver = true;
    }
}
