/*
 * Plays through the boats: getting them, building parts, naming, painting, stickers, trophies, the
 * ranking, and what boats bring to duels and fights. A test calls Begin with the level it needs,
 * then acts through taps or server commands and waits until the models or windows have followed.
 * Tap, Drag, TurnTo and Open wrap the waiting that those actions need. The game and its views are
 * looked up through Played, so nothing here works before Begin. Shoot leaves pictures along the
 * way, which no assertion reads.
 */
using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Features.Boats;
using Tarnhook.Features.Duels;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Tutorials;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Framework.Root;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Server.Developers;
using Tarnhook.Tests.Play.Fishing;
using Tarnhook.Ui.Shared;
using GetBoatInfoRequest = Tarnhook.Protocol.GetBoatInfoRequest;

namespace Tarnhook.Tests.Play.Boats;

/// <summary>Somebody gets his boats, and makes something of them. Pictures lie in "out/film/boats".</summary>
[Trait("Speed", "Slow")]
public sealed class BoatHubTest : IDisposable
{
    /// <summary>
    /// Null until Begin, as the tests start at different levels. Dispose allows for a test that
    /// ended before that.
    /// </summary>
    PlayedGame? played;

    public void Dispose() => played?.Dispose();

    PlayedGame Played => played!;
    Game Game => Played.Game;
    /// <summary>
    /// Searched for anew at each use, so after a change of window or water it yields the view that
    /// is there now, not one kept from before.
    /// </summary>
    BoatHubView Hub => Played.Find<BoatHubView>();

    /// <summary>The last one of those who have come far: they fish there.</summary>
    const string Water = "ocean";

    void Begin(int level)
    {
        played = new(new Trial(level));
        played.ReachMainScreen();
        Played.Engine.Run(60);
    }

    void Shoot(string name)
    {
        // Pictures are read from the disk, whatever time it is in the game.
        for (int i = 0; i < 10; i++)
        {
            // Ten rounds make at least about 200 milliseconds of real time for the disk, while the
            // engine runs on by 60 in small steps and can take up what has arrived.
            Thread.Sleep(20);
            Played.Engine.Run(6);
        }
        Played.Shoot($"boats/{name}");
    }

    /// <summary>
    /// Fails the test if the water has no boat, so callers need not check for null.
    /// </summary>
    BoatModel BoatOf(string water)
    {
        Assert.True(Game.BoatManager.Model.TryGetForFishery(water, out var boat));
        return boat;
    }

    /// <summary>
    /// Waits until the window manager no longer blocks, so a caller may tap right after a window
    /// has opened.
    /// </summary>
    void Tap(INode node)
    {
        Played.Until(() => !Game.WindowManager.IsBlocking);
        Played.Engine.Tap(node);
    }

    [Fact]
    public void The_level_that_brings_boats_brings_them_at_once()
    {
        Begin(15);
        // The counterpart of the wait below: without it, a plank that had been there since level
        // 15 would pass for one brought by the rise.
        Assert.DoesNotContain(Game.MainScreenWindowManager.GetPlanks(), plank => plank.Key == "boats.title");
        Game.Command("Profile.Rise");
        Played.Until(() => Game.MainScreenWindowManager.GetPlanks().Any(plank => plank.Key == "boats.title"));
        Shoot("level-16");
    }

