import type { VipOffer } from './serviceWindow';

type Group = NonNullable<VipOffer['privileges']>[number];

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);
const heightOf = ({ items }: Group) => {
  const row = items.some(({ subtitle }) => subtitle) ? 39 : 28;
  return 53.5 + items.length * row + Math.max(0, items.length - 1) * 12;
};

/**
 * Calculates the height of the sheet, so that it opens without empty space. The numbers are heights, gaps and paddings of the
 * styles in `useVipTrialSheet`: change both together.
 */
export const trialSheetHeight = ({ progress, privileges = [], advisor, contacts = [] }: VipOffer) => {
  const groups = privileges.map(heightOf);
  const groupGaps = Math.max(0, groups.length - 1) * 16;
  const cards = progress
    ? [47, ...groups.map((height) => 32 + height), ...(advisor ? [82] : [])]
    : [32 + sum(groups) + groupGaps + (advisor ? 82.5 : 0)];
  // Two gaps separate the buttons from the cards.
  const blocks = cards.length + (contacts.length ? 2 : 0);
  return Math.ceil(68 + sum(cards) + (contacts.length ? 48 : 0) + (blocks - 1) * 12 - 20);
};
