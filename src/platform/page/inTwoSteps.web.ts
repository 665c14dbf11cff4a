/**
 * Once pages are left for a tab of the home below them, has the home `rest` as it was until the browser's history has heard
 * of that, and only then opens the tab. In one step, the tab would take the home's own place in that history, and Back would
 * leave the app. `hear` tells when the router has moved.
 */
export const inTwoSteps = (rest: () => void, open: () => void, hear: (heard: () => void) => () => void) => {
  const stop = hear(() => {
    stop();
    // The history has heard of it first, and reads the pages right before this: nobody sees the home meanwhile.
    queueMicrotask(open);
  });
  rest();
};
