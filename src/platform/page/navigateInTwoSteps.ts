/** Not needed on phones, which have no browser history. */
export const navigateInTwoSteps = (
  _closePages: () => void,
  _open: () => void,
  _subscribe: (listener: () => void) => () => void,
) => {};
