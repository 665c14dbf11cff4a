import type { Card } from '../../terms';

/** The row that leads to payments which wait for the user's word, with their number. */
export const MenuItemVerify = (_props: { card: Card; count: number }) => null;
