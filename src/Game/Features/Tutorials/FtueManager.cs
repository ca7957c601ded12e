using Tarnhook.Analytics;
using Tarnhook.Content;
using Tarnhook.Features.Tutorials;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public FtueManager FtueManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Tutorials
{
    /// <summary>Leads new players: hands every event to the tutorials and tells the server how far they are.</summary>
    public sealed class FtueManager : AbstractRequestGameManager, IFtueControl
    {
        const string Tag = "FTUE";

        readonly OrderedDictionary<string, FtueBlock> blocks = [];
        bool joined;

        public OrderedDelegate<string> OnBlockStart { get; } = new();
        public OrderedDelegate<string> OnBlockReset { get; } = new();
        public OrderedDelegate<string> OnBlockFinish { get; } = new();
        public OrderedDelegate<string, string> OnStepStart { get; } = new();
        public OrderedDelegate<string, string> OnStepReset { get; } = new();
        public OrderedDelegate<string, string> OnStepFinish { get; } = new();
        public OrderedDelegate<IFtueTargetElement> OnRegisterFtueElement { get; } = new();
        public OrderedDelegate<IFtueTargetElement> OnUnregisterFtueElement { get; } = new();

        /// <summary>For players of the first levels, and whoever has joined on the server.</summary>
        public bool IsAvailable =>
            LiveContent.IsValid
            && LiveContent.FtueSettings.Enabled
            && (joined || Game.PlayerManager.Player.Profile.Level <= LiveContent.FtueSettings.FtueEnabledTill);

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<FtueStateNotification>(OnState);
            Register<FtueExternallyTriggeredBlocksNotification>(message =>
                Trigger(FtueTriggerType.ExternallyTriggered, message.externallyTriggeredBlockIds)
            );
        }

        public void Subscribe(IFtueObservable observable) => observable.OnTrigger += Validate;

        public void Unsubscribe(IFtueObservable observable) => observable.OnTrigger -= Validate;

        public void Register(IFtueTargetElement target) => OnRegisterFtueElement.Invoke(target);

        public void Unregister(IFtueTargetElement target) => OnUnregisterFtueElement.Invoke(target);

        /// <summary>Hands an event to every tutorial; what follows from it in one has happened before the next one sees it.</summary>
        public void Validate(IFtueTriggerInput input)
        {
            if (input is not FtueTriggerInput mine)
                return;
            for (var i = 0; i < blocks.Count; i++)
                Faults.Run(blocks.GetAt(i).Value, mine, static (block, i) => block.Validate(i));
        }

        /// <summary>The player knows already, or does not want to.</summary>
        public void Skip(string blockId) => Validate(new FtueTriggerInput<string>(FtueTriggerType.Skipped, blockId));

        void OnState(FtueStateNotification message)
        {
            joined = message.joined;
            var isNew = blocks.Count == 0 && IsAvailable;
            if (isNew)
                foreach (var content in LiveContent.AllFtueBlocks.Where(each => each.Enabled))
                    Faults.Run(this, content, static (manager, c) => manager.Add(new FtueBlock(c)));
            foreach (var id in message.finishedBlockIds)
                if (blocks.TryGetValue(id, out var block))
                {
                    block.MarkAsFinished();
                    Game.FtueStateMachine.EndStep(id);
                }
            Trigger(FtueTriggerType.BlockCompleted, message.finishedBlockIds);
            // What was told before there was anybody to hear it: else an experienced player is taught to cast.
            if (isNew)
                Game.FtueTriggerInputManager.TellAll();
            Trigger(FtueTriggerType.ExternallyTriggered, message.externallyTriggeredBlockIds);
        }

        void Trigger(FtueTriggerType type, List<string> ids)
        {
            foreach (var id in ids)
                Validate(new FtueTriggerInput<string>(type, id));
        }

        void Add(FtueBlock block)
        {
            blocks.Add(block.Id, block);
            block.OnBlockStart.Add(id =>
            {
                Logger.Info($"Start Block {id}", Tag);
                OnBlockStart.Invoke(id);
            });
            block.OnBlockReset.Add(id =>
            {
                Logger.Info($"Reset Block {id}", Tag);
                OnBlockReset.Invoke(id);
            });
            block.OnBlockFinish.Add(id =>
            {
                Logger.Info($"Finish Block {id}", Tag);
                OnBlockFinish.Invoke(id);
                Game.ConnectionManager.SendData(new FtueBlockFinishedNotification { blockId = id });
                Validate(new FtueTriggerInput<string>(FtueTriggerType.BlockCompleted, id));
            });
            block.OnStepStart.Add(
                (id, step) =>
                {
                    Logger.Info($"Start Step {id} {step}", Tag);
                    Reporting.LogEvent("lesson_start", new("lesson", id), new("step", step));
                    OnStepStart.Invoke(id, step);
                    Game.ConnectionManager.SendData(new FtueStepStartedNotification { blockId = id, stepId = step });
                }
            );
            block.OnStepReset.Add(
                (id, step) =>
                {
                    Logger.Info($"Reset Step {id} {step}", Tag);
                    OnStepReset.Invoke(id, step);
                }
            );
            block.OnStepFinish.Add(
                (id, step) =>
                {
                    Logger.Info($"Finish Step {id} {step}", Tag);
                    Reporting.LogEvent("lesson_done", new("lesson", id), new("step", step));
                    OnStepFinish.Invoke(id, step);
                    Game.ConnectionManager.SendData(new FtueStepFinishedNotification { blockId = id, stepId = step });
                }
            );
        }
    }
}
