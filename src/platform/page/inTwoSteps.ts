/** Phones leave pages and open the next one in one movement. */
export const inTwoSteps = (
  _rest: () => void,
  _open: () => void,
  _hear: (heard: () => void) => () => void,
) => {};
