#include "app/Games.h"
#include "games/lieng/Lieng.h"
#include "games/maubinh/VureVarAdo.h"
#include "games/phom/U9La.h"
#include "games/samloc/SamLoc.h"
#include "games/taixiu/TaiXiu.h"
#include "games/tienlen/TienLenMN.h"
#include "games/xito/XiTo4.h"
#include "games/xocdia/XocDiaGame.h"

namespace app {

std::map<int, std::function<stage::Ref<table::IGame>(table::IHost&)>> games() {
    return {{34, [](table::IHost& host) { return stage::make<maubinh::VureVarAdo>(host); }},
            {40, [](table::IHost& host) { return stage::make<tienlen::TienLenMN>(host); }},
            {41, [](table::IHost& host) { return stage::make<phom::U9La>(host); }},
            {42, [](table::IHost& host) { return stage::make<xito::XiTo4>(host); }},
            {200, [](table::IHost& host) { return stage::make<lieng::Lieng>(host); }},
            {48, [](table::IHost& host) { return stage::make<taixiu::TaiXiu>(host); }},
            {201, [](table::IHost& host) { return stage::make<samloc::SamLoc>(host); }},
            {209, [](table::IHost& host) { return stage::make<xocdia::XocDiaGame>(host); }}};
}

} // namespace app
