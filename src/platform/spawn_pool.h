// The pool kit: keeps clones of template objects, hands them out and takes them back.
#pragma once

// Behaviours of a clone that want to know when the pool hands it out and when it has it back.
class SpawnListener {
public:
    virtual ~SpawnListener() = default;
    virtual void OnSpawned() {}
    virtual void OnDespawned() {}
};
