#include "stage/KeptFrame.h"
#include "kit/Kit.h"
#include "stage/Effects.h"
#include "stage/Page.h"
#include "stage/Picture.h"
#include "stage/Text.h"
#include "stage/Window.h"
#include <SDL.h>

using namespace stage;

namespace {

// A crowded stage in a real window without a display, on which anything may happen to anything.
class KeptFrameTest : public LoopTest {
protected:
    KeptFrameTest() {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        loop.random.seed(5);
        for (int i = 0; i < 5; ++i) {
            Pixels pixels(20 + 30 * i, 90 - 15 * i);
            for (auto& each : pixels.data) each = static_cast<std::uint8_t>(loop.random.below(128) + 100);
            images.push_back(lasting(pixels));
        }
        window = std::make_unique<Window>(*root, "test", 1280, 768); // the whole screen is 1024 x 768
        for (int i = 0; i < 150; ++i) change(0);
    }

    float upTo(int most) { return static_cast<float>(loop.random.below(most * 16)) / 16; }
    Ref<Node> any() {
        Ref<Node> found = root;
        while (auto sprite = dynamic_cast<Sprite*>(found.get())) {
            if (sprite->count() == 0 || (found != root && loop.random.below(3) == 0)) break;
            found = sprite->children()[static_cast<std::size_t>(loop.random.below(sprite->count()))];
        }
        return found;
    }
    void addTo(Sprite& parent) {
        Node* made = nullptr;
        switch (loop.random.below(4)) {
        case 0: made = parent.addNew<Text>("text", "ván " + std::to_string(loop.random.below(1000))); break;
        case 1: {
            auto sprite = parent.addNew<Sprite>("sprite");
            sprite->drawing().circle({upTo(50), 30}, 10 + upTo(40), {0x4080C0, 0.7f});
            made = sprite;
            break;
        }
        default: made = parent.addNew<Picture>("picture", images[loop.random.below(5)]);
        }
        made->place(upTo(1250), upTo(700));
        if (&parent != root) made->place(upTo(90), upTo(60));
    }
    void change(int kind) {
        Ref<Node> node = any();
        if (node == root) return addTo(*root);
        auto sprite = dynamic_cast<Sprite*>(node.get());
        switch (kind) {
        case 0: return addTo(sprite ? *sprite : *root);
        case 1: return node->removeFromParent();
        case 2: return node->place(node->x + upTo(20) - 10, node->y + upTo(20) - 10);
        case 3: node->alpha = upTo(1); return;
        case 4: node->rotation = upTo(360); return;
        case 5: node->scaleX = node->scaleY = 0.5f + upTo(1); return;
        case 6: node->visible = !node->visible; return;
        case 7: return node->setClip(Rect{upTo(20), upTo(20), 10 + upTo(60), 10 + upTo(60)});
        case 8: {
            auto mask = make<Sprite>();
            mask->drawing().circle({30, 30}, 10 + upTo(30), {0});
            return node->setMask(loop.random.below(2) ? mask.get() : nullptr);
        }
        case 9:
            return node->setEffects(Effects{.tint = {0x80C0FF}, .glow = upTo(6), .glowColor = {0xFFD040}});
        case 10: return node->parent()->add(node); // on top
        case 11:
            if (auto text = dynamic_cast<Text*>(node.get()))
                text->setText(std::to_string(loop.random.below(99999)));
            return;
        case 12:
            if (auto picture = dynamic_cast<Picture*>(node.get()))
                picture->show(images[loop.random.below(5)]);
            return;
        case 13: return node->spread();
        case 14:
            if (sprite && sprite->count() > 1) sprite->showOnly({loop.random.below(sprite->count())});
            return;
        case 15: return node->setEffects(Effects{.fadesInAndOut = true});
        case 16: stage::animate(node, 60ms, {.x = upTo(1250), .alpha = upTo(1)}); return;
        case 17:
            return node->setClip(Rect{0, 0, screenWidth, screenHeight}); // a screen, also beside the window
        default: return;
        }
    }
    // Everything drawn anew.
    Pixels whole() {
        SDL_Event lost{};
        lost.type = SDL_RENDER_TARGETS_RESET;
        window->handle(lost);
        return window->picture();
    }

