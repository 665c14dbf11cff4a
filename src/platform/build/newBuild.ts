/** Phones hold a whole build: nothing of it goes missing. */
export const onNewBuild = (_reload: () => void) => {};
