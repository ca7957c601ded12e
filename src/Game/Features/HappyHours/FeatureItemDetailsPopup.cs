using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.HappyHours;

/// <summary>Something that begins an hour with a bonus when it is claimed.</summary>
public sealed class FeatureItemDetailsPopupModel(FeatureItemContentModel item) : IModel
{
    public string Id => item.Id;
    public FeaturePackElementType Type => item.Type;
    public string FeatureToTriggerId => item.FeatureToTriggerId;
    public AssetBundleEntryModel? ItemIcon => item.ItemIcon;
    public string NamePhraselId => item.NamePhraselId ?? "";
    public string ItemDescriptionPhraselId => item.ItemDescriptionPhraselId ?? "";
    public string ItemEffectPhraselId => item.ItemEffectPhraselId ?? "";
}

public sealed class FeatureItemDetailsPopupViewModel : IModel
{
    public ILoadEntry? Icon { get; init; }
    public string Title { get; init; } = "";
    public string WarningText { get; init; } = "";
    public string Duration { get; init; } = "";
    public string MainInfoTitleText { get; init; } = "";
    public string MainInfoSubtitleText { get; init; } = "";
    public Adapter? Adapter { get; init; }
}

public sealed class FeatureItemDetailsPopupContext : TarnhookContext;

/// <inheritdoc cref="FeatureItemDetailsPopupModel"/>
public sealed class FeatureItemDetailsPopupState
    : BaseWindowState<
        FeatureItemDetailsPopupState,
        FeatureItemDetailsPopupController,
        FeatureItemDetailsPopupView,
        FeatureItemDetailsPopupModel,
        FeatureItemDetailsPopupViewModel,
        FeatureItemDetailsPopupContext
    >,
        IPopup;

/// <summary>One thing that the bonus is for.</summary>
public sealed class FeatureItemDetailsInfoElement : BaseView<(string Title, string Description)>
{
    public required Label titleText;
    public required Label descriptionText;

    public static readonly Template<FeatureItemDetailsInfoElement> Line = new(
        "happy-hours/item-line",
        ui =>
        {
            ui.Place(Centre(460, 46));
            return new()
            {
                titleText = ui.Text(Left(130), Skin.Text.Label.ToLeft.In(Skin.Pencil)),
                descriptionText = ui.Text(Fill.Inset(146, 0, 0, 0), Skin.Text.Value.Sized(30).ToLeft.In(Skin.OnPaper)),
            };
        }
    );

    protected override void OnModelChanged(
        (string Title, string Description) oldModel,
        (string Title, string Description) newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        (titleText.Text, descriptionText.Text) = newModel;
    }
}

/// <inheritdoc cref="FeatureItemDetailsPopupModel"/>
public sealed class FeatureItemDetailsPopupView : TkMainView<FeatureItemDetailsPopupViewModel>
{
    public required Label titleText;
    public required Label warningText;
    public required Label mainInfoTitleText;
    public required Label mainInfoSubtitleText;
    public required Label mainInfoDurationText;
    public required LoadableImage itemIcon;
    public required ViewContainer viewContainer;

