/*
 * Shows a shared duel on the clan wall, with its author's words above the result and a heart and a
 * report button beside it. The message is a likeable post that also builds the duel's model and
 * settles once which words are shown. The element fills itself when its model changes, while likes
 * and the state of the buttons are refreshed through the observer. The list asks HeightOf for the
 * row's size before the element applies the same sum to itself.
 */
using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>Somebody shows how his duel has ended.</summary>
public sealed class ClanDuelResultWallMessage(ClanDuelResult info, PlayerProfileModel author)
    : ClanLikeMessage(info.orderNo, info.secondsSinceCreation, author, info.likeAvailable, info.likedBy)
{
    public DuelModel Duel { get; } = new(Game.Instance, info);
    /// <summary>
    /// The player's own words are shown as he wrote them, with nothing for null; those of others go
    /// through ClanTexts.Read first.
    /// </summary>
    public string Message { get; } = author.IsCurrentPlayer ? info.message ?? "" : ClanTexts.Read(info.message);
    public override string Text => Message;
    public override string Icon => "duel";
}

/// <inheritdoc cref="ClanDuelResultWallMessage"/>
public sealed class ClanDuelResultWallElement : ClanPostElement
{
    public required ClanChatMsgShareDuelResult duelResult;
    public required Label text;
    public required TkButton likeButton;
    public required Label likes;

    /// <summary>For what he has said to it.</summary>
    public required TkButton reportButton;

    public Action<ClanLikeMessage>? LikeClicked { get; set; }
    public Action<ClanWallMessage>? ReportClicked { get; set; }

    /// <summary>
    /// Result is the room kept free below the words, Before and After are the margins at their
    /// sides, which leave 1140 - 390 - 90 = 660 for a line. Words up to 30 high fit the least
    /// height of 276; words 80 high make the row 326.
    /// </summary>
    const float Height = 276,
        Result = 246,
        Before = 390,
        After = 90;

    /// <summary>What he says to it stands above it, in as many lines as it needs.</summary>
    internal static float HeightOf(string message, Label ruler) =>
        Math.Max(Height, Result + ruler.Measure(Width - Before - After, Label.Escape(message)).Y);

    public static readonly Template<ClanDuelResultWallElement> Post = new(
        "clans/duel",
        ui =>
        {
            ui.Place(Centre(Width, Height));
            return new()
            {
                face = PostFace.Of(ui),
                time = ui.Add(
                    new PostTime
                    {
                        Text = ui.Text(Spot(1, 1, 80, 36).Inset(0, 2, 8, 0), Skin.Text.Small.In(Skin.OnPaper).ToRight),
                    }
                ),
                likeButton = ui.RoundButton(Right(64).High(64).Along(-14).Up(-20), "heart"),
                likes = ui.Text(Right(64).High(36).Along(-14).Up(-74), Skin.Text.Label.In(Skin.OnPaper)),
                reportButton = ui.RoundButton(Spot(1, 1, 56, 56).Inset(0, 40, 18, 0), "alert"),
                name = ui.Text(Top(40).Inset(112, 0, 700, 0), Skin.Text.Label.In(Skin.OnPaper).ToLeft),
                text = ui.Text(Fill.Inset(Before, 0, After, Result), ClanChatBubbleElement.Style),
                duelResult = ClanChatMsgShareDuelResult.Build(ui, Bottom(226).Inset(104, 0, 90, 0).Up(4)),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(likeButton.OnClick, () => LikeClicked?.Invoke((ClanLikeMessage)Model));
        Listen(reportButton.OnClick, () => ReportClicked?.Invoke(Model));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowLikes);
    }

    void ShowLikes()
    {
        if (Model is not ClanLikeMessage post)
            return;
        // No number stands under the heart until somebody has pressed it.
        likes.Text = post.LikeCount > 0 ? $"{post.LikeCount}" : "";
        likeButton.Interactable = post.LikeAvailable;
        reportButton.Interactable = !post.IsReportBlocked;
    }

    protected override void OnModelChanged(ClanWallMessage? oldModel, ClanWallMessage newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (newModel is not ClanDuelResultWallMessage told)
            return;
        duelResult.Setup(told.Duel);
        text.Text = Label.Escape(told.Message);
        // A duel shared without words has nothing to report, so its button is hidden, as it is on
        // the player's own post.
        reportButton.Node.Active =
            LiveContent.ClanSettings.ReportClanChatButtonEnabled && !told.IsPlayerTalking && told.Message.Length > 0;
        // Must come out as in ClanWallAdapter, or the row overlaps its neighbour or leaves a gap.
        // That holds while the adapter's ruler measures in the same style as this label.
        Node.SizeDelta = Node.SizeDelta with { Y = HeightOf(told.Message, text) };
    }
}
