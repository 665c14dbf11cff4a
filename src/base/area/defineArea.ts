import type { ComponentType } from 'react';
import type { MainRouterName, MainTabRouterName } from '../route/names';

export type PageLoader = () => Promise<{ default: ComponentType }>;

export interface Area {
  /** The area's pages, loaded when they are first opened. */
  routes?: { [Name in MainRouterName]?: PageLoader };
  /** What a page's address tells of its parameters. All others stay inside the app: they are records, or private. */
  addressParams?: { [Name in MainRouterName]?: string[] };
  /** The bottom tabs that the area fills. */
  tabs?: { [Name in MainTabRouterName]?: PageLoader };
  /** What the area does once when the app starts. The first page waits for what this promises. */
  start?: (() => unknown)[];
  /** What can wait until the first page stands. */
  afterStart?: (() => unknown)[];
}

/** An area's card at the door: all that the shell needs to know of it. */
export const defineArea = (area: Area): Area => area;
