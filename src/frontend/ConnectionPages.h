/*
 * Declares the menu pages on which a player picks how to reach others, each with its widgets as
 * members. The widgets are built with the page's m_Widgets, the table that Run hands to the front
 * end in each pass before it looks at the clicks. Text fields write into strings of the front end
 * or of the page, so Run reads the address there and not from the field.
 */
#pragma once

#include "frontend/CommonWidgets.h"
#include "frontend/FrontEnd.h"
#include "network/NetworkTexts.h"

#include <string>

// Where a player says with whom he wants to play.

class MultiplayerPage final : public FrontEndPage
{
public:
    using FrontEndPage::FrontEndPage;
    void Open() override; // whatever was open before is left
    void Run() override;

private:
    TextButton m_Host{m_Widgets, "host", {146, 134}, {166, 134, 346, 164}, FrameList::Host};
    TextButton m_Join{m_Widgets, "join", {146, 165}, {166, 165, 336, 195}, FrameList::Join};
    TextButton m_ByMail{m_Widgets, "by e-mail", {146, 196}, {161, 196, 406, 226}, FrameList::PlayByMail};
    TextButton m_Load{m_Widgets, "load campaign", {146, 227}, {166, 227, 421, 257}, FrameList::LoadCampaign};
    BackButton m_Back{m_Widgets};
};

// Where to look for a game: among the machines near by, or at an address.
class ConnectionPage final : public FrontEndPage
{
public:
    explicit ConnectionPage(CFrontEnd& frontEnd);
    void Run() override;

private:
    // Leads to ModemPage, where the number of an entry is searched for as an address.
    TextButton m_Modem{m_Widgets, "phone book", {146, 134}, {166, 134, 346, 164}, FrameList::Modem};
    TextButton m_Serial{m_Widgets, "serial link", {146, 165}, {161, 165, 356, 195}, FrameList::SerialLink};
    // Searches at once, with no address and no page in between.
    TextButton m_Ipx{m_Widgets, "this network", {146, 196}, {166, 196, 386, 226}, FrameList::Ipx};
    TextButton m_TcpIp{m_Widgets, "address", {146, 227}, {166, 227, 386, 257}, FrameList::TcpIp};
    BackButton m_Back{m_Widgets};
};

// Searches at one typed address. Open puts the cursor into the field, and Run calls it again after
// a search without success.
class TcpIpPage final : public FrontEndPage
{
public:
    using FrontEndPage::FrontEndPage;
    void Open() override { m_FrontEnd.BeginTextEntry(m_Address); }
    void Run() override;

private:
    // Edits the string of the front end, so the address outlives this page.
    TextField m_Address{
        m_Widgets, "address", {161, 150}, {161, 150, 607, 197}, m_FrontEnd.m_szTcpIpAddress, 63, true};
    Label m_Label{m_Widgets, {160, 129}, NetworkText(TEXT_HOST_ADDRESS)};
    TextButton m_Search{m_Widgets, "search", {146, 196}, {146, 196, 446, 227}, FrameList::Search};
    BackButton m_Back{m_Widgets};
};

// The phone book with friends' addresses.
class ModemPage final : public FrontEndPage
{
public:
    using FrontEndPage::FrontEndPage;
    void Open() override { ListFriends(); }
    void Run() override;

private:
    void ListFriends();
    // The result holds only until the book is changed.
    PhoneBook::iterator FindShown();

    // What the two fields show. Both strings stand before m_Name and m_Number, which are given
    // them while the page is being built.
    std::string m_szName;
    std::string m_szNumber;
    Panel m_Panel{m_Widgets, {157, 135}, FrameList::ListBox};
    TextList m_Friends{m_Widgets, "friends", {180, 150}, {170, 150, 570, 240}, 6};
    TextField m_Name{m_Widgets, "name", {158, 280}, {158, 280, 574, 317}, m_szName, PHONE_BOOK_TEXT};
    Label m_NameLabel{m_Widgets, {160, 255}, NetworkText(TEXT_PHONE_NAME)};
    TextField m_Number{
        m_Widgets, "number", {158, 352}, {158, 352, 604, 399}, m_szNumber, PHONE_BOOK_TEXT, true};
    Label m_NumberLabel{m_Widgets, {160, 325}, NetworkText(TEXT_PHONE_NUMBER)};
    // Has a single caption, which Run sets to add or remove in each pass.
    ChoiceField m_Change{m_Widgets, "keep", {161, 400}, {161, 400, 461, 431}};
    TextButton m_Search{m_Widgets, "search", {146, 564}, {163, 568, 341, 595}, FrameList::Search};
    BackButton m_Back{m_Widgets};
};
