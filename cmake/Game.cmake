# Engine, game, their tests and the measurements.
find_package(PkgConfig REQUIRED)
find_package(SDL2 REQUIRED)
find_package(SQLite3 REQUIRED)
find_package(pugixml REQUIRED)
find_package(glm REQUIRED)
find_package(fmt REQUIRED)
find_package(spdlog REQUIRED)
find_package(nlohmann_json REQUIRED)
find_package(benchmark REQUIRED)
find_package(ZLIB REQUIRED)
pkg_check_modules(Bullet REQUIRED IMPORTED_TARGET bullet)
pkg_check_modules(Enet REQUIRED IMPORTED_TARGET libenet)
pkg_check_modules(Fonts REQUIRED IMPORTED_TARGET freetype2 harfbuzz fribidi)
pkg_check_modules(Sound REQUIRED IMPORTED_TARGET openal vorbisfile)

# Components register themselves while the program starts; a static library would drop the kinds that
# only data names, so both layers are object libraries.
bm_sources(engineSources src/engine)
add_library(engine OBJECT ${engineSources})
target_link_libraries(engine PUBLIC rules Threads::Threads SDL2::SDL2 SQLite::SQLite3 pugixml::pugixml
                                    glm::glm fmt::fmt spdlog::spdlog nlohmann_json::nlohmann_json PkgConfig::Bullet
                                    PkgConfig::Fonts PkgConfig::Sound
                                    ZLIB::ZLIB Recast Detour DetourCrowd DetourTileCache
                                    PkgConfig::Enet EGL)
target_compile_definitions(engine PUBLIC GLM_FORCE_XYZW_ONLY GLM_FORCE_CTOR_INIT SPDLOG_FMT_EXTERNAL)
target_precompile_headers(engine PRIVATE src/engine/Precompiled.h)
if(CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
  target_compile_options(engine PUBLIC "SHELL:-Xclang -fno-pch-timestamp") # so that ccache knows it again
endif()

# The game's folders call each other in circles by design, so they are one library.
file(GLOB gameFolders CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/*)
list(FILTER gameFolders EXCLUDE REGEX "/(base|economy|engine)$")
set(gameSources)
foreach(folder ${gameFolders})
  file(GLOB_RECURSE files CONFIGURE_DEPENDS ${folder}/*.cpp)
  list(APPEND gameSources ${files})
endforeach()
list(REMOVE_ITEM gameSources ${CMAKE_SOURCE_DIR}/src/app/Main.cpp)
add_library(game INTERFACE)
target_link_libraries(game INTERFACE engine $<TARGET_OBJECTS:engine>)
if(gameSources)
  add_library(game_objects OBJECT ${gameSources})
  target_link_libraries(game_objects PUBLIC engine)
  target_precompile_headers(game_objects REUSE_FROM engine)
  target_link_libraries(game INTERFACE $<TARGET_OBJECTS:game_objects>)
endif()

# The room server shares only its messages with the game.
bm_sources(serverSources server)
list(APPEND serverSources src/packages/rooms/RoomWire.cpp)
list(FILTER serverSources EXCLUDE REGEX "/Main.cpp$")
add_library(rooms STATIC ${serverSources})
target_include_directories(rooms PUBLIC server src)
target_link_libraries(rooms PUBLIC rules PkgConfig::Enet)
add_executable(brassmeadow-server server/Main.cpp)
target_link_libraries(brassmeadow-server PRIVATE rooms)

add_executable(brassmeadow src/app/Main.cpp)
target_link_libraries(brassmeadow PRIVATE game)

function(bm_tests name)
  bm_sources(sources ${ARGN})
  if(sources)
    add_executable(${name} ${sources})
    target_link_libraries(${name} PRIVATE game rooms GTest::gmock GTest::gtest_main)
    target_include_directories(${name} PRIVATE tests)
    target_compile_definitions(${name} PRIVATE BM_SOURCE_DIR="${CMAKE_SOURCE_DIR}")
    # Some take minutes, shaders above all on a new machine: they begin first. Mesa's software driver leaks where it
    # unloads, which the sanitizer would report of every test with a picture.
    set(long "*Journey*:ShaderPrewarm.*")
    gtest_discover_tests(${name} DISCOVERY_TIMEOUT 60 WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} TEST_FILTER "${long}"
                         PROPERTIES ENVIRONMENT ASAN_OPTIONS=detect_leaks=0 COST 100)
    gtest_discover_tests(${name} DISCOVERY_TIMEOUT 60 WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} TEST_FILTER "-${long}"
                         PROPERTIES ENVIRONMENT ASAN_OPTIONS=detect_leaks=0)
  endif()
endfunction()
bm_tests(engine_tests tests/engine)
bm_tests(game_tests tests/play tests/game)

bm_sources(benchSources bench)
if(benchSources)
  add_executable(benchmarks ${benchSources})
  target_link_libraries(benchmarks PRIVATE game benchmark::benchmark_main)
endif()
