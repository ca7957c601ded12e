using System.Security.Cryptography;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Tests;

/// <summary>
/// Our design as somebody else might have changed it: it sets what ours leaves alone. Each feature changes its own tables,
/// in a file beside this one, so whatever is promised there is played together.
/// </summary>
static class OtherDesign
{
    static readonly byte[] ours = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
    static readonly Lazy<GameContent> all = new(() =>
        With(design =>
        {
            foreach (var type in typeof(OtherDesign).Assembly.GetTypes())
                if (type.IsAssignableTo(typeof(IDesignChange)) && type.IsClass)
                    ((IDesignChange)Activator.CreateInstance(type, nonPublic: true)!).Change(design);
        })
    );

    /// <summary>With all changes. It is shared: nobody changes it further.</summary>
    public static GameContent Content => all.Value;

    /// <summary>Ours with one change alone, for what goes with none of the others: a table that is missing, say.</summary>
    public static GameContent With(Action<GameModelProto> change)
    {
        var design = ProtoMessage.Parse<GameModelProto>(ours);
        change(design);
        // Under the hash of ours, or else the game would go by the file that it has.
        return new(design, Convert.ToHexStringLower(MD5.HashData(ours)));
    }
}

/// <summary>What <see cref="OtherDesign"/> changes of one feature; found by itself.</summary>
interface IDesignChange
{
    void Change(GameModelProto design);
}
