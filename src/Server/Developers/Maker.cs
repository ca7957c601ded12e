using Tarnhook.Protocol;
using Tarnhook.Server.Account;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Developers;

/// <summary>Takes whoever works on a feature to where it is open.</summary>
public sealed class Maker : PlayerPart
{
    /// <summary>To try with whatever costs something.</summary>
    const int Pearls = 500,
        Tokens = 50,
        Tickets = 20;

    [Command("Makes the player one who has come this far, with all that he would have by then")]
    public void Become(int level)
    {
        int before = Player.Profile.Level;
        level = Math.Min(level, World.Content.Levels.Count - 1);
        RefusedException.Unless(level > before, $"the player has come to level {before} already");
        Player.Quietly(() =>
        {
            new Understudy(Player).PlayTo(level);
            Player.Wallet.Add(Wallet.Coins, 60 * Balance.Stage.Purse(level));
            Player.Wallet.Add(Wallet.Pearls, Pearls);
            Player.Wallet.Add(Wallet.Tokens, Tokens);
            Player.Wallet.Add(Wallet.Tickets, Tickets);
        });
        foreach (
            var lesson in World.Content.Root.ftueBlocksTable.Where(each => !Player.Lessons.Finished.Contains(each.id))
        )
            Player.Lessons.Finished.Add(lesson.id);
        foreach (var window in World.Content.Root.windowIntroductionTable)
            Player.Part<Tutorials.Introductions>().Seen[window.id] = window.times;
        if (Player.Profile.NameChanges == 0)
            (Player.Profile.Name, Player.Profile.NameChanges) = ("Old Salt", 1);
        Player.Strength.Begin();
        Player.Boats.Greet();
        Player.Honours.Settle();
        // Long ago: else everything would be on at once.
        Player.Profile.NewLevels.Clear();
        FeatureLocks.Announce(Player, before);
    }

    [Command("Sets the clock of the server forward to this hour of the next such day: Monday, Tue, fri")]
    public void GoTo(string day, int hour = 12) =>
        World.Clock.GoTo(Trial.ReadDay(day) ?? throw new RefusedException($"\"{day}\" is no day"), hour);

    [Command("Takes fights for won that a game at so many times its speed has ended; 1 for its own")]
    public void Hurry(double times = 1)
    {
        RefusedException.Unless(times is > 0 and <= 100, "no speed");
        World.Hurry = times;
    }

    [Command("Sends the client any message, with its values as JSON, such as {\"title\": \"Hello\"}")]
    public void Say(string message, string values = "")
    {
        var said = TypedMessage.Make(TypedMessage.Find(message));
        new TypedMessage(Player, pack => Player.RewardBook.Make(Known(pack), nameof(Maker))!).Complete(said, values);
        Player.Send(said);
    }

    [Command(
        "Lets the next message of this kind say this, or be lost for null; a reply may come late, or be all for show"
    )]
    public void Answer(string message, string values = "", int seconds = 0, bool happens = true, bool always = false)
    {
        var reply = TypedMessage.Find(message);
        // Whoever mistypes reads it now, not when the reply comes.
        if (values != MadeUpReplies.Nothing)
            new TypedMessage(Player, pack => new() { source = Known(pack) }).Fill(TypedMessage.Make(reply), values);
        (World.MadeUp ??= new(World)).Want(reply, values, seconds, happens, always);
    }

    string Known(string pack) =>
        World.Content.Packs.Find(pack)?.id ?? throw new RefusedException($"no pack \"{pack}\"");

    [Command("Lets so many hours pass")]
    public void Wait(double hours = 1)
    {
        RefusedException.Unless(hours is > 0 and < 24 * 366, "no time that can pass");
        World.Clock.Pass(TimeSpan.FromHours(hours));
    }
}
