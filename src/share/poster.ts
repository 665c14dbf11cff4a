import type { ReactNode } from 'react';
import type { PosterLayout } from './layouts';

// A poster is a picture that the user shares, for example with the profit of a bot. It has a QR code with an invitation.

/** What the user allows the poster to show. */
export interface PosterSetting {
  showProfile: boolean;
  /** Shows the rows with `isAmount`: despite its name, it applies to all amounts of money. */
  showPnl: boolean;
}

export interface PosterRow {
  title: string;
  value: string;
  /** An amount of money, hidden unless `showPnl` is set. */
  isAmount?: boolean;
}

export type PosterTone = 'rise' | 'fall' | 'plain';

interface PosterFigure {
  label: string;
  value: string;
  tone: PosterTone;
}

/** Content of a poster, formatted for display. */
export interface PosterData {
  title: string;
  /** Alternative titles that the user can choose. */
  titles?: readonly string[];
  /** Tags below the title. The user can choose to show only one of them. */
  tags?: readonly string[];
  /** Coin whose icon is shown beside the title. */
  coin?: string;
  /** Several coins, the largest share first. */
  coins?: readonly string[];
  /** Address of an avatar, shown instead of a coin icon. */
  avatar?: string;
  /** Address of a background picture. */
  background?: string;
  main?: PosterFigure;
  /** Figures that the user can choose instead of `main`. */
  alternatives?: readonly PosterFigure[];
  /** Values of the chart behind the figure. It has no axis labels. */
  curve?: readonly number[];
  /** Marks on the chart, such as trades. `at`: index in `curve`. */
  notes?: readonly { at: number; tone: PosterTone; letter: string }[];
  /** Rows in order of importance: small posters show only the first ones. */
  rows: readonly PosterRow[];
  /** Rows that the user can add. */
  choices?: readonly PosterRow[];
  /** Target of the QR code. Default: the sign-up with the user's invitation. */
  link?: string;
  /** Text beside the QR code, if it leads to something other than the exchange. */
  scanText?: string;
  /**
   * Invitation code to show beside the QR code. Default: the user's own, or none with a `scanText`. Set it if `link` contains
   * another code, or to show a code in spite of `scanText`.
   */
  code?: string;
  /** The content as text, for sharing without a picture. */
  text?: string;
  /** A quotation, cut to the space that is left. */
  quote?: string;
  /** Draws custom content instead of figure, chart and rows. */
  renderContent?: (layout: PosterLayout) => ReactNode;
  /** Title of the sheet after an event, such as a closed position. */
  sheetTitle?: string;
  /** Initial settings. By default, amounts are hidden. */
  setting?: PosterSetting;
  /** Type for analytics. Undefined if sharing isn't counted. */
  analyticsType?: 'perpFutures' | 'perpFuturesHistory';
  /** The picture can also be used for a post in the community. */
  canBePosted?: boolean;
}
