namespace Tarnhook.Framework.Mvc;

/// <inheritdoc/>
public class UpdatableModelSignalWithoutRefresh : UpdatableModelSignal
{
    public override bool SupportRefresh => false;
}
