namespace Tarnhook.Features.MainScreen;

/// <summary>Counts what has come since the player last looked. What he saw and let lie calls him no more.</summary>
public sealed class UnseenNotification(IAmountNotification waiting) : AmountNotificationCounter([waiting])
{
    int seen;

    public void Look()
    {
        seen = base.GetAmount();
        NotifyChanged();
    }

    public override int GetAmount()
    {
        int all = base.GetAmount();
        // What he took may come again.
        seen = Math.Min(seen, all);
        return all - seen;
    }
}
