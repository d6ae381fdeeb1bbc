/*
 * Leads a player from the choice of playing together to the list of sessions found. The pages
 * differ in where the address comes from: none for the machines near by, one typed in, or one kept
 * in the phone book; SearchGames then resolves it, enumerates the sessions and opens the list.
 * MultiplayerPage has to open first, as it creates the DirectPlay that hosting and joining need.
 */
#include "frontend/ConnectionPages.h"

#include "campaign/SharedCampaign.h"
#include "campaign/TeamLobby.h"
#include "campaign/TeamSquads.h"
#include "network/Network.h"
#include "network/Session.h"
#include "platform/Settings.h"
#include "platform/Sockets.h"

#include <algorithm>
#include <chrono>
#include <future>
#include <optional>

namespace
{

// At that address, or without one among the machines near by.
void SearchGames(CFrontEnd& frontEnd, const std::string& address)
{
    // Stays empty for a search near by, and is passed on like that.
    std::optional<uint32_t> host;
    if (!address.empty())
    {
        std::future<std::optional<uint32_t>> answer = Platform::FindHost(address);
        // Waits at most 10 ms per call, so the message box keeps running meanwhile. An answer that
        // comes within the first wait shows no box at all.
        const auto isKnown = [&answer]
        { return answer.wait_for(std::chrono::milliseconds(10)) == std::future_status::ready; };
        if (!isKnown() &&
            g_lpNetwork->RunMessageBox("Looking for " + address, BOX_CROSS, isKnown) != ANSWER_OPEN)
            return;
        host = answer.get();
        if (!host)
        {
            g_lpNetwork->RunMessageBox(NetworkText(TEXT_CONNECTION_FAILED), BOX_TICK);
            return;
        }
    }
    g_lpNetwork->m_pSession->EnumerateSessions(host);
    frontEnd.GoTo(PageId::SessionList);
}

} // namespace

void MultiplayerPage::Open()
{
    const bool isReady = g_lpNetwork->CreateDirectPlay();
    // Play by mail stays enabled, as it needs no connection.
    m_Host.m_bDisabled = m_Join.m_bDisabled = m_Load.m_bDisabled = !isReady;
    if (isReady)
    {
        ListenToHost();
        ListenToLobby();
        ListenToSquads();
    }
    else
        g_lpNetwork->RunMessageBox(NetworkText(TEXT_CONNECTION_FAILED), BOX_TICK);
}

void MultiplayerPage::Run()
{
    m_FrontEnd.RunWidgets(m_Widgets);
    if (m_Host.m_bClicked)
        m_FrontEnd.GoTo(PageId::HostSetup);
    else if (m_Join.m_bClicked)
        m_FrontEnd.GoTo(PageId::Connection);
    else if (m_ByMail.m_bClicked)
        m_FrontEnd.GoTo(PageId::PlayByMail);
    else if (m_Load.m_bClicked)
        m_FrontEnd.GoTo(PageId::MultiplayerLoad);
    else if (m_FrontEnd.BackAsked(m_Back))
        m_FrontEnd.GoBack();
}

ConnectionPage::ConnectionPage(CFrontEnd& frontEnd) : FrontEndPage(frontEnd)
{
    m_Serial.m_bDisabled = true; // no machine has such a cable any more
}

void ConnectionPage::Run()
{
    m_FrontEnd.RunWidgets(m_Widgets);
    if (m_Modem.m_bClicked)
        m_FrontEnd.GoTo(PageId::Modem);
    else if (m_Ipx.m_bClicked)
        SearchGames(m_FrontEnd, {});
    else if (m_TcpIp.m_bClicked)
        m_FrontEnd.GoTo(PageId::TcpIp);
    else if (m_FrontEnd.BackAsked(m_Back))
        m_FrontEnd.GoBack();
}

void TcpIpPage::Run()
{
    // Enter counts as a click on the search button; it is looked for before the widgets handle the
    // keys.
    const bool isEntered = m_FrontEnd.m_TypedKeys.ends_with('\r');
    m_FrontEnd.RunWidgets(m_Widgets);
    if (m_Search.m_bClicked || isEntered)
    {
        RegWriteString("TCPIPAddress", m_FrontEnd.m_szTcpIpAddress);
        SearchGames(m_FrontEnd, m_FrontEnd.m_szTcpIpAddress);
        // Still on this page means that the search failed or was given up, since success goes on
        // to the session list.
        if (m_FrontEnd.m_nPage == PageId::TcpIp)
            Open(); // to mend the address
    }
    else if (m_FrontEnd.BackAsked(m_Back))
        m_FrontEnd.GoBack();
}

// --- The phone book

void ModemPage::ListFriends()
{
    // Rows follow the order of the book, because Run uses the clicked row as an index into it.
    m_Friends.m_Rows.clear();
    for (const PhoneBookEntry& entry : m_FrontEnd.m_PhoneBook)
        m_Friends.m_Rows.push_back(entry.name + " - " + entry.number);
}

// Both name and number must match, so changing one letter in a field turns a kept entry into a new
// one.
PhoneBook::iterator ModemPage::FindShown()
{
    return std::ranges::find_if(m_FrontEnd.m_PhoneBook,
        [this](const PhoneBookEntry& entry) { return entry.name == m_szName && entry.number == m_szNumber; });
}

void ModemPage::Run()
{
    PhoneBook& book = m_FrontEnd.m_PhoneBook;
    // Looked up before the widgets can change the fields: a click then does what the caption
    // promised, to the entry that was shown.
    const auto shown = FindShown();
    const bool isKept = shown != book.end();
    m_Change.m_Choices = {NetworkText(isKept ? TEXT_PHONE_BOOK_REMOVE : TEXT_PHONE_BOOK_ADD)};
    // A full book still lets an entry be removed.
    m_Change.m_bDisabled =
        m_szName.empty() || m_szNumber.empty() || (!isKept && book.size() >= PHONE_BOOK_SIZE);
    m_Search.m_bDisabled = m_szNumber.empty();
    m_FrontEnd.RunWidgets(m_Widgets);

    if (const int row = m_Friends.m_nClickedRow; row >= 0)
    {
        m_szName = book[row].name;
        m_szNumber = book[row].number;
    }
    if (m_Change.m_bClicked)
    {
        if (isKept)
            book.erase(shown);
        else
            book.push_back({m_szName, m_szNumber});
        // From here on shown is no longer valid, and the rows must match the book again before the
        // next click.
        ListFriends();
        if (!SavePhoneBook(book))
            CFrontEnd::ReportFailedWrite("Your phone book cannot be kept.");
    }
    else if (m_Search.m_bClicked)
        SearchGames(m_FrontEnd, m_szNumber);
    else if (m_FrontEnd.BackAsked(m_Back))
        m_FrontEnd.GoBack();
}
