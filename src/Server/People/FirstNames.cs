namespace Tarnhook.Server.People;

/// <summary>What a first name says of somebody: which faces fit, and where people are called so.</summary>
static class FirstNames
{
    static readonly Dictionary<string, string[]> women = Read(
        """
        Mira DE PL US
        Lena DE PL
        Yuki JP
        Ines ES BR FR
        Noor NL GB
        Greta DE IT
        Ada GB PL US
        Rosa ES IT BR
        Salma FR ES
        Tara CA GB US
        Hedda NO
        Clara FR ES DE
        Juno US CA
        Leila FR NL
        Marit NO NL
        Asha GB CA
        Elif DE NL
        Paula ES BR PL
        Wilma NL DE
        Nadia FR PL IT
        Freya GB NO
        Sanne NL
        Edith GB US
        Priya GB CA
        Maeve GB US
        Ying CA US
        """
    );

    static readonly Dictionary<string, string[]> men = Read(
        """
        Jonas DE NO
        Piet NL
        Karl DE NO
        Emil NO DE
        Mateo ES BR
        Finn DE CA US
        Ivo NL IT
        Nils NO DE
        Bruno BR IT FR
        Amir FR GB CA
        Oskar PL DE NO
        Pavel PL US
        Hugo FR ES
        Tomasz PL
        Kenji JP
        Sven NO DE
        Dario IT ES
        Otis US GB
        Ruben NL ES
        Luca IT DE
        Omar FR GB
        Viggo NO
        Anton DE FR
        Felix DE FR CA
        Tom GB US
        """
    );

    static Dictionary<string, string[]> Read(string lines) =>
        lines
            .Split('\n')
            .Select(line => line.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            .ToDictionary(words => words[0], words => words[1..]);

    /// <summary>Those countries where people are called so; all of them for a name that nobody knows.</summary>
    public static List<string> Countries(string name, List<string> all)
    {
        var first = First(name);
        var known = women.GetValueOrDefault(first) ?? men.GetValueOrDefault(first);
        return known is null ? all : Any(all.FindAll(known.Contains), all);
    }

    /// <summary>
    /// Faces are named after people, too, and whoever is called like one of them wears it. The others wear none of the other
    /// sex, and behind an animal can be anybody.
    /// </summary>
    public static List<string> Faces(string name, List<string> all)
    {
        var first = First(name);
        if (all.Find(face => Capital(face) == first) is { } namesake)
            return [namesake];
        var others =
            women.ContainsKey(first) ? men
            : men.ContainsKey(first) ? women
            : null;
        return others is null ? all : Any(all.FindAll(face => !others.ContainsKey(Capital(face))), all);
    }

    static List<string> Any(List<string> found, List<string> all) => found.Count > 0 ? found : all;

    static string First(string name) => name.Split(' ')[0];

    /// <summary>"old-tom" is Tom.</summary>
    static string Capital(string face)
    {
        var name = face[(face.LastIndexOf('-') + 1)..];
        return name.Length == 0 ? "" : char.ToUpperInvariant(name[0]) + name[1..];
    }
}
