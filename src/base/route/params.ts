/** The pages of each area, which its card adds: `interface AreaRoutes { wallet: typeof routes }`. */
export interface AreaRoutes {}

type KeysOf<Value> = Value extends object ? keyof Value : never;

/** The pages that some area's card names. */
export type BuiltPage = KeysOf<AreaRoutes[keyof AreaRoutes]>;

/**
 * What a page is opened with, where it takes something. An area adds it beside the page:
 * `declare module '@/base/route/params' { interface RouteParams { Deposit: { coin: string } } }`.
 */
export interface RouteParams {
  /** Opens an address outside the app. */
  link: { url: string };
  /** Shows a web page inside the app. */
  webview: { url: string; title?: string };
}

/**
 * What a bottom tab is opened with, added in the same way. A tab with pages inside takes `NavigatorScreenParams` of the
 * pages' own parameters.
 */
export interface TabRouteParams {}

export type ParamsOf<Name> = Name extends keyof RouteParams ? RouteParams[Name] : undefined;
