/** Builds have different file names, so the first script identifies the build of a page. */
const buildOf = (page: Document) => page.querySelector('script[type=module][src]')?.getAttribute('src');

const hasNewBuild = async () => {
  const reply = await fetch('/', { cache: 'no-store' });
  const latest = buildOf(new DOMParser().parseFromString(await reply.text(), 'text/html'));
  return Boolean(latest) && latest !== buildOf(document);
};

const failedFiles = new Set<string>();

/**
 * Whether an import failed twice although its file exists. Chromium never requests a file again whose import has failed, for
 * example without a connection. The error message ends with the file's address.
 */
const isFailureCached = async ({ message }: Error) => {
  const [file] = /https?:\S+$/.exec(message) ?? [];
  if (!file) return false;
  // Only a retry shows that the code is still needed: the first attempt may have been a preload.
  const isRetry = failedFiles.has(file);
  failedFiles.add(file);
  if (!isRetry) return false;
  // Some hosts answer with the start page if a file is missing.
  const { ok, headers } = await fetch(file);
  return ok && headers.get('content-type')?.includes('javascript') === true;
};

/**
 * Calls `reload` when code can only be loaded by a new page: a release deletes files that tabs with the previous build still need,
 * and browsers remember failed imports.
 */
export const onReloadNeeded = (reload: () => void) => {
  const check = async ({ payload }: VitePreloadErrorEvent) => {
    if ((await isFailureCached(payload)) || (await hasNewBuild())) reload();
  };
  // Without a connection, the checks fail. The next retry repeats them.
  globalThis.addEventListener('vite:preloadError', (event) => void check(event).catch(() => undefined));
};
