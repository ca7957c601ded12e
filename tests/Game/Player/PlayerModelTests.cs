using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Player;

public sealed class PlayerModelTests : IDisposable
{
    readonly PlayerModel player = new();

    public PlayerModelTests()
    {
        LiveContent.Init(ShippedContent.Read());
        player.Setup();
    }

    public void Dispose() => LiveContent.Reset();

    static Resource Amount(string id, uint value) =>
        new()
        {
            type = new() { id = id },
            value = value,
        };

    static Lure Card(string id, uint level, uint amount) =>
        new()
        {
            id = id,
            level = level,
            amount = amount,
        };

    void Give(params Lure[] lures)
    {
        var backpack = new Backpack();
        backpack.lures.AddRange(lures);
        player.Update(new() { backpack = backpack });
    }

    /// <summary>Not the one under which he was first seen.</summary>
    [Fact]
    public void Whoever_moves_to_another_country_has_its_flag()
    {
        foreach (var country in (string[])["no", "de"])
        {
            player.Update(new() { generalInfo = new() { country = country } });
            Assert.Equal(country, player.Profile.CountryModel!.CountryCode);
        }
    }

    [Fact]
    public void An_update_tells_each_amount_and_the_player_once()
    {
        int told = 0,
            coins = 0,
            pearls = 0;
        player.Register(() => told++);
        player.Resources.SoftCurrency.Register(() => coins++);
        player.Resources.HardCurrency.Register(() => pearls++);
        var info = new PlayerInfo
        {
            resources = { Amount("SOFT_CURRENCY", 120), Amount("shells", 3), Amount("HARD_CURRENCY", 0) },
        };
        player.Update(info);
        player.Update(info);
        Assert.Equal((2, 1, 0), (told, coins, pearls));
        Assert.Equal(3, player.Resources.GetResource("shells")!.Amount);
        Assert.Null(player.Resources.GetResource("stones"));
        player.Update(new() { resources = { Amount("SOFT_CURRENCY", uint.MaxValue) } });
        Assert.Equal(int.MaxValue, player.Resources.SoftCurrency.Amount);
    }

    [Fact]
    public void A_new_level_moves_the_experience_bar_even_with_the_same_amount()
    {
        var told = 0;
        player.Update(
            new()
            {
                generalInfo = new() { level = 3 },
                resources = { Amount("EXPERIENCE", 7) },
            }
        );
        player.Resources.Experience.Register(() => told++);
        player.Update(
            new()
            {
                generalInfo = new() { level = 4 },
                resources = { Amount("EXPERIENCE", 7) },
            }
        );
        Assert.Equal(1, told);
    }

    [Fact]
    public void A_lure_rises_with_more_copies_than_the_step_takes()
    {
        var lure = player.Backpack.GetLure("perch.lure");
        var needed = lure.Upgrades[1].FusionQuantity;
        Assert.Equal((false, 0), (lure.IsAvailable, lure.ShowLevel));
        Give(Card("perch.lure", 0, (uint)needed));
        Assert.Equal(UpgradeableStatus.NOT_UPGRADEABLE, lure.UpgradeableStatus);
        Assert.Equal(1, lure.ShowLevel);
        Give(Card("perch.lure", 0, (uint)needed + 1));
        Assert.Equal(UpgradeableStatus.UPGRADEABLE, lure.UpgradeableStatus);
        // Nobody is called to what he can't pay.
        Assert.Equal(0, player.Backpack.LureFusionCountModel.Amount);
        player.Update(new() { resources = { Amount("SOFT_CURRENCY", 10_000) } });
        Assert.Equal(1, player.Backpack.LureFusionCountModel.Amount);
        Assert.Equal(2, lure.MaxAvailableUpdate);
        Assert.Equal(lure.Upgrades.Length, lure.CheckMaxAvailableUpgradeLevel(10000));

        // One that nobody knows yet keeps no card back.
        Give(Card("koi.lure", 0, 3));
        Assert.Equal(UpgradeableStatus.UPGRADEABLE, player.Backpack.GetLure("koi.lure").UpgradeableStatus);

        Give(Card("perch.lure", (uint)lure.MaxLevel, 4));
        Assert.Equal((UpgradeableStatus.NOT_UPGRADEABLE, 3), (lure.UpgradeableStatus, lure.SellableAmount));
        Assert.Null(lure.NextUpgrade);
    }

    [Fact]
    public void The_album_orders_lures_by_rarity_and_the_waters_own_first()
    {
        var lake = LiveContent.GetFishery("lake")!.Lures.Select(l => player.Backpack.GetLure(l.Id));
        var order = lake.OrderByDescending(l => l.OrderInAlbum).Select(l => l.Rarity).ToList();
        Assert.Equal(LureRarity.BASIC, order[0]);
        Assert.Equal(order.Order(), order);
    }

