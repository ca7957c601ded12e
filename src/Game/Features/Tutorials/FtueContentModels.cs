using Tarnhook.Features.Tutorials;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Tutorials
{
    /// <summary>One thing that is taught, from its first step to its last.</summary>
    public sealed class FtueBlockContentModel
    {
        public FtueBlockContentModel(FtueBlockProto proto)
        {
            Id = proto.id ?? "";
            Enabled = proto.enabled;
            Steps = [.. proto.steps.Select(step => new FtueStepContentModel(step, this))];
            StartTriggers = FtueTriggerContentModel.From(proto.startTriggers);
            ResetTriggers = FtueTriggerContentModel.From(proto.resetTriggers);
            EndTriggers = FtueTriggerContentModel.From(proto.endTriggers);
        }

        public string Id { get; }
        public bool Enabled { get; }
        public List<FtueStepContentModel> Steps { get; }
        public List<FtueTriggerContentModel> StartTriggers { get; }
        public List<FtueTriggerContentModel> ResetTriggers { get; }
        public List<FtueTriggerContentModel> EndTriggers { get; }

        public bool TryGetStep(string id, out FtueStepContentModel? step) =>
            (step = Steps.Find(each => each.Id == id)) is not null;
    }

    /// <summary>One thing that the player is shown, until he has done it.</summary>
    public sealed class FtueStepContentModel(FtueStepProto proto, FtueBlockContentModel block)
    {
        public string Id { get; } = proto.id ?? "";
        public bool Enabled { get; } = proto.enabled;
        public List<FtueTriggerContentModel> StartTriggers { get; } = FtueTriggerContentModel.From(proto.startTriggers);
        public List<FtueTriggerContentModel> EndTriggers { get; } = FtueTriggerContentModel.From(proto.endTriggers);
        public List<FtueTriggerContentModel> ResetTriggers { get; } = FtueTriggerContentModel.From(proto.resetTriggers);
        public FtueBlockContentModel Block => block;
    }

    /// <summary>What a block or a step waits for.</summary>
    public sealed record FtueTriggerContentModel(
        FtueTriggerType Type,
        FtueTriggerOperation Operation,
        bool IsPersistent,
        string Value
    )
    {
        static readonly EnumMap<FtueTriggerTypeProto, FtueTriggerType> types = new EnumMap<
            FtueTriggerTypeProto,
            FtueTriggerType
        >().Otherwise(FtueTriggerType.None);
        static readonly EnumMap<FtueTriggerOperationProto, FtueTriggerOperation> operations = new();

        public static List<FtueTriggerContentModel> From(List<FtueTriggerProto> protos) =>
            [
                .. protos.Select(proto => new FtueTriggerContentModel(
                    types[proto.type],
                    operations[proto.@operator],
                    proto.isPersistent,
                    proto.value ?? ""
                )),
            ];
    }
}

namespace Tarnhook.Content
{
    // What new players are taught.
    public static partial class LiveContent
    {
        static readonly ContentTable<string, FtueBlockProto, FtueBlockContentModel> ftueBlocks = new(
            100,
            "ftueBlocks",
            c => c.ftueBlocksTable,
            r => r.id ?? "",
            r => new(r)
        );

        public static IReadOnlyCollection<FtueBlockContentModel> AllFtueBlocks => ftueBlocks.All;
    }
}