    Ref<Stage> root = make<Stage>();
    std::vector<Ref<Image>> images;
    std::unique_ptr<Window> window;
};

TEST_F(KeptFrameTest, LooksAsIfAllWereDrawnAnew) {
    for (int round = 0; round < 60; ++round) {
        std::string kinds;
        for (int frame = 0; frame < 4; ++frame) {
            for (int i = loop.random.below(5); i >= 0; --i) {
                int kind = loop.random.below(18);
                kinds += std::to_string(kind) + " ";
                change(kind);
            }
            loop.wantFrame();
            advance(17ms);
        }
        if (round % 20 == 10) window->setFullScreen(!window->isFullScreen());
        Pixels kept = window->picture(), anew = whole();
        ASSERT_EQ(kept.width, anew.width);
        std::size_t wrong = 0;
        for (std::size_t i = 0; i < kept.data.size(); ++i) wrong += kept.data[i] != anew.data[i];
        ASSERT_EQ(wrong, 0u) << "in round " << round << " after " << kinds;
    }
}

TEST_F(KeptFrameTest, LooksTheSameAfterTheCardHasLostEverything) {
    root->drawing().rect({900, 600, 50, 50}, {0xFF0000});
    for (int round = 0; round < 3; ++round) {
        Pixels before = window->picture();
        SDL_Event lost{};
        lost.type = SDL_RENDER_DEVICE_RESET;
        window->handle(lost);
        EXPECT_TRUE(window->picture().data == before.data);
        for (int i = 0; i < 20; ++i) change(0);
    }
}

TEST_F(KeptFrameTest, WhatGlowsInPlaceOfAnotherIsDrawn) {
    auto glowing = [this](std::uint32_t color) {
        auto sprite = make<Sprite>();
        sprite->drawing().rect({10, 10, 40, 40}, {color});
        sprite->setEffects(Effects{.glow = 4, .glowColor = {0xFFD040}});
        root->add(sprite);
        return sprite;
    };
    for (std::uint32_t color : {0xFF0000, 0x00FF00, 0x0000FF}) {
        auto sprite = glowing(color);
        Pixels picture = window->picture();
        const std::uint8_t* pixel = picture.at(30, 54);
        EXPECT_EQ(std::uint32_t(pixel[0] << 16 | pixel[1] << 8 | pixel[2]), color);
        sprite->removeFromParent();
    }
}

// Who types in a large field has it painted anew with each letter.
TEST_F(KeptFrameTest, WhatIsPaintedAnewLetsGoOfWhatItShowedBefore) {
    auto picture = root->addNew<Picture>("picture");
    base::Weak<Page> before;
    for (bool isThere : {true, true, false, true, true}) {
        picture->show(isThere ? Image::of(Pixels(600, 600)) : nullptr);
        window->picture();
        EXPECT_FALSE(before);
        before = isThere ? picture->image()->page.get() : nullptr;
    }
}

TEST_F(KeptFrameTest, OnlyWhatHasChangedIsDrawn) {
    auto coin = root->addNew<Picture>("coin", images[0]);
    auto drawnBy = [this](auto change) {
        loop.wantFrame();
        advance(17ms);
        auto before = KeptFrame::drawn;
        change();
        loop.wantFrame();
        advance(17ms);
        return KeptFrame::drawn - before;
    };
    drawnBy([&] { coin->x += 5; }); // the first frame isn't kept
    EXPECT_EQ(drawnBy([] {}), 0);
    EXPECT_LT(drawnBy([&] { coin->x += 5; }), 5000);
    EXPECT_LT(drawnBy([&] { coin->parent()->add(coin, 0); }), 5000);
    EXPECT_LT(drawnBy([&] { coin->removeFromParent(); }), 5000);
    EXPECT_EQ(drawnBy([&] {
                  for (auto& each : root->children()) each->x += 1;
              }),
              1280 * 768);
}

} // namespace