    [Fact]
    public void What_is_equipped_knows_it()
    {
        Give(Card("lake.lure", 0, 1), Card("pike.lure", 0, 1));
        player.Update(
            new()
            {
                equipment = new() { extendedGearId = "lake.licence", ending = "lake.lure" },
            }
        );
        var first = player.Equipment.LureModel!;
        Assert.True(first.IsEquipped);
        Assert.True(first.IsFishery);
        player.Update(
            new()
            {
                equipment = new() { ending = "pike.lure", buffs = { "damage.buff", "lure.buff", "unknown" } },
            }
        );
        Assert.Equal((false, true), (first.IsEquipped, player.Equipment.LureModel!.IsEquipped));
        Assert.Equal(["lure.buff", "damage.buff"], player.Equipment.BuffModels.Select(b => b.Id));
        Assert.Equal("lake.licence", player.Equipment.ExtendedGearModel!.Id);
        player.Update(new() { equipment = new() { ending = "nothing" } });
        Assert.Null(player.Equipment.LureModel);
    }

    [Fact]
    public void Rods_carry_lures_and_keep_their_object()
    {
        Give(Card("pike.lure", 0, 1), Card("perch.lure", 0, 1));
        var willow = new Rod
        {
            contentId = "willow",
            rodInstanceInfo = new()
            {
                instanceId = 7,
                level = 2,
                assignedLures = { "perch.lure", "pike.lure", "roach.lure", "gone" },
                properties =
                {
                    new RodProperty { id = "rod.weight.epic", value = 0.05f },
                },
            },
        };
        var unknown = new Rod
        {
            contentId = "broomstick",
            rodInstanceInfo = new() { instanceId = 8 },
        };
        player.Backpack.UpdateRodModels([willow, unknown]);
        var rod = Assert.Single(player.Backpack.Rods);
        Assert.Equal(["pike.lure", "perch.lure"], rod.AvailableAssignedLures.Select(l => l.Id));
        Assert.Equal(RodRarity.EPIC, rod.RodRarity);
        var property = rod.GetProperty("rod.weight.epic")!;
        Assert.Equal(0.05f, property.GetWeightBonus(player.Backpack.GetLure("zander.lure"), []));
        Assert.Equal(0, property.GetWeightBonus(player.Backpack.GetLure("pike.lure"), []));
        Assert.Equal(0, property.GetWeightBonus(player.Backpack.GetLure("lake.lure"), []));

        willow.rodInstanceInfo.properties.Add(new() { id = "rod.weight.rare", value = 0.04f });
        player.Backpack.UpdateRodModels([willow]);
        Assert.Same(rod, Assert.Single(player.Backpack.Rods));
        Assert.Equal(RodRarity.LEGACY, rod.RodRarity);
        Assert.Same(rod, player.Backpack.GetEquippedRod(player.Backpack.GetLure("pike.lure")));
    }

    [Fact]
    public void What_this_game_does_not_know_keeps_nothing_else_out_of_the_backpack()
    {
        var told = 0;
        player.Backpack.Register(() => told++);
        player.Update(
            new()
            {
                backpack = new()
                {
                    rods =
                    {
                        new Rod
                        {
                            contentId = "willow",
                            rodInstanceInfo = new()
                            {
                                instanceId = 7,
                                properties =
                                {
                                    new RodProperty { id = "of.tomorrow" },
                                    new() { id = "rod.weight.epic", tagsKey = "of.tomorrow" },
                                },
                            },
                        },
                    },
                    boosters =
                    {
                        new Booster
                        {
                            id = LiveContent.AllBoosterIds.First(),
                            boostersForFisheries =
                            {
                                new BoostersForFishery { fisheryId = "of.tomorrow", amount = 1 },
                                new() { fisheryId = "lake", amount = 2 },
                                new() { fisheryId = "lake", amount = 1 },
                            },
                        },
                    },
                    buffs =
                    {
                        new Buff { id = "sonar.buff", amount = 3 },
                    },
                },
            }
        );
        var property = Assert.Single(Assert.Single(player.Backpack.Rods).Properties);
        Assert.Equal(("rod.weight.epic", 0), (property.Id, property.Targets.Count));
        Assert.Equal(3, player.Backpack.BoosterCountModel.Amount);
        Assert.Equal(3, player.Backpack.GetBuff("sonar.buff").Amount);
        Assert.Equal((1, false), (told, player.Backpack.IsLocked));
    }

    [Fact]
    public void Somebody_elses_rod_of_tomorrow_is_not_shown() =>
        Assert.Null(RodModel.CreateFromRodInfo(new() { id = "of.tomorrow" }, checkIfUnlocked: true));

