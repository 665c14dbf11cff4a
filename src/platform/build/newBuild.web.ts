/** Builds have different file names, so the first script identifies the build of a page. */
const buildOf = (page: Document) => page.querySelector('script[type=module][src]')?.getAttribute('src');

const hasNewBuild = async () => {
  const reply = await fetch('/', { cache: 'no-store' });
  const latest = buildOf(new DOMParser().parseFromString(await reply.text(), 'text/html'));
  return Boolean(latest) && latest !== buildOf(document);
};

/** A release deletes files that tabs with the previous build still need. Calls `reload` when one is missing. */
export const onNewBuild = (reload: () => void) => {
  const checkBuild = async () => {
    // Without a connection, the file may still exist.
    if (await hasNewBuild().catch(() => false)) reload();
  };
  globalThis.addEventListener('vite:preloadError', () => void checkBuild());
};
