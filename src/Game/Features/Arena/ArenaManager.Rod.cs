using Tarnhook.Protocol;

namespace Tarnhook.Features.Arena;

// The rod.
public sealed partial class ArenaManager
{
    public async Task UpgradeRod() =>
        await Take(
            (await SendRequest<ArenaGearUpgradeReply>(new ArenaGearUpgradeRequest { arenaId = InfoModel.Id })).gear
        );

    public async Task ResetRod() =>
        await Take((await SendRequest<ArenaGearResetReply>(new ArenaGearResetRequest { arenaId = InfoModel.Id })).gear);

    /// <summary>A server may only say that it is done: then it is asked what the rod is now.</summary>
    async Task Take(ArenaGear? gear)
    {
        if (gear is null)
            await GetArenaDashboard(InfoModel.Id);
        else
            RodModel.Update(gear);
    }

    /// <summary>The same ones lie there until one is chosen.</summary>
    public async Task DrawRodBonuses() =>
        RodModel.UpdateDrawBonuses(
            await SendRequest<ArenaDrawBonusReply>(new ArenaDrawBonusRequest { arenaId = InfoModel.Id })
        );

    /// <param name="isMultispin">Many at once, for a higher price.</param>
    public async Task RedrawRodBonuses(bool isMultispin) =>
        RodModel.UpdateDrawBonuses(
            await SendRequest<ArenaRedrawBonusReply>(
                new ArenaRedrawBonusRequest { arenaId = InfoModel.Id, multiRedraw = isMultispin }
            )
        );

    public async Task SelectRodBonus(string bonusId) =>
        RodModel.Update(
            await SendRequest<ArenaGearPickBonusReply>(
                new ArenaGearPickBonusRequest { arenaId = InfoModel.Id, bonusId = bonusId }
            )
        );
}
