using Tarnhook.Features.Village;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public LibraryManager LibraryManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Village
{
    /// <summary>Has things looked into.</summary>
    public sealed class LibraryManager : AbstractRequestGameManager
    {
        /// <summary>None where the design has no library.</summary>
        public LibraryModel? Model { get; private set; }

        public void Setup(LibraryModel model)
        {
            Model = model;
            model.RefreshResearchField.Add(Refresh);
        }

        public void Refresh() => MainThread.Forget(Game.VillageManager.RefreshOverview());

        public async Task UpgradeField(string fieldId, VillageContext context, CancellationToken token = default)
        {
            if (
                Model is not { } library
                || !library.TryGetField(fieldId, out var field)
                || !GetUpgradeResearchFieldCommandChecker(field, context).Check()
            )
                return;
            var reply = await SendRequest<ResearchFieldUpgradeReply>(
                new ResearchFieldUpgradeRequest { fieldId = fieldId },
                token
            );
            if (reply.libraryDetails is not null)
                // A page is turned.
                Sound.PlaySmall("booster-card-reveal");
            Apply(reply.libraryDetails);
        }

        public async Task SpeedUpUpgrade(string fieldId, VillageContext context, CancellationToken token = default)
        {
            if (
                Model is not { } library
                || !library.TryGetField(fieldId, out var field)
                || !UserCommandCheckerHelper.GetPriceCommandChecker(field.SpeedUpResearchPrice, context).Check()
            )
                return;
            var reply = await SendRequest<SpeedUpResearchFieldUpgradeReply>(
                new SpeedUpResearchFieldUpgradeRequest { fieldId = fieldId },
                token
            );
            if (reply.libraryDetails is not null)
                Sound.PlaySmall("threshold");
            Apply(reply.libraryDetails);
            Refresh();
        }

        /// <summary>The server has said no when it tells nothing: then what is shown may be old.</summary>
        void Apply(LibraryDetails? details)
        {
            if (details is null)
                Game.VillageManager.OnRefused();
            else
                Model!.Update(details);
        }

        public UserCommandChecker GetUpgradeResearchFieldCommandChecker(
            ResearchFieldModel field,
            VillageContext context
        )
        {
            var checks = new UserCommandChecker.Builder();
            foreach (var requirement in field.CurrentRequirements)
                UserCommandCheckerHelper.AddCheckerForRequirement(checks, requirement, context);
            return checks.Add(new ParallelResearchFieldUpgradesChecker(Model!, context)).Build();
        }

        public void DebugSetResearchFieldLevel(string fieldId, int level, bool unlockAllParents) =>
            SendNotification(
                new DebugSetResearchFieldLevel
                {
                    researchFieldId = fieldId,
                    level = (uint)level,
                    unlockAllParents = unlockAllParents,
                }
            );
    }
}
