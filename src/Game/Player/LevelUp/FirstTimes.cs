using Tarnhook.Content;
using Tarnhook.Features.Achievements;
using Tarnhook.Features.Arena;
using Tarnhook.Features.BattlePass;
using Tarnhook.Features.Boats;
using Tarnhook.Features.BossHunt;
using Tarnhook.Features.Buffs;
using Tarnhook.Features.Contests;
using Tarnhook.Features.Cups;
using Tarnhook.Features.Events;
using Tarnhook.Features.FishingTrips;
using Tarnhook.Features.Guests;
using Tarnhook.Features.HappyHours;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Monsters;
using Tarnhook.Features.PowerScore;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Ranks;
using Tarnhook.Features.Shop;
using Tarnhook.Features.Vip;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>Something that a level opens, and who tells of it.</summary>
/// <param name="Usual">The level, where nothing else says it.</param>
/// <param name="Name">The key of its name.</param>
/// <param name="Word">The key of what he says: one short sentence that makes one want to go there.</param>
/// <param name="From">A portrait.</param>
/// <param name="Way">Leads there; none while there is nothing to see.</param>
public sealed record FirstTime(int Usual, string Name, string Word, string From, string Icon, Func<Game, Action?> Way)
{
    /// <summary>A feature with a lock opens where the design says. Nobody comes to level 1: there he begins.</summary>
    public int Level =>
        Enum.TryParse<LockFeatureType>(Name.Replace("unlocked.", ""), ignoreCase: true, out var feature)
        && LiveContent.GetLockedFeature(feature)?.LockStrategy is { Type: LockTypeEnumProto.LVL } strategy
            ? Math.Max(2, strategy.UnlockValue)
            : Usual;

    /// <summary>The feature itself asks him in, for as long as he has not come.</summary>
    public bool HasOwnTip { get; init; }

    /// <summary>
    /// Only clans have it, not each week does, or there is nothing to choose yet: the window of the level offers it if it is
    /// there already.
    /// </summary>
    public bool MayBeAway { get; init; }

    /// <summary>Who lacks that for it hears of it on the main screen, as soon as he has it.</summary>
    public bool TakesSomething { get; init; }

    /// <summary>None where it isn't one.</summary>
    public BuffType? Helper { get; }

    public FirstTime(int usual, string name, string word, string from, string icon, BuffType helper)
        : this(usual, name, word, from, icon, game => () => FirstTimes.Take(game, helper)) => Helper = helper;

    public LoadEntry Picture => LoadEntry.CreateFromResource($"icons/{Icon}");
    public LoadEntry Portrait => LoadEntry.CreateFromResource($"players/{From}");
}

/// <summary>
/// One new thing for each level. The first one of a level stands in its window, the others wait until the player has
/// fished a little, and the main screen tells of them one by one.
/// </summary>
public sealed class FirstTimes(Game game)
{
    [OfPlayer]
    const string Tried = "levels.tried";

