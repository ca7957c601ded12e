using Tarnhook.Design.Content;
using Tarnhook.Design.Fisheries;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Fight;

/// <summary>Writes how a fight feels: the waits, the line, the combo, and how each rarity pulls.</summary>
sealed class FightTables : IContentPart
{
    static readonly (int Multiplier, string Praise)[] praise =
    [
        (1, "Nice!"),
        (2, "Great!"),
        (3, "Superb!"),
        (4, "Masterly!"),
    ];

    /// <summary>True of every fish and every fight: any of them may come. What was done well is praised while it is done.</summary>
    static readonly string[] congratulations =
    [
        "You've got it!",
        "It's yours!",
        "There it is!",
        "Into the boat with you!",
    ];

    public void Write(ContentDraft draft)
    {
        // The ids are those that the player's choice of control is stored under.
        draft.Root.minigameTable.Add(Minigame("orginal.button", ReelTypeEnumProto.BUTTON));
        draft.Root.minigameTable.Add(Minigame("orginal.linear", ReelTypeEnumProto.LINEAR));
        foreach (var (index, text) in congratulations.Index())
            draft.Text(Congratulation(index), text);
        foreach (var (multiplier, text) in praise)
            draft.Text(Praise(multiplier), text);
        draft.Text("tap.hook", "Strike!");
        draft.Text("tap.reelin", "Reel in");

        foreach (var species in World.All.SelectMany(f => f.WithMystery))
        {
            var chart = new FishAggressionProto { id = Pulls.Id(species) };
            foreach (var (time, force) in Pulls.Chart(species))
                chart.aggression.Add(new() { time = (float)time, force = (float)force });
            draft.Root.fishAggressionTable.Add(chart);
        }

        draft.Root.sonarSettings = Sonar();
        draft.Root.autoSonarSettings = new()
        {
            enabled = true,
            autosonarFrequency = 40,
            minSonarCount = 1,
            enabledInNonCompetitiveFishing = true,
        };
        draft.Root.multiFishingSettings = new()
        {
            multiFishingEnabled = new()
            {
                duel = false,
                skirmish = false,
                battleRoyal = false,
                freeFishing = true,
            },
            disabledFeatureButton = MultiFishingSettingsProto.DisabledFeatureButton.HIDDEN,
        };
    }

    static string Congratulation(int index) => $"congratulation.{index + 1}";

    static string Praise(int multiplier) => $"combo.praise.{multiplier}";

    /// <summary>
    /// Tried with simple players on 300 random fights: who steers with human reactions lands every fish that pulls like
    /// these and earns a third to a half of the combo; who only holds the button loses five of six. How much wilder the
    /// heavy and the rare ones are, the server decides.
    /// </summary>
    static MinigameProto Minigame(string id, ReelTypeEnumProto reel)
    {
        var combo = new MinigameComboProto
        {
            id = id,
            maxAccumulation = 10,
            multiplierCenter = 0.5f,
            multiplierGain = 0.06f,
            multiplierDecreseRate = 0.05,
            multiplierAnimGain = 0.5f,
            instantFishingComboFraction = 0.3f,
        };
        foreach (var (multiplier, _) in praise)
            combo.gratificationMessages.Add(
                new()
                {
                    multiplier = multiplier,
                    message = Praise(multiplier),
                    color = Gold,
                }
            );
        var minigame = new MinigameProto
        {
            id = id,
            reelType = reel,
            timeToCatch = Range(1.6, 3.4),
            waitMaxTime = 3,
            fishBiteLineTension = 0.6f,
            fishBiteLineTensionChange = 2,
            minigameDifficulty = 60,
            inertia = 3,
            minigameLineMax = 75,
            reelTensionImpact = 0.5f,
            minigameWarningWidth = 0.25f,
            minigameMinTimeToTakeDamage = 0.5f,
            minigameMaxTimeToTakeDamage = 1.1f,
            rodInertia = 1.6f,
            maxFightingSpeed = 0.5f,
            maxPullInSpeed = 2.6f,
            pullInLineTension = 0.5f,
            pullInLineChange = 3,
            pullInReelTension = 0.6f,
            pullInReelChange = 3,
            idleDpsFactor = Range(1, 1),
            fishingButtonHookText = "tap.hook",
            fishingButtonReelText = "tap.reelin",
            minigameCombo = combo,
        };
        for (var i = 0; i < congratulations.Length; i++)
            minigame.minigameCongratulationTexts.Add(Congratulation(i));
        return minigame;
    }

    static ColorProto Gold =>
        new()
        {
            r = 1,
            g = 0.76f,
            b = 0.24f,
        };

    static SonarSettingsProto Sonar()
    {
        var sonar = new SonarSettingsProto
        {
            cancelDelay = 1,
            showNextButton = true,
            nextButtonDelayDuration = 0.5f,
            newSonarDelayDuration = 0.9f,
            newSonarEnabled = true,
            backtrackEnabled = true,
        };
        foreach (var mode in Enum.GetValues<SonarColorSettingsProto.MinigameModeProto>())
            sonar.colorSettingsList.Add(
                new()
                {
                    minigameMode = mode,
                    betterResultColor = "#C0E66C",
                    betterFishBackgroundColor = "#2A6014",
                    worseResultColor = "#FF9A68",
                    wrongFishResultColor = "#A9CBD0",
                }
            );
        return sonar;
    }
}
