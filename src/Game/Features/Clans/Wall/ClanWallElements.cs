/*
 * Draws the clan wall as one list in which the kind of a message decides the look and the height
 * of its row. ClanWallAdapter gives the list a template and a size for each position, and the
 * element built from that template then fills itself from the message. Contents that change while
 * they are shown, such as likes, gifts and translations, are written again through ModelObserver.
 * List and row take their heights from the same constants and HeightOf methods, so the two must be
 * changed together. Clicks leave through the Action properties, with the message cast to the kind
 * its row stands for.
 */
using System.Numerics;
using Tarnhook.Assets;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Vanity;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>Everything on the wall: each kind has its own look, and a bubble is as large as what it says.</summary>
/// <param name="ruler">Measures, and is never seen.</param>
sealed class ClanWallAdapter(IEnumerable<ClanWallMessage> messages, Label ruler)
    : TkUniformListAdapter<ClanWallMessage>(ClanChatBubbleElement.Theirs, messages, SizeCacheType.Custom)
{
    /// <summary>By the text: each line is measured once.</summary>
    readonly Dictionary<string, float> heights = [];

    /// <summary>
    /// The place in this array is the number that GetType returns. A new kind needs an entry here,
    /// a number there and a height in GetCustomElementSize.
    /// </summary>
    static readonly ITemplate[] templates =
    [
        ClanChatBubbleElement.Theirs,
        ClanChatBubbleElement.Mine,
        ClanEmoteElement.Theirs,
        ClanEmoteElement.Mine,
        ClanCardRequestElement.Post,
        ClanMemberActionElement.Post,
        ClanDuelResultWallElement.Post,
        ClanWallRewardElement.Post,
        ClanLikeElement.Post,
    ];

    /// <summary>
    /// A duel is itself a ClanLikeMessage, so its case has to stand above the general one, which
    /// would otherwise take it. Chats and emotes have two looks, one for each side of the wall;
    /// whatever matches no case gets the plain line of number 5.
    /// </summary>
    public override int GetType(int position) =>
        Models[position] switch
        {
            ClanChatWallMessage chat => chat.IsPlayerTalking ? 1 : 0,
            ClanEmoteMessage emote => emote.IsPlayerTalking ? 3 : 2,
            ClanCardRequestWallMessage => 4,
            ClanDuelResultWallMessage => 6,
            ClanWallRewardWallMessage => 7,
            ClanLikeMessage => 8,
            _ => 5,
        };

    public override ITemplate GetPrefabForType(int type) => templates[type];

    /// <summary>
    /// The cases keep the order of GetType, so that a row gets the height of the look it is drawn
    /// with. Only chats and duels have to be measured. A duel's height isn't kept in heights, where
    /// the same words stand with the height of a bubble.
    /// </summary>
    public override Vector2 GetCustomElementSize(int position) =>
        new(
            ClanPostElement.Width,
            Models[position] switch
            {
                ClanChatWallMessage chat => HeightOf(chat.Message),
                ClanEmoteMessage => ClanEmoteElement.Height,
                ClanCardRequestWallMessage => ClanCardRequestElement.Height,
                ClanDuelResultWallMessage duel => ClanDuelResultWallElement.HeightOf(duel.Message, ruler),
                ClanWallRewardWallMessage => ClanWallRewardElement.Height,
                ClanLikeMessage => ClanLikeElement.Height,
                _ => ClanMemberActionElement.Height,
            }
        );

    /// <summary>
    /// The text alone can be the key because the width and style of measuring don't change. Two
    /// members who both write "ok" share one entry, and a translated message is looked up under its
    /// new text.
    /// </summary>
    float HeightOf(string message)
    {
        if (!heights.TryGetValue(message, out float height))
            heights[message] = height = ClanChatBubbleElement.HeightOf(message, ruler);
        return height;
    }
}

/// <summary>A post with its author.</summary>
public abstract class ClanPostElement : BaseElement<ClanWallMessage>
{
    /// <summary>
    /// The width of each row; the duel's height also depends on it, as its lines are broken at what
    /// the margins leave of it.
    /// </summary>
    internal const float Width = 1140;

    /// <summary>What each post stands on.</summary>
    internal static readonly PanelLook Plate = Skin.Paper with
    {
        Top = Colour.White,
        Bottom = Colour.White,
        Radius = 22,
        Shadow = 4,
    };

