#pragma once

#include "strategic/HqPage.h"

#include <optional>

// As in a TextLink.
struct FileRequest
{
    int group = 0;
    int index = 0;
    bool order = false; // with the order panel
};

// What is known of the brood, the team, the missions and all things, and the orders for the depot.
class FilesPage : public HqPage
{
public:
    using HqPage::HqPage;

    // To be shown when the page opens.
    void Ask(FileRequest request) { m_Asked = request; }

    void Update(const HqMouse& mouse) override;
    void Draw() const override;

private:
    std::optional<FileRequest> m_Asked;
};
