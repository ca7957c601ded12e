using Tarnhook.Features.Messages;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public CensorshipManager CensorshipManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Messages
{
    /// <summary>For texts that other players will read: the server says whether they may.</summary>
    public sealed class CensorshipManager : AbstractRequestGameManager
    {
        public async Task<bool> Accept(string text) =>
            (
                await SendRequest<CheckProfanityWordsReply>(new CheckProfanityWordsRequest { message = text })
            ).isAcceptable;

        /// <summary>Without an answer nobody is called, and nothing is sent.</summary>
        public void Accept(string text, Action<bool> onAnswer) => MainThread.Forget(Ask(text, onAnswer));

        async Task Ask(string text, Action<bool> onAnswer) => onAnswer(await Accept(text));
    }
}
