using Microsoft.Win32.SafeHandles;

namespace Tarnhook.Engine;

/// <summary>What the program keeps on this machine, in folders of its own. Any thread may call.</summary>
public static class Files
{
    /// <summary>Bytes of a disk that are left to what the player owns, and to other programs.</summary>
    const long Spared = 200 << 20;

    static string home = FindHome();
    static string? notes;

    /// <summary>For what belongs to this installation alone, such as its keys: readable by this user only.</summary>
    public static string Private => Folder("private");

    /// <summary>For everything else that outlives the program.</summary>
    public static string Persistent => Folder("data");

    /// <summary>For what tells how a run went: logs and the like.</summary>
    public static string Notes => notes ?? Private;

    /// <summary>Keeps everything below another folder from now on: tests and portable installations.</summary>
    /// <param name="leaveNotes">Notes stay where they were: for a folder that is soon gone.</param>
    public static void Use(string folder, bool leaveNotes = false)
    {
        Prefs.Flush();
        notes = leaveNotes ? Notes : null;
        home = Path.GetFullPath(folder);
        Prefs.Forget();
    }

    /// <summary>A file of the persistent folder, or a full path below one of the two; null when missing or unreadable.</summary>
    public static byte[]? Read(string name)
    {
        if (Locate(name) is not { } path || !File.Exists(path))
            return null;
        try
        {
            return File.ReadAllBytes(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogKind.Warning, $"Cannot read {path}: {e.Message}");
            return null;
        }
    }

    /// <summary>Written beside and then renamed: a crash leaves the old file or the new one, never a half.</summary>
    /// <returns>False when the old file is still there: a full disk, or another program that does not let it go.</returns>
    public static bool Write(string name, ReadOnlySpan<byte> data) =>
        Write(name, data, static (file, all) => file.Write(all));

    /// <summary>The same for what need not be in memory as a whole.</summary>
    public static bool Write<T>(string name, T data, Action<Stream, T> write)
        where T : allows ref struct
    {
        if (Locate(name) is not { } path)
            return false;
        var beside = $"{path}.{Guid.NewGuid():N}.new";
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            using (var file = new FileStream(beside, OwnFile()))
            {
                write(file, data);
                file.Flush(flushToDisk: true);
            }
            Replace(path, beside);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogKind.Error, $"Cannot write {path}: {e.Message}");
            TryDelete(beside);
            return false;
        }
    }

    /// <summary>On Windows nobody can replace a file that is being read, as by whoever looks for viruses: mostly a moment.</summary>
    static void Replace(string path, string by)
    {
        for (int more = OperatingSystem.IsWindows() ? 5 : 0; ; more--)
            try
            {
                File.Move(by, path, overwrite: true);
                return;
            }
            catch (Exception e) when (more > 0 && e is IOException or UnauthorizedAccessException)
            {
                Thread.Sleep(20);
            }
    }

    /// <summary>When it was written last; long ago if it is not there.</summary>
    internal static DateTime WrittenAt(string name) =>
        Locate(name) is { } path ? File.GetLastWriteTimeUtc(path) : default;

    /// <summary>Takes away a folder that was for one run only. What somebody still holds there stays behind.</summary>
    public static void Abandon(string folder)
    {
        try
        {
            Directory.Delete(folder, recursive: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogKind.Warning, $"Cannot clear away {folder}: {e.Message}");
        }
    }

    /// <summary>Bytes that are free on the disk of a folder; any number where nobody can tell, as on a network.</summary>
    public static long RoomAt(string folder)
    {
        try
        {
            return new DriveInfo(folder).AvailableFreeSpace;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return long.MaxValue;
        }
    }

    /// <summary>Room on the disk for what would fill the memory. It is gone with the last who holds it, whatever happens.</summary>
    /// <exception cref="IOException">There is little left, or nothing can be written.</exception>
    internal static SafeFileHandle Scratch()
    {
        // Only Windows has to wait until nobody uses it. There it must not keep our folders from being taken away; elsewhere
        // temporary files may lie in memory.
        var folder = OperatingSystem.IsWindows() ? Path.GetTempPath() : Persistent;
        if (RoomAt(folder) < Spared)
            throw new IOException($"{folder} is nearly full");
        var path = Path.Combine(folder, $"{Guid.NewGuid():N}.tmp");
        var file = File.OpenHandle(
            path,
            FileMode.CreateNew,
            FileAccess.ReadWrite,
            FileShare.None,
            OperatingSystem.IsWindows() ? FileOptions.DeleteOnClose : FileOptions.None
        );
        if (!OperatingSystem.IsWindows())
            TryDelete(path);
        return file;
    }

    /// <summary>A new file that other users of the machine cannot read: it may hold the key to the player's account.</summary>
    static FileStreamOptions OwnFile()
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return options;
    }

    public static bool Exists(string name) => Locate(name) is { } path && File.Exists(path);

    public static void Delete(string name)
    {
        if (Locate(name) is { } path)
            TryDelete(path);
    }

    static void TryDelete(string path)
    {
        try
        {
            File.Delete(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }
    }

    /// <summary>The full path of a name below a folder; null when it leads out, as names can come from content or a server.</summary>
    internal static string? Below(string folder, string name)
    {
        var path = Path.GetFullPath(Path.Combine(folder, name));
        return path.StartsWith(folder + Path.DirectorySeparatorChar, StringComparison.Ordinal) ? path : null;
    }

    static string? Locate(string name)
    {
        var path = Below(Persistent, name) ?? Below(Private, name);
        if (path is null)
            EngineLog.Write(LogKind.Error, $"Not a file of this program: {name}");
        return path;
    }

    static string Folder(string name)
    {
        var folder = Path.Combine(home, name);
        if (Directory.Exists(folder))
            return folder;
        try
        {
            if (name == "private" && !OperatingSystem.IsWindows())
                Directory.CreateDirectory(
                    folder,
                    UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute
                );
            else
                Directory.CreateDirectory(folder);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogKind.Warning, $"Cannot make {folder}: {e.Message}");
        }
        return folder;
    }

    static string FindHome()
    {
        var name = System.Reflection.Assembly.GetEntryAssembly()?.GetName().Name ?? "Game";
        // On a fresh machine the folder may not be there yet, and elsewhere nobody may make it. What a player owns must not
        // end up among temporary files.
        var at = Environment.GetFolderPath(
            Environment.SpecialFolder.LocalApplicationData,
            Environment.SpecialFolderOption.DoNotVerify
        );
        return Path.Combine(at.Length > 0 ? at : Path.GetTempPath(), name);
    }
}
