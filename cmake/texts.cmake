# The build names each text that the code asks for and a language lacks.
add_executable(texts_check EXCLUDE_FROM_ALL ${PROJECT_SOURCE_DIR}/shell/texts/check/main.cpp)
target_link_libraries(texts_check PRIVATE nlohmann_json::nlohmann_json)
set_target_properties(texts_check PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/tools)

set(stamp ${CMAKE_BINARY_DIR}/texts.checked)
add_custom_command(OUTPUT ${stamp} COMMAND texts_check ${PROJECT_SOURCE_DIR} ${stamp} DEPFILE ${stamp}.d
  COMMENT "Reading all texts")
add_custom_target(texts ALL DEPENDS ${stamp})

get_property(programs GLOBAL PROPERTY veltra_all_tests)
foreach(program veltra ${programs})
  add_dependencies(${program} texts)
endforeach()
