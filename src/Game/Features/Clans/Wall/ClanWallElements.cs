using Tarnhook.Assets;
using Tarnhook.Features.Vanity;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>Everything on the wall: each kind has its own look, and long lines have more room.</summary>
sealed class ClanWallAdapter(IEnumerable<ClanWallMessage> messages)
    : TkUniformListAdapter<ClanWallMessage>(ClanChatBubbleElement.Theirs, messages)
{
    /// <summary>Letters that fit into two lines.</summary>
    const int Short = 92;

    static readonly ITemplate[] templates =
    [
        ClanChatBubbleElement.Theirs,
        ClanChatBubbleElement.TheirsLong,
        ClanChatBubbleElement.Mine,
        ClanChatBubbleElement.MineLong,
        ClanEmoteElement.Theirs,
        ClanEmoteElement.Mine,
        ClanCardRequestElement.Post,
        ClanMemberActionElement.Post,
        ClanDuelResultWallElement.Post,
        ClanLikeElement.Post,
    ];

    public override int GetType(int position) =>
        Models[position] switch
        {
            ClanChatWallMessage chat => (chat.IsPlayerTalking ? 2 : 0) + (chat.Message.Length > Short ? 1 : 0),
            ClanEmoteMessage emote => emote.IsPlayerTalking ? 5 : 4,
            ClanCardRequestWallMessage => 6,
            ClanDuelResultWallMessage => 8,
            ClanLikeMessage => 9,
            _ => 7,
        };

    public override ITemplate GetPrefabForType(int type) => templates[type];
}

/// <summary>A post with its author: a press on his picture opens his card.</summary>
public abstract class ClanPostElement : BaseElement<ClanWallMessage>
{
    protected const float Width = 1180;

    public required LoadableImage avatar;
    public required TkButton avatarButton;
    public required Label name;
    public required TimerTextCanvas? time;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(avatarButton.OnClick, () => Game.Instance.PlayerManager.OpenPlayerCard(Model.Author));
    }

    protected override void OnModelChanged(ClanWallMessage? oldModel, ClanWallMessage newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        avatar.Setup(newModel.Author.Avatar);
        name.Text = Label.Escape(newModel.Author.Name);
    }

    /// <summary>The picture on its side of the row.</summary>
    protected static (LoadableImage Avatar, TkButton Button) Face(INode ui, bool isMine)
    {
        var at = isMine ? Spot(1, 1, 84, 84).Inset(0, 4, 8, 0) : Spot(0, 1, 84, 84).Inset(8, 4, 0, 0);
        var button = ui.Button(at, Colour.White with { A = 0 });
        return (button.Image(Fill.Inset(4, 4, 4, 4)), button);
    }
}

/// <summary>What somebody has written.</summary>
public sealed class ClanChatBubbleElement : ClanPostElement
{
    public required Label text;

    public static readonly Template<ClanChatBubbleElement> Theirs = new("clans/line", ui => Build(ui, false, 118));
    public static readonly Template<ClanChatBubbleElement> TheirsLong = new(
        "clans/long-line",
        ui => Build(ui, false, 192)
    );
    public static readonly Template<ClanChatBubbleElement> Mine = new("clans/own-line", ui => Build(ui, true, 118));
    public static readonly Template<ClanChatBubbleElement> MineLong = new(
        "clans/own-long-line",
        ui => Build(ui, true, 192)
    );

    static ClanChatBubbleElement Build(Node ui, bool isMine, float height)
    {
        ui.Place(Centre(Width, height));
        var (face, button) = Face(ui, isMine);
        var paper = ui.Panel(
            isMine ? Fill.Inset(300, 0, 104, 0) : Fill.Inset(104, 0, 300, 0),
            isMine ? Skin.Tile with { Radius = 26 } : Skin.Paper with { Radius = 26 }
        );
        var style = isMine ? Skin.Text.Value.Sized(28) : Skin.Text.OnPaper.Sized(28);
        return new()
        {
            avatar = face,
            avatarButton = button,
            time = null,
            name = paper.Text(
                Top(34).Inset(24, 6, 24, 0),
                style.Sized(24).ToLeft.In(isMine ? Skin.Sun : Skin.Blue.Deep)
            ),
            text = paper.Text(Fill.Inset(24, 36, 24, 8), style.ToLeft with { Wrap = true }),
        };
    }

    protected override void OnModelChanged(ClanWallMessage? oldModel, ClanWallMessage newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (newModel is ClanChatWallMessage chat)
            text.Text = Label.Escape(chat.Message);
    }
}

/// <summary>An emote, large.</summary>
public sealed class ClanEmoteElement : ClanPostElement
{
    public required LoadableImage emote;
    public required Label text;

    public static readonly Template<ClanEmoteElement> Theirs = new("clans/emote", ui => Build(ui, false));
    public static readonly Template<ClanEmoteElement> Mine = new("clans/own-emote", ui => Build(ui, true));

