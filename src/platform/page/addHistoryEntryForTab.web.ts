interface Steps {
  openHome: () => void;
  openTab: () => void;
  /** Adds a listener for changes of the open pages, and returns a function that removes it. */
  onPageChange: (listener: () => void) => () => void;
}

/**
 * Called after a tab was opened from a page above the home page. The tab has replaced the home page in the browser's history, so the
 * back button would leave the app. This opens the home page and then the tab again, which creates an entry for each.
 */
export const addHistoryEntryForTab = ({ openHome, openTab, onPageChange }: Steps) => {
  // The history must contain the home page before the tab opens, or else the tab would replace it again.
  const stopListening = onPageChange(() => {
    stopListening();
    // Runs before the next render, so that the home page isn't visible in between.
    queueMicrotask(openTab);
  });
  openHome();
};
