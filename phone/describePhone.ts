import { readFile } from 'node:fs/promises';
import { isRTL } from '../src/platform/device/isRTL';
import { readExpoModules } from './expoModules';
import type { Kept, Setup } from './native/setup';

export interface PhoneKind {
  /** The phone's own language: "en-US". */
  locale: string;
  /** Writes numbers as iPhones do. */
  isIPhone: boolean;
  /** How large its user wants letters to be. */
  fontScale?: number;
  /** It knows its user by a finger. */
  hasFinger?: boolean;
  /** Where its clock starts, in milliseconds. */
  time?: number;
  /** The link that starts the app. */
  link?: string;
  /** In points. */
  screen?: { width: number; height: number };
}

export const tablet = { width: 1280, height: 800 };

/** All that the native half has to know of a phone before the app starts. */
export const describePhone = async (kind: PhoneKind, kept?: Kept): Promise<Setup> => ({
  fontScale: 1,
  hasFinger: false,
  ...kind,
  screen: kind.screen ?? { width: 412, height: 892 },
  kept,
  isRightToLeft: isRTL(kind.locale),
  expoModules: await readExpoModules(),
  manifest: JSON.parse(await readFile('app.json', 'utf8')).expo,
});
