/** Phones have a back button, which the sheet hears by itself. */
export const useBrowserBack = (_isHeard: boolean) => {};
