using Tarnhook.Features.Consent;
using Tarnhook.Features.Messages;
using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public RodoManager RodoManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Consent
{
    /// <summary>Knows whether the server still wants the player's consent to its terms.</summary>
    public sealed class RodoManager : AbstractRequestGameManager
    {
        readonly NeedRodoClaimMessage message = new();

        public bool NeedRodoClaim { get; private set; }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.PlayerManager.login += (_, reply) => NeedRodoClaim = reply.rodo is not null;
            Game.ConnectionManager.Register<Protocol.NeedRodoClaimMessage>(_ => OnNeedRodoMessage(), false);
            Game.ConnectionManager.Register<ClaimRodoReply>(_ => NeedRodoClaim = false, false);
            Game.MessagesManager.FirstOfAll = () => NeedRodoClaim ? message : null;
        }

        /// <summary>The player agrees. Ends when the server knows.</summary>
        public async Task ClaimRodo()
        {
            const float Patience = 3;
            if (!NeedRodoClaim)
                return;
            try
            {
                await SendRequest<ClaimRodoReply>(new ClaimRodoRequest());
            }
            catch (UnansweredException)
            {
                // Some servers say so a little later.
                if (!await Happens(() => !NeedRodoClaim, Patience))
                    throw;
            }
        }

        void OnNeedRodoMessage()
        {
            NeedRodoClaim = true;
            Game.MessagesManager.NewMessage.Invoke();
        }
    }

    /// <summary>Consent is asked for in the midst of the game: before anything else.</summary>
    sealed class NeedRodoClaimMessage() : AsynchronousPopupMessage<GDPRState, GDPRModel>(new())
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.RODO;
    }
}
