/** Not needed on phones, which have no browser history. */
export const inTwoSteps = (
  _rest: () => void,
  _open: () => void,
  _hear: (heard: () => void) => () => void,
) => {};
