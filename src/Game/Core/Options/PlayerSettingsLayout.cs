using Tarnhook.Features.Account;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Options;

static class PlayerSettingsLayout
{
    const float Row = 78;

    static readonly TextStyle OnButton = Skin.Text.Button.Sized(34).Edged(Skin.Blue.Deep);

    [Window(typeof(PlayerSettingsWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<PlayerSettingsView> Window = new("settings/window", Build)
    {
        Open = Examples.Window<PlayerSettingsWindowState, PlayerSettingsModel>(game =>
            new(game.PlayerPreferencesManager.Preferences, game.PlayerManager.PlayerNumber)
        ),
    };

    static PlayerSettingsView Build(Node ui)
    {
        ui.Place(Fill);
        var popup = ui.PopupWindow(Centre(1440, 790), "settings.title", thing: "settings");

        var (heard, seen) = (
            Column(popup, Left(660).Inset(44, 76, 0, 230)),
            Column(popup, Right(660).Inset(0, 76, 44, 230))
        );
        var (sound, music) = (heard.Toggle("settings.sound"), heard.Toggle("settings.music"));
        var (effectsVolume, musicVolume, airVolume) = (
            heard.Slider("settings.volume.effects"),
            heard.Slider("settings.volume.music"),
            heard.Slider("settings.volume.air")
        );
        var language = heard.Line("settings.language").Button(Spot(1, .5f, 300, 64), Skin.Blue);
        var screen = seen.Toggle("settings.fullScreen");
        var quality = seen.Line("settings.quality").Button(Spot(1, .5f, 300, 64), Skin.Blue);
        var (reel, units, vip) = (
            seen.Toggle("settings.holdToReel"),
            seen.Toggle("settings.kilograms"),
            seen.Toggle("settings.vipBadge")
        );
        // Where one signs in there is a store, and that brings the links.
        var last = seen.Next();
        var qualities = new Choices(popup.Popover(Spot(1, 1, 420, 0).Inset(0, 236, 72, 0), quality, new(1, 1)));

        var diary = popup.Panel(Bottom(96).Inset(44, 0, 44, 0).Up(118), Skin.Well).Node;
        diary.Phrase(Top(44).Inset(32, 8, 170, 0), Skin.Text.Value.Sized(33).ToLeft, "settings.diary");

        var foot = popup.Child(Bottom(84).Inset(60, 0, 60, 0).Up(6));
        foot.Phrase(Left(60), Skin.Text.Label.ToLeft, "settings.id");
        var copy = foot.Button(Left(150).High(50).Along(66), Skin.Blue);
        var delete = foot.Button(Left(270).High(50).Along(236), Colour.White with { A = 0 });
        delete.Phrase(Fill, Skin.Text.Label, "deleteAccount");
        var question = foot.Button(Right(300).High(64).Along(-12), Skin.Blue);
        question.Phrase(Fill.Inset(20, 0, 20, 6), OnButton, "settings.help");
        var help = new Choices(popup.Popover(Spot(1, 0, 420, 0).Inset(0, 0, 72, 92), question, new(1, 0)));
        return new()
        {
            closeButton = popup.Close,
            soundButton = sound,
            effectsVolume = effectsVolume,
            musicVolume = musicVolume,
            airVolume = airVolume,
            musicButton = music,
            fullScreenButton = screen,
            qualityButton = quality,
            currentQualityText = quality.Text(Fill.Inset(20, 0, 20, 6), OnButton),
            qualities = qualities.Panel,
            qualityButtons =
            [
                (QualityLevel.NONE, qualities.Add("settings.quality.automatic")),
                (QualityLevel.GOOD, qualities.Add("settings.quality.rich")),
                (QualityLevel.SIMPLE, qualities.Add("settings.quality.simple")),
                (QualityLevel.FASTEST, qualities.Add("settings.quality.sparing")),
            ],
            gameModeToggle = reel,
            measurementSystemToggle = units,
            diaryToggle = diary.Toggle(Spot(1, .5f, 108, 56).Along(-28)),
            diaryText = diary.Text(Bottom(38).Inset(32, 0, 170, 10), Skin.Text.Label.Sized(25).ToLeft),
            languageButton = language,
            currentLanguageText = language.Text(Fill.Inset(20, 0, 20, 6), OnButton),
            vipStatusButton = vip,
            helpButton = question,
            help = help.Panel,
            openHelpCenterButton = help.Add("settings.howToPlay"),
            talkButton = help.Add("settings.help.talk"),
            openFBGroupButton = help.Add("settings.help.group"),
            discordButton = help.Add("settings.help.discord"),
            privacyPolicyButton = help.Add("readTermsofUse"),
            adoButton = help.Add("readAdo"),
            restoreTransactionsButton = help.Add("settings.help.restore"),
            copyUserIdButton = copy,
            playerIdText = copy.Text(
                Fill.Inset(12, 0, 12, 4),
                Skin.Text.Button.Sized(28).Edged(Skin.Blue.Deep) with
                {
                    KeepsDigits = true,
                }
            ),
            deleteAccountButton = delete,
            loginDevice = last.Put(LoginDeviceElement.Row, Fill),
            linksToggle = Rows.Name(last.Child(Fill, "Links"), "settings.links").Toggle(Spot(1, .5f, 108, 56)),
            versionText = foot.Text(Right(200).Along(-336), Skin.Text.Label.ToRight with { KeepsDigits = true }),
        };
    }

    static Rows Column(PopupPanel popup, At at) => new(popup.Panel(at, Skin.Well).Node);

    /// <summary>What a panel offers, one below the other; it is as high as those that are there.</summary>
    readonly struct Choices
    {
        readonly Node list;

        public Choices(TooltipElement panel)
        {
            Panel = panel;
            list = panel.Body.Child(Fill.Inset(14, 14, 14, 14), "Choices");
            list.Add(new VerticalGroup { Spacing = 8 });
        }

        public TooltipElement Panel { get; }

        public TkButton Add(string key) => list.Button(Spot(0, 1, 392, 64), Skin.Blue, key);
    }

    /// <summary>Lines from the top down, each with a name and something to change.</summary>
    sealed class Rows(Node column)
    {
        float next = 6;

        public Node Next()
        {
            var line = column.Child(Top(Row).Inset(32, 0, 28, 0).Up(-next));
            next += Row;
            return line;
        }

        public Node Line(string key) => Name(Next(), key);

        public static Node Name(Node line, string key)
        {
            line.Phrase(Fill.Inset(0, 0, 310, 0), Skin.Text.Value.Sized(33).ToLeft, key);
            return line;
        }

        public ToggleButton Toggle(string key) => Line(key).Toggle(Spot(1, .5f, 108, 56));

        public VolumeSlider Slider(string key) => VolumeSlider.Build(Line(key).Child(Spot(1, .5f, 290, 56), "Volume"));
    }
}
