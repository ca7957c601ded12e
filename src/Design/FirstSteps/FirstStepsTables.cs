using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Protocol.FtueTriggerOperationProto;
using static Tarnhook.Protocol.FtueTriggerTypeProto;

namespace Tarnhook.Design.FirstSteps;

/// <summary>
/// Writes what a new player is led through: the first fish, the first upgrade, a name. Each block ends by itself for
/// who has done it already, so nobody is taught twice, and begins again when its end was missed.
/// </summary>
sealed class FirstStepsTables : IContentPart
{
    // Screens go by the names of their window states.
    const string MainScreen = "MainScreenWindowState";
    const string Waiting = "DefaultMinigameWaitForCatchState";
    const string Fighting = "DefaultMinigameWindowState";
    const string Catch = "MinigameOutcomeState";
    const string Album = "LuresAlbumWindowState";

    public void Write(ContentDraft draft)
    {
        draft.Root.ftueSettings = new()
        {
            id = "first",
            enabled = true,
            ftueEnabled = true,
            ftueMaxLevelThreshold = 5,
        };
        draft.Root.ftueBlocksTable.Add(
            new()
            {
                id = "first_fish",
                enabled = true,
                startTriggers = { When(SCREEN_ENTERED, EQUAL, MainScreen) },
                resetTriggers = { When(SCREEN_ENTERED, EQUAL, MainScreen) },
                endTriggers = { When(FISH_CAUGHT_AMOUNT, GREATER, "0") },
                steps =
                {
                    Step("cast", When(SCREEN_ENTERED, EQUAL, Waiting)),
                    Step("wait", When(SCREEN_ENTERED, EQUAL, Fighting)),
                    Step("strike", When(BUTTON_PRESSED, EQUAL, "reel")),
                    Step("fight", When(FISH_CAUGHT_AMOUNT, GREATER, "0")),
                },
            }
        );
        draft.Root.ftueBlocksTable.Add(
            new()
            {
                id = "first_upgrade",
                enabled = true,
                startTriggers =
                {
                    After("first_fish"),
                    Once(FISH_CAUGHT_AMOUNT),
                    When(SCREEN_ENTERED, EQUAL, MainScreen),
                },
                resetTriggers = { When(SCREEN_ENTERED, EQUAL, MainScreen) },
                endTriggers = { When(LURE_UPGRADED, GREATER, "0") },
                steps =
                {
                    Step("album", When(SCREEN_ENTERED, EQUAL, Album)),
                    // In the album and behind its button: who turns back there is still led.
                    Step("card", When(LURE_UPGRADED, GREATER, "0")),
                },
            }
        );
        // Who casts again and again never comes to the main screen. The catch has the card, too.
        draft.Root.ftueBlocksTable.Add(
            new()
            {
                id = "upgrade_at_catch",
                enabled = true,
                startTriggers =
                {
                    After("first_fish"),
                    Times(FISH_CAUGHT_AMOUNT, 2),
                    When(SCREEN_ENTERED, EQUAL, Catch),
                },
                resetTriggers = { When(SCREEN_ENTERED, EQUAL, Waiting) },
                endTriggers = { After("first_upgrade") },
                steps = { Step("card", When(LURE_UPGRADED, GREATER, "0")) },
            }
        );
        // What it was for: the better lure goes on the line. Whoever has made it better elsewhere, and is back on the water,
        // is not told so later on, when it is another lure that he should try.
        draft.Root.ftueBlocksTable.Add(
            new()
            {
                id = "first_use",
                enabled = true,
                startTriggers = { After("first_upgrade"), Once(LURE_UPGRADED), When(SCREEN_ENTERED, EQUAL, Album) },
                endTriggers = { Once(LURE_UPGRADED), When(SCREEN_ENTERED, EQUAL, MainScreen) },
                steps = { Step("fish", When(SCREEN_ENTERED, EQUAL, MainScreen)) },
            }
        );
        // It calls only the first fish, and a new species brings most: nobody is to catch perch for an hour. But what he
        // has just been told to put on the line he tries first.
        draft.Root.ftueBlocksTable.Add(
            new()
            {
                id = "other_lures",
                enabled = true,
                startTriggers =
                {
                    After("first_upgrade"),
                    Once(FISH_CAUGHT_AMOUNT),
                    When(SCREEN_ENTERED, EQUAL, MainScreen),
                },
                // One that came by chance has taught nobody, and in a hurry many do before he is ashore.
                endTriggers = { Ever(FISH_CAUGHT, NOT, "perch"), Times(FISH_CAUGHT_AMOUNT, 20) },
                steps =
                {
                    Step("try", When(FISH_CAUGHT_AMOUNT, GREATER, "0")),
                    Step("lures", When(SCREEN_ENTERED, EQUAL, Album)),
                    Step("new_fish", When(SCREEN_ENTERED, EQUAL, MainScreen)),
                },
            }
        );
        draft.Root.ftueBlocksTable.Add(
            new()
            {
                id = "name",
                enabled = true,
                startTriggers =
                {
                    After("first_upgrade"),
                    Once(LURE_UPGRADED),
                    When(SCREEN_ENTERED, EQUAL, MainScreen),
                },
                steps = { Step("type", When(SCREEN_ENTERED, EQUAL, MainScreen)) },
            }
        );
    }

    static FtueStepProto Step(string id, FtueTriggerProto end) =>
        new()
        {
            id = id,
            enabled = true,
            endTriggers = { end },
        };

    static FtueTriggerProto When(FtueTriggerTypeProto type, FtueTriggerOperationProto operation, string value) =>
        new()
        {
            type = type,
            @operator = operation,
            value = value,
        };

    /// <summary>Who skips a lesson is not met by the next one until he has got that far himself.</summary>
    static FtueTriggerProto Once(FtueTriggerTypeProto type) => Times(type, 1);

    /// <summary>So often at least.</summary>
    static FtueTriggerProto Times(FtueTriggerTypeProto type, int count) => Ever(type, GREATER, $"{count - 1}");

    static FtueTriggerProto After(string block) => Ever(BLOCK_COMPLETED, EQUAL, block);

    /// <summary>Remembered once it has happened.</summary>
    static FtueTriggerProto Ever(FtueTriggerTypeProto type, FtueTriggerOperationProto operation, string value)
    {
        var trigger = When(type, operation, value);
        trigger.isPersistent = true;
        return trigger;
    }
}
