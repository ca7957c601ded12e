using System.Text.Json;
using Tarnhook.Engine;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Common;

/// <summary>Objects as JSON in the files that the game keeps on this machine.</summary>
public static class FileUtils
{
    public static void SaveToFile<T>(T value, string path, JsonSerializerOptions? options = null) =>
        Files.Write(path, JsonSerializer.SerializeToUtf8Bytes(value, options));

    /// <summary>Null, with a line in the log, when the file cannot be read.</summary>
    /// <exception cref="FileNotFoundException">There is no such file.</exception>
    public static T? LoadFromFile<T>(string path, JsonSerializerOptions? options = null)
        where T : class
    {
        if (!FileExists(path))
            throw new FileNotFoundException(
                "[FileUtils::LoadFromFile] file in given path doesn't exists. Given path: " + path
            );
        try
        {
            return Files.Read(path) is { } json ? JsonSerializer.Deserialize<T>(json, options) : null;
        }
        catch (JsonException e)
        {
            Log.Exception("Cannot read the file " + path, e);
            return null;
        }
    }

    public static void RemoveFile(string path) => Files.Delete(path);

    public static bool FileExists(string path) => Files.Exists(path);
}
