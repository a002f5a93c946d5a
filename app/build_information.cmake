# Writes what the program was built from, at each build; only what has changed is packed anew.
function(ask result)
  execute_process(COMMAND git -C ${SOURCE} ${ARGN} OUTPUT_VARIABLE answer OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
  set(${result} "${answer}" PARENT_SCOPE)
endfunction()
ask(commit rev-parse HEAD)
ask(branch rev-parse --abbrev-ref HEAD)
ask(number rev-list --count HEAD)
file(CONFIGURE OUTPUT ${TARGET} @ONLY CONTENT [[{
  "version": "@VERSION@",
  "build_number": "@number@",
  "qt_version": "@QT@",
  "protobuf_version": "@PROTOBUF@",
  "git_commit": "@commit@",
  "git_branch": "@branch@",
  "grpc_version": "@GRPC@",
  "symbols": "@SYMBOLS@"
}
]])
