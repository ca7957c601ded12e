using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>A water's licence as a card: its picture, its number, and whose it is.</summary>
public sealed class FisheryCardController : BaseController<FisheryCardView, FisheryModel, GearContext>
{
    readonly PlayerAvatarController avatarController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        var profile = Context.Game.PlayerManager.Player.Profile;
        View.playerName.Text = Label.Escape(profile.Name);
        SetupChild(avatarController, View.AvatarView, profile);
    }
}

/// <inheritdoc cref="FisheryCardController"/>
public sealed class FisheryCardView : BaseView<FisheryModel>
{
    public LoadableImage? picture;

    /// <summary>In place of a picture: the water fades into the paper.</summary>
    public GroundFace? sky;
    public required Label playerName;
    public required PhraselText fisheryName;

    /// <summary>Not where a level stands close by.</summary>
    public Label? fisheryNumber;
    public required PlayerAvatarView avatar;

    [States("on", "off")]
    public required TarnhookStateSwitch isPremiumStateSwitch;

    bool forcedPremium;

    public PlayerAvatarView AvatarView => avatar;

    /// <summary>Golden whatever the player has.</summary>
    public void ForcePremium(bool force)
    {
        forcedPremium = force;
        if (Model is not null)
            Show();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
        if (Model.ExtendedGearModel is { } gear)
            ModelObserver.Observe(gear, Show);
    }

    protected override void OnModelChanged(FisheryModel? oldModel, FisheryModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        picture.Live?.Setup(newModel.LargeIcon?.ToDefaultEntry());
        sky.Live?.Show(newModel.SmallIcon);
        fisheryName.Setup(newModel.TranslationId);
        fisheryNumber?.Text = $"{newModel.Index + 1}";
    }

    void Show() => isPremiumStateSwitch.Show(forcedPremium || Model.ExtendedGearModel is { IsPremium: true });

    /// <summary>The head of a sheet: the sky of the water, who fishes there, a seal.</summary>
    public static readonly Template<FisheryCardView> Head = new(
        "perks/licence-head",
        ui =>
        {
            ui.Place(Centre(1190, 760));
            var sky = ui.Child(Top(330).Inset(18, 18, 18, 0), "Sky")
                .Add(
                    new GroundFace(Ground.Water)
                    {
                        Line = .96f,
                        IsFading = true,
                        Tint = Colour.White with { A = .62f },
                    }
                );
            var golden = Frame(ui, 0, 10, Colour.Hex("#E8A21C"));
            Frame(ui, 16, 2, Skin.Pencil with { A = .7f });
            Frame(ui, 23, 1.5f, Skin.Pencil with { A = .7f });
            var photo = ui.Panel(Spot(0, 1, 216, 252).Inset(54, 58, 0, 0), Skin.Sheet with { Grain = false });
            photo.Node.Euler = new(0, 0, 2);
            photo.Panel(Top(176).Inset(14, 14, 14, 0), Skin.Tile with { Radius = 4, Shadow = 0, Edge = 0 });
            var crown = ui.Icon(Spot(0, 1, 76, 76).Inset(230, 24, 0, 0), "crown");
            crown.Node.Euler = new(0, 0, -14);
            var postmark = ui.Picture(Spot(0, 1, 124, 74).Inset(192, 158, 0, 0), "gear/postmark");
            (postmark.Mode, postmark.CatchesPointer) = (PictureMode.Contain, false);
            var seal = ui.Picture(Spot(1, 1, 176, 208).Inset(0, 76, 54, 0), "gear/wax-seal");
            (seal.Mode, seal.CatchesPointer) = (PictureMode.Contain, false);
            seal.Icon(Top(66).Up(-43).Along(-4), "hook");
            ui.Phrase(
                Top(76).Inset(306, 54, 250, 0),
                Skin.Text.Title.Sized(62).ToLeft.In(Skin.OnPaper).Edged(Skin.Cream),
                "licence.title"
            );
            return new()
            {
                sky = sky,
                fisheryName = ui.Phrase(
                    Top(42).Inset(308, 130, 250, 0),
                    Skin.Text.Value.Sized(34).ToLeft.In(Skin.OnPaper),
                    ""
                ),
                avatar = photo.Put(PlayerAvatarView.Element, Top(160).Wide(160).Up(-22)),
                playerName = photo.Text(Bottom(54).Inset(10, 0, 10, 4), Skin.Text.Value.Sized(31).In(Skin.OnPaper)),
                isPremiumStateSwitch = ui.Switch("on", "off").Show(golden, "on").Show(crown, "on"),
            };
        }
    );

    static Box Frame(Node ui, float inset, float width, Colour colour)
    {
        var frame = ui.Box(Fill.Inset(inset, inset, inset, inset), Colour.White with { A = 0 });
        (frame.Radius, frame.Border, frame.BorderColour, frame.CatchesPointer) = (8, width, colour, false);
        return frame;
    }

    public static readonly Template<FisheryCardView> Card = new(
        "perks/licence",
        ui =>
        {
            ui.Place(Centre(480, 290));
            var look = Skin.Tile with { Radius = 30, Shadow = 10 };
            var plain = ui.Panel(Fill, look);
            var golden = ui.Panel(Fill, look with { Top = Skin.Gold.Light, Bottom = Skin.Gold.Body });
            var water = ui.Panel(Fill.Inset(14, 14, 14, 96), look with { Radius = 20, Shadow = 0 });
            var number = ui.Panel(Spot(1, 1, 64, 64).Inset(0, 26, 26, 0), Skin.Label);
            var crown = ui.Icon(Spot(0, 1, 64, 64).Along(24).Up(-20), "crown");
            return new()
            {
                picture = water.Image(Fill.Inset(4, 4, 4, 4)),
                fisheryName = water.Phrase(Bottom(56).Inset(16, 0, 16, 0).Up(6), Skin.Text.Title.Sized(38).Edged()),
                fisheryNumber = number.Text(Fill, Skin.Text.Value),
                avatar = ui.Put(PlayerAvatarView.Element, Spot(0, 0, 76, 76).Along(20).Up(12)),
                playerName = ui.Text(Bottom(60).Inset(112, 0, 20, 0).Up(20), Skin.Text.Value.Sized(36).Edged().ToLeft),
                isPremiumStateSwitch = ui.Switch("on", "off").Show(golden, "on").Show(crown, "on").Show(plain, "off"),
            };
        }
    );
}
