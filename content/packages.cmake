# Installs what LIST (a package.json) names into FOLDER/node_modules.
if(NOT NPM)
    message(FATAL_ERROR "npm is missing: install the Debian package 'npm'")
endif()
file(MAKE_DIRECTORY ${FOLDER})
file(COPY_FILE ${LIST} ${FOLDER}/package.json)
# npm would try for minutes to reach a registry that doesn't answer, even where its cache has all. Asked with an
# empty cache, it can't answer from there. It may lose one answer.
set(empty ${FOLDER}/empty-cache)
file(REMOVE_RECURSE ${empty})
execute_process(
    COMMAND ${NPM} view @iconify-json/noto name --cache=${empty} --fetch-retries=1 --fetch-retry-mintimeout=1000
            --fetch-timeout=10000
    TIMEOUT 30
    RESULT_VARIABLE unreachable
    OUTPUT_QUIET ERROR_QUIET)
if(unreachable)
    set(offline --offline)
endif()
execute_process(
    COMMAND ${NPM} install ${offline} --ignore-scripts --no-package-lock --no-audit --no-fund --loglevel=error
    WORKING_DIRECTORY ${FOLDER}
    RESULT_VARIABLE result
    OUTPUT_QUIET)
if(NOT result EQUAL 0)
    message(FATAL_ERROR "The icons and fonts of the pack could not be installed. They come from the npm registry: "
                        "check the network and npm's registry setting, then build again.")
endif()
file(TOUCH ${FOLDER}/installed)
