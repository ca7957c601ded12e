using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.HappyHours;

/// <summary>What runs now and what it brings; of several the player chooses one to read about.</summary>
public sealed class HappyHoursHubState
    : BaseWindowState<HappyHoursHubState, HappyHoursHubController, HappyHoursHubView, HappyHoursModel, TarnhookContext>,
        IPopup;

/// <inheritdoc cref="HappyHoursHubState"/>
public sealed class HappyHoursHubController : BaseMainController<HappyHoursHubView, HappyHoursModel, TarnhookContext>
{
    readonly UpdatableModel<HappyHoursModel> selected = new(null!);
    readonly HappyHourHubPickerController pickerController = new();
    List<HappyHoursModel> choice = [];

    AllHappyHoursModel All => Context.Game.HappyHoursManager.Model;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        selected.Value = Model;
        ShowChoice();
    }

    void ShowChoice()
    {
        choice = [.. All.Running];
        View.picker.Node.Active = choice.Count > 1;
        if (choice.Count > 1)
            SetupChild(pickerController, View.picker, new PickerModel<HappyHoursModel>(choice, selected));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(selected, OnSelectionChanged);
        ModelObserver.Observe(All, FollowHours);
    }

    /// <summary>Others may have begun. When these are over he reads of the next, if there are any.</summary>
    void FollowHours()
    {
        if (All.Running.SequenceEqual(choice))
            return;
        if (All.HasAnyHappyHour)
        {
            ShowChoice();
            if (!choice.Contains(selected.Value))
                selected.Value = choice[0];
            return;
        }
        Context.GoBackToPreviousState();
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.goButton.OnClick, OnGoButtonClicked);
        Dispatcher.RegisterEvent(View.titleButton.OnClick, TellWhy);
    }

    void OnSelectionChanged(HappyHoursModel hours)
    {
        hours.ClearNewFlag();
        View.Show(hours, Context.Game.FisheryManager.CurrentFisheryModel?.ContentItem.Fish.MaxBy(fish => fish.Rarity));
    }

    void TellWhy() =>
        View.ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(View.titleButton, selected.Value.Popup.MainTextId, isPhraselText: true),
            true
        );

    void OnGoButtonClicked()
    {
        if (selected.Value.Popup.Shortcut is { } shortcut)
            Context.Game.ShortcutManager.Open(shortcut);
        else
            Context.GoBackToPreviousState();
    }
}

/// <summary>Chooses among those that run side by side.</summary>
public sealed class HappyHourHubPickerController : BasePickerController<HappyHoursModel>
{
    protected override PickerElementModel Describe(HappyHoursModel hours, UpdatableModel<HappyHoursModel> selected) =>
        new(
            new TabButtonModel<HappyHoursModel>(hours, selected, hours.Name).WithNotification(
                new AmountNotificationCounter(hours)
            ),
            hours.Popup.MainscreenButtonImage?.ToDefaultEntry(),
            new(hours.EndTime.TimeToEnd)
        );
}

/// <inheritdoc cref="HappyHoursHubState"/>
public sealed class HappyHoursHubView : TkMainView<HappyHoursModel>
{
    static readonly TextStyle small = Skin.Text.Heading.Sized(44).Edged(Colour.Hex("#5A2E0C"));

    public required PickerView picker;
    public required PhraselText titleText;
    public required PhraselText subtitleText;
    public required PhraselText secondaryText;
    public required PhraselText goButtonText;
    public required TimerTextCanvas timerText;

    /// <summary>Over the clock, where the design has words for it.</summary>
    public required PhraselText timerWords;
    public required GroundFace water;
    public required IconRain rain;
    public required SwimmingFish fish;
    public required LoadableImage backgroundImage;
    public required LoadableImage ornamentImage;
    public required TkButton goButton;

    /// <summary>Its title: a press tells why it is so.</summary>
    public required TkButton titleButton;

