using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Profile;
using Tarnhook.Features.TimedBoosters;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Root;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>What stands behind the doors, from the first level to the last. Pictures lie in "out/film/main-screen" afterwards.</summary>
[Trait("Speed", "Slow")]
public sealed class DoorsTest : IDisposable
{
    /// <summary>More than that nobody takes in.</summary>
    const int MostToPress = 14;

    PlayedGame played = null!;

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(5)]
    [InlineData(12)]
    [InlineData(30)]
    [InlineData(77)]
    public void Whatever_is_open_there_are_few_things_to_press(int level)
    {
        played = new(new(Level: level));
        played.ReachMainScreen();
        var doors = played.Find<DoorsView>();
        played.Engine.Run(60);
        played.Shoot($"main-screen/level-{level}");
        AssertFew();
        foreach (var door in Enum.GetValues<Door>())
        {
            if (!doors.doors[(int)door].button.Node.ActiveInTree)
                continue;
            played.Engine.Tap(doors.doors[(int)door].button);
            // Nobody chooses from one: it opens at once, or says when it will. Only a match asks first.
            if (
                played.Game.MainScreenWindowManager.GetPlanks().Where(plank => plank.Door == door).ToList()
                is [{ BeginsMatch: false } only]
            )
            {
                if (LockFeature.GetLockModel(only.Lock).Locked)
                    continue;
                played.Until(() => played.Window is not MainScreenWindowState { IsActive: true });
                played.Game.GameStateMachine.BackToMainscreen();
                played.UntilOpen<MainScreenWindowState>();
                continue;
            }
            played.Engine.Run(60);
            Assert.IsType<MainScreenWindowState>(played.Window);
            played.Shoot($"main-screen/level-{level}-{door}");
            AssertFew();
        }
        // Enter is for the water, and nobody looks at it now.
        played.Engine.Tap(KeyCode.Return);
        played.Engine.Run(30);
        Assert.NotNull(SceneTree.Top.Below<Signpost>());
        played.Engine.Tap(KeyCode.Escape);
        played.Engine.Run(30);
        played.Engine.Tap(played.Find<BucketView>().button);
        played.Engine.Run(60);
        played.Shoot("main-screen/tray");
        AssertFew();
        played.Engine.Tap(KeyCode.Escape);
        played.Engine.Run(30);
        Assert.Null(SceneTree.Top.Below<Signpost>());
    }

    [Fact]
    public void A_press_on_the_name_of_a_door_opens_it_too()
    {
        played = new(new(Level: 12));
        played.ReachMainScreen();
        var harbour = played.Find<DoorsView>().doors[(int)Door.Harbour];
        played.Engine.Tap(harbour.Node.Below<PhraselText>()!);
        played.Engine.Run(60);
        Assert.NotNull(SceneTree.Top.Below<Signpost>());
    }

    [Fact]
    public void Who_has_looked_is_not_called_again_until_more_waits()
    {
        played = new(new(Level: 12));
        played.ReachMainScreen();
        var (doors, profile) = (played.Find<DoorsView>(), played.Find<PlayerProfileMsView>().notificationElement);
        var menu = doors.doors[(int)Door.Menu];
        played.Until(() => IsCalling(menu.badge) && IsCalling(profile));

        // The signs say how much there is: he lets it lie.
        played.Engine.Tap(menu.button);
        played.Engine.Run(60);
        Assert.Contains(doors.signpost.planks, plank => plank.Node.ActiveInTree && IsCalling(plank.badge));
        played.Engine.Tap(KeyCode.Escape);
        played.Engine.Run(120);
        Assert.False(IsCalling(menu.badge));
        Assert.True(IsCalling(profile));

        played.Game.PlayerManager.OpenMyProfile();
        played.UntilOpen<ProfileWindowState>();
        played.Engine.Run(120);
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        played.Engine.Run(120);
        Assert.False(IsCalling(menu.badge));
        Assert.False(IsCalling(profile));

        played.Game.PlayerManager.UnreadInboxMessagesNotification.Value++;
        played.Until(() => IsCalling(profile));

        static bool IsCalling(NotificationElement badge) => badge.graphicRoot.ActiveInTree;
    }

    /// <summary>On the main screen it casts, whatever is framed, but not on a signpost that stands before the water.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Space_presses_the_plank_that_is_framed_and_nothing_behind_a_door(bool isOpen)
    {
        played = new(new(Level: 12));
        played.ReachMainScreen();
        if (isOpen)
            played.Engine.Tap(played.Find<DoorsView>().doors[(int)Door.Harbour].button);
        played.Engine.Run(60);
        do played.Engine.Tap(KeyCode.Tab);
        while (isOpen && Keyboard.Focus!.Above<PlankView>() is null);
        played.Engine.Tap(KeyCode.Space);
        played.Until(() => played.Window is IWindowState { IsActive: true } and not MainScreenWindowState);
        Assert.Equal(isOpen, played.Game.FishingManager.CurrentMinigame is null);
    }

    [Fact]
    public void Who_presses_twice_to_begin_with_a_pack_does_not_pay_to_have_it_at_once()
    {
        played = new(new(Level: 12));
        played.ReachMainScreen();
        var packs = played.Game.TimedBoosterManager;
        // The very first one takes no time.
        while (!packs.Won.Any(pack => pack.ReadyToOpen))
        {
            int before = packs.Won.Count();
            played.Game.Command("RewardBook.Grant", ("pack", "duel.bag"), ("source", "Test"));
            played.Until(() => packs.Won.Count() > before);
            played.ReachMainScreen();
        }
        // The free one can be taken, too, and the sign counts what it speaks of.
        var sign = played.Game.MainScreenWindowManager.GetPlanks().First(plank => plank.Key == "wonPacks.title");
        Assert.Equal(Phrasel.GetPhrasel("wonPacks.ready", sign.Badge), sign.Line);
        int index = packs.Model!.Boosters.FindIndex(pack => pack is { IsEmpty: false, ReadyToOpen: true }),
            pearls = played.Game.PlayerManager.Player.Resources.HardCurrency.Amount;
        packs.OpenPacks();
        played.UntilOpen<WonPacksState>();
        var place = played.Find<WonPacksView>().places[index];
        played.Press(() => place.openButton, () => place.buyButton.Node.ActiveInTree);
        played.Engine.Tap(place.buyButton);
        played.Engine.Run(60);
        Assert.Equal(pearls, played.Game.PlayerManager.Player.Resources.HardCurrency.Amount);
        Assert.True(packs.Model.Boosters[index].InQueue);
    }

    [Fact]
    public void A_pack_that_was_won_flies_to_its_door()
    {
        played = new(new(Level: 12));
        played.ReachMainScreen();
        var (packs, doors) = (played.Game.TimedBoosterManager, played.Find<DoorsView>());
        played.Game.PlayerManager.OpenMyProfile();
        played.UntilOpen<ProfileWindowState>();
        var place = packs.Model!.Places.First(each => each.IsEmpty);
        place.Update(new() { boosterId = "duel.bag", boosterOpeningTime = 600 }, false);
        Assert.True(place.WaitingForReceiveAnimation);
        played.Game.GameStateMachine.BackToMainscreen();
        played.Until(() => doors.Node.Children.Any(each => each.Get<LoadableImage>() is not null));
        played.UntilOpen<MainScreenWindowState>();
        Assert.False(place.WaitingForReceiveAnimation);
    }

    /// <summary>Else the whole screen shines up in between.</summary>
    [Theory]
    [InlineData("events.board")]
    [InlineData("calendar.title")]
    [InlineData("settings.title")]
    public void A_signpost_stands_until_the_window_that_it_leads_to_does(string plank)
    {
        played = new(new(Level: 30));
        played.ReachMainScreen();
        var (doors, windows) = (played.Find<DoorsView>(), played.Game.LegacyWindowManager);
        var screen = windows.TopWindow;
        played.Choose(plank);
        played.Until(() =>
        {
            Assert.True(doors.behind.Node.Active || windows.TopWindow != screen);
            return windows.TopWindow != screen;
        });
        played.Until(() => played.Window is { IsActive: true });
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        played.Engine.Run(30);
        Assert.Null(SceneTree.Top.Below<Signpost>());
        Assert.False(doors.behind.Node.Active);
    }

    [Fact]
    public void Whoever_comes_to_a_new_water_hears_of_it_before_anything_else()
    {
        played = new(new(Level: 30));
        played.ReachMainScreen();
        var (waters, screen) = (played.Game.FisheryManager, played.Game.MainScreenWindowManager);
        var water = waters.AllFisheries.First(each => each.CaughtFishCount == 0);
        waters.DebugUnlockSeasonalFishery(water.Id);
        played.UntilOpen<FisheryUnlockedPopupState>();
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        waters.ChangeFisheryAndDownloadAssets(water.Id);
        played.Until(() => waters.CurrentFisheryModel == water && waters.IsFisheryLoaded);
        played.Engine.Run(120);
        played.Shoot("main-screen/new-water");
        var first = screen.AllTips.First();
        Assert.Equal((Pull.Arrived, $"{water.ContentItem.Fish.Count} species live here"), (first.Pull, first.What));
    }

    void AssertFew()
    {
        var all = Pressable();
        Assert.True(all.Count is > 1 and <= MostToPress, string.Join("\n", all));
    }

    /// <summary>What a press of the pointer would reach.</summary>
    List<string> Pressable()
    {
        var buttons = new List<TkButton>();
        played.Find<MainScreenMainView>().All(buttons);
        return
        [
            .. buttons
                .Where(button => button.IsInteractable() && IsReached(button))
                .Select(button => $"{button.Node.Name} in {button.Node.Parent?.Name}"),
        ];
    }

    static bool IsReached(TkButton button)
    {
        List<Hit> hits = [];
        Pointer.Hits(button.Node.ToScreen(new(button.Node.Rect.At(.5f, .5f), 0)), hits);
        return hits is [var first, ..] && first.Node.Above<TkButton>() == button;
    }
}
