#pragma once

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

// While it lives, no other test plays over the network of this machine: their players would find each other.
class SoleSession
{
public:
    SoleSession() : m_nFile(open("/tmp/drevanox-session-test", O_CREAT | O_RDWR | O_CLOEXEC, 0666))
    {
        flock(m_nFile, LOCK_EX);
    }
    ~SoleSession() { close(m_nFile); }
    SoleSession(const SoleSession&) = delete;
    SoleSession& operator=(const SoleSession&) = delete;

private:
    int m_nFile;
};
