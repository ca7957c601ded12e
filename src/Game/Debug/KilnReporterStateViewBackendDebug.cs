/*
 * Fetches the list of commands from the server on the first visit and fills the dropdown with it.
 * Choosing a command rebuilds the parameter rows, and the send button reads those rows back into a
 * request. The rows in cmdParams therefore have to belong to the command that is chosen at that
 * moment. The list is not asked for again while the view lives.
 */
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Debug;

/// <summary>
/// The commands that the game server has for developers: one is chosen, its values are typed, and it is sent. What they do
/// is the server's affair, and is seen by what it tells afterwards.
/// </summary>
public sealed class KilnReporterStateViewBackendDebug : KilnReporterState
{
    /// <summary>
    /// The rows now in contentPanel, in the order of the command's parameters; SendCommand takes
    /// its values from here.
    /// </summary>
    readonly List<BackendDebugParamRow> cmdParams = new(5);
    IReadOnlyList<DebugCommand> commands = [];

    public required TkButton closeButton;
    public required Node contentPanel;
    public required ReportDropdownButton selectCommandDropdown;
    public required ReportLabel selectCommandDescription;

    static readonly DebugCommand[] example =
    [
        new()
        {
            id = "Maker.GoTo",
            description = "Sets the clock of the server forward to this hour of the next such day",
            parameters =
            {
                new() { id = "day", description = "String" },
                new() { id = "hour", description = "Int32" },
            },
        },
        new() { id = "Maker.Wait", description = "" },
    ];

    public static readonly Template<KilnReporterStateViewBackendDebug> Template = new(
        "debug/backend",
        ui =>
        {
            ui.Place(Fill);
            ui.Add(new Box { Tint = Skin.Shade });
            var popup = ui.Stage().Popup(Centre(1500, 880));
            popup.Title.Text = "BE TEST";
            // Handed to the dropdown below; the click that sends is later attached through the
            // dropdown's own button field.
            var send = popup.Button(Spot(1, 0, 320, 92).Inset(0, 0, 60, 40), Skin.Green);
            send.Text(Fill.Inset(22, 0, 22, 4), Skin.Text.Button.Edged(Skin.Green.Deep), "Send");
            return new()
            {
                closeButton = popup.Close,
                selectCommandDropdown = ReportDropdownButton.Create(popup.Node, Left(560).Inset(50, 80, 0, 40), send),
                selectCommandDescription = ReportLabel.Create(popup.Node, Top(150).Inset(660, 80, 60, 0)),
                contentPanel = ReportDropdownButton.Rows(popup.Node, Fill.Inset(660, 250, 60, 160), 12),
            };
        }
    )
    {
        Example = view => view.ShowDebugElements(example),
    };

    public override void OnStateFirstEnter()
    {
        base.OnStateFirstEnter();
        selectCommandDropdown.ClearOptions();
        // Not awaited: the view comes up with an empty dropdown, and the commands appear once the
        // reply is there.
        MainThread.Forget(GetDebugCommandsListAndPopulateElements());
    }

    async Task GetDebugCommandsListAndPopulateElements() =>
        ShowDebugElements(
            (
                await Game.ConnectionManager.SendDataAndRegister<GetDebugCommandListReply>(
                    new GetDebugCommandListRequest()
                )
            ).commands
        );

    /// <summary>
    /// Meant to run once for a view, since each call with commands adds another listener for
    /// sending.
    /// </summary>
    void ShowDebugElements(IReadOnlyList<DebugCommand> all)
    {
        commands = all;
        selectCommandDropdown.SetOptions(commands.Select(command => command.id ?? ""));
        // With no commands there is nothing to choose: selecting index 0 would reach past the end
        // of the list.
        if (commands.Count == 0)
            return;
        // Set before the first value is chosen, so that this choice can already bring up its
        // details.
        selectCommandDropdown.OnValueChange = index => ShowDetailsForCommand(commands[index]);
        selectCommandDropdown.SetValue(0);
        // The index is read at the click, not now, so the command sent is the one chosen last.
        selectCommandDropdown.button.OnClick.AddListener(() => SendCommand(commands[selectCommandDropdown.GetValue()]));
    }

    void ShowDetailsForCommand(DebugCommand command)
    {
        // The old rows go first; otherwise their values would be sent along with the next command.
        ClearContentPanel();
        selectCommandDescription.Title = command.id ?? "";
        selectCommandDescription.Value = command.description ?? "";
        foreach (var parameter in command.parameters)
        {
            var row = BackendDebugParamRow.Create(contentPanel);
            // Each row starts empty, so values typed for one command are lost when another is
            // chosen.
            row.Setup(parameter.id ?? "", parameter.description ?? "", "");
            cmdParams.Add(row);
        }
    }

    /// <summary>
    /// Both steps are needed: destroying the nodes takes the rows off the panel, and clearing the
    /// list keeps them out of the next request.
    /// </summary>
    void ClearContentPanel()
    {
        foreach (var row in cmdParams)
            row.Node.Destroy();
        cmdParams.Clear();
    }

    /// <summary>
    /// Sends each value as the text that was typed, blank ones included; nothing here checks it
    /// against the type in the description.
    /// </summary>
    void SendCommand(DebugCommand command)
    {
        var request = new SendDebugCommandRequest { id = command.id };
        request.parameterValues.AddRange(
            cmdParams.Select(row => new DebugCommandParameterValue { id = row.GetId(), value = row.GetValue() })
        );
        // For the log alone: a day of "Monday" and an hour of "6" give "day:Monday ; hour:6 ; ".
        var summary = string.Concat(request.parameterValues.Select(value => $"{value.id}:{value.value} ; "));
        Log.Info($"Debug Command {command.id} Sending with {request.parameterValues.Count} params: {summary}");
        // Waits for no reply, unlike the request for the list.
        Game.ConnectionManager.SendData(request);
    }
}

/// <summary>One value of a command: its name, what it is, and a line to type it.</summary>
public sealed class BackendDebugParamRow : Component
{
    public required ReportLabel idText;
    public required ReportLabel descriptionText;
    public required ReportStringInputButton valueInputField;

    public void Setup(string paramID, string description, string defaultInputValue)
    {
        // The label is also the store of the id: GetId reads it back for the request, so text
        // added for looks would be sent to the server.
        idText.Title = paramID;
        descriptionText.Value = description;
        valueInputField.Value = defaultInputValue;
    }

    public string GetId() => idText.Title;

    public string GetValue() => valueInputField.Value;

    /// <summary>
    /// Makes the row with its three parts side by side, but without content; Setup has to follow
    /// before the id and value are of use.
    /// </summary>
    public static BackendDebugParamRow Create(Node panel)
    {
        var row = panel.Child(Centre(780, 74), "Parameter");
        return row.Add(
            new BackendDebugParamRow
            {
                idText = ReportLabel.Create(row, Left(200).Inset(0, 14, 0, 14)),
                descriptionText = ReportLabel.Create(row, Left(160).Inset(210, 14, 0, 14), titleHeight: 0),
                valueInputField = ReportStringInputButton.Create(row, Fill.Inset(380, 4, 0, 4)),
            }
        );
    }
}
