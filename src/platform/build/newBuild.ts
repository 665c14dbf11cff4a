/** Never calls `reload`: phones contain the whole build, so a new release can't remove files that the app needs. */
export const onNewBuild = (_reload: () => void) => {};