    [Fact]
    public void Who_gets_his_boats_can_read_about_them_and_builds_the_first_part()
    {
        Begin(16);
        Shoot("main-16");
        // Each of his waters has waited for this.
        Assert.All(
            Game.FisheryPowerManager.Model.All,
            power => Assert.True(power.BoatUpgradeAvailability.HasUpgrade, power.FisheryId)
        );
        Played.Choose("boats.title");
        Played.UntilOpen<BoatHubState>();
        Tap(Played.Find<BoatInfoView>().tutorialButton);
        Played.UntilOpen<FeatureTutorialWindowState>();
        Shoot("help");
        Tap(Played.Find<FeatureTutorialMainView>().closeButton!);
        Played.UntilOpen<BoatHubState>();
        Shoot("hub-16");
        var boat = BoatOf(Hub.Model.FisheryId);
        int parts = boat.Parts.Count;
        Tap(Hub.parts.partsContainer.CreatedElements[1].Element.Get<BoatPartOptionView>()!.button);
        Shoot("hub-16-chosen");
        // Kept for the end, where the part built last must be this one. Had the news put the
        // choice back to another part, that one would be built instead.
        var chosen = Hub.Model.SelectedPart.Value;
        // News of the water leave the choice as it is.
        var power = Hub.Model.FisheryPowerModel;
        // Read before the command is sent. The wait for a higher count makes sure that the news
        // has arrived before the upgrade is tapped; one point more than the present score makes it
        // a real change.
        int told = power.BoatUpgradeAvailability.UpdateCount;
        var lures = power.Factors.GetFisheryPowerFactorScoreModel("LURES")!.Score;
        Game.Command("Boats.Count", ("water", power.FisheryId), ("what", "LURES"), ("points", lures + 1));
        Played.Until(() => power.BoatUpgradeAvailability.UpdateCount > told);
        Tap(Hub.parts.upgradeButton);
        Played.Until(() => boat.Parts.Count == parts + 1);
        Assert.Equal(chosen, boat.Parts[^1]);
        Shoot("hub-16-built");
    }

    [Fact]
    public void Who_presses_twice_builds_one_part_and_chooses_the_next()
    {
        Begin(40);
        Game.Command("Boats.Strengthen", ("water", Water), ("step", 8));
        Game.FisheryPowerManager.TryGetModel(Water, out var power);
        var next = power!.BoatUpgradeAvailability;
        // More than one upgrade must be open. With a single one the second tap could build nothing
        // anyway, and the count would prove nothing.
        Played.Until(() => next.GetAmountNotification() > 1);
        MainThread.Forget(Game.BoatManager.OpenHub(Water));
        Played.UntilOpen<BoatHubState>();
        int parts = BoatOf(Water).Parts.Count;
        Tap(Hub.parts.upgradeButton);
        Played.Until(() => BoatOf(Water).Parts.Count > parts);
        // A short pause puts the second tap close behind the first part. The longer run after it
        // gives a wrongly built second part time to show in the count.
        Played.Engine.Run(8);
        Tap(Hub.parts.upgradeButton);
        Played.Engine.Run(60);
        Assert.Equal(parts + 1, BoatOf(Water).Parts.Count);
    }

    [Fact]
    public void The_list_of_waters_follows_the_mastery_that_grows_meanwhile()
    {
        Begin(30);
        Game.FisheryPowerManager.TryGetModel(Water, out var power);
        MainThread.Forget(Game.BoatManager.OpenHub(Water));
        Played.UntilOpen<BoatHubState>();
        int before = power!.Levels.CurrentLevel;
        // One step above the present level: from 4 it asks for 5, and the phrase looked for below
        // is made with 5 as well.
        Game.Command("Boats.Strengthen", ("water", Water), ("step", before + 1));
        Played.Until(() => power.Levels.CurrentLevel > before);
        var now = Phrasel.GetPhrasel("boats.power", before + 1);
        Played.Engine.Run(2);
        Assert.Equal(now, Hub.waters.selected.additionalText.Text);
        // The selected water has been checked while the list was closed; this opens the list,
        // whose elements must show the new power too.
        Tap(Hub.waters.selected.tabButton.Node);
        Played.Engine.Run(30);
        List<PickerElement> all = [];
        Hub.waters.elements.Node.All(all);
        Assert.Contains(all, each => each.additionalText.Text == now);
    }

