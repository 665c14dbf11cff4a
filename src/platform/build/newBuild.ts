/** Phones contain the whole build, so no file can be missing. */
export const onNewBuild = (_reload: () => void) => {};
