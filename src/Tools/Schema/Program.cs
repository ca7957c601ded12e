namespace Tarnhook.Tools.Schema;

static class Program
{
    static int Main(string[] args) => 0;
}
