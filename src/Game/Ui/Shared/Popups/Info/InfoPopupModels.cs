/*
 * Holds what an open info popup shows, with the one thing that changes meanwhile: whether its
 * rewards are claimed. InfoPopupModel wraps the content's pages and hands them all the same
 * claimed flag. NotifyClaimed later sets that flag on the popup and on every page, and whoever
 * observes a page's flag redraws. The models of pages and lines pass the content through, with
 * assets turned into entries to load.
 */
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;

namespace Tarnhook.Ui.Shared;

/// <summary>An info popup, and whether its rewards are claimed: they all are, or none.</summary>
public sealed class InfoPopupModel : IModel
{
    public InfoPopupModel(InfoPopupContentModel contentModel, bool isRewardClaimed)
    {
        (Id, IsRewardClaimed) = (contentModel.Id, isRewardClaimed);
        // The last page is told by its index: of three pages the one with index 2, and a single
        // page is first and last at once.
        InfoPopups =
        [
            .. contentModel.InfoPopups.Select(
                (page, i) =>
                    new InfoPopupSingleWindowModel(page, i == contentModel.InfoPopups.Count - 1, isRewardClaimed)
            ),
        ];
    }

    public string Id { get; }
    public IReadOnlyList<InfoPopupSingleWindowModel> InfoPopups { get; }
    public bool IsRewardClaimed { get; private set; }

    public void NotifyClaimed()
    {
        // Set before the pages' flags, so that an observer of a page already finds the popup
        // claimed. Nothing here turns it back to false.
        IsRewardClaimed = true;
        foreach (var page in InfoPopups)
            page.IsRewardClaimed.Value = true;
    }
}

/// <summary>One page.</summary>
public sealed class InfoPopupSingleWindowModel(
    InfoPopupSingleWindowContentModel contentModel,
    bool isLastPopup,
    bool isRewardClaimed
) : IModel
{
    public string TitleId => contentModel.TitleId;
    public Colour TitleColor => contentModel.TitleColor;
    /// <summary>
    /// An empty key means no line below the title.
    /// </summary>
    public bool HasTitleDescription => contentModel.TitleDescriptionId.Length > 0;
    public string TitleDescriptionId => contentModel.TitleDescriptionId;
    public Colour TitleDescriptionColor => contentModel.TitleDescriptionColor;
    public bool HasImage => Image is not null;
    /// <summary>
    /// Made from the content at each read, and null without a picture; HasImage rests on that null.
    /// </summary>
    public ILoadEntry? Image => contentModel.Image?.ToDefaultEntry();
    public ILoadEntry BackgroundImage => contentModel.BackgroundImage.ToDefaultEntry();
    /// <summary>
    /// Empty on a page with a reward, as the content gives none there.
    /// </summary>
    public IReadOnlyList<InfoPopupDescriptionModel> Descriptions { get; } =
    [.. contentModel.Descriptions.Select(line => new InfoPopupDescriptionModel(line))];
    public string NextButtonTextId => contentModel.NextButtonTextId;
    public string ClaimButtonTextId => contentModel.ClaimButtonTextId;
    public bool HasReward => contentModel.HasReward;
    public string? RewardId => contentModel.RewardId;
    public ShortcutContentModel NextButtonShortcut => contentModel.NextButtonShortcut;
    public bool IsLastPopup => isLastPopup;
    /// <summary>
    /// Starts with the popup's flag and is changed by NotifyClaimed; the page's controller observes
    /// it.
    /// </summary>
    public UpdatableModel<bool> IsRewardClaimed { get; } = new(isRewardClaimed);
}

/// <summary>One line of a page.</summary>
public sealed class InfoPopupDescriptionModel(InfoPopupDescriptionContentModel contentModel) : IModel
{
    public ILoadEntry Icon => contentModel.Icon.ToDefaultEntry();
    public string DescriptionId => contentModel.DescriptionId;
    public bool ActionEnabled => contentModel.ActionEnabled;
    public ShortcutContentModel Shortcut => contentModel.Shortcut;
    public Colour DescriptionColor => contentModel.DescriptionColor;
    public InfoPopupDescriptionSize Size => contentModel.Size;
}

/// <summary>The dot of a page.</summary>
public sealed class InfoPopupDotIconModel(bool isActive) : IModel
{
    /// <summary>
    /// The two values that Status takes. They are state names, so a switch that shows the dot has
    /// to use the same spelling.
    /// </summary>
    public const string INFO_POPUP_DOT_ICON_ACTIVE = "Active";
    public const string INFO_POPUP_DOT_ICON_NORMAL = "Normal";

    public UpdatableModel<string> Status { get; } = new(NameOf(isActive));

    /// <summary>
    /// Can be set but not read; the current state is read from Status.
    /// </summary>
    public bool IsActive
    {
        set => Status.Value = NameOf(value);
    }

    /// <summary>
    /// Used for the first value and for later ones, so that both spell the states alike.
    /// </summary>
    static string NameOf(bool isActive) => isActive ? INFO_POPUP_DOT_ICON_ACTIVE : INFO_POPUP_DOT_ICON_NORMAL;
}

/// <summary>A part of a page's reward.</summary>
public sealed record InfoPopupRewardModel(IPackElementModel PackElementModel, bool IsClaimed) : IModel;

/// <summary>
/// The parts are records with a fixed IsClaimed, so a claim is shown by building a new panel model,
/// not by changing this one.
/// </summary>
public sealed record InfoPopupRewardPanelModel(IReadOnlyList<InfoPopupRewardModel> Rewards) : IModel;
