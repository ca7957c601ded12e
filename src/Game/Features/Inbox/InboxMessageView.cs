using System.Numerics;
using SkiaSharp;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Inbox;

/// <summary>A letter: who has sent it, from which water, when, and what is in it. One lies open, the others in a pile.</summary>
public sealed class InboxMessageView : BaseView<InboxMessageModel>
{
    public required ActivityPlayerAvatarView avatarView;

    /// <summary>In place of a face, for what the game itself has to tell.</summary>
    public required LoadableImage image;
    public required LoadableImage stamp;

    /// <summary>What it is about.</summary>
    public LoadableImage? fish;
    public required Label titleText;
    public required Label messageText;
    public Label? timeText;
    public required ViewContainer rewardsContainer;

    /// <summary>Until then it can be taken.</summary>
    public TimerTextCanvas? rewardTimerText;
    public required TkButton claimButton;
    public Label? claimButtonText;
    public required TkButton linkButton;
    public Label? linkText;
    public required TkButton openButton;
    public Node? openMark;
    public required int MostRewards { get; init; }

    [States("reward", "link", "none")]
    public required TarnhookStateSwitch contentStateSwitch;

    static readonly TextStyle ink = Skin.Text.OnPaper.ToLeft;

    /// <summary>The one that is read.</summary>
    public static readonly Template<InboxMessageView> Letter = new(
        "inbox/letter",
        ui =>
        {
            ui.Place(Centre(876, 796));
            var paper = ui.Panel(Fill, Skin.Sheet);
            paper.Node.Euler = new(0, 0, 1.2f);
            for (var line = 0; line < 8; line++)
                paper.Box(Top(2).Inset(54, 330 + line * 58, 54, 0), Skin.OnPaper with { A = .13f });
            var fish = paper.Image(Spot(1, 0, 560, 330).Inset(0, 0, -30, 96), "Fish");
            var rewards = paper.Child(Spot(0, 0, 330, 200).Turn(0, 0).Inset(40, 0, 0, 34), "Rewards");
            rewards.Add(new HorizontalGroup { Align = new(0, .5f) });
            var until = paper.Child(Spot(1, 0, 300, 40).Inset(0, 0, 60, 136), "Until");
            var claim = paper.Button(Spot(1, 0, 420, 96).Inset(0, 0, 50, 34), Skin.Gold).AsMain();
            var link = paper.Button(Spot(1, 0, 420, 96).Inset(0, 0, 50, 34), Skin.Blue);
            return new()
            {
                MostRewards = 3,
                avatarView = paper.Put(ActivityPlayerAvatarView.Element, Spot(0, 1, 150, 150).Inset(44, 48, 0, 0)),
                image = paper.Image(Spot(0, 1, 150, 150).Inset(44, 48, 0, 0)),
                titleText = paper.Text(
                    Top(96).Inset(216, 36, 404, 0),
                    Skin.Text.Heading.Sized(38).ToLeft.In(Skin.OnPaper) with
                    {
                        Wrap = true,
                    }
                ),
                timeText = paper.Text(Top(40).Inset(216, 134, 370, 0), ink.Sized(28) with { Wrap = false }),
                stamp = paper.Stamp(Spot(1, 1, 248, 190).Inset(0, 36, 46, 0)),
                messageText = paper.Text(
                    Fill.Inset(56, 240, 60, 250),
                    ink.Sized(41) with
                    {
                        Bold = true,
                        Align = new(0, 1),
                    }
                ),
                fish = fish,
                rewardsContainer = rewards.Add(new LayoutGroupViewContainer()),
                rewardTimerText = until.Put(Countdowns.Text, Fill),
                claimButton = claim,
                claimButtonText = claim.Text(Fill.Inset(14, 0, 14, 6), Skin.Text.Button.Edged(Skin.Gold.Deep)),
                linkButton = link,
                linkText = link.Text(Fill.Inset(14, 0, 14, 6), Skin.Text.Button.Edged(Skin.Blue.Deep)),
                openButton = paper.Button(Spot(0, 0, 0, 0), Colour.White with { A = 0 }),
                contentStateSwitch = ui.Switch("reward", "link", "none")
                    .Show(rewards, "reward")
                    .Show(until, "reward")
                    .Show(claim, "reward")
                    .Show(link, "link"),
            };
        }
    );

    /// <summary>One of the pile. A press opens it, one on its gift takes that.</summary>
    public static readonly Template<InboxMessageView> Row = new(
        "inbox/message",
        ui =>
        {
            ui.Place(Centre(836, 172));
            var paper = ui.Tile(Fill.Inset(8, 0, 8, 0), Skin.Sheet);
            var mark = paper.ChosenRim(8).Node;
            var claim = paper.Button(Right(140).Along(-232), Colour.White with { A = 0 });
            var rewards = claim.Child(Centre(180, 200), "Rewards");
            rewards.Scale = new(.62f, .62f, 1);
            rewards.Add(new HorizontalGroup { Align = new(.5f, .5f) });
            // Else the gift would catch the press that takes it.
            rewards.Add(new CanvasGroup { BlocksPointer = false });
            return new()
            {
                MostRewards = 1,
                openButton = paper,
                openMark = mark,
                avatarView = paper.Put(ActivityPlayerAvatarView.Element, Left(104).High(104).Along(20)),
                image = paper.Image(Left(104).High(104).Along(20)),
                titleText = paper.Text(
                    Top(46).Inset(142, 18, 376, 0),
                    Skin.Text.Value.Sized(33).ToLeft.In(Skin.OnPaper)
                ),
                messageText = paper.Text(
                    Fill.Inset(142, 62, 376, 14),
                    ink.Sized(26) with
                    {
                        Align = new(0, 1),
                        MinSize = 22,
                        End = TextEnd.Dots,
                    }
                ),
                stamp = paper.Stamp(Spot(1, .5f, 160, 122).Along(-14)),
                rewardsContainer = rewards.Add(new LayoutGroupViewContainer()),
                claimButton = claim,
                linkButton = paper.Button(Spot(0, 0, 0, 0), Colour.White with { A = 0 }),
                contentStateSwitch = ui.Switch("reward", "link", "none").Show(claim, "reward"),
            };
        }
    );

