using Tarnhook.Engine;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Gear;

/// <summary>Rods in the gear window, against the real server.</summary>
public sealed class RodTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    GearMainView Open(GearPanelType page = GearPanelType.RODS)
    {
        var gear = played.Game.GameStateMachine.ChangeState<GearWindowState, GearStateModel>(new(page));
        played.Until(() => gear.IsActive);
        played.UntilCalm();
        return played.View<GearMainView>();
    }

    RodDetailsView Details(GearMainView gear) => gear.rodPanelView.displayRodsView.rodDetailsView;

    T Element<T>(INode on, Func<T, bool> which)
        where T : Component
    {
        var all = new List<T>();
        on.All(all);
        return all.First(which);
    }

    /// <summary>Else the choice of levels goes with the window, and nothing comes of them.</summary>
    [Fact]
    public void Who_leaves_while_spare_rods_go_together_still_gets_the_better_one()
    {
        var (windows, backpack) = (played.Game.GameStateMachine, played.Player.Backpack);
        var spare = played.Game.GearManager.BuildMassAutoUpgradeModelForFishery(
            played.Game.FisheryManager.GetFishery("lake")!
        );
        var before = backpack.Rods.Count;
        windows.ChangeState<RodsAutoUpgradeState, RodMassAutoUpgradeModel>(spare);
        played.Until(() => windows.CurrentState is RodsAutoUpgradeState { IsActive: true });
        played.UntilCalm();
        played.Engine.Tap(played.View<RodsAutoUpgradeWindowView>().confirmButton);
        windows.RemoveLastState();
        played.Until(() => backpack.Rods.Count < before, seconds: 5);
    }

    /// <summary>The window foresees what the server will choose, also where a rod is left over between the two.</summary>
    [Fact]
    public void Whoever_merges_has_seen_which_rods_go_and_what_the_others_keep()
    {
        using var costly = new PlayedGame(change: design =>
            design.rodTable.ForEach(rod => rod.levels[0].rodsRequiredForEvolve = 2)
        );
        var (windows, backpack) = (costly.Game.GameStateMachine, costly.Player.Backpack);
        windows.ChangeState<RodsAutoUpgradeState, RodMassAutoUpgradeModel>(
            costly.Game.GearManager.BuildMassAutoUpgradeModelForFishery(costly.Game.FisheryManager.GetFishery("lake")!)
        );
        costly.Until(() => windows.CurrentState is RodsAutoUpgradeState { IsActive: true });
        costly.UntilCalm();
        var rows = new List<RodMergeElement>();
        var window = costly.View<RodsAutoUpgradeWindowView>();
        window.All(rows);
        var before = backpack.Rods.ToList();
        var gone = rows.SelectMany(row => row.Model.Gone).ToHashSet();
        var kept = rows.ToDictionary(row => row.Model.Stays.InstanceId, row => Strengths(row.Model.Stays));
        Assert.Equal((2 * kept.Count, true), (gone.Count, gone.Count + kept.Count < before.Count(IsSpare)));
        costly.Engine.Tap(window.confirmButton);
        costly.Until(() => backpack.Rods.Count < before.Count, seconds: 5);
        Assert.Equal(gone, before.Where(rod => backpack.TryGetRod(rod.InstanceId) is null).ToHashSet());
        foreach (var (id, strengths) in kept)
        {
            var now = Strengths(backpack.TryGetRod(id)!);
            Assert.Equal((strengths.Count + 1, true), (now.Count, now.Take(strengths.Count).SequenceEqual(strengths)));
        }

        static bool IsSpare(RodModel rod) => GearManager.CanRodBeUsedAsMassAutoUpgradeResource(rod);
        static List<(string, float)> Strengths(RodModel rod) =>
            [.. rod.Properties.Select(each => (each.Id, each.RawValue))];
    }

    [Fact]
    public void Whoever_merges_sees_which_rod_is_on_his_line_now_and_why()
    {
        using var strong = new PlayedGame(change: design =>
            design.rodTable.ForEach(rod => rod.levels[1].criticalStrikeChance = .5f)
        );
        void Open<T>(TkButton button)
            where T : class, IState
        {
            strong.Engine.Tap(button);
            strong.Until(() => strong.Game.GameStateMachine.CurrentState is T && !strong.Game.WindowManager.IsBlocking);
            strong.UntilCalm();
        }
        var window = strong.Game.GameStateMachine.ChangeState<GearWindowState, GearStateModel>(new());
        strong.Until(() => window.IsActive);
        strong.UntilCalm();
        var gear = strong.View<GearMainView>();
        var known = strong.Player.Equipment.EquippedRod;
        Open<RodsAutoUpgradeState>(gear.rodPanelView.displayRodsView.massAutoUpgradeButton);
        Open<MergedRodsState>(strong.View<RodsAutoUpgradeWindowView>().confirmButton);
        var merged = strong.View<MergedRodsView>();
        var rod = strong.Player.Equipment.EquippedRod;
        Assert.NotEqual(known, rod);
        Assert.Equal((rod, true), (merged.Model.Best, merged.onLine.ActiveInTree));
        Assert.Contains(Phrasel.GetPhrasel("gear.why.perfect"), merged.news.Text);
        strong.Game.GameStateMachine.GoBackTo<GearWindowState>();
        strong.Until(() => window.IsActive);
        Assert.Equal(rod, gear.Model.SelectedRod.Value);
    }

    [Fact]
    public void Pages_that_are_still_locked_say_so_on_their_tabs()
    {
        var tabs = new List<HappyHourTabElement>();
        Open(GearPanelType.PERKS).tabsContainer.All(tabs);
        Assert.Equal([false, true, true], tabs.Select(tab => tab.Model.LockFeatureModel!.Locked));
        Assert.All(tabs, tab => Assert.True(tab.Node.ActiveInTree));
        Assert.Equal([true, false, false], tabs.Select(tab => tab.Model.IsSelected));
    }

    /// <summary>Nobody has pressed anything for them.</summary>
    [Fact]
    public void Rods_that_the_server_does_not_tell_of_are_missed_by_nobody()
    {
        var asked = played.Refuse<GetAllRodsAtFisheryRequest>();
        var gear = Open();
        Assert.NotEmpty(gear.rodPanelView.displayRodsView.Model!.Rods);
        gear.Model.PanelType.Value = GearPanelType.PERKS;
        played.UntilCalm();
        played.Engine.Run(20);
        Assert.Null(SceneTree.Top.Below<ToastElement>());
        Assert.Equal(1, asked());
    }

    /// <summary>Its season has begun, or the player has reached its level in a window above.</summary>
    [Theory]
    [InlineData(GearPanelType.RODS)]
    [InlineData(GearPanelType.PERKS)]
    [InlineData(GearPanelType.SKILL_TREE)]
    public void A_water_that_opens_while_the_player_looks_at_it_shows_what_he_has_there(GearPanelType page)
    {
        var water = played.Game.FisheryManager.AllFisheries.First(each => !each.IsUnlocked);
        var window = played.Game.GameStateMachine.ChangeState<GearWindowState, GearStateModel>(
            new(GearPanelType.RODS) { InitialFishery = water }
        );
        played.Until(() => window.IsActive);
        played.UntilCalm();
        var gear = played.View<GearMainView>();
        bool[] AreClosed()
        {
            gear.Model.PanelType.Value = GearPanelType.PERKS;
            var licence = gear.perksPanelView.lockedText.Node.ActiveInTree;
            gear.Model.PanelType.Value = GearPanelType.SKILL_TREE;
            return [licence, gear.skillTreePanelView.lockedText.Node.ActiveInTree];
        }
        Assert.Equal([true, true], AreClosed());
        gear.Model.PanelType.Value = page;
        water.Update(new() { fisheryId = water.Id }, played.Player.Backpack);
        played.Engine.Run(5);
        Assert.Equal([false, false], AreClosed());
        Assert.True(gear.skillTreePanelView.SkillTreeActiveView.Node.ActiveInTree);
    }

    [Fact]
    public void A_water_without_a_licence_shows_none()
    {
        using var bare = new PlayedGame(change: design =>
            design.fisheryTable.Find(water => water.id == "reef")!.eqId = null
        );
        var window = bare.Game.GameStateMachine.ChangeState<GearWindowState, GearStateModel>(new());
        bare.Until(() => window.IsActive);
        bare.UntilCalm();
        var gear = bare.View<GearMainView>();
        gear.Model.PanelType.Value = GearPanelType.PERKS;
        Assert.True(gear.perksPanelView.Node.ActiveInTree);
        bare.Engine.Tap(Element<FisheryThumbnailView>(gear.picker, tile => tile.Model.Fishery.Id == "reef").button);
        bare.Engine.Run(5);
        Assert.Equal("reef", gear.Model.SelectedFishery.Value!.Id);
        Assert.False(gear.perksPanelView.Node.ActiveInTree);
    }

    [Fact]
    public void The_rod_in_use_is_looked_at_first_though_a_spare_one_has_more_stars()
    {
        var used = played.Player.Equipment.EquippedRod!;
        played.Player.Backpack.Rods.First(rod => rod.Fishery == used.Fishery && !rod.HasLureAssigned).Level =
            used.Level + 1;
        Assert.Same(used, Open().Model.SelectedRod.Value);
    }

    [Fact]
    public void A_press_on_use_takes_a_rod_for_the_whole_water()
    {
        var gear = Open();
        var idle = Element<RodThumbnailElement>(gear, each => each.Model.RodModel is { HasLureAssigned: false });
        var rod = idle.Model.RodModel!;
        played.Engine.Tap(idle.thumbnailButton!);
        played.Engine.Run(2);
        played.Engine.Tap(Details(gear).useButton);
        var lures = played.Game.FisheryManager.GetFishery(rod.Fishery!.Id)!.AvailableLures.ToList();
        played.Until(() => lures.TrueForAll(lure => rod.IsLureAssigned(lure.Id)));
        played.Until(() => !Details(gear).useButton.Node.Active);
        Assert.Equal(Phrasel.GetPhrasel("gear.inUse", lures.Count), Details(gear).comparison.Text);
    }

    /// <summary>First what is free, then what can be paid.</summary>
    [Fact]
    public void The_window_leads_to_what_brings_more_fish_next()
    {
        var lures = played.Game.FisheryManager.GetFishery("lake")!.AvailableLures.ToList();
        var rods = played.Player.Backpack.Rods.Where(rod => rod.Fishery!.Id == "lake").ToList();
        var best = rods.MaxBy(rod => rod.BestScore)!;
        // A better one of the same name would be called so.
        var worst = rods.Where(rod => rod.TranslationId != best.TranslationId).MinBy(rod => rod.BestScore)!;
        lures.ForEach(lure => played.Game.GearManager.ForceAssignLure(worst.ExtendedGearId, worst, lure, null));
        played.Until(() => lures.TrueForAll(lure => worst.IsLureAssigned(lure.Id)));

        var step = Open().rodPanelView.displayRodsView.nextStep;
        var name = Phrasel.GetPhrasel(best.TranslationId);
        Assert.Equal(Phrasel.GetPhrasel("gear.next.rod", name), step.stepText.Text);
        Assert.NotEmpty(step.whyText.Text);
        played.Engine.Run(60);
        played.Engine.Tap(step.button);
        played.Until(() => lures.TrueForAll(lure => !worst.IsLureAssigned(lure.Id)));
        played.UntilCalm();
        Assert.StartsWith(Phrasel.GetPhrasel("gear.next.lure", ""), step.stepText.Text);
        // Who presses twice meant the rod.
        played.Engine.Tap(step.button);
        played.Engine.Run(5);
        Assert.IsType<GearWindowState>(played.Game.GameStateMachine.CurrentState);
        played.Engine.Run(60);
        played.Engine.Tap(step.button);
        played.Until(() => played.Game.GameStateMachine.CurrentState is CardUpgradeWindowState { IsActive: true });
    }

    /// <summary>Nobody would find a better one of its name.</summary>
    [Fact]
    public void The_rod_on_the_line_is_advised_for_the_other_lures()
    {
        var best = played.Player.Equipment.EquippedRod!;
        var worst = played.Player.Backpack.Rods.Where(rod => rod.Fishery == best.Fishery).MinBy(rod => rod.BestScore)!;
        var others = played
            .Game.FisheryManager.GetFishery(best.Fishery!.Id)!
            .AvailableLures.Where(lure => !lure.IsEquipped)
            .ToList();
        others.ForEach(lure => played.Game.GearManager.ForceAssignLure(worst.ExtendedGearId, worst, lure, null));
        played.Until(() => others.TrueForAll(lure => worst.IsLureAssigned(lure.Id)));
        Assert.Equal(
            Phrasel.GetPhrasel("gear.next.forAll", Phrasel.GetPhrasel(best.TranslationId)),
            Open().rodPanelView.displayRodsView.nextStep.stepText.Text
        );
    }

    /// <summary>The server chooses and sorts, the client advises: both by one measure.</summary>
    [Fact]
    public void What_the_game_chooses_by_itself_it_never_advises_against()
    {
        var rods = played.Player.Backpack.Rods.Where(rod => rod.Fishery!.Id == "lake").ToList();
        var lures = played.Game.FisheryManager.GetFishery("lake")!.AvailableLures.ToList();
        Assert.Null(RodComparison.FindBetter(rods, lures));
        var gains = rods.OrderBy(rod => rod.BestScore).Select(rod => RodComparison.GainOf(rod, rods, lures)).ToList();
        Assert.Equal(gains.Order(), gains);
        Assert.True(gains[0] < 0);
    }

    [Fact]
    public void A_weaker_rod_that_the_player_takes_is_not_argued_with_until_another_can_do_more()
    {
        var gear = Open();
        var best = played.Player.Equipment.EquippedRod!;
        var rods = played.Player.Backpack.Rods.Where(rod => rod.Fishery == best.Fishery).ToList();
        var lures = played.Game.FisheryManager.GetFishery(best.Fishery!.Id)!.AvailableLures.ToList();
        var worst = rods.MinBy(rod => rod.BestScore)!;
        gear.rodPanelView.displayRodsView.Model!.UpdateSelectedRod(worst);
        played.UntilCalm();
        Assert.Equal(Phrasel.GetPhrasel("gear.useForAll"), Details(gear).useText.Text);
        played.Engine.Tap(Details(gear).useButton);
        played.Until(() => lures.TrueForAll(lure => worst.IsLureAssigned(lure.Id)));
        Assert.True(RodComparison.GainOf(best, rods, lures) > 0);
        Assert.Null(RodComparison.FindBetter(rods, lures));

        best.Level++;
        Assert.Equal(best, RodComparison.FindBetter(rods, lures)?.Rod);
    }

    /// <summary>So little that nobody changes for it, but he sees it in the figures.</summary>
    [Theory]
    [InlineData("rod.weight", .025f, 1)]
    [InlineData("rod.weight", .02f, 0)]
    [InlineData("rod.weight", .015f, -1)]
    [InlineData("rod.coins", .04f, null)]
    public void As_good_is_only_a_rod_with_the_same_strengths(string strength, float value, int? better)
    {
        var lures = played.Game.FisheryManager.GetFishery("lake")!.AvailableLures.ToList();
        var (used, other) = (Make("rod.weight", .02f, lures), Make(strength, value, []));
        Assert.Equal(better, RodComparison.Compare(other, [used, other], lures));
    }

    /// <summary>The player has put his lures on another rod one by one, and so has turned down only the best.</summary>
    [Fact]
    public void Who_has_turned_down_the_best_rod_is_not_offered_the_next_best()
    {
        var lures = played.Game.FisheryManager.GetFishery("lake")!.AvailableLures.ToList();
        var (used, next, best) = (
            Make("rod.weight", .01f, lures),
            Make("rod.weight", .03f, []),
            Make("rod.weight", .04f, [])
        );
        best.IsPassedOver = true;
        Assert.Null(RodComparison.FindBetter([used, next, best], lures));
        var better = Make("rod.weight", .05f, []);
        Assert.Equal(better, RodComparison.FindBetter([used, next, best, better], lures)?.Rod);
        Assert.Equal(
            Phrasel.GetPhrasel("gear.less.weight"),
            RodComparison.WhyNot(used, [next, Make("rod.weight", .03f, lures)], lures)
        );
    }

    /// <summary>They have one name, and hang side by side.</summary>
    [Fact]
    public void Rods_that_began_with_other_strengths_look_different()
    {
        var first = played.Player.Backpack.Rods.First(rod => rod.Fishery!.Id == "lake").ContentItem.GetLevel(1)!;
        List<string> looks =
        [
            .. first
                .AllPossibleProperties.Select(strength => Make(strength.Id, .1f, []))
                .SelectMany(rod => new[] { rod.Picture!, rod.Icon! })
                .Select(picture => picture.DefaultModel.Path),
        ];
        Assert.Equal(2 * first.AllPossibleProperties.Count, looks.Distinct().Count());
        Assert.All(looks, look => Assert.True(AssetFiles.Exists(AssetFiles.Undyed(look) + "-reel")));
    }

    RodModel Make(string strength, float value, IEnumerable<LureModel> assigned)
    {
        var info = new RodInstanceInfo
        {
            level = 1,
            properties =
            {
                new() { id = strength, value = value },
            },
        };
        info.assignedLures.AddRange(assigned.Select(lure => lure.Id));
        var kind = played.Player.Backpack.Rods.First(rod => rod.Fishery!.Id == "lake").Id;
        return new(new Rod { contentId = kind, rodInstanceInfo = info }, played.Player.Backpack);
    }

    [Fact]
    public void A_rod_gets_better_out_of_another_one()
    {
        var gear = Open();
        var rods = played.Player.Backpack.Rods.Count;
        var rod = gear.Model.SelectedRod.Value!;
        played.Engine.Tap(Element<RodPropertyElement>(gear, row => row.Model.IsNextLevel).upgradeButton!);
        played.Until(() => played.Game.GameStateMachine.CurrentState is RodUpgradeWindowState { IsActive: true });
        var upgrade = played.View<RodUpgradeWindowView>();
        Assert.False(upgrade.confirmButton.Interactable);

        played.Engine.Tap(upgrade.autoSelectButton);
        played.UntilCalm();
        var idle = played.Player.Backpack.Rods.Where(each => each != rod && !each.HasLureAssigned);
        var given = Element<RodAtLength>(upgrade.rodsSelectedContainer, each => !each.Model.IsEmpty).Model.RodModel!;
        Assert.Equal(idle.Min(each => each.BestScore), given.BestScore);
        played.Engine.Tap(upgrade.confirmButton);
        played.Engine.Tap(upgrade.confirmButton);
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => upgrade.doneButton.Node.ActiveInTree);
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => played.Game.GameStateMachine.CurrentState is GearWindowState { IsActive: true });
        Assert.Equal((2, 2, rods - 1), (rod.Level, rod.Properties.Count, played.Player.Backpack.Rods.Count));
        Assert.Equal("2", Details(gear).levelText.Text);
        var list = gear.rodPanelView.displayRodsView;
        Assert.Equal(Phrasel.GetPhrasel("gear.rods", list.Model!.Rods.Count), list.rodsAmount.Text);
        Assert.Empty(played.ServerLog);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_mark_of_the_rod_in_use_is_explained_only_where_there_is_one(bool areAlike)
    {
        using var game = new PlayedGame(change: design =>
        {
            var one = design.rodPropertiesBasketTable[0].properties[0];
            foreach (var basket in design.rodPropertiesBasketTable.Where(_ => areAlike))
            {
                basket.properties.Clear();
                basket.properties.Add(one);
            }
        });
        var window = game.Game.GameStateMachine.ChangeState<GearWindowState, GearStateModel>(new());
        game.Until(() => window.IsActive);
        game.UntilCalm();
        var gear = game.View<GearMainView>();
        var details = Details(gear);
        List<bool> seen = [];
        var shown = gear.rodPanelView.displayRodsView.Model!;
        foreach (var rod in shown.Rods.ToList())
        {
            shown.UpdateSelectedRod(rod);
            game.UntilCalm();
            List<StrengthElement> rows = [];
            details.perksContainer.Node.All(rows);
            seen.Add(rows.Exists(row => row.notch.ActiveInTree));
            Assert.Equal(seen[^1], details.legend.Active);
        }
        Assert.Equal(areAlike, seen.Contains(true));
    }

    [Fact]
    public void A_closed_window_follows_no_rod_any_more()
    {
        var shown = Open().rodPanelView.displayRodsView.Model!;
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilCalm();
        var updates = shown.UpdateCount;
        shown.SelectedRod!.NotifyChanged();
        Assert.Equal(updates, shown.UpdateCount);
    }

    [Fact]
    public void A_refused_upgrade_costs_no_rod_and_can_be_tried_again()
    {
        var rods = played.Player.Backpack.Rods.ToList();
        var upgrade = UpgradeRodWindowModel.Create(rods[0], rods);
        var window = played.Game.GameStateMachine.ChangeState<RodUpgradeWindowState, UpgradeRodWindowModel>(upgrade);
        played.Until(() => window.IsActive);
        var view = played.View<RodUpgradeWindowView>();
        played.Engine.Tap(view.autoSelectButton);
        played.UntilCalm();
        // Meanwhile the server has got to know that somebody loves this rod.
        var loved = upgrade.EnhanceRodsModel.AddedRods[0];
        played.Game.GearManager.SetRodAsFavourite(loved, true);
        played.UntilCalm();

        played.Engine.Tap(view.confirmButton);
        played.UntilRefused();
        Assert.Contains(loved, played.Player.Backpack.Rods);
        Assert.Equal(1, rods[0].Level);
        Assert.True(view.confirmButton.Interactable && view.closeButton.Node.Active);
    }

    /// <summary>It is the only other one, so also the game has to choose it.</summary>
    [Theory]
    [InlineData("cancel", false)]
    [InlineData("rods_auto_upgrade_merge", true)]
    public void The_rod_in_use_is_used_up_only_after_a_question(string answer, bool isGone)
    {
        var (windows, backpack) = (played.Game.GameStateMachine, played.Player.Backpack);
        var used = played.Player.Equipment.EquippedRod!;
        var other = backpack.Rods.First(rod => rod.Fishery == used.Fishery && rod != used && rod.Level == used.Level);
        var window = windows.ChangeState<RodUpgradeWindowState, UpgradeRodWindowModel>(
            UpgradeRodWindowModel.Create(other, [used])
        );
        played.Until(() => window.IsActive);
        var view = played.View<RodUpgradeWindowView>();
        played.Engine.Tap(view.autoSelectButton);
        played.UntilCalm();
        Assert.True(Element<RodAtLength>(view.rodsSelectedContainer, _ => true).use!.OnLine.ActiveInTree);

        played.Engine.Tap(view.confirmButton);
        played.Until(() => windows.CurrentState is SimplePopupState { IsActive: true });
        played.UntilCalm();
        var question = played.View<SimpleMainPopupView>();
        played.Engine.Tap(
            Element<TkButton>(question, each => each.Node.Below<Label>()?.Text == Phrasel.GetPhrasel(answer))
        );
        played.Until(() => view.confirmButton.Interactable || !backpack.Rods.Contains(used));
        Assert.Equal((isGone, isGone ? 2 : 1), (!backpack.Rods.Contains(used), other.Level));
    }

    /// <summary>A star makes up for so much.</summary>
    [Theory]
    [InlineData(.06f, true)]
    [InlineData(.04f, false)]
    public void A_spare_rod_that_stays_the_better_one_is_used_up_only_after_a_question(float better, bool isAsked)
    {
        var (windows, backpack) = (played.Game.GameStateMachine, played.Player.Backpack);
        var spare = backpack
            .Rods.Where(rod => rod is { Fishery.Id: "lake", Level: 1, HasLureAssigned: false })
            .Take(2)
            .ToList();
        var window = windows.ChangeState<RodUpgradeWindowState, UpgradeRodWindowModel>(
            UpgradeRodWindowModel.Create(spare[0], spare)
        );
        played.Until(() => window.IsActive);
        var view = played.View<RodUpgradeWindowView>();
        played.Engine.Tap(view.autoSelectButton);
        played.UntilCalm();
        spare[1].BestScore = spare[0].BestScore + better;
        played.Engine.Tap(view.confirmButton);
        played.Until(() => windows.CurrentState is SimplePopupState || !backpack.Rods.Contains(spare[1]));
        Assert.Equal(isAsked, backpack.Rods.Contains(spare[1]));
    }

    [Fact]
    public void A_level_that_takes_no_other_rods_can_be_had_at_once()
    {
        using var free = new PlayedGame(change: design =>
            design.rodTable.ForEach(rod => rod.levels[0].rodsRequiredForEvolve = 0)
        );
        var gear = free.Game.GameStateMachine.ChangeState<GearWindowState, GearStateModel>(new(GearPanelType.RODS));
        free.Until(() => gear.IsActive);
        free.UntilCalm();
        var view = free.View<GearMainView>();
        var rod = view.Model.SelectedRod.Value!;
        free.Engine.Tap(Element<RodPropertyElement>(view, row => row.Model.IsNextLevel).upgradeButton!);
        free.Until(() => free.Game.GameStateMachine.CurrentState is RodUpgradeWindowState { IsActive: true });
        free.Engine.Tap(free.View<RodUpgradeWindowView>().confirmButton);
        free.Until(() => rod.Level == 2);
    }

    /// <summary>Four tabs have room, and one of them is for vouchers.</summary>
    [Theory]
    [InlineData(4, "4.1 4.2 4.3")]
    [InlineData(5, "5.1 (6.2) (6.3)")]
    [InlineData(6, "6.2 6.3 (7.4)")]
    public void A_rod_is_offered_three_kinds_to_charge_it_with(int level, string offered)
    {
        using var many = new PlayedGame(change: design =>
        {
            var variants = design.rodSuperchargeSettings!.variants;
            variants.Clear();
            foreach (
                var (on, from) in ((int, int)[])[(4, 1), (4, 2), (4, 3), (4, 4), (5, 1), (6, 2), (6, 3), (7, 3), (7, 4)]
            )
                variants.Add(
                    new()
                    {
                        superchargedRodLevel = on,
                        resourceRodLevel = from,
                        variant = new() { id = $"{on}.{from}" },
                    }
                );
        });
        var rod = many.Player.Backpack.Rods.First();
        rod.Level = level;
        var window = many.Game.GameStateMachine.ChangeState<RodSuperchargeState, SuperchargeWindowModel>(new(rod, []));
        many.Until(() => window.IsActive);
        var tabs = new List<SuperchargeTabElement>();
        many.View<RodSuperchargeWindowView>().tabsContainer.All(tabs);
        Assert.Equal(
            offered,
            string.Join(
                " ",
                tabs.Select(tab => tab.Model.Value)
                    .Where(tab => !tab.IsVoucherTab)
                    .Select(tab => (tab.IsLockedTab, Way: tab.SuperchargeVariantContentModel!))
                    .Select(tab =>
                        (tab.IsLockedTab, Name: $"{tab.Way.SuperchargedRodLevel}.{tab.Way.ResourceRodLevel}")
                    )
                    .Select(tab => tab.IsLockedTab ? $"({tab.Name})" : tab.Name)
            )
        );
    }

    [Fact]
    public void A_lure_stays_on_the_rod_that_the_player_chooses()
    {
        var gear = Open();
        var idle = Element<RodThumbnailElement>(gear, each => each.Model.RodModel is { HasLureAssigned: false });
        var rod = idle.Model.RodModel!;
        played.Engine.Tap(idle.thumbnailButton!);
        played.Engine.Tap(Details(gear).luresButton);
        played.Engine.Run(2);
        Assert.Equal(rod, gear.Model.SelectedRod.Value);
        var row = Element<RodsLurePropertyElement>(gear, each => !each.Model.IsAssigned);
        var lure = row.Model.LureModel!;
        played.Engine.Tap(row.addButton);
        played.Until(() => lure.IsForcedAssigned);
        played.Engine.Run(2);
        Assert.Equal(rod, played.Player.Backpack.GetEquippedRod(lure));

        row = Element<RodsLurePropertyElement>(gear, each => each.Model.LureModel == lure);
        Assert.Equal(LureThumbnailAssignState.ASSIGNED_MANUALLY, row.Model.AssignState);
        played.Engine.Tap(row.addButton);
        played.Until(() => !lure.IsForcedAssigned);
        Assert.NotEqual(rod, played.Player.Backpack.GetEquippedRod(lure));
    }
}
