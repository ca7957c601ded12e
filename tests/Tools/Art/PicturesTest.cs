/*
 * Fails when Studio reports an old recipe, an orphan or an old text in the art folder, naming them
 * beside the command to run.
 */
using Tarnhook.Tools.Art;

namespace Tarnhook.Tools.Tests.Art;

public class PicturesTest
{
    static readonly string Folder = Path.Combine(Home(), "art");

    [Fact]
    public void No_picture_is_older_than_its_recipe_or_without_one()
    {
        var studio = new Studio(Folder);
        var old = studio.Old.Select(recipe => recipe.Asset).Concat(studio.Orphans).Concat(studio.OldTexts);
        Assert.True(!old.Any(), $"run 'dotnet run -c Release --project src/Tools/Art': {string.Join(", ", old)}");
    }

    static string Home()
    {
        string at = AppContext.BaseDirectory;
        // GetDirectoryName gives null above the root, so a failed climb ends in the exception.
        while (!File.Exists(Path.Combine(at, "Tarnhook.slnx")))
            at = Path.GetDirectoryName(at) ?? throw new InvalidOperationException("not inside the project");
        return at;
    }
}
