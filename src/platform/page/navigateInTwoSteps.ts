/** Not needed on phones, which have no browser history. */
export const navigateInTwoSteps = (
  _rest: () => void,
  _open: () => void,
  _hear: (heard: () => void) => () => void,
) => {};
