#include "platform/Platform.h"

int main()
{
    if (Platform::Start({}) != Platform::StartResult::Ready)
        return 1;
    Platform::Stop();
    return 0;
}