    static readonly IReadOnlyList<FirstTime> all =
    [
        new(2, "unlocked.gear", "first.rods", "bruno", "rod", Rods) { MayBeAway = true },
        new(2, "unlocked.achievements", "first.achievements", "emil", "medal", Plank("achievements.title")),
        new(3, "unlocked.pvp", "first.duel", "bruno", "duel", Plank("duel.button")) { HasOwnTip = true },
        new(5, "unlocked.shop", "first.shop", "greta", "shop", Plank("shop.title")),
        new(5, "unlocked.buff_sonar", "first.sonar", "otter", "sonar", BuffType.SONAR),
        new(5, "unlocked.buff_weight", "first.scent", "cat", "helper-scent", BuffType.LURE_LEVEL),
        new(6, "unlocked.short_events", "first.derby", "lena", "trophy", Event<ShortEventModel>()),
        new(8, "unlocked.fishing_pass", "first.pass", "emil", "ticket", Plank("pass.title")),
        new(8, "unlocked.buff_speed", "first.arm", "bear", "helper-arm", BuffType.DAMAGE),
        new(
            9,
            "targetGroup_wof",
            "first.wheel",
            "octopus",
            "wheel",
            game => Go(game, game.WheelOfFortuneManager.Visit)
        ),
        new(10, "unlocked.clan", "first.clan", "ada", "clan", Plank("clan.find")) { HasOwnTip = true },
        new(12, "unlocked.championship", "first.championship", "mira", "trophy", Event<ChampionshipModel>()),
        new(12, "unlocked.buff_fishing_line", "first.line", "heron", "helper-line", BuffType.FISHING_LINE),
        new(12, "unlocked.challenge", "first.challenge", "finn", "timer", Event<ChallengeModel>()),
        new(12, "unlocked.ranking", "first.ranking", "mira", "trophy", Plank("ranks.title")),
        new(13, "unlocked.village_lock", "first.village", "karl", "home", Plank("village.title")) { HasOwnTip = true },
        new(14, "first.hunt.name", "first.hunt", "old-tom", "fish", Event<BossHuntEventModel>()),
        new(15, "unlocked.licence_lock", "first.perks", "ines", "medal", Gear(GearPanelType.PERKS)),
        new(15, "unlocked.buff_probability", "first.bait", "duck", "helper-bait", BuffType.FISH_PROBABILITY),
        new(15, "unlocked.vip_points", "first.vip", "greta", "crown", VipPage),
        new(16, "boats.title", "first.boat", "piet", "boat", Plank("boats.title")),
        new(18, "monsters.title", "first.monsters", "old-tom", "monster", Plank("monsters.title")),
        new(19, "unlocked.skill_tree_lock", "first.skills", "yuki", "like", Gear(GearPanelType.SKILL_TREE)),
        new(19, "unlocked.buff_luck", "first.coin", "frog", "helper-coin", BuffType.GOOD_LUCK),
        new(19, "unlocked.buff_multi_hook", "first.hook", "octopus", "helper-hook", BuffType.MULTI_HOOK),
        new(19, "unlocked.power_score", "first.power", "bruno", "energy", Power),
        new(20, "first.trip.name", "first.trip", "noor", "map", Event<FishingTripEventModel>()),
        new(21, "first.baits.name", "first.baits", "karl", "bait", Plank("village.title")),
        new(22, "arena.title", "first.arena", "ada", "trophy", Plank("arena.title")) { MayBeAway = true },
        new(23, "happyHours.title", "first.hour", "jonas", "timer", Plank("happyHours.title")),
        new(23, "unlocked.multifishing", "first.hooks", "octopus", "hook", Hooks),
        new(26, "supercharge.title", "first.charge", "bruno", "energy", Charge) { TakesSomething = true },
        new(27, "first.cup.name", "first.cup", "ada", "trophy", Event<CupModel>()) { MayBeAway = true },
    ];

    /// <summary>Where he finds some of them by himself: the state of a window, a page in it, or what it shows.</summary>
    static readonly Dictionary<string, string> places = new()
    {
        [nameof(GearPanelType.RODS)] = "first.rods",
        [nameof(ShopWindowState)] = "first.shop",
        [nameof(EventsWindowState)] = "first.derby",
        [nameof(BattlePassWindowState)] = "first.pass",
        [nameof(WheelOfFortuneWindowState)] = "first.wheel",
        [nameof(AchievementsWindowState)] = "first.achievements",
        [nameof(ChampionshipModel)] = "first.championship",
        [nameof(ChallengeModel)] = "first.challenge",
        [nameof(RankWindowState)] = "first.ranking",
        [nameof(BossHuntWindowState)] = "first.hunt",
        [nameof(GearPanelType.PERKS)] = "first.perks",
        [nameof(ProfileTabs.VipTiers)] = "first.vip",
        [nameof(BoatHubState)] = "first.boat",
        [nameof(MonstersHubState)] = "first.monsters",
        [nameof(GearPanelType.SKILL_TREE)] = "first.skills",
        [nameof(PowerScoreWindowState)] = "first.power",
        [nameof(FishingTripWindowState)] = "first.trip",
        [nameof(ArenaDashboardState)] = "first.arena",
        [nameof(HappyHoursHubState)] = "first.hour",
        [nameof(MultiFishingModel)] = "first.hooks",
        [nameof(RodSuperchargeState)] = "first.charge",
        [nameof(CupWindowState)] = "first.cup",
    };

    /// <summary>What a design can do without, by its names there.</summary>
    static readonly Dictionary<string, string> features = new()
    {
        ["first.achievements"] = "achievements",
        ["first.shop"] = "shop",
        ["first.derby"] = "derby",
        ["first.pass"] = "pass",
        ["first.wheel"] = "wheel",
        ["first.championship"] = "championship",
        ["first.challenge"] = "challenge",
        ["first.village"] = "village",
        ["first.hunt"] = "hunt",
        ["first.vip"] = "vip",
        ["first.boat"] = "boats",
        ["first.monsters"] = "monsters",
        ["first.skills"] = "skills",
        ["first.power"] = "power",
        ["first.trip"] = "trip",
        ["first.baits"] = "village",
        ["first.arena"] = "arena",
        ["first.hour"] = "golden-hours",
        ["first.hooks"] = "vip",
        ["first.cup"] = "cup",
    };

    static bool IsThere(FirstTime first) =>
        first.Helper is { } helper
            ? LiveContent.AllBuffs.Any(buff => buff.Type == helper)
            : !features.TryGetValue(first.Word, out var feature) || LiveContent.Has(feature);

    readonly HashSet<string> tried = [.. Prefs.Text(Tried).Split(',', StringSplitOptions.RemoveEmptyEntries)];

    int Level => game.PlayerManager.Player.Profile.Level;

