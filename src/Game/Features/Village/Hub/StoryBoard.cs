/*
 * Leads the player through a series of pictures with texts and lets the caller await the end. Show
 * sets up the model, puts up the first board and fades in once its picture has loaded; each press
 * of the button then calls ShowNextBoard. When the model has no further board, the view fades out
 * and the awaited task completes.
 */
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>The pictures that are seen on the first way in.</summary>
public sealed class StoryBoardModel(IReadOnlyList<StoryBoardContentModel> storyBoards)
{
    /// <summary>
    /// Stands before the first board and only moves forward, so a model serves for one showing.
    /// </summary>
    int currentBoardIndex = -1;

    /// <summary>
    /// With two boards the calls reach index 0, 1 and 2; the third finds nothing and returns false.
    /// </summary>
    public bool TryMoveToNextBoard(
        [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out StoryBoardContentModel? board
    ) => (board = storyBoards.ElementAtOrDefault(++currentBoardIndex)) is not null;
}

/// <summary>Shows them one after the other.</summary>
public sealed class StoryBoardView : BaseView<StoryBoardModel>
{
    public required Sequence enterAnimation;
    public required Sequence exitAnimation;
    public required TkButton closeButton;
    public required LoadableImage loadableImage;
    public required PhraselText descriptionText;

    TaskCompletionSource? showFinishTaskSource;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(closeButton.OnClick, ShowNextBoard);
    }

    /// <summary>Ends when the player has seen the last one.</summary>
    public async Task Show(StoryBoardModel model)
    {
        Setup(model);
        // Has to exist before ShowNextBoard runs: with an empty list that call completes it at
        // once.
        showFinishTaskSource = new();
        Node.Active = true;
        // Nobody presses the first one away by accident.
        closeButton.Interactable = false;
        ShowNextBoard();
        // It comes with its picture, not as blank paper.
        await Frames.Until(() => loadableImage.IsLoaded || IsDestroyed || showFinishTaskSource.Task.IsCompleted);
        // Without any board the exit has already begun, and entering would bring the view back.
        // After destruction no press could complete the task, so waiting on would never end.
        if (IsDestroyed || showFinishTaskSource.Task.IsCompleted)
            return;
        enterAnimation.Play(() => closeButton.Interactable = true);
        await showFinishTaskSource.Task;
    }

    void ShowNextBoard()
    {
        if (Model.TryMoveToNextBoard(out var board))
        {
            loadableImage.Setup(board.Image.ToDefaultEntry());
            descriptionText.Setup(board.DescriptionId);
            return;
        }
        // Another press during the fade would start the exit again.
        closeButton.Interactable = false;
        exitAnimation.Play(() => Node.Active = false);
        // The caller goes on as the fade begins, not when it is over.
        showFinishTaskSource?.TrySetResult();
    }

    public static readonly Template<StoryBoardView> Element = new(
        "village/story",
        ui =>
        {
            // Invisible from the start, so that an active view shows nothing while its first
            // picture loads.
            var group = ui.Add(new CanvasGroup { Alpha = 0 });
            ui.Box(Fill, Skin.Shade);
            var paper = ui.Panel(Centre(1260, 900), Skin.Sheet);
            paper.Held(By.Pin, -.6f);
            var button = paper.Button(Bottom(84).Wide(320).Up(26), Skin.Blue, "village.go-on").AsMain();
            return new()
            {
                closeButton = button,
                loadableImage = paper.Image(Top(640).Inset(30, 30, 30, 0)),
                descriptionText = paper.Phrase(Top(96).Inset(90, 690, 90, 0), Skin.Text.OnPaper.Sized(34)),
                enterAnimation = ui.Sequence(Step.Fade(group, 0, 0), Step.Fade(group, 1, .35f)),
                exitAnimation = ui.Sequence(Step.Fade(group, 0, .25f)),
            };
        }
    );
}
