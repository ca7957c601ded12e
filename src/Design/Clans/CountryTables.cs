using Tarnhook.Design.Content;

namespace Tarnhook.Design.Clans;

/// <summary>Writes where a clan can be at home. Its number stays with the clan, so new ones come last.</summary>
sealed class CountryTables : IContentPart
{
    static readonly (string Code, string Name)[] countries =
    [
        ("--", "Anywhere"),
        ("de", "Germany"),
        ("nl", "Netherlands"),
        ("jp", "Japan"),
        ("es", "Spain"),
        ("no", "Norway"),
        ("fr", "France"),
        ("br", "Brazil"),
        ("ca", "Canada"),
        ("pl", "Poland"),
        ("it", "Italy"),
        ("us", "United States"),
        ("gb", "United Kingdom"),
    ];

    public void Write(ContentDraft draft)
    {
        foreach (var (id, (code, name)) in countries.Index())
            draft.Root.countryTable.Add(
                new()
                {
                    id = id,
                    countryCode = code,
                    translationId = draft.Text($"country.{code}", name),
                }
            );
    }
}
