const isReload = () =>
  performance.getEntriesByType('navigation').some((entry) => 'type' in entry && entry.type === 'reload');

/** History keys of the pages that were open before a reload. */
const openBefore = new Set(
  'navigation' in globalThis && isReload()
    ? navigation
        .entries()
        .slice(0, (navigation.currentEntry?.index ?? 0) + 1)
        .map(({ key }) => key)
    : [],
);

/**
 * After a reload, the app's navigation has lost the pages below, but the browser's history still has them. Goes back in the
 * browser, and returns whether it could. `onceThere` runs when the browser has returned to the previous page.
 */
export const goBackAfterReload = (onceThere = () => {}) => {
  if (!openBefore.size) return false;
  const { currentEntry, canGoBack } = navigation;
  if (!currentEntry || !canGoBack || !openBefore.has(currentEntry.key)) return false;
  // Runs after the router's own listener.
  window.addEventListener('popstate', onceThere, { once: true });
  navigation.back();
  return true;
};
