import { accessSync, constants } from 'node:fs';
import path from 'node:path';
import { execa } from 'execa';
import { chromium } from 'playwright-core';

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

/** The browser that `playwright-core install` has downloaded for this user. */
const downloaded = () => [chromium.executablePath()].find(isProgram);

/** Path of the browser for tests: the setting CHROMIUM, one on PATH, or the downloaded one. */
export const findChromium = () => process.env.CHROMIUM ?? onPath() ?? downloaded();

/** Installs Chromium if it is missing: as a package if possible, which includes its libraries, or else for this user only. */
export async function ensureChromium() {
  if (findChromium()) return;
  console.log('Installing Chromium…');
  const options = { reject: false, stdout: 'ignore', stderr: 'inherit' } as const;
  if (process.getuid?.() === 0 && isProgram('/usr/bin/apt-get')) {
    await execa('apt-get', ['update', '-qq'], options);
    await execa('apt-get', ['install', '-y', '-qq', 'chromium'], {
      ...options,
      env: { DEBIAN_FRONTEND: 'noninteractive' },
    });
  }
  if (!findChromium())
    // `--no-shell` leaves out the separate headless build: the tests use the full browser.
    await execa('playwright-core', ['install', 'chromium', '--no-shell'], { ...options, preferLocal: true });
  if (!findChromium()) throw new Error('The tests need Chromium: install it, or set CHROMIUM to its path.');
}
