namespace Tarnhook.Framework.Tests.Common;

public class NotificationTests
{
    [Fact]
    public void A_badge_sums_its_sources_and_tells_only_a_new_sum()
    {
        SimpleAmountNotification mail = new(2),
            gifts = new(3);
        var inner = new AmountNotificationCounter(mail, gifts);
        var outer = new AmountNotificationCounter(inner);
        var told = new List<int>();
        outer.Register(() => told.Add(outer.GetAmount()));
        mail.Value = 2;
        mail.Value = 4;
        inner.Lock();
        mail.Value = 3;
        gifts.Value = 4;
        inner.Unlock();
        Assert.Equal([7], told);

        inner.Add(mail);
        Assert.Equal(10, outer.GetAmount());
        inner.Remove(mail);
        mail.Value = 5;
        Assert.Equal(9, outer.GetAmount());
        inner.Clear();
        Assert.Equal(0, outer.GetAmount());
        Assert.True(mail.ModelUpdated.IsEmpty);
    }
}
