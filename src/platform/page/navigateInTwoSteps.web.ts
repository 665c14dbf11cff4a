/**
 * Opens a tab of the home page after closing the pages above it. Waits until the browser's history is updated in between:
 * otherwise the tab would replace the home page's entry, and the back button would leave the app. `subscribe` listens to changes
 * of the open pages, and returns a function that stops listening.
 */
export const navigateInTwoSteps = (
  closePages: () => void,
  open: () => void,
  subscribe: (listener: () => void) => () => void,
) => {
  const stop = subscribe(() => {
    stop();
    // Runs before the next render, so that the home page isn't visible in between.
    queueMicrotask(open);
  });
  closePages();
};
