export interface GoogleAuthParams {
  /** Straight to taking a lost authenticator off. */
  way?: 'reset';
  /** What a guest has typed already to sign in. */
  account?: string;
}

declare module '@/base/route/params' {
  interface RouteParams {
    GoogleAuth: GoogleAuthParams | undefined;
  }
}
