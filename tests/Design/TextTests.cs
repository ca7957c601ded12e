using System.Text.RegularExpressions;
using Tarnhook.Design.Texts;

namespace Tarnhook.Design.Tests;

public sealed class TextTests : IDisposable
{
    readonly string root = Directory.CreateTempSubdirectory("texts").FullName;

    public void Dispose() => Directory.Delete(root, recursive: true);

    string Write(string path, string text)
    {
        var file = Path.GetFullPath(path, root);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
        return file;
    }

    [Fact]
    public void A_key_that_two_features_use_is_reported_with_both_places()
    {
        var first = Write("a.json", "{\n  // said by the window\n  \"Title\": \"One\"\n}");
        var second = Write("b.json", "{\n  \"other\": \"Two\",\n  \"title\": \"Three\"\n}");
        var report = new Report();
        new TextTable().AddFolder(root, report);
        Assert.Equal([$"{second}(3): error TH1: the text \"title\" stands in {first}(3) already"], report.Lines);
    }

    [Theory]
    [InlineData("{ \"a\": \"\" }", "empty")]
    [InlineData("{ \"a\": 5 }", "no text")]
    [InlineData("{ \"a\": \"b\" \"c\": \"d\" }", "invalid")]
    public void A_broken_file_is_reported(string json, string said)
    {
        Write("a.json", json);
        var report = new Report();
        new TextTable().AddFolder(root, report);
        Assert.Contains(said, Assert.Single(report.Lines));
    }

    [Fact]
    public void A_key_in_the_code_without_a_text_is_reported_where_it_stands()
    {
        var file = Write(
            "src/Game/Boat.cs",
            "class Boat\n{\n    string a = Phrasel.GetPhrasel(\"known\"), b = Phrasel.GetPhrasel(\"boat.title\");\n}"
        );
        Write(
            "src/Game/Table.cs",
            "var name = Phrasel.GetPhrasel($\"boat.{id}\"); var other = Phrasel.GetPhrasel(\"boat.\" + id);"
        );
        var report = new Report();
        var texts = new TextTable();
        texts.Add("Known", "Text", "here", report);
        KeysInCode.Check(Path.Combine(root, "src", "Game"), texts, report);
        Assert.Equal([$"{file}(3): error TH1: no text \"boat.title\" in texts/en-US"], report.Lines);
    }

    [Theory]
    [InlineData("""AddPlank(() => new(Door.Harbour, "bottles.title", "inbox", Open));""")]
    [InlineData("""ui.FullWindow("bottles.title", Ground.Wood);""")]
    [InlineData("""ui.PopupWindow(Centre(800, 500), "bottles.title", thing: "bait");""")]
    public void The_first_text_of_a_new_feature_is_missed(string code)
    {
        Write("src/Game/Bottles.cs", code);
        var report = new Report();
        KeysInCode.Check(Path.Combine(root, "src", "Game"), new(), report);
        Assert.Contains("no text \"bottles.title\"", Assert.Single(report.Lines));
    }

    [Fact]
    public void A_translation_may_lag_behind_but_not_differ()
    {
        var file = Write(
            "de/a.json",
            "{\n  \"fish\": \"{0} Fische\",\n  \"boat\": \"{1} Boote\",\n  \"old\": \"Alt\"\n}"
        );
        var (report, english, german) = (new Report(), new TextTable(), new TextTable());
        english.Add("Fish", "{0} fish", "here", report);
        english.Add("boat", "{0} boats", "here", report);
        english.Add("new", "New", "here", report);
        german.AddFolder(Path.Combine(root, "de"), report);
        TranslationCheck.Check(english, german, "texts/de", report);
        Assert.Equal(
            [
                $"{file}(3): error TH1: \"boat\" has other {{places}} than in English: {{0}} boats",
                $"{file}(4): error TH1: there is no English text \"old\"",
                "texts/de: warning TH2: 1 texts show in English until they stand here: new",
            ],
            report.Lines
        );
    }

    [Fact]
    public void A_number_of_the_design_stands_in_the_text_and_an_unknown_one_is_reported()
    {
        var (report, texts) = (new Report(), new TextTable());
        texts.AddNumber("cup.clans", 24);
        Assert.Equal("24 Clans, {0}", texts.WithNumbers("{=cup.clans} Clans, {0}", () => "de", report));
        Assert.Empty(report.Lines);
        texts.WithNumbers("{=cup.clan} Clans", () => "de", report);
        Assert.Contains("cup.clan", Assert.Single(report.Lines));
    }

    [Theory]
    [InlineData("Caught {0} of {count}<sprite name=fish> in [color:A1E382]time[/color]\\nNow")]
    [InlineData("{0}")]
    public void Made_up_languages_keep_what_is_filled_in_later(string english)
    {
        var kept = new Regex(@"\{[^}]*\}|<[^>]*>|\[[^\]]*\]|\\n");
        foreach (var made in (string[])[MadeUpLanguages.Lengthen(english), MadeUpLanguages.Arabicize(english)])
        {
            Assert.Equal(kept.Matches(english).Select(m => m.Value), kept.Matches(made).Select(m => m.Value));
            Assert.DoesNotContain("aught", made);
        }
    }

    [Fact]
    public void The_long_language_is_two_fifths_longer()
    {
        const string english = "Keep the mark in the middle until the fish is tired, then lift it out";
        Assert.InRange(MadeUpLanguages.Lengthen(english).Length, english.Length * 1.25, english.Length * 1.45);
    }
}
