# cmake -D PROGRAM=... -D FOLDER=... -D LIST=... -P tools/list_tests.cmake
# Tells CTest what is in a test program. Starting the game takes longer than most tests, so a process runs several of
# them, one after the other; it is called by their suites, e.g. "Climbing+Ladders".
cmake_minimum_required(VERSION 3.25)
set(MOST 8)

execute_process(COMMAND ${PROGRAM} --gtest_list_tests WORKING_DIRECTORY ${FOLDER} OUTPUT_VARIABLE LINES
                RESULT_VARIABLE FAILED)
if(FAILED)
    message(FATAL_ERROR "${PROGRAM} does not tell its tests: ${FAILED}")
endif()
string(REGEX REPLACE " *#[^\n]*" "" LINES "${LINES}")  # what a test with parameters gets
string(REPLACE "\n" ";" LINES "${LINES}")

set(SCRIPT "")
set(NAMES "")
set(SUITES "")
set(TESTS "")
function(add_run)
    if(NOT TESTS)
        return()
    endif()
    list(REMOVE_DUPLICATES SUITES)
    list(JOIN SUITES "+" NAME)
    set(NUMBER 1)
    set(ONLY ${NAME})
    while(NAME IN_LIST NAMES)
        math(EXPR NUMBER "${NUMBER} + 1")
        set(NAME "${ONLY} ${NUMBER}")
    endwhile()
    list(JOIN TESTS ":" FILTER)
    string(APPEND SCRIPT "add_test([[${NAME}]] [[${PROGRAM}]] --gtest_brief=1 [[--gtest_filter=${FILTER}]])\n"
                         "set_tests_properties([[${NAME}]] PROPERTIES WORKING_DIRECTORY [[${FOLDER}]])\n")
    set(SCRIPT "${SCRIPT}" PARENT_SCOPE)
    set(NAMES ${NAMES} ${NAME} PARENT_SCOPE)
    set(SUITES "" PARENT_SCOPE)
    set(TESTS "" PARENT_SCOPE)
endfunction()

foreach(LINE ${LINES})
    if(LINE MATCHES "^([^ ]+)\\.$")
        set(SUITE ${CMAKE_MATCH_1})
    elseif(LINE MATCHES "^  ([^ ]+)")
        list(APPEND SUITES ${SUITE})
        list(APPEND TESTS ${SUITE}.${CMAKE_MATCH_1})
        list(LENGTH TESTS COUNT)
        if(COUNT EQUAL MOST OR SUITE MATCHES "^P2PGame(Fight|Revival|Tower)?$")  # two whole games take as long as many others
            add_run()
        endif()
    endif()
endforeach()
add_run()
file(WRITE ${LIST} "${SCRIPT}")
