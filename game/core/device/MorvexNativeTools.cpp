/*
 * Holds the one set of device services and chooses it by platform when it is first asked for.
 */
#include "game/core/device/MorvexNativeTools.h"

#include "engine/device/Device.h"
#include "game/core/Service.h"
#include "game/core/device/AndroidMorvexNativeTools.h"
#include "game/core/device/EditorMorvexNativeTools.h"

namespace game {

namespace {
struct Holder : Service<Holder> {
    std::unique_ptr<IMorvexNativeTools> tools;
};
}  // namespace

IMorvexNativeTools& MorvexNativeTools::Instance()
{
    auto& tools = Holder::Instance().tools;
    if (!tools) {
        if (engine::Device::Platform() == "android")
            tools = std::make_unique<AndroidMorvexNativeTools>();
        else
            tools = std::make_unique<EditorMorvexNativeTools>();
    }
    return *tools;
}

void MorvexNativeTools::Set(std::unique_ptr<IMorvexNativeTools> tools)
{
    // Destroys the earlier tools, so references from `Instance` must not be kept across this call.
    // After a null, `Instance` chooses by platform again.
    Holder::Instance().tools = std::move(tools);
}

}  // namespace game