    /// <summary>The first one ends the typing.</summary>
    [Fact]
    public void Escape_takes_back_a_new_name_and_does_not_leave_the_boat()
    {
        Begin(30);
        MainThread.Forget(Game.BoatManager.OpenHub(Water));
        Played.UntilOpen<BoatHubState>();
        Played.Press(() => Hub.renameButton, () => Hub.renaming.Node.Active);
        // Two presses, as the name field takes the first. The second has to close the renaming and
        // still leave the hub in front.
        for (int i = 0; i < 2; i++)
        {
            Played.Engine.Tap(KeyCode.Escape);
            Played.Engine.Run(60);
        }
        Assert.IsType<BoatHubState>(Played.Window);
        Assert.False(Hub.renaming.Node.Active);
    }

    [Fact]
    public void Whoever_is_called_away_while_he_turns_his_boat_finds_all_there_again()
    {
        Begin(40);
        MainThread.Forget(Game.BoatManager.OpenHub(Water));
        Played.UntilOpen<BoatHubState>();
        Played.Until(() => !Game.WindowManager.IsBlocking);
        // Pressed and not let go: the button is held until Release further down, when the profile
        // is already in front of the hub.
        Played.Engine.Press(Hub.turning.Node.ToScreen(default));
        Played.Engine.Run(30);
        // While the boat is being turned, what stands around it fades to a fifth or less.
        Assert.InRange(Hub.around.Alpha, 0, .2f);
        Game.PlayerManager.OpenMyProfile();
        Played.UntilOpen<ProfileWindowState>();
        Played.Engine.Release();
        Played.Until(() => !Game.WindowManager.IsBlocking);
        Played.Engine.Tap(KeyCode.Escape);
        Played.UntilOpen<BoatHubState>();
        Played.Engine.Run(30);
        // The release went to another window, so the hub has to bring its surroundings back
        // without having seen it.
        Assert.Equal(1, Hub.around.Alpha);
    }

