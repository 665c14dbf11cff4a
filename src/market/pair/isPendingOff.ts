import { now } from '@/network/clock/now';

/** Whether the pair's delisting is announced. */
export const isPendingOff = ({ off_at }: { off_at?: number }): boolean =>
  off_at !== undefined && off_at > now();
