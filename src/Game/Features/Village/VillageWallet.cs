using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Village;

/// <summary>The goods of the village: all its windows show the one that the player has chosen last.</summary>
public sealed class VillageDropDownModel(VillageModel village)
    : DropDownModel(village.Resources, village.DefaultResourceId)
{
    public override DropDownWalletController MakeController() => new VillageDropDownWalletController(village);
}

/// <inheritdoc cref="VillageDropDownModel"/>
public sealed class VillageDropDownWalletController(VillageModel villageModel) : DropDownWalletController
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            villageModel,
            () =>
            {
                var id = villageModel.DefaultResourceId;
                if (SelectedResource?.Id != id && Model.Resources.FirstOrDefault(r => r.Id == id) is { } chosen)
                    SetSelectedResource(chosen, clearForced: false);
            }
        );
    }

    protected override void SelectResource(ResourceModel resource)
    {
        base.SelectResource(resource);
        villageModel.UpdateDefaultResourceId(resource.Id);
    }
}
