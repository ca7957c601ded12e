using Google.Protobuf.Reflection;

namespace Tarnhook.Tools.Schema;

/// <summary>The messages in the order of their wire codes. Names, so that no class is loaded before it is used.</summary>
static class CodesFile
{
    public static string Text(FileDescriptorProto messages) =>
        "partial class MessageCodes\n{\n    const string Names = \"\"\"\n"
        + string.Concat(messages.MessageTypes.Select(m => $"        {m.Name}\n"))
        + "        \"\"\";\n}\n";
}
