using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>What the fish of a mysterious lure may bring.</summary>
public sealed class MysteriousFishRewardsPreviewModel(
    LureModel lureModel,
    MysteriousFishDisplayRewardContentModel rewards
) : UpdatableModel
{
    public LureModel LureModel => lureModel;
    public List<MysteriousFishDisplayRewardEntryContentModel> RewardEntries { get; } = [.. rewards.RewardEntries];
}

/// <summary>One group of them, with its title.</summary>
public sealed class MysteriousFishRewardsPreviewSlotElement : BaseElement<MysteriousFishDisplayRewardEntryContentModel>
{
    public required PhraselText slotTitleText;
    public required ViewContainer rewards;

    public static readonly Template<MysteriousFishRewardsPreviewSlotElement> Row = new(
        "shared/mysterious-rewards",
        ui =>
        {
            // A sign may stand on what it brings.
            ui.Place(Centre(1020, 240));
            return new()
            {
                slotTitleText = ui.Phrase(Left(405), Skin.Text.Value.ToRight),
                rewards = ui.CentredList(Fill.Inset(415, 0, 0, 0)),
            };
        }
    );

    protected override void OnModelChanged(
        MysteriousFishDisplayRewardEntryContentModel? oldModel,
        MysteriousFishDisplayRewardEntryContentModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        slotTitleText.Setup(newModel.TranslationId);
        rewards.Setup(
            new RewardsAdapter(
                RewardElements.Bare,
                newModel.PackElements.UnsortedPackElementModels.Select(each =>
                    ModelHandlers.PackModelHandlerInstance.Convert(each)
                ),
                reward => Game.Instance.RewardManager.OnRewardClick(reward, ControlAccess)
            )
        );
    }
}
