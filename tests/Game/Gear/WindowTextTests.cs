using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Gear.Packs;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Gear;

/// <summary>Everything in the windows of gear and rewards can be read, in every language and on every screen.</summary>
public sealed class WindowTextTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    public static TheoryData<string> Languages => ["en-US", "en-XA", "ar-XB"];

    [Theory]
    [MemberData(nameof(Languages))]
    public void Nothing_is_cut_and_nothing_overlaps_where_gear_is_looked_after(string language)
    {
        played.Until(() => LocalizationsService.Setup(language).IsCompleted);
        var look = new WindowLook(played, language);
        var lure = played.Lure("catfish.lure");
        var rods = played.Player.Backpack.Rods;
        look.At<LuresAlbumWindowState, LuresAlbumWindowModel>("album-own", new());
        look.At<LuresAlbumWindowState, LuresAlbumWindowModel>("album", new(lure, false));
        look.At<LuresAlbumWindowState, LuresAlbumWindowModel>(
            "album-hint",
            new(lure, false),
            () => Teach("card"),
            isTaught: true
        );
        var far = played.Player.Backpack.Lures.First(each => each is { IsAvailable: false, Fishery.Id: "fjord" });
        look.At<LuresAlbumWindowState, LuresAlbumWindowModel>("album-locked", new(far, false));
        var rare = played.Lure("roach.lure");
        rare.Update(1, 0);
        // The lesson is still on.
        look.At<LuresAlbumWindowState, LuresAlbumWindowModel>("album-missing", new(rare, false), isTaught: true);
        look.At<FisheryCollectionWindowState, FisheryCollectionModel>(
            "waters",
            new([.. played.Game.FisheryManager.ActiveFisheries], null)
        );
        var magic = LiveContent.GetMagicItem("magic.pack")!;
        look.At<MagicItemDescriptionWindowState, MagicItemDescriptionModel>("magic", new(magic, 1));
        look.At<MagicItemClaimedSummaryWindowState, MagicItemModel>("magic-used", new(magic, lure, 1));
        look.At<CardUpgradeWindowState, CardUpgradeWindowModel>("upgrade", new(lure));
        look.At<CardUpgradeWindowState, CardUpgradeWindowModel>(
            "upgrade-hint",
            new(lure),
            () => Teach("card"),
            isTaught: true
        );
        look.At<GearWindowState, GearStateModel>("rods", new());
        look.At<GearWindowState, GearStateModel>(
            "rods-locked",
            new() { InitialFishery = played.Game.FisheryManager.GetFishery("fjord") }
        );
        look.At<GearWindowState, GearStateModel>(
            "rods-lures",
            new(),
            () => played.Engine.Tap(played.View<GearMainView>().rodPanelView.displayRodsView.rodDetailsView.luresButton)
        );
        look.At<GearWindowState, GearStateModel>(
            "rods-status",
            new(),
            () =>
                played.Engine.Tap(played.View<GearMainView>().rodPanelView.displayRodsView.rodDetailsView.statusButton),
            isTaught: true
        );
        look.At<RodUpgradeWindowState, UpgradeRodWindowModel>(
            "rod-upgrade",
            UpgradeRodWindowModel.Create(rods.First(), rods),
            () => played.Engine.Tap(played.View<RodUpgradeWindowView>().autoSelectButton)
        );
        Assert.Empty(look.Faults);
    }

    [Theory]
    [MemberData(nameof(Languages))]
    public void Nothing_is_cut_and_nothing_overlaps_where_something_is_won(string language)
    {
        played.Until(() => LocalizationsService.Setup(language).IsCompleted);
        // What is left without being taken would open its packs elsewhere.
        played.Game.RewardManager.SilentAutoClaimMode = true;
        var look = new WindowLook(played, language);
        look.At<RewardsWindowState, ClaimableRewardModel>("rewards", Reward());
        look.At<SingleRewardWindowState, SingleRewardWindowModel>("rewards-list", List(3));
        look.At<SingleRewardWindowState, SingleRewardWindowModel>("rewards-one", List(1));
        look.At<LevelUpWindowState, LevelUpModel>("level-up", new(new() { currentLevel = 12 }, Reward()));
        look.At<FisheryUnlockedPopupState, FisheryUnlockedPopupModel>(
            "new-water",
            new(new() { fisheryId = "reef" }, Reward())
        );
        look.At<SetPlayerNameState, SetPlayerNameModel>("name", new(NameChangeRequest.Source.POPUP));

        look.At<BoosterDetailsPopupState, BoosterDetailsPopupModel>(
            "pack-details",
            new(LiveContent.GetBooster("pack.big")!, new(fullPack))
        );

        var pack = Reward().Boosters[0];
        pack.Lures.ForEach(each => each.IsInChampionship = true);
        var opened = played.Game.GameStateMachine.ChangeState<BoosterCardsState, ClaimableRewardPartModel>(pack);
        played.Until(() => opened.IsActive);
        played.Engine.Run(200);
        look.At("pack-first");
        var table = played.View<BoosterCardsWindow>();
        played.Engine.Tap(KeyCode.Space);
        played.Engine.Run(200);
        look.At("pack-card");
        played.Until(() =>
        {
            if (!table.summary.Node.Active)
                played.Engine.Tap(KeyCode.Space);
            return table.summary.Node.Active;
        });
        played.Engine.Run(90);
        look.At("pack-summary");
        Assert.Empty(look.Faults);
    }

    /// <summary>Draws, and has much that is sure.</summary>
    static readonly BoosterParamsProto fullPack = new()
    {
        id = "full",
        lureGroups =
        {
            new LureGroupProto
            {
                id = "drawn",
                amount = 20,
                fishery = new() { singleFishery = true },
            },
        },
        guaranteedLures =
        {
            new GuaranteedLureProto { rarity = RarityEnumProto.EPIC, amount = 2 },
        },
        rodGroup = new()
        {
            guaranteedRods =
            {
                new GuaranteedRodProto { level = 2, amount = 2 },
                new GuaranteedRodProto { level = 4 },
            },
        },
        skillTokenGroup = new()
        {
            tokensAmount = 12,
            fisheriesAmount = 2,
            guaranteedTokens =
            {
                new GuaranteedSkillTokenProto { fisheryId = "reef", amount = 5 },
            },
        },
    };

    /// <summary>The hint of a lesson's step, as if it were taught now.</summary>
    void Teach(string step) => played.Game.FtueManager.OnStepStart.Invoke("first_upgrade", step);

    SingleRewardWindowModel List(int entries) =>
        new(
            [
                new(
                    Enumerable
                        .Range(0, entries)
                        .Select(_ => Reward())
                        .Select(reward => new SingleRewardWindowRewardModel(
                            [reward],
                            ClaimableRewardManager.GetRewardTitle(reward),
                            null,
                            null,
                            0,
                            false
                        )),
                    ""
                ),
            ],
            null
        );

    static Rod Rod() =>
        new()
        {
            contentId = "willow",
            rodInstanceInfo = new()
            {
                instanceId = 1_000_000,
                level = 2,
                isNew = true,
                properties =
                {
                    new RodProperty { id = "rod.weight", value = .03f },
                    new RodProperty { id = "rod.coins", value = .12f },
                },
            },
        };

    long lastReward = 1_000_000;

    /// <summary>One that the server knows nothing of.</summary>
    ClaimableRewardModel Reward() =>
        played.Game.RewardManager.Create(
            new()
            {
                id = ++lastReward,
                description = new() { isSet = false, translationId = "" },
                mainPart = new()
                {
                    id = 1,
                    resources =
                    {
                        new ClaimableRewardResourceItem
                        {
                            type = new() { id = "SOFT_CURRENCY" },
                            amount = 12_450,
                        },
                        new ClaimableRewardResourceItem
                        {
                            type = new() { id = "HARD_CURRENCY" },
                            amount = 15,
                        },
                    },
                    lures =
                    {
                        new ClaimableRewardItem { id = "catfish.lure", amount = 9 },
                    },
                },
                boosters =
                {
                    new ClaimableRewardPart
                    {
                        id = 2,
                        boosterInfo = new() { boosterId = "pack.big", translationId = "pack.big" },
                        rods = { Rod() },
                        lures =
                        {
                            new ClaimableRewardItem { id = "perch.lure", amount = 6 },
                            new ClaimableRewardItem { id = "pike.lure", amount = 2 },
                            new ClaimableRewardItem { id = "catfish.lure", amount = 1 },
                        },
                    },
                },
            }
        );
}
