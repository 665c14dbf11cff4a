import { now } from '@/network/clock/now';

/** Whether the pair will be delisted. `off_at`: time of the delisting in milliseconds, once announced. */
export const isPendingOff = ({ off_at }: { off_at?: number }): boolean =>
  off_at !== undefined && off_at > now();
