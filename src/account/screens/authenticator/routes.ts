export interface GoogleAuthParams {
  /** Opens the reset of a lost authenticator directly. */
  way?: 'reset';
  /** The account that a guest has entered in the sign-in form. */
  account?: string;
}

declare module '@/base/route/params' {
  interface RouteParams {
    GoogleAuth: GoogleAuthParams | undefined;
  }
}
