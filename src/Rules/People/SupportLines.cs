using System.Globalization;

namespace Tarnhook.Rules.People;

/// <summary>
/// What the keeper of the harbour answers; the texts know it as "support.lost.1" and so on. He goes by the words that stand
/// in a question, in every language that the game speaks.
/// </summary>
public static class SupportLines
{
    /// <summary>Says hello to who has come some way.</summary>
    public const string First = "first";

    /// <summary>Something is gone: there is a gift for that.</summary>
    public const string Lost = "lost";

    /// <summary>For whom the gift came already.</summary>
    public const string LostAgain = "lostAgain";

    /// <summary>He has not understood, and asks back.</summary>
    public const string Other = "other";

    /// <summary>Again and again: he gives up. Talks that are kept know it by this name.</summary>
    public const string Beaten = "mail";
    public const string Rude = "rude";

    /// <summary>The player has shown him something that was said on a clan's wall.</summary>
    public const string Report = "report";

    /// <summary>The player has given fewer than five stars, and said why.</summary>
    public const string Opinion = "opinion";

    const string ArabicThe = "ال";

    /// <summary>The beginnings of words, and what they are about. The first that fits counts.</summary>
    static readonly (string About, string[] Words)[] topics =
    [
        (
            "broken",
            [
                "bug",
                "crash",
                "froze",
                "freez",
                "stuck",
                "error",
                "black screen",
                "absturz",
                "abgestürzt",
                "fehler",
                "hängt",
                "kaputt",
                "eingefroren",
                "خلل",
                "خطا",
                "تعطل",
                "تجمد",
                "لا يعمل",
                "لا تعمل",
            ]
        ),
        (
            Lost,
            [
                "lost my",
                "gone",
                "missing",
                "disappear",
                "vanish",
                "never got",
                "did not get",
                "didn't get",
                "where is my",
                "where are my",
                "verloren",
                "verschwund",
                "fehlt",
                "fehlen",
                "nicht bekommen",
                "wo ist mein",
                "wo sind mein",
                "ضاع",
                "ضاعت",
                "اختف",
                "فقدت",
                "لم احصل",
                "لم يصل",
                "لم تصل",
            ]
        ),
        (
            "money",
            [
                "pay",
                "real money",
                "refund",
                "buy",
                "cost",
                "bezahl",
                "echtes geld",
                "euro",
                "kaufen",
                "kostet",
                "erstatt",
                "ادفع",
                "اشتري",
                "شراء",
                "مال حقيقي",
                "تكلف",
            ]
        ),
        (
            "who",
            [
                "are you real",
                "are you human",
                "a robot",
                "a bot",
                "who are you",
                "bist du echt",
                "ein mensch",
                "roboter",
                "wer bist du",
                "من انت",
                "انسان",
                "روبوت",
            ]
        ),
        (
            "line",
            [
                "line broke",
                "line snap",
                "line break",
                "tension",
                "too tight",
                "slack",
                "schnur",
                "spannung",
                "reißt",
                "خيط",
                "خيطي",
                "انقطع",
            ]
        ),
        (
            "cards",
            [
                "card",
                "upgrade",
                "lure",
                "karte",
                "köder",
                "verbesser",
                "aufwert",
                "بطاق",
                "طعم",
                "طعوم",
                "تطوير",
                "اطور",
            ]
        ),
        ("rods", ["rod", "reel", "rute", "rolle", "angel", "صنار"]),
        (
            "rare",
            [
                "legendary",
                "epic",
                "mythical",
                "rare fish",
                "rarest",
                "golden",
                "legendär",
                "episch",
                "mythisch",
                "selten",
                "golden",
                "اسطوري",
                "ملحمي",
                "خرافي",
                "نادر",
                "ذهبي",
            ]
        ),
        ("pearls", ["pearl", "coin", "perle", "münze", "geld", "لؤلؤ", "لالئ", "عملات"]),
        (
            "water",
            [
                "next water",
                "new water",
                "ocean",
                "where can i fish",
                "unlock",
                "gewässer",
                "meer",
                "freischalt",
                "ماء",
                "مياه",
                "بحيرة",
                "محيط",
            ]
        ),
        ("clan", ["clan", "klan", "عشير"]),
        ("friends", ["friend", "invite", "freund", "einlad", "صديق", "اصدقا", "ادعو"]),
        ("name", ["my name", "rename", "namen", "umbenenn", "اسم", "اسمي"]),
        ("thanks", ["thank", "thx", "cheers", "danke", "vielen dank", "شكرا"]),
        (
            "bye",
            ["bye", "good night", "see you", "tschüs", "gute nacht", "bis bald", "وداعا", "مع السلامة", "تصبح على خير"]
        ),
        (
            "hello",
            [
                "hello",
                "hi",
                "hey",
                "good morning",
                "good evening",
                "hallo",
                "moin",
                "guten tag",
                "guten morgen",
                "servus",
                "مرحبا",
                "اهلا",
                "سلام",
                "صباح الخير",
                "مساء الخير",
            ]
        ),
    ];