    public required PostFace face;
    public required Label name;
    public required PostTime time;

    /// <summary>
    /// Fills what the posts with an author have in common. Subclasses call it first and then add
    /// their own part.
    /// </summary>
    protected override void OnModelChanged(ClanWallMessage? oldModel, ClanWallMessage newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        face.Setup(newModel.Author);
        face.champion.Active = newModel.IsChampion;
        name.Text = NameOf(newModel);
        time.Setup(newModel.MessageTime);
    }

    /// <summary>
    /// Escaped because the label reads markup and the name is a player's own. An override that adds
    /// to the name should build on this result and not escape it again.
    /// </summary>
    protected virtual string NameOf(ClanWallMessage post) => Label.Escape(post.Author.Name);
}

/// <summary>How long ago something was: "now", "12m", "3h", "2d".</summary>
public sealed class PostTime : Component
{
    const float Tick = 30;

    /// <summary>Where it stands on a plate.</summary>
    public static At Corner => Spot(1, 1, 90, 30).Inset(0, 8, 22, 0);
    public static TextStyle Style { get; } =
        Skin.Text.Label.In(Skin.OnPaper).Sized(22).ToRight with
        {
            Colour = Skin.OnPaper with { A = .6f },
        };

    public required Label Text { get; init; }

    /// <summary>
    /// Made when first enabled and then used again: cancelled while the element is disabled,
    /// disposed when it is destroyed.
    /// </summary>
    TimerTask? timer;
    /// <summary>
    /// Kept so that the timer can work out the age again without the message. Null until Setup, and
    /// WhenEnabled may come earlier.
    /// </summary>
    TimeModel? moment;

    public void Setup(TimeModel time)
    {
        moment = time;
        Show();
    }

    void Show()
    {
        if (moment is null)
            return;
        // Three hours lie between HOUR and DAY, so they are counted in hours and read "3h". Less
        // than a minute reads as now, and so does a negative age, when the message's time is a
        // little ahead of this clock.
        float ago = Timer.TimeFromStart - moment.Timestamp;
        Text.Text =
            ago < Timer.MINUTE
                ? Phrasel.GetPhrasel("clan.now")
                : Timer.GetTimeStringInPeriod(
                    ago,
                    ago < Timer.HOUR ? Timer.MINUTE
                        : ago < Timer.DAY ? Timer.HOUR
                        : Timer.DAY
                );
    }

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        (timer ??= TimerTask.Create(Show, "ClanPostTime", this)).Schedule(Tick, true, true);
        // No timer ran while the element was disabled, so the age it still shows may be old.
        Show();
    }

    protected override void WhenDisabled()
    {
        base.WhenDisabled();
        // A row out of sight needs no new text; WhenEnabled schedules the same timer again.
        timer?.Cancel();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        timer?.Dispose();
    }
}

/// <summary>What somebody has written.</summary>
public sealed class ClanChatBubbleElement : ClanPostElement
{
    public required Label text;
    public required Node paper;
    public required TkButton translateButton;
    public required TkButton reportButton;

    [States("DISABLED", "ORIGINAL", "TRANSLATED")]
    public required TarnhookStateSwitch messageTranslatedStateSwitch;

    /// <summary>Asks for the text in the player's language, or for the text as it was written.</summary>
    public Action<ClanChatWallMessage>? TranslateClicked { get; set; }
    public Action<ClanChatWallMessage>? ReportClicked { get; set; }

    /// <summary>
    /// Most and Least limit the width of the text without its margins. With Side added twice, the
    /// paper is between 298 and 776 wide.
    /// </summary>
    const float Side = 24,
        Line = 38,
        Most = 728,
        Least = 250;

    public static readonly Template<ClanChatBubbleElement> Theirs = new("clans/line", ui => Build(ui, false));
    public static readonly Template<ClanChatBubbleElement> Mine = new("clans/own-line", ui => Build(ui, true));

    /// <summary>
    /// Differs from the common plate in its colours alone, so corners and shadow follow Plate.
    /// </summary>
    static readonly PanelLook Own = Plate with { Top = Colour.Hex("#9FE2EF"), Bottom = Colour.Hex("#74CDE2") };

    /// <summary>
    /// The duel's words use this style too, so a change here alters the heights of both kinds of
    /// row.
    /// </summary>
    internal static TextStyle Style { get; } = Skin.Text.OnPaper.Sized(28).ToLeft with { Wrap = true, MinSize = 0 };

