using Tarnhook.Protocol;

namespace Tarnhook.Server.Account;

sealed class Addresses : NotDone
{
    public override IEnumerable<string> In(GameModelProto design)
    {
        if (design.settings?.emailAcquisitionSettings is { showEmailCollectionButton: true })
            yield return "nobody is asked for his address, as no letters go out from here (showEmailCollectionButton)";
    }
}
