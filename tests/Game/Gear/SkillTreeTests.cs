/*
 * Runs skill trees against a played game whose design PlantTree has changed: "lake" gets a tree of
 * five skills, "reef" an empty one, the other waters none. The test framework builds the class
 * anew for each test, so PlantTree runs before each body and nothing carries over but the static
 * design, which is overwritten. Tests then read the tree's models, feed them token news through
 * Update, or open the window of token offers and wait for its view.
 */
using Tarnhook.Engine;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Gear;

/// <summary>Skills of a fishery that has some, beside those that have none.</summary>
public sealed class SkillTreeTests : IDisposable
{
    /// <summary>
    /// The design last handed to PlantTree. It is static because the initializer of played can't
    /// reach instance members, and each new game replaces it, so read it only in a test that starts
    /// no second game.
    /// </summary>
    static GameModelProto? server;

    readonly PlayedGame played = new(change: PlantTree);

    SkillTreeModel Tree => played.Game.SkillTreeManager.GetSkillTreeForFishery("lake")!;

    public void Dispose() => played.Dispose();

    static void PlantTree(GameModelProto design)
    {
        server = design;
        design.lockFeatureTable.RemoveAll(each => each.id == "SKILL_TREE_LOCK");
        // Builds a skill of two levels costing 10 and then 20 tokens. Parents are given by id and
        // need not exist.
        SkillProto Skill(string id, SkillProto.TypeProto type, params string[] parents)
        {
            var skill = new SkillProto { id = id, type = type };
            skill.skillLevels.AddRange([
                new() { tokensToUnlock = 10, value = 1 },
                new() { tokensToUnlock = 20, value = 2 },
            ]);
            skill.parentSkills.AddRange(parents);
            return skill;
        }
        var fish = Skill("roach", SkillProto.TypeProto.WEIGHT, "root");
        fish.@params.Add(
            new() { id = "fish_id", value = design.lureTable.Find(lure => lure.id == "roach.lure")!.fishId }
        );
        // "nobody" is no skill of this tree. The news test relies on that: rare still opens once
        // root alone has a level.
        var rare = Skill("rare", SkillProto.TypeProto.WEIGHT, "root", "nobody");
        rare.@params.Add(new() { id = "fish_rarity", value = "RARE" });
        var contest = Skill("contest", SkillProto.TypeProto.SC, "rare");
        contest.@params.Add(new() { id = "in_competition", value = "true" });
        var sector = new SkillTreeSectorProto();
        sector.fishSkills.Add(fish);
        sector.regularSkills.AddRange([
            Skill("power", SkillProto.TypeProto.FISHERY_POWER_BONUS),
            Skill("root", SkillProto.TypeProto.COMBO),
            rare,
            contest,
        ]);
        var tree = new SkillTreeProto
        {
            id = "tree",
            enabled = true,
            supplyOfferHcTokenPrice = "0.4",
        };
        tree.treeSectors.Add(sector);
        // It stands alone: the other waters have none.
        design.skillTreeTable.Clear();
        // Must come before "lake" and "reef" get their ids below, or it would wipe them.
        design.fisheryTable.ForEach(fishery => fishery.skillTreeId = null);
        design.skillTreeTable.Add(tree);
        design.fisheryTable.Find(fishery => fishery.id == "lake")!.skillTreeId = tree.id;
        // Nobody has thought of any skills for the reef yet.
        design.skillTreeTable.Add(new() { id = "empty", enabled = true });
        design.fisheryTable.Find(fishery => fishery.id == "reef")!.skillTreeId = "empty";
    }

    [Fact]
    public void Fisheries_without_skills_say_so()
    {
        var manager = played.Game.SkillTreeManager;
        Assert.Equal(SkillTreeModel.Status.Active, Tree.CurrentStatus);
        Assert.Equal(SkillTreeModel.Status.Missing, manager.GetSkillTreeForFishery("reef")!.CurrentStatus);
        Assert.Equal(["lake", "reef"], manager.SkillTokens.Keys.Order());
        // "river" has no tree id at all, yet the manager answers with a model of status Missing
        // and not with null. Unlike "reef", whose tree is merely empty, it has no entry among the
        // tokens.
        Assert.Equal(SkillTreeModel.Status.Missing, manager.GetSkillTreeForFishery("river")!.CurrentStatus);
        // Skills for a fish come first, then the regular ones in the order of the design. The
        // selected one is not simply the first, nor the first without parents, for that would be
        // power.
        Assert.Equal(["roach", "power", "root", "rare", "contest"], Tree.AllSkills.Select(skill => skill.Id));
        Assert.Equal("root", Tree.SelectedSkill?.Id);
    }

