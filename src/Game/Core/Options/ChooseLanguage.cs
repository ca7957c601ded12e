using Tarnhook.Content;
using Tarnhook.Loading;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Options;

/// <summary>The languages to choose from.</summary>
public sealed record ChooseLanguageModel(
    IReadOnlyList<LanguageContentModel> AllLanguages,
    LanguageContentModel CurrentLanguage
) : IModel;

/// <summary>Another language takes another start, which it offers.</summary>
public sealed class ChooseLanguageWindowState
    : BaseWindowState<
        ChooseLanguageWindowState,
        ChooseLanguageController,
        ChooseLanguageWindow,
        ChooseLanguageModel,
        PlayerSettingsContext
    >;

public sealed class ChooseLanguageWindow : BaseMainView<ChooseLanguageModel>
{
    const float RowHeight = 84;

    public required TkButton closeButton;
    public required ScrollArea languageSelection;

    public OrderedDelegate<LanguageContentModel> LanguageSelected { get; } = new();

    protected override void OnModelChanged(ChooseLanguageModel? oldModel, ChooseLanguageModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        foreach (var old in languageSelection.Content.Children.ToArray())
            old.DestroyNow();
        var y = 0f;
        foreach (var language in newModel.AllLanguages)
        {
            var tone = language == newModel.CurrentLanguage ? Skin.Green : Skin.Blue;
            var button = languageSelection.Content.Button(
                Top(RowHeight - 14).Inset(8, 0, 8, 0).Up(-y),
                tone,
                language.TranslationId
            );
            button.OnClick.AddListener(() => LanguageSelected.Invoke(language));
            y += RowHeight;
        }
        languageSelection.Content.SetSize(null, y);
    }

    [Window(typeof(ChooseLanguageWindowState), Size = WindowSize.POPUP)]
    static readonly Template<ChooseLanguageWindow> Window = new(
        "settings/language",
        ui =>
        {
            ui.Place(Fill);
            ui.Add(new Box { Tint = Skin.Shade });
            var popup = ui.Popup(Centre(760, 400), "settings.language");
            ui.PopsUp(popup);
            return new() { closeButton = popup.Close, languageSelection = popup.Scroll(Fill.Inset(56, 84, 56, 44)) };
        }
    )
    {
        Open = Examples.Window<ChooseLanguageWindowState, ChooseLanguageModel>(_ =>
            new([.. LiveContent.AllLanguages], LiveContent.GetLanguage(Phrasel.Language))
        ),
    };
}

public sealed class ChooseLanguageController
    : BaseMainController<ChooseLanguageWindow, ChooseLanguageModel, PlayerSettingsContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.closeButton.OnClick, Context.GoBackToPreviousState);
        Dispatcher.RegisterEvent<LanguageContentModel>(View.LanguageSelected, OnLanguageChosen);
    }

    void OnLanguageChosen(LanguageContentModel language)
    {
        if (language == Model.CurrentLanguage)
            Context.GoBackToPreviousState();
        else
            Context.ChangeState<ReloadPopupWindowState, ReloadPopupModel>(
                new(language.TranslationId, "languageChangedMessage", "language changed", () => Speak(language))
            );
    }

    void Speak(LanguageContentModel language)
    {
        Context.Game.PlayerPreferencesManager.Preferences.Language = language.Code;
        Context.Game.PlayerPreferencesManager.NotifyPlayerPreferenceUpdate(
            PlayerPreference.LANGUAGE,
            Model.CurrentLanguage.Code,
            language.Code
        );
    }
}
