using Tarnhook.Design.Content;
using Tarnhook.Design.Vanity;

namespace Tarnhook.Design.People;

/// <summary>
/// Writes what the people are called whom a player meets, and where they are from. There are more names than people who
/// play at a time, so that no ranking has two of the same.
/// </summary>
sealed class PeopleTables : IContentPart
{
    static readonly string[] first =
    [
        .. "Mira Jonas Lena Piet Yuki Ines Karl Noor Emil Greta".Split(' '),
        .. "Mateo Ada Finn Rosa Ivo Salma Nils Tara Bruno Hedda".Split(' '),
        .. "Amir Clara Oskar Juno Pavel Leila Hugo Marit Tomasz Asha".Split(' '),
        .. "Kenji Elif Sven Paula Dario Wilma Otis Nadia Ruben Freya".Split(' '),
        .. "Luca Sanne Omar Edith Viggo Priya Anton Maeve Felix Ying".Split(' '),
    ];

    static readonly string[] second =
    [
        .. ",B.,K.,R.,S.,M.,T.,of the Reeds,77,the Patient,Longline,Earlybird,Driftwood".Split(','),
        .. "at Dawn,Softbait,Halfmoon,Two Rods,from the Pier,1984,Splash,Greenwater,Nightcast,Bobber".Split(','),
        .. "the Quiet,Saltbeard,Tangles,on Sundays,Riverside,Lucky Boots,Deepwater,Barefoot,99,Knots".Split(','),
        .. "and the Dog,Windward,Minnow,Thermos,One More Cast,Seagull,the Younger,Backlash".Split(','),
    ];

    public void Write(ContentDraft draft)
    {
        var people = new Protocol.BotVisualsProto { id = "people" };
        people.possibleNames.AddRange(first.SelectMany(_ => second, (name, more) => $"{name} {more}".TrimEnd()));
        people.possibleNationalities.AddRange(["DE", "NL", "JP", "ES", "NO", "FR", "BR", "CA", "PL", "IT", "US", "GB"]);
        people.possibleAvatars.AddRange(Looks.Faces.Select(face => face.Id));
        // Most have not won a frame yet.
        people.possibleAvatarFrames.AddRange(Enumerable.Repeat(Looks.NoFrame, Looks.Frames.Count));
        people.possibleAvatarFrames.AddRange(Looks.Frames.Select(frame => frame.Id));
        people.possibleCardBackgrounds.AddRange(Looks.Backgrounds.Select(view => view.Id));
        people.possibleVanityBadgeRanks.AddRange(Looks.Badges.Select(badge => badge.Look.Id));
        draft.Root.botVisualsTable.Add(people);
    }
}