    /// <summary>So many trophies are no seconds.</summary>
    [Fact]
    public void The_skill_of_a_lure_that_waits_for_trophies_is_there_and_names_them()
    {
        // A second game beside played, with its own design. The lock is added to the lure and not
        // to the skill, so the skill must take it over through the fish_id they share.
        using var waiting = new PlayedGame(change: design =>
        {
            PlantTree(design);
            design
                .lureTable.Find(lure => lure.id == "roach.lure")!
                .locks.Add(new() { lockType = LockTypeEnumProto.ELO_LCK, value = 8000 });
        });
        var skill = waiting.Game.SkillTreeManager.GetSkillTreeForFishery("lake")!.GetSkill("roach");
        Assert.Equal((true, null), (skill?.IsHeld, skill?.TimeToUnlock));
        Assert.Equal(Phrasel.GetPhrasel("lure_lock_trophies", 8000), skill?.SkillLockedInfoText);
    }

    [Fact]
    public void News_of_the_player_open_the_next_skills()
    {
        // Both are fetched once and read again after the updates, so Update has to change these
        // models in place; fresh ones would leave the old values here.
        var (root, rare) = (Tree.GetSkill("root")!, Tree.GetSkill("rare")!);
        Assert.Equal((true, false), (root.IsReachable, rare.IsReachable));
        // With 7 tokens rare lacks 3 of its 10. At 0.4 each that is 1.2, and the expected price of
        // 2 is that rounded up.
        var info = new SkillTreeInfo { fisheryId = "lake", tokens = 7 };
        Tree.Update(info);
        // Three tokens are missing.
        Assert.Equal(2, rare.SupplyTokensOfferHcPrice?.Amount);
        // Exactly the price of rare's first level, so it calls once and has no offer left. Root is
        // at level 1 by then and its next level costs 20, so it stays silent.
        info.tokens = 10;
        info.unlockedSkills.Add(new() { skillId = "root", level = 1 });
        Tree.Update(info);
        Assert.Equal((1, 1, 0), (root.CurrentLevel, rare.GetAmountNotification(), root.GetAmountNotification()));
        Assert.Null(rare.SupplyTokensOfferHcPrice);
        // Its parent rare can be bought but is still at level 0, and only a level that is held
        // opens the next skill.
        Assert.False(Tree.GetSkill("contest")!.IsReachable);
        Assert.Equal(0, rare.CurrentLevel);
    }

    [Fact]
    public void A_skill_that_the_boat_is_too_weak_for_calls_nobody()
    {
        var power = Tree.GetSkill("power")!;
        // Power has no parents and 10 tokens pay for its first level, so only the fishery's power
        // can keep the count at 0 until the call below.
        Tree.Update(new() { fisheryId = "lake", tokens = 10 });
        Assert.Equal(0, power.GetAmountNotification());
        power.UpdateLevelUnlockedByFisheryPower(1, 6);
        Assert.Equal(1, power.GetAmountNotification());
    }

    /// <summary>A server may be ahead of the design that this game has.</summary>
    [Fact]
    public void An_unknown_pack_of_tokens_hides_no_other()
    {
        // Added when the game is already running, so the game has not learnt of it. The window
        // must leave out this one pack, hence the count less one.
        server!.skillTokenPacks.Add(new() { id = "of tomorrow", fisheryId = "lake" });
        MainThread.Forget(played.Game.SkillTreeManager.ShowSkillTokenOffers("lake"));
        // Showing the offers is not awaited, and the view can be in the scene before it has its
        // model, so both are waited for.
        played.Until(() => SceneTree.Top.Below<SkillTokenOffersMainView>() is { Model: not null });
        Assert.Equal(
            server.skillTokenPacks.Count(pack => pack.fisheryId == "lake") - 1,
            SceneTree.Top.Below<SkillTokenOffersMainView>()!.Model.Packs.Count
        );
    }

    [Fact]
    public void Skills_help_with_the_lures_that_they_are_for()
    {
        var (roach, basic) = (played.Lure("roach.lure"), played.Lure("lake.lure"));
        // The skill carries the fish_id of roach.lure, so the lure of another fish leaves it
        // inactive.
        Assert.Equal(
            (true, false),
            (Tree.GetSkill("roach")!.IsActive(roach, false), Tree.GetSkill("roach")!.IsActive(basic, false))
        );
        Assert.False(Tree.GetSkill("rare")!.IsActive(basic, false));
        // The second argument alone turns the contest skill on, whatever the lure.
        Assert.Equal(
            (false, true),
            (Tree.GetSkill("contest")!.IsActive(basic, false), Tree.GetSkill("contest")!.IsActive(basic, true))
        );
    }

    [Fact]
    public void Each_skill_has_its_place()
    {
        // PlantTree sets no places, so the sector has to find them itself. A place that nobody
        // takes gives null, and roach is missing here because it is a fish skill.
        var sector = Tree.Sectors[0];
        Assert.Equal(
            ["root", null, "contest", "rare", "power"],
            new[]
            {
                SkillPlacement.Root,
                SkillPlacement.Left,
                SkillPlacement.Center,
                SkillPlacement.Right,
                SkillPlacement.External,
            }.Select(place => sector.GetRegularSkillForPlacement(place)?.Id)
        );
    }
}
