import { readFile } from 'node:fs/promises';
import { isRTL } from '../src/platform/device/isRTL';
import { readExpoModules } from './expoModules';
import type { StoredData, Setup } from './native/setup';

export interface PhoneKind {
  /** Language of the phone, such as "en-US". */
  locale: string;
  /** Formats numbers like an iPhone. */
  isIPhone: boolean;
  /** Text size in the settings of the phone, as a factor. */
  fontScale?: number;
  /** The phone has a fingerprint reader that its user has set up. */
  hasFingerprint?: boolean;
  /** The user has photos to choose from. Without them, the selection is cancelled. */
  hasPhotos?: boolean;
  /** Start time of its clock, in milliseconds. */
  time?: number;
  /** The link that starts the app. */
  link?: string;
  /** Size in points. */
  screen?: { width: number; height: number };
}

export const tablet = { width: 1280, height: 800 };

/** Everything that the native side needs before the app starts. */
export const describePhone = async (kind: PhoneKind, storedData?: StoredData): Promise<Setup> => ({
  fontScale: 1,
  hasFingerprint: false,
  hasPhotos: false,
  ...kind,
  screen: kind.screen ?? { width: 412, height: 892 },
  storedData,
  isRightToLeft: isRTL(kind.locale),
  expoModules: await readExpoModules(),
  manifest: JSON.parse(await readFile('app.json', 'utf8')).expo,
});
