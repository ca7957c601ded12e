using Google.Protobuf.Reflection;

namespace Tarnhook.Tools.Schema;

/// <summary>Writes the C# classes of all messages and content records: Schema OUT messages.proto content.proto</summary>
static class Program
{
    const int TypesInAFile = 120;

    static int Main(string[] args)
    {
        if (args is not [var target, var messages, var content])
        {
            Console.Error.WriteLine("usage: Schema OUT messages.proto content.proto");
            return 2;
        }
        var files = new FileDescriptorSet();
        foreach (var path in args[1..])
        {
            using var text = File.OpenText(path);
            files.Add(Path.GetFileName(path), source: text);
        }
        files.Process();
        var errors = files.GetErrors();
        foreach (var error in errors)
            Console.Error.WriteLine(
                $"{error.File}({error.LineNumber},{error.ColumnNumber}): error SCHEMA: {error.Message}"
            );
        if (errors.Length > 0)
            return 1;

        var types = new TypeNames(files);
        Directory.CreateDirectory(target);
        var written = new HashSet<string>();
        int number = 0;
        foreach (var some in files.Files.SelectMany(f => f.MessageTypes).Chunk(TypesInAFile))
            Write(
                $"Messages{number++:00}.g.cs",
                string.Join('\n', some.Select(m => new MessageClass(m, types).Text()))
            );
        Write("Enums.g.cs", EnumFile.Text(types));
        Write("MessageCodes.g.cs", CodesFile.Text(files.Files[0]));
        Write("ProtoSerializer.g.cs", KeysFile.Text(files.Files[0], files.Files[1]));
        foreach (var old in Directory.GetFiles(target, "*.g.cs").Where(f => !written.Contains(f)))
            File.Delete(old);
        return 0;

        // Written beside and moved, so that a second build at the same moment never reads half a file.
        void Write(string name, string text)
        {
            var path = Path.Combine(target, name);
            var draft = $"{path}.{Environment.ProcessId}";
            File.WriteAllText(
                draft,
                $"// Generated from schema/.\n#nullable enable\nusing System.Collections;\nnamespace Tarnhook.Protocol;\n\n{text}"
            );
            File.Move(draft, path, overwrite: true);
            written.Add(path);
        }
    }
}
