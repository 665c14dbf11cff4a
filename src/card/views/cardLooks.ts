import type { CardType } from '@/card/terms';

/** The card's design size, which also gives its shape. */
export const CARD_SIZE = { width: 287, height: 180 };

/** The lines in a card's ground. */
export type CardPattern = 'rings' | 'rosette' | 'waves' | 'circles' | 'weave';

export interface CardLook {
  /** From the top left corner to the bottom right one. */
  ground: readonly [string, string, string];
  /** The light that falls on it, from the top right. */
  light: string;
  pattern: CardPattern;
  /** Of the lines, letters and marks. */
  line: string;
  ink: string;
}

const normal: CardLook = {
  ground: ['#3B3F4C', '#22252E', '#14161C'],
  light: '#FF7A4D',
  pattern: 'rings',
  line: '#FFFFFF',
  ink: '#FFFFFF',
};

/** Each kind of card is known by its colour. */
export const cardLooks: Record<CardType, CardLook> = {
  NORMAL: normal,
  CO_BRANDED_GMGN: normal,
  VIP: {
    ground: ['#2B241B', '#15120E', '#0A0908'],
    light: '#F0C795',
    pattern: 'rosette',
    line: '#F0C795',
    ink: '#F8D9B7',
  },
  FAMILY: {
    ground: ['#8C5A66', '#5F3B4B', '#3A2433'],
    light: '#FFC4A8',
    pattern: 'circles',
    line: '#FFFFFF',
    ink: '#FFFFFF',
  },
  CORPORATE: {
    ground: ['#3F6664', '#274545', '#142828'],
    light: '#B9E5D8',
    pattern: 'weave',
    line: '#FFFFFF',
    ink: '#FFFFFF',
  },
  MASTER: {
    ground: ['#5566C4', '#35409A', '#1C2260'],
    light: '#B7C6FF',
    pattern: 'waves',
    line: '#FFFFFF',
    ink: '#FFFFFF',
  },
};

/** A card that was given back has lost its colours. */
export const cancelledLook: CardLook = {
  ground: ['#8A8D96', '#74777F', '#5F626A'],
  light: '#C9CBD1',
  pattern: 'rings',
  line: '#FFFFFF',
  ink: '#FFFFFF',
};
