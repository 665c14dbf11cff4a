import type { PlainMessageId } from '@/base/texts/translate';

export interface PosterLayout {
  title: PlainMessageId;
  width: number;
  height: number;
  /** Maximum font size of the main figure with a chart, and without one in `alone`. */
  figure: number;
  alone: number;
  /** Height of the chart. */
  curve: number;
  /** Maximum lines of the title. */
  titleLines: number;
  /** Lines of rows that fit beside a chart. */
  lines: number;
  /** Lines of text that fit if there is neither a figure nor a chart nor rows. */
  text: number;
  /** Rows are beside the main figure instead of below it. */
  isWide?: boolean;
}

export const layouts = {
  PosterLayoutOrigin: {
    title: 'share_layout_origin',
    width: 375,
    height: 500,
    figure: 56,
    alone: 72,
    curve: 88,
    titleLines: 2,
    lines: 1,
    text: 12,
  },
  PosterLayoutHorizontal: {
    title: 'share_layout_wide',
    width: 600,
    height: 338,
    figure: 56,
    alone: 80,
    curve: 64,
    titleLines: 2,
    lines: 4,
    text: 8,
    isWide: true,
  },
  PosterLayoutStory: {
    title: 'share_layout_story',
    width: 375,
    height: 667,
    figure: 64,
    alone: 80,
    curve: 168,
    titleLines: 2,
    lines: 2,
    text: 20,
  },
  PosterLayoutSquare: {
    title: 'share_layout_square',
    width: 375,
    height: 375,
    figure: 40,
    alone: 48,
    curve: 32,
    titleLines: 1,
    lines: 1,
    text: 6,
  },
} as const satisfies Record<string, PosterLayout>;

export type PosterLayoutName = keyof typeof layouts;
