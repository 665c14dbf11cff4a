import type { MainRouterName } from './names';

/**
 * What each page is opened with. An area adds its pages where it lists them:
 * `declare module '@/app/base/route/params' { interface RouteParams { Deposit: { coin: string } } }`.
 * A page that is not listed takes nothing.
 */
// oxlint-disable-next-line typescript/no-empty-object-type -- filled by the areas
export interface RouteParams {}

export type ParamsOf<Name extends MainRouterName> = Name extends keyof RouteParams
  ? RouteParams[Name]
  : undefined;
