using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Toolkit;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>Tells that the player has reached a step of the ladder; of several the highest.</summary>
public sealed class StarMeterQuickNotificationModel(StarMeterThresholdModel threshold)
    : IToastModel,
        IIdentifiable,
        IMergeable<StarMeterQuickNotificationModel>
{
    public StarMeterThresholdModel Threshold { get; private set; } = threshold;
    public string Id => "stars";
    public bool ForceShow => false;
    public bool IsNews => true;

    /// <summary>Where the catch is shown, the reward can be taken before this has its turn.</summary>
    public bool IsSettled => !Threshold.NeedClaim;
    public float DelayTime => LiveContent.StarMeterSettings.AchievedThresholdNotificationTime;

    public void Merge(StarMeterQuickNotificationModel other) => Threshold = other.Threshold;
}

/// <inheritdoc cref="StarMeterQuickNotificationModel"/>
public sealed class StarMeterQuickNotificationElement : Component, IToastElement<StarMeterQuickNotificationModel>
{
    public required CanvasGroup Plate { get; init; }

    /// <summary>Leads to the stars, from where nothing is interrupted by that.</summary>
    public required TkButton goToStarMeterWindowButton;
    public required Label starsCount;
    public required RewardRow rewards;

    /// <summary>How fast it goes once the player has followed it.</summary>
    const float Hurry = 12;

    Sequence? showing;
    float seconds;

    public void Setup(StarMeterQuickNotificationModel model)
    {
        seconds = model.DelayTime;
        starsCount.Text = model.Threshold.StarsRequired.ToString(CultureInfo.CurrentCulture);
        rewards.Setup(ModelHandlers.PackModelHandlerInstance.Convert(model.Threshold.Reward));
    }

    public async Task Show()
    {
        Sound.PlaySoundEffect(SoundName.ACHIEVEMENT_COMPLETE);
        showing = Node.Add(new Sequence(Toasts.ComesAndGoes(Plate, seconds)));
        await showing.PlayAsync();
    }

    protected override void WhenBuilt() => goToStarMeterWindowButton.OnClick.AddListener(GoToStarMeterWindow);

    static void GoToStarMeterWindow()
    {
        if (Game.Instance.GameStateMachine.CurrentState is MainScreenWindowState)
            Game.Instance.StarMeterManager.OpenStarMeterWindow(StarMeterWindowEnterSource.MAINSCREEN_NOTIFICATION);
    }

    /// <summary>At the stars it would cover the reward that it speaks of.</summary>
    protected override void EachFrame()
    {
        if (showing is not null && Game.Instance.GameStateMachine.CurrentState is StarMeterWindowState)
            showing.Speed = Hurry;
    }
}

static class StarMeterQuickNotificationLayout
{
    public static readonly Template<StarMeterQuickNotificationElement> Toast = new(
        "stars/reached",
        ui =>
        {
            ui.Place(Toasts.Place(760, 122));
            var plate = ui.Tile(Fill, Skin.Small);
            var star = plate.Icon(Left(104).High(104).Along(10), "star");
            plate.Phrase(Fill.Inset(132, 8, 340, 8), Skin.Text.Value.ToLeft with { Wrap = true }, "stars.reached");
            var things = plate.Child(Right(300).Inset(0, 9, 30, 9), "Rewards");
            things.Add(new PackLayout { Align = new(1, .5f), elementSeparation = 8 });
            return new()
            {
                goToStarMeterWindowButton = plate,
                Plate = plate.Node.Add(new CanvasGroup { Alpha = 0 }),
                starsCount = star.Text(Fill.Inset(20, 16, 20, 8), Skin.Text.Value.Sized(36).Edged()),
                rewards = things.Add(new RewardRow(RewardRow.Plain)),
            };
        }
    )
    {
        Example = toast =>
        {
            toast.starsCount.Text = "40";
            toast.Plate.Alpha = 1;
        },
    };
}

// Reached steps are told above whatever the player is doing.
public partial class StarMeterManager
{
    void TellAchieved(StarMeterThresholdModel threshold)
    {
        if (LiveContent.StarMeterSettings is { Enabled: true, AchievedThresholdNotificationEnabled: true })
            Game.ToastManager.ShowToast(
                StarMeterQuickNotificationLayout.Toast,
                new StarMeterQuickNotificationModel(threshold)
            );
    }
}