    /// <summary>
    /// The 38 of the name's line and 14 more come on top of the text. A text up to 40 high keeps
    /// the least height of 92, and one 100 high gives 152. It escapes the message itself, so it has
    /// to be given the raw text.
    /// </summary>
    internal static float HeightOf(string message, Label ruler) =>
        Math.Max(92, Line + 14 + ruler.Measure(Most, Label.Escape(message)).Y);

    static ClanChatBubbleElement Build(Node ui, bool isMine)
    {
        ui.Place(Centre(Width, 92));
        var paper = ui.Panel(Place(isMine, Most), isMine ? Own : Plate);
        var small = Style.Sized(24) with { Wrap = false };
        // Starts at 104 + 728 + 48 + 12 = 892, just past the widest bubble, so the buttons keep
        // their place however narrow the paper gets. Two buttons of 56, the second at 66, take 122
        // of the 130.
        var tools = ui.Child(Left(130).High(56).Along(104 + Most + 2 * Side + 12), "Tools");
        var translate = tools.RoundButton(Left(56).High(56), "language");
        return new()
        {
            face = PostFace.Of(ui, isMine),
            paper = paper.Node,
            time = paper.Node.Add(
                new PostTime
                {
                    Text = paper.Text(
                        Spot(1, 1, 90, 30).Inset(0, 8, Side, 0),
                        small.Sized(22).ToRight with
                        {
                            Colour = small.Colour with { A = .6f },
                        }
                    ),
                }
            ),
            name = paper.Text(Top(32).Inset(Side, 7, 110, 0), small with { Colour = small.Colour with { A = .7f } }),
            text = paper.Text(Fill.Inset(Side, Line, Side, 10), Style),
            translateButton = translate,
            reportButton = tools.RoundButton(Left(56).High(56).Along(66), "alert"),
            messageTranslatedStateSwitch = ui.Switch("DISABLED", "ORIGINAL", "TRANSLATED")
                .Show(translate, "ORIGINAL", "TRANSLATED"),
        };
    }

    /// <summary>
    /// Takes the width of the text and adds the margins. The 104 leaves room for the face, on the
    /// right for the player's own words and on the left for those of others.
    /// </summary>
    static At Place(bool isMine, float width) =>
        isMine ? Right(width + 2 * Side).Along(-104) : Left(width + 2 * Side).Along(104);

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(translateButton.OnClick, () => TranslateClicked?.Invoke((ClanChatWallMessage)Model));
        Listen(reportButton.OnClick, () => ReportClicked?.Invoke((ClanChatWallMessage)Model));
    }

    /// <summary>
    /// Roles are compared by their order in the enum: those before Member are named in brackets
    /// after the name, while Member and those after it get the name alone.
    /// </summary>
    protected override string NameOf(ClanWallMessage post) =>
        post is ClanChatWallMessage { AuthorRole: < RoleInClan.Member } chat
            ? $"{base.NameOf(post)} ({Phrasel.GetPhrasel(ClanModelHelper.GetTranslation(chat.AuthorRole))})"
            : base.NameOf(post);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        // A translation changes the message that is already shown, without a new model, so the
        // whole bubble is laid out again from here.
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        if (Model is not ClanChatWallMessage chat)
            return;
        var shown = Label.Escape(chat.Message);
        // Has to be read before the label is overwritten. A bubble that has shown nothing yet
        // doesn't count as changed.
        bool isOther = text.Text.Length > 0 && text.Text != shown;
        text.Text = shown;
        // The list sizes its rows through the adapter; this gives the element itself the same
        // height for the text it shows now.
        Node.SizeDelta = Node.SizeDelta with { Y = HeightOf(chat.Message, text) };
        // The paper is as wide as the wider of text and name, where the name gets 100 more for the
        // time beside it. A text of 300 and a name of 120 give 302 against 220, so the paper
        // becomes 302 + 48 = 350 wide.
        float width = Math.Max(text.Measure(Most).X + 2, name.Measure().X + 100);
        paper.Place(Place(chat.IsPlayerTalking, Math.Clamp(width, Least, Most)));
        var rules = Content.LiveContent.ClanSettings;
        // DISABLED hides the translate button; the other two states show it and tell whether the
        // text on the paper is the translation.
        messageTranslatedStateSwitch.ChangeState(
            !rules.IsChatTranslationSystemEnabled || chat.IsPlayerTalking ? "DISABLED"
            : chat.IsMessageTranslated ? "TRANSLATED"
            : "ORIGINAL"
        );
        reportButton.Node.Active = rules.ReportClanChatButtonEnabled && !chat.IsPlayerTalking;
        // A blocked report leaves the button in sight but not to be pressed, unlike the rule
        // above, which hides it.
        reportButton.Interactable = !chat.IsReportBlocked;
        // A translation is seldom as long as its original, so the list has to ask for the heights
        // again, or the rows below would stand wrong. A new text alone is no reason, since a row
        // that is used again for another message changes its text too; the translated state must
        // have changed with it.
        if (isOther && chat.IsMessageTranslated != wasTranslated)
            this.Above<RecycleViewContainer>()?.MeasureAgain();
        wasTranslated = chat.IsMessageTranslated;
    }

    /// <summary>
    /// What the bubble showed at its last update, whichever message that was; written last so that
    /// the comparison above still sees the old state.
    /// </summary>
    bool wasTranslated;
}