    /// <summary>The design may have taken steps away, or all of them.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(0)]
    public void A_lure_that_has_risen_higher_than_it_can_stands_at_its_last_step(int steps)
    {
        var design = ShippedContent.Read();
        var perch = design.lureTable.Find(lure => lure.id == "perch.lure")!;
        perch.listOfUpgrades.RemoveRange(steps, perch.listOfUpgrades.Count - steps);
        LiveContent.Init(design);
        player.Setup();
        Give(Card("perch.lure", 4, 3));
        var lure = player.Backpack.GetLure("perch.lure");
        Assert.Same(lure.MaxUpgrade, lure.CurrentUpgrade);
        Assert.Equal(2, lure.SellableAmount);
    }

    [Fact]
    public void Fish_show_once_they_are_there_and_caught_or_their_lure_is_owned()
    {
        var visible = new VisibleFishModel(player.Backpack);
        visible.Update(["perch", "unicorn"]);
        Assert.False(visible.IsFishVisible("perch"));
        var locks = new ActivationElementCollectionInfo { elements = { new Protocol.Lock { id = "perch" } } };
        visible.Update(locks);
        Assert.Equal((false, false), (visible.IsFishVisible("perch"), visible.IsFishVisible("pike")));
        Give(Card("pike.lure", 0, 1));
        Assert.True(visible.IsFishVisible("pike"));
        visible.Update(new ActivationElementCollectionInfo());
        Assert.Equal((true, false), (visible.IsFishVisible("perch"), visible.IsFishVisible("roach")));
    }

    [Fact]
    public void A_fishery_opens_when_the_server_speaks_of_it()
    {
        var gear = player.Backpack.GetExtendedGear("reef.licence");
        var reef = new FisheryModel(LiveContent.GetFishery("reef")!, gear, player);
        gear.UpdateFishery(reef);
        player.Update(new() { generalInfo = new() { level = reef.MinimalLevel - 1 } });
        Assert.Equal((3, true), (reef.Order, reef.IsLockedByLevel));
        player.Update(new() { generalInfo = new() { level = reef.MinimalLevel } });
        Assert.Equal((4, false, false), (reef.Order, reef.IsLockedByLevel, gear.RodsFullyUnlocked));
        Assert.Equal(5 < gear.LevelLock.UnlockValue, gear.LevelLock.Locked);
        reef.Update(new() { fisheryId = "reef", caughtFish = { "tang" } }, player.Backpack);
        Assert.Equal((1, true), (reef.Order, gear.RodsFullyUnlocked));
        Assert.Equal(1f / reef.NoSpecialFishCount, reef.ProgressValue, 5);
        Assert.Equal(LureRarity.BASIC, reef.BasicLure!.Rarity);
    }

    [Fact]
    public void A_special_fish_is_none_that_a_water_lacks()
    {
        var design = ShippedContent.Read();
        design.fishTable.Find(fish => fish.id == "tang")!.rank = nameof(RarityEnumProto.SPECIAL);
        LiveContent.Init(design);
        player.Setup();
        var reef = new FisheryModel(LiveContent.GetFishery("reef")!, null, player);
        var told = new Fishery { fisheryId = "reef" };
        told.caughtFish.AddRange(reef.ContentItem.Fish.Select(fish => fish.Id));
        reef.Update(told, player.Backpack);
        Assert.Equal(reef.NoSpecialFishCount, reef.CaughtNoSpecialFishCount);
        Assert.Equal(reef.NoSpecialFishCount + 1, reef.CaughtFishCount);
    }

    /// <summary>Else nobody who has ever caught one could begin.</summary>
    [Fact]
    public void A_record_outlives_the_size_that_it_was_in()
    {
        var record = new FishInstance
        {
            fishId = "perch",
            stats = new() { fishSizeId = "as large as a boat", points = 5 },
        };
        player.Update(new() { bestFish = record, fishRecords = { record } });
        Assert.Equal((5, null), (player.Profile.BestFish.Points, player.Profile.GetFishRecord("perch")!.FishSize));
        Assert.False(player.Profile.IsLocked);
    }

