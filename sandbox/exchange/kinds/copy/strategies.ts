// Lists the simulated strategies, whose signals bots follow.

import type { JsonObject } from '../../../market/wire';

export interface Strategy {
  /** Must also differ from the id of `ownStrategy`. */
  id: string;
  title: string;
  /** The nickname is that of the expert's profile. */
  expert?: { userId: string; nickname: string };
  /** Coins with alerts. Futures end in ".PERP". */
  coins: readonly string[];
  /** Further coins, without alerts, that bots copying the strategy trade. */
  copiedCoins?: readonly string[];
  isCopyDisabled?: boolean;
  /** For signals on futures. */
  leverage?: { default: number; max: number };
  /** A subscription never expires. */
  isUnlimited?: boolean;
}

/** All strategies use the same signal, on different coins. */
export const strategies: readonly Strategy[] = [
  {
    id: '1',
    title: 'Breakout of the large ones',
    expert: { userId: 'leader1', nickname: 'Mira Tides' },
    coins: ['BTC', 'ETH'],
  },
  {
    id: '2',
    title: 'Breakout of the fast ones',
    expert: { userId: 'leader2', nickname: 'Oskar Steps' },
    coins: ['SOL', 'XRP', 'BNB'],
    copiedCoins: ['DOGE'],
  },
  {
    id: '4',
    title: 'Breakout to look at',
    expert: { userId: 'leader5', nickname: 'Theo Signal' },
    coins: ['ETH', 'SOL'],
    isCopyDisabled: true,
  },
  {
    id: '5',
    title: 'Breakout with leverage',
    expert: { userId: 'leader3', nickname: 'Ines Balance' },
    coins: ['BTC.PERP', 'ETH.PERP'],
    leverage: { default: 3, max: 10 },
    isUnlimited: true,
  },
];
/** The user's own strategy, the same for all users. Only `/user_signal/` returns it. */
export const ownStrategy: Strategy = { id: '3', title: 'My breakout', coins: ['BTC', 'SOL'] };

/** The part of a copy's profit that the expert gets. */
export const expertShare = '0.1';

/** The expert whose signals a new bot follows. Undefined for the user's own signals, and for other bots. */
export const expertOf = ({ kol_signal_id }: JsonObject) =>
  strategies.find(({ id }) => id === kol_signal_id)?.expert;
