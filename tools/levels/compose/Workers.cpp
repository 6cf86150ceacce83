/*
 * Hands numbered tasks to forked processes through a shared mapping: a counter from which each
 * child draws its next task, and behind it one answer slot per task. The parent plays no part in
 * the work; it waits for its children, copies the slots into vectors in task order, and throws if
 * a child ended badly.
 */
#include "tools/levels/compose/Workers.h"

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cstdio>
#include <exception>
#include <new>
#include <stdexcept>

namespace compose {

namespace {

// Fixed in size and free of pointers, because a vector's storage would stay in the child's own
// memory.
struct Answer {
    std::array<float, 16> Numbers;
    std::size_t Count;
};

}  // namespace

std::vector<std::vector<float>> Distribute(
    int count, int processes, const std::function<std::vector<float>(int task, playtest::AutoPlayer& player)>& work)
{
    // The counter's part keeps the size above zero, as mmap demands, even when count is 0.
    const std::size_t size = sizeof(std::atomic<int>) * 16 + sizeof(Answer) * std::size_t(count);
    void* memory = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) throw std::bad_alloc();
    auto* next = new (memory) std::atomic<int>(0);
    auto* answers = reinterpret_cast<Answer*>(next + 16);
    // Flushed before forking, or each child would print its copy of the buffered output again.
    std::fflush(nullptr);
    for (int process = 0; process < std::min(processes, count); ++process) {
        if (fork() != 0) continue;
        int status = 1;
        try {
            playtest::AutoPlayer player;
            for (int task = (*next)++; task < count; task = (*next)++) {
                const std::vector<float> numbers = work(task, player);
                Answer& answer = answers[task];
                answer.Count = std::min(numbers.size(), answer.Numbers.size());
                std::copy_n(numbers.begin(), answer.Count, answer.Numbers.begin());
            }
            status = 0;
        } catch (const std::exception& fault) {
            std::fprintf(stderr, "%s\n", fault.what());
        }
        std::fflush(nullptr);
        // Skips the exit handlers and static destructors inherited from the parent.
        _exit(status);
    }
    bool failed = false;
    for (int status; wait(&status) > 0;)
        failed |= status != 0;
    std::vector<std::vector<float>> results;
    for (int task = 0; task < count; ++task)
        results.emplace_back(answers[task].Numbers.begin(), answers[task].Numbers.begin() + long(answers[task].Count));
    munmap(memory, size);
    if (failed) throw std::runtime_error("a process failed");
    return results;
}

}  // namespace compose
