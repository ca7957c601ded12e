/*
 * Has the KilnReporter pretend that a NewContentNotificationMessage came which need not wait for
 * the main screen, forced or not.
 */
using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

// For makers.
public sealed partial class NewContentManager
{
    [Cheat(CheatTab.FEATURES, 61, "NEW CONTENT")]
    public void GenerateNewContentMessage(bool isRestartForced = false) =>
        Game.KilnReporter.Pretend(
            new NewContentNotificationMessage { isRestartForced = isRestartForced, waitUntilMainscreen = false }
        );
}