    [Window(typeof(FeatureItemDetailsPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<FeatureItemDetailsPopupView> Window = new(
        "happy-hours/item",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1080, 640), face: Ground.Water);
            popup.Rays(Spot(0, 1, 520, 520).Inset(-20, 60, 0, 0));
            var icon = popup.Image(Spot(0, 1, 300, 300).Inset(90, 150, 0, 0));
            icon.Component!.Effect = PaintEffect.Raised;
            var paper = popup.Panel(Fill.Inset(480, 140, 56, 120), Skin.Sheet);
            paper.Held(By.Pin, 1);
            var words = Skin.Text.Value.ToLeft with { Wrap = true };
            return new()
            {
                closeButton = popup.Close,
                titleText = popup.Title,
                itemIcon = icon,
                mainInfoDurationText = popup.Text(Spot(0, 1, 360, 50).Inset(60, 462, 0, 0), Skin.Text.Value.Edged()),
                mainInfoTitleText = paper.Text(Top(96).Inset(36, 36, 36, 0), words.Sized(38).In(Skin.OnPaper)),
                mainInfoSubtitleText = paper.Text(Top(96).Inset(36, 148, 36, 0), words.Sized(38).In(Skin.Green.Deep)),
                viewContainer = paper.List(Fill.Inset(36, 256, 36, 20), Flow.Down(4)),
                warningText = popup.Text(
                    Bottom(76).Inset(60, 0, 60, 24),
                    Skin.Text.Label.Sized(28).In(Skin.Cream) with
                    {
                        Wrap = true,
                    }
                ),
            };
        }
    )
    {
        Open = Examples.Window<FeatureItemDetailsPopupState, FeatureItemDetailsPopupModel>(_ =>
            new(LiveContent.GetFeaturePackElement("happyHour.coins")!)
        ),
    };

    protected override void OnModelChanged(
        FeatureItemDetailsPopupViewModel? oldModel,
        FeatureItemDetailsPopupViewModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        itemIcon.Setup(newModel.Icon);
        titleText.Text = newModel.Title;
        warningText.Text = newModel.WarningText;
        mainInfoTitleText.Text = newModel.MainInfoTitleText;
        mainInfoSubtitleText.Text = newModel.MainInfoSubtitleText;
        mainInfoDurationText.Text = newModel.Duration;
        viewContainer.Setup(newModel.Adapter);
    }
}

/// <inheritdoc cref="FeatureItemDetailsPopupModel"/>
public sealed class FeatureItemDetailsPopupController
    : BaseMainController<
        FeatureItemDetailsPopupView,
        FeatureItemDetailsPopupModel,
        FeatureItemDetailsPopupViewModel,
        FeatureItemDetailsPopupContext
    >
{
    protected override FeatureItemDetailsPopupViewModel CreateViewModel()
    {
        if (Model is not { Type: FeaturePackElementType.HappyHour })
            return new();
        var hours = LiveContent.GetHappyHourEffect(Model.FeatureToTriggerId);
        return new()
        {
            Icon = Model.ItemIcon?.ToDefaultEntry(),
            Title = Phrasel.GetPhrasel(Model.NamePhraselId),
            WarningText = Phrasel.GetPhrasel("happyHourItemWarningText"),
            MainInfoTitleText = Phrasel.GetPhrasel(Model.ItemDescriptionPhraselId),
            MainInfoSubtitleText = Phrasel.GetPhrasel(Model.ItemEffectPhraselId),
            Duration = hours is null
                ? ""
                : $"{Phrasel.GetPhrasel("arena_duration")} {Timer.RemainingTimeToStringShorten(hours.Duration)}",
            Adapter = hours is null
                ? null
                : new TkUniformListAdapter<(string, string)>(FeatureItemDetailsInfoElement.Line, Lines(hours)),
        };
    }

    static IEnumerable<(string, string)> Lines(HappyHourEffectContentModel hours)
    {
        if (hours.Fisheries.Count > 0)
            yield return Line(
                "fishery_switch",
                hours.Fisheries.Select(id =>
                    Phrasel.GetPhrasel(LiveContent.GetFishery(id, canBeNull: true)?.NoNumberTranslationId ?? id)
                )
            );
        if (hours.FishIds.Count > 0)
            yield return Line(
                "arena_fish_suffix",
                hours.FishIds.Select(id => LiveContent.GetFish(id, canBeNull: true)?.NameText ?? id)
            );
        if (hours.Rarities.Count > 0)
            yield return Line(
                "rarity",
                hours.Rarities.Select(rarity =>
                    Phrasel.GetPhrasel(LiveContent.GetFishRarity($"{rarity}").RarityNamePhraselId)
                )
            );
    }

    static (string, string) Line(string key, IEnumerable<string> names) =>
        (Phrasel.GetPhrasel(key), string.Join(", ", names));
}
