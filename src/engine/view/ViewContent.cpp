/*
 * Makes component classes, asset readers and frame steps known to the engine. ObjectReader finds
 * components through Classes and assets through Assets, so Register must run before files that use
 * them are read: a class that was not added is reported as no class, and its component is skipped.
 */
#include "engine/view/ViewContent.h"

#include "engine/base/Clock.h"
#include "engine/tree/Classes.h"
#include "engine/tree/Frame.h"
#include "engine/view/audio/AudioSource.h"
#include "engine/view/effects/ParticlePlayer.h"
#include "engine/view/effects/TrailRenderer.h"
#include "engine/view/fog/FogOfWar.h"
#include "engine/view/motion/Animator.h"
#include "engine/view/motion/Tweens.h"
#include "engine/view/renderers/ArrowRenderer.h"
#include "engine/view/renderers/LineRenderer.h"
#include "engine/view/renderers/MeshRenderer.h"
#include "engine/view/renderers/SpriteRenderer.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/scene/MeshBatch.h"
#include "engine/view/scene/NavSurface.h"
#include "engine/view/scene/SceneLight.h"
#include "engine/view/ui/Interface.h"
#include "engine/world/Collider.h"
#include "engine/world/Gravity.h"
#include "engine/world/Rigidbody.h"
#include "engine/world/navigation/NavAgent.h"

void ViewContent::Register()
{
    Classes::AddComponent<Collider>();
    Classes::AddComponent<NavAgent>();
    Classes::AddComponent<NavSurface>();
    Classes::AddComponent<Gravity>();
    Classes::AddComponent<Rigidbody>();
    Classes::AddComponent<Rigidbody2D>();
    Classes::AddComponent<Camera>();
    Classes::AddComponent<SceneLight>();
    Classes::AddComponent<MeshRenderer>();
    Classes::AddComponent<SkinnedMeshRenderer>();
    Classes::AddComponent<SpriteRenderer>();
    Classes::AddComponent<LineRenderer>();
    Classes::AddComponent<TrailRenderer>();
    Classes::AddComponent<ParticlePlayer>();
    Classes::AddComponent<ArrowRenderer>();
    Classes::AddComponent<MeshBatch>();
    Classes::AddComponent<FogOfWarUnit>();
    Classes::AddComponent<FogOfWarTeam>();
    Classes::AddComponent<FogOfWarVolume>();
    Classes::AddComponent<AudioSource>();
    // The text is given apart from the function's own name, so renaming the function leaves it as
    // it is.
    Classes::AddMethod<AudioSource>("Play", &AudioSource::Play);
    Classes::AddComponent<Animator>();
    Classes::AddComponent<MeshAnimator>();
    // The interface lists its own elements there, so they are not repeated here.
    Interface::RegisterElements();

    // These readers get the asset's name and the content of its file, and give the asset or an
    // error.
    Assets::SetLoader<Texture>(ReadTexture);
    Assets::SetLoader<Sprite>(ReadSprite);
    Assets::SetLoader<Material>(ReadMaterial);
    Assets::SetLoader<Mesh>(ReadMesh);
    Assets::SetLoader<AudioClip>(AudioClip::Read);
    Assets::SetLoader<AudioMixer>(AudioMixer::Read);

    // A second call replaces them: a test may open the program more than once.
    static std::vector<Connection> steps;
    // The list is static, so the connections last beyond this call; emptying it first keeps a
    // second call from piling up steps.
    steps.clear();
    steps.push_back(Frame::At(Frame::Step::Tweens, Tweens::Update));
    steps.push_back(Frame::At(Frame::Step::Effects, MotionPlayer::UpdateAll));
    // Wrapped in a lambda because Update takes a time, here the real length of the frame.
    steps.push_back(Frame::At(Frame::Step::Effects, [] { AudioOutput::Update(Clock::RealFrameTime()); }));
}
