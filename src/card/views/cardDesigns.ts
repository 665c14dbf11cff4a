import type { CardType } from '@/card/terms';

/** Size of the design, and so the aspect ratio of cards. */
export const CARD_SIZE = { width: 287, height: 180 };

/** Patterns in the background of cards. */
export type CardPattern = 'rings' | 'rosette' | 'waves' | 'circles' | 'weave';

export interface CardDesign {
  /** Gradient from the top left to the bottom right corner. */
  ground: readonly [string, string, string];
  /** Colour of the light from the top right. */
  light: string;
  pattern: CardPattern;
  /** Colour of the pattern. */
  line: string;
  /** Colour of texts and logos. */
  textColor: string;
}

const normal: CardDesign = {
  ground: ['#3B3F4C', '#22252E', '#14161C'],
  light: '#FF7A4D',
  pattern: 'rings',
  line: '#FFFFFF',
  textColor: '#FFFFFF',
};

export const cardDesigns: Record<CardType, CardDesign> = {
  NORMAL: normal,
  CO_BRANDED_GMGN: normal,
  VIP: {
    ground: ['#2B241B', '#15120E', '#0A0908'],
    light: '#F0C795',
    pattern: 'rosette',
    line: '#F0C795',
    textColor: '#F8D9B7',
  },
  FAMILY: {
    ground: ['#8C5A66', '#5F3B4B', '#3A2433'],
    light: '#FFC4A8',
    pattern: 'circles',
    line: '#FFFFFF',
    textColor: '#FFFFFF',
  },
  CORPORATE: {
    ground: ['#3F6664', '#274545', '#142828'],
    light: '#B9E5D8',
    pattern: 'weave',
    line: '#FFFFFF',
    textColor: '#FFFFFF',
  },
  MASTER: {
    ground: ['#5566C4', '#35409A', '#1C2260'],
    light: '#B7C6FF',
    pattern: 'waves',
    line: '#FFFFFF',
    textColor: '#FFFFFF',
  },
};

/** Grey design of cancelled cards. */
export const cancelledDesign: CardDesign = {
  ground: ['#8A8D96', '#74777F', '#5F626A'],
  light: '#C9CBD1',
  pattern: 'rings',
  line: '#FFFFFF',
  textColor: '#FFFFFF',
};
