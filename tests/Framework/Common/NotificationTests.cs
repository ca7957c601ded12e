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

    [Fact]
    public void A_badge_that_nobody_looks_at_holds_on_to_no_source_and_still_knows_the_sum()
    {
        SimpleAmountNotification mail = new(2);
        var inner = new AmountNotificationCounter(mail, mail);
        var outer = new AmountNotificationCounter(inner);
        Assert.True(mail.ModelUpdated.IsEmpty);
        var seen = outer.UpdateCount;
        mail.Value = 3;
        Assert.NotEqual(seen, outer.UpdateCount);
        Assert.Equal(6, outer.GetAmountNotification());

        var told = 0;
        Action look = () => told++;
        mail.Value = 4;
        outer.Register(look);
        Assert.Equal((0, 8), (told, outer.GetAmount()));
        mail.Value = 5;
        Assert.Equal((1, 10), (told, outer.GetAmount()));
        outer.Unregister(look);
        Assert.True(mail.ModelUpdated.IsEmpty);
        outer.Register(look);
        outer.Dispose();
        Assert.True(mail.ModelUpdated.IsEmpty);
    }
}
