interface Steps {
  openHome: () => void;
  openTab: () => void;
  /** Adds a listener for changes of the open pages, and returns a function that removes it. */
  onPageChange: (listener: () => void) => () => void;
}

/**
 * Called after a tab was opened from a page above the home page. In browsers, gives the tab its own history entry, so that the back
 * button leads to the home page. Phones have no such history, so this does nothing.
 */
export const addHistoryEntryForTab = (_steps: Steps) => {};