    static ClanEmoteElement Build(Node ui, bool isMine)
    {
        ui.Place(Centre(Width, 132));
        var (face, button) = Face(ui, isMine);
        var at = isMine ? Right(130).High(124).Along(-112) : Left(130).High(124).Along(112);
        return new()
        {
            avatar = face,
            avatarButton = button,
            time = null,
            name = ui.Text(
                isMine ? Right(400).High(40).Along(-260) : Left(400).High(40).Along(260),
                isMine ? Skin.Text.Label.ToRight : Skin.Text.Label.ToLeft
            ),
            emote = ui.Image(at),
            text = ui.Text(at, Skin.Text.Value),
        };
    }

    protected override void OnModelChanged(ClanWallMessage? oldModel, ClanWallMessage newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var shown = (newModel as ClanEmoteMessage)?.Emote;
        emote.Setup(shown?.Graphic?.ToDefaultEntry());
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

    public Action<ClanCardRequestWallMessage>? DonateClicked { get; set; }

    public static readonly Template<ClanCardRequestElement> Post = new(
        "clans/wish",
        ui =>
        {
            ui.Place(Centre(Width, 170));
            var (face, button) = Face(ui, false);
            var plate = ui.Panel(Fill.Inset(104, 4, 120, 4), Skin.Panel with { Nets = false, Shadow = 4 });
            var bar = plate.Bar(Bottom(34).Inset(156, 0, 320, 0).Up(24), Skin.Green);
            var give = plate.Button(Right(260).High(80).Along(-28).Up(10), Skin.Green, "clan.give", "lure");
            return new()
            {
                avatar = face,
                avatarButton = button,
                time = null,
                lure = plate.Put(LureCardThumbnailElement.Element, Left(108).High(108).Along(24)),
                name = plate.Text(Top(40).Inset(156, 14, 320, 0), Skin.Text.Label.Sized(26).ToLeft),
                text = plate.Text(Top(44).Inset(156, 50, 320, 0), Skin.Text.Value.Sized(32).ToLeft),
                bar = bar,
                given = bar.Text(Fill, Skin.Text.Small.Edged()),
                donateButton = give,
                spare = plate.Text(Spot(1, 0, 260, 34).Along(-28).Up(12), Skin.Text.Small),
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

    void UpdateElement()
    {
        if (Model is not ClanCardRequestWallMessage wish)
            return;
        lure.Setup(wish.Lure.Content);
        text.Text = Phrasel.GetPhrasel("clan.wish", wish.Lure.NameText);
        bar.Value = (float)wish.CurrentGiven / Math.Max(1, wish.Limit);
        given.Text = $"{wish.CurrentGiven} / {wish.Limit}";
        donateButton.Node.Active = wish.Available;
        spare.Node.Active = wish.Available;
        spare.Text = Phrasel.GetPhrasel("clan.spare", wish.SpareLures);
    }
}

/// <summary>Something to be proud of, with a heart to press.</summary>
public sealed class ClanLikeElement : BaseElement<ClanWallMessage>
{
    public required LoadableImage icon;
    public required Label text;
    public required TkButton likeButton;
    public required Label likes;

    public Action<ClanLikeMessage>? LikeClicked { get; set; }

    public static readonly Template<ClanLikeElement> Post = new(
        "clans/deed",
        ui =>
        {
            ui.Place(Centre(1180, 100));
            var plate = ui.Panel(Fill.Inset(104, 4, 120, 4), Skin.Panel with { Nets = false, Shadow = 4 });
            return new()
            {
                icon = plate.Image(Left(64).High(64).Along(20)),
                text = plate.Text(Fill.Inset(104, 8, 190, 8), Skin.Text.Value.Sized(28).ToLeft with { Wrap = true }),
                likes = plate.Text(Right(60).Along(-96), Skin.Text.Label.ToRight),
                likeButton = plate.RoundButton(Right(64).High(64).Along(-18), "heart"),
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

    void UpdateElement()
    {
        if (Model is not ClanLikeMessage post)
            return;
        icon.Setup(AssetBundleEntryModel.Create("icons", post.Icon).ToDefaultEntry());
        text.Text = post.Text;
        likes.Text = post.LikeCount > 0 ? $"{post.LikeCount}" : "";
        likeButton.Interactable = post.LikeAvailable;
    }
}

/// <summary>Who has come, gone or risen: one line without a picture.</summary>
public sealed class ClanMemberActionElement : BaseElement<ClanWallMessage>
{
    public required Label text;

    public static readonly Template<ClanMemberActionElement> Post = new(
        "clans/news",
        ui =>
        {
            ui.Place(Centre(1180, 56));
            return new() { text = ui.Text(Fill.Inset(100, 0, 100, 0), Skin.Text.Label.Sized(28)) };
        }
    );

    protected override void OnModelChanged(ClanWallMessage? oldModel, ClanWallMessage newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        text.Text = (newModel as ClanMemberActionWallMessage)?.Text ?? "";
    }
}
