/**
 * In browsers, opens a tab of the home page in two steps, so that the back button leads to the home page. Does nothing on phones,
 * which have no such history: the caller has already opened the tab.
 */
export const navigateInTwoSteps = (
  _closePages: () => void,
  _open: () => void,
  _subscribe: (listener: () => void) => () => void,
) => {};