    /// <summary>For the window of this level. An event may begin only a moment later.</summary>
    public static FirstTime? Of(int level) => all.FirstOrDefault(each => each.Level == level && IsThere(each));

    public bool IsOpen(FirstTime first) => first.Way(game) is not null;

    /// <summary>From now on nobody tells him of it.</summary>
    public void Try(FirstTime first)
    {
        tried.Add(first.Word);
        Keep();
        first.Way(game)?.Invoke();
    }

    /// <summary>Whoever has taken a helper along by himself has found it.</summary>
    public void Find(BuffType helper)
    {
        if (all.FirstOrDefault(each => each.Helper == helper) is { } first && tried.Add(first.Word))
            Keep();
    }

    /// <summary>Whoever has gone there by himself has found it, too.</summary>
    public void Find(string place)
    {
        if (!places.TryGetValue(place, out var word) || !all.Any(each => each.Word == word && each.Level <= Level))
            return;
        BeginOnce();
        if (tried.Add(word))
            Keep();
    }

    void BeginOnce()
    {
        if (!Prefs.Has(Tried))
            Begin();
    }

    /// <summary>Whoever has come far without this list knows his way.</summary>
    void Begin()
    {
        if (Level > 2)
            tried.UnionWith(all.Where(each => each.Level <= Level).Select(each => each.Word));
        Keep();
    }

    void Keep() => Prefs.Set(Tried, string.Join(',', tried));

    /// <summary>What has been open for longest without being tried.</summary>
    public Tip? GetTip()
    {
        BeginOnce();
        return
            all.Where(each => !each.HasOwnTip && each.Level <= Level && !tried.Contains(each.Word))
                .OrderBy(each => each.Level)
                .FirstOrDefault(each => each.Way(game) is not null)
                is { } first
            ? new(
                Pull.New,
                first.Icon,
                Phrasel.GetPhrasel("first.new", Phrasel.GetPhrasel(first.Name)),
                Phrasel.GetPhrasel(first.Word),
                () => Try(first)
            )
            : null;
    }

    static Func<Game, Action?> Plank(string key) =>
        game =>
            game.MainScreenWindowManager.GetPlanks().FirstOrDefault(each => each.Key == key && !each.IsLocked)?.Open;

    static Func<Game, Action?> Event<T>()
        where T : EventModel => game => Go(game, game.EventManager.AllEvents.OfType<T>().FirstOrDefault());

    static Action? Go(Game game, EventModel? model) =>
        model is { Status.State: EventState.Active } && !LockFeature.GetLockModel(model.LockedBy).Locked
            ? () => game.EventManager.OpenEventWindow(model)
            : null;

    static Func<Game, Action?> Gear(GearPanelType page) =>
        game =>
            () =>
                game.GameStateMachine.ChangeState<GearWindowState, GearStateModel>(
                    new(page)
                    {
                        InitialFishery = game.FisheryManager.CurrentFisheryModel,
                        InitialRod = game.PlayerManager.Player.Equipment.EquippedRod,
                    }
                );

    /// <summary>Whoever has a single one for his water would find it on the line already.</summary>
    static Action? Rods(Game game) =>
        game.FisheryManager.CurrentFisheryModel?.ExtendedGearModel is { } here
        && game.PlayerManager.Player.Backpack.GetRodsForExtendedGearId(here.Id).Skip(1).Any()
            ? Gear(GearPanelType.RODS)(game)
            : null;

    /// <summary>Not every water has a rod that can be charged.</summary>
    static Action? Charge(Game game) =>
        game.GearManager.FindRodToCharge() is { } rod ? () => game.GearManager.OpenCharge(rod) : null;

    static Action? VipPage(Game game) =>
        VipTiersManager.EnabledAndUnlocked && game.VipTiersManager.ExistingModels.Any()
            ? () => game.PlayerManager.OpenMyProfile(ProfileTabs.VipTiers)
            : null;

    static Action? Power(Game game) =>
        game.PlayerManager.IsPowerScoreEnabled ? game.PowerScoreManager.ShowPowerScoreWindow : null;

    static Action? Hooks(Game game) =>
        game.MultiFishingManager.Model.MultiplierStatus != MultiFishingMultiplierStatus.LockedFeature
            ? () => OpenBucket(game)
            : null;

    /// <summary>It lies in the bucket already: the next cast shows what it does.</summary>
    public static void Take(Game game, BuffType type)
    {
        if (
            game.PlayerManager.Player.Backpack.Buffs.Find(buff => buff.Type == type) is
            { Amount: > 0, CanBeEquipped: true, IsEquipped.Value: false } helper
        )
            game.BuffManager.EquipBuff(helper);
        OpenBucket(game);
    }

    static void OpenBucket(Game game) => (game.GameStateMachine.CurrentState as MainScreenWindowState)?.OpenBaitPanel();
}
