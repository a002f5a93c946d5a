# Copies from FROM to TO only the files whose text has changed, so that an edit recompiles no more than it touches,
# and removes what a deleted schema left behind: an #include would still find it.
file(GLOB_RECURSE files RELATIVE ${FROM} ${FROM}/*)
foreach(file IN LISTS files)
  get_filename_component(folder ${TO}/${file} DIRECTORY)
  file(MAKE_DIRECTORY ${folder})
  file(COPY_FILE ${FROM}/${file} ${TO}/${file} ONLY_IF_DIFFERENT)
endforeach()

file(GLOB_RECURSE old RELATIVE ${TO} ${TO}/*)
list(REMOVE_ITEM old ${files})
foreach(file IN LISTS old)
  file(REMOVE ${TO}/${file})
endforeach()
