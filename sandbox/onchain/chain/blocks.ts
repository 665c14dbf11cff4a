import { noise } from '../../market/noise';

/** What a transaction offers for each unit of gas, in wei. */
export interface Fees {
  base: bigint;
  priority: bigint;
}
export interface Gas extends Fees {
  limit: bigint;
}

const blockTime = 12_000;
const gwei = 1_000_000_000n;
/** About nine hours: nobody takes what is too cheap for longer. */
const maxWait = 2700;

const blockAt = (time: number) => Math.floor(time / blockTime);

/** What a block asks for each unit of gas. It moves by the clock alone, and slowly: by a fortieth a block at most. */
const baseFeeOf = (block: number): bigint => BigInt(Math.round(6e9 + 2.5e9 * noise(71, block / 50)));
export const baseFeeAt = (time: number): bigint => baseFeeOf(blockAt(time));

/** In how many blocks a transaction gets its turn, by what it gives on top. */
const turnOf = (priority: bigint) => {
  if (priority >= 2n * gwei) return 1;
  if (priority >= gwei) return 2;
  return priority * 10n >= gwei ? 10 : 50;
};

/** When the block comes that takes a transaction; nothing where none will in any foreseeable time. */
export const minedAt = (time: number, { base, priority }: Fees): number | undefined => {
  const first = blockAt(time) + turnOf(priority);
  for (let block = first; block < first + maxWait; block += 1)
    if (baseFeeOf(block) <= base) return block * blockTime;
  return undefined;
};

const aTenthMore = (fee: bigint) => (fee * 11n + 9n) / 10n;

/** Whether the chain lets a transaction take the place of a waiting one. */
export const canReplace = (old: Fees, { base, priority }: Fees) =>
  base >= aTenthMore(old.base) && priority >= aTenthMore(old.priority);

const speeds = [
  { type: 'slow', percent: 100n, priority: gwei / 10n },
  { type: 'medium', percent: 110n, priority: gwei },
  { type: 'fast', percent: 125n, priority: 2n * gwei },
] as const;

/** What users can choose from. */
export const feeOptionsAt = (time: number) =>
  speeds.map(({ type, percent, priority }) => {
    const fees = { base: (baseFeeAt(time) * percent) / 100n, priority };
    const wait = (minedAt(time, fees) ?? time + maxWait * blockTime) - time;
    return { type, fees, wait_seconds: Math.ceil(wait / 1000) };
  });

/** In ETH, which has as many decimals as our money. */
export const feeOf = ({ base, priority, limit }: Gas) => (base + priority) * limit;

export const feesToWire = ({ base, priority }: Fees) => ({
  base_fee: String(base),
  priority_fee: String(priority),
});
