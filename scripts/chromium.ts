import { accessSync, constants } from 'node:fs';
import path from 'node:path';
import { execa } from 'execa';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

const isProgram = (file: string) => {
  try {
    accessSync(file, constants.X_OK);
    return true;
  } catch {
    return false;
  }
};

const onPath = () => {
  const folders: string[] = (process.env.PATH ?? '').split(path.delimiter);
  return folders.flatMap((folder) => names.map((name) => path.join(folder, name))).find(isProgram);
};

/** Path of the browser for tests: the setting CHROMIUM, or one on PATH. */
export const findChromium = () => process.env.CHROMIUM ?? onPath();

/** Installs Chromium if it is missing. Needs root and apt-get. */
export async function ensureChromium() {
  if (findChromium()) return;
  if (process.getuid?.() === 0 && isProgram('/usr/bin/apt-get')) {
    console.log('Installing Chromium…');
    const options = { reject: false, stdout: 'ignore', stderr: 'inherit' } as const;
    await execa('apt-get', ['update', '-qq'], options);
    await execa('apt-get', ['install', '-y', '-qq', 'chromium'], {
      ...options,
      env: { DEBIAN_FRONTEND: 'noninteractive' },
    });
  }
  if (!findChromium()) throw new Error('The tests need Chromium: install it, or set CHROMIUM to its path.');
}