    /// <param name="whose">Swims there, unless the hours have a picture of their own.</param>
    public void Show(HappyHoursModel hours, FishContentModel? whose)
    {
        var popup = hours.Popup;
        titleText.Node.Active = !popup.IsTitleHidden;
        titleText.Setup(popup.TitleTextId);
        subtitleText.Setup(popup.SubtitleTextId);
        secondaryText.Setup(popup.SecondaryTextId);
        goButtonText.Setup(popup.GoButtonTextId);
        timerText.Setup(hours.EndTime);
        timerWords.Node.Active = popup.TimerTextId.Length > 0;
        timerWords.Setup(popup.TimerTextId);
        backgroundImage.Node.Active = popup.BackgroundImage is not null;
        backgroundImage.Setup(popup.BackgroundImage?.ToDefaultEntry());
        ornamentImage.Node.Active = popup.OrnamentImage is not null;
        ornamentImage.Setup(popup.OrnamentImage?.ToDefaultEntry());
        fish.Show(popup.OrnamentImage is null ? whose?.AssetModel : null);
        var isGolden = hours.Content.HasBonus(HappyHourBonusType.SOFT_CURRENCY);
        water.Light = isGolden ? Colour.Hex("#FFA320B3") : default;
        (water.Tint, var falls) =
            isGolden ? (Colour.White, "coin")
            : hours.Content.UnlimitedBuffId == HappyHoursManager.SONAR_BUFF_SHOP_ID ? (Colour.Hex("#8CF0E4"), "sonar")
            : hours.Content.HasBonus(HappyHourBonusType.VARIANT) ? (Colour.Hex("#E9B4FF"), "fish")
            : hours.Content.HasBonus(HappyHourBonusType.PERK) ? (Colour.Hex("#CDEB9A"), "medal")
            : hours.Content.HasBonus(HappyHourBonusType.MULTIFISHING) ? (Colour.Hex("#A9D4FF"), "hook")
            : (Colour.Hex("#FFA58C"), "star");
        rain.Show(falls);
    }

    [Window(typeof(HappyHoursHubState))]
    public static readonly Template<HappyHoursHubView> Window = new(
        "happy-hours/hub",
        ui =>
        {
            var water = ui.Ground(Fill, Ground.Water);
            var background = ui.Image(Fill, "Background");
            ui.Rays(Centre(1900, 1900).Up(130), Colour.Hex("#FFF2C440"));
            var stage = ui.Stage().Child(Fill, "All");
            var rain = stage.Child(Fill, "Rain").Add(new IconRain());
            var fish = SwimmingFish.Build(stage, Centre(980, 440).Up(150));
            fish.Node.Euler = new(0, 0, 9);
            var title = stage.Button(Top(140).Wide(1100).Up(-34), Colour.White with { A = 0 });
            var clock = stage.Child(Centre(900, 150).Up(-150), "Clock");
            var go = stage.Button(Bottom(126).Wide(470).Up(62), Skin.Red, "happyHours.go", "cast").AsMain();
            ui.PopsUp(stage);
            return new()
            {
                closeButton = stage.RoundButton(Spot(1, 1, 80, 80).Inset(0, 26, 28, 0), "close"),
                water = water,
                rain = rain,
                fish = fish,
                backgroundImage = background,
                ornamentImage = stage.Image(Centre(900, 440).Up(150)),
                titleButton = title,
                titleText = title.Phrase(Fill, Skin.Text.Praise.Sized(118).In(Skin.Cream).Edged(Colour.Hex("#5A2E0C"))),
                subtitleText = stage.Phrase(Top(50).Wide(1100).Up(-170), small),
                secondaryText = stage.Phrase(Centre(1300, 64).Up(-258), small),
                timerWords = clock.Phrase(Top(50).Up(36), small),
                timerText = clock.Add(
                    new TimerTextCanvas
                    {
                        isClock = true,
                        TextComponent = clock.Text(Fill, Skin.Text.Hero.In(Colour.Hex("#FFE48C")).Edged()),
                    }
                ),
                goButton = go,
                goButtonText = go.Below<PhraselText>()!,
                picker = stage.Put(PickerView.Element, Spot(0, 1, 440, 84).Inset(32, 26, 0, 0)),
            };
        }
    )
    {
        Open = Examples.In(game => MainThread.Forget(Example(game))),
    };

    /// <summary>Begins all of them.</summary>
    static async Task Example(Game game)
    {
        foreach (var id in LiveContent.HappyHourIds)
            game.Command("HappyHours.Begin", ("id", id));
        await Frames.Until(() => game.HappyHoursManager.Model.Running.Count > 1);
        game.HappyHoursManager.OpenHappyHoursHub();
    }
}