/// <summary>An emote, large.</summary>
public sealed class ClanEmoteElement : ClanPostElement
{
    public required LoadableImage emote;
    public required Label text;

    public static readonly Template<ClanEmoteElement> Theirs = new("clans/emote", ui => Build(ui, false));
    public static readonly Template<ClanEmoteElement> Mine = new("clans/own-emote", ui => Build(ui, true));

    internal const float Height = 132;

    static ClanEmoteElement Build(Node ui, bool isMine)
    {
        ui.Place(Centre(Width, Height));
        // Picture and phrase share this place, because at most one of them is filled.
        var at = isMine ? Right(130).High(124).Along(-112) : Left(130).High(124).Along(112);
        return new()
        {
            face = PostFace.Of(ui, isMine),
            name = ui.Text(
                isMine ? Right(400).High(40).Along(-260).Up(18) : Left(400).High(40).Along(260).Up(18),
                isMine ? Skin.Text.Label.In(Skin.OnPaper).ToRight : Skin.Text.Label.In(Skin.OnPaper).ToLeft
            ),
            time = ui.Add(
                new PostTime
                {
                    Text = ui.Text(
                        isMine ? Right(200).High(32).Along(-260).Up(-18) : Left(200).High(32).Along(260).Up(-18),
                        isMine ? Skin.Text.Small.In(Skin.OnPaper).ToRight : Skin.Text.Small.In(Skin.OnPaper).ToLeft
                    ),
                }
            ),
            emote = ui.Image(at),
            text = ui.Text(at, Skin.Text.Value.In(Skin.OnPaper)),
        };
    }

    protected override void OnModelChanged(ClanWallMessage? oldModel, ClanWallMessage newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var shown = (newModel as ClanEmoteMessage)?.Emote;
        emote.Setup(shown?.Graphic?.ToDefaultEntry());
        // The phrase stands in for an emote that has no picture. With a picture, or with no emote
        // at all, it is emptied, so that a row used again doesn't keep the old words.
        text.Text = shown is { Graphic: null } ? Phrasel.GetPhrasel(shown.TranslationId) : "";
    }
}

/// <summary>Somebody needs cards; the player can give one.</summary>
public sealed class ClanCardRequestElement : ClanPostElement
{
    public required LureCardThumbnailElement lure;
    public required Label text;
    public required Bar bar;
    public required Label given;
    public required TkButton donateButton;
    public required Label spare;
    public required Node rewardAnimation;
    public required Label coinsText;
    public required Label experienceText;

    public Action<ClanCardRequestWallMessage>? DonateClicked { get; set; }

    /// <summary>What a gift has brought rises from its button.</summary>
    public void ShowDonationReward(ClaimableRewardModel won)
    {
        // A part of the reward that is zero is hidden: 5 coins without experience show the coins'
        // line alone.
        Show(coinsText, won.SC);
        Show(experienceText, won.EXP);
        rewardAnimation.Active = true;
        // The first two steps take no time and put the reward back beside the button, fully
        // visible, since an earlier run has left it 74 higher and faded out. It then rises and
        // fades together for .9, and is switched off at the end. A mirrored layout turns the
        // sideways offset round.
        Sequence.Run(
            rewardAnimation,
            Step.Anchored(rewardAnimation, new(Node.IsMirrored ? -RewardAt : RewardAt, 0), 0),
            Step.Fade(rewardAnimation, 1, 0),
            Step.By(rewardAnimation, new(0, 74), .9f, Curve.EaseOut),
            Step.Join(Step.Fade(rewardAnimation, 0, .9f, Curve.EaseIn)),
            Step.Call(() => rewardAnimation.Active = false)
        );

        static void Show(Label text, int amount)
        {
            // The parent is the line made by Won, so the icon vanishes together with its number.
            text.Node.Parent!.Active = amount > 0;
            text.Text = $"+{amount:N0}";
        }
    }

