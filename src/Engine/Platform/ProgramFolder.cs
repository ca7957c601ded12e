namespace Tarnhook.Engine;

/// <summary>Folders that come with the program: beside it, or in the sources above it.</summary>
static class ProgramFolder
{
    public static string? Find(string name)
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
            if (Path.Combine(at.FullName, name) is var folder && Directory.Exists(folder))
                return folder;
        return null;
    }
}