    [Fact]
    public void A_boat_is_named_painted_and_shown_around()
    {
        Begin(40);
        Shoot("main-40");
        // Gives the player looks to choose from; the steps below need an owned paint besides the
        // one in use, and owned stickers.
        Game.Command("Looks.AddAll");
        MainThread.Forget(Game.BoatManager.OpenHub(Water));
        Played.UntilOpen<BoatHubState>();
        var boat = BoatOf(Water);
        Shoot("hub-40");

        Tap(Hub.renameButton);
        Played.Engine.Run(5);
        Hub.renaming.inputField.Text = "";
        Played.Engine.Type("Fuck");
        Tap(Hub.renaming.confirmButton);
        // The refused name brings a popup, and the renaming stays open behind it: the next name is
        // typed without pressing the rename button again.
        Played.UntilOpen<SimplePopupState>();
        Shoot("not-this-name");
        Played.Engine.Tap(KeyCode.Escape);
        Played.UntilOpen<BoatHubState>();
        Hub.renaming.inputField.Text = "";
        Hub.renaming.inputField.Select(true);
        Played.Engine.Type("Lady Perch");
        Shoot("name");
        Tap(Hub.renaming.confirmButton);
        Played.Until(() => boat.Name.Value == "Lady Perch");

        Hub.pages.Selected.Value = BoatTabs.SKINS_TAB;
        Played.Until(() => Game.BoatManager.Skins.GetForFishery(Water).Items.Count > 0);
        Shoot("paints");
        var paint = Hub.pages.Node.Below<BoatLooksPanel>()!.container.Node;
        List<BoatLookPreview> paints = [];
        paint.All(paints);
        var before = boat.SkinId.Value;
        // Owned and not the present one, so the wait for another skin can be met. First throws if
        // there is no such paint.
        Tap(paints.First(each => each.Model.Item.IsOwned && each.Model.Item.Id != before).button);
        Played.Until(() => boat.SkinId.Value != before);

        Hub.pages.Selected.Value = BoatTabs.STICKERS_TAB;
        Played.Until(() => Game.BoatManager.Stickers.GetForFishery(Water).Items.Count > 0);
        Played.Engine.Run(30);
        // The stickers are collected anew in each round, since the panel may have changed after
        // the last tap. Three taps must leave no slot empty, which Carry relies on when it reads
        // the first and the third.
        for (int i = 0; i < 3; i++)
        {
            List<BoatStickerView> stickers = [];
            Hub.pages.Node.Below<BoatStickersPanel>()!.otherViewContainer.Node.All(stickers);
            Tap(stickers.First(each => each.Model.IsOwned).button);
            Played.Engine.Run(20);
        }
        Assert.All(boat.Stickers, slot => Assert.False(slot.IsEmpty));
        Shoot("stickers");
        Carry(boat);

        Hub.pages.Selected.Value = BoatTabs.TROPHIES_TAB;
        Shoot("trophies");
        Tap(Hub.pages.Node.Below<BoatLooksPanel>()!.Node.Below<BoatLookPreview>()!.button);
        Played.Until(() => boat.TrophyId.Value.Length > 0);
        Shoot("trophy");
        // The trophies page is still selected when the water changes, so this shows that the hub
        // of another water opens on its info page.
        TurnTo("lake");
        Assert.Equal(BoatTabs.INFO_TAB, Hub.pages.Selected.Value);
        // Replace swaps the hub for that of the first water. The window is of the same kind before
        // and after, so the wait goes by the water of the model, and allows for a moment without
        // view or model.
        MainThread.Forget(Game.BoatManager.OpenHub(Water, flag: ChangeStateFlag.Replace));
        Played.Until(() => SceneTree.Top.Below<BoatHubView>()?.Model?.FisheryId == Water);

        Hub.pages.Selected.Value = BoatTabs.RANKING_TAB;
        Played.Until(() => Game.FisheryPowerManager.CurrentRankingModel.IsModelLoaded);
        Shoot("ranking");
        List<BoatHubRankingEntryView> rows = [];
        Hub.pages.Node.All(rows);
        Tap(rows.First(row => !row.Model.IsMe).button);
        Shoot("somebody");
        // Scrolled away, the player's own place stands below, and brings back his boat.
        var ranking = Hub.pages.Node.Below<BoatHubRankingView>()!;
        // Goes to whichever end is away from here. With 50 rows, last is 49: if that row lies
        // below, the list jumps to it, otherwise to row 0. A short list that shows everything
        // could not bring up the own place.
        ranking.anchor.MoveToElementImmediately(
            ranking.rankingList.Adapter!.Count - 1 is var last && ranking.rankingList.IsElementBelow(last, .5f)
                ? last
                : 0
        );
        Played.Until(() => ranking.ownEntry.Node.ActiveInTree);
        Shoot("own-place");
        Tap(ranking.ownEntry.button);
        // No shown entry means that the hub shows the player's own boat.
        Assert.Null(Hub.Model.ShownEntry.Value);
        Tap(Hub.pages.Node.Below<BoatHubRankingView>()!.rewardButton);
        Shoot("prizes");
        Game.GameStateMachine.BackToMainscreen();
        Played.Engine.Run(60);
        // The trophy chosen in the hub must have reached the bow on the main screen, where its
        // picture is found by the trophy's id.
        Assert.Contains(Played.Find<OwnBow>().own.Layers, layer => layer.Path == "monsters/" + boat.TrophyId.Value);
        Shoot("main-named");
    }

