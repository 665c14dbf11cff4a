import { expect, test, vi } from 'vitest';
// The version for phones: without the extension, tests would load the one for browsers.
import { languageFolder } from './languageFolder.ts';

// Like the real module, `move` doesn't replace a file unless it is asked to.
vi.mock('expo-file-system', () => {
  const files = new Map<string, string>();
  class File {
    constructor(
      _folder: unknown,
      readonly name: string,
    ) {}
    get exists() {
      return files.has(this.name);
    }
    text = async () => files.get(this.name);
    writeSync = (text: string) => void files.set(this.name, text);
    move = async (to: File, { overwrite = false } = {}) => {
      await Promise.resolve();
      if (to.exists && !overwrite) throw new Error('It is there already');
      files.set(to.name, files.get(this.name) ?? '');
      files.delete(this.name);
    };
  }
  class Directory {
    exists = true;
    list = () => [...files.keys()].map((name) => ({ name }));
  }
  return { Directory, File, Paths: {} };
});

test('reads a language after writing and after overwriting it', async () => {
  for (const text of ['first', 'second']) {
    await languageFolder.write('sv', text);
    expect(await languageFolder.read('sv')).toBe(text);
  }
  // The temporary files of `write` aren't listed.
  expect(await languageFolder.list()).toEqual(['sv']);
});
