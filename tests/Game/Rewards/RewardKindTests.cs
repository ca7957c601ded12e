using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Rewards;

/// <summary>Everything that the design can put into a reward reaches the player by name and picture.</summary>
public sealed class RewardKindTests : IDisposable
{
    const string Id = "thing";

    readonly PlayerModel player = new();
    readonly string water;

    public RewardKindTests()
    {
        var content = ShippedContent.Read();
        AssetBundleEntryProto Picture() => new() { bundleName = "icons", assetName = "gift" };
        content.timedBoosterTable.Add(new() { id = Id, translationId = "name" });
        content.couponTable.Add(new() { id = Id, translationId = "name" });
        content.battlePassTable.Add(new() { id = Id, titlePhrasel = "name" });
        content.bossHuntBossPassTable.Add(new() { id = Id, titleId = "name" });
        content.magicItemTable.Add(
            new()
            {
                id = Id,
                namePhraselId = "name",
                lureUpgradeAmount = 5,
            }
        );
        content.licenceVouchersTable.Add(
            new()
            {
                id = Id,
                translationId = "name",
                alteredEffects = new(),
            }
        );
        content.superchargeVouchersTable.Add(new() { id = Id, translationId = "name" });
        content.duelHooks.Add(new() { id = "duel.hook", translationId = "name" });
        content.featurePackElementsTable.Add(
            new() { id = Id, type = FeaturePackElementProto.FeaturePackElementType.HAPPY_HOURS }
        );
        content.happyHourPopupTable.Add(
            new()
            {
                id = Id,
                titleTextId = "name",
                mainscreenButtonImage = Picture(),
            }
        );
        content.skillTreeTable.Add(
            new()
            {
                id = "skills",
                skillTokenTooltipTranslation = "name",
                skillTokenIcon = Picture(),
            }
        );
        water = content.fisheryTable[0].id;
        content.fisheryTable[0].skillTreeId = "skills";
        LiveContent.Init(content);
        player.Setup();
    }

    public void Dispose() => LiveContent.Reset();

    static ClaimableRewardItem Some(string id = Id) => new() { id = id, amount = 3 };

    ClaimableRewardPartModel Read(ClaimableRewardPart part) =>
        new(
            part,
            player,
            true,
            false,
            new(),
            "",
            new Dictionary<string, SkillTokenModel>
            {
                [water] = new(water, LiveContent.GetFishery(water)!.SkillTree!.SkillToken),
            }
        );

    [Fact]
    public void A_part_lists_all_that_it_holds_in_one_order()
    {
        var part = Read(
            new()
            {
                triggers = { Id, "none" },
                superchargeVouchers = { Some() },
                battlePassEnergy = { Some() },
                licenceVouchers = { Some() },
                bossPasses = { Some(), Some("none") },
                magicItems = { Some() },
                coupons = { Some(), Some("none") },
                duelHooks = 3,
                skillTokens = { Some(water), Some("none") },
                extraSkillTokens = { Some(water) },
                goldPasses = { Some() },
                timedBoosters = { Some(), Some("none") },
                skillTokenDrafts =
                {
                    new()
                    {
                        draftId = 1,
                        amount = 2,
                        fisheries = { "none", water },
                    },
                },
            }
        );

        Assert.Equal(
            "TimedBooster 3, GoldPass 1, SkillToken 3, DuelHook 3, Coupon 3, MagicItem 15, BossPass 3, LicenceVoucher 3, "
                + "BattlePassEnergy 3, SuperchargeVoucher 3, LicenceVoucher 1, Draft 0, SkillToken 3",
            string.Join(", ", part.AllItems.Select(item => $"{item.Type} {item.Amount}"))
        );
        Assert.Equal(8, part.SkillTokensWithDraftsAmount);
        Assert.Equal([false, true], part.Of<ClaimableRewardSkillTokenItemModel>().Select(token => token.IsExtraItem));
        Assert.All(
            part.AllItems.Except(part.Drafts),
            item =>
            {
                Assert.NotNull(item.PackElement);
                Assert.Equal((item.Type, item.Amount), (item.Clone().Type, item.Clone().Amount));
                Assert.Equal(
                    item is ClaimableRewardLicenceVoucherItemModel ? "license_voucher" : "name",
                    item.TranslationId
                );
            }
        );
    }

    [Theory]
    [InlineData(PackElementType.TIMED_BOOSTER)]
    [InlineData(PackElementType.GOLD_PASS)]
    [InlineData(PackElementType.BATTLE_PASS_ENERGY)]
    [InlineData(PackElementType.COUPON)]
    [InlineData(PackElementType.BOSS_PASS)]
    [InlineData(PackElementType.MAGIC_ITEM)]
    [InlineData(PackElementType.LICENCE_VOUCHER)]
    [InlineData(PackElementType.SUPERCHARGE_VOUCHER)]
    [InlineData(PackElementType.FEATURE_PE)]
    public void A_thing_is_known_by_kind_and_id(PackElementType type)
    {
        var element = LiveContent.GetPackElement(type, Id)!;
        Assert.Equal((type, Id), (element.Type, element.Id));
        Assert.Equal(type == PackElementType.LICENCE_VOUCHER ? "license_voucher" : "name", element.TranslationId);
        Assert.Null(LiveContent.GetPackElement(type, "none"));
    }

    [Fact]
    public void Happy_hours_lend_their_name_and_picture()
    {
        var item = LiveContent.GetFeaturePackElement(Id)!;
        Assert.True(item.IsValid);
        Assert.Equal("icons/gift", $"{item.ItemIcon!.DefaultModel}");
    }
}
