// What floats above figures in battle: numbers, health bars, countdowns, and the particles of their states.
#pragma once

#include "common/fx_attachment.h"
#include "data/world_settings.h"
#include "engine/curve.h"
#include "engine/scene_object.h"

class HudSettings : public WorldSettingsOf<HudSettings> {
    CLASS(HudSettings, WorldSettings)
    FIELDS(floatingDamage, healthBar, buffTimer, stateParticle)

    struct TextStyle {
        FIELDS(color, fontSize)
        Color color{0, 1, 0, 1};
        int fontSize = 35;
    };
    // A label that rises, swells and fades. Its curves run over its time from 0 to 1.
    struct FloatingLabel {
        FIELDS(prefab, poolInitialSize, poolMinimumSize, poolAllocationSize, positionCurve, alphaCurve, scaleCurve)
        Ref<SceneObject> prefab;
        int poolInitialSize = 100;   // made before the battle
        int poolAllocationSize = 30; // at most so many of them in a frame
        int poolMinimumSize = 10;    // when fewer are left, another is made
        Curve positionCurve{{{0, 0}, {0.5f, 0.8f}, {1, 1}}};
        Curve alphaCurve{{{0, 1}, {0.7f, 0.5f}, {1, 0}}};
        Curve scaleCurve{{{0, 1}, {0.3f, 2}, {1, 1}}};
    };
    struct FloatingDamage : FloatingLabel {
        using Setting = TextStyle;
        struct Faction {
            FIELDS(damage, damage_CRITICAL, heal, heal_CRITICAL)
            Setting damage, damage_CRITICAL, heal, heal_CRITICAL;
        };
        FIELDS_OF(FloatingLabel, duration, ally, enemy, useFloatingDamageByBuff)
        float duration = 1; // seconds
        Faction ally;       // of the player's side
        Faction enemy;      // of all others
        bool useFloatingDamageByBuff = false;
    };
    struct HealthBar {
        struct Setting {
            FIELDS(speed)
            float speed = 1; // at which the trailing bar follows, in bars a second
        };
        struct Prefabs {
            FIELDS(healthBarAlly, healthBarAlly_LARGE, healthBarEnemy, healthBarEnemy_LARGE)
            Ref<SceneObject> healthBarAlly, healthBarAlly_LARGE, healthBarEnemy, healthBarEnemy_LARGE;
        };
        FIELDS(settings, prefab)
        Setting settings;
        Prefabs prefab;
    };
    struct BuffTimer : FloatingLabel {
        using Setting = TextStyle;
        FIELDS_OF(FloatingLabel, travelDistance, deathSentence)
        float travelDistance = 1; // how far the label rises in a frame at 60 frames per second, times positionCurve
        Setting deathSentence;
    };

    FloatingDamage floatingDamage;
    HealthBar healthBar;
    BuffTimer buffTimer;
    std::vector<FXAttachment> stateParticle; // each while a figure is in its state
};