    public static readonly IReadOnlyDictionary<string, string[]> All = new Dictionary<string, string[]>
    {
        [First] =
        [
            "Hello! I'm Old Tom, and I keep this harbour. If something is missing or doesn't work, write to me. I'm mostly awake.",
        ],
        ["hello"] = ["Hello! What can I do for you?", "Good to hear from you. What is it about?"],
        ["broken"] =
        [
            "That shouldn't happen. Close the game and open it again: that puts most boats right. Nothing you caught is lost.",
        ],
        [Lost] =
        [
            "I've looked everywhere, also under the nets. I can't find it, but you shall not go home with empty hands. A gift waits on your main screen.",
        ],
        [LostAgain] = ["I'm sorry, my cupboard is empty this week. Come by again next week."],
        ["money"] =
        [
            "Your purse can stay closed: nobody here takes real money. Coins and pearls come with fish, levels, events and badges.",
        ],
        ["who"] =
        [
            "I'm the keeper. This harbour is a small one and lies on your own computer, so what you write to me stays between us two.",
        ],
        ["line"] =
        [
            "Let go as soon as it runs, and reel when it rests: keep the float in the green. A better rod forgives more.",
            "The line breaks when the bar is red for too long. Let go when the fish runs, it tires by itself.",
        ],
        ["cards"] =
        [
            "Cards come in packs, with stars, and from your clan. A green arrow at a lure means that you have enough of them.",
            "Each lure has a fish that likes it best. New sizes of that fish bring its cards.",
        ],
        ["rods"] = ["Spare rods can be merged in your gear. Several of a kind make one that shines more."],
        ["rare"] =
        [
            "They bite on their own lures, and best when your licence and helpers call them. Patience is the cheapest bait.",
        ],
        ["pearls"] =
        [
            "Look at your badges and achievements first, there is nearly always something to take. Then events, and the gift of the day.",
        ],
        ["water"] = ["Each water opens with your level. The map shows the next one, and what you still need for it."],
        ["clan"] =
        [
            "From level 10 on you find clans on your main screen, behind the shield. Good people, mostly. They share cards.",
        ],
        ["friends"] =
        [
            "Press somebody's face and ask. Or share your code: your friends are in your profile, behind their own tab.",
        ],
        ["name"] = ["The pencil beside your name in the profile does it. Choose well, you can't do it often."],
        ["thanks"] = ["You're welcome!", "Any time. Tight lines!"],
        ["bye"] = ["See you at the water!", "Good night. I'll leave the lamp on."],
        [Report] = ["Thank you, I've read it. I'll have a word with them."],
        [Opinion] =
        [
            "I've read what you miss, and pinned it to the carpenter's door. Thank you for saying it straight.",
            "That's worth more to me than a fifth star. I'll bring it up when the boat builders meet.",
        ],
        [Rude] = ["Let's stay friendly, the ducks can read. What is it about?"],
        [Other] =
        [
            "Tell me a little more, please: where were you, and what had you pressed before?",
            "I'm not sure that I've got that right. Is something missing, or does something not work?",
            "Hm. I'd have to ask around. What did you expect to happen?",
        ],
        [Beaten] =
        [
            "This is above my pay, I only keep the harbour. Look into “How to play”, please: you find it in the settings.",
        ],
    };

    public static string Key(string about, int number) => $"support.{about}.{number + 1}";

    /// <summary>What a question is about; <see cref="Other"/> when none of its words tells.</summary>
    public static string AboutOf(string question)
    {
        // Arabic is typed with or without its small signs.
        string text =
            " "
            + string.Concat(
                question
                    .ToLowerInvariant()
                    .Where(sign => char.GetUnicodeCategory(sign) != UnicodeCategory.NonSpacingMark)
                    .Select(sign =>
                        sign is 'أ' or 'إ' or 'آ' ? 'ا'
                        : char.IsLetterOrDigit(sign) || sign == '\'' ? sign
                        : ' '
                    )
            );
        foreach (var (about, words) in topics)
            if (Array.Exists(words, word => Begins(text, word) || Begins(text, ArabicThe + word)))
                return about;
        return Other;
    }

    /// <summary>Short words have to stand alone: "hi" is no part of "history".</summary>
    static bool Begins(string text, string word)
    {
        const int Short = 3;
        int at = text.IndexOf(" " + word, StringComparison.Ordinal);
        return at >= 0
            && (word.Length > Short || at + 1 + word.Length == text.Length || text[at + 1 + word.Length] == ' ');
    }
}
