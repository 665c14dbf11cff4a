const open = (getStorage: () => Storage | undefined): Storage | undefined => {
  try {
    return getStorage();
  } catch {
    return undefined;
  }
};

/** Texts by key in one of a browser's stores. Reads and writes are done at once. */
export const createBrowserStore = (getStorage: () => Storage | undefined) => {
  const storage = open(getStorage);
  /** What the browser refuses to store, because it is full or forbids it: kept until the page is closed. */
  const unstored = new Map<string, string>();

  const store = (key: string, text: string): boolean => {
    try {
      storage?.setItem(key, text);
      return storage !== undefined;
    } catch {
      return false;
    }
  };
  return {
    get: (key: string): string | undefined => unstored.get(key) ?? storage?.getItem(key) ?? undefined,
    set: (key: string, text: string) => {
      if (store(key, text)) unstored.delete(key);
      else unstored.set(key, text);
    },
    remove: (key: string) => {
      unstored.delete(key);
      storage?.removeItem(key);
    },
    keys: (): string[] => {
      const stored = Array.from({ length: storage?.length ?? 0 }, (_, index) => storage?.key(index) ?? '');
      return [...new Set([...stored, ...unstored.keys()])];
    },
  };
};