    /// <summary>
    /// Used both for building the reward and for the start of its animation, so that it rises from
    /// where it was laid out.
    /// </summary>
    const float RewardAt = -190;

    internal const float Height = 170;

    public static readonly Template<ClanCardRequestElement> Post = new(
        "clans/wish",
        ui =>
        {
            ui.Place(Centre(Width, Height));
            var plate = ui.Panel(Fill.Inset(104, 4, 120, 4), ClanPostElement.Plate);
            var bar = plate.Bar(Bottom(34).Inset(156, 0, 320, 0).Up(24), Skin.Green, isOnPaper: true);
            var give = plate.Button(Right(260).High(66).Along(-28).Up(13), Skin.Green, "clan.give", "lure").Once();
            var won = ui.Child(Right(170).High(112).Along(RewardAt), "Won");
            won.Add(new VerticalGroup { Align = new(0, .5f) });
            // Returns the label and not the line; ShowDonationReward reaches the line through the
            // label's parent, so the label has to stay its direct child.
            Label Won(string icon)
            {
                var line = won.Child(Centre(170, 54), icon);
                line.Icon(Left(52).High(52), icon);
                return line.Text(Fill.Inset(60, 0, 0, 0), Skin.Text.Heading.ToLeft.Edged());
            }
            var (coins, experience) = (Won("coin"), Won("experience"));
            // Stays out of sight until a gift has brought something.
            won.Active = false;
            return new()
            {
                face = PostFace.Of(ui),
                time = ui.Add(new PostTime { Text = plate.Text(PostTime.Corner, PostTime.Style) }),
                lure = plate.Put(LureCardThumbnailElement.Element, Left(108).High(108).Along(24)),
                name = plate.Text(Top(40).Inset(156, 14, 320, 0), Skin.Text.Label.In(Skin.OnPaper).Sized(26).ToLeft),
                text = plate.Text(Top(44).Inset(156, 50, 320, 0), Skin.Text.Value.In(Skin.OnPaper).Sized(32).ToLeft),
                bar = bar,
                given = bar.Text(Fill, Skin.Text.Small.Edged()),
                donateButton = give,
                rewardAnimation = won,
                coinsText = coins,
                experienceText = experience,
                spare = plate.Text(Spot(1, 0, 260, 34).Along(-28).Up(12), Skin.Text.Small.In(Skin.OnPaper)),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(donateButton.OnClick, () => DonateClicked?.Invoke((ClanCardRequestWallMessage)Model));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    /// <summary>
    /// Runs again for the same request when its message changes, so a gift moves the bar, the count
    /// and the button without a new row.
    /// </summary>
    void UpdateElement()
    {
        if (Model is not ClanCardRequestWallMessage wish)
            return;
        lure.Setup(wish.Lure.Content);
        text.Text = Phrasel.GetPhrasel("clan.wish", wish.Lure.NameText);
        // The cast keeps the fraction, which whole numbers would cut to 0: 4 of 10 fill .4 of the
        // bar. A limit of 0 is divided as 1.
        bar.Value = (float)wish.CurrentGiven / Math.Max(1, wish.Limit);
        given.Text = $"{wish.CurrentGiven} / {wish.Limit}";
        // Hidden, not greyed, when the player can't give.
        donateButton.Node.Active = wish.CanBeGiven;
        // Also who can't help reads why.
        spare.Node.Active = !wish.IsPlayerTalking;
        // The number needed goes into the phrase only if there is one; otherwise the spare lures
        // are named alone.
        spare.Text = wish.Needed is { } needed
            ? Phrasel.GetPhrasel("clan.spareOf", wish.SpareLures, needed)
            : Phrasel.GetPhrasel("clan.spare", wish.SpareLures);
    }
}

/// <summary>Something to be proud of, with a heart to press.</summary>
public sealed class ClanLikeElement : BaseElement<ClanWallMessage>
{
    public required LoadableImage icon;

    /// <summary>For one of the best of the week.</summary>
    public required Node champion;
    public required Label text;
    public required TkButton likeButton;
    public required Label likes;
    public required PostTime time;

    public Action<ClanLikeMessage>? LikeClicked { get; set; }

    internal const float Height = 100;

    public static readonly Template<ClanLikeElement> Post = new(
        "clans/deed",
        ui =>
        {
            ui.Place(Centre(ClanPostElement.Width, Height));
            var plate = ui.Panel(Fill.Inset(104, 4, 120, 4), ClanPostElement.Plate);
            // The heart covers 18 to 82 from the plate's right edge. The count therefore ends at
            // 96, and the time is moved 78 further in to end at 100.
            return new()
            {
                icon = plate.Image(Left(64).High(64).Along(20)),
                champion = plate.Icon(Left(42).High(42).Along(6).Up(32), "crown").Node,
                text = plate.Text(
                    Fill.Inset(104, 8, 190, 8),
                    Skin.Text.Value.In(Skin.OnPaper).Sized(28).ToLeft with
                    {
                        Wrap = true,
                    }
                ),
                // Below the time.
                likes = plate.Text(Right(60).High(40).Along(-96).Up(-12), Skin.Text.Label.In(Skin.OnPaper).ToRight),
                likeButton = plate.RoundButton(Right(64).High(64).Along(-18), "heart"),
                time = ui.Add(new PostTime { Text = plate.Text(PostTime.Corner.Along(-78), PostTime.Style) }),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(likeButton.OnClick, () => LikeClicked?.Invoke((ClanLikeMessage)Model));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    /// <summary>
    /// This element has no author's face or name and isn't a ClanPostElement, so it sets the crown
    /// and the time itself.
    /// </summary>
    void UpdateElement()
    {
        if (Model is not ClanLikeMessage post)
            return;
        // The message names its own picture, so a new kind of deed needs only another Icon,
        // present among the icons, and no new element.
        icon.Setup(AssetBundleEntryModel.Create("icons", post.Icon).ToDefaultEntry());
        champion.Active = post.IsChampion;
        time.Setup(post.MessageTime);
        text.Text = post.Text;
        likes.Text = post.LikeCount > 0 ? $"{post.LikeCount}" : "";
        likeButton.Interactable = post.LikeAvailable;
    }
}

/// <summary>Who has come, gone or risen: one line without a picture.</summary>
public sealed class ClanMemberActionElement : BaseElement<ClanWallMessage>
{
    public required Label text;

    /// <inheritdoc cref="ClanLikeElement.champion"/>
    public required Node champion;

    [States("GREEN", "RED")]
    public required TarnhookStateSwitch stateSwitch;

    internal const float Height = 56;

    public static readonly Template<ClanMemberActionElement> Post = new(
        "clans/news",
        ui =>
        {
            ui.Place(Centre(ClanPostElement.Width, Height));
            // Also passed to the switch below, which swaps the whole style of this label: green is
            // the normal look, and RED replaces it.
            var line = ui.Text(Fill.Inset(100, 0, 100, 0), Skin.Text.Label.In(Skin.OnPaper).Sized(28));
            return new()
            {
                text = line,
                champion = ui.Icon(Centre(38, 38), "crown").Node,
                stateSwitch = ui.Switch("GREEN", "RED")
                    .Change(
                        line,
                        l => l.Style,
                        (l, style) => l.Style = style,
                        null,
                        line.Style.In(Colour.Hex("#2E7A1C")),
                        ("RED", line.Style.In(Skin.Red.Deep))
                    ),
            };
        }
    );

    protected override void OnModelChanged(ClanWallMessage? oldModel, ClanWallMessage newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (newModel is not ClanMemberActionWallMessage news)
            return;
        text.Text = news.Text;
        champion.Active = news.IsChampion;
        // The line is centred, so half its width leads to its beginning, and 28 more clear the
        // crown, which is 38 wide. A text of 200 puts the crown at -128. The text must be set
        // before, because its new width is measured here.
        champion.Onward = -text.Measure().X / 2 - 28;
        stateSwitch.ChangeState(news.IsGood ? "GREEN" : "RED");
    }
}
