import type { PlainMessageId } from '@/base/texts/translate';

/** Space between the edges of a poster and its content. */
export const posterPadding = 24;

export interface PosterLayout {
  title: PlainMessageId;
  width: number;
  height: number;
  /** Maximum font size of the main figure if the poster also has a chart. */
  figureSize: number;
  /** Maximum font size of the main figure without a chart. */
  figureSizeAlone: number;
  /** Height of the chart. */
  chartHeight: number;
  /** Maximum lines of the title. */
  titleLines: number;
  /** Lines of titled values (`PosterRow`) that fit together with a chart. `Poster` adds one if there is no chart. */
  rowLines: number;
  /** Lines of text that fit if there is neither a figure nor a chart nor rows. */
  textLines: number;
  /** The titled values are in a column beside the main figure instead of below it. */
  isWide?: boolean;
}

export const layouts = {
  PosterLayoutOrigin: {
    title: 'share_layout_origin',
    width: 375,
    height: 500,
    figureSize: 56,
    figureSizeAlone: 72,
    chartHeight: 88,
    titleLines: 2,
    rowLines: 1,
    textLines: 12,
  },
  PosterLayoutHorizontal: {
    title: 'share_layout_wide',
    width: 600,
    height: 338,
    figureSize: 56,
    figureSizeAlone: 80,
    chartHeight: 64,
    titleLines: 2,
    rowLines: 4,
    textLines: 8,
    isWide: true,
  },
  PosterLayoutStory: {
    title: 'share_layout_story',
    width: 375,
    height: 667,
    figureSize: 64,
    figureSizeAlone: 80,
    chartHeight: 168,
    titleLines: 2,
    rowLines: 2,
    textLines: 20,
  },
  PosterLayoutSquare: {
    title: 'share_layout_square',
    width: 375,
    height: 375,
    figureSize: 40,
    figureSizeAlone: 48,
    chartHeight: 32,
    titleLines: 1,
    rowLines: 1,
    textLines: 6,
  },
} as const satisfies Record<string, PosterLayout>;

export type PosterLayoutName = keyof typeof layouts;
