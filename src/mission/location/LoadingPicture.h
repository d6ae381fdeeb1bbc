#pragma once

// While it lives, the player sees that a zone is loading.
class CLoadingPicture
{
public:
    explicit CLoadingPicture(bool isShown);
    ~CLoadingPicture();
    CLoadingPicture(const CLoadingPicture&) = delete;
    CLoadingPicture& operator=(const CLoadingPicture&) = delete;

private:
    const bool m_bShown;
};
