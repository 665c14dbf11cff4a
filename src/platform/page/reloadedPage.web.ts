const isReload = () =>
  performance.getEntriesByType('navigation').some((entry) => 'type' in entry && entry.type === 'reload');

/** The pages that were open when their user loaded the app anew. */
const openBefore = new Set(
  'navigation' in globalThis && isReload()
    ? navigation
        .entries()
        .slice(0, (navigation.currentEntry?.index ?? 0) + 1)
        .map(({ key }) => key)
    : [],
);

/** The app has forgotten what lay below a page that was loaded anew, but the browser knows. Says whether there is a way back. */
export const leaveReloadedPage = (onceThere = () => {}) => {
  if (!openBefore.size) return false;
  const { currentEntry, canGoBack } = navigation;
  if (!currentEntry || !canGoBack || !openBefore.has(currentEntry.key)) return false;
  // After the router, which has listened for longer, has read the address.
  window.addEventListener('popstate', onceThere, { once: true });
  navigation.back();
  return true;
};
