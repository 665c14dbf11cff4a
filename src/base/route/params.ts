import type { MainRouterName } from './names';

/**
 * What each page is opened with. An area adds its pages where it lists them:
 * `declare module '@/base/route/params' { interface RouteParams { Deposit: { coin: string } } }`.
 * A page that is not listed takes nothing.
 */
export interface RouteParams {
  /** Opens an address outside the app. */
  link: { url: string };
  /** Shows a web page inside the app. */
  webview: { url: string; title?: string };
}

export type ParamsOf<Name extends MainRouterName> = Name extends keyof RouteParams
  ? RouteParams[Name]
  : undefined;
