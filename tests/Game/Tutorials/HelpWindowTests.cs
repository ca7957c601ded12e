using Tarnhook.Content;
using Tarnhook.Debug;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Options;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Tutorials;

public sealed class HelpWindowTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData("en-US", "fishing_gear_manager_feature")]
    [InlineData("en-US", "how_to_play")]
    [InlineData("en-XA", "fishing_gear_manager_feature")]
    [InlineData("en-XA", "how_to_play")]
    [InlineData("ar-XB", "how_to_play")]
    public void It_opens_on_the_page_asked_for_and_every_page_can_be_read(string language, string id)
    {
        played.Until(() => LocalizationsService.Setup(language).IsCompleted);
        var help = LiveContent.GetFeatureTutorialWindowContentModel(id)!;
        played.Game.GameStateMachine.ChangeState<FeatureTutorialWindowState, FeatureTutorialWindowContentModel>(
            help,
            onCreate: state => state.SetInitialTab(help.Tabs[1].NameTranslationId)
        );
        played.Until(() => played.Game.GameStateMachine.CurrentState is FeatureTutorialWindowState { IsActive: true });
        played.UntilCalm();
        var view = played.View<FeatureTutorialMainView>();
        Assert.Equal(Phrasel.GetPhrasel(help.Tabs[1].DescriptionTranslationId), Description(view));

        for (var page = 0; page < help.Tabs.Count; page++)
        {
            view.scrollArea.Normalized = default;
            played.Engine.Tap(view.tabContainer.CreatedElements[page].Element.Below<ToggleButton>()!);
            played.Engine.Run(20);
            played.Until(() => view.bannerLoadableImage.IsLoaded);
            Assert.Equal(Phrasel.GetPhrasel(help.Tabs[page].DescriptionTranslationId), Description(view));
            Assert.Equal(1, view.scrollArea.Normalized.Y, .01f);
            Assert.Empty(TextFit.Faults((BaseWindow)played.Game.LegacyWindowManager.TopWindow!));
        }
        played.Engine.Tap(view.closeButton);
        played.Until(() => played.Shore.IsActive);
    }

    [Fact]
    public void The_album_opens_it_and_is_there_again_after_it()
    {
        var album = played.Game.GameStateMachine.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new());
        played.Until(() => album.IsActive);
        played.UntilCalm();
        played.Engine.Tap(played.View<LuresAlbumMainView>().controlPanelView.tutorialButton);
        played.Until(() => played.Game.GameStateMachine.CurrentState is FeatureTutorialWindowState { IsActive: true });
        played.UntilCalm();
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => album.IsActive);
        played.UntilCalm();
    }

    [Fact]
    public void The_settings_tell_how_to_play()
    {
        var settings = played.Game.GameStateMachine.ChangeState<PlayerSettingsWindowState, PlayerSettingsModel>(
            new(played.Game.PlayerPreferencesManager.Preferences, 1)
        );
        played.Until(() => settings.IsActive);
        played.UntilCalm();
        Assert.Empty(TextFit.Faults((BaseWindow)played.Game.LegacyWindowManager.TopWindow!));
        played.Engine.Tap(played.View<PlayerSettingsView>().helpButton);
        played.Engine.Run(60);
        played.Engine.Tap(played.View<PlayerSettingsView>().openHelpCenterButton);
        played.Until(() => played.Game.GameStateMachine.CurrentState is FeatureTutorialWindowState { IsActive: true });
        played.UntilCalm();
        Assert.Equal(
            Phrasel.GetPhrasel("help.play.title"),
            played.View<FeatureTutorialMainView>().titlePhraselText.Text
        );
    }

    static string Description(FeatureTutorialMainView view) => view.descriptionPhraselText.Get<Label>()!.Text;
}
