using Tarnhook.Player;

namespace Tarnhook.Gear;

/// <summary>A rod that is to become better, and the rods that can be used up for it.</summary>
public sealed class UpgradeRodWindowModel(EnhanceRodsModel enhanceRodsModel, RodModel rodToUpgrade) : UpdatableModel
{
    public EnhanceRodsModel EnhanceRodsModel => enhanceRodsModel;
    public RodModel RodToUpgrade => rodToUpgrade;

    /// <summary>Out of these, all can be used up that have its level and are nobody's favourites.</summary>
    public static UpgradeRodWindowModel Create(RodModel rod, IEnumerable<RodModel> rods) =>
        new(
            new(
                AvailableRodsModel.SortRods(
                    rods.Where(other => other != rod && GearManager.CanRodBeUsedAsUpgradeResource(other, rod.Level))
                ),
                null,
                null,
                rod.CurrentLevel?.RodsRequiredToEvolve ?? 0
            ),
            rod
        );

    public override void Dispose()
    {
        base.Dispose();
        enhanceRodsModel.Dispose();
    }
}
