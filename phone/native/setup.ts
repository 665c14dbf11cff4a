export interface ExpoModule {
  name: string;
  functions: string[];
  asyncFunctions: string[];
  viewFunctions: string[];
  classes: string[];
  props: string[];
  events: string[];
}

/** What the driver settles before the app starts. */
export interface Setup {
  /** With the numbers of iPhones, which write them in their own way. The rest is an Android phone before version 15. */
  isIPhone: boolean;
  /** The phone's own language: "en-US". */
  locale: string;
  isRightToLeft: boolean;
  screen: { width: number; height: number };
  expoModules: ExpoModule[];
  /** app.json, as Expo hands it to the app. */
  manifest: object;
}

declare global {
  var phoneSetup: Setup;
}

export const { isIPhone, locale, isRightToLeft, screen, expoModules, manifest } = phoneSetup;
