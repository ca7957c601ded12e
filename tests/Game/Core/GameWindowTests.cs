namespace Tarnhook.Tests.Core;

public sealed class GameWindowTests : IDisposable
{
    public sealed class NoteModel : UpdatableModel
    {
        public string Text = "";
    }

    public sealed class NoteView : BaseMainView<NoteModel>
    {
        public required Label Text { get; init; }

        protected override void OnModelChanged(NoteModel? oldModel, NoteModel newModel) => Text.Text = newModel.Text;
    }

    public sealed class NoteController : BaseMainController<NoteView, NoteModel, BaseContext>;

    public sealed class NoteState
        : BaseWindowState<NoteState, NoteController, NoteView, NoteModel, BaseContext>,
            IOneOfMany;

    readonly Headless engine = new();

    public void Dispose() => engine.Dispose();

    [Fact]
    public void Windows_open_over_each_other_and_close_by_key_and_by_button()
    {
        GameScenes.Start();
        Assert.True(engine.Until(() => Game.Instance is { State: GameState.Started }, 5));
        var states = Game.Instance.GameStateMachine;
        NoteState Open(string text) => states.ChangeState<NoteState, NoteModel>(new() { Text = text });

        var first = Open("first");
        var second = Open("second");
        var third = Open("third");
        engine.Await(third.WaitForOpen());
        Assert.True(engine.Until(() => third.IsActive));
        engine.Run(2);
        var window = (BaseWindow)Game.Instance.LegacyWindowManager.TopWindow!;
        Assert.Equal("third", window.Get<NoteView>()!.Text.Text);
        Assert.Single(Game.Instance.LegacyWindowManager.OpenWindows(WindowLayer.WINDOW), w => w.IsVisible);

        engine.Tap(KeyCode.Escape);
        Assert.True(engine.Until(() => second.IsActive));
        Assert.True(third.WaitForClose().IsCompletedSuccessfully);
        engine.Run(2);
        window = (BaseWindow)Game.Instance.LegacyWindowManager.TopWindow!;
        engine.Tap(window.Node.Find("Close")!);
        Assert.True(engine.Until(() => first.IsActive));
        engine.Tap(KeyCode.Escape);
        engine.Run(5);
        Assert.Equal([first], states.States);
    }

    sealed class Ears : ISoundManager
    {
        public AmbientVolumeOption Air { get; private set; } = AmbientVolumeOption.FisheryView;

        public void AmbientVolumeChange(AmbientVolumeOption option) => Air = option;

        public void PlayReelSoundMinigame() { }

        public void StopReelSound() { }

        public void ModifyReelSound(float modifier) { }

        public void PlaySoundEffect(SoundName soundName, bool loopable) { }

        public void StopSoundEffect(SoundName soundName) { }

        public void PlaySfx(Speaker audioSource) { }

        public void PlaySmall(string file, float pitch) { }
    }

    [Theory]
    [InlineData(false, false, AmbientVolumeOption.Menu)]
    [InlineData(true, false, AmbientVolumeOption.FisheryView)]
    [InlineData(false, true, AmbientVolumeOption.FisheryView)]
    public void Air_is_quieter_behind_menus_than_over_the_water_and_the_village(
        bool showsWater,
        bool showsVillage,
        AmbientVolumeOption expected
    )
    {
        GameScenes.Start();
        Assert.True(engine.Until(() => Game.Instance is { State: GameState.Started }, 5));
        var ears = new Ears();
        Sound.Setup(ears);
        var state = Game.Instance.GameStateMachine.ChangeState<NoteState, NoteModel>(new());
        Assert.True(engine.Until(() => state.IsActive));
        var window = (BaseWindow)Game.Instance.LegacyWindowManager.TopWindow!;
        (window.ShowFishery, window.ShowVillage) = (showsWater, showsVillage);
        engine.Run(2);
        Assert.Equal(expected, ears.Air);
        Sound.Setup(null);
    }
}
