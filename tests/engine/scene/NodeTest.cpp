#include "engine/scene/Node.h"

#include <gtest/gtest.h>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

using namespace engine;

TEST(Node, Enters) {
    Scene* scene = Scene::create();
    Node* node = Node::create();
    scene->addChild(node);
    Director::shared().replaceScene(scene);
    Director::shared().frame(0.1f);
    EXPECT_TRUE(node->isRunning());
    Director::shared().shutDown();
}