    /// <summary>The ranking is asked for anew by then.</summary>
    [Fact]
    public void Whoever_closes_the_card_of_another_still_looks_at_him_and_his_boat()
    {
        Begin(40);
        MainThread.Forget(Game.BoatManager.OpenHub(Water, BoatTabs.RANKING_TAB));
        Played.UntilOpen<BoatHubState>();
        var ranking = Game.FisheryPowerManager.CurrentRankingModel;
        Played.Until(() => ranking.IsModelLoaded);
        Played.Engine.Run(60);
        var page = Hub.pages.Node.Below<BoatHubRankingView>()!;
        // The end farther from the present place: with 50 entries, a list standing at 30 goes to
        // 0, one standing at 10 goes to 49. So the place differs from where the list opens by
        // itself.
        var far = page.anchor.GetNearestElement() > ranking.Entries.Count / 2 ? 0 : ranking.Entries.Count - 1;
        // The player's own line comes up then, and takes room from the list.
        for (int i = 0; i < 2; i++)
        {
            page.anchor.MoveToElementImmediately(far);
            Played.Engine.Run(30);
        }
        // Both are read before the card is opened, so that a later count means a ranking that came
        // meanwhile, and the list can be held against its old place.
        var (place, told) = (page.anchor.GetNearestElement(), ranking.UpdateCount);
        Tap(Row().button);
        var shown = Hub.Model.ShownEntry.Value!.Card.Profile!.Id;
        Tap(Row().player.avatar.Live!.Node);
        Played.UntilOpen<PlayerCardWindowState>();
        Shoot("his-card");
        Played.Engine.Tap(KeyCode.Escape);
        Played.UntilOpen<BoatHubState>();
        // Without this wait the checks could run on the old ranking, where nothing had a chance to
        // move.
        Played.Until(() => ranking.UpdateCount > told);
        Played.Engine.Run(60);
        Shoot("after-his-card");
        Assert.Equal(place, page.anchor.GetNearestElement());
        Assert.Equal(shown, Hub.Model.ShownEntry.Value?.Card.Profile?.Id);
        Assert.True(Row().Model.IsSelected);

        // Asks the list for the row at each use, because a row held from before the new ranking
        // might no longer be the one shown there.
        BoatHubRankingEntryView Row()
        {
            Assert.True(page.rankingList.TryGetCreateElement(far, out var row));
            return row.Element.Get<BoatHubRankingEntryView>()!;
        }
    }

    [Fact]
    public void A_boat_that_did_not_come_can_be_chosen_again()
    {
        Begin(40);
        MainThread.Forget(Game.BoatManager.OpenHub("lake"));
        Played.UntilOpen<BoatHubState>();
        Played.Engine.Run(60);
        var other = Game.FisheryPowerManager.Model.All.First(power => power.FisheryId != "lake").FisheryId;
        // Set before the choice, so that the request it causes is the one refused. It holds for
        // one request, which lets the second choice of the same water succeed.
        Played.RefuseOnce<GetBoatInfoRequest>();
        Choose(other);
        Played.Until(() => Played.Refusals.Any());
        Played.Engine.Run(30);
        // Escape goes out just when something else than the hub is in front, so that it cannot
        // close the hub itself.
        if (Played.Window is not BoatHubState)
            Played.Engine.Tap(KeyCode.Escape);
        Played.UntilOpen<BoatHubState>();
        Played.Engine.Run(30);
        TurnTo(other);
    }

    /// <summary>Chooses the boat of another water.</summary>
    void TurnTo(string water)
    {
        Choose(water);
        Played.Until(() => SceneTree.Top.Below<BoatHubView>()?.Model?.FisheryId == water);
        Played.UntilOpen<BoatHubState>();
        Played.Engine.Run(60);
    }

    /// <summary>
    /// Opens the list of waters and taps the one asked for, without waiting for its boat; TurnTo
    /// adds that wait, while the test of a refused boat needs it left out. A water that is not
    /// listed makes First throw.
    /// </summary>
    void Choose(string water)
    {
        Tap(Hub.waters.selected.tabButton.Node);
        Shoot("waters");
        List<PickerElement> all = [];
        Hub.waters.elements.Node.All(all);
        Tap(
            all.First(each =>
                each.Model is PickerElementModel { Tab: TabButtonModel<FisheryPowerModel> tab }
                && tab.Value.FisheryId == water
            ).tabButton.Node
        );
    }

