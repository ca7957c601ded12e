using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Player;

namespace Tarnhook.Gear;

/// <summary>What lures, rods, licence and skills have to say on the main screen.</summary>
sealed class GearTips(Game game)
{
    PlayerModel Player => game.PlayerManager.Player;
    FisheryModel? Water => game.FisheryManager.CurrentFisheryModel;

    /// <summary>All rods are compared only after the server has told something new of the player.</summary>
    (int News, FisheryModel? Water, Tip? Tip) rod = (-1, null, null);

    public void Register()
    {
        foreach (var tip in (Func<Tip?>[])[TipOfBestRod, TipOfPerk, TipOfSkill, TipOfLure])
            game.MainScreenWindowManager.AddTip(tip);
    }

    static bool IsOpen(LockFeatureType feature) => !LockFeature.GetLockModel(feature).Locked;

    /// <summary>
    /// The one that brings a new level; else the lure on the line, if it can be paid; else one for this water, and of several
    /// the one that brings the most experience for its coins. While all are too dear, the next one here to save for.
    /// </summary>
    Tip? TipOfLure()
    {
        var coins = Player.Resources.SoftCurrency.Amount;
        var steps = Player
            .Backpack.Lures.Where(lure =>
                lure is { UpgradeableStatus: UpgradeableStatus.UPGRADEABLE, IsVisibleInCardAlbum: true }
                && !lure.IsMysteriousLure
                && !game.FisheryManager.IsFisheryLocked(lure.Fishery?.Id ?? "")
            )
            .Select(lure => (Lure: lure, Price: game.LureManager.GetUpgradePrice(lure)))
            .Where(step => step.Price?.ResourceType == ResourceType.SOFT_CURRENCY)
            .Select(step => (step.Lure, Coins: step.Price!.Price))
            .ToList();
        if (steps.Count == 0)
            return null;
        var (best, price) = steps
            .Where(step => step.Coins <= coins)
            .OrderByDescending(step => BringsLevel(step.Lure))
            .ThenByDescending(step => step.Lure.IsEquipped)
            .ThenByDescending(step => IsHere(step.Lure))
            .ThenByDescending(step => (float)step.Lure.NextUpgrade!.FusionExpReward / Math.Max(1, step.Coins))
            .FirstOrDefault();
        if (best is not null)
            return new(
                BringsLevel(best) ? Pull.Level : Pull.Stronger,
                "lure",
                Phrasel.GetPhrasel("gear.tip.lure", best.NameText),
                BringsLevel(best)
                    ? Phrasel.GetPhrasel("gear.tip.lureLevel", Player.Profile.Level + 1)
                    : Phrasel.GetPhrasel(
                        best.IsEquipped ? "gear.tip.lureOnLine" : "gear.tip.lureElsewhere",
                        best.NextUpgrade!.FusionExpReward,
                        best.Fishery?.Name ?? ""
                    ),
                () => Open(best)
            )
            {
                Picture = best.LargeIcon?.ToDefaultEntry(),
            };
        (best, price) = steps.Where(step => IsHere(step.Lure)).OrderBy(step => step.Coins).FirstOrDefault();
        return best is null
            ? null
            : new(Pull.Near, "lure", Phrasel.GetPhrasel("gear.tip.save", best.NameText), "", () => Open(best))
            {
                Picture = best.LargeIcon?.ToDefaultEntry(),
                Goal = new((int)coins, price, LoadEntry.CreateFromResource("icons/coin")),
            };
    }

    bool BringsLevel(LureModel lure) =>
        LiveContent.GetLevel(Player.Profile.Level + 1) is { } next
        && Player.Resources.Experience.Amount + lure.NextUpgrade!.FusionExpReward >= next.ExpNeeded;

    bool IsHere(LureModel lure) => lure.Fishery == Water?.ContentItem;

    void Open(LureModel lure) =>
        game.GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(
            new(lure, CheckFreeUpgrade: true)
        );

    Tip? TipOfBestRod()
    {
        var news = Player.UpdateCount;
        if (rod.News != news || rod.Water != Water)
            rod = (news, Water, TipOfRod());
        return rod.Tip;
    }

    Tip? TipOfRod()
    {
        if (!IsOpen(LockFeatureType.GEAR) || Water is not { ExtendedGearModel: { RodsFullyUnlocked: true } gear } water)
            return null;
        if (
            RodComparison.FindBetter([.. Player.Backpack.GetRodsForExtendedGearId(gear.Id)], [.. water.AvailableLures])
            is not { } better
        )
            return null;
        return new(
            Pull.Stronger,
            "rod",
            Phrasel.GetPhrasel(
                better.IsInUse ? "gear.tip.forAll"
                    : better.HasSameName ? "gear.tip.sameRod"
                    : "gear.tip.rod",
                better.Name
            ),
            better.Why,
            () => Open(GearPanelType.RODS, better.Rod)
        )
        {
            Picture = better.Rod.Icon?.ToDefaultEntry(),
        };
    }

    Tip? TipOfPerk() =>
        IsOpen(LockFeatureType.LICENCE_LOCK)
        && Water?.ExtendedGearModel?.PerkSlots.Find(slot => slot.State == ExtendedGearPerkSlotState.EMPTY) is { } place
        && place.ExtendedGear.ContentItem.PerksShuffle.Shuffles.Any(way => ExtendedGearManager.IsFree(place, way))
            ? new(
                Pull.Ready,
                "medal",
                Phrasel.GetPhrasel("gear.tip.perk"),
                Phrasel.GetPhrasel("gear.tip.perkWhy"),
                () => Open(GearPanelType.PERKS)
            )
            : null;

    Tip? TipOfSkill() =>
        IsOpen(LockFeatureType.SKILL_TREE_LOCK)
        && Water is { } water
        && game.SkillTreeManager.GetSkillTreeForFishery(water.Id)
            is { CurrentStatus: SkillTreeModel.Status.Active } tree
        && tree.AllSkills.FirstOrDefault(skill => skill.CanGrow) is { } next
            ? new(
                Pull.Stronger,
                "like",
                Phrasel.GetPhrasel("gear.tip.skill", Phrasel.GetPhrasel(next.Name)),
                Phrasel.GetPhrasel("gear.tip.skillWhy"),
                () =>
                {
                    tree.Select(next);
                    Open(GearPanelType.SKILL_TREE);
                }
            )
            {
                Picture = next.Icon?.ToDefaultEntry(),
            }
            : null;

    void Open(GearPanelType page, RodModel? rod = null) =>
        game.GameStateMachine.ChangeState<GearWindowState, GearStateModel>(
            new(page) { InitialFishery = Water, InitialRod = rod ?? Player.Equipment.EquippedRod }
        );
}
