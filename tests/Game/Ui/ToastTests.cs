using Tarnhook.Features.Events;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Ui;

public sealed class ToastTests : IDisposable
{
    sealed record Note(string Id, string Text) : IToastModel, IIdentifiable, IMergeable<Note>
    {
        public string Text { get; private set; } = Text;
        public bool ForceShow => false;
        public bool IsNews { get; init; }
        public bool IsAnswer { get; init; }
        public bool IsSettled { get; set; }

        public void Merge(Note other) => Text += "+" + other.Text;
    }

    sealed class NoteToast : Component, IToastElement<Note>
    {
        public static readonly List<string> Shown = [];
        Note? note;

        public void Setup(Note model) => note = model;

        public async Task Show()
        {
            Shown.Add(note!.Text);
            await Frames.Seconds(1);
            if (note.Text == "bad")
                throw new InvalidOperationException("This toast is burnt.");
        }
    }

    static readonly Template<NoteToast> template = new("tests/note", _ => new());

    readonly Headless engine = new();

    public void Dispose()
    {
        NoteToast.Shown.Clear();
        engine.Dispose();
    }

    [Fact]
    public void Toasts_come_one_by_one_and_a_failed_one_stops_none()
    {
        GameScenes.Start();
        Assert.True(engine.Until(() => Game.Instance is { State: GameState.Started }, 5));
        void Toast(string id, string text) => Game.Instance.ToastManager.ShowToast(template, new Note(id, text));
        Toast("", "bad");
        Toast("gear", "one");
        Toast("", "two");
        Toast("gear", "more");
        Assert.Equal(["bad"], NoteToast.Shown);
        engine.Run(70);
        Assert.Equal(["bad", "one+more"], NoteToast.Shown);
        engine.Run(150);
        Assert.Equal(["bad", "one+more", "two"], NoteToast.Shown);
        Assert.Single(engine.Faults);
        engine.Faults.Clear();
    }

    /// <summary>The bar begins anew at each of them, the sum does not.</summary>
    [Fact]
    public void Points_that_reach_a_reward_and_go_on_are_told_as_one_sum()
    {
        GameScenes.Start();
        Assert.True(engine.Until(() => Game.Instance is { State: GameState.Started }, 5));
        var derby = new EventDynamicModel { id = "derby", phrasels = new() };
        foreach (int goal in new[] { 30, 100 })
            derby.thresholds.Add(new() { id = $"{goal}", goal = goal });
        var model = new ShortEventModel(new(derby), new() { id = "derby", timeToEnd = 3600 });
        Game.Instance.ToastManager.ShowToast(EventProgressToast.Toast, new EventProgressToastModel(model, 55));
        HashSet<string> told = [];
        engine.Until(
            () =>
            {
                if (SceneTree.Top.Below<EventProgressToast>() is { won.Text: { Length: > 0 } sum })
                    told.Add(sum);
                return !Game.Instance.ToastManager.IsShowing;
            },
            10
        );
        Assert.Equal(["+55"], told);
    }

    [Fact]
    public void Of_what_a_fish_has_brought_by_the_way_one_thing_is_told_and_the_next_after_the_next_fish()
    {
        GameScenes.Start();
        Assert.True(engine.Until(() => Game.Instance is { State: GameState.Started }, 5));
        var toasts = Game.Instance.ToastManager;
        foreach (var text in (string[])["derby", "records", "power"])
            toasts.ShowToast(template, new Note("", text) { IsNews = true });
        engine.Run(200);
        Assert.Equal(["derby"], NoteToast.Shown);
        Game.Instance.PlayerManager.Player.Update(new() { caughtFishAmount = 1 });
        toasts.ShowToast(template, new Note("", "gear"));
        engine.Run(200);
        Assert.Equal(["derby", "records", "gear"], NoteToast.Shown);
    }

