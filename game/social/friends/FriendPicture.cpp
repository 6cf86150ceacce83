/*
 * Shows a person's face in a frame, starting from a plain head that gives way to the fetched
 * picture once that is ready to draw.
 */
#include "game/social/friends/FriendPicture.h"

namespace game {

FriendPicture& FriendPicture::Add(Screen& screen, float size)
{
    constexpr float FaceInFrame = 0.86f;
    Screen place = screen.Group({size, size}, "Face");
    auto& picture = place.GetObject().Add<FriendPicture>();
    picture.Frame = place.At(0, 0).Picture("social/face_frame", {size, size});
    picture.Face = place.At(0, 0).Picture("social/face", {FaceInFrame * size, FaceInFrame * size});
    return picture;
}

void FriendPicture::Show(const std::string& personId, FBImagesManager::Keep keep)
{
    // Without this, an earlier person's picture that arrives late could replace the face now asked
    // for.
    fetching.Stop();
    Face->sprite = Sprites::Get("social/face");
    fetching = StartRoutine(Fetch(personId, keep));
}

Routine FriendPicture::Fetch(std::string personId, FBImagesManager::Keep keep)
{
    SpriteRef picture = co_await FBImagesManager::Instance().DownloadUserImage(personId, keep);
    co_await Until{[picture] { return Sprites::IsReady(picture); }};
    // Null leaves the plain head that Show has put there.
    if (picture) Face->sprite = picture;
}

}  // namespace game
