#include "mission/location/MessageBanners.h"

CMessageBanners* g_lpMessageBanners = nullptr;

void CMessageBanners::Update() {}

void CMessageBanners::Hash(StateHash& /*hash*/) const {}
