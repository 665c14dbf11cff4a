/** What a browser keeps where it refuses to store anything: until the page is closed. */
const createMemory = (): Pick<Storage, 'getItem' | 'setItem' | 'removeItem' | 'key' | 'length'> => {
  const texts = new Map<string, string>();
  return {
    getItem: (key) => texts.get(key) ?? null,
    setItem: (key, text) => void texts.set(key, text),
    removeItem: (key) => void texts.delete(key),
    key: (index) => [...texts.keys()][index] ?? null,
    get length() {
      return texts.size;
    },
  };
};

const openStorage = () => {
  try {
    const { localStorage } = globalThis;
    localStorage.setItem('probe', '');
    localStorage.removeItem('probe');
    return localStorage;
  } catch {
    return createMemory();
  }
};

const storage = openStorage();

/** Texts by key that outlive the app. Reads and writes are done at once. */
export const keyValueStore = {
  get: (key: string): string | undefined => storage.getItem(key) ?? undefined,
  set: (key: string, text: string) => storage.setItem(key, text),
  remove: (key: string) => storage.removeItem(key),
  keys: (): string[] => Array.from({ length: storage.length }, (_, index) => storage.key(index) ?? ''),
};
