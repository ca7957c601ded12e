using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Achievements;

/// <summary>Beginners see on the main screen that something is to be claimed; later the side menu tells it.</summary>
[MainScreenElement(ElementType.AchievementsButton, Lock = LockFeatureType.ACHIEVEMENTS)]
sealed class AchievementsButton() : RoundButtonFacade<AchievementsButtonController>("trophy")
{
    public override bool ShouldBeInited => LiveContent.Settings.AchievementsButton.IsEnabled;
}

/// <inheritdoc cref="AchievementsButton"/>
sealed class AchievementsButtonController : RoundButtonController
{
    AchievementManager Achievements => Context.Game.AchievementManager;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Achievements.NotificationCounter, Refresh);
    }

    protected override void Fill(RoundButtonViewModel viewModel)
    {
        var waits = Achievements.NotificationCounter.GetAmountNotification() > 0;
        SetActiveState(
            LiveContent.Settings.AchievementsButton.Type == NotificationButtonTypeEnumProto.PERMANENT
                || (waits && Context.Game.MainScreenWindowManager.HasBeginnersButtons)
        );
        viewModel.Text = Phrasel.GetPhrasel("achievements.button");
        viewModel.Notification = Achievements.NotificationCounter;
        viewModel.IsReady = waits;
    }

    protected override void OnClicked() => Achievements.OpenAchievementsWindow();
}
