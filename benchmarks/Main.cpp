/*
 * Runs the benchmarks and prints one line for each pair, with both times and their quotient.
 * ReportRuns files a result under the name before the last slash plus its arguments and prints as
 * soon as both halves are there, so it does not matter which comes first. An error in a run makes
 * main return 1, unknown arguments 2.
 */
#include <benchmark/benchmark.h>

#include <cstdio>
#include <map>
#include <string>

// Benchmarks come in pairs: one named "Something/ours" and one named "Something/" and the other library. Each
// pair is one line.
namespace
{

std::string TimeText(double seconds)
{
    const struct
    {
        double seconds;
        const char* name;
    } units[] = {{1, "s"}, {1e-3, "ms"}, {1e-6, "us"}, {1e-9, "ns"}};
    char text[32];
    // Takes the largest unit that gives at least 1, so 0.0025 becomes 2.5 ms; nanoseconds take
    // whatever is smaller.
    for (const auto& unit : units)
        if (seconds >= unit.seconds || unit.seconds == 1e-9)
        {
            std::snprintf(text, sizeof text, "%.3g %s", seconds / unit.seconds, unit.name);
            break;
        }
    return text;
}

class PairReporter : public benchmark::BenchmarkReporter
{
public:
    bool ReportContext(const Context&) override
    {
        std::printf("%-36s %10s %10s %-14s %s\n", "benchmark", "ours", "other", "", "ours / other");
        return true;
    }

    void ReportRuns(const std::vector<Run>& runs) override
    {
        for (const Run& run : runs)
        {
            if (run.error_occurred)
            {
                std::printf("%s: %s\n", run.benchmark_name().c_str(), run.error_message.c_str());
                m_bFailed = true;
                continue;
            }
            // Aggregates such as means over repetitions are left out, and a run without iterations
            // would divide by zero below.
            if (run.run_type != Run::RT_Iteration || run.iterations == 0)
                continue;
            const std::string& name = run.run_name.function_name;
            const size_t slash = name.rfind('/');
            // Arguments keep pairs of different sizes apart: "Small textured triangles/ours" with
            // 8 goes under "Small textured triangles 8".
            const std::string arguments = run.run_name.args.empty() ? "" : " " + run.run_name.args;
            Pair& pair = m_Pairs[name.substr(0, slash) + arguments];
            // A name without a slash is kept whole and counts as the other side, with an empty
            // library.
            const std::string library = slash == std::string::npos ? "" : name.substr(slash + 1);
            const double seconds = run.real_accumulated_time / static_cast<double>(run.iterations);
            if (library == "ours")
                pair.ours = seconds;
            else
            {
                pair.other = seconds;
                pair.library = library;
            }
            // Zero stands for a half that has not come yet.
            if (pair.ours > 0 && pair.other > 0)
                std::printf("%-36s %10s %10s %-14s %.2f\n", (name.substr(0, slash) + arguments).c_str(),
                    TimeText(pair.ours).c_str(), TimeText(pair.other).c_str(), pair.library.c_str(),
                    pair.ours / pair.other);
            std::fflush(stdout);
        }
    }

    bool Failed() const { return m_bFailed; }

private:
    struct Pair
    {
        double ours = 0; // seconds
        double other = 0;
        std::string library;
    };
    std::map<std::string, Pair> m_Pairs;
    bool m_bFailed = false;
};

} // namespace

int main(int count, char** arguments)
{
    benchmark::Initialize(&count, arguments);
    if (benchmark::ReportUnrecognizedArguments(count, arguments))
        return 2;
    PairReporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
    return reporter.Failed() ? 1 : 0;
}
