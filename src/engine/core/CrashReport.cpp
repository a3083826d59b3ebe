#include "engine/core/CrashReport.h"

#include "engine/core/Kind.h"
#include "engine/core/RunningCall.h"

#include <algorithm>
#include <charconv>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <exception>
#include <execinfo.h>
#include <link.h>
#include <span>
#include <string_view>
#include <sys/wait.h>
#include <unistd.h>

// Everything here may run while the heap is broken or locked, so nothing allocates.
namespace {

constexpr int MostFrames = 60;

struct Program {
    char path[4096];
    uintptr_t shift; // of its addresses, from those in the file
    uintptr_t begin, end;
};
Program program;

void Print(std::string_view text)
{
    while (!text.empty()) {
        const ssize_t written = write(STDERR_FILENO, text.data(), text.size());
        if (written <= 0)
            return;
        text.remove_prefix(size_t(written));
    }
}

// Names and lines, by the tool that comes with every compiler.
void PrintLines(void* const* frames, int count)
{
    char places[MostFrames][2 * sizeof(uintptr_t) + 1] = {};
    const char* arguments[MostFrames + 4] = {"addr2line", "-Cfipe", program.path};
    int last = 2;
    for (int i = 0; i < count; ++i) {
        const uintptr_t place = uintptr_t(frames[i]) - (i > 0); // the others will go on behind their calls
        if (place < program.begin || place >= program.end)
            continue;
        std::to_chars(places[i], std::end(places[i]) - 1, place - program.shift, 16);
        arguments[++last] = places[i];
    }
    if (last == 2) // it would wait for places to be typed
        return;
    const pid_t tool = _Fork();
    if (tool == 0) {
        dup2(STDERR_FILENO, STDOUT_FILENO);
        execvp(arguments[0], const_cast<char* const*>(arguments));
        _exit(1);
    }
    if (tool > 0)
        waitpid(tool, nullptr, 0);
}

void OnSignal(int signal)
{
    Print("\nThe game has crashed: ");
    Print(sigdescr_np(signal));
    if (const RunningCall* call = RunningCall::Innermost()) {
        Print(", in ");
        Print(call->kind ? call->kind->ShortName() : "");
        Print(call->kind ? "." : "");
        Print(call->callback);
    }
    Print("\n");
    constexpr int Own = 2; // this function, and the system's way into it
    void* frames[MostFrames + Own];
    const int count = std::max(backtrace(frames, MostFrames + Own) - Own, 0);
    backtrace_symbols_fd(frames + Own, count, STDERR_FILENO);
    Print("\n");
    PrintLines(frames + Own, count);
    raise(signal); // now it does what it would have done
}

[[noreturn]] void OnTerminate()
{
    if (const std::exception_ptr exception = std::current_exception()) {
        try {
            std::rethrow_exception(exception);
        } catch (const std::exception& known) {
            Print("\nNobody has caught an exception: ");
            Print(known.what());
        } catch (...) {
            Print("\nNobody has caught an exception of an unknown type");
        }
    }
    std::abort();
}

int FindProgram(dl_phdr_info* info, size_t, void*)
{
    program.shift = info->dlpi_addr;
    for (const ElfW(Phdr) & part : std::span(info->dlpi_phdr, info->dlpi_phnum))
        if (part.p_type == PT_LOAD && part.p_flags & PF_X) {
            program.begin = info->dlpi_addr + part.p_vaddr;
            program.end = program.begin + part.p_memsz;
        }
    return 1; // the others are libraries
}

}

void CrashReport::Begin()
{
    if (readlink("/proc/self/exe", program.path, sizeof(program.path) - 1) < 0)
        return;
    dl_iterate_phdr(&FindProgram, nullptr);
    void* frame = nullptr;
    backtrace(&frame, 1); // loads what it needs while that still works

    static char stackOfItsOwn[1 << 16]; // the usual one may have run over
    const stack_t stack{.ss_sp = stackOfItsOwn, .ss_flags = 0, .ss_size = sizeof(stackOfItsOwn)};
    sigaltstack(&stack, nullptr);
    for (const int signal : {SIGSEGV, SIGBUS, SIGILL, SIGFPE, SIGABRT}) {
        struct sigaction action = {};
        sigaction(signal, nullptr, &action);
        if (action.sa_handler != SIG_DFL)
            continue;
        action.sa_handler = &OnSignal;
        action.sa_flags = SA_ONSTACK | int(SA_RESETHAND);
        sigaction(signal, &action, nullptr);
    }
    std::set_terminate(&OnTerminate);
}
