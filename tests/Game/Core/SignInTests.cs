using Tarnhook.Features.Messages;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Core;

public sealed class SignInTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    /// <summary>Elsewhere the question waits for the main screen.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_signs_in_in_the_settings_is_asked_there_with_which_account_he_goes_on(bool isInSettings)
    {
        if (isInSettings)
            played.Game.PlayerManager.OpenPlayerSettingsWindow();
        played.UntilCalm();
        played.Hear(
            new LinkedAccountInfoReply
            {
                socialId = "otter",
                authId = "another player",
                playerName = "Silver Otter",
                playerLevel = 31,
            }
        );
        played.Engine.Run(10);
        played.UntilCalm();
        Assert.Equal(
            (isInSettings, !isInSettings),
            (
                played.Game.GameStateMachine.CurrentState is SimpleCriticalPopupState,
                played.Game.MessagesManager.HasMessage(AsynchronousMessageType.ACCOUNT_LINK)
            )
        );
    }
}