    /// <summary>As while he was in a match.</summary>
    [Fact]
    public void Each_friend_who_has_said_yes_is_named_however_much_else_waits()
    {
        GameScenes.Start();
        Assert.True(engine.Until(() => Game.Instance is { State: GameState.Started }, 5));
        var toasts = Game.Instance.ToastManager;
        var signpost = SceneTree.Top.Child("Signpost").Blende();
        signpost.Show();
        toasts.ShowToast(template, new Note("", "derby") { IsNews = true });
        foreach (var friend in (string[])["Elif", "Bruno"])
            toasts.ShowNewsOfFriend("friends.accepted", friend);
        foreach (var text in (string[])["records", "power"])
            toasts.ShowToast(template, new Note("", text) { IsNews = true });
        signpost.Hide();
        HashSet<string> told = [];
        for (int fish = 1; fish < 5; fish++)
        {
            engine.Until(
                () =>
                {
                    if (SceneTree.Top.Below<ToastElement>() is { } toast)
                        told.Add(toast.messageText.Get<Label>()!.Text);
                    return !toasts.IsShowing;
                },
                10
            );
            Game.Instance.PlayerManager.Player.Update(new() { caughtFishAmount = fish });
            toasts.ShowToast(template, new Note("", "gear"));
        }
        Assert.Equal(["Elif", "Bruno"], told.Select(text => text.Contains("Elif") ? "Elif" : "Bruno"));
    }

    [Fact]
    public void News_wait_until_nothing_more_stands_over_the_water()
    {
        GameScenes.Start();
        Assert.True(engine.Until(() => Game.Instance is { State: GameState.Started }, 5));
        var signpost = SceneTree.Top.Child("Signpost").Blende();
        signpost.Show();
        Game.Instance.ToastManager.ShowToast(template, new Note("", "power") { IsNews = true });
        engine.Run(100);
        Assert.Empty(NoteToast.Shown);
        signpost.Hide();
        engine.Run(2);
        Assert.Equal(["power"], NoteToast.Shown);
        // Whoever opens something now presses what he sees there.
        var group = SceneTree.Top.Below<NoteToast>()!.Above<CanvasGroup>()!;
        Assert.Equal((1, true), (group.Alpha, group.BlocksPointer));
        signpost.Show();
        engine.Run(2);
        Assert.Equal((0, false), (group.Alpha, group.BlocksPointer));
    }

    [Fact]
    public void What_the_player_has_dealt_with_meanwhile_is_not_told_any_more()
    {
        GameScenes.Start();
        Assert.True(engine.Until(() => Game.Instance is { State: GameState.Started }, 5));
        var toasts = Game.Instance.ToastManager;
        var stars = new Note("", "stars");
        toasts.ShowToast(template, new Note("", "gear"));
        toasts.ShowToast(template, stars);
        toasts.ShowToast(template, new Note("", "power"));
        stars.IsSettled = true;
        engine.Run(200);
        Assert.Equal(["gear", "power"], NoteToast.Shown);
    }

    [Fact]
    public void Over_a_popup_only_what_answers_the_player_is_told()
    {
        GameScenes.Start();
        Assert.True(engine.Until(() => Game.Instance is { State: GameState.Started }, 5));
        var (states, toasts) = (Game.Instance.GameStateMachine, Game.Instance.ToastManager);
        var shore = states.ChangeState<PlayedGame.ShoreState, PlayedGame.ShoreModel>(new());
        Assert.True(engine.Until(() => shore.IsActive && !states.IsChanging));
        var popup = Game.Instance.PopupsManager.OpenOkPopup("title", "text");
        Assert.True(engine.Until(() => popup.IsActive && !states.IsChanging));
        toasts.ShowToast(template, new Note("", "gear"));
        toasts.ShowToast(template, new Note("", "copied") { IsAnswer = true });
        engine.Run(200);
        Assert.Equal(["copied"], NoteToast.Shown);
        states.RemoveLastState();
        engine.Run(60);
        Assert.Equal(["copied", "gear"], NoteToast.Shown);
    }
}
