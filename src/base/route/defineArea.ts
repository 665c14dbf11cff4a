import type { ComponentType } from 'react';
import type { TextArea } from '@/base/texts/loadTexts';
import type { MainRouterName, MainTabRouterName } from './names';

export type PageLoader = () => Promise<{ default: ComponentType }>;

export interface Area {
  /** Folder of the area. Determines which texts are loaded. */
  name: TextArea;
  /** Pages of the area, loaded when they are first opened. */
  routes?: { [Name in MainRouterName]?: PageLoader };
  /**
   * Pages that links, QR codes, messages and notifications can open, with the parameters that these may set. The parameters also
   * appear in the page's URL. Bottom tabs can always be opened; list them here for their parameters. End the names of secret
   * parameters, such as the code of a gift card, with "token", so that they are masked in logs.
   */
  deepLinks?: { [Name in MainRouterName | MainTabRouterName]?: readonly string[] };
  /** Additional parameters that only push notifications of the exchange may set. */
  fromPushes?: { [Name in MainRouterName]?: readonly string[] };
  /** Bottom tabs of the area. */
  tabs?: { [Name in MainTabRouterName]?: PageLoader };
  /** Pages in the nested navigator of a tab or page. */
  innerPages?: { [Name in MainRouterName | MainTabRouterName]?: readonly string[] };
  /** Functions that run at start. The first page waits for their promises. */
  start?: (() => unknown)[];
  /** Functions that run after the first page is visible. */
  afterStart?: (() => unknown)[];
}

/** Declares an area: see `Area`. */
export const defineArea = (area: Area): Area => area;
