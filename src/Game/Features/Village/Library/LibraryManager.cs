using Tarnhook.Content;
using Tarnhook.Debug;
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
            var reply = await Game.VillageManager.Ask<ResearchFieldUpgradeReply>(
                new ResearchFieldUpgradeRequest { fieldId = fieldId },
                token: token
            );
            // A page is turned.
            Sound.PlaySmall("booster-card-reveal");
            if (reply.libraryDetails is { } details)
                library.Update(details);
            else
                Refresh();
        }

        public async Task SpeedUpUpgrade(string fieldId, VillageContext context, CancellationToken token = default)
        {
            if (
                Model is not { } library
                || !library.TryGetField(fieldId, out var field)
                || !UserCommandCheckerHelper.GetPriceCommandChecker(field.SpeedUpResearchPrice, context).Check()
            )
                return;
            var reply = await Game.VillageManager.Ask<SpeedUpResearchFieldUpgradeReply>(
                new SpeedUpResearchFieldUpgradeRequest { fieldId = fieldId },
                token: token
            );
            Sound.PlaySmall("threshold");
            if (reply.libraryDetails is { } details)
                library.Update(details);
            Refresh();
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

        static IEnumerable<string> FieldIds => LiveContent.AllResearchFields.Select(each => each.Id);

        [Cheat(CheatTab.FEATURES, 11, "SET_RESEARCH_FIELD_LEVEL")]
        public void DebugSetResearchFieldLevel(
            [From(nameof(FieldIds))] string fieldId,
            int level = 1,
            bool unlockAllParents = true
        ) =>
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
