/** Names that a native module and its views provide, read from its source. The phone has a stand-in for each. */
export interface ExpoModule {
  name: string;
  functions: string[];
  asyncFunctions: string[];
  viewFunctions: string[];
  classes: string[];
  props: string[];
  events: string[];
}

/** Stored data of the app, which survives restarts. */
export interface StoredData {
  files: Record<string, string>;
  /** In the keychain. */
  secrets: Record<string, string>;
  /** Values of the app's key-value store. */
  values: Record<string, string>;
}

/** Settings of a phone, set by the driver before the app starts. */
export interface Setup {
  /** Formats numbers like an iPhone. Everything else follows Android 14. */
  isIPhone: boolean;
  /** Language of the phone, such as "en-US". */
  locale: string;
  isRightToLeft: boolean;
  screen: { width: number; height: number };
  /** Text size in the settings of the phone, as a factor. */
  fontScale: number;
  /** The phone has a fingerprint reader that its user has set up. */
  hasFingerprint: boolean;
  /** The user has photos to choose from. Without them, the selection is cancelled. */
  hasPhotos: boolean;
  /** Start time of the phone's clock, in milliseconds. Without it, the engine's own clock runs. */
  time?: number;
  /** The link that opened the app. */
  link?: string;
  /** Data that an earlier run has stored. */
  storedData?: StoredData;
  expoModules: ExpoModule[];
  /** Contents of app.json. */
  manifest: object;
}

declare global {
  var phoneSetup: Setup;
}

export const { isIPhone, locale, isRightToLeft, screen, fontScale, hasFingerprint, time, link, storedData } =
  phoneSetup;
export const { hasPhotos, expoModules, manifest } = phoneSetup;
