/*
 * Defines two pop-ups about badges: one shows a single badge with its name and description, the
 * other lists the reward of one level. Each consists of a window state, a controller and a view,
 * tied together by their type parameters, and the Window attribute on the template names the state
 * it belongs to. The preview fills itself from its model in OnModelChanged, while the rewards
 * window leaves that to a child RewardListController. ProgressiveBadgesManager opens both, and the
 * Open of each template uses it with an example badge.
 */
using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Badges;

/// <summary>A badge on its own, and what it stands for.</summary>
public sealed class ProgressiveBadgePreviewWindowState
    : BaseWindowState<
        ProgressiveBadgePreviewWindowState,
        ProgressiveBadgePreviewController,
        ProgressiveBadgePreviewPopupWindow,
        ProfileCardProgressiveBadgeElementModel,
        TarnhookContext
    >;

/// <inheritdoc cref="ProgressiveBadgePreviewWindowState"/>
public sealed class ProgressiveBadgePreviewController
    : BaseMainController<ProgressiveBadgePreviewPopupWindow, ProfileCardProgressiveBadgeElementModel, TarnhookContext>;

/// <inheritdoc cref="ProgressiveBadgePreviewWindowState"/>
public sealed class ProgressiveBadgePreviewPopupWindow : TkMainView<ProfileCardProgressiveBadgeElementModel>
{
    public required PhraselText title;
    public required ProgressiveBadgeIcon badge;
    public required Label description;

    protected override void OnModelChanged(
        ProfileCardProgressiveBadgeElementModel? oldModel,
        ProfileCardProgressiveBadgeElementModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        // The drawn badge knows its level but not the name of the badge, so the threshold comes
        // from here and the translation ids from the card model around it.
        var level = newModel.ProgressiveBadgeElementModel.LevelContentModel;
        title.Setup(newModel.NameTranslationId);
        badge.ForceShowingLevel = true;
        badge.ForceSetup(newModel.ProgressiveBadgeElementModel);
        // The first level is what everybody has, so there is no achievement to describe. The text
        // is still set below but stays hidden.
        description.Node.Active = level.Level != 1;
        // The threshold is put in after the translation has been looked up, so a translator can
        // place "{value}" freely. "N0" groups the digits and drops decimals in the player's
        // culture: 1500 becomes "1,500" in American English and "1.500" in German.
        description.Text = Phrasel
            .GetPhrasel(newModel.DescriptionTranslationId)
            .Replace("{value}", level.Threshold.ToString("N0", CultureInfo.CurrentCulture));
    }

    [Window(typeof(ProgressiveBadgePreviewWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ProgressiveBadgePreviewPopupWindow> Window = new(
        "badges/preview",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(760, 640), face: Ground.Water);
            popup.Rays(Centre(640, 640).Up(30));
            return new()
            {
                closeButton = popup.Close,
                title = popup.Title.Node.Add(new PhraselText()),
                badge = popup.Put(ProgressiveBadgeIcon.Element, Spot(.5f, 1, 300, 363).Inset(0, 118, 0, 0)),
                description = popup.Text(Bottom(90).Inset(50, 0, 50, 0).Up(36), Skin.Text.Body.Edged()),
            };
        }
    )
    {
        // The card model is put together from two sources: the element as it is drawn, and the ids
        // from the badge's content.
        Open = Examples.In(game =>
        {
            var badge = ProgressiveBadgesManager.ExampleOf(game);
            var content = badge.ProgressiveBadgeModel.ContentModel;
            game.ProgressiveBadgesManager.OpenProgressiveBadgePreviewPopup(
                new(badge.ProgressiveBadgeElementModel, content.NameTranslationId, content.DescriptionTranslationId)
            );
        }),
    };
}

/// <param name="Reward">What a level brings.</param>
public sealed record ProgressiveBadgeRewardsModel(RewardContentModel Reward) : IModel;

/// <summary>What a level of a badge brings.</summary>
public sealed class ProgressiveBadgeRewardsPopupWindowState
    : BaseWindowState<
        ProgressiveBadgeRewardsPopupWindowState,
        ProgressiveBadgeRewardsController,
        ProgressiveBadgeRewardsPopupWindow,
        ProgressiveBadgeRewardsModel,
        RewardsContext
    >;

/// <inheritdoc cref="ProgressiveBadgeRewardsPopupWindowState"/>
public sealed class ProgressiveBadgeRewardsController
    : BaseMainController<ProgressiveBadgeRewardsPopupWindow, ProgressiveBadgeRewardsModel, RewardsContext>
{
    readonly RewardListController rewards = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // The view expects a list model, so the single reward is converted first. This happens
        // once, when the controllers are set up; nothing here follows later changes.
        SetupChild(rewards, View.rewards, RewardListModel.CreateFromRewardContentModel(Model.Reward));
    }
}

/// <inheritdoc cref="ProgressiveBadgeRewardsPopupWindowState"/>
public sealed class ProgressiveBadgeRewardsPopupWindow : TkMainView<ProgressiveBadgeRewardsModel>
{
    public required RewardListView rewards;

    [Window(typeof(ProgressiveBadgeRewardsPopupWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ProgressiveBadgeRewardsPopupWindow> Window = new(
        "badges/rewards",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(760, 480), "badges.reward", face: Ground.Water);
            return new() { closeButton = popup.Close, rewards = popup.Rewards(Fill.Inset(30, 120, 30, 50), 1.4f) };
        }
    )
    {
        // Not every level needs to have a reward, so the first one that has is taken. First throws
        // if there is none: the example badge must have at least one level with a reward.
        Open = Examples.In(game =>
            game.ProgressiveBadgesManager.OpenProgressiveBadgeLevelRewardsPopup(
                ProgressiveBadgesManager
                    .ExampleOf(game)
                    .ProgressiveBadgeModel.ContentModel.Levels.Select(level => level.Reward)
                    .First(reward => reward is not null)!
            )
        ),
    };
}
