const open = (getStorage: () => Storage | undefined): Storage | undefined => {
  try {
    return getStorage();
  } catch {
    // Browsers throw if the user has blocked storage.
    return undefined;
  }
};

/** Synchronous key-value store in one of the browser's storages. */
export const createBrowserStore = (getStorage: () => Storage | undefined) => {
  const storage = open(getStorage);
  /** Texts that the browser can't store, for example because it is full. Kept until the page is closed. */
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
