import type { Card } from '../../terms';

/** The last payments of a card, and the way to all of them. */
export const RecentPayments = (_props: { card: Card }) => null;
