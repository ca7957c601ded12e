using Tarnhook.Protocol;
using Tarnhook.Rules.Progress;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Account;

/// <summary>Who the player is and how far he has come.</summary>
public sealed class Profile : PlayerPart
{
    const int FirstNumber = 1001;

    /// <summary>By which others know the player; it opens nothing.</summary>
    public int Number { get; set; }
    public string Name { get; set; } = "";
    public int NameChanges { get; set; }
    public int Level { get; set; } = 1;
    public int CaughtFish { get; set; }
    public int LureUpgrades { get; set; }

    public override void Begin()
    {
        Number = FirstNumber + (int)World.CountPlayers();
        Name = $"Angler {Number}";
    }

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

    public PlayerGeneralInfo Describe() =>
        new()
        {
            id = Number.ToString(),
            playerId = Number,
            name = Name,
            country = "",
            leagueId = "",
            level = Level,
        };

    public override void Tell(PlayerInfo info)
    {
        info.generalInfo = Describe();
        info.caughtFishAmount = CaughtFish;
        info.lureUpgradesAmount = LureUpgrades;
        info.nameChangeAvailability = new() { nameChangeAvailable = CanChangeName, showPopup = IsNameWanted };
    }

    /// <summary>Who still has none after the first steps is asked again, until he has chosen one.</summary>
    bool IsNameWanted =>
        NameChanges == 0
        && World.Content.Root.playerNameChangeSettings!.popupEnabled
        && Level > World.Content.Root.ftueSettings!.ftueMaxLevelThreshold;

    public bool CanChangeName => NameChanges < World.Content.Root.playerNameChangeSettings!.maxAllowedChanges;
}
