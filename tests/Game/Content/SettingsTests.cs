using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Content;

public sealed class SettingsTests : IDisposable
{
    readonly GameModelProto content = ShippedContent.Read();

    public void Dispose() => LiveContent.Reset();

    [Fact]
    public void What_the_design_data_leaves_open_has_its_own_default()
    {
        var settings = new SettingsContentModel(content.settings!);
        Assert.Equal(-1, settings.AutoCastTime);
        Assert.Equal(7200, settings.ShowFishBeforeUnlockInSkilltree.AsSeconds());

        content.settings!.autoCastTime = 0;
        Assert.Equal(0, new SettingsContentModel(content.settings).AutoCastTime);
    }

    /// <summary>None of them may keep the game from its start.</summary>
    [Fact]
    public void A_design_may_leave_out_the_settings_of_what_it_does_not_have()
    {
        foreach (var record in typeof(GameModelProto).GetProperties())
            if (record.PropertyType.IsAssignableTo(typeof(ProtoMessage)) && record.Name != nameof(content.settings))
                record.SetValue(content, null);
        LiveContent.Init(content);
        Assert.Equal(0, LiveContent.PlayerNameChangeSettings.NameLength.Max);
    }

    [Fact]
    public void What_is_no_number_is_left_out_of_a_list_of_them() =>
        Assert.Equal(
            [2, 4],
            new Features.Vip.VipTierLifetimeRewardContentModel(
                new() { multiFishingMultipliers = " 2 ,many,, 4" }
            ).MultiFishingMultipliers
        );

    [Fact]
    public void Of_entries_for_a_platform_the_first_counts()
    {
        var settings = content.settings!;
        settings.rateUsUrls.Clear();
        Assert.Throws<ContentLookupException>(() => new SettingsContentModel(settings));
        settings.rateUsUrls.AddRange([
            new() { platform = PlatformTypeEnumProto.IOS, url = "a" },
            new() { platform = PlatformTypeEnumProto.ANDROID, url = "b" },
            new() { platform = PlatformTypeEnumProto.ANDROID, url = "c" },
        ]);
        Assert.Equal("b", new SettingsContentModel(settings).RateUsUrl);
    }

    [Fact]
    public void The_longest_absence_counts_as_gone()
    {
        var settings = content.settings!;
        settings.lastActivitiesLevels.Clear();
        foreach (var (id, max) in new[] { ("a", 10f), ("b", 50f), ("c", 50f), ("d", 20f) })
            settings.lastActivitiesLevels.Add(
                new()
                {
                    id = id,
                    range = new() { max = max },
                }
            );
        Assert.Equal("c", new SettingsContentModel(settings).LastActivityLevelNotActive.Id);

        settings.lastActivitiesLevels.Insert(
            1,
            new()
            {
                id = "ever",
                range = new() { max = float.PositiveInfinity },
            }
        );
        Assert.Equal("ever", new SettingsContentModel(settings).LastActivityLevelNotActive.Id);
    }

    [Theory]
    [InlineData("TRUE", false, true)]
    [InlineData("1", false, false)]
    [InlineData(null, true, true)]
    public void Trials_change_switches(string? option, bool otherwise, bool expected)
    {
        if (option is not null)
            content.abOptions.Add(new() { id = "x", value = option });
        LiveContent.Init(content);
        Assert.Equal(expected, LiveContent.GetAbOption("x", otherwise));
    }

    [Theory]
    [InlineData("1d 2h 30m", 95400)]
    [InlineData("90m", 5400)]
    [InlineData("2 h", 7200)]
    [InlineData("2H", 0)]
    [InlineData("5m 7m", 420)]
    [InlineData("", 0)]
    public void Durations_are_written_as_text(string text, int seconds) =>
        Assert.Equal(seconds, new TimestampModel(text).AsSeconds());

    [Fact]
    public void The_loading_screen_of_today_is_chosen()
    {
        var now = new DateTime(2026, 5, 1, 12, 0, 0);
        CustomLoadingScreenProto Screen(string? from, string? to, string? asset) =>
            new()
            {
                startTime = from is null ? null : new() { date = from },
                endTime = to is null ? null : new() { date = to },
                loadingScreen = asset is null ? null : new() { bundleName = "screens", assetName = asset },
            };
        var settings = new LoadingScreenSettingsProto
        {
            customLoadingScreens =
            {
                Screen("2026-04-01", "2026-04-30", "ended"),
                Screen("2026-04-01", null, "without end"),
                Screen("2026-04-01", "2026-06-01", null),
                Screen(null, "2026-05-01 12:00:00", "today"),
                Screen("2026-04-01", "2026-06-01", "later in the list"),
            },
        };
        Assert.Equal("today", new LoadingScreenSettingsContentModel(settings, now).Bundle!.DefaultModel.AssetName);
        Assert.False(new LoadingScreenSettingsContentModel(settings, now.AddMonths(2)).IsAvailable);
        Assert.False(new LoadingScreenSettingsContentModel(null).IsAvailable);
    }

    [Fact]
    public void Fonts_are_found_by_language()
    {
        var settings = new PhraselSettingsContentModel(
            new()
            {
                dynamicFonts =
                {
                    new PhraselDynamicFontProto { codes = { "en", "pt" } },
                    new() { codes = { "ja" }, isDefault = true },
                },
            }
        );
        Assert.Same(settings.DynamicFonts[0], settings.GetDynamicFontFor("pt"));
        Assert.Same(settings.DynamicFonts[1], settings.GetDynamicFontFor("PT"));
        Assert.Null(new PhraselSettingsContentModel(null).GetDynamicFontFor("en"));
    }

    [Theory]
    [InlineData(2, 10, true)]
    [InlineData(3, 10, false)]
    [InlineData(0, 11, false)]
    public void The_first_upgrades_are_free(int upgrades, int level, bool free) =>
        Assert.Equal(
            free,
            new LureUpgradeSettingsContentModel(
                new()
                {
                    upgradeForFreeEnabled = true,
                    upgradesForFree = 3,
                    upgradeForFreeTillLevel = 10,
                }
            ).IsAvailable(upgrades, level)
        );

    [Fact]
    public void Levels_gains_and_locks_are_found()
    {
        content.expAnimations.Clear();
        foreach (int exp in (int[])[100, 0, 500])
            content.expAnimations.Add(new() { id = $"{exp}", expNeeded = exp });
        content.lockFeatureTable.Clear();
        content.lockFeatureTable.Add(
            new()
            {
                id = "Village_Lock",
                lockStrategy = new() { unlockValue = 9 },
            }
        );
        LiveContent.Init(content);

        Assert.Equal(100, LiveContent.GetExpAnimationOptions(499).MinExp);
        Assert.Equal(500, LiveContent.GetExpAnimationOptions(500).MinExp);
        Assert.Throws<ContentLookupException>(() => LiveContent.GetExpAnimationOptions(-1));
        Assert.Equal(1, LiveContent.GetLevel(1)!.Index);
        Assert.Null(LiveContent.GetLevel(100_000));
        Assert.Equal(9, LiveContent.GetLockedFeature(LockFeatureType.VILLAGE_LOCK)!.LockStrategy.UnlockValue);
        Assert.Null(LiveContent.GetLockedFeature(LockFeatureType.PVP));
        Assert.Equal("unlock_LVL_25", new LockFeatureContentModel(new(LockTypeEnumProto.LVL, 25), "").Id);
    }
}
