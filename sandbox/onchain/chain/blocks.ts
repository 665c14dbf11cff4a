// Simulates the blocks of a chain.

import { noise } from '../../market/noise';

/** Offered fees per unit of gas, in wei. */
export interface Fees {
  base: bigint;
  priority: bigint;
}
export interface Gas extends Fees {
  limit: bigint;
}

/** Milliseconds between two blocks. */
const blockTime = 12_000;
const gwei = 1_000_000_000n;
/** Maximum number of blocks to search for a low fee, about nine hours. */
const maxWait = 2700;

const blockAt = (time: number) => Math.floor(time / blockTime);

/** Required base fee per unit of gas, from 3.5 to 8.5 gwei. It changes by up to 2.5% per block. 71 is an arbitrary seed. */
const baseFeeOf = (block: number): bigint => BigInt(Math.round(6e9 + 2.5e9 * noise(71, block / 50)));
export const baseFeeAt = (time: number): bigint => baseFeeOf(blockAt(time));

/** Number of blocks until a transaction is included, depending on its priority fee. */
const blocksUntilIncluded = (priority: bigint) => {
  if (priority >= 2n * gwei) return 1;
  if (priority >= gwei) return 2;
  return priority * 10n >= gwei ? 10 : 50;
};

/** Time of the block that includes a transaction. Undefined if its base fee is too low for the next `maxWait` blocks. */
export const minedAt = (time: number, { base, priority }: Fees): number | undefined => {
  const firstBlock = blockAt(time) + blocksUntilIncluded(priority);
  for (let block = firstBlock; block < firstBlock + maxWait; block += 1)
    if (baseFeeOf(block) <= base) return block * blockTime;
  return undefined;
};

/** Adds 10%, rounded up. */
const withIncrease = (fee: bigint) => (fee * 11n + 9n) / 10n;

/** Replacing a pending transaction requires an increase of both fees by 10%. */
export const canReplace = (oldFees: Fees, { base, priority }: Fees) =>
  base >= withIncrease(oldFees.base) && priority >= withIncrease(oldFees.priority);

/** `percent`: offered base fee, relative to the current one. */
const speeds = [
  { type: 'slow', percent: 100n, priority: gwei / 10n },
  { type: 'medium', percent: 110n, priority: gwei },
  { type: 'fast', percent: 125n, priority: 2n * gwei },
] as const;

/** Suggested fees. */
export const feeOptionsAt = (time: number) =>
  speeds.map(({ type, percent, priority }) => {
    const fees = { base: (baseFeeAt(time) * percent) / 100n, priority };
    const waitTime = (minedAt(time, fees) ?? time + maxWait * blockTime) - time;
    return { type, fees, wait_seconds: Math.ceil(waitTime / 1000) };
  });

/** Total fee in ETH, which has the same 18 decimals as amounts in the ledger. */
export const feeOf = ({ base, priority, limit }: Gas) => (base + priority) * limit;

export const feesToWire = ({ base, priority }: Fees) => ({
  base_fee: String(base),
  priority_fee: String(priority),
});
