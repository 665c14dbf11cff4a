import { Directory, File, Paths } from 'expo-file-system';

const folder = new Directory(Paths.document, 'languages');
const fileOf = (locale: string) => new File(folder, `${locale}.json`);

/** Texts of languages that the user has added, one file each. */
export const languageFolder = {
  /** Only the app can change these files. */
  isProtected: true,
  read: async (locale: string): Promise<string | undefined> => {
    const file = fileOf(locale);
    return file.exists ? await file.text() : undefined;
  },
  /** Writes to a temporary file first, so that existing texts are kept if storage is full. */
  write: async (locale: string, text: string) => {
    if (!folder.exists) folder.create();
    const file = new File(folder, `${locale}.json.part`);
    file.writeSync(text);
    await file.move(fileOf(locale), { overwrite: true });
  },
  clear: async () => {
    if (folder.exists) folder.delete();
  },
  list: async (): Promise<string[]> =>
    folder.exists ? folder.list().flatMap(({ name }) => name.match(/^(.+)\.json$/)?.[1] ?? []) : [],
};
