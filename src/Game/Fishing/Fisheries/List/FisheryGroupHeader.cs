using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>What stands above a group of fisheries: keys of texts, each of which may be missing.</summary>
public sealed record FisheryGroupHeaderModel(
    string? titlePhrasel,
    string? subtitlePhrasel = null,
    string? hintTextPhrasel = null
) : IModel
{
    public bool HasTitle => !string.IsNullOrEmpty(titlePhrasel);
    public bool HasSubtitle => !string.IsNullOrEmpty(subtitlePhrasel);
    public bool HasHint => !string.IsNullOrEmpty(hintTextPhrasel);
}

/// <summary>A title with a line below it, and a button that explains it.</summary>
public sealed class FisheryGroupHeaderElement : BaseElement<FisheryGroupHeaderModel>
{
    public PhraselText? title;
    public PhraselText? subtitle;
    public TkButton? hintButton;

    protected override void OnModelChanged(FisheryGroupHeaderModel? oldModel, FisheryGroupHeaderModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Show(title, newModel.titlePhrasel);
        Show(subtitle, newModel.subtitlePhrasel);
        hintButton.Live?.Node.Active = newModel.HasHint;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(hintButton.Live?.OnClick, OnHintButtonClicked);
    }

    static void Show(PhraselText? label, string? key)
    {
        if (label.Live is not { } own)
            return;
        own.Node.Active = !string.IsNullOrEmpty(key);
        own.Setup(key ?? "");
    }

    void OnHintButtonClicked() =>
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(this, Model.hintTextPhrasel!, true, TooltipPosition.BelowMiddle),
            true
        );
}

/// <summary>How the titles in lists of fisheries look.</summary>
public static class FisheryGroupHeaders
{
    public static readonly Template<FisheryGroupHeaderElement> Header = new(
        "fisheries/group-header",
        ui =>
        {
            ui.Place(Centre(318, 64));
            ui.Add(
                new VerticalGroup
                {
                    Align = new(0, .5f),
                    ControlWidth = true,
                    ControlHeight = true,
                    ExpandWidth = true,
                }
            );
            var hint = ui.RoundButton(Spot(1, .5f, 48, 48), "info");
            hint.Node.Add(new LayoutItem { Ignore = true });
            return new()
            {
                title = ui.Phrase(Top(36), Skin.Text.Heading.Sized(32).ToLeft.Edged()),
                subtitle = ui.Phrase(Top(26), Skin.Text.Label.Sized(24).ToLeft.Edged()),
                hintButton = hint,
            };
        }
    );

    /// <summary>Over the whole width of a window.</summary>
    public static readonly Template<FisheryGroupHeaderElement> Wide = new(
        "fisheries/wide-header",
        ui =>
        {
            ui.Place(Centre(1786, 64));
            var line = ui.Child(Fill.Inset(10, 0, 0, 0), "Line");
            line.Add(
                new HorizontalGroup
                {
                    Spacing = 22,
                    Align = new(0, .5f),
                    ControlWidth = true,
                    ControlHeight = true,
                }
            );
            var title = line.Phrase(Fill, Skin.Text.Heading.Sized(38).ToLeft.Edged());
            var subtitle = line.Phrase(Fill, Skin.Text.Heading.Sized(34).ToLeft.Edged().In(Colour.Hex("#BFF0E8")));
            var place = line.Child(Fill, "Hint");
            place.Add(new LayoutItem { Min = new(48, 48), Preferred = new(48, 48) });
            var hint = place.RoundButton(Centre(48, 48), "info");
            return new()
            {
                title = title,
                subtitle = subtitle,
                hintButton = hint,
            };
        }
    );
}
