// Lists the simulated on-chain traders.

import { createHash } from 'node:crypto';

/** A simulated trader whose wallet is public. */
export interface Trader {
  /** In lower case. */
  address: string;
  /** Undefined for anonymous traders. */
  name?: string;
  tag?: 'kol' | 'vc' | 'smart_degen';
  /** Rank among traders with the same tag; 1 is the best. */
  ranking?: number;
  /** Profile on X. */
  x?: { username: string; followers: number };
  /** Usual investment in a token, in dollars. */
  stake: number;
}

/** Creates an address from a text that must be unique among all traders, such as "kol 0". */
const addressFor = (seed: string) => `0x${createHash('sha1').update(`trader ${seed}`).digest('hex')}`;

const names: Record<'kol' | 'vc' | 'smart_degen', string[]> = {
  kol: [
    'Mira Halvorsen',
    'Cato Brandt',
    'Noor Lindqvist',
    'Tobias Arkwright',
    'Ines Falcao',
    'Rafe Okonjo',
    'Sable Winters',
    'Dario Fontane',
    'Petra Novik',
    'The Trader Who Could Never Decide on a Shorter Name',
  ],
  vc: ['Northgate Ventures', 'Third Harbour Capital', 'Lantern Fund', 'Quiet Oak Partners', 'Basalt Group'],
  // Anonymous traders have an empty name.
  smart_degen: ['gm_otter', 'tinfoilbaker', 'zeroslip', 'paperlantern', 'moss', '', '', '', '', '', '', ''],
};
const stakes = { kol: 2400, vc: 16_000, smart_degen: 900 };

const taggedTraders = (['kol', 'vc', 'smart_degen'] as const).flatMap((tag) =>
  names[tag].map((name, index): Trader => {
    const username = name.replaceAll(/\W/g, '').toLowerCase().slice(0, 15);
    const followers = Math.round(480_000 / (index + 1) ** 1.4);
    return {
      address: addressFor(`${tag} ${index}`),
      ...(name && { name }),
      tag,
      ranking: tag === 'smart_degen' ? index * 17 + 3 : index + 1,
      ...(name && tag !== 'smart_degen' && { x: { username, followers } }),
      stake: stakes[tag] * (1 + (index % 4)),
    };
  }),
);

/** Tagged traders and some ordinary ones. */
export const traders: readonly Trader[] = [
  ...taggedTraders,
  ...[0, 1, 2, 3, 4, 5].map((index) => ({ address: addressFor(`plain ${index}`), stake: 350 * (index + 1) })),
];

const byAddress = new Map(traders.map((trader) => [trader.address, trader]));
export const traderAt = (address: string): Trader | undefined => byAddress.get(address.toLowerCase());
