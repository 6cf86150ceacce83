// Each case runs in a process of its own: what one leaves behind, a window, a player, memory, would weigh on the next.

#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <memory>
#include <sstream>
#include <string>
#include <vector>

namespace {

/// Runs the cases that the options choose, or only those of a name. False when one of them has crashed.
bool Run(std::vector<char*> options, const std::string& name = "")
{
    if (const pid_t child = fork()) {
        int status = 0;
        waitpid(child, &status, 0);
        return status == 0;
    }
    int count = int(options.size());
    options.push_back(nullptr);
    benchmark::Initialize(&count, options.data());
    if (benchmark::ReportUnrecognizedArguments(count, options.data())) std::exit(1);
    if (name.empty()) {
        benchmark::RunSpecifiedBenchmarks();
    } else {
        std::ostringstream machine;  // the same each time
        std::unique_ptr<benchmark::BenchmarkReporter> reporter(benchmark::CreateDefaultDisplayReporter());
        reporter->SetErrorStream(&machine);
        benchmark::RunSpecifiedBenchmarks(reporter.get(), "^" + name + "$");
    }
    std::exit(0);
}

/// The names of the cases, a line each.
std::string List(std::vector<char*> options)
{
    static char list[] = "--benchmark_list_tests";
    options.push_back(list);
    FILE* names = std::tmpfile();
    const int console = dup(STDOUT_FILENO);
    dup2(fileno(names), STDOUT_FILENO);
    const bool isListed = Run(options);
    dup2(console, STDOUT_FILENO);
    close(console);
    std::string lines(size_t(lseek(fileno(names), 0, SEEK_END)), ' ');
    const ssize_t got = pread(fileno(names), lines.data(), lines.size(), 0);
    std::fclose(names);
    return isListed && got > 0 ? lines : "";
}

}  // namespace

int main(int argc, char** argv)
{
    const std::vector<char*> options(argv, argv + argc);
    std::istringstream names(List(options));
    bool isWell = true, isAny = false;
    for (std::string name; std::getline(names, name); isAny = true)
        if (!Run(options, name)) {
            std::fprintf(stderr, "%s has failed\n", name.c_str());
            isWell = false;
        }
    return isWell && isAny ? 0 : 1;
}
