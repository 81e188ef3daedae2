#pragma once
#include <linux/capability.h>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <fstream>
#include <string>
#include <vector>

inline std::vector<std::string> filesForcedToDisk;  // by name

/// Rights count for root too while this lives. He keeps those of the files' owner, so the client still reads its own from his home.
class WithoutPrivilege {
public:
    WithoutPrivilege() {
        syscall(SYS_capget, &header_, before_);
        __user_cap_data_struct lessened[] = {before_[0], before_[1]};
        lessened[0].effective &= ~(1u << CAP_DAC_OVERRIDE | 1u << CAP_DAC_READ_SEARCH);
        syscall(SYS_capset, &header_, lessened);
    }
    ~WithoutPrivilege() { syscall(SYS_capset, &header_, before_); }

private:
    __user_cap_header_struct header_{_LINUX_CAPABILITY_VERSION_3, 0};
    __user_cap_data_struct before_[2] = {};
};

/// No file takes another byte while this lives, but for the test's own log.
class FullDisk {
public:
    FullDisk() {
        std::signal(SIGXFSZ, SIG_IGN);
        std::fflush(nullptr);
        log_ = popen("cat", "w");  // which began before the disk was full
        for (const int out : {STDOUT_FILENO, STDERR_FILENO}) {
            outputs_[out] = dup(out);
            dup2(fileno(log_), out);
        }
        getrlimit(RLIMIT_FSIZE, &before_);
        const rlimit none{0, before_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &none);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &before_);
        std::fflush(nullptr);
        for (const int out : {STDOUT_FILENO, STDERR_FILENO}) {
            dup2(outputs_[out], out);
            close(outputs_[out]);
        }
        pclose(log_);
    }

private:
    FILE* log_;
    int outputs_[3];
    rlimit before_;
};

inline std::string contentOf(const std::string& path) {
    std::ifstream in(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(in), {}};
}
