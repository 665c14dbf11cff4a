/** Never calls `reload`: phones contain the whole build. */
export const onReloadNeeded = (_reload: () => void) => {};
