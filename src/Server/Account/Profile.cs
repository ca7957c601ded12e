using Tarnhook.Protocol;
using Tarnhook.Rules.Progress;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Gear;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Account;

/// <summary>Who the player is and how far he has come.</summary>
public sealed class Profile : PlayerPart
{
    const int NumbersBefore = 1000;

    /// <summary>By which others know the player; it opens nothing.</summary>
    public int Number { get; set; }
    public string Name { get; set; } = "";
    public int NameChanges { get; set; }
    public int Level { get; set; } = 1;
    public int CaughtFish { get; set; }
    public int LureUpgrades { get; set; }

    /// <summary>Two letters, as the machine has them on which he plays; "--" for a place that has no flag here.</summary>
    public string Country { get; set; } = "";

    /// <summary>The day on which the player began.</summary>
    public int FirstDay { get; set; } = Unknown;

    /// <summary>Levels of the last two days, and the day of each.</summary>
    public Dictionary<int, int> NewLevels { get; set; } = [];

    const int Unknown = -1;
    const string Nowhere = "--";

    public override void Begin()
    {
        Number = NumbersBefore + World.NextNumber();
        Name = $"Angler {Number}";
        FirstDay = World.Days.Day(World.Now);
        Country = Home();
    }

    public override void Mend()
    {
        // It was not always known on each system.
        if (Country is "" or Nowhere)
            Country = Home();
        // Those who are older than this are counted from now on.
        if (FirstDay == Unknown)
            FirstDay = World.Days.Day(World.Now);
    }

    string Home() =>
        World.Content.Root.botVisualsTable.Exists(people => people.possibleNationalities.Contains(World.Country))
            ? World.Country
            : Nowhere;

    /// <summary>The day on which the player has reached this level, or a negative number when that is long ago.</summary>
    internal int DayOf(int level) => NewLevels.GetValueOrDefault(level, Unknown);

    [Command("Raises the player by so many levels")]
    public void Rise(int levels = 1)
    {
        for (int i = 0; i < levels && World.Content.ExperienceFor(Level + 1) is { } needed; i++)
            Gain(needed);
    }

    /// <summary>Adds experience; each level that it reaches brings its reward, and perhaps a new fishery.</summary>
    public void Gain(int experience)
    {
        int before = Level;
        var now = new Experience(Level, (int)Player.Wallet[Wallet.Experience]).Gain(
            experience,
            World.Content.ExperienceFor
        );
        Level = now.Level;
        Player.Wallet[Wallet.Experience] = now.Amount;
        for (int level = before + 1; level <= Level; level++)
            AnnounceLevel(level);
        if (Level == before)
            return;
        int today = World.Days.Day(World.Now);
        foreach (var (level, day) in NewLevels)
            if (Math.Abs(today - day) > 1)
                NewLevels.Remove(level);
        for (int level = before + 1; level <= Level; level++)
            NewLevels[level] = today;
        FeatureLocks.Announce(Player, before);
        Player.Did(new(DeedKind.LevelReached) { Level = Level });
        Player.Travels.OpenWhatIsDue();
    }

    void AnnounceLevel(int level)
    {
        int last = World.Content.Fisheries.Max(f => f.minimalLevel!.level <= level ? f.minimalLevel.level : 1);
        int next = World
            .Content.Fisheries.Select(f => f.minimalLevel!.level)
            .Where(l => l > level)
            .Order()
            .FirstOrDefault(level);
        var message = new LevelUpMessage
        {
            currentLevel = level,
            requiredLevelsToNextFishery = next - last,
            gainedLevelsToNextFishery = level - last,
        };
        if (World.Content.Packs.Find(World.Content.Level(level)?.rewardId) is { } pack)
            message.reward = Player.RewardBook.Make(pack.packElements, "LevelUp");
        Player.Send(message);
    }

    /// <summary>As everybody sees him.</summary>
    public PlayerGeneralInfo Describe()
    {
        var info = new PlayerGeneralInfo
        {
            id = Number.ToString(),
            playerId = Number,
            name = Name,
            country = Country,
            leagueId = "",
            level = Level,
        };
        Player.Describe(info);
        return info;
    }

    public override void Tell(PlayerInfo info)
    {
        info.generalInfo = Describe();
        // Most wait for his level.
        LureLocks.Tell(Player, info);
        info.caughtFishAmount = CaughtFish;
        info.lureUpgradesAmount = LureUpgrades;
        // There is nobody here who could write to him.
        info.emailVerified = true;
        info.nameChangeAvailability = new() { nameChangeAvailable = CanChangeName, showPopup = IsNameWanted };
    }

    /// <summary>Who still has none after the first steps is asked again, until he has chosen one.</summary>
    bool IsNameWanted =>
        NameChanges == 0
        && World.Content.Root.playerNameChangeSettings is { popupEnabled: true }
        && Level > (World.Content.Root.ftueSettings?.ftueMaxLevelThreshold ?? 0);

    public bool CanChangeName => NameChanges < (World.Content.Root.playerNameChangeSettings?.maxAllowedChanges ?? 0);
}