    [Fact]
    public void Practice_opens_places_for_perks()
    {
        var gear = player.Backpack.GetExtendedGear("lake.licence");
        // Others lend more of them.
        var own = gear.PerkSlots.FindAll(slot => !slot.ContentItem.IsExternalSlot);
        Assert.Equal(
            [
                ExtendedGearPerkSlotState.LOCKED_LEVEL,
                ExtendedGearPerkSlotState.LOCKED_LEVEL,
                ExtendedGearPerkSlotState.LOCKED_LEVEL_AND_PREMIUM,
            ],
            own.Select(s => s.State)
        );
        var record = new ExtendedGear { id = "lake.licence", profficencyPoints = 8000 };
        record.unlockedSlots.Add(
            new()
            {
                slotIndex = 0,
                perkInfo = new()
                {
                    perkId = "pike.perk",
                    perkEffects =
                    {
                        new PerkEffect
                        {
                            perkType = ExtendedGearPerkEffectTypeEnumProto.GPE_FISH_WEIGHT,
                            effect = 0.05f,
                        },
                    },
                },
            }
        );
        player.Update(
            new()
            {
                extendedGears = new() { extendedGears = { record } },
                equipment = new() { extendedGearId = "lake.licence", ending = "pike.lure" },
            }
        );
        Assert.Equal(
            [
                ExtendedGearPerkSlotState.FULL,
                ExtendedGearPerkSlotState.EMPTY,
                ExtendedGearPerkSlotState.LOCKED_LEVEL_AND_PREMIUM,
            ],
            own.Select(s => s.State)
        );
        Assert.Equal(5, player.Equipment.FishPerkModel!.Effects.Single().Value);
        player.Update(new() { equipment = new() { ending = "perch.lure" } });
        Assert.False(player.Equipment.IsFishPerkActive);

        // The last step is for the golden one alone.
        foreach (var isPremium in new[] { false, true })
        {
            gear.Update(new ExtendedGear { profficencyPoints = 30_000, isPremium = isPremium }, playerLevel: 20);
            Assert.Equal(isPremium ? 8 : 4, gear.ReachedStep!.DamageBonus);
        }
    }

    [Theory]
    [InlineData(30, ExtendedGearPerkSlotState.LOCKED_TIME)]
    [InlineData(0, ExtendedGearPerkSlotState.EMPTY)]
    public void A_place_for_a_perk_waits_only_while_there_is_time_left(int seconds, ExtendedGearPerkSlotState expected)
    {
        var record = new ExtendedGear { id = "lake.licence", profficencyPoints = 8000 };
        record.timeLockedSlotLevels.Add(new() { slotIndex = 1, secondsToUnlock = seconds });
        player.Update(new() { extendedGears = new() { extendedGears = { record } } });
        Assert.Equal(expected, player.Backpack.GetExtendedGear("lake.licence").PerkSlots[1].State);
    }

    [Fact]
    public void Of_others_the_perks_are_known_without_their_places()
    {
        var gear = player.Backpack.GetExtendedGear("lake.licence");
        gear.Update(new ExtendedGearSimpleInfo { isPremium = true, perkInfo = { new() { perkId = "pike.perk" } } });
        Assert.Equal((true, "pike.perk"), (gear.IsPremium, Assert.Single(gear.Perks).PerkModel!.Id));
    }

    [Fact]
    public void A_level_tells_of_what_the_design_opens_there()
    {
        Assert.Equal("unlocked.pvp", FirstTimes.Of(3)!.Name);
        var moved = ShippedContent.Read();
        moved.lockFeatureTable.Find(feature => feature.id == "PVP")!.lockStrategy!.unlockValue = 7;
        LiveContent.Init(moved);
        Assert.Equal((null, "unlocked.pvp"), (FirstTimes.Of(3)?.Name, FirstTimes.Of(7)?.Name));
    }

    /// <summary>What the best power ever has opened stays open.</summary>
    [Theory]
    [InlineData(1099, ExtendedGearPerkSlotState.LOCKED_FISHERY_POWER)]
    [InlineData(1100, ExtendedGearPerkSlotState.EMPTY)]
    public void Power_in_a_water_opens_a_place_of_its_licence_and_no_other(int best, ExtendedGearPerkSlotState expected)
    {
        player.Setup();
        foreach (string water in (string[])["lake", "reef"])
        {
            var licence = player.Backpack.GetExtendedGear(water + ".licence");
            licence.UpdateFishery(new(LiveContent.GetFishery(water)!, licence, player));
        }
        var power = new FisheryPowerModel(LiveContent.GetFisheryPowerSettings("lake")!);
        power.Update(new FisheryPower { total = 20 }, new FisheryPower { total = best });
        player.Backpack.UpdateFisheryPowerLicence("lake", power.Status.GetLicenceSlots());
        Assert.Equal(expected, PlaceOf("lake"));
        Assert.Equal(ExtendedGearPerkSlotState.LOCKED_FISHERY_POWER, PlaceOf("reef"));

        ExtendedGearPerkSlotState PlaceOf(string water) =>
            player
                .Backpack.GetExtendedGear(water + ".licence")
                .PerkSlots.First(slot => slot.ContentItem.IsFisheryPowerSlot)
                .GetSlotState();
    }
}
