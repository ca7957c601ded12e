using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Vanity;

/// <summary>The look that is shown.</summary>
public sealed class VanityPopupModel : IModel
{
    public VanityPopupModel(VanityItemContentModel content, string? description = null) =>
        (Content, Title, Description) = (content, content.Title, description);

    public VanityPopupModel(VanityItemBadgeRankContentModel badge, bool hideDuplicateLabel) =>
        (Content, Title, Description, HideDuplicateLabel) = (
            badge,
            badge.Name,
            badge.Description.Text,
            hideDuplicateLabel
        );

    public VanityItemContentModel Content { get; }
    public string Id => Content.Id;

    /// <summary>A text key.</summary>
    public string Title { get; }

    /// <summary>As it is shown.</summary>
    public string? Description { get; }
    public bool HideDuplicateLabel { get; }
}

/// <summary>For windows with looks.</summary>
public sealed class VanityContext : TarnhookContext;

/// <summary>One look on its own.</summary>
public sealed class VanityPopupWindowState
    : BaseWindowState<
        VanityPopupWindowState,
        VanityPopupController,
        VanityPopupView,
        VanityPopupModel,
        VanityPopupViewModel,
        VanityContext
    >,
        IPopup;

public sealed class VanityPopupViewModel : IModel
{
    public string Title { get; set; } = "";
    public string Description { get; set; } = "";
    public IconModel? IconModel { get; set; }
    public bool IsDuplicate { get; set; }
    public bool HideDuplicateLabel { get; set; }
    public bool IsTextEmote { get; set; }
    public string Saying { get; set; } = "";
}

/// <inheritdoc cref="VanityPopupWindowState"/>
public sealed class VanityPopupController
    : BaseMainController<VanityPopupView, VanityPopupModel, VanityPopupViewModel, VanityContext>
{
    protected override VanityPopupViewModel CreateViewModel()
    {
        var content = Model.Content;
        return new()
        {
            Title = Text(Model.Title),
            Description = Model.Description ?? "",
            IconModel = new IconModelHandler().Convert(content.Graphic ?? content.Icon, content.IsAnimated),
            IsDuplicate = Context.Game.VanityItemManager.IsDuplicate(Model.Id),
            HideDuplicateLabel = Model.HideDuplicateLabel,
            IsTextEmote = content is VanityItemEmoteContentModel { Graphic: null },
            Saying = content is VanityItemEmoteContentModel ? Text(content.TranslationId) : "",
        };
    }

    static string Text(string? key) => string.IsNullOrEmpty(key) ? "" : Phrasel.GetPhrasel(key);
}

/// <inheritdoc cref="VanityPopupWindowState"/>
public sealed class VanityPopupView : TkMainView<VanityPopupViewModel>
{
    public required IconElementCanvas icon;
    public required Label title;
    public required Label description;
    public required Label saying;

    [States("on", "off")]
    public required TarnhookStateSwitch duplicateStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch isTextEmoteStateSwitch;

    protected override void OnModelChanged(VanityPopupViewModel? oldModel, VanityPopupViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.IconModel);
        (title.Text, description.Text, saying.Text) = (newModel.Title, newModel.Description, newModel.Saying);
        duplicateStateSwitch.Show(newModel is { IsDuplicate: true, HideDuplicateLabel: false });
        isTextEmoteStateSwitch.Show(newModel.IsTextEmote);
    }

    [Window(typeof(VanityPopupWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<VanityPopupView> Window = new(
        "looks/item",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(760, 640), face: Ground.Water);
            popup.Rays(Centre(640, 640).Up(20));
            var icon = popup.IconElement(Fill.Inset(110, 116, 110, 150));
            var saying = popup.Tooltip(Centre(480, 120).Up(20));
            var owned = popup.Panel(Spot(.5f, 0, 300, 44).Up(124), Skin.Label);
            owned.Phrase(Fill.Inset(14, 0, 14, 0), Skin.Text.Small, "reward.duplicate");
            return new()
            {
                closeButton = popup.Close,
                title = popup.Title,
                icon = icon,
                saying = saying.Text(Fill.Inset(24, 12, 24, 12), Skin.Text.OnPaper.Sized(36)),
                description = popup.Text(Bottom(90).Inset(50, 0, 50, 0).Up(30), Skin.Text.Body.Edged()),
                duplicateStateSwitch = ui.Switch("on", "off").Show(owned, "on"),
                isTextEmoteStateSwitch = ui.Child(Fill, "Kind")
                    .Switch("on", "off")
                    .Show(saying, "on")
                    .Show(icon, "off"),
            };
        }
    )
    {
        Open = Examples.In(game =>
            game.VanityItemManager.OpenBadgePopup(LiveContent.GetVanityItemBadgeRank("badge-star-gazer")!, true)
        ),
    };
}
