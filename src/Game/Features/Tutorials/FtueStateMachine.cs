using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Tutorials;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public FtueStateMachine FtueStateMachine { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Tutorials
{
    /// <summary>
    /// Shows on the screen what belongs to the step that has just begun, and opens the name window. It is a stack of windows
    /// of its own, for lessons that bring some; mostly there are none.
    /// </summary>
    public sealed class FtueStateMachine : StateMachine<Game>
    {
        readonly List<IFtueTargetElement> activeElements = [];
        readonly List<IFtueTargetElement> currentElements = [];

        /// <summary>What is being taught. The last one is shown, and when it is over the one before it again.</summary>
        readonly List<(string Block, string Step)> taught = [];

        bool wasPointing;

        /// <summary>The tutorial that asks for a name.</summary>
        public string NameBlockId { get; set; } = "name";

        /// <summary>The tutorial whose step is shown.</summary>
        public string CurrentBlockId => taught.LastOrDefault().Block ?? "";

        /// <summary>Something on the screen says what to do: nothing else asks for the player's attention.</summary>
        public bool IsPointing => currentElements.Exists(element => element.TargetElement.ActiveInTree);

        /// <summary>A part of the screen has been pointed at, or no longer is.</summary>
        public OrderedDelegate PointingChanged { get; } = new();

        public override void OnCreated() => Setup(new(GameWindows.States, animationProcessor: null));

        /// <summary>Nothing has to be left on this stack.</summary>
        protected override Task ProcessRemoveLastState() => CloseTop();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            var ftue = Game.FtueManager;
            ftue.OnStepStart.Add(ShowStep);
            ftue.OnStepFinish.Add((block, _) => EndStep(block));
            ftue.OnStepReset.Add((block, _) => EndStep(block));
            ftue.OnBlockStart.Add(StartBlock);
            ftue.OnBlockFinish.Add(EndStep);
            // Without this, arrow and pause of a fish that got away would stay.
            ftue.OnBlockReset.Add(EndStep);
            ftue.OnRegisterFtueElement.Add(RegisterFtueElement);
            ftue.OnUnregisterFtueElement.Add(UnregisterFtueElement);
        }

        public void RegisterFtueElement(IFtueTargetElement element)
        {
            activeElements.Add(element);
            if (element.StepId == taught.LastOrDefault().Step)
                Show(element);
        }

        public void UnregisterFtueElement(IFtueTargetElement element)
        {
            currentElements.Remove(element);
            activeElements.Remove(element);
            TellArrows();
        }

        void ShowStep(string blockId, string stepId)
        {
            taught.RemoveAll(each => each.Block == blockId);
            taught.Add((blockId, stepId));
            ShowLast();
        }

        /// <summary>Whatever it was: nothing of this tutorial is shown any longer.</summary>
        public void EndStep(string blockId)
        {
            if (taught.RemoveAll(each => each.Block == blockId) > 0)
                ShowLast();
        }

        void ShowLast()
        {
            var over = currentElements.ToList();
            currentElements.Clear();
            foreach (var element in over)
                Faults.Run(element, static e => e.Hide());
            var step = taught.LastOrDefault().Step;
            foreach (var element in activeElements.Where(each => each.StepId == step).ToList())
                Show(element);
            TellArrows();
        }

        void Show(IFtueTargetElement element)
        {
            currentElements.Add(element);
            Faults.Run(element, static e => e.Show());
            TellArrows();
        }

        /// <summary>Of two things that point, the player would not know which one to follow.</summary>
        public void TellArrows()
        {
            var isPointing = IsPointing;
            Game.ArrowManager.SetValue(ArrowVariables.LESSON_IS_POINTING, isPointing);
            if (isPointing != wasPointing)
            {
                wasPointing = isPointing;
                PointingChanged.Invoke();
            }
        }

        void StartBlock(string blockId)
        {
            if (blockId == NameBlockId)
                MainThread.Forget(AskForName());
        }

        /// <summary>Who is on his way to something new, or to try his better lure, is asked when he is back.</summary>
        async Task AskForName()
        {
            if (!await IsAtRestAgain())
                return;
            // No hint lies half hidden behind the question.
            ShowStep(NameBlockId, NameBlockId);
            Game.GameStateMachine.ChangeState<SetPlayerNameState, SetPlayerNameModel>(
                new(NameChangeRequest.Source.POPUP)
            );
            if (await IsAtRestAgain())
                EndStep(NameBlockId);
        }

        /// <returns>False when the game has ended before.</returns>
        async Task<bool> IsAtRestAgain()
        {
            do await Frames.Next();
            while (!IsReleased && !IsAtRest(Game));
            return !IsReleased;
        }

        static bool IsAtRest(Game game) =>
            game.GameStateMachine
                is { CurrentState: MainScreenWindowState { IsActive: true }, HasMoreToCome: false, IsChanging: false }
            && !game.LevelManager.IsLeading
            && !game.MainScreenWindowManager.IsAboutToCast;
    }
}