    /// <summary>The first one changes places with the last one, and then comes off.</summary>
    void Carry(BoatModel boat)
    {
        // Needs three filled slots. Holding A, B, C they become C, B, A; then A is dragged off the
        // boat, and a sticker from the list fills the third slot again.
        var panel = Hub.pages.Node.Below<BoatStickersPanel>()!;
        var (first, last) = (boat.Stickers[0].StickerId, boat.Stickers[2].StickerId);
        Drag(panel.slots[0].Node, panel.slots[2].Node);
        // The first sticker must be in the third slot and the third in the first at the same time,
        // so a mere copy does not pass unless both were alike.
        Played.Until(() => (boat.Stickers[2].StickerId, boat.Stickers[0].StickerId) == (first, last));
        Drag(panel.slots[2].Node, panel.othersSlot.Node);
        Played.Until(() => boat.Stickers[2].IsEmpty);
        Played.Engine.Run(30);
        Drag(panel.otherViewContainer.Node.Below<BoatStickerView>()!.Node, panel.slots[2].Node);
        Played.Until(() => !boat.Stickers[2].IsEmpty);
    }

    /// <summary>
    /// Drags between the middles of two nodes, whatever their pivots, and lets the engine run on so
    /// that the next step finds the drop settled.
    /// </summary>
    void Drag(Node from, Node to)
    {
        Played.Until(() => !Game.WindowManager.IsBlocking);
        Played.Engine.Drag(Middle(from), Middle(to), .5f);
        Played.Engine.Run(30);

        static Vector2 Middle(Node node) => node.ToScreen(new Vector3(node.Rect.At(.5f, .5f), 0));
    }

    [Fact]
    public void A_present_that_nobody_has_taken_comes_again_and_only_once()
    {
        Begin(16);
        // This step of power on the lake brings the present. The game is restarted while its
        // window is still open, so it has not been taken.
        Game.Command("Boats.Strengthen", ("water", "lake"), ("step", 7));
        Played.UntilOpen<SingleRewardWindowState>();
        Shoot("present");
        Played.Restart();
        // One window on the way to the main screen is the present coming again. After the paint is
        // owned and the game has restarted once more, the count must be 0.
        Assert.Equal(1, Played.ReachMainScreen());
        Played.Until(() =>
            Game
                .VanityItemManager.AllVanityItemsOfType(VanityItemType.BoatSkin)
                .Any(paint => paint.Id == "boat-lake-second")
        );
        Played.Engine.Run(120);
        Played.Restart();
        Assert.Equal(0, Played.ReachMainScreen());
    }

    /// <summary>
    /// Collected from the world at each call, so a wait sees boats that have come since. Without a
    /// fishery the list is empty, not null.
    /// </summary>
    List<FreeSailing> Sailing
    {
        get
        {
            List<FreeSailing> all = [];
            Game.FisheryManager.Fishery?.World.All(all);
            return all;
        }
    }

    [Fact]
    public void Others_pass_by()
    {
        Begin(40);
        // Met by exactly one boat whose X lies between -15 and 15, both ends left out; two boats
        // at once do not match.
        Played.Until(() => Sailing is [{ Node.Position.X: > -15 and < 15 }]);
        Shoot("passing");
    }

    [Fact]
    public void The_opponent_of_a_duel_comes_with_his_boat()
    {
        Begin(40);
        var duels = Game.DuelsManager;
        duels.StartMatching();
        Played.UntilOpen<DuelChooseFishState>();
        Played.Until(() => duels.InitModel is not null);
        // The fish come with InitModel, which may arrive after the window has opened, hence the
        // wait before the first one is taken.
        duels.ChooseFish(duels.InitModel!.Fish[0].Fish.Id, 1);
        Played.UntilOpen<DuelMainscreenState>();
        Played.Until(() => Sailing.Count > 0);
        Shoot("duel");
    }

