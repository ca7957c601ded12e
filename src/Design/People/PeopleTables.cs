using Tarnhook.Design.Content;

namespace Tarnhook.Design.People;

/// <summary>Writes what the people are called whom a player meets, and where they are from.</summary>
sealed class PeopleTables : IContentPart
{
    static readonly string[] first =
    [
        "Mira",
        "Jonas",
        "Old Tom",
        "Lena",
        "Piet",
        "Yuki",
        "Ines",
        "Karl",
        "Noor",
        "Emil",
        "Greta",
        "Mateo",
        "Ada",
        "Finn",
        "Rosa",
        "Ivo",
        "Salma",
        "Nils",
        "Tara",
        "Bruno",
    ];

    static readonly string[] second =
    [
        "",
        " B.",
        " K.",
        " R.",
        " of the Reeds",
        " 77",
        " the Patient",
        " Longline",
        " Earlybird",
        " Driftwood",
    ];

    public void Write(ContentDraft draft)
    {
        var people = new Protocol.BotVisualsProto { id = "people" };
        people.possibleNames.AddRange(first.SelectMany(_ => second, (name, more) => name + more));
        people.possibleNationalities.AddRange(["DE", "NL", "JP", "ES", "NO", "FR", "BR", "CA", "PL", "IT", "US", "GB"]);
        draft.Root.botVisualsTable.Add(people);
    }
}
