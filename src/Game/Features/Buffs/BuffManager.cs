using Tarnhook.Features.Buffs;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public BuffManager BuffManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Buffs
{
    /// <summary>Takes helpers along, and leaves them at home. The server tells what came of it.</summary>
    public sealed class BuffManager : AbstractRequestGameManager
    {
        /// <summary>One of the same kind that is taken along already makes room.</summary>
        public void EquipBuff(BuffModel buff, Action? onOk = null, Action? onFail = null) =>
            SendGeneralRequest<EquipBuffRequest, EquipBuffReply>(
                new() { buffId = buff.Id },
                reply => OnGeneralReply<EquipBuffReply>(reply.result),
                onOk,
                onFail
            );

        public void UnequipBuff(BuffModel buff, Action? onOk = null, Action? onFail = null) =>
            SendGeneralRequest<UnequipBuffRequest, UnequipBuffReply>(
                new() { buffId = buff.Id },
                reply => OnGeneralReply<UnequipBuffReply>(reply.result),
                onOk,
                onFail
            );
    }
}
