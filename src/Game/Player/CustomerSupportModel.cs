using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>What support is told about the player along with his question.</summary>
public sealed class CustomerSupportModel : UpdatableModel
{
    public IReadOnlyList<HelpshiftCustomParameterModel> HelpshiftCustomParameters { get; private set; } = [];

    public void Update(CustomerSupportInfo info)
    {
        Lock();
        HelpshiftCustomParameters = info.helpshiftCustomParameters.ConvertAll(each => new HelpshiftCustomParameterModel(
            each.id ?? "",
            each.type ?? "",
            each.value ?? ""
        ));
        Unlock();
    }
}

/// <summary>One thing that support is told.</summary>
public sealed record HelpshiftCustomParameterModel(string Id, string Type, string Value);
