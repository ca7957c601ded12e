namespace Tarnhook.Rules.Clans;

/// <summary>
/// What people of a clan say on its wall. They are short, they harm nobody, and the texts know them as "clan.chat.1" and so
/// on. {0} is a fish that can be caught where the player fishes.
/// </summary>
public static class ClanLines
{
    /// <summary>At any time of the day.</summary>
    public const string Chat = "chat";
    public const string Morning = "morning";
    public const string Evening = "evening";
    public const string Welcome = "welcome";

    /// <summary>To something that the player has written.</summary>
    public const string Answer = "answer";
    public const string Thanks = "thanks";

    /// <summary>What those who lead a clan have pinned to its board.</summary>
    public const string Board = "board";

    /// <summary>What a clan says of itself: one line for each that there is.</summary>
    public const string About = "about";

    public static readonly IReadOnlyDictionary<string, string[]> All = new Dictionary<string, string[]>
    {
        [Chat] =
        [
            "Finally a big {0}!",
            "Is {0} hiding from everybody today, or just from me?",
            "Three in a row, all of them {0}. I should buy a ticket.",
            "My line broke. Twice. Same fish, I swear.",
            "Who has a good rod for {0}?",
            "One more cast. I said that an hour ago.",
            "The derby is close today, nobody rest!",
            "I keep looking at the float, even on the bus.",
            "New record for me: {0}. The picture is blurry, as always.",
            "Anybody else collecting stars here?",
            "If you have cards to spare, somebody always needs them.",
            "I lost a giant just before the net. I need a moment.",
            "Tip of the day: don't pull when it leaps.",
            "The shadows are large today.",
            "My neighbour thinks I talk to fish. I do.",
            "Upgraded a lure. Feels like a new one.",
            "Two duels won, one lost by a hair.",
            "{0} pulls harder than it looks.",
            "Slow and steady. The bar stayed green to the end!",
            "I came for the coins and stayed for the view.",
            "Somebody took my spot. It was a heron.",
            "Is it me, or do they bite better when it rains?",
            "Only {0} is missing in my album now.",
            "I opened a chest and shouted. The cat has left the room.",
            "My best cast today hit the boat.",
            "Good luck to whoever goes for {0} tonight!",
            "The gulls laughed at me. Rude.",
            "Half of fishing is waiting, the other half is snacks.",
            "I think {0} knows my lure by name.",
            "Let go a little when it runs. It works, really.",
            "Found the perfect drift. Lost it again.",
            "My rod is older than some of you.",
            "Five stars! On {0}! I am not crying.",
            "Flags for the chest are on their way.",
            "Who named this boat?",
            "I caught a boot once. Still my best story.",
        ],
        [Morning] =
        [
            "Good morning! Coffee and a first cast.",
            "Mist on the water. Best time of the day.",
            "Up early, and the fish were earlier.",
            "Morning all. What bites today?",
            "First {0} of the day is in the boat.",
            "I was here before the sun.",
        ],
        [Evening] =
        [
            "Last casts for today. Maybe.",
            "What a sunset. Nearly missed the bite.",
            "Good night, clan. The fish can sleep, too.",
            "Ten minutes before dinner: {0}!",
            "Long day, quiet water. That helps.",
            "Tomorrow I get that {0}.",
        ],
        [Welcome] =
        [
            "Welcome aboard!",
            "Hello and welcome! Take a seat by the water.",
            "A new face! Good to have you here.",
            "Hey, welcome! Ask if you need cards.",
            "Welcome! We fish a lot and talk little. Or the other way round.",
            "Good that you found us!",
        ],
        [Answer] =
        [
            "Ha, same here!",
            "True.",
            "Good one!",
            "I was just thinking that.",
            "Well said.",
            "Let me know how it goes!",
            "Same as yesterday, then.",
            "That is how it starts.",
            "I would do it just like that.",
            "Tell us more!",
            "Count me in.",
            "Nice!",
        ],
        [Thanks] =
        [
            "Thank you! Just what I needed.",
            "You are the best!",
            "Thanks for the card!",
            "Now I can upgrade it. Thank you!",
            "That was quick, thanks!",
        ],
        [Board] =
        [
            "Rare fish count more in the match. Look at the tasks before you cast.",
            "Whoever has cards to spare: somebody here needs them.",
            "No stress. If you are away, you are away, and welcome back.",
            "Keep your upgrades for the evening when a match is close.",
            "Duels fill the chest. Lost ones, too.",
            "If we are in the top four of the league of clans on Friday, we play for the top. Every fish helps.",
        ],
        [About] =
        [
            "We fish when we like and share what we can.",
            "For early birds and night owls.",
            "Small talk, big fish.",
            "Everybody helps, nobody has to.",
            "We like duels, but we like cake more.",
            "Old hands who remember their first cast.",
            "Stars, stories and a full chest by Sunday.",
            "Quiet people with loud reels.",
            "Wet boots welcome.",
            "We count sunsets, and fish as well.",
            "The one who wakes first makes the tea.",
            "Nobody has to talk before sunrise.",
            "One boat, too many hats.",
            "Ask anything. Somebody has lost that lure before you.",
            "We win some, and sing anyway.",
            "Cards go to whoever is short of them.",
            "Half of our fish are true.",
            "Come for the match, stay for the soup.",
            "Patience is our only rule.",
            "We row in step, mostly.",
            "Rain is just more water.",
            "Knots explained, tangles forgiven.",
            "A seat is free, and the thermos is full.",
            "We are here for the giants.",
            "Beginners cast first.",
            "Weekends on the water, weekdays on the wall.",
            "Our chest has never stayed shut.",
            "Three generations, one net.",
            "We throw the small ones back, and the excuses.",
            "Calm water, loud laughter.",
            "Every record gets a cake.",
            "Bring your own stories.",
            "If it pulls, we are happy.",
            "Up with the gulls, home with the stars.",
            "We have a plan. It is in the other jacket.",
            "No captain, many steersmen.",
            "Good company on slow days.",
            "We learn each water by name.",
            "Lost lures are toasted here.",
            "One fish more, then dinner.",
        ],
    };

    public static string Key(string kind, int number) => $"clan.{kind}.{number + 1}";
}
