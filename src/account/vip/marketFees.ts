import type { Membership } from '@/account/state/accountInfo';
import { toNumberOrNaN } from '@/network/answer/fields';
import type { FeesWithPercents } from './fees';

type Fees = readonly [maker: number, taker: number];

/** Fees as fractions of the traded value: 0.001 is 0.1%. `leveraged` fees apply to leveraged tokens. */
export type MarketFees = Readonly<Record<'spot' | 'leveraged' | 'futures', Fees>>;

/** The user's individual fees, which can be lower than those of the level. */
export const userFeesOf = (membership: Membership): MarketFees => {
  // The server's names are "coin" for spot and "leverage" for leveraged tokens.
  const feesOf = (market: string): Fees => [
    toNumberOrNaN(membership[`${market}_maker_fee_rate`]),
    toNumberOrNaN(membership[`${market}_taker_fee_rate`]),
  ];
  return { spot: feesOf('coin'), leveraged: feesOf('leverage'), futures: feesOf('futures') };
};

export const levelFeesOf = (fees: FeesWithPercents): MarketFees => ({
  spot: [fees.spotMaker, fees.spotTaker],
  leveraged: [fees.leverageMaker, fees.leverageTaker],
  futures: [fees.futureMaker, fees.futureTaker],
});