    /// <summary>Of the first thing in it.</summary>
    public Vector3 PlaceOfReward =>
        (rewardsContainer.CreatedElements.FirstOrDefault().Element ?? claimButton.Node).WorldPosition;

    public void ShowOpen(bool isOpen) => openMark?.Active = isOpen;

    protected override void OnModelChanged(InboxMessageModel? oldModel, InboxMessageModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        avatarView.Node.Active = !newModel.HasInfoPopupImage;
        image.Node.Active = newModel.HasInfoPopupImage;
        image.Setup(newModel.InfoPopupImage?.ToDefaultEntry());
        stamp.Setup(newModel.Stamp?.ToDefaultEntry());
        ShowFish(newModel);
        titleText.Text = newModel.Title.Length > 0 ? Hashed(newModel.Title) : Label.Escape(newModel.Sender.Name);
        // Friends write themselves; what the game writes may be marked up.
        messageText.Text = newModel.TextParams is { } words
            ? Phrasel.GetParameterizedHashedPhrasel(newModel.Text, words)
            : Label.Escape(newModel.Text);
        if (rewardTimerText.Live is { } until)
        {
            until.Node.Active = newModel.TTLSpecified;
            until.Setup(TimeModel.FromSecondsFromNow(newModel.PostTime + newModel.TTL - Now));
        }
        var age = Math.Max(60, Now - newModel.PostTime);
        timeText
            .Live
            ?.Text =
                newModel.PostTime > 0 ? Phrasel.GetPhrasel("inbox.age", Timer.RemainingTimeToStringShorten(age)) : "";
        var button = Hashed(newModel.ButtonTranslation);
        claimButtonText.Live?.Text = button.Length > 0 ? button : Phrasel.GetPhrasel("achievements.claim");
        linkText.Live?.Text = button.Length > 0 ? button : Phrasel.GetPhrasel("inbox.more");
    }

    /// <summary>One that somebody has landed in its colours, another as a drawing in the margin.</summary>
    void ShowFish(InboxMessageModel letter)
    {
        if (fish.Live is not { } picture)
            return;
        picture.Setup(letter.Fish?.LargeIcon?.ToDefaultEntry());
        if (picture.Component is { } painted)
            (painted.Effect, painted.Tint) = letter.IsAboutFish
                ? (PaintEffect.Raised, Colour.White)
                : (PaintEffect.Grey, Colour.White with { A = .34f });
    }

    /// <param name="rewards">The first of them are seen; the others come as a surprise.</param>
    public void Show(IEnumerable<IPackElementModel> rewards) =>
        rewardsContainer.Setup(
            new TkUniformListAdapter<IPackElementModel>(RewardElements.Bare, rewards.Take(MostRewards))
        );

    static long Now => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    static string Hashed(string text) => text.Length == 0 ? "" : Phrasel.GetHashedPhrasel(text);
}

/// <summary>The stamp of a water, with its jagged edge and the mark of the post.</summary>
static class Stamps
{
    extension(INode ui)
    {
        /// <summary>Shows any picture of a water.</summary>
        public LoadableImage Stamp(At at)
        {
            var stamp = ui.Child(at, "Stamp");
            stamp.Euler = new(0, 0, -3);
            stamp.Add(new StampFace());
            var picture = stamp.FramedPicture(Fill.Inset(13, 13, 13, 13), radius: 0, hasRim: false);
            var mark = ui.Picture(at, "ui/postmark");
            (mark.Mode, mark.CatchesPointer) = (PictureMode.Contain, false);
            mark.Node.AnchoredPosition -= new Vector2(0, stamp.Size.Y * .04f);
            mark.Node.Onward -= stamp.Size.X * .46f;
            return picture;
        }
    }

    sealed class StampFace : Visual
    {
        const float Tooth = 7;

        public StampFace() => (Keep, Spill, CatchesPointer) = (true, 14, false);

        protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
        {
            var box = new SKRect(0, 0, size.X, size.Y);
            c.Shadow(box, 2, 4, 5, .4f, paint);
            c.SaveLayer();
            c.Fill(box, 1, paint, Colour.Hex("#FFFDF4"), Colour.Hex("#F3ECD8"));
            (paint.BlendMode, paint.Color) = (SKBlendMode.DstOut, SKColors.White);
            int across = (int)(size.X / (2.4f * Tooth)),
                down = (int)(size.Y / (2.4f * Tooth));
            for (var i = 0; i <= across; i++)
                Bite(i * size.X / across, 0, 0, size.Y);
            for (var i = 0; i <= down; i++)
                Bite(0, i * size.Y / down, size.X, 0);
            paint.BlendMode = SKBlendMode.SrcOver;
            c.Restore();

            void Bite(float x, float y, float toOtherX, float toOtherY)
            {
                c.DrawCircle(x, y, Tooth / 1.5f, paint);
                c.DrawCircle(x + toOtherX, y + toOtherY, Tooth / 1.5f, paint);
            }
        }
    }
}
