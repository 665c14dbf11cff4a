/** Each build names its files anew: the first script tells which one a page belongs to. */
const buildOf = (page: Document) => page.querySelector('script[type=module][src]')?.getAttribute('src');

const hasNewBuild = async () => {
  const reply = await fetch('/', { cache: 'no-store' });
  const latest = buildOf(new DOMParser().parseFromString(await reply.text(), 'text/html'));
  return Boolean(latest) && latest !== buildOf(document);
};

/** A release takes away the files that a tab opened before it still asks for: `reload` is called once one is missing. */
export const onNewBuild = (reload: () => void) => {
  const look = async () => {
    // Without a connection, the file may well be there.
    if (await hasNewBuild().catch(() => false)) reload();
  };
  globalThis.addEventListener('vite:preloadError', () => void look());
};
