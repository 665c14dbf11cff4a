export interface ExpoModule {
  name: string;
  functions: string[];
  asyncFunctions: string[];
  viewFunctions: string[];
  classes: string[];
  props: string[];
  events: string[];
}

/** What the app has left on a phone when it was closed or killed. */
export interface Kept {
  files: Record<string, string>;
  /** In the keychain. */
  secrets: Record<string, string>;
  /** In the store of the app. */
  values: Record<string, string>;
}

/** What the driver settles before the app starts. */
export interface Setup {
  /** With the numbers of iPhones, which write them in their own way. The rest is an Android phone before version 15. */
  isIPhone: boolean;
  /** The phone's own language: "en-US". */
  locale: string;
  isRightToLeft: boolean;
  screen: { width: number; height: number };
  /** How large its user wants letters to be. */
  fontScale: number;
  /** It knows its user by a finger. */
  hasFinger: boolean;
  /** Where the phone's clock starts, in milliseconds; its driver moves it on. Left out, the engine's own clock runs. */
  time?: number;
  /** The link that has started the app. */
  link?: string;
  /** What the app has left on it. */
  kept?: Kept;
  expoModules: ExpoModule[];
  /** app.json, as Expo hands it to the app. */
  manifest: object;
}

declare global {
  var phoneSetup: Setup;
}

export const { isIPhone, locale, isRightToLeft, screen, fontScale, hasFinger, time, link, kept } = phoneSetup;
export const { expoModules, manifest } = phoneSetup;
