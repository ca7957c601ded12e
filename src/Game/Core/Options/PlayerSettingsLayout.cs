using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Options;

static class PlayerSettingsLayout
{
    const float Row = 88;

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
        ui.Add(new Box { Tint = Skin.Shade });
        var popup = ui.Popup(Centre(880, 760), "settings.title");
        ui.PopsUp(popup);

        var rows = popup.Panel(Fill.Inset(44, 76, 44, 96), Skin.Well).Node;
        var next = 8f;
        Node Line(string key)
        {
            var line = rows.Child(Top(Row).Inset(32, 0, 28, 0).Up(-next));
            next += Row;
            line.Phrase(Fill.Inset(0, 0, 330, 0), Skin.Text.Value.Sized(34).ToLeft, key);
            return line;
        }
        ToggleButton Toggle(string key) => Line(key).Toggle(Spot(1, .5f, 108, 56));

        var (sound, music, screen) = (
            Toggle("settings.sound"),
            Toggle("settings.music"),
            Toggle("settings.fullScreen")
        );
        var (reel, units) = (Toggle("settings.holdToReel"), Toggle("settings.kilograms"));
        var language = Line("settings.language").Button(Spot(1, .5f, 300, 68), Skin.Blue);

        var foot = popup.Child(Bottom(84).Inset(60, 0, 60, 0).Up(6));
        foot.Text(Left(60), Skin.Text.Label.ToLeft, "ID");
        var copy = foot.Button(Left(150).High(50).Along(44), Skin.Blue);
        return new()
        {
            closeButton = popup.Close,
            soundButton = sound,
            musicButton = music,
            fullScreenButton = screen,
            gameModeToggle = reel,
            measurementSystemToggle = units,
            languageButton = language,
            currentLanguageText = language.Text(
                Fill.Inset(20, 0, 20, 6),
                Skin.Text.Button.Sized(34).Edged(Skin.Blue.Deep)
            ),
            openHelpCenterButton = foot.Button(Spot(.5f, .5f, 300, 64).Along(20), Skin.Blue, "settings.howToPlay"),
            copyUserIdButton = copy,
            playerIdText = copy.Text(Fill.Inset(12, 0, 12, 4), Skin.Text.Button.Sized(28).Edged(Skin.Blue.Deep)),
            versionText = foot.Text(Right(180), Skin.Text.Label.ToRight),
        };
    }
}
