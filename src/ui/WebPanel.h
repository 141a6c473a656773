#pragma once
#include "device/mobile/WebView.h"
#include "stage/Clip.h"
#include "stage/Sprite.h"

namespace ui {

// Stands where a web page would show, on systems without a view for pages inside the program: it names the
// page, and has a button that opens it in the browser. For the program it is a page that has loaded.
class WebPanel : public device::WebView, public base::Tied {
public:
    explicit WebPanel(stage::Sprite* parent);
    ~WebPanel() override;
    void moveTo(stage::Sprite* newParent);

    void place(const Area& area) override;
    void setVisible(bool visible) override;
    void load(const std::string& address) override;
    std::string address() override { return page; }

private:
    void open();

    stage::Ref<stage::Sprite> parent;
    stage::Ref<stage::Sprite> sheet = stage::make<stage::Sprite>();
    stage::Ref<stage::Clip> ground = sheet->addNew<stage::Clip>("ground", "Panel");
    stage::Ref<stage::Clip> words = sheet->addNew<stage::Clip>("words", "WebPanelMC");
    std::string page;
};

} // namespace ui
