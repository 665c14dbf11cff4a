/** Pages of all areas. Each `area.ts` adds its own: `interface AreaRoutes { wallet: typeof routes }`. */
export interface AreaRoutes {}

type KeysOf<Value> = Value extends object ? keyof Value : never;

/** Names of all pages. */
export type BuiltPage = KeysOf<AreaRoutes[keyof AreaRoutes]>;

/**
 * Parameters of pages. Areas declare them next to the page:
 * `declare module '@/base/route/params' { interface RouteParams { Deposit: { coin: string } } }`.
 */
export interface RouteParams {
  /** Opens a URL outside of the app. */
  link: { url: string };
  /** Shows a web page inside the app. */
  webview: { url: string; title?: string };
}

/**
 * Parameters of bottom tabs, declared in the same way. Tabs with pages inside take `NavigatorScreenParams` of their parameters.
 */
export interface TabRouteParams {}

export type ParamsOf<Name> = Name extends keyof RouteParams ? RouteParams[Name] : undefined;
