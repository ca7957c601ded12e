using Tarnhook.Engine;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Play;

public sealed class ShortcutTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void Shortcuts_lead_to_windows_and_back_and_say_when_they_cannot()
    {
        played.ReachMainScreen();
        var (shortcuts, failed) = (played.Game.ShortcutManager, 0);
        void Open(ShortcutType type) => shortcuts.Open(new(type), () => failed++);

        Open(ShortcutType.CARD_ALBUM);
        played.UntilOpen<LuresAlbumWindowState>();
        Open(ShortcutType.GEAR_WINDOW);
        played.UntilOpen<GearWindowState>();
        Open(ShortcutType.MAINSCREEN);
        played.UntilOpen<MainScreenWindowState>();
        Assert.Equal(0, failed);
        Open(ShortcutType.ARENA);
        shortcuts.Open(
            new ShortcutContentModel(ShortcutType.LINK).SetParameter(ShortcutParameterType.URL, "mainScreen.cast"),
            () => failed++
        );
        Assert.Equal(2, failed);
    }

    [Fact]
    public void A_popup_that_says_where_to_get_a_thing_leads_there_or_says_why_not()
    {
        played.ReachMainScreen();
        var content = new NavigationPopupProto { titleId = "mainScreen.cast" };
        foreach (var way in new[] { ShortcutType.ARENA, ShortcutType.STARMETER })
            content.sections.Add(
                new()
                {
                    buttonTextId = "mainScreen.cast",
                    shortcut = new() { type = $"{way}" },
                }
            );
        played.Game.GameStateMachine.ChangeState<NavigationPopupState, NavigationPopupModel>(new(new(content)));
        played.UntilOpen<NavigationPopupState>();
        var rows = new List<NavigationPopupSectionView>();
        SceneTree.Top.All(rows);

        played.Engine.Tap(rows[0].button);
        played.Engine.Run(30);
        var texts = new List<Label>();
        SceneTree.Top.All(texts);
        Assert.Contains(texts, text => text.Text == Phrasel.GetPhrasel("goal_not_available_yet"));
        played.Engine.Tap(rows[1].button);
        played.UntilOpen<StarMeterWindowState>();
    }

    [Fact]
    public void Where_nobody_else_explains_a_closed_way_a_toast_does()
    {
        played.ReachMainScreen();
        var unmet = played.Game.FisheryManager.CurrentFisheryModel!.ContentItem.Fish[^1];
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToDuel(unmet.Id, null, null));
        played.Until(() =>
        {
            var texts = new List<Label>();
            SceneTree.Top.All(texts);
            return texts.Exists(text => text.Text == Phrasel.GetPhrasel("duel_not_available"));
        });
    }

    [Fact]
    public void For_every_way_that_is_closed_there_is_a_sentence()
    {
        played.ReachMainScreen();
        foreach (var type in Enum.GetValues<ShortcutType>())
            Assert.DoesNotContain("#", ShortcutHelper.GetTooltipTextOnGoalFail(new(type)));
        var fish = played.Game.FisheryManager.CurrentFisheryModel!.ContentItem.Fish[0];
        Assert.Contains(
            fish.NameText,
            ShortcutHelper.GetTooltipTextOnGoalFail(ShortcutContentModel.ToCardAlbum(fish.Id, null, null))
        );
    }
}
