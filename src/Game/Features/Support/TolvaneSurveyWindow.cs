using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Support;

/// <summary>One question, and some answers of which one is chosen.</summary>
public sealed class TolvaneSurveyState
    : BaseWindowState<
        TolvaneSurveyState,
        TolvaneSurveyController,
        TolvaneSurveyView,
        TolvaneSurveyModel,
        TarnhookContext
    >;

/// <inheritdoc cref="TolvaneSurveyState"/>
public sealed class TolvaneSurveyController : BaseMainController<TolvaneSurveyView, TolvaneSurveyModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.sendButton.OnClick, () => SendSurveyResult(skipped: false));
        Dispatcher.RegisterEvent(View.cancelButton.OnClick, () => SendSurveyResult(skipped: true));
    }

    void SendSurveyResult(bool skipped)
    {
        Context.Game.TolvaneSurveyManager.SendSurveyData(Model.Id, View.SelectedOption.Value?.Id, skipped);
        Result = true;
        Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="TolvaneSurveyState"/>
public sealed class TolvaneSurveyView : TkMainView<TolvaneSurveyModel>
{
    public required PhraselText title;
    public required PhraselText subtitle;
    public required PhraselText description;
    public required ViewContainer textOptions;
    public required ViewContainer graphicOptions;
    public required TkButton sendButton;
    public required TkButton cancelButton;

    [States("on", "off")]
    public required TarnhookStateSwitch surveyAnswersWithImageStateSwitch;

    public UpdatableModel<TolvaneSurveyOptionModel?> SelectedOption { get; } = new(null);

    [Window(typeof(TolvaneSurveyState), Size = WindowSize.POPUP)]
    public static readonly Template<TolvaneSurveyView> Window = new(
        "support/survey",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1240, 760), face: Ground.Water);
            var graphic = popup.List(Fill.Inset(40, 230, 40, 130), Flow.Right(20).InMiddle());
            var text = popup.List(Fill.Inset(220, 220, 220, 130), Flow.Down(14).InMiddle());
            var cancel = popup.Button(Spot(0, 0, 300, 84).Inset(60, 0, 0, 26), Colour.White with { A = 0 });
            cancel.Phrase(Fill, Skin.Text.Value.In(Skin.Quiet), "survey.skip");
            return new()
            {
                closeButton = popup.Close,
                title = popup.Title.Node.Add(new PhraselText()),
                subtitle = popup.Phrase(Top(60).Inset(60, 124, 60, 0), Skin.Text.Value.Edged()),
                description = popup.Phrase(Top(44).Inset(60, 180, 60, 0), Skin.Text.Body.Sized(28)),
                graphicOptions = graphic,
                textOptions = text,
                sendButton = popup.FootButton(Skin.Blue, "send").AsMain(),
                cancelButton = cancel,
                surveyAnswersWithImageStateSwitch = ui.Switch("on", "off")
                    .Show(graphic.Node.Parent!, "on")
                    .Show(text.Node.Parent!, "off"),
            };
        }
    )
    {
        Open = Examples.Window<TolvaneSurveyState, TolvaneSurveyModel>(game =>
            game.TolvaneSurveyManager.GetSurveyModel("survey.why")
        ),
    };

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(SelectedOption, option => sendButton.Interactable = option is not null);
    }

    protected override void OnModelChanged(TolvaneSurveyModel? oldModel, TolvaneSurveyModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        title.Setup(newModel.Content.TitleTranslationId);
        subtitle.Setup(newModel.Content.SubtitleTranslationId);
        description.Setup(newModel.Content.DescriptionTranslationId);
        SelectedOption.Value = null;
        surveyAnswersWithImageStateSwitch.Show(newModel.IsSurveyGraphic);
        var (room, option) = newModel.IsSurveyGraphic
            ? (graphicOptions, TolvaneSurveyOptionView.Graphic)
            : (textOptions, TolvaneSurveyOptionView.Line);
        room.Setup(
            new TkUniformListAdapter<TolvaneSurveyOptionModel>(option, newModel.SurveyOptions).WithPreSetupAction(
                element => ((TolvaneSurveyOptionView)element).Selected = SelectedOption
            )
        );
    }
}

/// <summary>An answer.</summary>
public sealed class TolvaneSurveyOptionView : BaseElement<TolvaneSurveyOptionModel>
{
    public required PhraselText questionText;
    public LoadableImage? questionImage;
    public required TkButton answerChosenButton;

    [States("on", "off")]
    public required TarnhookStateSwitch playerAnsweredStateSwitch;

    /// <summary>Of all answers together.</summary>
    public UpdatableModel<TolvaneSurveyOptionModel?>? Selected { get; set; }

    public static readonly Template<TolvaneSurveyOptionView> Graphic = new(
        "support/answer",
        ui =>
        {
            ui.Place(Centre(270, 380));
            var tile = ui.Tile(Fill.Inset(6, 6, 6, 6), Skin.Tile);
            return new()
            {
                answerChosenButton = tile,
                questionImage = tile.Image(Spot(.5f, 1, 180, 180).Inset(0, 40, 0, 0)),
                questionText = tile.Phrase(
                    Bottom(120).Inset(16, 0, 16, 0).Up(14),
                    Skin.Text.Value.Sized(32) with
                    {
                        Wrap = true,
                    }
                ),
                playerAnsweredStateSwitch = ui.Switch("on", "off").Show(tile.ChosenRim(), "on"),
            };
        }
    );

    public static readonly Template<TolvaneSurveyOptionView> Line = new(
        "support/answer-line",
        ui =>
        {
            ui.Place(Centre(780, 104));
            var tile = ui.Tile(Fill.Inset(6, 6, 6, 6), Skin.Tile);
            return new()
            {
                answerChosenButton = tile,
                questionText = tile.Phrase(Fill.Inset(30, 0, 30, 0), Skin.Text.Value),
                playerAnsweredStateSwitch = ui.Switch("on", "off").Show(tile.ChosenRim(), "on"),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(answerChosenButton.OnClick, () => Selected?.Value = Model);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        if (Selected is not null)
            ModelObserver.Observe(Selected, option => playerAnsweredStateSwitch.Show(option == Model));
    }

    protected override void OnModelChanged(TolvaneSurveyOptionModel? oldModel, TolvaneSurveyOptionModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        questionText.Setup(newModel.TranslationId);
        questionImage.Live?.Setup(newModel.Icon);
    }
}
