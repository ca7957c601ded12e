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
            ui.Place(Centre(900, 64));
            ui.Panel(Fill, Skin.Well);
            return new()
            {
                titleText = ui.Text(Left(220).Inset(24, 0, 0, 0), Skin.Text.Label.ToLeft),
                descriptionText = ui.Text(Fill.Inset(256, 4, 20, 4), Skin.Text.Value.Sized(30).ToLeft),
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
            ui.Place(Fill);
            var popup = ui.PopupWindow(Centre(1000, 720), thing: "timer");
            var about = popup.Child(Top(230).Inset(50, 74, 50, 0), "About");
            return new()
            {
                closeButton = popup.Close,
                titleText = popup.Title,
                itemIcon = about.Image(Left(220)),
                mainInfoTitleText = about.Text(Top(84).Inset(250, 0, 0, 0), Skin.Text.Body.Sized(32).ToLeft),
                mainInfoSubtitleText = about.Text(
                    Top(84).Inset(250, 84, 0, 0),
                    Skin.Text.Body.Sized(32).ToLeft.In(Skin.Sun)
                ),
                mainInfoDurationText = about.Text(Bottom(46).Inset(250, 0, 0, 0), Skin.Text.Value.Sized(32).ToLeft),
                viewContainer = popup.List(Fill.Inset(50, 324, 50, 116), Flow.Down(12)),
                warningText = popup.Text(Bottom(76).Inset(50, 0, 50, 28), Skin.Text.Label with { Wrap = true }),
            };
        }
    )
    {
        Example = view =>
            view.Setup(
                new()
                {
                    Icon = LoadEntry.CreateFromResource("icons/timer"),
                    Title = Phrasel.GetPhrasel("rewardKind.happyHour"),
                    WarningText = Phrasel.GetPhrasel("happyHourItemWarningText"),
                    MainInfoTitleText = "Every fish pays more.",
                    MainInfoSubtitleText = "+50 % coins",
                    Duration = "Lasts 1h",
                    Adapter = new TkUniformListAdapter<(string, string)>(
                        FeatureItemDetailsInfoElement.Line,
                        [("Waters", "Larch Lake, Ember Fjord"), ("Fish", "Perch")]
                    ),
                }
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