    [Fact]
    public void Each_thing_that_makes_strong_leads_to_where_it_grows()
    {
        Begin(40);
        MainThread.Forget(Game.BoatManager.OpenHub("lake"));
        Played.UntilOpen<BoatHubState>();
        Played.Engine.Run(60);
        for (int i = 0; i < 5; i++)
        {
            // Read again in each round, as the hub has been left and entered since the last one.
            List<SingleFactorView> rows = [];
            Hub.pages.Node.All(rows);
            Tap(rows[i].factorButton);
            // Here not belongs to the hub alone: the window must be another one and must be
            // active.
            Played.Until(() => Played.Window is not BoatHubState and { IsActive: true });
            Shoot($"way-{rows[i].Model.FactorId}");
            // A way may lead through more than one state, so they are taken off one by one until
            // the hub is back.
            while (Played.Window is not BoatHubState)
            {
                Game.GameStateMachine.RemoveLastState();
                Played.Engine.Run(60);
            }
        }
    }

    [Fact]
    public void Whoever_gets_stronger_is_told_so()
    {
        Begin(20);
        // Lures without a next upgrade are left out, so the three taken can grow and the power
        // rises.
        var lures = Game.FisheryManager.CurrentFisheryModel!.PlayerLures.Where(lure => lure.NextUpgrade is not null);
        Game.LureManager.DebugUpgradeLuresForFree(lures.Take(3));
        // Better lures win a goal of some event, too: news wait until that is taken.
        Played.UntilOpen<RewardsWindowState>();
        // Clears away the reward windows that hold the news back; the toast is looked for
        // afterwards.
        Played.ReachMainScreen();
        Played.Until(() => SceneTree.Top.Below<FisheryPowerChangedToastElement>() is not null);
        Played.Engine.Run(40);
        Played.Shoot("boats/stronger");
        Game.PlayerManager.OpenPlayerCard(Game.PlayerManager.Player.Profile);
        Played.UntilOpen<PlayerCardWindowState>();
        Shoot("card");
    }

    [Fact]
    public void Power_opens_a_place_on_the_licence_and_a_skill_and_comes_along_into_a_fight()
    {
        Begin(30);
        // By then it is not strong enough everywhere.
        var water = Game.FisheryPowerManager.Model.All.MinBy(power => power.Levels.CurrentLevel)!.FisheryId;
        Open(GearPanelType.PERKS, water);
        List<GearWindowPerkSlotView> places = [];
        SceneTree.Top.All(places);
        Assert.Contains(places, place => place.Model.SlotModel.State == ExtendedGearPerkSlotState.LOCKED_FISHERY_POWER);
        Shoot("licence");
        Game.GameStateMachine.BackToMainscreen();
        Played.Engine.Run(60);
        Open(GearPanelType.SKILL_TREE, water);
        Shoot("skills");
        Game.GameStateMachine.BackToMainscreen();
        Played.Engine.Run(60);

        var angler = new Angler(Played);
        angler.Cast();
        string[] ofBoat = ["boats.zone", "boats.baits", "boats.heavier"];
        // The first argument is the larger set: the fight may have other effects, but the three of
        // the boat must be among them.
        Assert.Subset(
            angler.Fight!.EffectPanelModel!.Effects.Select(effect => effect.Name).ToHashSet(),
            ofBoat.Select(name => Phrasel.GetPhrasel(name)).ToHashSet()
        );
    }

    /// <summary>
    /// Lays the gear window over the present state, on the given page and water. The callers go
    /// back to the main screen in between, so the second page does not pile up on the first.
    /// </summary>
    void Open(GearPanelType page, string water)
    {
        Game.GameStateMachine.ChangeState<GearWindowState, GearStateModel>(
            new(page) { InitialFishery = Game.FisheryManager.GetFishery(water) },
            ChangeStateFlag.Add
        );
        Played.UntilOpen<GearWindowState>();
        Played.Engine.Run(60);
    }
}
