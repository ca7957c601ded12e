using Tarnhook.Design.Content;
using Tarnhook.Design.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Design.Inbox;

/// <summary>Writes the letters that people send to the player: a word of advice, or a postcard with pocket money.</summary>
sealed class LetterTables : IContentPart
{
    const int Fortnight = 14 * 24 * 3600;
    const int Always = 1000;

    /// <summary>Levels for which a word of advice is still one.</summary>
    const int Beginner = 6;

    /// <param name="From">A face.</param>
    sealed record Letter(string Id, int Level, string From, string Title, string Text)
    {
        /// <summary>Minutes of fishing that its money is worth.</summary>
        public int Purse { get; init; }
    }

    static readonly Letter[] advice =
    [
        new(
            "welcome",
            1,
            "old-tom",
            "Welcome to the water!",
            "So you are the new one. Here is something for your first thermos of tea. Spend it on lures, that is what I do."
        )
        {
            Purse = 1,
        },
        new(
            "album",
            3,
            "emil",
            "About lures",
            "Every fish has a lure that it likes best. The book of lures tells which. I read it in the bathtub."
        ),
        new(
            "badges",
            5,
            "greta",
            "Your badges",
            "Press your portrait now and then. Badges grow with every fish, and each new level of one pays. Three of them fit on your card."
        ),
        new(
            "looks",
            8,
            "rosa",
            "What to wear",
            "Achievements bring faces, frames and borders for your card. I have had the otter for years, and people take me seriously at last."
        ),
    ];

    /// <summary>In the order of the waters, from the second on.</summary>
    static readonly (string From, string Text)[] postcards =
    [
        ("ines", "The water is as warm as soup here, and the fish wear better colours than I do. Come and see!"),
        ("nils", "Bring gloves. At night the sky turns green, and then they bite. I have not slept since Tuesday."),
        ("greta", "All the trees are on fire, says my nephew. It is only autumn. The river is full and so is the pan."),
        ("mateo", "A parrot has learnt to say “missed it”. I know whom it heard that from. Better luck to you!"),
        ("piet", "Out here they are longer than the boat. Sit down before you cast, and hold on to your hat."),
    ];

    public void Write(ContentDraft draft)
    {
        foreach (var letter in advice.Concat(World.Fisheries.Skip(1).Zip(postcards, Postcard)))
        {
            var message = new InboxMessageProto
            {
                id = letter.Id,
                playerLevelRange = new()
                {
                    min = letter.Level,
                    max = letter.Purse > 0 ? Always : letter.Level + Beginner,
                },
                title = "#" + draft.Text($"letter.{letter.Id}", letter.Title),
                text = "#" + draft.Text($"letter.{letter.Id}.text", letter.Text),
                tutor = ContentDraft.Asset("players", letter.From),
            };
            if (letter.Purse > 0)
                message.packId = draft.Pack(
                    $"letter.{letter.Id}",
                    ContentDraft.Reward(PackElementTypeEnumProto.RESOURCE_PE, "PURSE", letter.Purse)
                );
            else
                message.ttl = Fortnight;
            draft.Root.inboxMessageTable.Add(message);
        }
    }

    static Letter Postcard(FisheryDesign water, (string From, string Text) card) =>
        new(water.Id, water.Level, card.From, $"Greetings from {water.Name}", card.Text) { Purse = 1 };
}
