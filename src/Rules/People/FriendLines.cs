namespace Tarnhook.Rules.People;

/// <summary>What friends write to a player; the texts know them as "friends.news.1" and so on.</summary>
public static class FriendLines
{
    /// <summary>Somebody has seen a catch and would like to be a friend. {0} is the fish, {1} its weight.</summary>
    public const string Hello = "hello";

    /// <summary>The first words of a new friend. {0} is his code.</summary>
    public const string Welcome = "welcome";

    /// <summary>The same to a player who has used a code already.</summary>
    public const string Glad = "glad";

    /// <summary>Of somebody who has come by the player's note at the harbour.</summary>
    public const string Guest = "guest";

    /// <summary>{0} is what he has landed, {1} its weight.</summary>
    public const string News = "news";

    /// <summary>His is heavier than the player's, {2}.</summary>
    public const string Beaten = "beaten";

    /// <summary>For a great fish of the player.</summary>
    public const string Praise = "praise";

    public static readonly IReadOnlyDictionary<string, string[]> All = new Dictionary<string, string[]>
    {
        [Hello] =
        [
            "Was that your {0}? {1}, I nearly fell out of my boat. Shall we be friends?",
            "I fish two boats further on, and your {0} has just splashed me. {1}! Let's stay in touch.",
            "{0}, {1}, and you make it look easy. I'd like to see how you do it.",
        ],
        [Welcome] =
        [
            "Good to know you! My code is {0}, and there is something in it for you.",
            "Now we can compare. And if nobody has brought you here yet: my code {0} is worth a present.",
        ],
        [Glad] =
        [
            "Good to have you as a friend! I'll write when something big bites.",
            "Friends, then! Wave when you pass my boat.",
        ],
        [Guest] =
        [
            "I found your note at the harbour. I've only just begun. Do they bite in the morning, too?",
            "Your note was under a wet glove, but I could read it. Here I am!",
            "Somebody at the harbour said you're the one to ask. Hello!",
        ],
        [News] =
        [
            "{0}, {1}! My arms are still shaking.",
            "I've landed {1} of {0}. The gulls clapped, I think.",
            "Guess what's in my album now: {0}, {1}!",
            "Quiet evening, then the line sang: {0}, {1}.",
            "{1}. {0}. I've told everybody on the bus.",
            "I was packing up when {0} took the hook. {1}!",
        ],
        [Beaten] =
        [
            "{0} of {1}! Yours had {2}, didn't it? Your turn.",
            "I've been looking at our albums. {0}: yours {2}, mine {1}. Just saying.",
            "You've led with {0} long enough. {2} was good, {1} is better.",
            "{1} of {0}, and I thought of your {2}. Show me that you can do that, too!",
        ],
        [Praise] =
        [
            "Everybody here talks about your {0}. {1}! Well done.",
            "{0}, {1}? I take my hat off. It's a nice hat.",
            "I heard you shout across the water. {0} of {1}, congratulations!",
            "Save me a picture of that {0}. {1}, unbelievable.",
        ],
    };

    public static string Key(string kind, int number) => $"friends.{kind}.{number + 1}";

    /// <param name="text">As it was sent: the key, and the words that belong into it.</param>
    public static bool IsOf(string kind, string text) => text.StartsWith($"@friends.{kind}.", StringComparison.Ordinal);
}
