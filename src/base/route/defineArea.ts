import type { ComponentType } from 'react';
import type { TextArea } from '@/base/texts/loadTexts';
import type { MainRouterName, MainTabRouterName } from './names';

export type PageLoader = () => Promise<{ default: ComponentType }>;

export interface Area {
  /** The area's folder, by which its texts are found. */
  name: TextArea;
  /** The area's pages, loaded when they are first opened. */
  routes?: { [Name in MainRouterName]?: PageLoader };
  /**
   * The pages that links, codes, messages and pushes may open, each with the parameters that these may fill, and that the
   * page's address shows. All others stay inside the app: they are records, or private. The bottom tabs are always open,
   * and stand here with what they may be told. The name of what is worth money, such as the code of a gift, ends in
   * "token": then no log shows it.
   */
  deepLinks?: { [Name in MainRouterName | MainTabRouterName]?: readonly string[] };
  /** What only the exchange's own pushes may tell such a page beside that: the app would say it in its own name. */
  fromPushes?: { [Name in MainRouterName]?: readonly string[] };
  /** The bottom tabs that the area fills. */
  tabs?: { [Name in MainTabRouterName]?: PageLoader };
  /** The pages inside a tab or a page, which has a navigator of its own for them. */
  innerPages?: { [Name in MainRouterName | MainTabRouterName]?: readonly string[] };
  /** What the area does once when the app starts. The first page waits for what this promises. */
  start?: (() => unknown)[];
  /** What can wait until the first page stands. */
  afterStart?: (() => unknown)[];
}

/** An area's card at the door: all that the shell needs to know of it. */
export const defineArea = (area: Area): Area => area;
