/*
 * Joins the battle stage to googletest, fresh for each test.
 */
#pragma once
#include "stage.hpp"

struct Arena : testing::Test, Stage {};
