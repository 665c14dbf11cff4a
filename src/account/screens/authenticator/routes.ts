export interface GoogleAuthParams {
  /** Straight to taking a lost authenticator off. */
  way?: 'reset';
}

declare module '@/base/route/params' {
  interface RouteParams {
    GoogleAuth: GoogleAuthParams | undefined;
  }
}
