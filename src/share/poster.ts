import type { ReactNode } from 'react';
import type { PosterLayout } from './layouts';

/** What the user lets others see. */
export interface PosterSetting {
  showProfile: boolean;
  showPnl: boolean;
}

export interface PosterRow {
  title: string;
  value: string;
  /** It tells how much money there is. */
  isAmount?: boolean;
}

export type PosterTone = 'rise' | 'fall' | 'plain';

interface PosterFigure {
  label: string;
  value: string;
  tone: PosterTone;
}

/** What a poster says, all of it ready to be shown. */
export interface PosterData {
  title: string;
  /** What its owner can call it instead. */
  titles?: readonly string[];
  /** Of several, its owner can choose one. */
  tags?: readonly string[];
  /** Its picture stands beside the title. */
  coin?: string;
  /** Of several, the largest first. */
  coins?: readonly string[];
  /** The address of somebody's face, in its place. */
  face?: string;
  /** The address of a picture that shines through behind all else. */
  background?: string;
  main?: PosterFigure;
  /** What its owner can put in the place of that. */
  others?: readonly PosterFigure[];
  /** How it came to that: only its shape is drawn. */
  curve?: readonly number[];
  /** What was done at some of its values. */
  notes?: readonly { at: number; tone: PosterTone; letter: string }[];
  /** The most important first: a small poster shows fewer. */
  rows: readonly PosterRow[];
  /** What its owner can add to these. */
  choices?: readonly PosterRow[];
  /** What its code leads to, where that isn't the sign-up with the user's invitation. */
  link?: string;
  /** What that code is for, where it invites to something else than the exchange. The invitation is not named then. */
  scan?: string;
  /** The invitation code in that, where it isn't the user's default one. */
  code?: string;
  /** The same in words, for those who would rather send these. */
  text?: string;
  /** What somebody says of it, in their own words: as much as has room. */
  said?: string;
  /** Content of its own, in place of figure, curve and rows. */
  draw?: (layout: PosterLayout) => ReactNode;
  /** What has just happened. */
  news?: string;
  /** Amounts are hidden at first, unless told otherwise here. */
  setting?: PosterSetting;
  /** As what its sharing is counted; others aren't. */
  countedAs?: 'perpFutures' | 'perpFuturesHistory';
  /** It can also become the picture of a post in the community. */
  canBePosted?: boolean;
}
