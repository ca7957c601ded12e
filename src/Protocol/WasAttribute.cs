using System.Reflection;

namespace Tarnhook.Protocol;

/// <summary>
/// What something that is kept in files was called before: it is read under that name, too, and written under its new one.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Property | AttributeTargets.Field)]
public sealed class WasAttribute(params string[] names) : Attribute
{
    public static string[] Of(MemberInfo member) => member.GetCustomAttribute<WasAttribute>()?.Names ?? [];

    public string[] Names => names;
}
