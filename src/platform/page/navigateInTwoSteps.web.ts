/**
 * Opens a tab of the home page after closing the pages above it. Waits until the browser's history is updated in between:
 * otherwise the tab would replace the home page's entry, and the back button would leave the app. `hear` subscribes to
 * navigation changes.
 */
export const navigateInTwoSteps = (
  rest: () => void,
  open: () => void,
  hear: (heard: () => void) => () => void,
) => {
  const stop = hear(() => {
    stop();
    // Runs before the next render, so that the home page isn't visible in between.
    queueMicrotask(open);
  });
  rest();
};
